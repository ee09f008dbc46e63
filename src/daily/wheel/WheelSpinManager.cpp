/*
 * Keeps the wheel's daily counts, draws segments and pays what was won. A spin has two halves:
 * Spin books it and stores the drawn segment as owed, and GetAward later pays that segment and
 * removes it. A spin whose animation was cut short is therefore still paid, on the next opening or
 * before the next spin. Both halves use s_Awards, which refreshWheelSpinData must have filled. The
 * same refresh resets the counts when a day is over.
 */
#include "daily/wheel/WheelSpinManager.h"

#include "badges/RedPointManager.h"
#include "core/GameEntry.h"
#include "core/reports/SysEventLogger.h"
#include "datatables/DailyTables.h"
#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Random.h"
#include "rewards/FoodUpgradeAwardManager.h"
#include "state/CurrencyManager.h"
#include "state/PlayerRun.h"
#include "state/ValidateManager.h"

#include <algorithm>
#include <vector>

namespace Corvane
{
namespace
{

using Kind = DailyBonusRewardType;
using Gain = SysLogEnum::GainType;

constexpr int SpinsToBigAward = 100;
constexpr const char* OwedSegment = "wheelSpinOwedSegment";

struct WheelSpinAwardDO
{
    int Segment;
    // In percent, since GetRandomSegment takes it off a number between 0 and 100.
    float Probability;
    WheelSpinManager::Award Reward;
};
PerPlayer<std::vector<WheelSpinAwardDO>> s_Awards;

const Badge s_WheelSpinBadge{RedPointId::WheelSpin, &WheelSpinManager::GetRedPointStatus};

const DRWheelSpinDailyCount& RuleOf(WheelSpinType type)
{
    const auto& rules = GameEntry::DataTable->GetDataTable<DRWheelSpinDailyCount>()->Rows();
    // The table needs a row for each type, because the result of the search is used directly.
    return *std::ranges::find(rules, engine::EnumNames::Of(type), &DRWheelSpinDailyCount::Type);
}

// How many spins of a kind were taken today.
int& TakenOf(WheelSpinTodayRecord& record, WheelSpinType type)
{
    // Answers a reference into the record, so Spin can count up through it; the change lasts only
    // when the record is saved.
    return type == WheelSpinType::free  ? record.spinFreeTodayNum
           : type == WheelSpinType::ads ? record.spinAdsDoneTodayNum
                                        : record.spinPayTodayNum;
}

// The next of the coin amounts goes to a segment with coins.
WheelSpinManager::Award Read(const DRWheelSpinAward& row, std::vector<int>& coins)
{
    // The first amount that isn't 0 wins, in this order, so a row with both diamonds and coins
    // gives diamonds.
    for (const auto& [kind, amount] : {std::pair(Kind::Diamond, row.Diamond), std::pair(Kind::BlueBottle, row.Skill),
                                       std::pair(Kind::Key, row.Key), std::pair(Kind::Card, row.Card)})
        if (amount != 0)
            return {kind, amount};
    // Coin merely marks the row; the amount comes from the list. With 100 and 200 in it, the first
    // coin row gets 100 and the second 200, and a third gets an empty award.
    if (!row.Coin || coins.empty())
        return {};
    const int amount = coins.front();
    coins.erase(coins.begin());
    return {Kind::Coin, amount};
}

int GetRandomSegment(int spinTotalNum)
{
    // The number includes the present spin, so 99 earlier ones lead to the big award on the
    // hundredth.
    if (spinTotalNum >= SpinsToBigAward)
        return WheelSpinManager::BIG_AWARD_SEGMENT;
    float left = engine::Random::Range(0.0f, 1.0f) * 100;
    // Takes the chances off the drawn number until it is used up. With chances of 10, 20 and 70, a
    // draw of 25 goes to 15 and then to -5, which picks the second segment.
    for (const WheelSpinAwardDO& award : s_Awards)
        if ((left -= award.Probability) <= 0)
            return award.Segment;
    // Reached when the chances add up to less than the drawn number, or when the list is empty.
    return 1;
}

} // namespace

void WheelSpinManager::refreshWheelSpinData()
{
    std::vector<int> coins = FoodUpgradeAwardManager::GetCoinAward4WheelSpinAndDailyBonus(Store().GetPlayerBuild());
    // The list is built anew with a fresh list of coins; otherwise segments would pile up with
    // each refresh.
    s_Awards.clear();
    for (const DRWheelSpinAward& row : GameEntry::DataTable->GetDataTable<DRWheelSpinAward>()->Rows())
        if (row.Type == engine::EnumNames::Of(WheelSpinType::free)) // every spin wins these
            s_Awards.push_back({row.Segment, static_cast<float>(row.Probability), Read(row, coins)});

    WheelSpinTodayRecord record = Store().GetWheelSpinTodayRecord();
    const std::string today = engine::Dates::Format(engine::Clock::LocalNow(), engine::Dates::PlainDay);
    // Free and ad spins share one date, and paid spins have their own. The total isn't reset with
    // either, so the way to the big award runs on over the days.
    if (ValidateManager::IsDayOver(record.spinFreeTodayDate, engine::Dates::PlainDay)) {
        record.spinFreeTodayNum = record.spinAdsDoneTodayNum = 0;
        record.spinFreeTodayDate = today;
    }
    if (ValidateManager::IsDayOver(record.spinPayTodayDate, engine::Dates::PlainDay)) {
        record.spinPayTodayNum = 0;
        record.spinPayTodayDate = today;
    }
    Store().SaveWheelSpinTodayRecord(record);
}

int WheelSpinManager::Spin(WheelSpinType type)
{
    if (GetLeft(type) < 1)
        return NoneLeft;
    // Read before the spin is counted, because the price rises with the paid spins of the day.
    const int cost = type == WheelSpinType::pay ? GetWheelSpinPayCount() : 0;
    if (Store().GetDiamonds() < cost)
        return TooFewDiamonds;

    const framework::HoldSaves together;
    // Has to come before the new segment is stored, which would overwrite the one still owed.
    GetAward(); // of a spin that never came to its end
    WheelSpinTodayRecord record = Store().GetWheelSpinTodayRecord();
    ++TakenOf(record, type);
    const int segment = GetRandomSegment(++record.spinTotalNum);
    // The count starts again also when this segment came up by chance before the hundredth spin.
    if (segment == BIG_AWARD_SEGMENT)
        record.spinTotalNum = 0;
    Store().SaveWheelSpinTodayRecord(record);
    // The segment is stored and not its amount, so GetAward pays by the list of awards as it
    // stands then.
    GameEntry::Setting->SetInt(OwedSegment, segment);
    if (cost > 0)
        Store().AddDiamonds(-cost, true);
    GameEntry::Setting->Save();

    using enum SysLogEnum::ActionType;
    if (type == WheelSpinType::pay)
        SysEventLogger::LogEvent({.Function = SysLogEnum::FunctionNameFirst::Wheel,
                                  .Action = SpinPay,
                                  .ConsumeType = SysLogEnum::ConsumeType::Diamond,
                                  .Quantity = cost});
    else
        SysEventLogger::LogEvent(
            {SysLogEnum::FunctionNameFirst::Wheel, type == WheelSpinType::free ? SpinFree : SpinAd});
    return segment;
}

std::optional<WheelSpinManager::Award> WheelSpinManager::GetAward()
{
    const int segment = GameEntry::Setting->GetInt(OwedSegment);
    const auto owed = std::ranges::find(s_Awards, segment, &WheelSpinAwardDO::Segment);
    // If the list isn't filled yet, nothing is found and the stored segment stays, so the award is
    // still owed at the next call.
    if (owed == s_Awards.end())
        return {};
    const Award award = owed->Reward;
    const framework::HoldSaves together;
    // Removed under the same hold as the payment, so a second call finds nothing to pay.
    GameEntry::Setting->RemoveSetting(OwedSegment);
    if (award.kind == Kind::Coin)
        Store().AddCoins(award.amount, true);
    else if (award.kind == Kind::Diamond)
        Store().AddDiamonds(award.amount, true);
    GameEntry::Setting->Save();
    SysEventLogger::LogEvent({.Function = SysLogEnum::FunctionNameFirst::Wheel,
                              .Action = SysLogEnum::ActionType::WheelGetReward,
                              .GainType = award.kind == Kind::Coin      ? Gain::Coin
                                          : award.kind == Kind::Diamond ? Gain::Diamond
                                                                        : Gain::NoConfig,
                              .Quantity = award.amount,
                              .Source = SysLogEnum::ChangeType::Free});
    return award;
}

// Answers 0 for a segment that isn't in the list, as before the first refresh.
int WheelSpinManager::GetRewardNum(int segment)
{
    const auto award = std::ranges::find(s_Awards, segment, &WheelSpinAwardDO::Segment);
    return award == s_Awards.end() ? 0 : award->Reward.amount;
}

int WheelSpinManager::GetCount(WheelSpinType type)
{
    return RuleOf(type).Count;
}

int WheelSpinManager::GetLeft(WheelSpinType type)
{
    // A copy, since TakenOf wants a record it could change; nothing is written back.
    WheelSpinTodayRecord record = Store().GetWheelSpinTodayRecord();
    return GetCount(type) - TakenOf(record, type);
}

int WheelSpinManager::GetWheelSpinPayCount()
{
    const DRWheelSpinDailyCount& rule = RuleOf(WheelSpinType::pay);
    // With a MinCost of 10, an Inc of 5 and a MaxCost of 20, the day's paid spins cost 10, 15, 20
    // and then 20 again.
    return std::min(rule.MinCost + Store().GetWheelSpinTodayRecord().spinPayTodayNum * rule.Inc, rule.MaxCost);
}

bool WheelSpinManager::CanPaySpin()
{
    // The same two conditions that Spin checks, so the button and the spin agree.
    return GetLeft(WheelSpinType::pay) > 0 && Store().GetDiamonds() >= GetWheelSpinPayCount();
}

bool WheelSpinManager::GetRedPointStatus()
{
    if (!Store().IsLuckSpinOpen())
        return false;
    // Yesterday's counts would otherwise hide the new day's spins from the badge.
    refreshWheelSpinData();
    return GetLeft(WheelSpinType::free) > 0 || GetLeft(WheelSpinType::ads) > 0;
}

void WheelSpinManager::AddSpinCount4GM()
{
    WheelSpinTodayRecord record = Store().GetWheelSpinTodayRecord();
    // Adds 98: from 0, the next spin is the 99th and the one after it brings the big award.
    record.spinTotalNum += SpinsToBigAward - 2;
    Store().SaveWheelSpinTodayRecord(record);
}

} // namespace Corvane
