/*
 * Carries out a skill, whoever asks for it, and reports it afterwards. A cast is first checked for
 * a known skill type, then handed on by a switch: some skills are raised as events for the units
 * to answer, others are run directly by the skill classes. Cards come in through a subscription
 * made at startup and take the same path as a direct call. The report is derived from the skill's
 * number, so two enums have to keep the same order, which is checked at compile time.
 */
#include "battle/skills/UseBattleSkill.h"

#include "battle/buffs/BattleBuffRuntimeManager.h"
#include "battle/food/PlayerManager.h"
#include "battle/skills/NecromancyBattleSkill.h"
#include "battle/skills/NewSkillsBattleSkill.h"
#include "battle/units/GFPlayerManager.h"
#include "core/SoundExtension.h"
#include "core/reports/SysEventLogger.h"
#include "core/reports/SysLogEnumNames.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

using engine::Log;

namespace
{

// A buff choice may have ordered other units; the base takes their values one by one as they come.
void SpawnDecoys()
{
    // Without an order it is three units of the first player row. An order is only peeked at here,
    // so the pending count does not change by asking.
    CurrencyManager& store = CurrencyManager::Instance();
    BattleBuffRuntimeManager::DecoySpawnOverride ordered;
    const bool isOrdered = BattleBuffRuntimeManager::TryPeekNextDecoySpawnOverride(ordered);
    const DRPlayer* decoy = isOrdered ? store.GetPlayer(ordered.PlayerId) : store.GetPlayerIndex(0);
    const int count = isOrdered ? BattleBuffRuntimeManager::GetPendingDecoySpawnCount() : 3;
    // The second argument runs 0, 1, 2 and starts again: five decoys get 0, 1, 2, 0, 1. If the
    // table has no such row, nobody is spawned.
    for (int i = 0; i < count && decoy; ++i)
        PlayerManager::Instance()->SpawnPlayerPrefab(*decoy, i % 3);
}

void PlaySoundOf(const SkillCast& cast)
{
    Log::Info("[BattleBuffQA] UseBattleSkill skillType={0} soundId={1}", static_cast<int>(cast.skill), cast.sound);
    SoundExtension::PlaySound(cast.sound);
}

// Without soldiers nothing is raised and no sound is played. A card's cast returns early because
// its routine plays the sound with every segment, and playing it here would double the first.
void CastShockwave(const SkillCast& cast)
{
    const int soldiers = GFPlayerManager::PlayerCount();
    Log::Info("GFPlayerManager.PlayerCount:{0}", soldiers);
    if (soldiers < 1)
        return;
    if (cast.IsByCard())
        return NewSkillsBattleSkill::CastBuffShockwave(cast);
    SkillCast::OnBattleSkillShockwave.Raise(cast);
    PlaySoundOf(cast);
}

// Whatever returns at once plays its own sound.
void Cast(const SkillCast& cast)
{
    using enum SkillType;
    using Skills = NewSkillsBattleSkill;
    // There is no default, so a value without a case would fall through to the sound alone.
    // UseBattleSkill turns away values without a name before they get here.
    switch (cast.skill) {
    case Freeze:
        SkillCast::OnBattleSkillFreeze.Raise(cast);
        break;
    case Shockwave:
        return CastShockwave(cast);
    case Decoy:
        SpawnDecoys();
        break;
    case Morale:
        SkillCast::OnBattleSkillMorale.Raise(cast);
        break;
    case Buff:
        return SkillCast::OnBattleSkillBuff.Raise(cast);
    case Meteors:
        SkillCast::OnBattleSkillMeteors.Raise(cast);
        break;
    case Push:
        SkillCast::OnBattleSkillPush.Raise(cast);
        break;
    case Recover:
        SkillCast::OnBattleSkillRecover.Raise(cast);
        break;
    case Necromancy:
        NecromancyBattleSkill::Cast(cast);
        break;
    case Missile:
        return Skills::CastMissile(cast);
    case Chaos:
        return Skills::CastChaos(cast);
    case Mine:
        return Skills::CastMine(cast);
    case Split:
        return Skills::CastSplit(cast);
    case Heal:
        return Skills::CastHeal(cast);
    case Petrify:
        return Skills::CastPetrify(cast);
    case BlackHole:
        return Skills::CastBlackHole(cast);
    case Reflect:
        return Skills::CastReflect(cast);
    case Merge:
        return Skills::CastMerge(cast);
    }
    PlaySoundOf(cast);
}

// Counts on from SkillFreeze: the skill with number 3 is reported as the third action after it.
// This holds only while both enums run in the same order without gaps.
constexpr SysLogEnum::ActionType ReportOf(SkillType skill)
{
    return static_cast<SysLogEnum::ActionType>(static_cast<int>(SysLogEnum::ActionType::SkillFreeze) +
                                               static_cast<int>(skill));
}

// Goes through the names of SkillType and wants the action at the same distance to be called
// "Skill" plus that name, so Split must land on SkillSplit. A skill added or moved in one enum
// alone stops the build.
consteval bool AreAllReported()
{
    for (const std::string_view name : engine::EnumNames::Names<SkillType>())
        if (!HasName(ReportOf(*engine::EnumNames::Find<SkillType>(name)), {"Skill", name}))
            return false;
    return true;
}
static_assert(AreAllReported(), "a skill needs its name in SysLogEnum::ActionType, in the order of SkillType");

// Held by a constant at namespace level, so cards are connected before any battle begins and
// without a call from elsewhere.
const auto s_SkillsOfCards = BattleBuffRuntimeManager::OnSkillCast.Subscribe(&UseBattleSkill);

} // namespace

void UseBattleSkill(const SkillCast& cast)
{
    const int skillType = static_cast<int>(cast.skill);
    Log::Info("使用技能：{0}", skillType);
    // A number that names no skill is logged but neither cast nor reported; ReportOf would turn it
    // into some unrelated action.
    if (engine::EnumNames::Of(cast.skill).empty())
        return;
    Cast(cast);
    const CurrencyManager& store = CurrencyManager::Instance();
    // Reported even when the cast did nothing, such as a shockwave without soldiers, since Cast
    // returns no result.
    SysEventLogger::LogEvent({.Function = SysLogEnum::FunctionNameFirst::Battle,
                              .Action = ReportOf(cast.skill),
                              .ActionObject = store.GetSysLogBattleName(),
                              .ActionObjectId = store.GetSysLogBattleLevel()});
}

} // namespace Corvane
