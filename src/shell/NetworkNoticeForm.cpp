#include "core/screens/UGuiForm.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Text.h"
#include "state/ValidateManager.h"

namespace Corvane
{

// Says why something has to wait: for the network, for our server, or for the right time. Who has asked the server in
// vain brings the key of what to say of it.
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
        const auto failure = userData.Or(std::string());
        std::string reason = ValidateManager::WhyNotConfirmed();
        const bool hasFailed = reason != "Network" && !failure.empty();
        if (hasFailed)
            reason = "Silence";
        const bool isClockWrong = reason == "Clock";
        m_Title->SetKey(reason + ".Title");
        m_Content->SetKey(hasFailed ? failure : reason + ".Message");
        m_NoNetwork->SetActive(!isClockWrong);
        m_WrongClock->SetActive(isClockWrong);
    }

private:
    engine::Ref<engine::Text> m_Title, m_Content;
    engine::Ref<engine::SceneObject> m_NoNetwork, m_WrongClock;
};

REGISTER_COMPONENT(NetworkNoticeForm);

} // namespace Corvane
