#include "battle/buffs/BattleBuffRuntimeManager.h"

#include "battle/buffs/BattleBuffQualityPower.h"
#include "battle/buffs/BattleBuffValueResolver.h"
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

constexpr int BuffSkillEffect = 93100, BuffSkillSound = 90150; // of the first skill

// The others look the same, whoever casts them.
constexpr bool HasEffectForCards(SkillType skill)
{
    return skill != SkillType::Decoy && skill != SkillType::Morale && skill != SkillType::Buff &&
           skill != SkillType::Recover;
}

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
        return 100991;
    }
}

template <class T>
bool TakeFirst(std::deque<T>& waiting, T& first)
{
    if (waiting.empty())
        return false;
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

engine::Routine BattleBuffRuntimeManager::ApplyOptionsDelayed(Options options)
{
    co_await engine::UnscaledSeconds(BuffApplyDelaySeconds);
    if (BattleState::IsBattleEnd())
        co_return; // a home has fallen meanwhile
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
    if (skillId <= 0)
        return;
    const auto skill = static_cast<SkillType>(skillId - 1);
    if (skill == SkillType::Decoy)
        PrepareDecoySpawns(option);
    if (skill == SkillType::Buff)
        s_PendingSpawnBuffValues.push_back(option.Value);
    ExecuteInstantSkill(skill, option.Value, option.Quality);
}

BattleBuffRuntimeManager::DecoySpawnOverride BattleBuffRuntimeManager::GetDecoy(const BattleBuffOption& option)
{
    const double mult = BattleBuffQualityPower::GetMult(option);
    DecoySpawnOverride decoy{DecoyPlayerId(option.BuffType), mult, mult};
    if (const DRPlayer* row = CurrencyManager::Instance().GetPlayer(decoy.PlayerId)) {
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
    s_PendingDecoySpawns.assign(static_cast<size_t>(std::max(1, option.Param1)), decoy);
}

// --- cast -----------------------------------------------------------------------------------------------------------

void BattleBuffRuntimeManager::ExecuteInstantSkill(SkillType skill, float value, BattleBuffQuality quality)
{
    s_Casting = {skill, value, quality};
    const struct Forget
    {
        ~Forget() { s_Casting.reset(); }
    } forget;
    OnSkillCast.Raise(static_cast<int>(skill));
}

bool BattleBuffRuntimeManager::TryGetCastingOverride(SkillType skill, float& value)
{
    const bool isCast = s_Casting && s_Casting->Skill == skill;
    value = isCast ? s_Casting->Value : 0;
    return isCast;
}

bool BattleBuffRuntimeManager::TryGetCastingEffectId(int skillEffect, int& effectId)
{
    if (!s_Casting || !HasEffectForCards(s_Casting->Skill) ||
        skillEffect != BattleBuffValueResolver::ConvertToSkillEffect(static_cast<int>(s_Casting->Skill)))
        return false;
    effectId = BuffSkillEffect + static_cast<int>(s_Casting->Skill);
    return true;
}

bool BattleBuffRuntimeManager::TryGetCastingBuffSoundId(SkillType skill, int& soundId)
{
    if (!s_Casting || s_Casting->Skill != skill)
        return false;
    soundId = BuffSkillSound + static_cast<int>(skill);
    return true;
}

bool BattleBuffRuntimeManager::TryGetCastingBuffQuality(BattleBuffQuality& quality)
{
    quality = s_Casting ? s_Casting->Quality : BattleBuffQuality::Green;
    return s_Casting.has_value();
}

void BattleBuffRuntimeManager::ClearCasts()
{
    s_Casting.reset();
    s_PendingSpawnBuffValues.clear();
    s_PendingDecoySpawns.clear();
}

// --- what waits for the next spawns ---------------------------------------------------------------------------------

bool BattleBuffRuntimeManager::TryConsumePendingSpawnBuffValue(float& value)
{
    return TakeFirst(s_PendingSpawnBuffValues, value);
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
