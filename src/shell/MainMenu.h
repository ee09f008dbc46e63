#pragma once

#include "core/screens/UIFormId.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "shell/guides/GuideStep.h"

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

    // The next quest stands beside their entry, and pays there when it is done.
    void RefreshQuestInfo();
    void GetQuestReward();

    void Describe(engine::Fields& f) override;
    void OnStarted() override;

private:
    void HandleReturnMain();
    static void Welcome();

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
    static bool CheckNetworkAndOpenUI(UIFormId form);

    // The offers, see MainMenu.Offers.cpp.
    void DescribeOffers(engine::Fields& f);
    void FollowOffers();
    void RefreshOffers();
    void refreshFundIcon();
    void refreshDoubleCoinsInfo();
    void refreshStarterPack();
    void RefreshPayMoreInfo();

    // What opens by itself, see MainMenu.Greetings.cpp.
    static const std::array<void (MainMenu::*)(), 8> Greetings;
    engine::Routine GreetPlayer();
    void ShowFund();
    void OfferDoubleCoins();
    void ShowStarterPack();
    void OfferTripleCoins();
    void OfferCards();
    void AskForStars();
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

    engine::Ref<engine::SceneObject> foud, doubleCoins, starterPack, buildingPack, payMoreButton, payMoreRedPoint;
    engine::Ref<engine::Text> doubleCoinsText;
    engine::RoutineHandle m_GoldenHour, m_Greeting;

    GuideStep m_Guide;
    engine::RoutineHandle m_Guiding;
};

} // namespace Corvane
