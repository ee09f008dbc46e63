/*
 * Builds the tables that say how each part of a saved game goes into the cloud copy and comes
 * back. Every row pairs a key with two functions: read makes JSON of what is saved, restore takes
 * JSON from a copy and hands the value to the CurrencyManager or writes it to the settings. Small
 * builders make the rows for single values, for whole records and for keys that end in an id, and
 * the public functions list them. A row touches nothing until somebody calls its functions, and
 * bad data may make these throw, so the caller has to be ready for that.
 */
#include "online/cloud/CloudEntries.h"

#include "core/GameEntry.h"
#include "core/NumberUtility.h"
#include "engine/base/Log.h"
#include "online/cloud/CloudValue.h"
#include "state/CurrencyManager.h"
#include "state/ValidateManager.h"

#include <charconv>
#include <map>
#include <stdexcept>

namespace Corvane
{
namespace
{

using Json = CloudValue::Json;
using Store = CurrencyManager;

// --- single values --------------------------------------------------------------------------------------------------

template <class T>
void Put(const std::string& key, const T& value)
{
    framework::SettingComponent& setting = *GameEntry::Setting;
    // The type alone picks the setter, at compile time. What is neither bool, int nor int64_t goes
    // to SetString, so it has to be something that a string setter accepts.
    if constexpr (std::is_same_v<T, bool>)
        setting.SetBool(key, value);
    else if constexpr (std::is_same_v<T, int>)
        setting.SetInt(key, value);
    else if constexpr (std::is_same_v<T, int64_t>)
        NumberUtility::SetLong(key, value);
    else
        setting.SetString(key, value);
}

// The basic form, on which the others for single values build. std::invoke lets restore be a
// member function of the store or a lambda that takes the store first, so both kinds can stand in
// the same list.
template <class T, class Restore>
CloudEntry Of(const SavedEntry<T>& entry, Restore restore)
{
    // Copied into a string of its own, which the lambdas then own: the week's entry is made from a
    // local of BasicData that is gone by the time read runs.
    const std::string key = entry.key;
    return {key, key, [key, otherwise = entry.otherwise] { return Json(Store::LoadKey(key, otherwise)); },
            [restore](Store& store, const Json& value) { std::invoke(restore, store, CloudValue::Read<T>(value)); }};
}

template <class Restore>
CloudEntry Of(const SavedRecord<std::string>& entry, Restore restore)
{
    // Texts differ from the values above in having no default here: read passes on whatever
    // LoadText gives for the key.
    const std::string key = entry.key;
    return {key, key, [key] { return Json(Store::LoadText(key)); },
            [restore](Store& store, const Json& value) { std::invoke(restore, store, CloudValue::Text(value)); }};
}

// The store does not hold it: it is read anew whenever somebody asks.
template <class T>
CloudEntry Of(const SavedEntry<T>& entry)
{
    return Of(entry, [entry](Store&, T value) { Put(entry.key, value); });
}

template <class T>
CloudEntry Of(const SavedRecord<T>& entry)
{
    // Takes the road of plain text, whatever T is: the record is neither parsed nor rebuilt, and
    // the settings get the text that the copy held.
    return Of(SavedRecord<std::string>{entry.key}, [entry](Store&, const std::string& text) { Put(entry.key, text); });
}

CloudEntry OnceTrue(const SavedEntry<bool>& entry)
{
    // Such a flag can be set by a copy but not cleared. If it is true here and false in an older
    // copy, restoring leaves it true.
    return Of(entry, [entry](Store&, bool value) {
        if (value)
            Put(entry.key, value);
    });
}

// --- records --------------------------------------------------------------------------------------------------------

template <class T>
constexpr const char* Unreadable = "JSON 转换类对象失败:";
// The log line names the shape that failed: the compiler takes this text for a vector, the next
// one for a map with string keys and the first for all other records.
template <class T>
constexpr const char* Unreadable<std::vector<T>> = "List反序列化失败: ";
template <class T>
constexpr const char* Unreadable<std::map<std::string, T>> = "字典反序列化失败: ";

// What can't be read becomes an empty list, an empty map or a new record.
template <class T>
T ReadRecord(const Json& value)
{
    const std::string text = CloudValue::Text(value);
    // No text is no error: the default is returned without a line in the log.
    if (text.empty())
        return {};
    try {
        // Parsed here just to learn whether it is valid JSON with something in it. Null, an empty
        // list and an empty object end here as a default T, broken text ends in the log, and only
        // the rest reaches RecordText, which reads the same text once more.
        if (Json::parse(text).empty())
            return {};
    } catch (const Json::exception& error) {
        engine::Log::Error("{0}{1}", Unreadable<T>, error.what());
        return {};
    }
    return RecordText<T>::Read(text);
}

template <class T, class Restore>
CloudEntry Object(const SavedRecord<T>& entry, Restore restore)
{
    // The result is a JSON string that holds JSON text, not a nested object. With nothing saved it
    // is the text of a new T; otherwise the saved text is parsed and dumped, which also proves it
    // readable before it goes out.
    const auto read = [entry] {
        const std::string text = Store::LoadText(entry.key);
        // A damaged one throws: read as an empty list, it would replace a good one in the cloud.
        return Json(text.empty() ? RecordText<T>::Write({}) : Json::parse(text).dump());
    };
    // With the second field empty the row takes part even if nothing was ever saved under its key,
    // which is why read above has an answer for empty text.
    return {entry.key, "", read,
            [restore](Store& store, const Json& value) { std::invoke(restore, store, ReadRecord<T>(value)); }};
}

// --- one of many ----------------------------------------------------------------------------------------------------

int IdOf(const std::string& key, const std::string& stem)
{
    // The key must begin with the stem, which is not checked here, and the rest must be a number
    // up to its last character. With the stem "Rune" the key "Rune12" gives 12, while "Rune",
    // "Rune12a" and a number too large for an int throw.
    int id = 0;
    const char* end = key.data() + key.size();
    const auto [read, error] = std::from_chars(key.data() + stem.size(), end, id);
    if (error != std::errc() || read != end)
        throw std::runtime_error("no number follows '" + stem + "'");
    return id;
}

int WholeNumber(const Json& value)
{
    // Decided by the JSON type and not by the value, so 3.0 is refused just as 3.5 is.
    if (value.is_number_float())
        throw std::runtime_error(value.dump() + " is no whole number");
    return CloudValue::Read<int>(value);
}

template <class Restore>
CloudStem Numbers(const SavedEntry<int>& entry, const char* failure, Restore restore)
{
    // One row serves all ids of its stem, so both functions are given the full key and cut the id
    // from it themselves.
    const std::string stem = entry.key;
    const auto read = [stem](const std::string& key) -> std::optional<Json> {
        IdOf(key, stem); // throws when it is something else
        // The default of -1 tells a missing entry from a count of 0: 0 goes into the copy, a
        // missing or negative one does not.
        const int value = Store::LoadKey(key, -1);
        return value >= 0 ? std::optional(Json(value)) : std::nullopt;
    };
    // Id and value are both worked out before restore is called, so a bad key or a fraction throws
    // while the store is still untouched.
    return {stem, failure, read, [stem, restore](Store& store, const std::string& key, const Json& value) {
                std::invoke(restore, store, IdOf(key, stem), WholeNumber(value));
            }};
}

template <class T, class Restore>
CloudStem Records(const SavedRecord<T>& entry, const char* failure, Restore restore)
{
    // Here the record itself goes into the copy as JSON, where Object would wrap its text in a
    // string. No text means no entry, and damaged text throws out of the parse, so neither reaches
    // the copy as an empty record.
    const auto read = [](const std::string& key) -> std::optional<Json> {
        const std::string text = Store::LoadText(key);
        return text.empty() ? std::nullopt : std::optional(Json::parse(text));
    };
    return {entry.key, failure, read, [restore](Store& store, const std::string& key, const Json& value) {
                // The signature of restore decides at compile time: one that can take a key
                // between store and record gets it, the others, such as restoreQuest and
                // restoreReward below, get the record alone.
                if constexpr (std::is_invocable_v<Restore, Store&, const std::string&, const T&>)
                    std::invoke(restore, store, key, ReadRecord<T>(value));
                else
                    std::invoke(restore, store, ReadRecord<T>(value)); // it knows its own id
            }};
}

} // namespace

std::vector<CloudEntry> CloudEntries::BasicData()
{
    // Binds the number of the unit, since SetPlayerEnabled needs it and the copy supplies only the
    // flag.
    const auto enable = [](int unit) {
        return [unit](Store& store, bool isEnabled) { store.SetPlayerEnabled(unit, isEnabled); };
    };
    // The key carries the week in which this list is built, so the list has to be made anew for
    // each use. One kept over the turn of the week would still read and restore the old week's
    // trophies.
    const std::string week = Saved::RankingTrophyOf.key + ValidateManager::GetCurrentWeekString();
    const auto restoreWeek = [week](Store& store, int64_t count) { store.RestoreTrophyByRankingWeekly(week, count); };
    const auto restoreSignCount = [](Store& store, int count) { store.SaveDailyBonus30DaysSignCount(count, Local); };
    // A copy without an id must not wipe out the one that this device has.
    const auto restoreId = [](Store& store, const std::string& id) {
        if (!id.empty())
            store.SaveRUuid(id);
    };

    // The order of the rows is part of their meaning, so a new one can't be put just anywhere.
    // DoubleCoins is wrapped as a text record to choose the overload for strings, which gives
    // RestoreDoubleCoins the text and leaves the reading to it.
    std::vector<CloudEntry> entries = {
        Of(Saved::PlayerChapter, &Store::RestorePlayerChapter),
        Of(Saved::PlayerBuilding, &Store::RestorePlayerBuild),
        Of(Saved::Player2Enabled, enable(2)),
        Of(Saved::Player3Enabled, enable(3)),
        Of(Saved::EnemyChapter, &Store::RestoreEnemyChapter),
        Of(Saved::EnemyBuilding, &Store::RestoreEnemyBuild),
        Of(Saved::LastPassed, &Store::SetLastPassed),
        Of(Saved::Coins, &Store::RestoreCoins),
        Of(Saved::Diamonds, &Store::RestoreDiamonds),
        Of(Saved::Exp, &Store::RestoreExp),
        Of(Saved::KingLev, &Store::RestoreKingLev),
        Of(Saved::KingLevAwarded, &Store::SetKingLevAwarded),
        Of(Saved::Bottles, &Store::RestoreBottles),
        Of(Saved::YellowBottles, &Store::RestoreYellowBottles),
        Of(Saved::RedBottles, &Store::RestoreRedBottles),
        Of(Saved::BattleRedBottles),
        Of(Saved::DovelBottles, &Store::RestoreDovelBottles),
        Of(Saved::Trophy, &Store::RestoreTrophy),
        Of(SavedEntry<int64_t>{week.c_str()}, restoreWeek),
        Of(Saved::PlayerName, &Store::SavePlayerName), // stamps the time of the change, which the next one puts right
        Of(Saved::PlayerNameModifiedTime, &Store::RestorePlayerNameModifiedTime),

        Of(Saved::ZombieRush.level, &Store::RestoreZombieRushLevel),
        Of(Saved::ZombieRush.levelCur, &Store::RestoreZombieRushLevelCur),
        Of(Saved::ZombieRush.keys, &Store::RestoreZombieRushKeys),
        Of(Saved::ZombieRush.video, &Store::RestoreZombieRushVideo),
        Of(Saved::RomeRush.level, &Store::RestoreRomeRushLevel),
        Of(Saved::RomeRush.levelCur, &Store::RestoreRomeRushLevelCur),
        Of(Saved::RomeRush.keys, &Store::RestoreRomeRushKeys),
        Of(Saved::RomeRush.video, &Store::RestoreRomeRushVideo),
        Of(Saved::BossRush.level, &Store::RestoreBossRushLevel),
        Of(Saved::BossRush.levelCur, &Store::RestoreBossRushLevelCur),
        Of(Saved::BossRush.keys, &Store::RestoreBossRushKeys),
        Of(Saved::BossRush.video, &Store::RestoreBossRushVideo),

        Of(Saved::BattleCoinMultiply2, &Store::RestoreBattleCoinMultiply2),
        Of(Saved::BattleCoinMultiply3, &Store::RestoreBattleCoinMultiply3),
        Of(Saved::PassVip, &Store::SavePassVip),
        Of(Saved::ShopVideoTimes, &Store::SaveShopVideoTimes),
        Of(Saved::FoodVideoTimes, &Store::RestoreFoodVideoTimes),
        Of(Saved::BattleFoodFirstFreeClaimed),
        Of(Saved::GameSpeed, &Store::SetGameSpeed),
        Of(Saved::FoodAmount, &Store::SaveFoodAmount),
        Of(Saved::HealthAmount, &Store::SaveHealthAmount),
        Of(Saved::BattleIn, &Store::RestoreBattleIn),
        Of(Saved::BattleWin, &Store::RestoreBattleWin),
        Of(Saved::BattleFail, &Store::RestoreBattleFail),
        Of(Saved::DailTaskTimes, &Store::RestoreDailTaskTimes),
        Of(Saved::CardTotalBuyCount, &Store::RestoreCardTotalBuyCount),

        Of(Saved::DailyTaskRefreshTime, &Store::RestoreDailyTaskRefeshTime),
        Of(Saved::DailyQuests.refreshDate),
        Of(Saved::WeeklyQuests.refreshDate),
        Of(Saved::LastRefreshPoint),
        Of(Saved::RushKeysDay),
        Of(Saved::DailyBonus30DaysSignCount, restoreSignCount),
        OnceTrue(Saved::FundActivate),
        OnceTrue(Saved::SeasonFirstOpen),
        OnceTrue(Saved::FundFirstOpen),
        OnceTrue(Saved::ScoreFirstOpen),
        OnceTrue(Saved::StarterPackFirstOpen),
        Of(Saved::StarterPackBuy, &Store::RestoreStarterPackBuyInfo),
        Of(SavedRecord<std::string>{Saved::DoubleCoins}, &Store::RestoreDoubleCoins),
        Of(Saved::SeasonStartTime, &Store::RestoreSeasonStartTime),
        Of(Saved::RarePityCounter, &Store::SaveHeroEquipmentPityRare),
        Of(Saved::EpicPityCounter, &Store::SaveHeroEquipmentPityEpic),
        Of(Saved::LegendaryPityCounter, &Store::SaveHeroEquipmentPityLegendary),
        Of(Saved::DailyBonusLoopNum, &Store::RestoreDailyBonusLoopNum),
        Of(Saved::DailyTaskFirstInit, &Store::RestoreDailyTaskFirstInitDone),
        OnceTrue(Saved::HeroSlot2Buy),
        OnceTrue(Saved::HeroSlot3Buy),
        Of(Saved::PayMoreMedal, &Store::RestorePayMoreMedal),
        Of(Saved::AdsCard, &Store::RestoreAdsCard),
        Of(Saved::RUuid, restoreId),
        Of(Saved::LoginRewardClaimed, &Store::RestoreLoginRewardClaimed),
    };
    // Renames the last row for the copy only: its saved field and its read still use the key on
    // this device. LoginRewardClaimed must therefore stay at the end of the list; a row added
    // after it would be renamed in its place and go under a wrong key.
    entries.back().key = Saved::PushedLoginRewardClaimed;
    return entries;
}

const std::vector<CloudEntry>& CloudEntries::ComplexObjects()
{
    // Unlike BasicData this can be built once and kept, as none of its keys depends on the week.
    static const std::vector<CloudEntry> s_Objects = [] {
        // Daily and weekly lists share one save function and differ in the flag bound here. The
        // list parameter is auto, so the lambda needn't name the type of the quests; boxes below
        // works the same way.
        const auto quests = [](bool isWeekly) {
            return [isWeekly](Store& store, const auto& list) { store.SaveQuestDailys(list, isWeekly, Local); };
        };
        const auto boxes = [](bool isWeekly) {
            return [isWeekly](Store& store, const auto& list) { store.SaveQuestDailyBoxs(list, isWeekly, Local); };
        };
        // Object calls restore with the store and the value alone, while these save functions want
        // a further argument. The wrapper adds Local and so fits them to that call.
        const auto locally = [](auto save) {
            return [save](Store& store, const auto& value) { std::invoke(save, store, value, Local); };
        };
        std::vector<CloudEntry> objects = {
            Object(Saved::SkillEquip, &Store::AddSkillEquip),
            Object(Saved::DailyTasks, locally(&Store::SaveDailyTasks)),
            Object(Saved::DailyQuests.quests, quests(false)),
            Object(Saved::WeeklyQuests.quests, quests(true)),
            Object(Saved::DailyQuests.boxes, boxes(false)),
            Object(Saved::WeeklyQuests.boxes, boxes(true)),
            Object(Saved::PayMoreItems, locally(&Store::SavePayMoreItems)),
            Object(Saved::MailList, locally(&Store::SaveMailList)),
            Object(Saved::GiftRedemption, &Store::RestoreGiftRedemptionCode),
            Object(Saved::DailyBonus7Days, locally(&Store::SaveDailyBonus7Days)),
            Object(Saved::DailyBonus30Days, locally(&Store::SaveDailyBonus30Days)),
            Object(Saved::WheelSpinToday, locally(&Store::SaveWheelSpinTodayRecord)),
            Object(Saved::SeasonInfo, &Store::RestoreSeasonInfoBO),
            Object(Saved::RankingsReward, &Store::SaveGoldCupReward),
        };
        // Replaces the read of SkillEquip, so that the copy gets the slots as the store has them
        // now and not the text last saved. This goes by position: SkillEquip must stay the first
        // row, or another one would send the skill slots under its own key.
        objects.front().read = [] { return RecordText<SkillSlots>::Write(Store::Instance().GetSkillEquipIds()); };
        return objects;
    }();
    return s_Objects;
}

const std::vector<CloudStem>& CloudEntries::DictionaryData()
{
    // These two take the record without its key, so Records relies on the id inside the record to
    // find its place.
    const auto restoreQuest = [](Store& store, const SeasonQuestBO& quest) { store.SaveSeasonQuestBO(quest, Local); };
    const auto restoreReward = [](Store& store, const SeasonRewardBO& reward) { store.SaveSeasonBO(reward, Local); };
    // For this stem the number after it is a place and not an item: a key that ends in 2 sets the
    // group for the EnterPos of value 2.
    const auto restoreGroup = [](Store& store, int place, int group) {
        store.SetModeSkillGroup(static_cast<EnterPos>(place), group);
    };
    // Filled on the first call, when the lambdas above are copied into the rows; they capture
    // nothing, so later calls just return the same list. Numbers fits stems with one int for each
    // id, Records those with a whole record.
    static const std::vector<CloudStem> s_Stems = {
        Numbers(Saved::CardBuyCountOf, "处理卡片购买次数失败", &Store::RestoreCardFreeCount),
        Numbers(Saved::CardUsedCountOf, "处理卡片使用次数失败", &Store::RestoreCardUsedCount),
        Numbers(Saved::SkillBuyCountOf, "处理技能购买次数失败", &Store::RestoreSkillBuyCount),
        Numbers(Saved::SkillUsedCountOf, "处理技能使用次数失败", &Store::RestoreSkillUsedCount),
        Numbers(Saved::SkillAscendOf, "处理技能升阶次数失败", &Store::RestoreSkillAscendCount),
        Numbers(Saved::RuneLevelOf, "处理符文等级失败", &Store::RestoreRuneLevel),
        Records(Saved::HeroInfoOf, "处理英雄信息失败", &Store::AddHeroInfo),
        Records(Saved::HeroEquipmentOf, "处理英雄装备失败", &Store::AddHeroEquipment),
        Records(Saved::FundOf, "处理基金失败", &Store::SaveFundBO),
        Records(Saved::SeasonQuestOf, "处理赛季任务失败", restoreQuest),
        Records(Saved::SeasonRewardOf, "处理赛季奖励失败", restoreReward),
        Records(Saved::BuildingPackBoxOf, "处理关卡奖励失败", &Store::RestoreBuildingPackBox),
        Numbers(Saved::EnemyBattleInOf, "处理关卡次数", &Store::RestoreEnemyBattleIn),
        Numbers(Saved::EnemyBattleFailOf, "处理关卡次数", &Store::RestoreEnemyBattleFail),
        Numbers(Saved::ModeSkillGroupOf, "处理技能组失败", restoreGroup),
    };
    return s_Stems;
}

std::vector<CloudEntry> CloudEntries::GuideStates()
{
    // No row here names a function of the store, so restoring writes to the settings alone. It
    // also puts the copy's value in place of the saved one whatever it is, unlike OnceTrue: a step
    // that must not be undone by an older copy would need that form.
    return {Of(Saved::PlayerBtnGuide),
            Of(Saved::UpgradleGuide),
            Of(Saved::UpgradleFoodGuide),
            Of(Saved::EvolutionGuide),
            Of(Saved::CardGuide),
            Of(Saved::CardTenGuide),
            Of(Saved::DailyTaskAwardGuide),
            Of(Saved::BuyCoinGuide),
            Of(Saved::BuyCardGuide),
            Of(Saved::SkillGuide),
            Of(Saved::SkillTenGuide),
            Of(Saved::SunGuide),
            Of(Saved::SkipTimelineGuide),
            Of(Saved::SignGuide),
            Of(Saved::WheelSpinGuide),
            Of(Saved::FundGuide),
            Of(Saved::SeasonGuide),
            Of(Saved::DoubleCoinGuide),
            Of(Saved::HeroGuide),
            Of(Saved::HeroEquipmentGuide),
            Of(Saved::HeroEquipmentSlotGuide),
            Of(Saved::HeroEquipmentListGuide),
            Of(Saved::HeroEquipmentEquipGuide),
            Of(Saved::RuneGuide),
            Of(Saved::RuneInCardGuide),
            Of(Saved::RuneSlotGuide),
            Of(Saved::BattleHeroGuide),
            Of(Saved::HeroBuyOneGuide),
            Of(Saved::HeroOpenListGuide),
            Of(Saved::HeroOpenEquipGuide),
            Of(Saved::HeroEquipGuide),
            Of(Saved::HeroUpgradeGuide),
            Of(Saved::QuestGuide),
            Of(Saved::MailFirstLoginSend),
            Of(Saved::BattleFoodFirstFreeGuide)};
}

std::vector<CloudEntry> CloudEntries::LaterStates()
{
    // Bell is the one row here whose value goes to the store; the others go straight to the
    // settings, as in GuideStates.
    return {
        Of(Saved::AccountPopFormFirstOpen), Of(Saved::AccountPopLastTime), Of(Saved::AccountPopBattleCount),
        Of(Saved::SkillEquipGroup),         Of(Saved::SelectedSkillGroup), Of(Saved::SeasonMonthIndex),
        Of(Saved::CampaignMerryBuy),        Of(Saved::StoryDialog1Guide),  Of(Saved::StoryDialog2Guide),
        Of(Saved::StoryDialog3Guide),       Of(Saved::StoryDialog4Guide),  Of(Saved::StoryDialog5Guide),
        Of(Saved::StoryDialog6Guide),       Of(Saved::FirstBattleGuide),   Of(Saved::Bell, &Store::RestoreBell),
        Of(Saved::ActivityGuide),
    };
}

} // namespace Corvane
