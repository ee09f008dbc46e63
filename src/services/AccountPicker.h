#pragma once

#include "engine/base/Ref.h"
#include "engine/base/Task.h"
#include "engine/scene/Component.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"

#include <functional>
#include <string>
#include <vector>

namespace services
{

// Lets the player choose the account that he signs in with. It belongs to the device and not to the game, so it stands
// above all screens.
class AccountPicker : public engine::Component
{
public:
    using Success = std::function<void(std::string message)>; // ID token, "|", address
    using Failure = std::function<void(std::string code)>;

    // Exactly one of the two is called, also when the picker goes away with a run of the game.
    static void Open(Success success, Failure failure);

    void Describe(engine::Fields& f) override;
    void OnCreated() override;
    void OnDestroyed() override;

private:
    void Cancel();
    void EnterAnother();
    void EnterNew();
    void Back();
    void Enter();
    void ShowPassword(); // or hides it again

    void ShowEntry(const std::string& address, bool create);
    void ShowPage(bool isEntry);
    void SetPasswordHidden(bool isHidden);
    void ShowRefusal(int status);
    void SetBusy(bool isBusy);
    static engine::Task<> Ask(engine::Ref<AccountPicker> self);

    engine::Ref<engine::SceneObject> m_AccountsPage, m_EntryPage, m_Account, m_Nobody;
    engine::Ref<engine::InputField> m_AddressInput, m_PasswordInput;
    engine::Ref<engine::Text> m_Title, m_HintText, m_EnterText;
    engine::Ref<engine::SceneObject> m_EnterButton, m_BackButton, m_OpenEye, m_ClosedEye;

    Success m_Success;
    Failure m_Failure;
    bool m_Creates = false;
};

} // namespace services
