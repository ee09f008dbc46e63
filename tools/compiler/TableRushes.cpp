// The levels of the three rush modes and of the holiday battle.

#include "compiler/TableSet.h"
#include "datatables/WavePlan.h"

namespace content
{

using namespace Corvane;

namespace
{

// One entry of an enemy list; enemy is an id in the table Enemy.
struct Triple
{
    int enemy;
    double attack, health;
};

// The parser gives one flat list of numbers, which is cut into threes here: six numbers make two
// entries. A piece that is no number is reported with the column's name, and reading goes on.
template <class Row>
std::vector<Triple> ReadTriples(const TableSet& t, const Row& row, std::string_view column, const std::string& text)
{
    const std::vector<double> numbers =
        ParseEnemyList(text, [&](std::string_view piece) { t.Error(row, "{}: '{}' is no number", column, piece); });
    t.Expect(!numbers.empty() && numbers.size() % 3 == 0, row, "{}: '{}' should read enemy|attack|health;…", column,
             text);
    std::vector<Triple> triples;
    // The bound leaves out an incomplete entry at the end: seven numbers give two entries, and the
    // seventh is not touched. An empty list gives none.
    for (size_t i = 0; i + 2 < numbers.size(); i += 3) {
        triples.push_back({static_cast<int>(numbers[i]), numbers[i + 1], numbers[i + 2]});
        t.template ExpectRowOf<DREnemy>(row, column, triples.back().enemy);
        t.Expect(numbers[i + 1] > 0 && numbers[i + 2] > 0, row, "{}: attack and health are above 0", column);
    }
    return triples;
}

// Answers who comes when; nobody, when that is unreadable.
template <class Level>
std::vector<WaveConfigs> CheckLevel(const TableSet& t, const Level& level, size_t triples)
{
    t.template ExpectRowOf<DRBuilding>(level, "BuildId", level.BuildId);
    t.template ExpectRowOf<DREntity>(level, "MapId", level.MapId);
    // PlayerId is the first of three rows in succession, so 10 asks for 10, 11 and 12.
    for (int slot = 0; slot < 3; ++slot)
        t.template ExpectRowOf<DRPlayer>(level, "PlayerId", level.PlayerId + slot);
    for (int slot = 1; slot <= 3; ++slot)
        t.Expect(level.GetAtk_(slot) > 0 && level.GetHp_(slot) > 0, level, "Atk_{0} and Hp_{0} are above 0", slot);
    t.Expect(level.Difficulty > 0, level, "Difficulty is a factor, above 0");

    // The parser counts all enemies of the level into this variable, which is compared with Num
    // below.
    int enemies = 0;
    std::vector<WaveConfigs> groups;
    // The parser throws on a text that it can not read. The complaint then stands at the row, the
    // groups stay empty, and the checks of the other levels go on.
    try {
        groups = ParseSubWaveConfig(level.Ids_1, enemies);
        t.Expect(static_cast<int>(groups.size()) == level.Wave_1, level, "Wave_1 is {}, but Ids_1 has {} groups",
                 level.Wave_1, groups.size());
        // The entries of a group draw on the triples of EnemyList, so a group of four needs a list
        // of at least four.
        for (const WaveConfigs& group : groups)
            t.Expect(group.SubWaves.size() <= triples, level, "Ids_1: a group has {} entries, EnemyList only {}",
                     group.SubWaves.size(), triples);
    } catch (const std::exception& error) {
        t.Error(level, "Ids_1: {}", error.what());
    }
    t.Expect(level.Num > 0 && level.Num <= enemies, level, "Num: {} kills win the level, but {} enemies come",
             level.Num, enemies);
    return groups;
}

template <class Level>
void CheckStageMusic(const TableSet& t, const Level& level)
{
    // The division drops the last two digits before the multiplication, so each hundred of the map
    // moves on by six pieces of music and the last digit picks one of them. Map 60103 gives 3 + 6
    // - 6 = 3, and 60203 gives 3 + 12 - 6 = 9.
    t.template ExpectRowOf<DRMusic>(level, "MapId, by the music that follows from it",
                                    level.MapId % 10 + (level.MapId - 60000) / 100 * 6 - 6);
}

void CheckBoss(const TableSet& t, const DRBossRush& level)
{
    // The list is read once and kept, since CheckLevel needs its length and the loop below its
    // enemies.
    const std::vector<Triple> enemies = ReadTriples(t, level, "EnemyList", level.EnemyList);
    int bosses = 0;
    // The first entry of each group is counted as the boss. With two groups, a count of 1 in the
    // first therefore needs a 0 in the second. Groups that could not be read add nothing, so the
    // sum is 0 and fails as well.
    for (const WaveConfigs& group : CheckLevel(t, level, enemies.size()))
        bosses += group.SubWaves.front().EnemyCount;
    t.Expect(level.Num == 1 && bosses == 1, level, "there is exactly one boss");
    // This holds in both directions: the first enemy must have a row in EnemyBoss and the later
    // ones must not.
    for (size_t i = 0; i < enemies.size(); ++i)
        t.Expect((t.Find<DREnemyBoss>(enemies[i].enemy) != nullptr) == (i == 0), level,
                 "EnemyList: the first one is the boss, with a row in EnemyBoss, and {} at place {} is not",
                 enemies[i].enemy, i + 1);

    // Ten levels make a chapter, and both numbers count from 1: Id 10 is "1-10" and Id 11 is
    // "2-1".
    const std::string title = fmt::format("{}-{}", (level.Id - 1) / 10 + 1, (level.Id - 1) % 10 + 1);
    t.Expect(level.LevelTitle == title, level, "LevelTitle: equipment drops are read from it, so it is {}", title);
    t.Expect(level.AwardEquip > 0, level, "AwardEquip: at least 1");

    t.Expect(level.BossSkill >= 0 && level.BossSkill <= 2, level, "BossSkill is 0, 1 or 2");
    // The empty callback drops the parser's own complaints, so the count alone decides and the row
    // gets one message.
    if (level.BossSkill == 1)
        t.Expect(ParseEnemyList(level.SkillInfo, [](std::string_view) {}).size() == 1, level,
                 "SkillInfo: the damage of the heavy blow, one number");
    if (level.BossSkill == 2)
        for (const Triple& called : ReadTriples(t, level, "SkillInfo", level.SkillInfo))
            t.Expect(!t.Find<DREnemyBoss>(called.enemy), level,
                     "SkillInfo: {} has a row in EnemyBoss, so its death would win the level", called.enemy);
}

} // namespace

void CheckRushes(const TableSet& t)
{
    // The run is as long as the table, so the ids must be 1, 2, 3 and so on without a gap. Three
    // rows 1, 2 and 4 give two complaints: 3 is missing, and nothing asks for 4.
    t.ExpectOnlyRows<DRZombieRush>({{1, static_cast<int>(t.Rows<DRZombieRush>().size())}});
    for (const DRZombieRush& level : t.Rows<DRZombieRush>())
        CheckLevel(t, level, ReadTriples(t, level, "EnemyList", level.EnemyList).size());

    t.ExpectOnlyRows<DRRomeRush>({{1, static_cast<int>(t.Rows<DRRomeRush>().size())}});
    for (const DRRomeRush& level : t.Rows<DRRomeRush>()) {
        CheckLevel(t, level, ReadTriples(t, level, "EnemyList", level.EnemyList).size());
        CheckStageMusic(t, level);
    }

    t.ExpectOnlyRows<DRBossRush>({{1, static_cast<int>(t.Rows<DRBossRush>().size())}});
    for (const DRBossRush& level : t.Rows<DRBossRush>()) {
        CheckBoss(t, level);
        CheckStageMusic(t, level);
    }

    // These ids do not start at 1 and are fixed, so a fourth level needs a change here too.
    t.ExpectOnlyRows<DRActivityRush>({{10001, 10003}});
    for (const DRActivityRush& level : t.Rows<DRActivityRush>()) {
        CheckLevel(t, level, ReadTriples(t, level, "EnemyList", level.EnemyList).size());
        t.ExpectRowOf<DRMusic>(level, "MusicId", level.MusicId);
    }
}

} // namespace content
