/*
 * Guards a menu entry whose screen needs both a network connection and a validated time. If the
 * template gives a name, the entry stays in view while it waits, with its icon and badge hidden
 * and a reason in place of the name. A tap opens the form, asks for the time or shows the notice.
 */
#include "daily/DailyEntry.h"

#include "core/screens/UIExtension.h"
#include "engine/platform/Reachability.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Button.h"
#include "state/NetworkManager.h"
#include "state/ValidateManager.h"

namespace Corvane
{

REGISTER_COMPONENT(DailyEntry);

void DailyEntry::Describe(engine::Fields& f)
{
    MenuEntry::Describe(f);
    f("form", m_Form);
    f.Optional("name", m_Name);
    f.Optional("icon", m_Icon);
    f.Optional("redPoint", m_RedPoint);
    f.Optional("Why", m_Why);
    f("Open", &DailyEntry::Open);
    f("Explain", &DailyEntry::Explain);
}

bool DailyEntry::IsOpen() const
{
    // An entry with a name counts as open even before the time is validated, so that it can say
    // why it waits.
    return MenuEntry::IsOpen() && (m_Name || ValidateManager::IsTimeValidated());
}

void DailyEntry::Refresh()
{
    MenuEntry::Refresh();
    if (!m_Name)
        return;
    // Kept only once, before ShowName first writes a reason over the key; read later, that reason
    // would be taken for the name.
    if (m_Label.empty())
        m_Label = m_Name->Key();
    const bool isReady = ValidateManager::IsTimeValidated();
    Object().Get<engine::Button>()->SetInteractable(isReady);
    ShowName(*m_Name, isReady ? m_Label : "");
    m_Icon->SetActive(isReady);
    m_RedPoint->SetActive(isReady);
    m_Why->SetActive(!isReady);
}

void DailyEntry::AskForTime()
{
    // The notice opens in either case; the request for the time goes out only when there is a
    // network.
    if (engine::Reachability::IsReachable())
        ValidateManager::OnTimeWanted.Raise();
    UIExtension::OpenUIForm(UIFormId::NetworkNoticeForm);
}

// Our server may still answer.
std::string DailyEntry::WhyItWaits()
{
    const std::string why = ValidateManager::WhyNotConfirmed();
    return why == "Silence" ? "Loading..." : why + ".Title";
}

void DailyEntry::ShowName(engine::Text& text, const std::string& name)
{
    engine::TextStyle style = text.Style();
    style.wrap = name.empty();
    text.SetStyle(style);
    text.SetKey(name.empty() ? WhyItWaits() : name);
}

// Offline a notice opens; and while the clock can't be trusted, the server is asked.
void DailyEntry::Open()
{
    const bool isOnline = engine::Reachability::IsReachable();
    if (NetworkManager* network = NetworkManager::Instance())
        network->ShowImage();
    if (isOnline && ValidateManager::IsTimeValidated()) {
        UIExtension::OpenUIForm(m_Form);
        return OnOpened();
    }
    if (isOnline)
        ValidateManager::OnTimeWanted.Raise();
    else
        UIExtension::OpenUIForm(UIFormId::NetworkNoticeForm);
    // Reached only if the form did not open, to show the present state and reason.
    Refresh();
}

} // namespace Corvane
