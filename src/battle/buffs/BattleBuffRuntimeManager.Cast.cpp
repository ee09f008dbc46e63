/*
 * Carries out played cards. ScheduleApplyOptions starts a delayed routine that announces the cards
 * and then applies them in order: food goes to the flying effect, while a card with a linked skill
 * raises OnSkillCast, and its listeners do the rest. What belongs to soldiers yet to appear waits
 * in two static queues, one of buff casts and one of decoy overrides, which the spawning side
 * empties from the front. ForgetSpawns clears both, so nothing leaks from one battle into the
 * next.
 */
#include "battle/buffs/BattleBuffRuntimeManager.h"

#include "battle/buffs/BattleBuffQualityPower.h"
#include "battle/food/SunUiFlyEffectPlayer.h"
#include "core/GameEntry.h"
#include "datatables/BattleTables.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"

#include <algorithm>
#include <cmath>

namespace Corvane
{
namespace
{

constexpr double BuffApplyDelaySeconds = 0.5; // the cards are gone by then, and everybody sees it happen

int DecoyPlayerId(BattleBuffType type)
{
    switch (type) {
    case BattleBuffType::DecoyRanged:
        return 100992;
    case BattleBuffType::DecoyKnight:
        return 100993;
    case BattleBuffType::DecoySiege:
        return 100994;
    case BattleBuffType::DecoyBallista:
        return 100995;
    default:
        // DecoyMelee has no case of its own and lands here, as would a type that is no decoy.
        return 100991;
    }
}

template <class T>
bool TakeFirst(std::deque<T>& waiting, T& first)
{
    if (waiting.empty())
        return false;
    // Copied before the pop, which destroys the element. On an empty queue `first` keeps what the
    // caller put there.
    first = waiting.front();
    waiting.pop_front();
    return true;
}

} // namespace

// --- applying a card ------------------------------------------------------------------------------------------------

// The screen closes meanwhile, so the framework's base runs it.
void BattleBuffRuntimeManager::ScheduleApplyOptions(Options options)
{
    GameEntry::Base->StartRoutine(ApplyOptionsDelayed(std::move(options)));
}

// By value on purpose: the routine's frame owns its cards, while the caller clears the current
// offer right after scheduling.
engine::Routine BattleBuffRuntimeManager::ApplyOptionsDelayed(Options options)
{
    co_await engine::UnscaledSeconds(BuffApplyDelaySeconds);
    if (BattleState::IsBattleEnd())
        co_return; // a home has fallen meanwhile
    // Raised once for the whole batch, before the first card takes effect.
    OnCardsPlayed.Raise(options);
    for (const BattleBuffOption& option : options)
        ApplyOption(option);
}

void BattleBuffRuntimeManager::ApplyOption(const BattleBuffOption& option)
{
    if (option.BuffType == BattleBuffType::AddFood) {
        SunUiFlyEffectPlayer::Play(static_cast<int>(std::nearbyint(option.Value)), option.UniqueSelectId,
                                   SunUiFlyEffectPlayer::SunFlyScaleMultiplier);
        return;
    }
    const int skillId = GetLinkedSkillId(option.BuffType);
    // -1 stands for None, 0 for a card without a skill of the same name.
    if (skillId <= 0)
        return;
    const SkillType skill = SkillOf(skillId);
    if (skill == SkillType::Decoy)
        PrepareDecoySpawns(option);
    // The decoy overrides must be queued before this, because listeners of the cast may ask for
    // them at once.
    ExecuteInstantSkill(skill, option.Value, option.Quality);
}

BattleBuffRuntimeManager::DecoySpawnOverride BattleBuffRuntimeManager::GetDecoy(const BattleBuffOption& option)
{
    const double mult = BattleBuffQualityPower::GetMult(option);
    DecoySpawnOverride decoy{DecoyPlayerId(option.BuffType), mult, mult};
    if (const DRPlayer* row = CurrencyManager::Instance().GetPlayer(decoy.PlayerId)) {
        // A missing row leaves the bare multiplier, and a figure of 0 counts as 1. With mult 1.5,
        // an amount of 20 gives 30 and an amount of 0 gives 1.5.
        decoy.BaseAtk *= row->DamageAmount > 0 ? row->DamageAmount : 1;
        decoy.BaseHp *= row->MaxHealth > 0 ? row->MaxHealth : 1;
    }
    return decoy;
}

void BattleBuffRuntimeManager::PrepareDecoySpawns(const BattleBuffOption& option)
{
    CurrencyManager& store = CurrencyManager::Instance();
    DecoySpawnOverride decoy = GetDecoy(option);
    decoy.BaseAtk *= store.GetSkillDamageByAtk();
    decoy.BaseHp *= store.GetSkillHealthByHp();
    // One entry for each soldier, at least one even if Param1 is 0. It replaces what is left of an
    // earlier card instead of adding to it.
    s_PendingDecoySpawns.assign(static_cast<size_t>(std::max(1, option.Param1)), decoy);
}

void BattleBuffRuntimeManager::ExecuteInstantSkill(SkillType skill, float value, BattleBuffQuality quality)
{
    OnSkillCast.Raise(SkillCast::ByCard(skill, value, quality));
}

// --- what waits for the next spawns ---------------------------------------------------------------------------------

const engine::Subscription BattleBuffRuntimeManager::s_OfBuffs =
    SkillCast::OnBattleSkillBuff.Subscribe([](const SkillCast& cast) {
        // Keeps the casts of cards as a block at the front, oldest first. With cards A and B and
        // another cast C waiting, a new card D goes before C: A, B, D, C.
        auto place = s_PendingSpawnBuffs.end();
        if (cast.IsByCard())
            place = std::ranges::find_if_not(s_PendingSpawnBuffs, &SkillCast::IsByCard);
        s_PendingSpawnBuffs.insert(place, cast);
    });

void BattleBuffRuntimeManager::ForgetSpawns()
{
    s_PendingSpawnBuffs.clear();
    s_PendingDecoySpawns.clear();
}

bool BattleBuffRuntimeManager::TryConsumePendingSpawnBuff(SkillCast& cast)
{
    return TakeFirst(s_PendingSpawnBuffs, cast);
}

bool BattleBuffRuntimeManager::TryPeekNextDecoySpawnOverride(DecoySpawnOverride& decoy)
{
    if (!s_PendingDecoySpawns.empty())
        decoy = s_PendingDecoySpawns.front();
    return !s_PendingDecoySpawns.empty();
}

bool BattleBuffRuntimeManager::TryConsumeNextDecoySpawnOverride(DecoySpawnOverride& decoy)
{
    return TakeFirst(s_PendingDecoySpawns, decoy);
}

} // namespace Corvane
