/*
 * Runs the wheel's screen: it shows what spins are left, starts one and turns the wheel to the
 * segment that WheelSpinManager has drawn. The result is fixed and kept by the manager before the
 * wheel moves, so the animation only presents it. A spin goes from its button or the ads event to
 * Turn, then to the TurnTo routine, which calls PayAward once the segment is reached and lets the
 * wheel settle. While isSpinning is set, the three spin buttons start nothing. Prizes and counts
 * are read from the manager, whose data must be refreshed first.
 */
#include "daily/wheel/WheelSpinForm.h"

#include "badges/RedPointManager.h"
#include "core/GameEntry.h"
#include "core/NumberUtility.h"
#include "core/UISoundManager.h"
#include "core/visual/ColorUtils.h"
#include "daily/DailyRefreshManager.h"
#include "daily/wheel/WheelSpinManager.h"
#include "engine/base/Clock.h"
#include "engine/platform/Reachability.h"
#include "engine/scene/Fields.h"
#include "rewards/FlyType.h"
#include "rewards/RewardEffectManager.h"
#include "state/CurrencyManager.h"
#include "state/Deeds.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

namespace Corvane
{

REGISTER_COMPONENT(WheelSpinForm);

namespace
{

using Manager = WheelSpinManager;
using engine::Quat;

// In degrees, and degrees a second.
constexpr float baseRotation = 1260, rotationSpeedFirst = 720, rotationSpeedSec = 180;
constexpr float NeverRun = 180; // of the target: that leaves the wheel at its segment
constexpr float SettleSeconds = 1.2f;

// A wheel doesn't stop dead: it swings past the middle of its segment and back, never beyond its edge.
float Swing(float seconds)
{
    // Starts at 0, so it joins the end of the turn without a jump. Its peak is about 10.6 degrees
    // after about 0.11 seconds, less than the 22.5 from the middle of a segment to its edge.
    constexpr float Wide = 20, Fast = 10.5f, Damping = 5;
    return Wide * std::exp(-Damping * seconds) * std::sin(Fast * seconds);
}

// The middle of a segment of 45 degrees: 22.5 for segment 1 and 337.5 for segment 8. Segment 0
// gives -22.5, the same direction as segment 8.
constexpr float AngleOf(int segment)
{
    return 45 * (static_cast<float>(segment) - 0.5f);
}

std::string Line(const char* prefix, int number, int total)
{
    return fmt::format("{}{}/{}", GameEntry::Localization->GetString(prefix), number, total);
}

} // namespace

void WheelSpinForm::Describe(engine::Fields& f)
{
    f("wheel", wheel);
    f("centerPoint", centerPoint);
    f("freeButton", freeButton);
    f("freeButtonText", freeButtonText);
    f("freeLeft", freeLeft);
    f("adsButton", adsButton);
    f("adsButtonImg", adsButtonImg);
    f("adsButtonText", adsButtonText);
    f("payButton", payButton);
    f("payButtonText", payButtonText);
    f("payCount", payCount);
    f("closeButton", closeButton);
    f("diamondNum", diamondNum);
    f("bigAwardNum", bigAwardNum);
    f("bigTotalAward", bigTotalAward);
    // Sized before the loop, so that each text has its place when it is bound; segment 1 has index
    // 0.
    m_RewardNums.resize(Manager::Segments);
    for (int segment = 1; segment <= Manager::Segments; ++segment)
        f(fmt::format("rewardNum{}", segment), m_RewardNums[segment - 1]);
}

void WheelSpinForm::OnInit(const framework::UserData& userData)
{
    UGuiForm::OnInit(userData);
    freeButton->OnClick.Add(this, &WheelSpinForm::StartFreeSpinning);
    adsButton->OnClick.Add(this, &WheelSpinForm::RequestAds);
    payButton->OnClick.Add(this, &WheelSpinForm::StartPaySpinning);
    closeButton->OnClick.Add(this, [this] { Close(); });
}

void WheelSpinForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    m_Events += AdsManager::ActRewardedAdsSuc.Subscribe(this, &WheelSpinForm::StartADSSpinning);
    m_Events += AdsManager::ActRewardedAdsLoaded.Subscribe(this, &WheelSpinForm::AdsLoaded);
    m_Events += DailyRefreshManager::OnDayRefreshed.Subscribe([this] {
        // The counts of the old day are reset before they are shown again.
        Manager::refreshWheelSpinData();
        ShowSpins();
    });
    // The close button returns before the wheel has settled, so a form that was closed in between
    // may still have this set, and its spin buttons would stay dead.
    isSpinning = false;
    closeButton->Object().SetActive(true);
    wheel->SetLocalRotation(Quat::AboutZ(AngleOf(0)));

