/*
 * Holds one table of rows for saved keys, each of which can turn the value under a key into JSON
 * and write one from a copy back. Travels tells whether a key belongs in the copy, and For finds
 * the row that handles it: by the full key, then by its stem, else one that passes the value on as
 * it is. The functions of a row get the key with each call, so one row can serve many keys. Most
 * rows write the saved key directly; only the coin multipliers go through the wallet's own restore
 * functions.
 */
#include "online/cloud/CloudEntry.h"

#include "core/GameEntry.h"
#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "online/cloud/CloudValue.h"
#include "state/CurrencyManager.h"
#include "state/SavedValue.h"
#include "state/ValidateManager.h"

#include <algorithm>
#include <charconv>
#include <map>
#include <stdexcept>

namespace Corvane
{
namespace
{

using engine::Json;
using engine::JsonText;
using engine::ParseJson;
using Wallet = CurrencyManager;

template <class T>
void Put(const std::string& key, const T& value)
{
    Wallet::SaveKey(key, value, false); // all of a copy together
}

// --- what stands there as it is saved -------------------------------------------------------------------------------

Json ReadAsItIs(const std::string& key)
{
    // The first type that yields a value decides: whole number, then real, then text. A null tells
    // that nothing is saved under the key.
    const engine::Store& settings = engine::Store::Settings();
    if (const auto* number = settings.Get<int64_t>(key))
        return *number;
    if (const auto* real = settings.Get<double>(key))
        return *real;
    const auto* text = settings.Get<std::string>(key);
    return text ? Json(*text) : Json();
}

void RestoreAsItIs(const std::string& key, const Json& value)
{
    engine::Store& settings = engine::Store::Settings();
    // Asked first because is_number is true for reals too: a 1.5 would otherwise be read as a
    // whole number. Booleans share the branch of the whole numbers and are saved as such.
    if (value.is_number_float())
        settings.Set(key, value.get<double>());
    else if (value.is_number() || value.is_boolean())
        settings.Set(key, CloudValue::Read<int64_t>(value));
    else if (const std::string text = CloudValue::Text(value); !text.empty()) // it reads so without an entry
        settings.Set(key, text);
}

// --- numbers --------------------------------------------------------------------------------------------------------

template <class T>
CloudEntry Of(const SavedEntry<T>& entry)
{
    // Of the entry only type and default count in the lambdas; the key comes with the call. That
    // lets the week's row at the end of All serve keys longer than its own.
    return {.key = entry.key,
            .read = [entry](const std::string& key) { return Json(Wallet::LoadKey(key, entry)); },
            .restore = [](const std::string& key, const Json& value) { Put(key, CloudValue::Read<T>(value)); }};
}

// Once bought or seen, for good.
CloudEntry Of(const SavedEntry<bool>& entry)
{
    // Being no template, this overload wins over the one above for every SavedEntry<bool>. A false
    // in the copy writes nothing, so a true on this device stays.
    return {.key = entry.key,
            .read = [](const std::string& key) { return Json(Wallet::LoadKey(key, false)); },
            .restore =
                [](const std::string& key, const Json& value) {
                    if (CloudValue::Read<bool>(value))
                        Put(key, true);
                }};
}

// One of a text or a record goes as it is.
CloudEntry Of(const SavedRecord<void>& entry)
{
    return {.key = entry.key, .read = ReadAsItIs, .restore = RestoreAsItIs};
}

// --- records --------------------------------------------------------------------------------------------------------

template <class T>
constexpr const char* Unreadable = "JSON 转换类对象失败:";
template <class T>
constexpr const char* Unreadable<std::vector<T>> = "List反序列化失败: ";
template <class T>
constexpr const char* Unreadable<std::map<std::string, T>> = "字典反序列化失败: ";

// What can't be read becomes an empty list, an empty map or a new record.
template <class T>
T ReadRecord(const Json& value)
{
    const std::string text = CloudValue::Text(value);
    if (text.empty())
        return {};
    try {
        // A trial parse: null, an empty list and an empty object give a default T, broken text is
        // logged and gives one too. RecordText below thus meets only JSON that parses and holds
        // something.
        if (ParseJson(text).empty())
            return {};
    } catch (const Json::exception& error) {
        engine::Log::Error("{0}{1}", Unreadable<T>, error.what());
        return {};
    }
    return RecordText<T>::Read(text);
}

// What comes back passes through T before it is saved, so the settings hold the text that
// RecordText writes even if the copy's was laid out differently or unreadable. The text in
// otherwise is that of a new T unless the caller gives another, as SkillEquip does with its three
// slots at 0.
template <class T>
CloudEntry Object(const SavedRecord<T>& entry, const T& otherwise = {})
{
    return {.key = entry.key,
            // A damaged one throws: read as an empty list, it would replace a good one in the cloud.
            .read = [](const std::string& key) { return Json(JsonText(ParseJson(Wallet::LoadText(key)))); },
            .restore = [](const std::string& key,
                          const Json& value) { Put(key, RecordText<T>::Write(ReadRecord<T>(value))); },
            .otherwise = RecordText<T>::Write(otherwise)};
}

// --- one of many ----------------------------------------------------------------------------------------------------

int IdOf(const std::string& key, const std::string& stem)
{
    // For matches a stem by its beginning alone, so this is where a key that merely starts alike
    // is told apart: with the stem "Fund" the key "Fund3" passes, "FundOpen" throws.
    int id = 0;
    const char* end = key.data() + key.size();
    const auto [read, error] = std::from_chars(key.data() + stem.size(), end, id);
    if (error != std::errc() || read != end)
        throw std::runtime_error("no number follows '" + stem + "'");
    return id;
}

int WholeNumber(const Json& value)
{
    // Goes by the JSON type: 4.0 is refused like 4.5.
    if (value.is_number_float())
        throw std::runtime_error(JsonText(value) + " is no whole number");
    return CloudValue::Read<int>(value);
}

CloudEntry Numbers(const SavedEntry<int>& entry, const char* failure)
{
    const std::string stem = entry.key;
    return {.key = stem,
            .read =
                [stem](const std::string& key) {
                    IdOf(key, stem); // throws when it is something else
                    // A saved 0 is a value and is sent; -1 stands for no entry and becomes null,
                    // as any negative number does.
                    const int value = Wallet::LoadKey(key, -1);
                    return value >= 0 ? Json(value) : Json();
                },
            .restore =
                [stem](const std::string& key, const Json& value) {
                    // Called only for its throw, so that nothing is written under a key without a
                    // number. The value is checked before Put as well, and a failed one leaves the
                    // saved number as it was.
                    IdOf(key, stem);
                    Put(key, WholeNumber(value));
                },
            .failure = failure};
}

template <class T>
CloudEntry Records(const SavedRecord<T>& entry, const char* failure)
{
    // The record goes out as JSON itself and not as a text within a string, as Object sends it.
    return {.key = entry.key,
            .read = [](const std::string& key) { return ParseJson(Wallet::LoadText(key)); },
            .restore =
                [](const std::string& key, const Json& value) {
                    // Anything but an object throws before Put, so a list or a bare number leaves
                    // the saved record alone; Object would save a default in such a case. The way
                    // through RecordText then brings the record into the form that this program
                    // writes.
                    const Json record = ParseJson(CloudValue::Text(value));
                    if (!record.is_object())
                        throw std::runtime_error("this is no record");
                    Put(key, RecordText<T>::Write(RecordText<T>::Read(JsonText(record))));
                },
            .failure = failure};
}

// --- two that are more than their value -----------------------------------------------------------------------------

// What this device has is not taken away.
CloudEntry Multiplier(const SavedEntry<int>& entry, void (Wallet::*restore)(int))
{
    // Keeps key and read of the plain row and changes restore alone: the value goes to the
    // wallet's function, which decides what to do with it, and the key passed in isn't needed.
    CloudEntry multiplier = Of(entry);
    multiplier.restore = [restore](const std::string&, const Json& value) {
        (Wallet::Instance().*restore)(CloudValue::Read<int>(value));
    };
    return multiplier;
}

// Counts as given now, unless the copy tells when.
void RestoreName(const std::string& key, const Json& value)
{
    Put(key, CloudValue::Text(value));
    // Works in either order: a time that the copy brought before the name is found here and kept,
    // one that comes after it replaces the stamp.
    if (!GameEntry::Setting->HasSetting(Saved::PlayerNameModifiedTime.key))
        Put(std::string(Saved::PlayerNameModifiedTime.key),
            engine::Dates::Format(engine::Clock::LocalNow(), engine::Dates::Invariant));
}

// Kept out of All, so that no search meets it; For hands it out when both of its searches find
// nothing.
const CloudEntry AsItIs{.key = "", .read = ReadAsItIs, .restore = RestoreAsItIs};

} // namespace

// Those that copies have held from the first versions on, any of which may have written them: what means the same is
// taken, and what can't be read is left out.
const std::vector<CloudEntry>& CloudEntry::All()
{
    // Built once and never changed, which lets For return references into it that stay good. For
    // the same reason no row may hold the name of a week.
    static const std::vector<CloudEntry> s_All = [] {
        std::vector<CloudEntry> all = {
            Multiplier(Saved::BattleCoinMultiply2, &Wallet::RestoreBattleCoinMultiply2),
            Multiplier(Saved::BattleCoinMultiply3, &Wallet::RestoreBattleCoinMultiply3),
            {.key = Saved::PlayerName.key, .read = ReadAsItIs, .restore = RestoreName},
            Object(Saved::SkillEquip, {{"0", 0}, {"1", 0}, {"2", 0}}),
            Object(Saved::DailyTasks),
            Object(Saved::DailyQuests.quests),
            Object(Saved::WeeklyQuests.quests),
            Object(Saved::DailyQuests.boxes),
            Object(Saved::WeeklyQuests.boxes),
            Object(Saved::PayMoreItems),
            Object(Saved::MailList),
            Object(Saved::GiftRedemption),
            Object(Saved::DailyBonus7Days),
            Object(Saved::DailyBonus30Days),
            Object(Saved::WheelSpinToday),
            Object(Saved::SeasonInfo),
            Object(Saved::RankingsReward),
            Numbers(Saved::CardBuyCountOf, "处理卡片购买次数失败"),
            Numbers(Saved::CardUsedCountOf, "处理卡片使用次数失败"),
            Numbers(Saved::SkillBuyCountOf, "处理技能购买次数失败"),
            Numbers(Saved::SkillUsedCountOf, "处理技能使用次数失败"),
            Numbers(Saved::SkillAscendOf, "处理技能升阶次数失败"),
            Numbers(Saved::RuneLevelOf, "处理符文等级失败"),
            Records(Saved::HeroInfoOf, "处理英雄信息失败"),
            Records(Saved::HeroEquipmentOf, "处理英雄装备失败"),
            Records(Saved::FundOf, "处理基金失败"),
            Records(Saved::SeasonQuestOf, "处理赛季任务失败"),
            Records(Saved::SeasonRewardOf, "处理赛季奖励失败"),
            Records(Saved::BuildingPackBoxOf, "处理关卡奖励失败"),
            Numbers(Saved::EnemyBattleInOf, "处理关卡次数"),
            Numbers(Saved::EnemyBattleFailOf, "处理关卡次数"),
            Numbers(Saved::ModeSkillGroupOf, "处理技能组失败"),
        };
        // Passes each argument to Of, whose overloads choose the row by type, and appends the rows
        // in the order given. Numbers, flags and untyped records can therefore stand in one call.
        const auto add = [&all](const auto&... numbers) { (all.push_back(Of(numbers)), ...); };
        add(Saved::PlayerChapter, Saved::PlayerBuilding, Saved::Player2Enabled, Saved::Player3Enabled,
            Saved::EnemyChapter, Saved::EnemyBuilding, Saved::LastPassed, Saved::Coins, Saved::Diamonds, Saved::Exp,
            Saved::KingLev, Saved::KingLevAwarded, Saved::Bottles, Saved::YellowBottles, Saved::RedBottles,
            Saved::DovelBottles, Saved::Trophy);
        for (const Saved::RushEntries& ladder : Saved::RushLadders)
            add(ladder.level, ladder.levelCur, ladder.keys, ladder.video);
        add(Saved::PassVip, Saved::ShopVideoTimes, Saved::FoodVideoTimes, Saved::BattleFoodFirstFreeClaimed,
            Saved::GameSpeed, Saved::FoodAmount, Saved::HealthAmount, Saved::BattleIn, Saved::BattleWin,
            Saved::BattleFail, Saved::DailTaskTimes, Saved::CardTotalBuyCount, Saved::RarePityCounter,
            Saved::EpicPityCounter, Saved::LegendaryPityCounter, Saved::HeroSlot2Buy, Saved::HeroSlot3Buy,
            Saved::AdsCard, Saved::LoginRewardClaimed);
        // One-time steps
        add(Saved::PlayerBtnGuide, Saved::UpgradleGuide, Saved::UpgradleFoodGuide, Saved::EvolutionGuide,
            Saved::CardGuide, Saved::CardTenGuide, Saved::DailyTaskAwardGuide, Saved::BuyCoinGuide, Saved::BuyCardGuide,
            Saved::SkillGuide, Saved::SkillTenGuide, Saved::SunGuide, Saved::SkipTimelineGuide, Saved::SignGuide,
            Saved::WheelSpinGuide, Saved::FundGuide, Saved::SeasonGuide, Saved::DoubleCoinGuide, Saved::HeroGuide,
            Saved::HeroEquipmentGuide, Saved::HeroEquipmentSlotGuide, Saved::HeroEquipmentListGuide,
            Saved::HeroEquipmentEquipGuide, Saved::RuneGuide, Saved::RuneInCardGuide, Saved::RuneSlotGuide,
            Saved::BattleHeroGuide, Saved::HeroBuyOneGuide, Saved::HeroOpenListGuide, Saved::HeroOpenEquipGuide,
            Saved::HeroEquipGuide, Saved::HeroUpgradeGuide, Saved::QuestGuide, Saved::MailFirstLoginSend,
            Saved::BattleFoodFirstFreeGuide, Saved::AccountPopFormFirstOpen, Saved::AccountPopBattleCount,
            Saved::SelectedSkillGroup, Saved::SeasonMonthIndex, Saved::StoryDialog1Guide, Saved::StoryDialog2Guide,
            Saved::StoryDialog3Guide, Saved::StoryDialog4Guide, Saved::StoryDialog5Guide, Saved::StoryDialog6Guide,
            Saved::FirstBattleGuide, Saved::Bell, Saved::ActivityGuide);
        // Each value is a variant; visit hands over the type it really holds, so that Of can
        // choose by it as above.
        for (const SavedValues::Entry& value : SavedValues::All()) // of features
            std::visit([&add](const auto& entry) { add(entry); }, value);
        // The failure text is what makes this row a stem to For, so RankingTrophyOf followed by
        // any week finds it. It comes from Of and not from Numbers, as the name of a week needn't
        // be a plain number, which IdOf would demand.
        CloudEntry week = Of(Saved::RankingTrophyOf);
        week.failure = "处理周奖杯失败";
        all.push_back(week);
        return all;
    }();
    return s_All;
}

const CloudEntry& CloudEntry::For(const std::string& key)
{
    // The full key has to be tried first: one that has its own row but happens to begin with a
    // stem would otherwise get the stem's row and might throw there for want of a number.
    const auto exact = std::ranges::find(All(), key, &CloudEntry::key);
    if (exact != All().end())
        return *exact;
    // Only rows with a failure text count as stems. The first in the table wins, so if one stem
    // ever begins with another, the longer must be listed first.
    const auto stem = std::ranges::find_if(
        All(), [&key](const CloudEntry& entry) { return !entry.failure.empty() && key.starts_with(entry.key); });
    return stem == All().end() ? AsItIs : *stem;
}

bool CloudEntry::Travels(const std::string& key)
{
    // If the current week is called B, the stem followed by B travels and the stem followed by A
    // doesn't. The week is asked for on each call, so the answer for the same key changes when the
    // week turns.
    const std::string week = Saved::RankingTrophyOf.key;
    if (key.starts_with(week)) // those of earlier weeks are history
        return key == week + ValidateManager::GetCurrentWeekString();
    // All other keys travel unless Staying names them. A new setting thus goes into the copy
    // without a row of its own, by way of AsItIs, and one that should remain on the device has to
    // be added to Staying.
    return std::ranges::find(Saved::Staying, key) == std::end(Saved::Staying);
}

} // namespace Corvane
