#pragma once

#include "core/utils/Singleton.h"
#include "engine/base/Event.h"

namespace Corvane
{

struct DRPlayer;

// Where friendly units are asked for: the food bar, a hero's button, the Decoy skill.
class PlayerManager : public Singleton<PlayerManager>
{
public:
    // A unit of this row for the unit slot 0, 1 or 2.
    static inline engine::Event<const DRPlayer&, int> OnPlayerSpawned;

    void SpawnPlayerPrefab(const DRPlayer& row, int index) { OnPlayerSpawned.Raise(row, index); }
};

} // namespace Corvane
