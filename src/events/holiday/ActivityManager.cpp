/*
 * Works out when the yearly feast takes place, limits the battles of a day and sells gift boxes
 * for bells. The player's counts and purchases form one record, which Player() loads from a JSON
 * setting and which is altered through Change. The counts of entries are cleared when a new day is
 * noticed, on loading or by the daily refresh. Purchases are kept, and only those since the start
 * of the present feast count against a box's limit.
 */
#include "events/holiday/ActivityManager.h"

#include "core/screens/UIExtension.h"
#include "core/utils/JsonMembers.h"
#include "daily/DailyRefreshManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "engine/base/Json.h"
#include "engine/base/Random.h"
#include "state/CurrencyManager.h"
#include "state/KeptRecord.h"
#include "state/ValidateManager.h"

#include <algorithm>

namespace Corvane
{

using engine::Clock;
using engine::Dates;
using engine::Json;

namespace
{

// Counts for each activity, as they are saved.
struct KeyValueInt
{
    int key = 0, value = 0;

    void Members(auto&& member)
    {
        member("Key", key);
        member("Value", value);
    }
};

// Saved as a list of keys and values, of which only the entry for Christmas is read or counted up
// here.
class Counts
{
public:
    int Get() const
    {
        const auto count = std::ranges::find(m_List, ActivityManager::Christmas, &KeyValueInt::key);
        return count == m_List.end() ? 0 : count->value;
    }
    void Add()
    {
        const int count = Get();
        // Removing each entry with this key before adding the new one leaves just one, even if the
        // saved list had duplicates. Other keys stay.
        std::erase_if(m_List, [](const KeyValueInt& entry) { return entry.key == ActivityManager::Christmas; });
        m_List.push_back({ActivityManager::Christmas, count + 1});
    }
    void Clear() { m_List.clear(); }

    friend void to_json(Json& json, const Counts& counts) { json = counts.m_List; }
    friend void from_json(const Json& json, Counts& counts) { json.get_to(counts.m_List); }

private:
    std::vector<KeyValueInt> m_List;
};

struct GiftBoxPurchaseRecord
{
    int giftBoxId = 0;
    std::string purchaseTime;

    void Members(auto&& member)
    {
        member("GiftBoxId", giftBoxId);
        member("PurchaseTimeString", purchaseTime);
    }
};

struct ActivityPlayerData
{
    std::string lastLoginDate; // midnight of the day that the counts belong to
    Counts freeUsed, adUsed;
    Counts bells; // nothing counts them here, but what was saved stays
    std::vector<GiftBoxPurchaseRecord> purchasedBoxes;

