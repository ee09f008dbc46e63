#pragma once

#include "core/screens/UIFormId.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "events/rankings/RankingManager.h"
#include "guides/GuideStep.h"

#include <array>

namespace Corvane
{

// All that shows between battles: it goes when one starts, and comes back when the loading screen opens after it. Around its
// edges stand the entries of what waits for the player, each from the moment on when it is open.
class MainMenu : public engine::Component
{
public:
    static constexpr int MapMusic = 10000;

    void Show() { Object().SetActive(true); }
    void Hide() { Object().SetActive(false); }

    // Looks again at what is open, and opens what the player is to see once.
    void DataRefresh();

    void OpenDailyBonus();
    void OpenWheelSpin();
    void OpenQuestForm();
    void OpenIdleForm();
    void OpenMail();
    void OpenFoud();
    void OpenDoubleCoins();
    void OpenStarterPack();
    void OpenPayMore();
    void OpenSeason();
    void OpenChristmas();
    void OpenChristmasOffer();
    void OpenRankings();
    void OpenActivityRankings();

    // The next quest stands beside their entry, and pays there when it is done.
    void RefreshQuestInfo();
    void GetQuestReward();

    void Describe(engine::Fields& f) override;
    void OnStarted() override;

private:
    void HandleReturnMain();
    void Welcome();
    void CountVisit();

    // An entry that waits until the device's clock can be trusted.
    struct DailyEntry
    {
        engine::Ref<engine::Button> button;
        engine::Ref<engine::Text> name;
        engine::Ref<engine::SceneObject> icon, redPoint;

        void Refresh(bool isOpen, const char* label, bool isDue);
    };
    void RefreshIdle();
    void RefreshMail();
    void RefreshWheelSpin();
    void RefreshDailyBonus();
    bool CheckNetworkAndOpenUI(UIFormId form);

    // The offers, see MainMenu.Offers.cpp.
    void DescribeOffers(engine::Fields& f);
    void FollowOffers();
    void RefreshOffers();
    void refreshFundIcon();
    void refreshDoubleCoinsInfo();
    void refreshStarterPack();
    void RefreshPayMoreInfo();

    // The season and the winter feast, see MainMenu.Seasons.cpp.
    void DescribeSeasons(engine::Fields& f);
    void FollowSeasons();
    void RefreshSeasons();
    void RefreshSeason();
    void CheckOldFormOpen();
    void refreshSeasonIconInfo();

    // The leaderboard, the weekly contest and the server's time, see MainMenu.Rankings.cpp.
    void DescribeRankings(engine::Fields& f);
    void FollowRankings();
    void RefreshRankings();
    void ShowRewardTime();
    engine::Routine FollowServer();
    static void AskServer();
    void RefreshDaily();
    void OnRankingsServerDataReady(const RankingManager::Response& response);
    engine::Routine CelebrateRank();

    // What opens by itself, see MainMenu.Greetings.cpp.
    static const std::array<void (MainMenu::*)(), 10> Greetings;
    struct IsFree // the map: no guide, tab or screen lies over it, and all earnings are home
    {
        const engine::SceneObject* start;
        bool operator()() const;
    };
    engine::Routine GreetPlayer();
    void ShowFund();
    void OfferDoubleCoins();
    void ShowStarterPack();
    void ShowSeason();
    void OfferTripleCoins();
    void OfferCards();
    void AskForStars();
    void AskForAccount();
    void Suggest();
    void OpenStarterPackFormToday();

    // The tutorial leads to some of the entries, see MainMenu.Guides.cpp.
    struct Guide;
    static const Guide Guides[];
    void BeginGuiding();
    engine::Routine GuidePlayer();
    void EndGuide(const engine::Button& entry);

    DailyEntry m_DailyBonus, m_WheelSpin;
    engine::Ref<engine::Button> questButton, questQuickButton, idleButton, mailButton;
    engine::Ref<engine::SceneObject> questRedPoint, questQuickObject, questQuickBackground;
    engine::Ref<engine::SceneObject> idleObject, idleFull, idleRedPoint, mailRedPoint;
    engine::Ref<engine::Text> questText;
    int questId = 0; // what the pill shows; 0 for none
    bool m_IsVisitNew = false;

    engine::Ref<engine::SceneObject> foud, doubleCoins, starterPack, buildingPack, payMoreButton, payMoreRedPoint;
    engine::Ref<engine::Text> doubleCoinsText;
    engine::RoutineHandle m_GoldenHour, m_Greeting;

    engine::Ref<engine::Button> season;
    engine::Ref<engine::Text> seasonTime, seasonDovelBottle, seasonNextTime;
    engine::Ref<engine::SceneObject> seasonDovelBottleIcon, christmas, christmasOffer;
    engine::RoutineHandle m_SeasonClock;

    engine::Ref<engine::SceneObject> rangkings, activityRankingsButton;
    engine::Ref<engine::Text> rangkingsText, rangkingsTime;
    engine::RoutineHandle m_Server, m_Celebration;

    GuideStep m_Guide;
    engine::RoutineHandle m_Guiding;
};

} // namespace Corvane
