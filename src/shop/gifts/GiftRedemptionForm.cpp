/*
 * Takes a typed gift code, checks it locally, has GiftRedemptionManager redeem it and shows the
 * outcome in a dialog. A press runs through IsTooHasty, FaultOf and IsAsking before Redeem sends
 * anything. Redeem and AskForLostGifts share s_AnswerUntil, so that neither starts while the other
 * awaits an answer. Grant turns the answered reward type into diamonds for both. The answer's
 * callbacks don't depend on the screen, which may be gone by then.
 */
#include "shop/gifts/GiftRedemptionForm.h"

#include "core/GameEntry.h"
#include "core/reports/SysEventLogger.h"
#include "core/screens/PayLoadForm.h"
#include "core/screens/UIExtension.h"
#include "engine/base/Clock.h"
#include "engine/base/Delay.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "rewards/PackRewards.h"
#include "shop/gifts/GiftRedemptionManager.h"
#include "state/CurrencyManager.h"
#include "state/PlayerRun.h"

#include <algorithm>
#include <cctype>

namespace Corvane
{

REGISTER_COMPONENT(GiftRedemptionForm);

using engine::Clock;

namespace
{

constexpr size_t CodeLength = 6;
constexpr double LongestWait = 12; // seconds, for an answer

PerPlayer<double> s_AnswerUntil; // a request is on its way; it ends with the run

using Action = SysLogEnum::ActionType;

// What the server may say, which is also the key of the text that the player reads.
struct Hint
{
    std::string_view key;
    Action logged;
};
// The server's text has to equal a key exactly. Two keys may share a logged action, as both kinds
// of too frequent do.
constexpr Hint Hints[] = {
    {"GiftInvalidCode", Action::GiftCodeRedeemInvalid},
    {"GiftAlreadyUsed", Action::GiftCodeRedeemAlreadyUsed},
    {"GiftTooFrequent", Action::GiftCodeRedeemTooFrequent},
    {"GiftTooManyHere", Action::GiftCodeRedeemTooFrequent},
    {"GiftEmptyCode", Action::GiftCodeRedeemEmpty},
    {"GiftSysError", Action::GiftCodeRedeemSysError},
    {"GiftRedemptionFailed", Action::GiftCodeRedeemFailed},
    {"GiftTheAlreadyUsed", Action::GiftCodeRedeemTheAlreadyUsed},
};

void LogRedeem(Action action)
{
    SysEventLogger::LogEvent({.Function = SysLogEnum::FunctionNameFirst::Setting,
                              .Action = action,
                              .FunctionSecond = SysLogEnum::FunctionNameSecond::Redeem});
}

// Everything else is the network's fault.
std::string GetHintMessageByError(const std::string& error)
{
    engine::Log::Info("服务端错误信息: {0}", error);
    // A text outside the table, such as one that the manager prefixes with its own words for a
    // failed request, ends up as networkDesc.
    const auto* hint = std::ranges::find(Hints, error, &Hint::key);
    LogRedeem(hint == std::end(Hints) ? Action::GiftCodeRedeemNone : hint->logged);
    return hint == std::end(Hints) ? "networkDesc" : error;
}

std::string UserId()
{
    const std::string account = CurrencyManager::Instance().GetUserLoginAccount();
    return account.empty() ? "NotLogin" : account;
}

// Answers with the diamonds that it was; 0 for a gift that this game doesn't know.
int Grant(int rewardType)
{
    const int diamonds = GiftRedemptionManager::DiamondsOf(rewardType);
    if (diamonds == 0) {
        engine::Log::Debug("未知的奖励类型: {0}", rewardType);
        LogRedeem(Action::GiftCodeRedeemNoConfig);
        return 0;
    }
    // With false the counter on the screen is left alone; the callers bring it up to date once the
    // grant is done.
    CurrencyManager::Instance().AddDiamonds(diamonds, false);
    SysEventLogger::LogEvent({.Function = SysLogEnum::FunctionNameFirst::Redeem,
                              .Action = Action::Claim,
                              .GainType = SysLogEnum::GainType::Diamond,
                              .Quantity = diamonds,
                              .Source = SysLogEnum::ChangeType::Gift});
    return diamonds;
}

} // namespace

void GiftRedemptionForm::Describe(engine::Fields& f)
{
    f("giftCodeInput", giftCodeInput);
    f("confirmButton", confirmButton);
    f("defaultPlaceholder", defaultPlaceholder);
    f("tips", tips);
    f("OnConfirmClick", &GiftRedemptionForm::OnConfirmClick);
    f("OnCancelClick", &GiftRedemptionForm::OnCancelClick);
}

void GiftRedemptionForm::OnInit(const framework::UserData& userData)
{
    UGuiForm::OnInit(userData);
    // Submitting from the field takes the same path as the button, so it counts as a press too.
    giftCodeInput->OnSubmit.Add(this, &GiftRedemptionForm::OnConfirmClick);
}

void GiftRedemptionForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    giftCodeInput->SetContent("");
    // A block outlasts closing and reopening the screen, so its notice has to be restored here.
    tips->SetActive(isInCooldown);
}

void GiftRedemptionForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    // The waiting overlay is closed along with this screen, or it could stay behind with nothing
    // under it.
    PayLoadForm::OnPayLoadClose.Raise();
    UGuiForm::OnClose(isShutdown, userData);
}

void GiftRedemptionForm::OnUpdate(float, float)
{
    const bool isTyping = engine::InputField::Focused() == giftCodeInput.Get();
    defaultPlaceholder->SetActive(!isTyping && giftCodeInput->Content().empty());
}

void GiftRedemptionForm::OnCancelClick()
{
    // The one place that lifts the block. The count goes too, or the next quick press would reach
    // the limit again at once.
    isInCooldown = false;
    consecutiveClickCount = 0;
    confirmButton->SetInteractable(true);
    Close();
}

void GiftRedemptionForm::OnConfirmClick()
{
    // Comes before the other checks because it counts presses, including those with an empty or
    // wrong code.
    if (IsTooHasty())
        return ShowTips("GiftTooFrequent");
    std::string code = giftCodeInput->Content();
    // Trims blanks and tabs, so "  AB12CD " becomes "AB12CD". For a text of blanks alone the
    // search finds nothing, the min limits the erasure to the whole text, and the next line's npos
    // + 1 wraps to 0 on an empty string, which is harmless.
    code.erase(0, std::min(code.find_first_not_of(" \t"), code.size()));
    code.erase(code.find_last_not_of(" \t") + 1);
    giftCodeInput->SetContent("");
    if (const std::string fault = FaultOf(code); !fault.empty())
        return ShowTips(fault);
    // One at a time: a second request would stop the first one's answer, when the server may have used up its code.
    if (IsAsking())
        return ShowTips("GiftTooFrequent");
    Redeem(code);
}

// The third of three quick presses blocks the button until the player cancels.
bool GiftRedemptionForm::IsTooHasty()
{
    if (isInCooldown)
        return true;
    const double now = Clock::UnscaledTime();
    // The gap is taken from the previous press, not the first. Presses at 10.0, 11.5 and 13.0
    // seconds count 1, 2, 3 and block, though 3 seconds lie between first and last; a gap of 2
    // seconds or more starts again at 1.
    const bool isQuick = consecutiveClickCount > 0 && now - lastClickTime < CLICK_INTERVAL_THRESHOLD;
    lastClickTime = now;
    consecutiveClickCount = isQuick ? consecutiveClickCount + 1 : 1;
    isInCooldown = consecutiveClickCount >= MAX_CONSECUTIVE_CLICKS;
    tips->SetActive(isInCooldown);
    confirmButton->SetInteractable(!isInCooldown);
    return isInCooldown;
}

std::string GiftRedemptionForm::FaultOf(const std::string& code)
{
    if (code.empty())
        return "GiftEmptyCode";
    // Works on bytes: two Chinese characters in UTF-8 also make 6, and are turned away here. The
    // unsigned type matters, as std::isalnum is undefined for negative values other than EOF.
    const auto isPlain = [](unsigned char letter) { return letter < 128 && std::isalnum(letter); };
    if (code.size() != CodeLength || !std::ranges::all_of(code, isPlain))
        return "GiftInvalidCode";
    // A code that this player has redeemed is answered from the saved list, without a request.
    const auto used = CurrencyManager::Instance().GetGiftRedemptionList();
    return std::ranges::find(used, code) != used.end() ? "GiftAlreadyUsed" : "";
}

