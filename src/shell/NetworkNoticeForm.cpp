#include "core/screens/UGuiForm.h"
#include "engine/platform/Reachability.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Text.h"
#include "state/ValidateManager.h"

namespace Corvane
{

// Says why something has to wait: for the network, for our server, or for the right time.
class NetworkNoticeForm : public UGuiForm
{
public:
    void Describe(engine::Fields& f) override
    {
        f("Title", m_Title);
        f("content", m_Content);
        f("NoNetwork", m_NoNetwork);
        f("WrongClock", m_WrongClock);
    }

    void OnOpen(const framework::UserData& userData) override
    {
        UGuiForm::OnOpen(userData);
        const bool isTimeMissing = engine::Reachability::IsReachable() && !ValidateManager::IsTimeValidated();
        const bool isClockWrong = isTimeMissing && ValidateManager::IsTimeKnown();
        const std::string reason = isClockWrong ? "Clock" : isTimeMissing ? "Silence" : "Network";
        m_Title->SetKey(reason + ".Title");
        m_Content->SetKey(reason + ".Message");
        m_NoNetwork->SetActive(!isClockWrong);
        m_WrongClock->SetActive(isClockWrong);
    }

private:
    engine::Ref<engine::Text> m_Title, m_Content;
    engine::Ref<engine::SceneObject> m_NoNetwork, m_WrongClock;
};

REGISTER_COMPONENT(NetworkNoticeForm);

} // namespace Corvane
