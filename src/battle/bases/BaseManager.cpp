/*
 * Registers BaseManager and describes its two bases after the fields of the singleton.
 */
#include "battle/bases/BaseManager.h"

#include "engine/scene/Fields.h"

namespace Corvane
{

REGISTER_COMPONENT(BaseManager);

void BaseManager::Describe(engine::Fields& f)
{
    Singleton::Describe(f);
    f("PlayerBase", PlayerBase);
    f("EnemyBase", EnemyBase);
}

} // namespace Corvane