    // Has to come before PayAward and ShowPrizes: both look segments up in the list of awards that
    // this fills.
    Manager::refreshWheelSpinData();
    PayAward(); // of a spin during which the game ended
    ShowPrizes();
    // Also draws the spin counts for the first time, since AdsLoaded ends in ShowSpins.
    AdsLoaded(AdsManager::Instance().AdLoadedStatus());
    UISoundManager::PlayButtonClickSound();
    RedPointManager::SetRedPointVisible(RedPointId::WheelSpin, false);
}

void WheelSpinForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    // Matches the subscriptions in OnOpen; without it a form opened twice would answer each event
    // twice.
    m_Events.Release();
    UGuiForm::OnClose(isShutdown, userData);
}

void WheelSpinForm::ShowPrizes()
{
    for (int segment = 1; segment <= Manager::Segments; ++segment)
        m_RewardNums[segment - 1]->SetContent(
            NumberUtility::SimplifyAndRoundNumber(static_cast<int64_t>(Manager::GetRewardNum(segment))));
}

void WheelSpinForm::ShowSpins()
{
    using enum WheelSpinType;
    const CurrencyManager& store = CurrencyManager::Instance();
    // The ads button takes the place of the free one as soon as no free spin is left, and the text
    // beside it changes with it.
    const bool isFree = Manager::GetLeft(free) > 0;
    freeButton->Object().SetActive(isFree);
    adsButton->Object().SetActive(!isFree);
    freeLeft->SetContent(isFree ? Line("Free Spins:", Manager::GetLeft(free), Manager::GetCount(free))
                                : Line("ADS Spins:", Manager::GetLeft(ads), Manager::GetCount(ads)));
    const bool canWatch = Manager::GetLeft(ads) > 0;
    // With ad spins left, the button takes taps even before a film is loaded; its colour alone
    // waits for the film.
    adsButton->SetInteractable(canWatch);
    ColorUtils::SetButtonColorState(*adsButton, canWatch && AdsManager::Instance().AdLoadedStatus());

    const bool canPay = Manager::CanPaySpin();
    payButtonText->SetContent(Line("Spin:", Manager::GetLeft(pay), Manager::GetCount(pay)));
    payCount->SetContent(std::to_string(Manager::GetWheelSpinPayCount()));
    ColorUtils::SetTextColorState(*payCount, canPay);
    payButton->SetInteractable(canPay);
    ColorUtils::SetButtonColorState(*payButton, canPay);

    diamondNum->SetContent(NumberUtility::SimplifyAndRoundNumber(store.GetDiamonds()));
    // The count is cut at bigTotalAward, which is bound in Describe, while the manager grants the
    // big award by its own limit. The two must agree for this line to tell the truth.
    bigAwardNum->SetContent(
        Line("Big award:", std::min(store.GetWheelSpinTodayRecord().spinTotalNum, bigTotalAward), bigTotalAward));
}

// --- spins ----------------------------------------------------------------------------------------------------------

void WheelSpinForm::StartFreeSpinning()
{
    if (isSpinning || !engine::Reachability::IsReachable())
        return;
    UISoundManager::PlayButtonClickSound();
    Turn(Manager::FreeSpin());
}

