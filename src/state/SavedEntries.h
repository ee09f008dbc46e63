#pragma once

#include <map>

#include "state/SavedEntry.h"

// All that is saved of a player, by concern. An entry that ends in "…Of" is one of many: its key goes on with an id.
namespace Corvane::Saved
{

// --- progress -------------------------------------------------------------------------------------------------------

inline constexpr SavedEntry<int> PlayerChapter{"Setting.PlayerChapter", 1};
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
inline constexpr SavedEntry<int> EnemyBattleInOf{"Setting.EnemyBattleIn"};     // a stage's number plus its battles
inline constexpr SavedEntry<int> EnemyBattleFailOf{"Setting.EnemyBattleFail"};
inline constexpr SavedEntry<int> DailTaskTimes{"Setting.DailTaskTimes", 0, Local};

inline constexpr SavedEntry<int> Exp{"Setting.Exp"};
inline constexpr SavedEntry<int> KingLev{"Setting.KingLev"};
inline constexpr SavedEntry<int> KingLevAwarded{"Setting.KingLevAwarded"};

// --- wallet ---------------------------------------------------------------------------------------------------------

inline constexpr SavedEntry<double> Coins{"Setting.Coins"};
inline constexpr SavedEntry<int64_t> Diamonds{"Setting.Diamonds", 1000, Local}; // AddDiamonds pushes them itself
inline constexpr SavedEntry<int64_t> Bottles{"Setting.Bottls"};
inline constexpr SavedEntry<int64_t> YellowBottles{"Setting.YellowBottls"};
inline constexpr SavedEntry<int64_t> RedBottles{"Setting.RedBottles"};
inline constexpr SavedEntry<int64_t> DovelBottles{"Setting.DovelBottles"};
inline constexpr SavedEntry<int64_t> Trophy{"Setting.Trophy"};
inline constexpr SavedEntry<int64_t> RankingTrophyOf{"Setting.RankingTrophy"}; // a week
inline constexpr SavedEntry<int64_t> Bell{"Setting.Bell"};

// --- earned in the battle that goes on, or that has just ended ------------------------------------------------------

inline constexpr SavedEntry<double> BattleCoins{"Setting.BattleCoins", 0, Local};
inline constexpr SavedEntry<int64_t> BattleDiamonds{"Setting.BattleDiamonds", 0, Local};
inline constexpr SavedEntry<int64_t> BattleRedBottles{"Setting.BattleRedBottles"};
inline constexpr SavedEntry<int> BattleExp{"Setting.BattleExp", 0, Local};
inline constexpr SavedEntry<int> BattleDovels{"Setting.Battledovels", 0, Local};
inline constexpr SavedEntry<int> BattleTrophy{"Setting.BattleTrophy", 0, Local};
inline constexpr SavedEntry<int> BattleBell{"Setting.BattleBell", 0, Local};
inline constexpr SavedEntry<int> BattleEqBox{"BossRush.BattleEqBox", 0, Local};

// --- rush modes -----------------------------------------------------------------------------------------------------

struct RushEntries
{
    SavedEntry<int> level, levelCur, keys, video;
};
inline constexpr RushEntries ZombieRush{
    {"ZombieRush.Level", 1}, {"ZombieRush.LevelCur", 1}, {"ZombieRush.Kyes", 0}, {"ZombieRush.Video", 0}};
inline constexpr RushEntries RomeRush{
    {"RomeRush.Level", 1}, {"RomeRush.LevelCur", 1}, {"RomeRush.Kyes", 2}, {"RomeRush.Video", 2}};
inline constexpr RushEntries BossRush{
    {"BossRush.Level", 1}, {"BossRush.LevelCur", 1}, {"BossRush.Kyes", 2}, {"BossRush.Video", 2}};

// --- shop, videos, speed --------------------------------------------------------------------------------------------

inline constexpr SavedEntry<int> BattleCoinMultiply2{"Shop.BattleCoinMultiply2"};
inline constexpr SavedEntry<int> BattleCoinMultiply3{"Shop.BattleCoinMultiply3"};
inline constexpr SavedEntry<int> PassVip{"Shop.PassVip"};
inline constexpr SavedEntry<int> ShopVideoTimes{"Shop.VideoTimes", 3};
inline constexpr SavedEntry<int> FoodVideoTimes{"Video.FoodVideoTimes"};
inline constexpr SavedEntry<int> BattleFoodFirstFreeClaimed{"Video.BattleFoodFirstFreeClaimed"};
inline constexpr SavedEntry<float> GameSpeed{"Base.GameSpeed", 1};
inline constexpr const char* DoubleCoins = "NewUser.DoubleCoins"; // when the hour began, "yyyy-MM-dd HH:mm:ss"

// --- battle skills --------------------------------------------------------------------------------------------------

inline constexpr SavedEntry<int> SelectedSkillGroup{"selectedSkillGroup"};
inline constexpr SavedEntry<int> ModeSkillGroupOf{"modeSkillGroup_", -1}; // an EnterPos

// --- one-time steps of the tutorial: 1 once they are done ------------------------------------------------------------

inline constexpr SavedEntry<int> PlayerBtnGuide{"Setting.PlayerBtn_1"};
inline constexpr SavedEntry<int> BattleFoodFirstFreeGuide{"Setting.BattleFoodFirstFreeGuide"};
inline constexpr SavedEntry<int> UpgradleGuide{"Setting.Upgradle"};
inline constexpr SavedEntry<int> UpgradleFoodGuide{"Setting.UpgradleFood"};
inline constexpr SavedEntry<int> EvolutionGuide{"Setting.UpgradleChapter"};
inline constexpr SavedEntry<int> DailyTaskAwardGuide{"Setting.DailyTaskAward"};
inline constexpr SavedEntry<int> CardGuide{"Setting.Card"};
inline constexpr SavedEntry<int> CardTenGuide{"Setting.CardTen"};
inline constexpr SavedEntry<int> SignGuide{"Setting.SignIn"};
inline constexpr SavedEntry<int> WheelSpinGuide{"Setting.WheelSpin"};
inline constexpr SavedEntry<int> QuestGuide{"Setting.Quest"};
inline constexpr SavedEntry<int> FundGuide{"Setting.Fund"};
inline constexpr SavedEntry<int> SeasonGuide{"Setting.Season"};
inline constexpr SavedEntry<int> DoubleCoinGuide{"Setting.DoubleCoin", 0, Local};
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
inline constexpr SavedEntry<int> BuyCardGuide{"Setting.BuyCard", 0, Local};
inline constexpr SavedEntry<int> ChristmasActGuide{"Setting.ChristmasAct", 0, Local};
inline constexpr SavedEntry<int> SunGuide{"Setting.Sun"};
inline constexpr SavedEntry<int> StoryDialog1Guide{"Setting.StoryDialog1"};
inline constexpr SavedEntry<int> StoryDialog2Guide{"Setting.StoryDialog2"};
inline constexpr SavedEntry<int> StoryDialog3Guide{"Setting.StoryDialog3"};
inline constexpr SavedEntry<int> StoryDialog4Guide{"Setting.StoryDialog4"};
inline constexpr SavedEntry<int> StoryDialog5Guide{"Setting.StoryDialog5"};
inline constexpr SavedEntry<int> StoryDialog6Guide{"Setting.StoryDialog6"};
inline constexpr SavedEntry<int> SkipTimelineGuide{"Setting.SkipTimeline"};

// --- collections ----------------------------------------------------------------------------------------------------

inline constexpr SavedEntry<int> CardTotalBuyCount{"cardTotalBuyCount"};
inline constexpr SavedEntry<int> CardBuyCountOf{"cardBuyCount"};
inline constexpr SavedEntry<int> CardUsedCountOf{"cardUsedCount"};
inline constexpr SavedEntry<int> SkillBuyCountOf{"skillBuyCount"};
inline constexpr SavedEntry<int> SkillUsedCountOf{"skillUsedCount"};
inline constexpr SavedEntry<int> SkillAscendOf{"skillAscend"};
inline constexpr SavedEntry<int> RuneLevelOf{"runeLevelKey"};

inline constexpr SavedEntry<int> AccountPopBattleCount{"accountPopBattleCountKey"};

} // namespace Corvane::Saved