void GiftRedemptionForm::Redeem(const std::string& code)
{
    UIExtension::OpenUIForm(UIFormId::PayLoadForm);
    s_AnswerUntil = Clock::RealTime() + LongestWait;
    // Captures nothing and reads the current deadline, so an old timer can't close a newer
    // request's overlay. If a request sent at 0 is answered at 3 and another goes out at 5, the
    // timer at 12 finds the deadline at 17 and does nothing.
    engine::Delay::Call(LongestWait, [] {
        if (s_AnswerUntil > 0 && Clock::RealTime() >= s_AnswerUntil) // no answer: let the player go on
            PayLoadForm::OnPayLoadClose.Raise();
    });
    // The answer counts, whether or not the screen is still open.
    const auto done = [](const std::string& hint) {
        // Cleared first, so that the next code may be sent and the timer finds nothing left to
        // end.
        s_AnswerUntil = 0;
        CloseOverlay();
        ShowTips(hint);
    };
    GiftRedemptionManager::RedeemGiftCode(
        UserId(), code,
        [done, self = engine::Ref<GiftRedemptionForm>(this)](int rewardType) {
            // The diamonds are added before anything is shown, so they don't depend on self. Only
            // the flight needs the button; without it, adding 0 refreshes the counter.
            const int diamonds = Grant(rewardType);
            if (diamonds == 0)
                return done("GiftInvalidCode");
            done("GiftSuccessRedemption");
            if (self)
                PackRewards::Fly(self->confirmButton->Object(), diamonds, FlyType::DiamondsUi);
            else
                CurrencyManager::Instance().AddDiamonds(0, true); // the counter
        },
        [done](const std::string& error) { done(GetHintMessageByError(error)); });
}

bool GiftRedemptionForm::IsAsking()
{
    // Turns false by itself when the deadline passes, so a request that is never answered doesn't
    // block later ones.
    return Clock::RealTime() < s_AnswerUntil;
}

void GiftRedemptionForm::AskForLostGifts()
{
    const std::vector<std::string> codes = GiftRedemptionManager::UnansweredCodes();
    if (codes.empty() || IsAsking())
        return;
    s_AnswerUntil = Clock::RealTime() + LongestWait;
    // Asks for one code after another and goes on only if the list has shrunk, which makes the
    // chain end. With 3 codes, an answer to the first leaves 2 and the next is asked; if that
    // request fails, 2 remain and it stops.
    const auto next = [asked = codes.size()] {
        s_AnswerUntil = 0;
        if (GiftRedemptionManager::UnansweredCodes().size() < asked) // otherwise nobody answers now either
            AskForLostGifts();
    };
    // Runs without an overlay, and a refusal or failure is not shown: the player didn't press
    // anything for it.
    GiftRedemptionManager::RedeemGiftCode(
        UserId(), codes.front(),
        [next](int rewardType) {
            if (Grant(rewardType) > 0) {
                CurrencyManager::Instance().AddDiamonds(0, true); // the counter
                ShowTips("GiftSuccessRedemption");
            }
            next();
        },
        [next](const std::string&) { next(); });
}

void GiftRedemptionForm::CloseOverlay()
{
    constexpr double Seconds = 0.25;
    // The delay lets ShowTips, which is called right after this, open its dialog before the
    // overlay goes.
    engine::Delay::Call(Seconds, [] { PayLoadForm::OnPayLoadClose.Raise(); });
}

void GiftRedemptionForm::ShowTips(const std::string& key)
{
    const auto text = [](const std::string& name) { return GameEntry::Localization->GetString(name); };
    UIExtension::OpenDialog(
        {.Mode = 1, .Title = text("networkTitle"), .Message = text(key), .ConfirmText = text("Confirm")});
}

} // namespace Corvane