    void Members(auto&& member)
    {
        member("LastLoginDateString", lastLoginDate);
        member("ActivityFreeUsedList", freeUsed);
        member("ActivityAdUsedList", adUsed);
        member("ActivityBellsList", bells);
        member("PurchasedBoxes", purchasedBoxes);
    }
};

// The day is written with a time, so that Time can read it in the same form as the purchases.
std::string Today()
{
    return Dates::Format(Clock::LocalNow(), Dates::Day) + " 00:00:00";
}

double Time(const std::string& text)
{
    // Text that can't be read, such as the empty date of a new player, becomes 0.
    return Dates::Parse(text, Dates::Second).value_or(0);
}

// A clock that was set back brings no day again, but one that was far ahead takes none.
bool IsOfEarlierDay(const ActivityPlayerData& player)
{
    // Dates are compared as text, which is right only while their form puts the year first and
    // pads the numbers. An empty date comes before every other, so a new player begins a day at
    // once.
    return player.lastLoginDate < Today() || ValidateManager::IsOfWrongClock(Time(player.lastLoginDate));
}

// Bells and purchases are not bound to a day and stay.
void BeginDay(ActivityPlayerData& player)
{
    player.lastLoginDate = Today();
    player.freeUsed.Clear();
    player.adUsed.Clear();
}

std::string SavedKey()
{
    return "Setting.Activity" + std::to_string(ActivityManager::Christmas);
}

ActivityPlayerData Load()
{
    ActivityPlayerData player;
    const std::string text = GameEntry::Setting->GetString(SavedKey());
    try {
        // Without a saved text the defaults remain. A text that can't be read is only logged, and
        // the game goes on with what the record then holds.
        if (!text.empty())
            engine::ParseJson(text).get_to(player);
    } catch (const Json::exception& error) {
        engine::Log::Warning("反序列化玩家数据失败: {0}", error.what());
    }
    if (IsOfEarlierDay(player))
        BeginDay(player);
    return player;
}

// Built on the first call, and the same record for all callers afterwards.
KeptRecord<ActivityPlayerData>& Player()
{
    static KeptRecord<ActivityPlayerData> player(
        &Load, [](const ActivityPlayerData& now) { GameEntry::Setting->SetString(SavedKey(), engine::JsonText(now)); });
    return player;
}

// Draws by weight. With weights 1 and 3, a drawn 0 falls below zero at the first reward, while 1
// to 3 get past it and end at the second. If no weight is positive the first reward is taken; an
// empty pool gives null.
const DRActivityRewardPoolConfig* Draw(const std::vector<const DRActivityRewardPoolConfig*>& pool)
{
    int weights = 0;
    for (const auto* reward : pool)
        weights += reward->Weight;
    int drawn = weights > 0 ? engine::Random::Range(0, weights - 1) : 0;
    for (const auto* reward : pool)
        if ((drawn -= reward->Weight) < 0)
            return reward;
    return pool.empty() ? nullptr : pool.front();
}

} // namespace

// The table has the dates of the first feast, which returns each year. Half a year after one has ended the next is
// near.
std::string ActivityManager::ThisTime(const std::string& first)
{
    constexpr double HalfYear = 182 * 24 * 3600;
    // Only the year before the first dash changes; std::stoi stops reading there.
    const auto yearsLater = [](const std::string& time, int years) {
        return std::to_string(std::stoi(time) + years) + time.substr(time.find('-'));
    };
    const std::string& end = Config().EndTime;
    // Both start and end are moved by the years counted from the end, so a feast across New Year
    // stays in one piece. If the first ran from late 2000 to January 2001, December 2003 gives 2
    // years; that end is over half a year past, so it becomes 3: late 2003 to January 2004.
    int years = std::stoi(Dates::Format(Clock::LocalNow(), "%Y")) - std::stoi(end);
    if (Time(yearsLater(end, years)) + HalfYear < Clock::LocalNow())
        ++years;
    // Never earlier than the feast in the table.
    return yearsLater(first, std::max(years, 0));
}

double ActivityManager::GetStartTime()
{
    return Time(ThisTime(Config().StartTime));
}

double ActivityManager::GetEndTime()
{
    return Time(ThisTime(Config().EndTime));
}

// Notices a new day while the game runs; Load does so for days that passed in between.
const auto s_NewDay = DailyRefreshManager::OnDayRefreshed.Subscribe(&ActivityManager::CheckDailyReset);

bool ActivityManager::IsActivityOpen()
{
    const double now = Clock::LocalNow();
    // Both ends belong to the feast.
    return now >= GetStartTime() && now <= GetEndTime();
}

// --- battles --------------------------------------------------------------------------------------------------------

int ActivityManager::GetRemainingFreeCount()
{
    // Not below 0, even if the table now allows fewer than were already used.
    return std::max(GetDailyFreeCount() - Player().Get().freeUsed.Get(), 0);
}

int ActivityManager::GetRemainingAdCount()
{
    return std::max(GetDailyAdCount() - Player().Get().adUsed.Get(), 0);
}

bool ActivityManager::StartBattle(bool useAd)
{
    // The first reason that applies is shown, and null means that the battle may start. Only then
    // is an entry counted, from the ads or the free ones.
    const char* refusal = !IsActivityOpen()                        ? "活动未开启"
                          : useAd && GetRemainingAdCount() == 0    ? "今日广告次数已用完"
                          : !useAd && GetRemainingFreeCount() == 0 ? "今日免费次数已用完"
                                                                   : nullptr;
    if (refusal) {
        ShowNotice(refusal);
        return false;
    }
    Player().Change([useAd](ActivityPlayerData& player) { (useAd ? player.adUsed : player.freeUsed).Add(); });
    return true;
}

void ActivityManager::CheckDailyReset()
{
    if (IsOfEarlierDay(Player().Get()))
        RestActTime();
}

void ActivityManager::RestActTime()
{
    Player().Change(&BeginDay);
}

// --- gift boxes -----------------------------------------------------------------------------------------------------

std::vector<const DRActivityRewardPoolConfig*> ActivityManager::GetGiftBoxRewards(const DRActivityGiftBoxConfig& box)
{
    // The pointers lead into the table's own rows, so they hold only as long as those rows stay in
    // place.
    std::vector<const DRActivityRewardPoolConfig*> pool;
    for (const auto& row : GameEntry::DataTable->GetDataTable<DRActivityRewardPoolConfig>()->Rows())
        if (row.GiftBoxId == box.Id)
            pool.push_back(&row);
    return pool;
}

int ActivityManager::GetRemainingGiftBoxes(const DRActivityGiftBoxConfig& box)
{
    const auto isOfWrongClock = [](const GiftBoxPurchaseRecord& taken) {
        return ValidateManager::IsOfWrongClock(Time(taken.purchaseTime));
    };
    // A purchase dated far ahead would also count against the boxes of later feasts, so such times
    // are corrected before counting. The record is changed only if there is one.
    if (std::ranges::any_of(Player().Get().purchasedBoxes, isOfWrongClock))
        Player().Change([](ActivityPlayerData& player) {
            for (GiftBoxPurchaseRecord& taken : player.purchasedBoxes)
                ValidateManager::Correct(taken.purchaseTime, Dates::Second);
        });
    const std::string start = ThisTime(Config().StartTime); // each feast has new boxes
    const auto taken = std::ranges::count_if(Player().Get().purchasedBoxes, [&](const GiftBoxPurchaseRecord& taken) {
        // Compared as text, so the start in the table needs the same form as the purchase times.
        return taken.giftBoxId == box.Id && taken.purchaseTime >= start;
    });
    return std::max(box.MaxPurchase - static_cast<int>(taken), 0);
}

std::optional<RewardItem> ActivityManager::PurchaseGiftBox(const DRActivityGiftBoxConfig& box)
{
    CurrencyManager& store = CurrencyManager::Instance();
    // Looked up first, because a box that is sold out gets that notice even when bells are lacking
    // too.
    const bool isSoldOut = GetRemainingGiftBoxes(box) == 0;
    if (isSoldOut || store.GetBell() < box.Price) {
        ShowNotice(isSoldOut ? "已达购买上限" : "铃铛不足");
        return {};
    }
    // Drawn before anything is paid, so a box without rewards costs no bells and leaves no
    // purchase.
    const auto* reward = Draw(GetGiftBoxRewards(box));
    if (!reward)
        return {};
    // Made before the two changes and handed on within the reward, so it lives until the last copy
    // of that item is gone.
    const auto together = std::make_shared<framework::HoldSaves>();
    store.AddBell(-box.Price);
    Player().Change([&box](ActivityPlayerData& player) {
        player.purchasedBoxes.push_back({box.Id, Dates::Format(Clock::LocalNow(), Dates::Second)});
    });
    return RewardItem{.RewardId = reward->RewardId, .Amount = reward->Amount, .Price = together};
}

// The text is a key for the localization, not what the player reads.
void ActivityManager::ShowNotice(const char* text)
{
    const auto& texts = *GameEntry::Localization;
    UIExtension::OpenDialog({.Mode = 1,
                             .Title = texts.GetString("networkTitle"),
                             .Message = texts.GetString(text),
                             .ConfirmText = texts.GetString("Dialog.ConfirmButton")});
}

} // namespace Corvane
