/*
 * Opens by itself what the player is to be told or asked on the main screen, and celebrates a rank
 * when the rankings answer. Begin starts two routines: GreetPlayer waits for a free map, deals
 * with lost gifts and the copy reminder and then walks the table of greetings, while WatchFingers
 * turns to CopyChoice after a new press. A greeting decides for itself whether it is due, and its
 * answer decides whether NewThing and m_Shown take note of it. IsFree is the gate that greetings
 * and celebration share.
 */
#include "shell/Greetings.h"

#include "battle/GameManager.h"
#include "core/GameEntry.h"
#include "core/screens/UIExtension.h"
#include "core/start/BuiltinDataComponent.h"
#include "engine/base/Clock.h"
#include "engine/ui/Touch.h"
#include "events/seasons/SeasonEntry.h"
#include "guides/CommonItemComponent.h"
#include "guides/DailyGuideManager.h"
#include "guides/NewThing.h"
#include "services/GameServer.h"
#include "shell/MissionPanelBottomButtons.h"
#include "shell/account/CopyChoice.h"
#include "shop/coins/DoubleCoinManager.h"
#include "shop/fund/FundManager.h"
#include "shop/gifts/GiftRedemptionForm.h"
#include "shop/packs/StarterPackManager.h"
#include "state/CurrencyManager.h"
#include "state/SavedValue.h"
#include "state/ValidateManager.h"
#include "upgrades/Civilization.h"

