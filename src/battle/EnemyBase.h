#pragma once

#include "engine/scene/SceneObject.h"

#include <string>

namespace Corvane
{

class Building;
struct DamageData;

// The enemy's side: his house and the battlefield around it, the waves that come out of it, and two battle effects that
// need somebody who outlives all units.
class EnemyBase : public engine::Component
{
public:
    // None while it loads and after it has fallen.
    Building* ShownBuilding() const;
    void HideBuilding();
    void HideBuildingAndMap();

    // Hero skills that strike the house.
    void HeroSkill_BleedArea(float keepTime, int hitTimes, const DamageData& hit);
    void HeroSkill_LightningStrikeRange(float keepTime);
    void HeroSkill_DoubleDamage();

    void Describe(engine::Fields& f) override;
    void OnStarted() override;
    void OnDestroyed() override;

private:
    void CanSpawn();
    void HandleRLBtnClick(int direction);
    void LaodActivityMap();
    void HideActivityMap();
    void ShowHp();
    void HideHp();
    void HandleReturnMain();
    void BattleSkillMeteors();
    void SunDrops();

    float _fixX = 0; // those who shoot appear 23 to the right of it
    engine::Ref<engine::SceneObject> _startPoint, _healthObj, _buildEnemy;
};

} // namespace Corvane
