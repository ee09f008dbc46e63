#include "battle/skills/UseBattleSkill.h"

#include "battle/buffs/BattleBuffRuntimeManager.h"
#include "battle/buffs/BattleBuffValueResolver.h"
#include "battle/food/PlayerManager.h"
#include "battle/skills/NecromancyBattleSkill.h"
#include "battle/skills/NewSkillsBattleSkill.h"
#include "battle/units/GFPlayerManager.h"
#include "core/SoundExtension.h"
#include "core/reports/SysEventLogger.h"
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

const auto s_OfCards = BattleBuffRuntimeManager::OnSkillCast.Subscribe(&UseBattleSkill);

} // namespace

void UseBattleSkill(int skillType)
{
    using enum SkillType;
    Log::Info("使用技能：{0}", skillType);
    bool hasSound = true; // the later skills play their own
    switch (static_cast<SkillType>(skillType)) {
    case Freeze:
        CurrencyManager::OnBattleSkillFreeze.Raise();
        break;
    case Shockwave: {
        const int soldiers = GFPlayerManager::PlayerCount();
        Log::Info("GFPlayerManager.PlayerCount:{0}", soldiers);
        hasSound = soldiers >= 1 && !BattleBuffValueResolver::IsBuffCastingSkill(skillType);
        if (hasSound)
            CurrencyManager::OnBattleSkillShockwave.Raise();
        else if (soldiers >= 1)
            NewSkillsBattleSkill::CastBuffShockwave();
        break;
    }
    case Decoy:
        SpawnDecoys();
        break;
    case Morale:
        CurrencyManager::OnBattleSkillMorale.Raise();
        break;
    case Buff:
        ++CurrencyManager::Instance().buffs;
        CurrencyManager::OnBattleSkillBuff.Raise();
        hasSound = false;
        break;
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
    default: {
        using Skills = NewSkillsBattleSkill;
        constexpr void (*casts[])() = {Skills::CastMissile,   Skills::CastChaos,   Skills::CastMine,
                                       Skills::CastSplit,     Skills::CastHeal,    Skills::CastPetrify,
                                       Skills::CastBlackHole, Skills::CastReflect, Skills::CastMerge};
        const int later = skillType - static_cast<int>(Missile);
        if (later < 0 || later >= std::ssize(casts))
            return;
        casts[later]();
        hasSound = false;
    }
    }
    if (hasSound) {
        const int sound = BattleBuffValueResolver::GetSoundId(skillType);
        Log::Info("[BattleBuffQA] UseBattleSkill skillType={0} soundId={1}", skillType, sound);
        SoundExtension::PlaySound(sound);
    }
    const CurrencyManager& store = CurrencyManager::Instance();
    SysEventLogger::LogEvent(
        SysLogEnum::FunctionNameFirst::Battle,
        static_cast<SysLogEnum::ActionType>(static_cast<int>(SysLogEnum::ActionType::SkillFreeze) + skillType),
        store.GetSysLogBattleName(), store.GetSysLogBattleLevel());
}

} // namespace Corvane
