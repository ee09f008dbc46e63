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

    void OnInit(const framework::UserData& userData) override
    {
        UGuiForm::OnInit(userData);
        m_Events += ValidateManager::OnTimeTold.Subscribe([this] {
            if (IsAvailable())
                Explain();
        });
    }

    void OnOpen(const framework::UserData& userData) override
    {
        UGuiForm::OnOpen(userData);
        m_Failure = userData.Or(std::string());
        Explain();
    }

private:
    void Explain()
    {
        std::string reason = ValidateManager::WhyNotConfirmed();
        const bool hasFailed = reason != "Network" && !m_Failure.empty();
        if (hasFailed)
            reason = "Silence";
        else if (reason == "Silence" && ValidateManager::IsTimeConfirmed())
            return Close(); // it has answered meanwhile
        const bool isClockWrong = reason == "Clock";
        m_Title->SetKey(reason + ".Title");
        m_Content->SetKey(hasFailed ? m_Failure : reason + ".Message");
        m_NoNetwork->SetActive(!isClockWrong);
        m_WrongClock->SetActive(isClockWrong);
    }

    std::string m_Failure;
    engine::Ref<engine::Text> m_Title, m_Content;
    engine::Ref<engine::SceneObject> m_NoNetwork, m_WrongClock;
};

REGISTER_COMPONENT(NetworkNoticeForm);

} // namespace Corvane
