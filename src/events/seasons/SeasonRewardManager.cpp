/*
 * Turns the player's bottles into a level and pays out the gifts of the levels reached. No level
 * is stored: it is worked out from the bottles at each question, while CurrencyManager keeps a
 * record per level of which of its two gifts are taken. CanClaim joins both with the season's
 * activation, and the claims and the list of what is left rest on it. A new season resets the
 * records through the subscription below.
 */
#include "events/seasons/SeasonRewardManager.h"

#include "badges/RedPointManager.h"
#include "core/GameEntry.h"
#include "core/reports/SysEventLogger.h"
#include "datatables/EventTables.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "framework/settings/SettingComponent.h"
#include "rewards/PackRewards.h"
#include "state/CurrencyManager.h"
#include "state/SeasonManager.h"

#include <fmt/format.h>

namespace Corvane
{
namespace
{

constexpr std::string_view Kinds[] = {"Diamond", "Coin", "BlueBottle", "RedBottle", "Key", "Card", "Skill"};
constexpr PackRewards Held{Kinds, true};

const Badge s_RewardBadge{RedPointId::Season_Reward, &SeasonRewardManager::GetRedPointStatus4SeasonReward};

// The row is dereferenced at once, so the table must hold one for each level asked for: 0 to
// LastLevel.
const DRSeasonReward& RowOf(int level)
{
    return *GameEntry::DataTable->GetDataRow<DRSeasonReward>(level);
}

const auto s_NewRewards = SeasonManager::OnNewSeason.Subscribe(&SeasonRewardManager::InitSeasonReward);

} // namespace

// Pays for one level after another until the rest no longer covers the next. The price stands in
// the row of the level to be reached. If level 1 needs 100 and level 2 needs 150, 180 bottles give
// Number 1, Rest 80 and Needed 150; exactly 250 give Number 2. After LastLevel the loop runs out
// with Needed still 0, which Share reads as full.
SeasonRewardManager::Level SeasonRewardManager::CalculateLevel(int64_t bottles)
{
    Level level{.Rest = bottles};
    for (int next = 1; next <= LastLevel; ++next) {
        const int needed = RowOf(next).LevelUpNum;
        if (level.Rest < needed) {
            level.Needed = needed;
            break;
        }
        level.Rest -= needed;
        level.Number = next;
    }
    return level;
}

int SeasonRewardManager::GetLevel()
{
    return CalculateLevel(CurrencyManager::Instance().GetDovelBottles()).Number;
}

std::string SeasonRewardManager::Calculate4Icon()
{
    const Level level = CalculateLevel(CurrencyManager::Instance().GetDovelBottles());
    return fmt::format("{}/{}", level.Rest, level.Needed);
}

void SeasonRewardManager::InitSeasonReward()
{
    const framework::HoldSaves together;
    // Level 0 has gifts too, which need no bottles, so 31 records are written. Setting only the
    // level leaves the taken marks at their defaults; what an ended season still owes has to be
    // claimed before this.
    for (int level = 0; level <= LastLevel; ++level)
        CurrencyManager::Instance().SaveSeasonBO({.level = level});
}

bool SeasonRewardManager::IsClaimed(int level, bool isPay)
{
    const SeasonRewardBO reward = CurrencyManager::Instance().GetSeasonBO(level);
    return isPay ? reward.getPay : reward.getFree;
}

bool SeasonRewardManager::CanClaim(int level, bool isPay)
{
    return level <= GetLevel() && !IsClaimed(level, isPay) && (!isPay || SeasonManager::GetSeasonActivate());
}

// Checks the claim itself, so callers may try a level without asking first.
bool SeasonRewardManager::Claim(int level, bool isPay, engine::SceneObject& from, bool isOver)
{
    if (!CanClaim(level, isPay))
        return false;
    const DRSeasonReward& row = RowOf(level);
    const std::string& name = isPay ? row.PayRewardType : row.FreeRewardType;
    const framework::HoldSaves together;
    SeasonRewardBO reward = CurrencyManager::Instance().GetSeasonBO(level);
    // SaveSeasonBO is given no level besides the one in the record.
    reward.level = level;
    (isPay ? reward.getPay : reward.getFree) = true;
    // Marked as taken before anything is given, so a second claim made during Give is refused.
    CurrencyManager::Instance().SaveSeasonBO(reward);
    const auto type = engine::EnumNames::Find<PackRewardType>(name);
    // The mark is saved by now, so an unknown name still answers true, with nothing given or
    // logged as an event.
    if (!type) {
        engine::Log::Error("There is no reward '{0}'.", name);
        return true;
    }
    const int count = isPay ? row.PayRewardNum : row.FreeRewardNum;
    Held.Give(*type, count, from);
    const PackRewards::Reported gain = PackRewards::ReportOf(*type);
    using enum SysLogEnum::FunctionNameSecond;
    SysEventLogger::LogEvent({.Function = SysLogEnum::FunctionNameFirst::Season,
                              .Action = SysLogEnum::ActionType::SeasonRewardClaim,
                              .FunctionSecond = isOver ? SeasonEnded : SeasonReward,
                              .ActionObject = SysLogEnum::ActionObject::SeasonReward,
                              .ActionObjectId = level,
                              .GainType = gain.Gain,
                              .GainId = gain.Id,
                              .Quantity = count,
                              .Source = isPay ? SysLogEnum::ChangeType::Paid : SysLogEnum::ChangeType::Free});
    return true;
}

SeasonRewardManager::Rewards SeasonRewardManager::GetRemainRewardList()
{
    const auto newest = SeasonManager::FindMaxSeasonInfo();
    Rewards left;
    // The marks do not say which season they belong to, so the list stays empty unless the newest
    // season is of the present cycle.
    if (!newest || newest->sessonCycleIndex != SeasonManager::CaculateCycleNum())
        return left;
    for (int level = GetLevel(); level >= 0; --level) {
        // Gifts of one kind add up under its name: 50 Coin at one level and 100 at another are
        // listed as 150.
        if (CanClaim(level, false))
            left[RowOf(level).FreeRewardType] += RowOf(level).FreeRewardNum;
        if (CanClaim(level, true))
            left[RowOf(level).PayRewardType] += RowOf(level).PayRewardNum;
    }
    return left;
}

void SeasonRewardManager::GetRemainRewardAll(engine::SceneObject& from)
{
    const framework::HoldSaves together;
    // Claim skips what is taken or not due. The hold around the loop covers the holds inside each
    // Claim.
    for (int level = GetLevel(); level >= 0; --level) {
        Claim(level, false, from, true);
        Claim(level, true, from, true);
    }
}

SeasonRewardManager::Rewards SeasonRewardManager::GetPayRewardList()
{
    return PayRewardsUpTo(GetLevel());
}

SeasonRewardManager::Rewards SeasonRewardManager::GetPayRewardListAll()
{
    return PayRewardsUpTo(LastLevel);
}

// Sums what the pay gifts are worth, whether or not they are taken or the season is activated.
SeasonRewardManager::Rewards SeasonRewardManager::PayRewardsUpTo(int level)
{
    Rewards rewards;
    for (; level >= 0; --level)
        rewards[RowOf(level).PayRewardType] += RowOf(level).PayRewardNum;
    return rewards;
}

bool SeasonRewardManager::GetRedPointStatus4SeasonReward()
{
    // While IsSeasonOpen is false the point is lit without looking at the gifts.
    return !CurrencyManager::Instance().IsSeasonOpen() || !GetRemainRewardList().empty();
}

} // namespace Corvane
