#pragma once

#include "engine/base/EnumNames.h"
#include "skills/SkillType.h"

namespace Corvane
{

// What a card of the buff choice does. Its rows in the table BattleBuff bear the name, and so do its texts. Reports of
// the cards stand in SysLogEnum::ActionType in the same order.
enum class BattleBuffType
{
    None,
    DecoyMelee,
    DecoyRanged,
    DecoyKnight,
    Freeze,
    Meteors,
    Shockwave,
    Buff,
    Morale,
    Push,
    AddFood,
    Recover,
    DecoySiege,
    DecoyBallista,
    Necromancy,
    Missile,
    Chaos,
    Mine,
    Split,
    Heal,
    Petrify,
    BlackHole,
    Reflect,
    Merge,
};

constexpr bool IsDecoyBuffType(BattleBuffType type)
{
    using enum BattleBuffType;
    return type == DecoyMelee || type == DecoyRanged || type == DecoyKnight || type == DecoySiege ||
           type == DecoyBallista;
}

// The skill that a card casts, by its row in the table SkillInfo: 0 for a card that does something of its own.
constexpr int GetLinkedSkillId(BattleBuffType type)
{
    if (type == BattleBuffType::None)
        return -1;
    if (IsDecoyBuffType(type))
        return RowOf(SkillType::Decoy);
    const auto sameName = engine::EnumNames::Find<SkillType>(engine::EnumNames::Of(type));
    return sameName ? RowOf(*sameName) : 0;
}

enum class BattleBuffQuality
{
    Green = 1,
    Blue,
    Purple,
    Gold,
};

} // namespace Corvane
