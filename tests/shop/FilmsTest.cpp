/*
 * Tests how rewarded films are loaded, shown and paid, and how the ad services behind them are
 * started. Script takes the place of both services and keeps the callbacks for loads, consent and
 * initialization, so a test decides when they are answered, if at all. The Films tests go on from
 * an initialization that is simply declared done and let AdsManager or a VideoOffer ask for films.
 * The two tests on MainScreen use the device's own films, and the AdsStart tests go through the
 * start itself, from consent to the first load.
 */
#include "core/GameEntry.h"
#include "core/reports/AdRevenueInfo.h"
#include "core/screens/UIExtension.h"
#include "driver/MainScreen.h"
#include "engine/base/Clock.h"
#include "engine/platform/Store.h"
#include "engine/ui/SecondTap.h"
#include "films/AdsManager.h"
#include "films/VideoOffer.h"
#include "services/AdsService.h"
#include "services/ConsentService.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

using services::AdsService;
using services::ConsentService;
using services::RewardedAd;
using enum AdsManager::RewardType;

// Services that answer when the test wants it.
struct Script : AdsService, ConsentService
{
    // A film without pictures: showing it only keeps the pay callback, and the test then calls
    // reward and the events itself, in the order it wants to try.
    struct Ad : RewardedAd
    {
        explicit Ad(Script& theirs) : script(theirs) { ++script.living; }
        ~Ad() override
        {
            --script.living;
            // An older film may die after a newer one was made; then the pointer has to stay with
            // the newer one.
            if (script.ad == this)
                script.ad = nullptr;
        }
        // The kept callback doubles as the mark that the film was shown, so each film can be shown
        // once.
        bool CanShow() const override { return !reward; }
        void Show(std::function<void(double, const std::string&)> pay) override { reward = std::move(pay); }
        std::string UnitId() const override { return ""; }
        std::string Response() const override { return "scripted"; }

        Script& script;
        std::function<void(double, const std::string&)> reward;
    };

    ~Script() override
    {
        AdsService::Current = ads;
        ConsentService::Current = consent;
    }

    void SetPausesGame(bool) override {}
    void SetTestDevices(const std::vector<std::string>&) override {}
    void Initialize(std::function<void(const std::optional<AdsService::Status>&)> done) override
    {
        // Kept and not called; the size of the list tells the tests how often the game has asked.
        initialized.push_back(std::move(done));
    }
    void Load(const std::string&, std::function<void(std::unique_ptr<RewardedAd>, const std::string&)> done) override
    {
        loads.push_back(std::move(done));
    }
    void OpenInspector(std::function<void(const std::string&)>) override {}

    void Update(const Request&, Done done) override { updated = std::move(done); }
    void ShowFormIfRequired(Done done) override { form = std::move(done); }
    void ShowPrivacyOptions(Done) override {}
    bool CanRequestAds() const override { return mayRequest; }
    std::string Status() const override { return ""; }
    void Reset() override {}

    // Gives a new film to one of the requests, counted from 0 in the order they came; a request
    // that was never made throws. The pointer is noted before the film is handed over, because the
    // receiver may drop it at once, and then its destructor must find itself there to clear it.
    void AnswerLoad(size_t which)
    {
        auto made = std::make_unique<Ad>(*this);
        ad = made.get();
        loads.at(which)(std::move(made), "");
    }

    // These two initializers put the script in the place of the current services and remember the
    // former ones, which the destructor puts back.
    AdsService* const ads = std::exchange(AdsService::Current, this);
    ConsentService* const consent = std::exchange(ConsentService::Current, this);
    std::vector<std::function<void(const std::optional<AdsService::Status>&)>> initialized;
    std::vector<std::function<void(std::unique_ptr<RewardedAd>, const std::string&)>> loads;
    Done updated, form;
    bool mayRequest = false;
    Ad* ad = nullptr; // the latest
    int living = 0;
};

// Script has to be the first base: it is in place before MainScreen is constructed and goes only
// after MainScreen is gone.
class Films : public Script, public MainScreen
{
protected:
    // Skips the start of the services. The first film is asked for here, so loads[0] is there in
    // each test and the counts of loads begin at 1.
    Films()
    {
        Ads().SetAdInit(AdsManager::Init::Done);
        Ads().LoadAd();
        m_Listener = AdsManager::ActRewardedAdsSuc.Subscribe([this](const std::string& name) { paid.push_back(name); });
    }

