#pragma once

#include "battle/bases/EnemyBase.h"
#include "battle/bases/PlayerBase.h"
#include "core/utils/Singleton.h"

namespace Corvane
{

// Shows every unit the way to the two bases.
class BaseManager : public Singleton<BaseManager>
{
public:
    engine::Ref<Corvane::PlayerBase> PlayerBase;
    engine::Ref<Corvane::EnemyBase> EnemyBase;

    void Describe(engine::Fields& f) override;
};

} // namespace Corvane
