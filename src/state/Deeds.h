#pragma once

#include "engine/base/Event.h"

namespace Corvane
{

// All that a player does and somebody counts. Who counts what stands in a table beside each listener: quests
// (QuestManager), the day's tasks (DailyTaskManager), the boxes of a stage (BuildingPackManager) and the season's
// quests (SeasonQuestManager). What he earns is told by CurrencyManager::OnEarned.
enum class Deed
{
    // in any battle
    EnemyBeaten, // of the campaign
    WaveOutlived,
    HouseBeaten,
    CoinsCollected,
    FoodProduced,
    FirstSoldierSent,
    SecondSoldierSent,
    ThirdSoldierSent,
    SoldierSent, // any of them
    HeroSent,
    SkillUsed,

    // at its end
    CampaignWon, // while the stage that was fought is still the viewed one
    CampaignLost,
    DungeonWon,

    // what he collects
    CardsDrawn,
    CardRaised,
    SkillsDrawn,
    SkillRaised,
    HeroGainWon, // a copy of a hero, equipment or yellow bottles

    // his camp
    SoldierUnlocked,
    HouseReached,
    AgeReached,

    // between battles
    DayVisited,
    TaskClaimed,
    EarningsHurried,
    WheelSpun,
    FilmSeen,       // any
    BattleFilmSeen, // for food, a boost or coins of a battle
    ShopFilmSeen,
    OfferTaken,
};

class Deeds
{
public:
    static inline engine::Event<Deed, double> OnDone; // how much or how many

    static void Tell(Deed deed, double amount = 1) { OnDone.Raise(deed, amount); }

    // Calls `count` with what `table` says that a deed counts as: {{Deed::WheelSpun, QuestType::wheel}, …}. A deed may
    // count as several things.
    template <class Table, class Count>
    [[nodiscard]] static engine::Subscription CountBy(const Table& table, Count count)
    {
        return OnDone.Subscribe([&table, count](Deed deed, double amount) {
            for (const auto& [counted, type] : table)
                if (counted == deed)
                    count(type, amount);
        });
    }
};

} // namespace Corvane