    static AdsManager& Ads() { return AdsManager::Instance(); }
    Script& Service() { return *this; }

    std::vector<std::string> paid;

private:
    // Declared after the list its callback writes to, so it is destroyed before it.
    engine::Subscription m_Listener;
};

// The second tap comes while the film is on, and neither Renew nor Take may replace that film or
// load another: one film lives, one load was asked for. Reward and closing then pay one time and
// bring the second load.
TEST_F(Films, PayOnceWhateverIsTappedMeanwhile)
{
    Service().AnswerLoad(0);
    EXPECT_TRUE(Ads().AdLoadedStatus());
    VideoOffer offer(ShopRewarded);
    offer.Take();
    offer.Renew();
    offer.Take(); // the second of two quick taps
    // Stops the test here, since the next steps go through the pointer to this film.
    ASSERT_EQ(Service().living, 1) << "the film that is on was taken away";
    EXPECT_EQ(Service().loads.size(), 1u);

    Service().ad->reward(1, "film");
    Service().ad->events.closed();
    game.Frames(2);
    EXPECT_EQ(paid, std::vector<std::string>{"ShopRewarded"});
    EXPECT_EQ(Service().loads.size(), 2u) << "the next one loads";
    EXPECT_EQ(Ads().CurRewardType(), None);
}

// A film that is closed without its reward and one that fails to open both pay nothing, yet each
// makes room for the next: one load from the fixture, a second after the closing, a third after
// the failure.
TEST_F(Films, PayNothingWhenLeftEarlyOrNeverOpened)
{
    Service().AnswerLoad(0);
    Ads().ShowVideoAd(WheelSpin, false);
    Service().ad->events.closed();
    game.Frames(2);
    Service().AnswerLoad(1);
    Ads().ShowVideoAd(WheelSpin, false);
    game.Allow("failed to open");
    Service().ad->events.failedToOpen("no screen");
    game.Frames(2);
    EXPECT_TRUE(paid.empty());
    EXPECT_EQ(Service().loads.size(), 3u);
}

// The fixture's request is still open when the offer is taken, so the first tap makes request 1
// and the second tap none. Request 1 replaces request 0, whose late film is refused. When request
// 1 fails as well, nothing more is asked for until somebody taps again.
TEST_F(Films, SurviveALoadThatFailsOrNeverAnswers)
{
    VideoOffer offer(IdleReward);
    offer.Take(); // nothing is there yet: asks again
    offer.Take(); // but only once
    ASSERT_EQ(Service().loads.size(), 2u);
    Service().AnswerLoad(0);
    EXPECT_FALSE(Ads().AdLoadedStatus()) << "the answer came too late";
    game.Allow("failed to load");
    Service().loads[1](nullptr, "no film");
    game.Wait(1);
    EXPECT_EQ(Service().loads.size(), 2u) << "nobody has asked";
    offer.Renew();
    offer.Take();
    // Works only if the tap above has made a third request; otherwise the lookup throws.
    Service().AnswerLoad(2);
    EXPECT_TRUE(Ads().AdLoadedStatus());
}

// No load is answered here, so no film exists: with true as the second argument ShowVideoAd pays
// at once and without one.
TEST_F(Films, BringWhatTheirKindBrings)
{
    // The order of these seven values is the order of the columns in the cases below; both have to
    // change together.
    const auto state = [] {
        return std::array{Store().GetFoodVideoTimes(),
                          Store().GetZombieRushKeys(),
                          Store().GetRush(RushKind::Zombie).video,
                          Store().GetRomeRushKeys(),
                          Store().GetRush(RushKind::Rome).video,
                          Store().GetBossRushKeys(),
                          Store().GetRush(RushKind::Boss).video};
    };
    // Each row is the difference one payment makes. KeysRewarded, for example, adds one zombie key
    // and takes one from the video count of the zombie rush, while ShopRewarded changes none of
    // the seven and is seen only in the paid list.
    const std::pair<AdsManager::RewardType, std::array<int, 7>> cases[] = {
        {BattleFoodRewarded, {1, 0, 0, 0, 0, 0, 0}},
        {KeysRewarded, {0, 1, -1, 0, 0, 0, 0}},
        {KeysRomeRewarded, {0, 0, 0, 1, -1, 0, 0}},
        {KeysBossRewarded, {0, 0, 0, 0, 0, 1, -1}},
        {ShopRewarded, {}},
    };
    for (const auto& [type, brings] : cases) {
        // Read anew for each case, because the store keeps what the cases before have brought.
        auto expected = state();
        for (size_t i = 0; i < expected.size(); ++i)
            expected[i] += brings[i];
        Ads().ShowVideoAd(type, true);
        EXPECT_EQ(state(), expected) << AdsManager::NameOf(type);
        EXPECT_EQ(paid.back(), AdsManager::NameOf(type));
    }
}

