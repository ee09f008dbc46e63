/*
 * Lists the keys under which a player's state is saved, with the type of each value and, where it
 * is not zero or empty, the value that stands in when nothing is stored. Load and Save calls name
 * these constants instead of spelling keys, and entries ending in "Of" are completed with an id at
 * the call. The keys are the format of existing saves, so odd spellings in them have to stay.
 * Staying, at the end, names the keys kept out of the cloud copy; a new entry travels with the
 * copy unless it is added there.
 */
#pragma once

#include "state/PlayerRecords.h"
#include "state/SavedEntry.h"

// What is saved of a player, by concern; what only one feature needs to know stands there, as a SavedValue. An entry
// that ends in "…Of" is one of many: its key goes on with an id.
namespace Corvane::Saved
{

// --- progress -------------------------------------------------------------------------------------------------------

inline constexpr SavedEntry<int> PlayerChapter{"Setting.PlayerChapter", 1};
// The 1 repeats the first value of PlayerState::playerBuilding. Change both together, or a new
// player differs before and after loading.
inline constexpr SavedEntry<int> PlayerBuilding{"Setting.PlayerBuilding", 1};
inline constexpr SavedEntry<bool> Player2Enabled{"Setting.Player2Enabled"};
inline constexpr SavedEntry<bool> Player3Enabled{"Setting.Player3Enabled"};
inline constexpr SavedEntry<int> EnemyChapter{"Setting.EnemyChapter", 1};
inline constexpr SavedEntry<int> EnemyBuilding{"Setting.EnemyBuilding", 1};
inline constexpr SavedEntry<int> LastPassed{"Setting.LastPassed"};
inline constexpr SavedEntry<int> FoodAmount{"Setting.FoodAmount"};
inline constexpr SavedEntry<int> HealthAmount{"Setting.HealthAmount"};

inline constexpr SavedEntry<int> BattleIn{"Setting.BattleIn"};
inline constexpr SavedEntry<int> BattleWin{"Setting.BattleWin"};
inline constexpr SavedEntry<int> BattleFail{"Setting.BattleFail"};
// For stage 10200 the key is "Setting.EnemyBattleIn10200", and after three battles the value is
// 10203. Whoever reads or restores it must work with that sum and not with the bare 3.
inline constexpr SavedEntry<int> EnemyBattleInOf{"Setting.EnemyBattleIn"}; // a stage's number plus its battles
inline constexpr SavedEntry<int> EnemyBattleFailOf{"Setting.EnemyBattleFail"};
inline constexpr SavedEntry<int> DailTaskTimes{"Setting.DailTaskTimes"};

// The third number is a ceiling of its own for this entry. It leaves room in an int, which ends at
// 2,147,483,647: even two full amounts added together still fit.
inline constexpr SavedEntry<int> Exp{"Setting.Exp", 0, 1'000'000'000}; // the last levels ask for more than all else
inline constexpr SavedEntry<int> KingLev{"Setting.KingLev"};
inline constexpr SavedEntry<int> KingLevAwarded{"Setting.KingLevAwarded"};

// --- wallet ---------------------------------------------------------------------------------------------------------

inline constexpr SavedEntry<double> Coins{"Setting.Coins"};
// A new player's gift, written a second time as the first value of PlayerState::diamonds; the two
// have to agree.
inline constexpr SavedEntry<int64_t> Diamonds{"Setting.Diamonds", 1000};
// The key lacks an "e", unlike that of RedBottles. Correcting it would look under another key, and
// bottles already saved would read as 0.
inline constexpr SavedEntry<int64_t> Bottles{"Setting.Bottls"};
inline constexpr SavedEntry<int64_t> YellowBottles{"Setting.YellowBottls"};
inline constexpr SavedEntry<int64_t> RedBottles{"Setting.RedBottles"};
inline constexpr SavedEntry<int64_t> DovelBottles{"Setting.DovelBottles"};
inline constexpr SavedEntry<int64_t> Trophy{"Setting.Trophy"};
// A new week has a key of its own and so begins at 0 without the old amount being cleared.
inline constexpr SavedEntry<int64_t> RankingTrophyOf{"Setting.RankingTrophy"}; // a week
inline constexpr SavedEntry<int64_t> Bell{"Setting.Bell"};

// --- earned in the battle that goes on, or that has just ended ------------------------------------------------------

inline constexpr SavedEntry<double> BattleCoins{"Setting.BattleCoins"};
// Like its neighbours up to BattleEqBox, this is named in Staying, because an amount still to be
// credited must not be paid on two devices. A new kind of battle earning belongs in that list as
// well.
inline constexpr SavedEntry<int64_t> BattleDiamonds{"Setting.BattleDiamonds"};
inline constexpr SavedEntry<int64_t> BattleRedBottles{"Setting.BattleRedBottles"};
inline constexpr SavedEntry<int> BattleExp{"Setting.BattleExp"};
inline constexpr SavedEntry<int> BattleDovels{"Setting.Battledovels"};
inline constexpr SavedEntry<int> BattleTrophy{"Setting.BattleTrophy"};
inline constexpr SavedEntry<int> BattleBell{"Setting.BattleBell"};
// The prefix differs from the others of this group, but it carries no meaning for the code:
// Staying names the entry through its key, whatever that is.
inline constexpr SavedEntry<int> BattleEqBox{"BossRush.BattleEqBox"};

// --- rush modes -----------------------------------------------------------------------------------------------------

struct RushEntries
{
    // Filled by position, and all four have the same type, so a row with two of them swapped would
    // still compile. Keep the order when adding a dungeon.
    SavedEntry<int> level, levelCur, keys, video;
};
// The place in the array is the number of the kind: RushKind::Boss is 2 and finds the "BossRush"
// row. A further kind needs its row in the same place, and PlayerState::rushLadders, which holds
// three, has to grow with it. Rome and Boss begin with two keys and two films, Zombie with none.
inline constexpr RushEntries RushLadders[] = { // by RushKind
    {{"ZombieRush.Level", 1}, {"ZombieRush.LevelCur", 1}, {"ZombieRush.Kyes", 0}, {"ZombieRush.Video", 0}},
    {{"RomeRush.Level", 1}, {"RomeRush.LevelCur", 1}, {"RomeRush.Kyes", 2}, {"RomeRush.Video", 2}},
    {{"BossRush.Level", 1}, {"BossRush.LevelCur", 1}, {"BossRush.Kyes", 2}, {"BossRush.Video", 2}}};

// --- shop, videos, speed --------------------------------------------------------------------------------------------

inline constexpr SavedEntry<int> BattleCoinMultiply2{"Shop.BattleCoinMultiply2"};
inline constexpr SavedEntry<int> BattleCoinMultiply3{"Shop.BattleCoinMultiply3"};
inline constexpr SavedEntry<int> PassVip{"Shop.PassVip"};
// With nothing stored this gives 3, while PlayerState::shopVideoTimes holds 0 until it is loaded.
inline constexpr SavedEntry<int> ShopVideoTimes{"Shop.VideoTimes", 3};
inline constexpr SavedEntry<int> FoodVideoTimes{"Video.FoodVideoTimes"};
inline constexpr SavedEntry<int> BattleFoodFirstFreeClaimed{"Video.BattleFoodFirstFreeClaimed"};
// Starts at 1, as PlayerState::gameSpeed does; the usual 0 would be no speed at all.
inline constexpr SavedEntry<float> GameSpeed{"Base.GameSpeed", 1};
// A bare key and not an entry, so neither type nor first value comes with it: whoever uses it
// handles the text, and its absence, himself.
inline constexpr const char* DoubleCoins = "NewUser.DoubleCoins"; // when the hour began, "yyyy-MM-dd HH:mm:ss"

// --- battle skills --------------------------------------------------------------------------------------------------

inline constexpr SavedEntry<int> SelectedSkillGroup{"selectedSkillGroup"};
// 0 is a real group, "g0", so −1 has to stand for a mode without a choice of its own. The id is
// the number of the EnterPos: IsBossRush is 5 and gives "modeSkillGroup_5". New values therefore
// go at the end of that enum, or saved choices would move to other modes.
inline constexpr SavedEntry<int> ModeSkillGroupOf{"modeSkillGroup_", -1};    // an EnterPos
// One map holds all nine places, so changing a single slot means writing the whole map again.
// "g1_2" is the third slot of the second group.
inline constexpr SavedRecord<SkillSlots> SkillEquipGroup{"skillEquipGroup"}; // "g0_0" to "g2_2": group and slot
inline constexpr SavedRecord<SkillSlots> SkillEquip{"skillEquip"}; // "0" to "2", from before there were groups

// --- one-time steps of the tutorial: 1 once they are done ------------------------------------------------------------

inline constexpr SavedEntry<int> PlayerBtnGuide{"Setting.PlayerBtn_1"};
// Each step has a key of its own, so steps can be done in any order and a new one leaves the
// others alone. With nothing stored a step reads 0 and is still to come. The marks travel with the
// cloud copy, so a player who moves to another device is not taught again.
inline constexpr SavedEntry<int> BattleFoodFirstFreeGuide{"Setting.BattleFoodFirstFreeGuide"};
inline constexpr SavedEntry<int> UpgradleGuide{"Setting.Upgradle"};
inline constexpr SavedEntry<int> UpgradleFoodGuide{"Setting.UpgradleFood"};
// Constant and key go by different names here. The key is what saves contain; the constant can be
// renamed freely.
inline constexpr SavedEntry<int> EvolutionGuide{"Setting.UpgradleChapter"};
inline constexpr SavedEntry<int> DailyTaskAwardGuide{"Setting.DailyTaskAward"};
inline constexpr SavedEntry<int> CardGuide{"Setting.Card"};
inline constexpr SavedEntry<int> CardTenGuide{"Setting.CardTen"};
inline constexpr SavedEntry<int> SignGuide{"Setting.SignIn"};
inline constexpr SavedEntry<int> WheelSpinGuide{"Setting.WheelSpin"};
inline constexpr SavedEntry<int> QuestGuide{"Setting.Quest"};
inline constexpr SavedEntry<int> FundGuide{"Setting.Fund"};
inline constexpr SavedEntry<int> SeasonGuide{"Setting.Season"};
inline constexpr SavedEntry<int> DoubleCoinGuide{"Setting.DoubleCoin"};
inline constexpr SavedEntry<int> RuneGuide{"Setting.Rune"};
inline constexpr SavedEntry<int> RuneInCardGuide{"Setting.RuneInCard"};
inline constexpr SavedEntry<int> RuneSlotGuide{"Setting.RuneSlot"};
inline constexpr SavedEntry<int> HeroGuide{"Setting.Hero"};
inline constexpr SavedEntry<int> HeroEquipmentGuide{"Setting.HeroEquipment"};
inline constexpr SavedEntry<int> HeroEquipmentSlotGuide{"Setting.HeroEquipmentSlot"};
inline constexpr SavedEntry<int> HeroEquipmentListGuide{"Setting.HeroEquipmentList"};
inline constexpr SavedEntry<int> HeroEquipmentEquipGuide{"Setting.HeroEquipmentEquip"};
inline constexpr SavedEntry<int> HeroBuyOneGuide{"Setting.HeroBuyOne"};
inline constexpr SavedEntry<int> HeroOpenListGuide{"Setting.HeroOpenList"};
inline constexpr SavedEntry<int> HeroOpenEquipGuide{"Setting.HeroOpenEquip"};
inline constexpr SavedEntry<int> HeroEquipGuide{"Setting.HeroEquip"};
inline constexpr SavedEntry<int> HeroUpgradeGuide{"Setting.HeroUpgrade"};
inline constexpr SavedEntry<int> FirstBattleGuide{"Setting.FirstBattle"};
inline constexpr SavedEntry<int> SkillGuide{"Setting.Skill"};
inline constexpr SavedEntry<int> SkillTenGuide{"Setting.SkillTen"};
inline constexpr SavedEntry<int> ActivityGuide{"Setting.ActivityTab"};
inline constexpr SavedEntry<int> BattleHeroGuide{"Setting.BattleHero"};
inline constexpr SavedEntry<int> BuyCoinGuide{"Setting.BuyCoin"};
inline constexpr SavedEntry<int> BuyCardGuide{"Setting.BuyCard"};
inline constexpr SavedEntry<int> ChristmasActGuide{"Setting.ChristmasAct"};
inline constexpr SavedEntry<int> SunGuide{"Setting.Sun"};
// The dialogs are marked one by one, so having seen a later one says nothing about those before
// it.
inline constexpr SavedEntry<int> StoryDialog1Guide{"Setting.StoryDialog1"};
inline constexpr SavedEntry<int> StoryDialog2Guide{"Setting.StoryDialog2"};
inline constexpr SavedEntry<int> StoryDialog3Guide{"Setting.StoryDialog3"};
inline constexpr SavedEntry<int> StoryDialog4Guide{"Setting.StoryDialog4"};
inline constexpr SavedEntry<int> StoryDialog5Guide{"Setting.StoryDialog5"};
inline constexpr SavedEntry<int> StoryDialog6Guide{"Setting.StoryDialog6"};
inline constexpr SavedEntry<int> SkipTimelineGuide{"Setting.SkipTimeline"};

// --- collections ----------------------------------------------------------------------------------------------------

inline constexpr SavedEntry<int> CardTotalBuyCount{"cardTotalBuyCount"};
// Completed with an id, so there is one number for each card, next to the single total in
// CardTotalBuyCount.
inline constexpr SavedEntry<int> CardBuyCountOf{"cardBuyCount"};
inline constexpr SavedEntry<int> CardUsedCountOf{"cardUsedCount"};
inline constexpr SavedEntry<int> SkillBuyCountOf{"skillBuyCount"};
inline constexpr SavedEntry<int> SkillUsedCountOf{"skillUsedCount"};
inline constexpr SavedEntry<int> SkillAscendOf{"skillAscend"};
inline constexpr SavedEntry<int> RuneLevelOf{"runeLevelKey"};

// One record for each hero: text that can not be parsed gives an empty record for that hero, and
// the rest are untouched. In an entry that holds a whole list, such as DailyTasks, the same damage
// empties the list.
inline constexpr SavedRecord<HeroDO> HeroInfoOf{"heroInfoKey"};
inline constexpr SavedRecord<HeroEquipmentDO> HeroEquipmentOf{"heroEquipmentKey"};
inline constexpr SavedEntry<int> RarePityCounter{"rarePityCounter"}; // draws since the last one of that quality
inline constexpr SavedEntry<int> EpicPityCounter{"epicPityCounter"};
inline constexpr SavedEntry<int> LegendaryPityCounter{"legendaryPityCounter"};
// The second and third slots have a mark; there is none for the first.
inline constexpr SavedEntry<bool> HeroSlot2Buy{"HeroSlot2Buy"};
inline constexpr SavedEntry<bool> HeroSlot3Buy{"HeroSlot3Buy"};

// --- every day ------------------------------------------------------------------------------------------------------

inline constexpr SavedRecord<std::vector<DailyTask>> DailyTasks{"dailyTask"};
// Saved apart from the tasks, so the two are separate writes: a new list without the new date
// would still look like the old day's.
inline constexpr SavedRecord<std::string> DailyTaskRefreshTime{"dailyTaskRefreshTimeKey"}; // "yyyy-MM-dd"
inline constexpr SavedRecord<DailyBonusDays> DailyBonus7Days{"dailyBouns7DaysSign"};
inline constexpr SavedRecord<DailyBonusDays> DailyBonus30Days{"dailyBouns30DaysSign"};
inline constexpr SavedRecord<WheelSpinTodayRecord> WheelSpinToday{"wheelSpinTodayRecord"};

struct QuestEntries
{
    // Quests and chests share one record type, so the compiler does not notice when their keys are
    // swapped in the rows below.
    SavedRecord<std::vector<QuestDO>> quests, boxes;
    SavedRecord<std::string> refreshDate;
};
inline constexpr QuestEntries DailyQuests{{"questDailyKey"}, {"questDailyBoxKey"}, {"questDailyRefreshDateKey"}};
// Has three keys of its own, so a daily refresh leaves the week's quests, chests and date as they
// are.
inline constexpr QuestEntries WeeklyQuests{{"questWeeklyKey"}, {"questWeeklyBoxKey"}, {"questWeeklyRefreshDateKey"}};

// --- seasons and rankings -------------------------------------------------------------------------------------------

inline constexpr SavedRecord<std::string> SeasonStartTime{"seasonStartTimeKey"}; // "yyyy-MM-dd HH:mm"
// Nobody has confirmed the time since then.
inline constexpr SavedEntry<bool> SeasonStartUnconfirmed{"seasonStartUnconfirmedKey"};
inline constexpr SavedEntry<int> SeasonMonthIndex{"seasonMonthIndexKey"};
// The key holds a level but no season. What was claimed last season therefore still shows at the
// same level until it is reset, level by level.
inline constexpr SavedRecord<SeasonRewardBO> SeasonRewardOf{"seasonBOKey"};
// The id is the quest's indexId, the member under which SaveSeasonQuestBO files it.
inline constexpr SavedRecord<SeasonQuestBO> SeasonQuestOf{"seasonQuestBOKey"};
// The whole map is one text: to change one cycle, load the map, replace that cycle's entry and
// save everything, or the other cycles are lost.
inline constexpr SavedRecord<std::map<std::string, SeasonInfoBO>> SeasonInfo{"seasonInfoKey"}; // by cycle
inline constexpr SavedRecord<RankingRewardDO> RankingsReward{"rankingsRewardKey"};

// --- offers ---------------------------------------------------------------------------------------------------------

inline constexpr SavedRecord<FundBO> FundOf{"fundBOKey"};
inline constexpr SavedRecord<BuildingPackBoxDO> BuildingPackBoxOf{"buildingPackItemGetKey"};
// A list under one key, and not a key for each offer, so an offer that is missing from it simply
// has no record yet.
inline constexpr SavedRecord<std::vector<PayMoreItemDO>> PayMoreItems{"payMoreItemKey"};
inline constexpr SavedEntry<int> AdsCard{"adsCardKey"};

// --- identity, account, mail ----------------------------------------------------------------------------------------

inline constexpr SavedRecord<std::string> FirebaseUserId{"firebaseUserIdKey"};
inline constexpr SavedRecord<std::string> SyncDataTime{"syncDataTimeKey"}; // "yyyy-MM-dd HH:mm"
// Reads false until it is set, so a copy counts as incomplete while nobody has said otherwise. It
// is in Staying because it describes the copy as this device left it.
inline constexpr SavedEntry<bool> CopyIsComplete{"copyIsCompleteKey"};     // the one in the cloud lacks nothing
inline constexpr SavedEntry<bool> CopyLacksNoDeed{"copyLacksNoDeedKey"};   // only what has changed by the clock
// Must not go into Staying: another device can learn who went on from the copy only if the name
// travels inside it.
inline constexpr SavedRecord<std::string> CopyLine{"copyLineKey"}; // the name of whoever has last gone on from the copy
// Travels with the copy as well, so a device that takes the copy over also takes over this id.
inline constexpr SavedRecord<std::string> RUuid{"rUuidKey"};
inline constexpr SavedRecord<std::string> PlayerName{"PlayerNameKey"};
inline constexpr SavedRecord<std::string> PlayerNameModifiedTime{"PlayerNameModifiedTimeKey"};
inline constexpr SavedRecord<std::string> LoginAccount{"loginAccountKey"};
// Not in Staying, so a reward claimed on one device counts as claimed wherever the copy is taken
// over. The same holds for the codes in GiftRedemption.
inline constexpr SavedEntry<bool> LoginRewardClaimed{"loginRewardClaimedKey"};
inline constexpr SavedRecord<std::vector<std::string>> GiftRedemption{"giftRedemptionKey"};
inline constexpr SavedEntry<bool> AccountPopFormFirstOpen{"accountPopFormFirstOpenKey"};
// Kept as text with a trailing Z for UTC, whereas GetAccountPopLastTime answers with a number, 0
// when there is no time.
inline constexpr SavedRecord<std::string> AccountPopLastTime{"accountPopLastTimeKey"}; // "yyyy-MM-ddTHH:mm:ss.fffffffZ"
inline constexpr SavedEntry<int> AccountPopBattleCount{"accountPopBattleCountKey"};
inline constexpr SavedRecord<std::vector<MailData>> MailList{"MailListKey"};
// An int used as a mark: IsMailFirstLoginSend compares it with 1, so another value counts as not
// sent.
inline constexpr SavedEntry<int> MailFirstLoginSend{"mailFirstLoginSendKey"};
// Concerns this device and not the player, so Staying lists it.
inline constexpr SavedRecord<std::string> NetworkNotice{"networkNoticeKey"};

// --- what stays here ------------------------------------------------------------------------------------------------

// All else that is saved, in whichever room, goes to the player's copy in the cloud by itself, and comes back from it.
inline constexpr const char* Staying[] = {
    // What was earned and is credited in a moment, by a battle or the wheel: it would be paid on both devices.
    BattleCoins.key, BattleDiamonds.key, BattleRedBottles.key, BattleExp.key, BattleDovels.key, BattleTrophy.key,
    BattleBell.key, BattleEqBox.key, "wheelSpinOwedSegment",
    // Who is signed in, and how far his copy is.
    FirebaseUserId.key, LoginAccount.key, SyncDataTime.key, CopyIsComplete.key, CopyLacksNoDeed.key,
    // How this device sounds, what it speaks, and when it was last offline.
    "Setting.MusicMuted", "Setting.MusicVolume", "Setting.SoundMuted", "Setting.SoundVolume", "Setting.UISoundMuted",
    "Setting.UISoundVolume", "Setting.Language", NetworkNotice.key};

} // namespace Corvane::Saved
