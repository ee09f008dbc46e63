/*
 * Brings a running game into a crowded state through its own managers, without playing there.
 * Begin sets what the player holds, and TakeEverything claims rewards and records the day's visits
 * on top of it, for which the game must already show its main screen. Nothing is kept in the
 * class: the results lie in the managers' own state, in the store behind CurrencyManager and in
 * the settings, and are to be read from there.
 */
#pragma once

#include "core/GameEntry.h"
#include "daily/idle/IdleManager.h"
#include "daily/quests/QuestManager.h"
#include "daily/signin/DailyBonusManager.h"
#include "daily/tasks/DailyTaskManager.h"
#include "daily/wheel/WheelSpinManager.h"
#include "datatables/EventTables.h"
#include "driver/Given.h"
#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "engine/base/EnumNames.h"
#include "events/holiday/ActivityManager.h"
#include "events/seasons/SeasonRewardManager.h"
#include "rewards/MedalManager.h"
#include "rewards/RewardEffectManager.h"
#include "shop/exchange/ShopMonthCard.h"
#include "shop/fund/FundManager.h"
#include "shop/medals/PayMoreManager.h"
#include "shop/packs/BuildingPackManager.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

// Owns something of everything, and has taken all that a day offers.
class RichPlayer
{
public:
    static void Begin(Driver& game)
    {
        const Given given(game);
        given.Stage(2, 5);
        given.Camp(2, 5);
        for (const int card : {101, 102, 103, 201})
            given.Card(card, 20);
        given.Skill(1, 8);
        given.SkillSlot(0, 1);
        given.Hero(1, 4, 1);
        given.Rune(1, 2);
        given.Trophies(40);
        given.RedBottles(500);
        given.Bottles(900);
        CurrencyManager& store = CurrencyManager::Instance();
        // The 300 battles begun are the 200 won and the 100 lost, so the three counts agree.
        store.AddBattleIn(300);
        store.AddBattleWin(200);
        store.AddBattleFail(100);
        store.AddCoins(5e6, false);
        store.AddDiamonds(90000, false);
        store.AddYellowBottles(300, false);
        store.AddDovelBottles(800);
        store.AddKingLev(30);
        store.AddAdsCard(50);
        store.RestoreBell(5000);
        store.SetPlayerEnabled(2, true);
        store.SetPlayerEnabled(3, true);
        store.AddSkillEquip({{"0", 1}, {"1", 0}, {"2", 0}});
        store.SaveHeroSlot2Buy(true);
        store.AddHeroEquipment({.id = 101, .rarity = 1, .buyCount = 3, .remainBuyCount = 2});
    }

    // On the main screen, with a trusted clock.
    static void TakeEverything(Driver& game)
    {
        CurrencyManager& store = CurrencyManager::Instance();
        // The season rewards below need an object of the scene to come from. The result of Find is
        // used unchecked, so the button must be there.
        engine::SceneObject& from = *game.Find("StartBtn");
        const std::string today = engine::Dates::Format(engine::Clock::LocalNow(), engine::Dates::Day);

        for (const bool isWeekly : {false, true}) {
            // The list is asked for anew in each round, since a claim can bring up the quest that
            // follows. Thirty rounds climb a chain of up to thirty.
            for (int round = 0; round < 30; ++round)
                for (const QuestInfo& quest : QuestManager::GetNextQuests(isWeekly)) {
                    QuestManager::ProcessQuest(*engine::EnumNames::Find<QuestType>(quest.Type), 100000, false);
                    if (QuestManager::CanBeClaimed(quest.Id))
                        QuestManager::Claim(quest.Id, isWeekly);
                }
            for (int chest = 1; chest <= 5; ++chest)
                store.addOrUpdateQuestDailyBox(chest, isWeekly);
        }
        IdleManager::Start();
        IdleManager::RefreshAdsDate();
        IdleManager::Sweep();
        IdleManager::Claim();
        ShopMonthCard::Record = {"month", today, 1, 1, today};
        // Set by hand in place of a purchase, and before the loop that takes the paid rewards.
        FundManager::IsActivated = true;
        for (const FundManager::Milestone& milestone : FundManager::fundIndex) {
            FundManager::GetFreeReward(milestone, 10);
            FundManager::GetPayReward(milestone, 10);
        }
        // Both ends count, so thirteen levels are taken.
        for (int level = 0; level <= 12; ++level)
            SeasonRewardManager::GetFreeReward(level, from);
        // The large count goes in first, the packs are worked out from it, and only then is one
        // marked as opened.
        BuildingPackManager::ProcessCount(100000);
        BuildingPackManager::CaculateProcessCount();
        BuildingPackManager::SaveOpened(1); // the other two wait
        WheelSpinManager::FreeSpin();
        WheelSpinManager::GetAward();
        DailyBonusManager::SignThe7Days(1);
        ActivityManager::StartBattle(false);
        // Takes the first gift box of the table, which must therefore have at least one.
        ActivityManager::PurchaseGiftBox(*ActivityManager::Find<DRActivityGiftBoxConfig>().front());
        MedalManager::ObtainMedal(11, 1);
        PayMoreManager::Medals += 250;
        store.addOrUpdatePayMoreItems(1);
        store.SaveGiftRedemptionCode("ABC123");
        store.SaveGoldCupReward({today, ""});
        store.SavePlayerName("Ada");
        store.SaveShopVideoTimes(1);
        // Both settings hold the day and not a mere yes, so they no longer match once the date has
        // changed.
        GameEntry::Setting->SetString("Setting.StarterPackTodayOpen", today);
        GameEntry::Setting->SetString("Setting.BuyCoinTodayOpen", today);
        store.SaveBattleCoinMultiply3(3);
    }
};

} // namespace Corvane
