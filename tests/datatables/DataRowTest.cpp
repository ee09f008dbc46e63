// The byte and text forms of table rows.
#include "datatables/RowTypes.h"
#include "datatables/WavePlan.h"

#include <gtest/gtest.h>

using namespace Corvane;
using framework::DataTable;
using framework::DataTableReader;

namespace
{

// Braces allow no narrowing from int to char, hence the cast. A string built from single
// characters also keeps zero bytes, at which a conversion from a literal would stop.
template <class... Bytes>
std::string Raw(Bytes... bytes)
{
    return {static_cast<char>(bytes)...};
}

// Puts the length before the row as a single byte. That matches the written form up to 127 bytes;
// a longer row would need a second length byte.
std::string Record(const std::string& row)
{
    return static_cast<char>(row.size()) + row;
}

// Returns the message of what was thrown, or "no error", so that a missing exception shows up as a
// plain mismatch of texts.
template <class Work>
std::string ErrorOf(Work work)
{
    try {
        work();
    } catch (const std::exception& error) {
        return error.what();
    }
    return "no error";
}

} // namespace

TEST(DataRow, IntegersTakeSevenBitsAByte)
{
    // The lowest seven bits come first, and the top bit of a byte says that another follows. 300
    // is 2 * 128 + 44, so 0x2C with the top bit gives 0xAC, then 0x02. Negative numbers count as
    // unsigned 32 bits: four bytes carry 28 of them and the fifth the last four, 0x0F for -1.
    const std::pair<int, std::string> cases[] = {
        {0, Raw(0x00)},
        {127, Raw(0x7F)},
        {128, Raw(0x80, 0x01)},
        {300, Raw(0xAC, 0x02)},
        {-1, Raw(0xFF, 0xFF, 0xFF, 0xFF, 0x0F)},
        {INT32_MIN, Raw(0x80, 0x80, 0x80, 0x80, 0x08)},
    };
    for (const auto& [value, bytes] : cases) {
        DRSunDrops row;
        row.Id = value;
        std::string asset;
        row.WriteDataRow(asset);
        // The two zeros are the row's other two columns, left at their defaults.
        EXPECT_EQ(asset, Record(bytes + Raw(0, 0))) << value;
        EXPECT_EQ(DataTableReader(bytes).Int(), value);
    }
    // The fifth byte still announces a sixth, which a number of 32 bits can't have.
    EXPECT_EQ(ErrorOf([] { DataTableReader(Raw(0x80, 0x80, 0x80, 0x80, 0x80)).Int(); }),
              "7 bit encoded int is invalid.");
}

TEST(DataRow, ColumnsStandInTheirOrder)
{
    DRPlayer row;
    // The cell after the Id is a note for people: it takes up a place in the text but leaves no
    // byte in the asset.
    row.ParseDataRow("\t1\ta word to people\t2\tä\t0.5\t-2\t0\t0\t\t0\t0\t0\t0\t3\t0.25,1.5\t0\t0\t0\t0\t1.5");
    std::string asset;
    row.WriteDataRow(asset);

    // The widths tell the types apart: 0.5 and -2 are doubles of eight bytes, other fractions
    // floats of four, all with the lowest byte first. "ä" has length 2, since bytes are counted
    // and not letters. The list "0.25,1.5" is its count, 2, followed by two floats.
    const std::string zeroFloat(4, '\0');
    const std::string half = Raw(0, 0, 0, 0, 0, 0, 0xE0, 0x3F), minusTwo = Raw(0, 0, 0, 0, 0, 0, 0, 0xC0);
    EXPECT_EQ(asset, Record(Raw(1, 2, 2, 0xC3, 0xA4) + half + minusTwo + zeroFloat + zeroFloat + Raw(0, 0, 0) +
                            zeroFloat + zeroFloat + Raw(3) + Raw(2, 0, 0, 0x80, 0x3E, 0, 0, 0xC0, 0x3F) + zeroFloat +
                            Raw(0, 0, 0) + Raw(0, 0, 0xC0, 0x3F)));
}

TEST(DataRow, RushLevelsDifferInOrderAndWidth)
{
    // Both lines carry the same values, but their last cells stand in another order: 17, 20, 1 for
    // the one and 20, 1, 17 for the other. A column read from the wrong place would make Num or
    // Award differ.
    const std::string common = "\t1\ta\t2\t3\t4\t0\t0\t0\t0\t0\t0\tb";
    DRZombieRush zombie;
    zombie.ParseDataRow(common + "\t17\t20\t1\t5\tc");
    DRRomeRush rome;
    rome.ParseDataRow(common + "\t20\t1\t17\t5\tc");
    EXPECT_EQ(zombie.Num, rome.Num);
    EXPECT_EQ(zombie.Award, rome.Award);

    std::string zombieBytes, romeBytes, holidayBytes;
    zombie.WriteDataRow(zombieBytes);
    rome.WriteDataRow(romeBytes);
    // A row of defaults is enough to measure widths. The 1u in the sum below is the length byte,
    // and the difficulty takes 4 bytes here, against the 8 of `one` in the other two rows.
    DRActivityRush().WriteDataRow(holidayBytes);
    const std::string one = Raw(0, 0, 0, 0, 0, 0, 0xF0, 0x3F);
    EXPECT_TRUE(zombieBytes.ends_with(Raw(17, 20) + one + Raw(5, 1, 'c')));
    EXPECT_TRUE(romeBytes.ends_with(Raw(20) + one + Raw(17, 5, 1, 'c')));
    // Id, title, three places, music, 6 floats, list, award, a float's width of difficulty, the rest.
    EXPECT_EQ(holidayBytes.size(), 1u + 1 + 1 + 2 + 1 + 1 + 24 + 1 + 1 + 4 + 1 + 1 + 1);
}

