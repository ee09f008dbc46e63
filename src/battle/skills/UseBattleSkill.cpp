#include "battle/skills/UseBattleSkill.h"

#include "battle/buffs/BattleBuffRuntimeManager.h"
#include "battle/buffs/BattleBuffValueResolver.h"
#include "battle/food/PlayerManager.h"
#include "battle/skills/NecromancyBattleSkill.h"
#include "battle/skills/NewSkillsBattleSkill.h"
#include "battle/units/GFPlayerManager.h"
#include "core/SoundExtension.h"
#include "core/reports/SysEventLogger.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "skills/SkillType.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

using engine::Log;

namespace
{

// A buff choice may have ordered other units; the base takes their values one by one as they come.
void SpawnDecoys()
{
    CurrencyManager& store = CurrencyManager::Instance();
    BattleBuffRuntimeManager::DecoySpawnOverride ordered;
    const bool isOrdered = BattleBuffRuntimeManager::TryPeekNextDecoySpawnOverride(ordered);
    const DRPlayer* decoy = isOrdered ? store.GetPlayer(ordered.PlayerId) : store.GetPlayerIndex(0);
    const int count = isOrdered ? BattleBuffRuntimeManager::GetPendingDecoySpawnCount() : 3;
    for (int i = 0; i < count && decoy; ++i)
        PlayerManager::Instance()->SpawnPlayerPrefab(*decoy, i % 3);
}

void PlaySoundOf(SkillType skill)
{
    const int type = static_cast<int>(skill), sound = BattleBuffValueResolver::GetSoundId(type);
    Log::Info("[BattleBuffQA] UseBattleSkill skillType={0} soundId={1}", type, sound);
    SoundExtension::PlaySound(sound);
}

void CastShockwave()
{
    const int soldiers = GFPlayerManager::PlayerCount();
    Log::Info("GFPlayerManager.PlayerCount:{0}", soldiers);
    if (soldiers < 1)
        return;
    if (BattleBuffValueResolver::IsBuffCastingSkill(static_cast<int>(SkillType::Shockwave)))
        return NewSkillsBattleSkill::CastBuffShockwave();
    CurrencyManager::OnBattleSkillShockwave.Raise();
    PlaySoundOf(SkillType::Shockwave);
}

// Whatever returns at once plays its own sound.
void Cast(SkillType skill)
{
    using enum SkillType;
    using Skills = NewSkillsBattleSkill;
    switch (skill) {
    case Freeze:
        CurrencyManager::OnBattleSkillFreeze.Raise();
        break;
    case Shockwave:
        return CastShockwave();
    case Decoy:
        SpawnDecoys();
        break;
    case Morale:
        CurrencyManager::OnBattleSkillMorale.Raise();
        break;
    case Buff:
        ++CurrencyManager::Instance().buffs;
        return CurrencyManager::OnBattleSkillBuff.Raise();
    case Meteors:
        CurrencyManager::OnBattleSkillMeteors.Raise();
        break;
    case Push:
        CurrencyManager::OnBattleSkillPush.Raise();
        break;
    case Recover:
        CurrencyManager::OnBattleSkillRecover.Raise();
        break;
    case Necromancy:
        NecromancyBattleSkill::Cast();
        break;
    case Missile:
        return Skills::CastMissile();
    case Chaos:
        return Skills::CastChaos();
    case Mine:
        return Skills::CastMine();
    case Split:
        return Skills::CastSplit();
    case Heal:
        return Skills::CastHeal();
    case Petrify:
        return Skills::CastPetrify();
    case BlackHole:
        return Skills::CastBlackHole();
    case Reflect:
        return Skills::CastReflect();
    case Merge:
        return Skills::CastMerge();
    }
    PlaySoundOf(skill);
}

const auto s_OfCards = BattleBuffRuntimeManager::OnSkillCast.Subscribe(&UseBattleSkill);

} // namespace

void UseBattleSkill(int skillType)
{
    Log::Info("使用技能：{0}", skillType);
    const auto skill = static_cast<SkillType>(skillType);
    if (engine::EnumNames::Of(skill).empty())
        return;
    Cast(skill);
    const CurrencyManager& store = CurrencyManager::Instance();
    SysEventLogger::LogEvent(
        SysLogEnum::FunctionNameFirst::Battle,
        static_cast<SysLogEnum::ActionType>(static_cast<int>(SysLogEnum::ActionType::SkillFreeze) + skillType),
        store.GetSysLogBattleName(), store.GetSysLogBattleLevel());
}

} // namespace Corvane
