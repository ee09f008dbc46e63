// The game's own tables, each time with one cell that does not fit.
#include "Project.h"

#include <fmt/format.h>
#include <fmt/ranges.h>
#include <set>

namespace content
{
namespace
{

namespace fs = std::filesystem;

// Works on a copy of the real tables, not on invented ones. The ids, names and sums expected below
// therefore follow the content: who changes a table may have to change a case here. A test spoils
// the copy through SetCell or Write, compiles and looks for its complaint.
class TablesTest : public Project
{
protected:
    void SetUp() override
    {
        Project::SetUp();
        CopyTables();
        // The star announces everything that is missing as still to come, so rows may name it
        // without a complaint. A test that wants those complaints must overwrite this file.
        Write("to-come.txt", "*"); // pictures, texts and templates are not at issue here
        // Two texts with a flaw each, for the cases that point a row at them: the German
        // 'Incomplete' lacks the {0} of the English one, and 'Loud' has markup in English.
        Write("texts/Default.txt",
              "Key\tEnglish\tGerman\nIncomplete\tFreezes for {0} s\tFriert ein\nLoud\t<b>No!</b>\tNein!\n");
    }

    // Also mends what a test has spoiled: files of the same name are overwritten. Files that a
    // test has added stay where they are.
    void CopyTables() const
    {
        fs::copy(fs::path(CONTENT_SOURCES) / "tables", m_Folder / "content/tables",
                 fs::copy_options::overwrite_existing | fs::copy_options::recursive);
    }

    std::string Compile() { return Project::Compile({{"tables", {"tables/*"}, CompileTables, {"**"}}}); }

    // Writes a cell and answers with the place of its row, "tables/Player.txt:5".
    std::string SetCell(const std::string& file, int id, const std::string& column, const std::string& value)
    {
        // The whole file is read before it is written again, because place and text are both
        // gathered line by line.
        std::istringstream lines(ReadFile(m_Folder / "content/tables" / file));
        std::string text, place;
        std::vector<std::string> header;
        int number = 0;
        for (std::string line; std::getline(lines, line);) {
            // Every line counts, the header too, so that the number is the one an editor shows and
            // the compiler reports.
            ++number;
            std::vector<std::string> cells = Cells(line);
            // The header has to come before the rows, since it tells which cell a column is. In
            // '#\\tId\\tFlyTimes' the column FlyTimes is cell 2.
            if (line.starts_with("#\tId"))
                header = cells;
            else if (cells.size() > 1 && cells[1] == std::to_string(id)) {
                // For a column that the header lacks, the index is the length of the header, and
                // at() throws if the row is no longer than that. Setting Id itself works too, as
                // the row has been found by its old id.
                cells.at(static_cast<size_t>(std::ranges::find(header, column) - header.begin())) = value;
                line = fmt::format("{}", fmt::join(cells, "\t"));
                place = fmt::format("tables/{}:{}", file, number);
            }
            // Lines other than the wanted row pass through unchanged, so comments and other rows
            // keep their line numbers.
            text += line + "\n";
        }
        // An id that is not in the sheet would spoil nothing, and the test would then search in
        // vain for its complaint; this names the real cause.
        EXPECT_NE(place, "") << file << " has no row " << id;
        Write("tables/" + file, text);
        return place;
    }