TEST(DataRow, ReadsWhatIsThere)
{
    DRUIForm screen;
    // In order: Id 5, an empty string, the string "a" of length 1, then 0 and 2 for the two flags,
    // and two bytes more than the row needs.
    screen.ParseDataRow(DataTableReader(Raw(5, 0, 1, 'a', 0, 2, 99, 99)));
    EXPECT_EQ(screen.AssetName, "");
    EXPECT_FALSE(screen.AllowMultiInstance);
    EXPECT_TRUE(screen.PauseCoveredUIForm) << "any other byte than 0 is true, and surplus bytes are skipped";

    DRBuilding building;
    // The quotation marks around a cell are dropped, so "7" in quotes reads as the number 7. The
    // loop adds 40 more cells, because a missing one is an error.
    std::string line = "\t5\t\"quoted\"\t\"7\"";
    for (int cell = 1; cell < 41; ++cell)
        line += "\t0";
    building.ParseDataRow(line);
    EXPECT_EQ(building.BuildId, 7);
}

TEST(DataRow, FamiliesAnswerByNumberAndByPlace)
{
    DRHeroLevelUp hero;
    hero.ParseDataRow("\t1\trare\t10\t20");
    // GetStar takes the number in the column's name and GetStarAt the place from 0. This family
    // begins at 4, so number 4 and place 0 are the same column.
    EXPECT_EQ(hero.GetStar(4), 10);
    EXPECT_EQ(hero.GetStarAt(0), 10);
    EXPECT_EQ(hero.GetStarAt(1), 20);
    EXPECT_EQ(hero.StarCount(), 2);
    EXPECT_EQ(ErrorOf([&] { hero.GetStar(0); }), "GetStar with invalid id '0'.");
    EXPECT_EQ(ErrorOf([&] { hero.GetStarAt(2); }), "GetStarAt with invalid index '2'.");

    DRRune rune;
    // This family begins at 0, so 0 is a valid number here, while DRSkillInfo refuses it below.
    rune.Level0 = 1;
    EXPECT_EQ(rune.GetLevel(0), 1);
    EXPECT_EQ(rune.LevelCount(), 9);
    EXPECT_EQ(ErrorOf([] { DRSkillInfo().GetLevel(0); }), "GetLevel with invalid id '0'.");

    DRBuilding building;
    building.Wave_14 = 3;
    building.Ids_2 = "20101:1|6";
    EXPECT_EQ(building.GetWave_(14), 3);
    EXPECT_EQ(building.GetIds_At(1), "20101:1|6");
    EXPECT_EQ(building.Wave_Count(), 14);

    DRHeroEquipmentInfo item;
    item.HeroAttribute1Value = 2;
    item.HeroAttrubute2 = "lifeSteal";
    EXPECT_EQ(item.HeroAttributeCount(), 1) << "HeroAttribute1Value is a column of its own";
    EXPECT_EQ(item.GetHeroAttrubuteAt(0), "lifeSteal");

    DRBossRush boss;
    boss.Hp_3 = 7;
    EXPECT_EQ(boss.GetHp_(3), 7);
}

TEST(DataRow, RefusesCellsThatDoNotFit)
{
    // The message names the column and quotes the cell. 1e60 would fit a double but not a float,
    // and 2147483648 is one more than the largest int.
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"\t1\t0.5\t0\t0", "there is no cell for RemoveTime"},
        {"\t\t0.5\t0\t0\t0", "Id: '' is no whole number"},
        {"\t1\t0,5\t0\t0\t0", "FlyTimes: '0,5' is no number with a decimal point"},
        {"\t1\t1e60\t0\t0\t0", "FlyTimes: '1e60' is too large"},
        {"\t1\t0\t0\t45.5\t0", "EndAngle: '45.5' is no whole number"},
        {"\t1\t0\t0\t2147483648\t0", "EndAngle: '2147483648' is too large"},
    };
    for (const auto& [line, error] : cases)
        EXPECT_EQ(ErrorOf([&] { DRWeapon().ParseDataRow(line); }), error) << line;
    // Flags are words in the text form; digits stand for them only in the byte form.
    EXPECT_EQ(ErrorOf([] { DRBattleBuffTrigger().ParseDataRow("\t1\t5\t1\t0\t0\t0\t0"); }),
              "IsEnabled: '1' is neither True nor False");
}

