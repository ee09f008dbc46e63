#pragma once

#include "battle/bases/BaseHealthBar.h"
#include "battle/bases/Scenery.h"
#include "engine/scene/SceneObject.h"

namespace Corvane
{

class Building;
class PlayerBaseHealth;
struct DRPlayer;

// The player's house at the left of the battlefield, and the ground before it where his units appear.
class PlayerBase : public engine::Component
{
public:
    // None while it loads and after it has fallen.
    Building* ShownBuilding() const;
    void HideBuilding() { m_Building.Hide(); }

    void Describe(engine::Fields& f) override;
    void OnCreated() override;
    void OnEnabled() override;
    void OnStep() override { m_Building.TakeOver(); }
    void OnDisabled() override { m_Events.Release(); }

private:
    void HandlePlayerSpawned(const DRPlayer& row, int index);

    void InitBuild();       // the house of the player's era
    void LaodActivityMap(); // that of a rush level
    void HideActivityMap();
    void ShowBuilding(int buildId, int buildingRow);
    void HandleReturnMain();

    void ShowHp();
    void ShowProvisions(); // the food with which a battle begins comes out of the house
    void HideHp() { _healthObj->Object().SetActive(false); }

    float _fixX = 0; // units that shoot appear 2.5 before it
    engine::Ref<BaseHealthBar> _healthObj;
    engine::Ref<engine::SceneObject> _buildPlayer, spawnPoint;
    float spawnRadius = 5;
    engine::Ref<PlayerBaseHealth> health;

    Scenery m_Building;
    bool m_IsActivityBuilding = false;
};

} // namespace Corvane
