#pragma once

#include "battle/bases/BaseHealthBar.h"
#include "battle/bases/Scenery.h"
#include "engine/scene/SceneObject.h"

namespace Corvane
{

class Building;
struct DRBuilding;
struct DamageData;
struct EnemySpawn;
struct LevelPlan;
struct SkillCast;

// The enemy's side: his house and the battlefield around it, the waves that come out of it, and two battle effects that
// need somebody who outlives all units.
class EnemyBase : public engine::Component
{
public:
    // None while it loads and after it has fallen.
    Building* ShownBuilding() const;
    void HideBuilding() { m_Building.Hide(); }
    void HideBuildingAndMap();

    // Loads the battlefield of a neighbouring stage, so that it is at hand when the player goes there.
    void PreloadMapNext();
    void PreloadMap();

    // Hero skills that strike the house.
    void HeroSkill_BleedArea(float keepTime, int hitTimes, const DamageData& hit);
    void HeroSkill_LightningStrikeRange(float keepTime);
    void HeroSkill_DoubleDamage();

    void Describe(engine::Fields& f) override;
    void OnStarted() override;
    void OnStep() override;
    void OnDestroyed() override;

private:
    // --- waves ---
    void CanSpawn();
    engine::Routine SpawnEnemyWaves();
    void SpawnEnemyGroupById(const EnemySpawn& spawn, const LevelPlan& plan);

    // --- house and battlefield ---
    void InitBuild();
    void ShowStage(const DRBuilding& stage);
    static int ShowMap(int mapId, bool preloading = false); // answers with its serial id
    void PreloadNeighbour(int direction, const char* message);
    void HandleRLBtnClick(int direction);
    void LaodActivityMap();
    void HideActivityMap();
    void HandleReturnMain();
    engine::Vec3 HousePlace() const;
    void ShowHp();
    void HideHp() { _healthObj->Object().SetActive(false); }

    // --- battle effects ---
    void BattleSkillMeteors(const SkillCast& cast);
    engine::Routine MeteorShower(SkillCast cast, double damage);
    engine::Routine DelayedSkillAtk(engine::Vec2 place, double damage, int soundId);
    void SunDrops();
    engine::Routine FallingSuns(std::vector<float> waits);
    engine::Routine Bleed(float wait, int hitTimes, DamageData hit);

    float _fixX = 0; // units that shoot appear 23 to the right of it
    engine::Ref<engine::SceneObject> _startPoint, _buildEnemy;
    engine::Ref<BaseHealthBar> _healthObj;

    Scenery m_Building, m_Map;
    int m_MapSwitch = 0; // direction to the neighbouring stage that is being brought in
    int ActivityMapId = 0;
};

} // namespace Corvane