TEST(DataTable, RefusesDamagedRowsByName)
{
    // A good row with the Id 300.
    const std::string good = Record(Raw(0xAC, 0x02, 4, 60));
    // A row is named by its Id as soon as that could be read. Raw(9, 7, 4, 60) promises nine bytes
    // and brings three, yet its Id 7 is known; Raw(0x80) breaks off inside the length, so only its
    // number in the asset is left to tell.
    const std::pair<std::string, std::string_view> cases[] = {
        {good + good, "SunDrops row 300 occurs twice"},
        {good + Record(Raw(7, 4)), "SunDrops row 7: the data ends too early"},
        {good + Raw(9, 7, 4, 60), "SunDrops row 7: the data ends too early"},
        {good + Raw(0x80), "SunDrops row number 2: the data ends too early"},
        {Record(Raw(7, 0x80, 0x80, 0x80, 0x80, 0x80, 0)), "SunDrops row 7: 7 bit encoded int is invalid."},
    };
    for (const auto& [bytes, error] : cases)
        EXPECT_EQ(ErrorOf([&] { DataTable<DRSunDrops>().ReadData(bytes); }), error);

    // A count that claims more than the row holds must not be believed before it is checked.
    EXPECT_EQ(ErrorOf([] { DataTable<DRMusic>().ReadData(Record(Raw(1, 0xFF, 0xFF, 0xFF, 0xFF, 0x07))); }),
              "Music row 1: the data ends too early");
    // The last five bytes read as -1, so a negative count has to be refused as well. A row parsed
    // by itself knows no table, hence the message without a name.
    EXPECT_EQ(ErrorOf([] {
                  DREnemyBoss row;
                  row.ParseDataRow(
                      DataTableReader(Raw(1) + std::string(8, '\0') + Raw(1, 0xFF, 0xFF, 0xFF, 0xFF, 0x0F)));
              }),
              "the data ends too early");
}

TEST(DataTable, KeepsTheOrderOfTheAsset)
{
    const auto table = NewDataTable("Corvane.DRSunDrops");
    ASSERT_TRUE(table);
    // The Ids are out of order on purpose: row 0 stays 30, while Find goes by Id and not by place.
    for (const char* line : {"\t30\t1\t60", "\t10\t2\t60", "\t20\t3\t60"})
        table->AddLine(line);

    DataTable<DRSunDrops> loaded;
    loaded.ReadData(table->WriteData());
    ASSERT_EQ(loaded.Count(), 3);
    EXPECT_EQ(loaded.Rows()[0].Id, 30);
    EXPECT_EQ(loaded.Find(20)->DropCount, 3);
    EXPECT_EQ(loaded.Find(1), nullptr);

    // An unknown row type gives no table, and neither does a name without the "Corvane.DR" in
    // front.
    EXPECT_FALSE(NewDataTable("Corvane.DRNothing"));
    EXPECT_FALSE(NewDataTable("Enemy"));
}

TEST(WavePlan, ReadsGroupsOfEntries)
{
    int enemies = 0;
    // Semicolons part the groups and commas the entries, and an entry is enemy:count|delay. A
    // blank and a plus sign before a number are accepted. The total adds up all groups: 5 + 3 + 10
    // = 18.
    const std::vector<WaveConfigs> groups = ParseSubWaveConfig("1001:5,1002: +3|2;1003:10|5", enemies);
    EXPECT_EQ(enemies, 18);
    ASSERT_EQ(groups.size(), 2u);
    ASSERT_EQ(groups[0].SubWaves.size(), 2u);
    const SubWaveConfig& second = groups[0].SubWaves[1];
    EXPECT_EQ(std::tuple(second.EnemyId, second.EnemyCount, second.Delay), std::tuple(1002, 3, 2));
    EXPECT_EQ(groups[1].SubWaves[0].Delay, 5);

    // These lack a count or a delay, end in an empty group, or hold a word, a fraction or two
    // signs. All are refused outright, unlike the enemy list below, which skips bad pieces.
    for (const char* malformed : {"", "1001:5", "1001|2", "1001:5|2;", "1001:five|2", "1001:5|2.5", "1001:+-5|2"})
        EXPECT_THROW(ParseSubWaveConfig(malformed, enemies), std::runtime_error) << malformed;
}

TEST(WavePlan, LeavesOutWhatIsNoNumber)
{
    std::string bad;
    const auto note = [&](std::string_view piece) { bad += "[" + std::string(piece) + "]"; };
    // Semicolon and bar both part the pieces, but a comma does not, so "60,5" is one bad piece.
    // The bar at the end leaves an empty piece, which is reported too.
    EXPECT_EQ(ParseEnemyList("101|50.5|2e2;102|60,5|x|", note), (std::vector<double>{101, 50.5, 200, 102}));
    EXPECT_EQ(bad, "[60,5][x][]");
}
