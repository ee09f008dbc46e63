/*
 * Runs two tracks of sign-in gifts: the days of a week, taken one per date, and boxes that open by
 * the number of signed days. refreshSignData prepares both: it renews finished tracks, reads the
 * gifts from the table and finds the latest signed day, and the other methods build on that.
 * Signing checks these values, marks and saves the record, and then lets Give credit the gifts and
 * raise OnSignInSuccess.
 */
#include "daily/signin/DailyBonusManager.h"

#include "badges/RedPointManager.h"
#include "cards/CardBuyManager.h"
#include "core/GameEntry.h"
#include "core/reports/SysEventLogger.h"
#include "datatables/DailyTables.h"
#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "rewards/FoodUpgradeAwardManager.h"
#include "state/CurrencyManager.h"
#include "state/PlayerRun.h"
#include "state/ValidateManager.h"

#include <algorithm>
#include <map>
#include <utility>
#include <vector>

namespace Corvane
{
namespace
{

using enum DailyBonusRewardType;
using Gain = SysLogEnum::GainType;

constexpr const char* THE_7_DAYS = "7days"; // the other track has boxes for signed days of a month

// What a day or a box gives, in the order in which it is given.
using BonusMap = std::vector<std::pair<DailyBonusRewardType, int>>;

// Filled from the table by refreshSignData. Signing refuses a day or box that is not in them.
PerPlayer<std::map<int, BonusMap>> s_Days, s_Boxes;
PerPlayer<int> s_LatestDay; // of this week; 0 for none
PerPlayer<std::string> s_LatestDate;

const Badge s_DailyBonusBadge{RedPointId::DailySign, &DailyBonusManager::GetRedPointStatus};

std::string Today()
{
    return engine::Dates::Format(engine::Clock::LocalNow(), engine::Dates::PlainDay);
}

bool IsDayOver(const std::string& day)
{
    return ValidateManager::IsDayOver(day, engine::Dates::PlainDay);
}

// The last of its gifts was taken, and not today.
bool IsOver(const DailyBonusDays& track, const char* last)
{
    // A track that has no record of its last gift yet is simply not over.
    const auto gift = track.find(last);
    return gift != track.end() && gift->second.isSign && IsDayOver(gift->second.signDate);
}

BonusMap Read(const DRDailyBonus& row, int coins)
{
    // The number of a card is its id, not an amount. Zero entries are dropped below, so that Give
    // neither reports nor logs a gift of nothing.
    BonusMap bonus = {{Diamond, row.Diamond}, {BlueBottle, row.Skill}, {Key, row.Key},
                      {Card, row.Card},       {AdsCard, row.AdsCard},  {Coin, coins}};
    std::erase_if(bonus, [](const auto& gift) { return gift.second == 0; });
    return bonus;
}

int AmountOf(const BonusMap& bonus, DailyBonusRewardType kind)
{
    const auto gift = std::ranges::find(bonus, kind, &BonusMap::value_type::first);
    return gift == bonus.end() ? 0 : gift->second;
}

struct Given
{
    FlyType icon;
    Gain kind;
};

// Adds one gift to the player's goods and tells which icon flies and how it is logged. For a card
// the amount is the id, and the day merely chooses between two icons.
Given Credit(DailyBonusRewardType kind, int amount, int day)
{
    switch (kind) {
    case Diamond:
        Store().AddDiamonds(amount, true);
        return {FlyType::DiamondsUi, Gain::Diamond};
    case BlueBottle:
        Store().AddBottles(amount);
        return {FlyType::SkillUi, Gain::BlueBottle};
    case Key:
        Store().AddZombieRushKeys(amount);
        return {FlyType::KeyUi, Gain::Key1};
    case Card:
        CardBuyManager::GetFreeCardById(amount, 1);
        return {day == 3 ? FlyType::Card3Ui : FlyType::Card7Ui, Gain::Card};
    case AdsCard:
        Store().AddAdsCard(amount);
        return {FlyType::AdsCardUi, Gain::AdsCard};
    default:
        Store().AddCoins(amount, true);
        return {FlyType::CoinUi, Gain::Coin};
    }
}

// It keeps its own list: crediting may ask for the badge, which reads the days anew.
void Give(BonusMap bonus, int day, SysLogEnum::ActionType action)
{
    const int count = DailyBonusManager::SignedDays;
    for (const auto& [kind, amount] : bonus) {
        const Given given = Credit(kind, amount, day);
        // A card with id 12 is reported as one piece, and the 12 goes into GainId.
        const int pieces = kind == Card ? 1 : amount;
        DailyBonusManager::OnSignInSuccess.Raise(count, day, given.icon, pieces);
        SysEventLogger::LogEvent({.Function = SysLogEnum::FunctionNameFirst::DailyBonus,
                                  .Action = action,
                                  .ActionObject = SysLogEnum::ActionObject::SignDay,
                                  .ActionObjectId = day,
                                  .GainType = given.kind,
                                  .GainId = kind == Card ? amount : 0,
                                  .Quantity = pieces,
                                  .Source = SysLogEnum::ChangeType::Free});
    }
}

void Sign(DailyBonusDays& track, int day)
{
    DailyBonusBO& gift = track.at(std::to_string(day));
    gift.isSign = true;
    gift.signDate = Today();
}

void Renew(DailyBonusDays& track)
{
    for (auto& [day, gift] : track) {
        gift.isSign = gift.showSign = false;
        gift.signDate.clear();
    }
}

} // namespace

void DailyBonusManager::refreshSignData()
{
    const framework::HoldSaves together;
    DailyBonusDays &days = Store().GetDailyBonus7Days(), &boxes = Store().GetDailyBonus30Days();
    int count = SignedDays;
    // Renewal comes before the table is read, because the marks and the latest day below are
    // worked out from isSign.
    if (IsOver(days, "7")) {
        Renew(days);
        Weeks += 1;
    }
    if (IsOver(boxes, "30")) {
        Renew(boxes);
        count = 0;
    }

    s_LatestDay = 0;
    s_LatestDate.clear();
    // The table is read for loop 0 in the first week and for loop 1 in each later one, so 5
    // finished weeks still give 1.
    const int loop = std::min(Weeks.Get(), 1);
    const std::vector<int> coins =
        FoodUpgradeAwardManager::GetCoinAward4WheelSpinAndDailyBonus(Store().GetPlayerBuild());
    // The coin amounts are dealt out in table order. A box that gets coins moves on to the next
    // amount, while a day uses the current one without consuming it. When the amounts run out,
    // coins are 0 and the iterator stays at the end.
    auto nextCoins = coins.begin();
    for (const DRDailyBonus& row : GameEntry::DataTable->GetDataTable<DRDailyBonus>()->Rows()) {
        const bool isDay = row.SignType == THE_7_DAYS;
        if (isDay && row.LoopNum != loop)
            continue;
        const int coin = row.Coin && nextCoins != coins.end() ? *nextCoins : 0;
        DailyBonusBO& gift = (isDay ? days : boxes)[std::to_string(row.SignDay)];
        gift.signDay = row.SignDay;
        gift.signType = row.SignType;
        // With 10 signed days an untaken box for 7 is due and one for 14 is not. Days start as not
        // due; the next one is marked after the loop.
        gift.showSign = !isDay && !gift.isSign && row.SignDay <= count;
        if (isDay) {
            // A day gets four fifths of the coins, rounded down: 999 gives 799.
            s_Days[row.SignDay] = Read(row, coin * 4 / 5);
            if (gift.isSign && row.SignDay > s_LatestDay) {
                s_LatestDay = row.SignDay;
                s_LatestDate = gift.signDate;
            }
        } else {
            s_Boxes[row.SignDay] = Read(row, coin);
            nextCoins += coin != 0;
        }
    }
    // Just the day after the latest can be due, and not on the date of the last sign: day 3 signed
    // on an earlier date opens day 4.
    if (IsDayOver(s_LatestDate))
        days[std::to_string(s_LatestDay + 1)].showSign = true;

    Store().SaveDailyBonus7Days(days);
    Store().SaveDailyBonus30Days(boxes);
    SignedDays = count;
}

bool DailyBonusManager::SignThe7Days(int theDay)
{
    // Days can't be skipped or taken twice on a date. The check uses the values of the last
    // refresh, which the lines below keep current.
    if (!IsDayOver(s_LatestDate) || theDay != s_LatestDay + 1 || !s_Days.contains(theDay))
        return false;
    const framework::HoldSaves together;
    DailyBonusDays& days = Store().GetDailyBonus7Days();
    Sign(days, theDay);
    s_LatestDay = theDay;
    s_LatestDate = Today();
    Store().SaveDailyBonus7Days(days);
    // Mark, save and count precede Give: crediting may ask for the badge, which reads the records
    // again, and Give reports the new count.
    SignedDays += 1;
    Give(s_Days[theDay], theDay, SysLogEnum::ActionType::Sign7);
    return true;
}

bool DailyBonusManager::SignThe30Days(int theDay)
{
    DailyBonusDays& boxes = Store().GetDailyBonus30Days();
    // The check for a known box comes first, since the brackets after it would create a record for
    // an unknown one.
    if (!s_Boxes.contains(theDay) || boxes[std::to_string(theDay)].isSign || SignedDays < theDay)
        return false;
    const framework::HoldSaves together;
    Sign(boxes, theDay);
    Store().SaveDailyBonus30Days(boxes);
    Give(s_Boxes[theDay], theDay, SysLogEnum::ActionType::Sign30);
    return true;
}

std::string DailyBonusManager::Get7DaysReward(int signDay, DailyBonusRewardType kind)
{
    // A day without this kind gives 0, but a card is always 1, because its stored number is an id.
    const int amount = AmountOf(s_Days[signDay], kind);
    return std::to_string(kind == Card ? 1 : amount);
}

std::string DailyBonusManager::Get30DaysReward(int signDay, DailyBonusRewardType kind)
{
    return std::to_string(AmountOf(s_Boxes[signDay], kind));
}

bool DailyBonusManager::GetRedPointStatus()
{
    if (!Store().IsSignInOpen())
        return false;
    // The latest date may be out of date or not yet read, so it is worked out anew. Boxes that are
    // due don't light the badge.
    refreshSignData();
    return IsDayOver(s_LatestDate);
}

void DailyBonusManager::Sign4GM()
{
    const framework::HoldSaves together;
    refreshSignData();
    DailyBonusDays &days = Store().GetDailyBonus7Days(), &boxes = Store().GetDailyBonus30Days();
    // A week finished today is not renewed by the refresh, which waits for the next date, so it is
    // done here.
    if (s_LatestDay == 7) {
        Renew(days);
        s_LatestDay = 0;
    }
    const int day = s_LatestDay + 1;
    days.at(std::to_string(day)).isSign = true; // without a date, so that today's own sign is still to come
    Store().SaveDailyBonus7Days(days);

    int count = SignedDays;
    if (boxes.at("30").isSign) {
        count = 0;
        Renew(boxes);
        Store().SaveDailyBonus30Days(boxes);
    }
    SignedDays = count + 1;
    // Works on a copy, as crediting may rebuild the list. Credit is called directly, so no event
    // is raised and nothing is logged here.
    for (const auto& [kind, amount] : BonusMap(s_Days[day]))
        Credit(kind, amount, day);
    // Brings the latest day and the marks in line with the records just changed.
    refreshSignData();
}

} // namespace Corvane
