#pragma once

#include "battle/buffs/BattleBuffType.h"
#include "engine/base/Event.h"

#include <optional>

namespace Corvane
{

// A battle skill as somebody casts it: how strong it is, how it looks and how it sounds. It is made once and handed on
// to all who carry it out; whoever waits before he does his part keeps a copy.
struct SkillCast
{
    static SkillCast ByPlayer(SkillType skill); // with its button, as strong as he has trained it
    static SkillCast ByCard(SkillType skill, float strength, BattleBuffQuality quality);

    bool IsByCard() const { return quality.has_value(); }

    // What a skill of strength 1 takes, at this moment.
    static double GetSkillAttack();

    SkillType skill{};
    float strength = 0; // seconds, percent, a factor or a count, by skill; never below 0
    int effect = 0, sound = 0;
    std::optional<BattleBuffQuality> quality; // of the card

    // For those in the field who know themselves what the skill does to them.
    static inline engine::Event<const SkillCast&> OnBattleSkillFreeze, OnBattleSkillShockwave, OnBattleSkillMorale,
        OnBattleSkillBuff, OnBattleSkillMeteors, OnBattleSkillPush, OnBattleSkillRecover;
    static inline engine::Event<const SkillCast&> OnBattleSkillDecoy; // nothing raises it yet
};

} // namespace Corvane
