/*
 * Brings the real game into a battle and puts units on the field through the same entity loading
 * that the game uses. The constructor has to finish first, because it waits for the main scene and
 * sets the level; then a test sends its units and follows them with Watch. Everything moves only
 * as the driver runs frames, so sending somebody costs game time as well.
 */
#include "battle/enemies/Field.h"

#include "battle/GameManager.h"
#include "battle/entities/EntityExtension.h"
#include "battle/units/GFEnemy.h"
#include "core/GameEntry.h"
#include "datatables/BattleTables.h"
#include "engine/base/Clock.h"

namespace Corvane
{

Field::Field(LevelType level)
{
    driver.Until([] { return GameManager::Instance() != nullptr; }, 20, "the main scene did not load");
    driver.Gone("StartForm", 20);
    GameManager::Instance()->SetCurLevelType(level);
    GameManager::Instance()->CurBattleType = BattleType::BattleStart;
}

// The whole group is requested before any waiting, so they come together. Only the last one is
// waited for, which is why the list must not be empty. When this returns, they have been walking
// for a while and no longer stand exactly at their starting point.
std::vector<Enemy*> Field::SendEnemies(const std::vector<Foe>& foes)
{
    std::vector<int> ids;
    for (const Foe& foe : foes) {
        const DREnemy* row = GameEntry::DataTable->GetDataRow<DREnemy>(foe.id);
        ids.push_back(Entity::GenerateSerialId());
        auto data = std::make_shared<GFEnemyData>(ids.back(), foe.id, row, foe.attack, foe.health);
        data->Position = foe.at;
        data->BossSkill = foe.bossSkill;
        data->SkillInfo = foe.skillInfo;
        EntityExtension::ShowGFEnemy(std::move(data));
    }
    driver.Until([&] { return GameEntry::Entity->HasEntity(ids.back()); }, 1, "the enemy did not appear");
    driver.Wait(1.05);
    std::vector<Enemy*> enemies;
    for (const int id : ids)
        enemies.push_back(Entity::GetGameEntity(id)->Object().Get<Enemy>());
    return enemies;
}

PlayerHealth& Field::SendVictim(engine::Vec2 at)
{
    const DRPlayer& row = *GameEntry::DataTable->GetDataRow<DRPlayer>(100101);
    const int id = Entity::GenerateSerialId();
    auto data = std::make_shared<GFPlayerData>(id, row.AssetName, row, 0, 1e9, 1);
    data->Position = at;
    EntityExtension::ShowGFPlayer(std::move(data));
    driver.Frames(2);
    return *Entity::GetGameEntity(id)->Object().Get<PlayerHealth>();
}

// Compares the health from frame to frame, so blows within one frame become a single hit. A gain
// in health is no hit but becomes the new measure for the next loss.
std::vector<Field::Hit> Field::Watch(const UnitHealth& victim, double seconds)
{
    std::vector<Hit> hits;
    double health = victim.currentHealth;
    for (const double end = engine::Clock::GameTime() + seconds; engine::Clock::GameTime() < end;) {
        driver.Frames(1);
        if (victim.currentHealth < health)
            hits.push_back({engine::Clock::GameTime(), health - victim.currentHealth});
        health = victim.currentHealth;
    }
    return hits;
}

} // namespace Corvane
