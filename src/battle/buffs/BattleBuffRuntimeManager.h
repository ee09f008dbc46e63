#pragma once

#include "battle/buffs/BattleBuffOption.h"
#include "battle/buffs/BuffDice.h"
#include "battle/buffs/SkillCast.h"
#include "engine/base/Event.h"
#include "engine/scene/Routine.h"

#include <array>
#include <deque>
#include <functional>
#include <string>
#include <vector>

namespace Corvane
{

// The buff choice: at some shares of a stage's kills the battle stops and offers three cards. This class knows when,
// rolls the cards and makes the chosen one happen; BattleBuffForm shows them.
class BattleBuffRuntimeManager
{
public:
    using Options = std::vector<BattleBuffOption>;

    static inline bool IsBattleBuffFeatureEnabled = true;
    static inline engine::Event<const Options&> OnBuffOptionsReady; // the offer is new
    static inline engine::Event<const Options&> OnCardsPlayed;      // they begin now
    static inline engine::Event<const SkillCast&> OnSkillCast;      // by a card

    // --- battle -----------------------------------------------------------------------------------------------------

    static void BeginBattle();
    static void EndBattle(); // also closes the choice
    static void NotifyKillProgressChanged();

    // --- choice -----------------------------------------------------------------------------------------------------

    static const Options& CurrentOptions() { return s_CurrentOptions; }
    static bool IsWaitingForSelection() { return s_WaitingForSelection; }

    // What this battle still allows, over all its choices.
    static int FreeRefreshRemainCount() { return MaxFreeRefreshCount - s_FreeRefreshCount; }
    static int AdRefreshRemainCount() { return MaxAdRefreshCount - s_AdRefreshCount; }
    static int AdClaimAllRemainCount() { return MaxClaimAllAdCount - s_AdClaimAllCount; }

    static constexpr int MaxFreeRefreshCount = 1, MaxAdRefreshCount = 3, MaxClaimAllAdCount = 1;

    // New players first learn to choose; the refresh comes with the third choice of their life, and a guide with it.
    static int GetBuffPopupCount();
    static bool ShouldShowRefreshButtons();
    static bool ShouldShowFreeRefreshGuide();

    // All answer false, and change nothing, when there is nothing to choose or the battle's share is used up.
    static bool TryRefreshOptions(bool watchedAd);
    static bool TryFreeRefreshWithForcedIds(int buffChoose1, int buffChoose2, int buffChoose3); // rows, for the guide
    static bool TryApplySelection(int uniqueSelectId);
    static bool TryApplyAllCurrentOptionsByAd();

    // --- cast -------------------------------------------------------------------------------------------------------

    static void ExecuteInstantSkill(SkillType skill, float value, BattleBuffQuality quality);

    // The number of a skill at the player's level. Cards count him as level 10 at least, whether or not he owns it.
    static bool TryGetSkillCurrentEffectNum(int skillId, float& effectNum, bool useBuffMinimumLevel);

    // A cast of the skill Buff strengthens the next soldier that appears; those of cards come first.
    static bool TryConsumePendingSpawnBuff(SkillCast& cast);

    // Other units in place of the next decoys.
    struct DecoySpawnOverride
    {
        int PlayerId = 0;
        double BaseAtk = 0, BaseHp = 0;
    };
    static DecoySpawnOverride GetDecoy(const BattleBuffOption& option); // in shares of the first soldier
    static bool TryPeekNextDecoySpawnOverride(DecoySpawnOverride& decoy);
    static bool TryConsumeNextDecoySpawnOverride(DecoySpawnOverride& decoy);
    static int GetPendingDecoySpawnCount() { return static_cast<int>(s_PendingDecoySpawns.size()); }

    // --- roll -------------------------------------------------------------------------------------------------------

    enum class BuffRollContext
    {
        InitialOpen,
        FreeRefresh,
        AdRefresh,
        DebugGm,
    };
    static Options BuildBattleBuffOptions(int count, BuffRollContext context);
    // `restrictTypes` leaves only some kinds of cards, unless it would leave none.
    static Options PickRandomBuffOptions(int count, const std::function<bool(BattleBuffType)>& restrictTypes,
                                         bool forceOnePurple);
    // Takes the rows of a table, in its order.
    static void RebuildBuffTypeCaches(Options rows);

    // --- for the GM panel and tests ---------------------------------------------------------------------------------

    static bool TryApplyDebugOverrides(int buffChoose1, int buffChoose2, int buffChoose3);
    static bool DebugOpenBuffSelection();
    static void DebugResetBattleState();
    static std::string GetDebugSummary();

private:
    static constexpr int DefaultOptionCount = 3;

    struct TriggerStageConfig
    {
        int TriggerPercent = 0, GreenWeight = 0, BlueWeight = 0, PurpleWeight = 0, GoldWeight = 0;
    };

    // A type with its row of the lowest quality, and its weight in the draw.
    struct BuffKind
    {
        BattleBuffOption Template;
        int Weight = 0;
    };

    static void EnsureInitialized();
    static void LoadTriggerStages();
    static bool CanTriggerBattleBuffPopup();
    static void RegisterBuffPopupShown();
    static void MarkFreeRefreshGuideDone();
    static void Offer(Options options);
    static void ForgetOffer();
    static void ForgetSpawns();
    static void OpenForm();
    static void CloseBattleBuffFormIfOpen();

    static const BuffKind* PickWeightedBuffType(const std::vector<const BuffKind*>& kinds,
                                                const std::vector<const BuffKind*>& exclude);
    static BattleBuffOption ResolveOptionByTypeAndQuality(const BattleBuffOption& row, BattleBuffQuality quality);
    static float ResolveRuntimeBuffValue(const BattleBuffOption& row, float qualityMult);
    static bool TryApplyForcedBuffOptions(const std::array<int, DefaultOptionCount>& ids);

    static void ScheduleApplyOptions(Options options);
    static engine::Routine ApplyOptionsDelayed(Options options);
    static void ApplyOption(const BattleBuffOption& option);
    static void PrepareDecoySpawns(const BattleBuffOption& option);

    // The catalogue is read once a run.
    static inline bool s_IsInitialized = false;
    static const engine::Subscription s_ForgetWithRun;
    static inline Options s_AllOptions;
    static inline std::vector<BuffKind> s_Kinds; // in the order in which the table names them
    static inline std::vector<TriggerStageConfig> s_TriggerStages;
    static inline BuffDice s_Random{1};
    static inline int s_NextUniqueSelectId = 1000000;

    static inline Options s_CurrentOptions;
    static inline int s_FormSerialId = 0;
    static inline bool s_BattleRunning = false, s_WaitingForSelection = false;
    static inline size_t s_NextTriggerIndex = 0;
    static inline int s_FreeRefreshCount = 0, s_AdRefreshCount = 0, s_AdClaimAllCount = 0;

    static const engine::Subscription s_OfBuffs;
    static inline std::deque<SkillCast> s_PendingSpawnBuffs;
    static inline std::deque<DecoySpawnOverride> s_PendingDecoySpawns;
};

} // namespace Corvane