// Goes through the three answers to the question about the card: closing it keeps the card and
// shows no film, refusing keeps the card and shows the film, confirming spends the card and pays
// without a film. The clock stands still while the question is open.
TEST_F(Films, CanBePaidWithOneCardAtATime)
{
    Service().AnswerLoad(0);
    Store().AddAdsCard(1);
    VideoOffer offer(BattleFoodRewarded);
    offer.Take();
    offer.Take();
    game.Until("ConfirmCancel/ConfirmButton", 3);
    EXPECT_TRUE(engine::Clock::IsPaused());
    game.Tap("DialogForm/closeButton");
    EXPECT_FALSE(engine::Clock::IsPaused());
    EXPECT_FALSE(Service().ad->reward) << "he wanted neither";
    EXPECT_EQ(Store().GetAdsCard(), 1);

    offer.Take();
    game.Until("ConfirmCancel/CancelButton", 3);
    game.Tap("ConfirmCancel/CancelButton");
    ASSERT_TRUE(Service().ad->reward) << "whoever keeps his card watches the film";
    // Closed without its reward, so this film adds nothing to the paid list; the single entry
    // expected at the end comes from the card.
    Service().ad->events.closed();
    game.Frames(2);

    // The film after this one has not been loaded, so the card has to pay without any film at
    // hand.
    offer.Take();
    game.Until("ConfirmCancel/ConfirmButton", 3);
    game.Tap("ConfirmCancel/ConfirmButton");
    EXPECT_EQ(Store().GetAdsCard(), 0);
    EXPECT_EQ(paid, std::vector<std::string>{"BattleFoodRewarded"});
    EXPECT_FALSE(engine::Clock::IsPaused());
}

// Given figures go through unchanged, 1500 micros stay 1500, while an empty value gets USD as its
// currency and Unknown as its precision.
TEST_F(Films, TellWhatWasPaidForThem)
{
    Service().AnswerLoad(0);
    const AdRevenueInfo known =
        AdsManager::RevenueOf(*Service().ad, services::AdValue{1500, "EUR", "Precise"}, WheelSpin);
    EXPECT_EQ(known.Placement, "WheelSpin");
    EXPECT_EQ(known.ValueMicros, 1500);
    EXPECT_EQ(known.AdUnitId, "unknown");
    const AdRevenueInfo unknown = AdsManager::RevenueOf(*Service().ad, {}, None);
    EXPECT_EQ(unknown.CurrencyCode, "USD");
    EXPECT_EQ(unknown.Precision, "Unknown");
    EXPECT_EQ(unknown.Placement, "None");
}

// --- the device's own films ----------------------------------------------------------------------------------------

// As when a phone rings: afterwards the game has noticed nothing but the reward.
TEST_F(MainScreen, StandsStillBehindAFilm)
{
    const auto isLoaded = [] { return AdsManager::Instance().AdLoadedStatus(); };
    game.Until(isLoaded, 5, "no film is loaded");
    // Paused before the film begins, so that the film has to give back a paused game and not
    // simply a running one.
    engine::Clock::Pause();
    const double gameTime = engine::Clock::GameTime();
    AdsManager::Instance().ShowVideoAd(ShopRewarded, false);
    game.Until("Film/Close", 1);
    // Even the unscaled clock has to stand still behind the film, so it must read the same after
    // the eleven seconds below.
    const double unscaledTime = engine::Clock::UnscaledTime();
    game.TapAt({540, 1400}); // where the start button is
    engine::SecondTap::Ignore(); // as a question does that opens in the same moment
    game.Wait(11);
    // The time in which taps are ignored has to run out although the game's clocks stand;
    // otherwise the tap on Film/Close would be swallowed.
    ASSERT_FALSE(engine::SecondTap::IsIgnored()) << "nobody could close the film";
    EXPECT_EQ(engine::Clock::UnscaledTime(), unscaledTime);
    game.Tap("Film/Close");
    // Long enough for a clock that was wrongly set going to show it.
    game.Wait(0.1);
    EXPECT_EQ(engine::Clock::GameTime(), gameTime) << "whoever had paused the game finds it paused";
    EXPECT_TRUE(game.Find("StartBtn")) << "a touch went through the film";
    engine::Clock::Resume();
}

