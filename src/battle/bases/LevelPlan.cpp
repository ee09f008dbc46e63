/*
 * Turns the table row of the chosen level into a LevelPlan. LevelPlan::Read picks the row by level
 * type and passes it to ReadMainLevel or ReadRush, and both build their waves through AddWave,
 * which parses the group text and compares it with the row's count. A main level can have several
 * waves, whose enemies bring no strength of their own in the plan; a rush level has at most one,
 * with attack and health from its enemy list. A missing row throws, while a wave with the wrong
 * number of groups is logged and left out.
 */
#include "battle/bases/LevelPlan.h"

#include "datatables/BattleTables.h"
#include "datatables/EventTables.h"
#include "datatables/WavePlan.h"
#include "engine/base/Log.h"
#include "state/CurrencyManager.h"
#include "state/RushLevels.h"

#include <algorithm>
#include <stdexcept>

namespace Corvane
{
namespace
{

constexpr int ZombieMusic = 10001;

// Turns a null lookup into an exception, so that the readers can use the row by reference without
// a check.
template <class Row>
const Row& Existing(const Row* row)
{
    if (!row)
        throw std::runtime_error("there is no such level");
    return *row;
}

const DRBuilding& ChosenStage()
{
    return Existing(CurrencyManager::Instance().GetEnemyBuildingDR());
}

// Adds a wave, unless its groups are not as many as its row says. Then the level's waves end before it.
bool AddWave(LevelPlan& plan, int index, int groupCount, const std::string& text,
             const std::vector<EnemySpawn>* enemies = nullptr)
{
    int total = 0;
    const std::vector<WaveConfigs> groups = ParseSubWaveConfig(text, total);
    // Compared before the wave is added, so a rejected one leaves nothing behind in the plan.
    if (static_cast<int>(groups.size()) != groupCount) {
        engine::Log::Error("SubWave配置的数量与Wave的数量不匹配。{0} : {1}", groups.size(), groupCount);
        return false;
    }
    Wave& wave = plan.Waves.emplace_back(Wave{index, {}});
    for (const WaveConfigs& group : groups)
        for (size_t place = 0; place < group.SubWaves.size(); ++place) {
            const SubWaveConfig& entry = group.SubWaves[place];
            EnemySpawn spawn{entry.EnemyId, entry.EnemyCount, entry.Delay};
            // The place starts at 0 again in each group, so all groups draw on the same list. With
            // two enemies listed, the third entry of a group finds none.
            if (enemies && place < enemies->size()) {
                const EnemySpawn& enemy = (*enemies)[place];
                // The list decides who comes and how strong; the id in the group's text is
                // dropped, its count and delay stay.
                spawn = {enemy.EnemyId, entry.EnemyCount, entry.Delay, enemy.Attack, enemy.Health};
            } else if (enemies) {
                engine::Log::Warning("敌人列表为空或未初始化");
                // The entry stays in the wave with its delay, but adds nothing to EnemyCount.
                spawn.Count = 0;
            }
            wave.Spawns.push_back(spawn);
        }
    return true;
}

LevelPlan ReadMainLevel()
{
    const DRBuilding& row = ChosenStage();
    LevelPlan plan;
    // For map 60203 this is 3 plus one BuildingsInChapter: the last digit is 3, and 203 / 100 is 2
    // in whole numbers, less 1.
    plan.MusicId = LevelPlan::MusicOfMap(row.MapId);
    plan.AnnouncedWaves = row.Waves;
    plan.Difficulty = row.Addition;
    // A count of 0 is skipped and doesn't end the level, so Index can have gaps: counts of 3, 0
    // and 2 give waves 0 and 2.
    for (int i = 0; i < row.Wave_Count(); ++i)
        if (row.GetWave_At(i) != 0 && !AddWave(plan, i, row.GetWave_At(i), row.GetIds_At(i)))
            break;
    return plan;
}

// Who comes at each place of a group of a rush level, and how strong. The group says how many and when.
std::vector<EnemySpawn> ReadEnemyList(const std::string& text)
{
    const std::vector<double> numbers =
        ParseEnemyList(text, [](std::string_view piece) { engine::Log::Info("无法解析数字: {0}", piece); });
    // Three numbers make an enemy: 7, 50, 900 is id 7 with attack 50 and health 900. Seven numbers
    // give an empty list, and AddWave then sets the count of each entry to 0.
    std::vector<EnemySpawn> enemies;
    if (numbers.size() % 3 != 0)
        engine::Log::Error("配置格式错误：元素数量不是3的倍数");
    else
        for (size_t i = 0; i < numbers.size(); i += 3)
            enemies.push_back({static_cast<int>(numbers[i]), 0, 0, numbers[i + 1], numbers[i + 2]});
    return enemies;
}

// A template because the rush tables have separate row types with the same column names; the
// award's column differs, so the caller passes it in.
template <class Row>
LevelPlan ReadRush(const Row& row, int musicId, int award)
{
    LevelPlan plan;
    plan.MusicId = musicId;
    plan.Title = row.LevelTitle;
    std::erase(plan.Title, '#');
    plan.Difficulty = row.Difficulty;
    plan.DefeatNeed = row.Num;
    plan.Award = award;
    if (row.Wave_1 != 0) {
        const std::vector<EnemySpawn> enemies = ReadEnemyList(row.EnemyList);
        AddWave(plan, 0, row.Wave_1, row.Ids_1, &enemies);
    }
    return plan;
}

} // namespace

int LevelPlan::EnemyCount() const
{
    int count = 0;
    for (const Wave& wave : Waves)
        for (const EnemySpawn& spawn : wave.Spawns)
            count += spawn.Count;
    return count;
}

LevelPlan LevelPlan::Read(LevelType type)
{
    CurrencyManager& store = CurrencyManager::Instance();
    switch (type) {
    case LevelType::MainLevel:
        return ReadMainLevel();
    case LevelType::ZombieLevel: {
        const auto& row = Existing(FindRushLevel<DRZombieRush>(store.GetRushLevelCur(RushKind::Zombie)));
        return ReadRush(row, ZombieMusic, row.Award);
    }
    case LevelType::RomeLevel: {
        const auto& row = Existing(FindRushLevel<DRRomeRush>(store.GetRushLevelCur(RushKind::Rome)));
        return ReadRush(row, MusicOfMap(row.MapId), row.Award);
    }
    case LevelType::BossLevel: {
        const auto& row = Existing(FindRushLevel<DRBossRush>(store.GetRushLevelCur(RushKind::Boss)));
        LevelPlan plan = ReadRush(row, MusicOfMap(row.MapId), row.AwardEquip);
        plan.BossSkill = row.BossSkill;
        plan.SkillInfo = row.SkillInfo;
        return plan;
    }
    case LevelType::ChristmasLevel: {
        const auto& row = Existing(FindRushLevel<DRActivityRush>(store.activityRushLevelCur));
        LevelPlan plan = ReadRush(row, row.MusicId, row.Award);
        // Here the title is a localization key, so the text found for it replaces what ReadRush
        // has stored.
        plan.Title = GameEntry::Localization->GetString(row.LevelTitle);
        // Scales with the viewed stage as well: a difficulty of 2 and an Addition of 1.5 give 3.
        // It throws if that stage has no row.
        plan.Difficulty *= ChosenStage().Addition;
        return plan;
    }
    default:
        return {};
    }
}

} // namespace Corvane
