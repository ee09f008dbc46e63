#pragma once

#include "battle/EnemyBase.h"
#include "battle/PlayerBase.h"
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
