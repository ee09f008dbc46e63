#pragma once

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
    void HideBuilding();

    void Describe(engine::Fields& f) override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void HandlePlayerSpawned(const DRPlayer& row, int index);

    void InitBuild();
    void LaodActivityMap();
    void HideActivityMap();
    void ShowBuilding(int buildId, double health);
    void PlaceHealth(int buildingRow);

    void ShowHp();
    void HideHp();
    void HandleReturnMain();

    float _fixX = 0; // where those who shoot appear, 2.5 before it
    engine::Ref<engine::SceneObject> _healthObj, _buildPlayer, spawnPoint;
    float spawnRadius = 5;
    engine::Ref<PlayerBaseHealth> health;

    int SerialId = 0;
    bool m_IsActivityBuilding = false;
};

} // namespace Corvane
