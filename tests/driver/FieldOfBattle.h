/*
 * Turns the units now on the battlefield into the plain records of balance::Field, with kind, way
 * and home for each, so that a rule of play can decide from them without touching scene objects.
 */
#pragma once

#include "balance/Rules.h"
#include "battle/bases/BaseManager.h"
#include "battle/skills/NewSkillsBattleSkill.h"
#include "battle/units/Enemy.h"
#include "battle/units/Player.h"
#include "driver/StagedBattle.h"
#include "framework/entities/EntityLogic.h"

namespace Corvane
{

template <class Units>
std::vector<balance::Field::Unit> LookAtUnits(const Units& units)
{
    const BaseManager& bases = *BaseManager::Instance();
    const float from = bases.PlayerBase->Object().Position().x, to = bases.EnemyBase->Object().Position().x;
    std::vector<balance::Field::Unit> seen;
    for (const auto* unit : units) {
        const std::string& name = unit->Object().template Get<framework::EntityLogic>()->EntityAssetName();
        // Without a slash find_last_of gives npos, and npos + 1 wraps to 0, so the whole name is
        // taken.
        const int number = Number(std::string_view(name).substr(name.find_last_of('/') + 1));
        // 0 at the player's base, 1 at the enemy's: with bases at 10 and 30, a unit at 15 has
        // 0.25.
        const float way = (unit->Object().Position().x - from) / (to - from);
        seen.push_back({balance::KindOf(number), way, balance::HomeOf(number)});
    }
    return seen;
}

// What somebody who plays by a rule looks at.
inline balance::Field LookAtField()
{
    return {LookAtUnits(NewSkillsBattleSkill::CollectSoldiers()), LookAtUnits(NewSkillsBattleSkill::CollectEnemies())};
}

} // namespace Corvane