namespace Corvane
{

REGISTER_COMPONENT(Greetings);

namespace
{

SavedValue<bool> s_IsAskedForStars{"scoreFirstOpenKey"};

// Until the player begins his hour. It stays away while more coins would buy nothing.
bool OfferDoubleCoins()
{
    // The form is the last operand, so it opens only when all conditions before it hold, and its
    // result becomes the answer.
    return Store().IsDoubleCoinOpen() && Civilization::NeedsCoins() && !DoubleCoinManager::CalculateTimeDifference() &&
           !DoubleCoinManager::IsOver() && UIExtension::OpenUIForm(UIFormId::DoubleCoinsForm);
}

bool OfferTripleCoins()
{
    // A multiplier above 2 leaves before the mark is set, so the offer is not used up by it.
    if (!Store().IsBuyCoinOpen() || !Store().IsBuyCoinGuide() || Store().GetBattleCoinMultiply3() > 2)
        return false;
    Store().IsBuyCoinGuide(true);
    return UIExtension::OpenUIForm(UIFormId::BuyCoinForm);
}

bool TellOfCards()
{
    if (!Store().IsBuyCardOpen() || !Store().IsBuyCardGuide())
        return false;
    Store().IsBuyCardGuide(true);
    return UIExtension::OpenUIForm(UIFormId::BuyCardForm);
}

bool AskForStars()
{
    // Without a rating address the question is not marked as asked, so a build that has one can
    // still ask it.
    if (!Store().IsScoreFormOpen() || s_IsAskedForStars || GameEntry::BuiltinData->Build().RateUrl.empty())
        return false;
    s_IsAskedForStars = true;
    return UIExtension::OpenUIForm(UIFormId::ScoreForm);
}

// Once, and then after two days and three battles, until somebody signs in.
bool AskForAccount()
{
    constexpr double Pause = 2 * 86400;
    constexpr int BattlesBetween = 3;
    if (!Store().IsAccountPopFormOpen() || !Store().GetFirebaseLoginUserId().empty() ||
        services::GameServer::Address().empty())
        return false;
    const double last = Store().GetAccountPopLastTime();
    // Battles and time must both be there: asked at 1,000,000, the question is due again from
    // 1,172,800 on, with at least 3 battles. A wrong clock replaces only the time. A `last` of 0
    // means that no earlier question is recorded.
    const bool hasWaited = last > 0 && Store().GetAccountPopBattleCount() >= BattlesBetween &&
                           (engine::Clock::UtcNow() >= last + Pause || ValidateManager::IsOfWrongClock(last));
    if (Store().GetAccountPopFormFirstOpen() && !hasWaited)
        return false;
    {
        // The braces end the hold before the form opens, so that it covers just the two marks.
        const framework::HoldSaves together;
        Store().SaveAccountPopFormFirstOpen();
        Store().SaveAccountPopLastTime();
    }
    return UIExtension::OpenUIForm(UIFormId::AccountLoginForm);
}

struct Greeting
{
    bool (*open)(); // what is due; answers whether there was something
    bool isOnceARun = false; // what is due until the player does something about it, and would come after each battle
};

// In this order.
constexpr Greeting All[] = {
    {&FundManager::Introduce},
    {&OfferDoubleCoins, true},
    {&StarterPackManager::Introduce},
    {&SeasonEntry::Introduce, true},
    {&OfferTripleCoins},
    {&TellOfCards},
    {&AskForStars},
    {&AskForAccount},
    {&DailyGuideManager::OpenDailyGuideForm},
    {&StarterPackManager::OfferToday},
};

constexpr const char* FlyingIcons = "Effect"; // between battles nothing else belongs to that group

} // namespace

void Greetings::OnStarted()
{
    m_Events += RankingManager::OnGetUserDataReady.Subscribe(this, &Greetings::OnRankingsServerDataReady);
}

// Can be called again at each visit: the old routines are stopped first, so two walks through the
// table never run side by side. m_Shown is kept.
void Greetings::Begin()
{
    StopRoutine(m_Greeting);
    m_Greeting = StartRoutine(GreetPlayer());
    StopRoutine(m_Watch);
    m_Watch = StartRoutine(WatchFingers());
}

// Who has put this device aside may come back from another one, where he has played on.
engine::Routine Greetings::WatchFingers()
{
    constexpr double BetweenQuestions = 30;
    while (true) {
        // Read anew in each round, so that one press leads to one call and a resting screen to
        // none.
        const double last = engine::Touch::LastPress();
        co_await engine::Until([last] { return engine::Touch::LastPress() != last; });
        CopyChoice::IsOpen(BetweenQuestions);
    }
}

// The map: no story, guide, tab or screen lies over it, and all earnings are home.
bool Greetings::IsFree() const
{
    const bool isAnythingFlying = GameManager::Instance()->IsFlyWait || GameEntry::Entity->EntityCount(FlyingIcons) > 0;
    return Object().GetBelow<MissionPanelBottomButtons>()->HasToldStory() && !GameEntry::CommonItem->ActiveGuide() &&
           !GameEntry::UI->IsLoadingAnyUIForm() && !isAnythingFlying &&
           engine::Touch::CanTap(*Object().FindDeep("StartBtn"));
}

engine::Routine Greetings::GreetPlayer()
{
    const auto isFree = [this] { return IsFree(); };
    co_await engine::Until(isFree);
    GiftRedemptionForm::AskForLostGifts();
    co_await engine::Until([] { return !GiftRedemptionForm::IsAsking(); });
    const engine::Task<> reminded = CopyChoice::Remind();
    co_await engine::Until([&reminded] { return reminded.IsDone(); });
    for (const Greeting& greeting : All) {
        // Asked again before each entry, because the one before may have opened a screen over the
        // map.
        co_await engine::Until(isFree);
        // The call to open() has to stay last: it may save marks and open a form, which must not
        // happen for a greeting that is held back.
        if (m_Shown.contains(&greeting) || !NewThing::IsFor(&greeting) || !greeting.open())
            continue;
        // Only what really opened is noted. The address serves as identity, which works because
        // the table lives as long as the program.
        NewThing::Take(&greeting);
        if (greeting.isOnceARun)
            m_Shown.insert(&greeting);
    }
}

void Greetings::OnRankingsServerDataReady(const RankingManager::Response& response)
{
    constexpr double BeforeReward = 0.8;
    if (!IsActiveAndEnabled())
        return; // the next one counts as much
    StopRoutine(m_Celebration);
    m_Celebration = StartRoutine(CelebrateRank());
    // The timer copies both values, since `response` is only a reference and may be gone 0.8
    // seconds later.
    if (!response.isLoop)
        CallAfter(BeforeReward, [reset = response.goldCupReset.lastReset, rank = response.userRankLast.goldCupRank] {
            RankingManager::OpenRewardForm(reset, rank);
        });
}

engine::Routine Greetings::CelebrateRank()
{
    co_await engine::Until([this] { return IsFree(); });
    RankingManager::OpenRankingsGoldCupLevelUpForm();
}

} // namespace Corvane