void WheelSpinForm::StartPaySpinning()
{
    if (!isSpinning && engine::Reachability::IsReachable())
        Turn(Manager::PaySpin());
}

void WheelSpinForm::RequestAds()
{
    if (!isSpinning)
        m_Offer.Take();
}

void WheelSpinForm::StartADSSpinning(const std::string& rewardType)
{
    // The event carries the name of the reward, and films watched for something else are ignored.
    if (rewardType == AdsManager::NameOf(AdsManager::RewardType::WheelSpin))
        Turn(Manager::ADSSpin());
}

void WheelSpinForm::AdsLoaded(bool isLoaded)
{
    m_Offer.Renew();
    adsButtonImg->SetActive(isLoaded);
    adsButtonText->SetActive(!isLoaded);
    ShowSpins();
}

void WheelSpinForm::Turn(int segment)
{
    // The manager has already booked the spin, so its count and price show before the wheel moves.
    // A refused spin refreshes the display as well.
    ShowSpins();
    if (segment < 1) // there was none left
        return;
    UISoundManager::PlayLuckSpineSound();
    Deeds::Tell(Deed::WheelSpun);
    // Two routines must not set the wheel's rotation at the same time.
    StopRoutine(m_Turning);
    m_Turning = StartRoutine(TurnTo(AngleOf(segment)));
}

engine::Routine WheelSpinForm::TurnTo(float segmentAngle)
{
    isSpinning = true;
    // Hidden until the award is paid, so that this button can't close the form in the middle of
    // the turn.
    closeButton->Object().SetActive(false);
    const float first = wheel->LocalRotation().AngleZ();
    const float ahead = first - segmentAngle; // it turns clockwise
    // The loop stops 180 short of this, which leaves whole turns plus the way to the segment. From
    // 337.5 to segment 3 at 112.5, ahead is 225 and target 1485; after 1305 degrees the wheel is
    // at -967.5, which is 112.5 less three turns. The extra 360 makes up for a negative ahead, so
    // the run stays between three and four turns.
    const float target = baseRotation + ahead + (ahead > 0 ? 0 : 360);
    for (float run = 0; target - run > NeverRun;) {
        co_await engine::NextFrame();
        // The speed falls with the share of the way done. The last frame can carry the wheel a
        // little too far, which the settling below takes back.
        run += engine::Lerp(rotationSpeedFirst, rotationSpeedSec, run / target) * engine::Clock::Delta();
        wheel->SetLocalRotation(Quat::AboutZ(first - run));
    }
    PayAward();
    ShowSpins();
    closeButton->Object().SetActive(true);

    // Brings the difference into -180 to 180, so a wheel 3 degrees too far gives -3 and not some
    // number of full turns besides.
    const float from = std::remainder(wheel->LocalRotation().AngleZ() - segmentAngle, 360.0f);
    const double start = engine::Clock::GameTime();
    for (float share = 0; share < 1;) {
        co_await engine::NextFrame();
        const auto seconds = static_cast<float>(engine::Clock::GameTime() - start);
        share = engine::Clamp01(seconds / SettleSeconds);
        // The remaining error and the swing both fade with the share. At share 1 the wheel stands
        // exactly at segmentAngle, whatever the frame times were.
        wheel->SetLocalRotation(Quat::AboutZ(segmentAngle + (from - Swing(seconds)) * (1 - share)));
    }
    isSpinning = false;
}

void WheelSpinForm::PayAward()
{
    // GetAward does the crediting and answers an award once; what follows is just the effect. A
    // call with nothing owed ends here.
    const auto award = Manager::GetAward();
    if (!award)
        return;
    const bool isCoin = award->kind == DailyBonusRewardType::Coin;
    if (isCoin || award->kind == DailyBonusRewardType::Diamond)
        RewardEffectManager::Instance()->AddCoinsEffect(
            centerPoint.Get(), award->amount, static_cast<int>(isCoin ? FlyType::CoinUi : FlyType::DiamondsUi));
}

} // namespace Corvane