// The 250 coins become 500 while the film is still open: the reward comes before the closing, and
// only the closing takes the form away.
TEST_F(MainScreen, GivesTwiceTheCoinsOfABattleForAFilm)
{
    Store().AddBattleCoins(250);
    UIExtension::OpenUIForm(UIFormId::LevelCompleteForm, false);
    game.Until([] { return AdsManager::Instance().AdLoadedStatus(); }, 5, "no film is loaded");
    game.Until("videoBtn", 3);
    game.Tap("videoBtn");
    game.Wait(11);
    EXPECT_EQ(Store().GetBattleCoins(), 500);
    game.Tap("Film/Close");
    game.Gone("LevelCompleteForm", 3);
}

// --- how the services are started -----------------------------------------------------------------------------------

class AdsStart : public Script, public testing::Test
{
protected:
    // The consent is set before the game is made, because the game asks for it while it starts.
    // Afterwards the consent update is waiting in updated for the test to answer.
    void Begin(bool hadConsent)
    {
        mayRequest = hadConsent;
        game = std::make_unique<Driver>();
        game->Until("StartBtn", 30);
        game->Wait(1.2);
        ASSERT_TRUE(updated);
    }
    Script& Service() { return *this; }

    std::unique_ptr<Driver> game;
};

// With an earlier consent the initialization does not wait for the update, and the update's
// answer, coming later, must not begin a second one.
TEST_F(AdsStart, BeginsAtOnceWithAnEarlierConsentAndOnlyOnce)
{
    Begin(true);
    ASSERT_EQ(Service().initialized.size(), 1u);
    Service().initialized[0](AdsService::Status{{"a", "Ready"}});
    EXPECT_EQ(Service().loads.size(), 1u);
    Service().updated("");
    EXPECT_EQ(Service().initialized.size(), 1u);
}

// The consent is asked for again when the initialization answers: if it is gone by then, no film
// is loaded and the manager is back where it can begin.
TEST_F(AdsStart, LoadsNothingWhenTheConsentIsGoneBeforeTheAnswer)
{
    Begin(true);
    Service().mayRequest = false;
    Service().initialized.at(0)(AdsService::Status{{"a", "Ready"}});
    EXPECT_TRUE(Service().loads.empty());
    EXPECT_TRUE(AdsManager::Instance().CanInit()) << "a later consent begins anew";
}

// Nothing is initialized until the update and then the form have been answered. The permission is
// granted before the form's answer, since that answer makes the game look at it.
TEST_F(AdsStart, WaitsForTheConsent)
{
    Begin(false);
    EXPECT_TRUE(Service().initialized.empty());
    Service().updated("");
    ASSERT_TRUE(Service().form);
    Service().mayRequest = true;
    Service().form("");
    EXPECT_EQ(Service().initialized.size(), 1u);
}

// Films count as available as long as the consent is undecided. Once gathering it has failed, only
// a card makes them available again.
TEST_F(AdsStart, LeavesOnlyCardsWithoutConsent)
{
    Begin(false);
    EXPECT_TRUE(AdsManager::IsAvailable());
    game->Allow("gather consent");
    Service().updated("no answer");
    EXPECT_TRUE(Service().initialized.empty());
    EXPECT_FALSE(AdsManager::IsAvailable());
    CurrencyManager::Instance().AddAdsCard(1);
    EXPECT_TRUE(AdsManager::IsAvailable());
}

// No status at all is a failure, after which the next consent update initializes again. A status
// that is there but lists nothing counts as success.
TEST_F(AdsStart, MayTryAgainAfterAFailure)
{
    Begin(true);
    game->Allow("initialization failed");
    Service().initialized.at(0)({});
    EXPECT_FALSE(AdsManager::Instance().AdInit());
    EXPECT_FALSE(AdsManager::IsAvailable());
    Service().updated("");
    ASSERT_EQ(Service().initialized.size(), 2u);
    Service().initialized[1](AdsService::Status{});
    EXPECT_TRUE(AdsManager::Instance().AdInit());
    EXPECT_TRUE(AdsManager::IsAvailable());
}

} // namespace
} // namespace Corvane
