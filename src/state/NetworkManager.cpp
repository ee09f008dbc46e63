/*
 * Turns the device's reachability into a warning image, a notice and an event. OnStarted launches
 * the Check routine, and its checks share CheckNetworkConnectionIE with the public one-shot calls.
 * The image also depends on the validated time, so it is worked out anew when ValidateManager
 * tells of it. CheckTimeValid is a separate path, which only updates isTimeVaild and logs the
 * result.
 */
#include "state/NetworkManager.h"

#include "core/reports/SysEventLogger.h"
#include "core/screens/UIExtension.h"
#include "engine/base/Regex.h"
#include "engine/platform/Reachability.h"
#include "engine/scene/Component.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"
#include "state/NetworkTimeValidator.h"
#include "state/ValidateManager.h"

namespace Corvane
{

REGISTER_COMPONENT(NetworkManager);

namespace
{

constexpr double CheckInterval = 600;

} // namespace

void NetworkManager::Describe(engine::Fields& f)
{
    Singleton::Describe(f);
    f("warningButton", warningButton);
    f("OpenNoticeForm", &NetworkManager::OpenNoticeForm);
}

void NetworkManager::OnStarted()
{
    CurrencyManager::Instance().SaveNetworkCheckLastTime();
    m_Events += ValidateManager::OnTimeTold.Subscribe(this, &NetworkManager::ShowImage);
    StartRoutine(Check());
}

engine::Routine NetworkManager::Check()
{
    // The check has just called ShowImage, which shows the warning while the time is not
    // validated. Online, it is hidden again until OnTimeTold or a later check decides anew.
    if (CheckNetworkConnectionIE(false))
        SetImage(false); // our server has had no time to answer yet
    while (true) {
        co_await engine::Seconds(CheckInterval);
        co_await engine::Until([] { return !BattleState::IsAway(); }); // or the notice would lie above a battle
        CheckNetworkConnectionIE(true);
    }
}

bool NetworkManager::CheckNetworkConnectionIE(bool showNotice)
{
    const bool connected = engine::Reachability::IsReachable();
    if (showNotice && !connected)
        OpenNoticeForm();
    ShowImage();
    OnNetworkStatusChange.Raise(connected);
    return connected;
}

void NetworkManager::CheckNetworkOnce(const std::function<void(bool)>& callback, bool showNotice)
{
    // The callback runs before this method returns, and must not be empty, since calling an empty
    // std::function throws.
    callback(CheckNetworkConnectionIE(showNotice));
}

void NetworkManager::SetImage(bool show)
{
    if (warningButton) // the scene may be on its way out
        warningButton->SetActive(show);
}

void NetworkManager::ShowImage()
{
    SetImage(!engine::Reachability::IsReachable() || !ValidateManager::IsTimeValidated());
}

void NetworkManager::OpenNoticeForm()
{
    UIExtension::OpenUIForm(UIFormId::NetworkNoticeForm, framework::UserData(1));
}

void NetworkManager::CheckTimeValid()
{
    // The answer may come after this manager is gone, so the callback holds a Ref and tests it;
    // the event is logged either way.
    NetworkTimeValidator::ValidateTime([self = engine::Ref<NetworkManager>(this)](bool isValid, const std::string&) {
        if (self)
            self->isTimeVaild = isValid;
        SysEventLogger::LogEvent({SysLogEnum::FunctionNameFirst::TimeValid,
                                  isValid ? SysLogEnum::ActionType::Valid : SysLogEnum::ActionType::InValid});
    });
}

bool NetworkErrorParser::Is5xxError(const std::string& error)
{
    // The word boundaries let "HTTP 503" match but not "1503" or "5031". Being static, the
    // expression is built once.
    static const engine::Regex failure("\\b5[0-9]{2}\\b|Internal Server Error|Bad Gateway|Service Unavailable|"
                                       "Gateway Timeout|Not Implemented|HTTP Version Not Supported|"
                                       "Variant Also Negotiates|Insufficient Storage|Loop Detected|Not Extended|"
                                       "Network Authentication Required",
                                       true);
    return failure.IsIn(error);
}

} // namespace Corvane