    // Keeps empty cells, also at the end of a line: 'a\\t\\tb\\t' gives four cells. Joining them
    // with tabs restores the line exactly, and the positions match those of the header.
    static std::vector<std::string> Cells(const std::string& line)
    {
        std::vector<std::string> cells{""};
        for (const char letter : line) {
            if (letter == '\t')
                cells.emplace_back();
            else
                cells.back() += letter;
        }
        return cells;
    }
};

// Proves rule by rule that one wrong cell is noticed, by spoiling it and looking for the words of
// the rule.
TEST_F(TablesTest, RefusesCellsThatDoNotFit)
{
    // File, row, column and value go to SetCell as they are; the complaint is a part of the
    // expected message, not all of it.
    struct Case
    {
        std::string file;
        int row;
        std::string column, value, complaint;
    };
    // Many values are well formed and clash only with something else. In Building 500101,
    // '20101:1|6' is a proper group, but Wave_1 asks for 2 of them; 20177 is missing from the
    // table Enemy, and 20201 exists but is of another age. Sums are missed narrowly: a Probability
    // of 13 brings the wheel to 101. Where an Id is changed, the complaint may concern the row
    // that is now missing.
    const Case cases[] = {
        // Names
        {"CardHero.txt", 101, "Color", "Yellow", "Color: 'Yellow' is none of Orange Purple Blue Gray"},
        {"SkillInfo.txt", 1, "Description", "Incomplete", "there is no {0} in the text 'Friert ein'"},
        {"Enemy.txt", 20101, "SoundAtk", "12", "SoundAtk: table Sound has no row 12"},

        // Screens, entities, features
        {"Entity.battle.txt", 70001, "Id", "69", "69 is in none of the ranges of entity ids"},
        {"Entity.castle.txt", 10302, "AssetName", "Player/10303", "the template of 10302 has that number, too"},
        {"UIForm.txt", 112, "AssetName", "WaveForm", "stands in another row as well"},
        {"UIForm.txt", 112, "PauseCoveredUIForm", "True", "a paused screen loses its routines"},
        {"SystemOpen.txt", 2, "TypeNeed", "0", "tells new players from old ones"},
        {"SystemOpen.txt", 6, "OpenType", "4", "a new player has passed this value already"},
        {"SystemOpen.txt", 12, "TypeNeed", "2", "must be open in the first battle"},
        {"SystemOpen.txt", 29, "TypeNeed", "206", "16 opens its popup at the same value"},
        {"SystemOpen.txt", 1004, "TypeNeed", "106", "a story can not open at a chapter's last building"},
        {"SystemOpen.txt", 1003, "TypeNeed", "102", "story 1001 opens at the same value"},
        {"SystemOpen.txt", 2, "Id", "4", "SystemOpen.txt: row 2 is missing"},
        {"SystemOpen.txt", 56, "Id", "999", "nothing asks for a row 999"},
        {"Quest.txt", 1, "Type", "sleep", "Type: 'sleep' is none of login defeat"},
        {"Sound.txt", 20004, "Id", "20008", "Sound.txt: row 20004 is missing"},

        // Units and stages
        {"Player.txt", 100101, "PlayerName", "Hero1", "heroes, 100001 to 100009"},
        {"Player.txt", 100101, "DamageAmount", "0", "only the decoy 100100"},
        {"Player.txt", 100101, "MeatRequirement", "0", "soldiers cost food"},
        {"Player.txt", 100101, "AttackPoint", "1.5", "does not lie within the attack"},
        {"Player.txt", 100101, "DoubleHit", "3", "3 hits need 2 pauses"},
        {"Player.txt", 100102, "DoubleHit", "2", "a projectile lands as one hit"},
        {"Building.txt", 500101, "Ids_1", "20101:1|6;20101:1", "'20101:1' is no part of a wave"},
        {"Building.txt", 500101, "Ids_1", "20101:1|6", "Wave_1 is 2, but Ids_1 has 1 groups"},
        {"Building.txt", 500101, "Ids_1", "20101:1|6;20177:1|10", "Ids_1: table Enemy has no row 20177"},
        {"Building.txt", 500101, "Ids_1", "20101:1|6;20201:1|10", "Ids_1: 20201 is of another age"},
        {"Building.txt", 500101, "Wave_1", "0", "Ids_1: without a wave it is 0"},
        {"Building.txt", 500101, "Waves", "4", "Waves is 4, but there are 3"},
        {"Building.txt", 500101, "Ids_3", "20101:1400|10;20101:3|8;20102:1|6", "a stage has 4 to 1400"},
        {"Building.txt", 500102, "MapId", "60101", "so it is 60102"},
        {"Building.txt", 40102, "OpenCost", "0", "leave for nothing"},
        {"Enemy.txt", 20218, "Id", "20219", "Enemy.txt: row 20218 is missing"},
        {"SunDrops.txt", 7, "Id", "99", "SunDrops.txt: row 7 is missing"},

        // Rush levels
        {"ZombieRush.txt", 1, "EnemyList", "20101|6", "should read enemy|attack|health"},
        {"ZombieRush.txt", 1, "Num", "18", "18 kills win the level, but 17 enemies come"},
        {"RomeRush.txt", 1, "MapId", "80001", "table Music has no row"},
        {"BossRush.txt", 1, "Ids_1", "29901:2|8", "there is exactly one boss"},
        {"BossRush.txt", 12, "LevelTitle", "2-1", "so it is 2-2"},
        {"BossRush.txt", 3, "SkillInfo", "29901|9|50", "its death would win the level"},
        {"ActivityRush.txt", 10003, "Id", "20003", "ActivityRush.txt: row 10003 is missing"},

        // Collections
        {"CardHero.txt", 401, "CoinBonus", "0.05", "would cut all coins"},
        {"CardHero.txt", 301, "DamegeBonus", "0.9", "are factors of at least 1"},
        {"CardBuyLevel.txt", 3, "Gray", "70", "the chances are not 100"},
        {"SkillInfo.txt", 13, "Level10", "0.83", "Level10: at least 0.84"},
        {"Rune.txt", 11, "IdNext", "2", "would close a circle"},
        {"Rune.txt", 8, "Level0", "1", "blockChance begins at 0"},
        {"HeroInfo.txt", 4, "Damage", "9", "Player 100004 has other factors"},
        {"HeroSkill.txt", 303, "KeepTime", "0", "BleedArea hits nothing"},
        {"HeroSkill.txt", 104, "Star", "3", "Id is HeroId × 100 + Star"},
        {"HeroDrawItems.txt", 1, "ItemRate", "61", "percent, not 100"},
        {"HeroDrawItems.txt", 1, "ItemRate", "8", "at least what is missing to it"},
        {"HeroDrawItems.txt", 4, "ItemRarity", "rare", "'rare' has a row already"},
        {"HeroLevelUp.txt", 1, "Rarity", "mythic", "HeroLevelUp has no row for rare"},
        {"FoodProduce.txt", 9, "BuyCount", "9", "after the row before it is 8"},
        {"BuildingPrice.txt", 205, "BuildBlood", "499", "no maximum below 500"},

        // Days, shop, events
        {"DailyTask.txt", 8, "Type", "coin", "so it is ads"},
        {"Quest.txt", 3, "TargetNum", "50", "rise with the id"},
        {"Quest.txt", 15, "Medal", "-100", "the weekly quests give 160 medals"},
        {"DailyBonus.txt", 2, "Key", "1", "other kinds of rewards for this day"},
        {"WheelSpinAward.txt", 1, "Probability", "13", "all together are 101"},
        {"BuildingPack.txt", 1, "Box31Type", "7", "7 grants nothing"},
        {"SeasonReward.txt", 4, "FreeRewardType", "YellowBottle", "'YellowBottle' is none of"},
        {"SeasonQuest.txt", 2, "ValueRange", "9;8", "is no \"min;max\""},
        {"Rankings.txt", 7, "RewardType", "king", "first come all brackets of the king"},
        {"Shop.txt", 5, "ProductId", "coinbundle2", "belongs to row 3 only"},
        {"DialogLine.txt", 101, "TextKey", "Loud", "there is markup in the text '<b>No!</b>'"},
        {"ActivityGiftBoxConfig.txt", 3, "Id", "4", "the box is empty"},
        {"BattleBuffTrigger.txt", 3, "TriggerPercent", "85", "lies between 1 and 80"},
        {"BattleBuff.txt", 11, "Weight", "5", "have different sums of Weight"},
    };
    // The untouched tables must pass first, or a complaint found later could have been there from
    // the start.
    EXPECT_EQ(Compile(), "");

    // Rows do not disturb each other, so each round spoils one cell in each row that still has a case.
    std::vector<Case> left(std::begin(cases), std::end(cases));
    // Ends for certain, as the first case left always finds its row free. The number of rounds is
    // the highest number of cases for one row: seven, for Building 500101.
    while (!left.empty()) {
        // The rows already taken in this round, by file and id.
        std::set<std::pair<std::string, int>> spoiled;
        std::vector<Case> round, later;
        // emplace succeeds only for the first case of a row; the others wait for a later round.
        // Two changes in one row could hide each other, as with the four values for Ids_1 of
        // Building 500101, where the last would win.
        for (const Case& next : left)
            (spoiled.emplace(next.file, next.row).second ? round : later).push_back(next);
        for (const Case& next : round)
            SetCell(next.file, next.row, next.column, next.value);
        // One build serves the whole round, which saves compiling all tables once for each case.
        const std::string complaints = Compile();
        // Only the presence of each complaint is asked for, since a spoiled cell may draw further
        // complaints from rows that refer to it.
        for (const Case& next : round)
            EXPECT_NE(complaints.find(next.complaint), complaints.npos)
                << next.file << " " << next.row << ": " << next.complaint << "\n"
                << complaints;
        // The next round may spoil the same rows in another cell, so they must be whole again.
        CopyTables();
        left = later;
    }
}

// The folder has tables but no templates, sounds or art, and just two texts, so what the rows name
// is missing.
TEST_F(TablesTest, MissesWhatRowsName)
{
    // Replaces the star of SetUp: now only effects are announced, and all else that is missing
    // must be reported.
    Write("to-come.txt", "Effect/*");
    const std::string complaints = Compile();
    for (const char* complaint :
         {"there is no template 'entities/Player/10101'", "there is no template 'screens/WaveForm.yaml'",
          "there is no template 'scenes/Main.yaml'", "there is no template 'DialogueLeft'",
          "there is no recipe 'sounds/effects/SwingClub'", "there is no recipe 'sounds/interface/ButtonClick'",
          "there is no score 'music/Valley'", "there is no picture 'art/Civilization/Civilization_101.svg'",
          "there is no picture 'art/equipment/520.svg'", "there is no English text 'CivInfo206'",
          "there is no English text 'Battle_Buff_Name_Merge'"})
        EXPECT_NE(complaints.find(complaint), complaints.npos) << complaint;
    // The quote belongs to the search, so that it finds only names that begin with this folder.
    EXPECT_EQ(complaints.find("'entities/Effect/"), complaints.npos) << "these are announced";
}

TEST_F(TablesTest, SaysWhereARowIsWrong)
{
    // The place is taken from SetCell instead of being written out, so rows may be added above
    // this one without breaking the test.
    const std::string place = SetCell("Player.txt", 100103, "MeatRequirement", "0");
    // The whole answer is compared, which also shows that this mistake draws no second complaint.
    EXPECT_EQ(Compile(), place + ": MeatRequirement: soldiers cost food\n");
}

// The same unit is described by a row and by a template, and each can be right alone while they
// contradict each other.
TEST_F(TablesTest, ComparesUnitsWithTheirTemplates)
{
    // The template passes its weaponId on to the component Player; without one, the projectile is
    // 100102.
    Write("parts/Soldier.yaml",
          "Thrower: { params: { weaponId: .Player.weaponId }, components: { Player: { weaponId: 100102 } } }\n");
    // Three soldiers for three rules: 10101 takes another weapon than the default, 10102 searches
    // only as far as 3, and 10105 leaves everything as it is.
    Write("entities/Player/stone.yaml", "\"10101\": { use: Thrower, weaponId: 100103 }\n"
                                        "\"10102\": { use: Thrower, components: { Player: { searchRadius: 3 } } }\n"
                                        "\"10105\": { use: Thrower }\n");
    SetCell("Player.txt", 100101, "AttackRadius", "1.6");
    // The soldier could hit at 4 but looks for enemies only up to 3.
    SetCell("Player.txt", 100102, "AttackRadius", "4");
    SetCell("Player.txt", 100105, "AttackPoint", "0.4");
    // With a flight of 0.5 s and a hit due after 0.4 s, the projectile of 10105 would have to
    // start before the attack does.
    SetCell("Weapon.txt", 100102, "FlyTimes", "0.5");
    const std::string complaints = Compile();
    for (const char* complaint : {"AttackRadius 1.6 does not fit the weaponId 100103 of 'Player/10101'",
                                  "AttackRadius 4 reaches further than the template searches, 3",
                                  "the projectile 100102 flies 0.5 s and would land after AttackPoint 0.4"})
        EXPECT_NE(complaints.find(complaint), complaints.npos) << complaint << "\n" << complaints;
}

// Six kinds of damage, each in another file, are compiled together: one broken table must not keep
// the others from being checked.
TEST_F(TablesTest, RefusesTablesThatAreNotWhole)
{
    const std::string weapons = ReadFile(m_Folder / "content/tables/Weapon.txt");
    // The row is added to the end of the real table, where 100101 exists already.
    Write("tables/Weapon.txt", weapons + "again\t100101\t0.3\t0\t0\t0.1\n");
    SetCell("Player.txt", 100102, "Price", "3,5");
    // A misspelt name must be noticed, or its rows would be missing without a word.
    Write("tables/Wapon.txt", "");
    // The columns are all there, but GameTime and DropCount have changed places; their order
    // counts as well.
    Write("tables/SunDrops.txt", "#\tId\tGameTime\tDropCount\n\t1\t60\t5\n");
    // A header alone is not enough for a table.
    Write("tables/Asteroid.txt", "#\tId\tComment\tMaxHP\tAttack\tSpeed\tAngularSpeed\tDeadEffectId\tDeadSoundId\n");
    Remove("tables/Armor.txt");
    const std::string complaints = Compile();
    for (const char* complaint :
         {"Weapon row 100101 occurs twice", "tables/Wapon.txt: the game has no such table",
          "SunDrops.txt:1: the columns are: #\tId\tDropCount\tGameTime", "there is no table Armor",
          "tables/Asteroid.txt: the table has no rows", "Price: '3,5' is no whole number"})
        EXPECT_NE(complaints.find(complaint), complaints.npos) << complaint << "\n" << complaints;
}

// Templates open screens by their number, and a story needs nothing but its lines.
TEST_F(TablesTest, TakesScreensAndStoriesThatNoCodeNames)
{
    // The screen 201 must pass silently: the comparison below allows one complaint only, and that
    // concerns the story.
    Write("tables/UIForm.more.txt", "#\tId\tComment\tAssetName\tUIGroupName\tAllowMultiInstance\tPauseCoveredUIForm\n"
                                    "\t201\t\tNoteForm\tPopup\tFalse\tFalse\n");
    // The story number is the id less 1000, so row 1099 needs lines for story 99. The id itself is
    // accepted, unlike the 999 among the cases above.
    Write("tables/SystemOpen.more.txt", "#\tId\tComment\tOpenType\tTypeNeed\tIsGuide\n\t1099\t\t4\t1004\t1\n");
    EXPECT_EQ(Compile(), "tables/SystemOpen.more.txt:2: table DialogLine has no story 99\n");
}

// One sheet may be split, and a row may stand in one part only.
TEST_F(TablesTest, JoinsTheSheetsOfATable)
{
    // Every sheet needs the full header of its table.
    const std::string header = "#\tId\tFlyTimes\tStartAngle\tEndAngle\tRemoveTime\n";
    // The row counts as part of the table Weapon, as it is checked against Entity, and the
    // complaint names the sheet and line where it stands.
    Write("tables/Weapon.more.txt", header + "\t100999\t0.3\t0\t0\t0.1\n");
    EXPECT_NE(Compile().find("tables/Weapon.more.txt:2: Id: table Entity has no row 100999"), std::string::npos);
    // The sheet is overwritten, this time with an id that Weapon.txt has too.
    Write("tables/Weapon.more.txt", header + "\t100102\t0.3\t0\t0\t0.1\n");
    EXPECT_NE(Compile().find("occurs twice"), std::string::npos);
}

} // namespace
} // namespace content
