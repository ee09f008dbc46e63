#pragma once

#include "framework/entities/EntityLogic.h"

#include <unordered_set>

namespace Corvane
{

// Hides an entity only while its id is known, and during a battle exit at most once: there one hide causes others.
class EntityHideGuard
{
public:
    static void BeginExitBatch();
    static void EndExitBatch();

    // False when there was nothing to hide.
    static bool TryHideEntity(framework::EntityLogic* entity);

private:
    static inline std::unordered_set<int> s_ExitBatchHideIds;
    static inline bool s_ExitBatchActive = false;
};

} // namespace Corvane
