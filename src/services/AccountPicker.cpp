#include "services/AccountPicker.h"

#include "engine/base/Log.h"
#include "engine/platform/Assets.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "services/ServerAccounts.h"

using namespace engine;

namespace services
{

REGISTER_COMPONENT(AccountPicker);

namespace
{

constexpr const char* Asset = "Assets/GameMain/Templates/AccountPicker.json";
constexpr Color Advice{0.42f, 0.23f, 0.11f}, Refusal{0.7f, 0.22f, 0.18f};

const char* HintFor(int status)
{
    switch (status) {
    case 400:
        return "SignIn.BadAddress";
    case 401:
        return "SignIn.Wrong";
    case 409:
        return "SignIn.Taken";
    case 429:
        return "SignIn.Wait";
    default:
        return "SignIn.Away";
    }
}

} // namespace

void AccountPicker::Open(Success success, Failure failure)
{
    SceneObject& object = Instantiate(ParseTemplate(Assets::Read(Asset), Asset), &World::Root());
    AccountPicker& picker = *object.Get<AccountPicker>();
    picker.m_Success = std::move(success);
    picker.m_Failure = std::move(failure);
}

void AccountPicker::Describe(Fields& f)
{
    f("AccountsPage", m_AccountsPage);
    f("EntryPage", m_EntryPage);
    f("Account", m_Account);
    f("Nobody", m_Nobody);
    f("AddressInput", m_AddressInput);
    f("PasswordInput", m_PasswordInput);
    f("EntryTitle", m_Title);
    f("HintText", m_HintText);
    f("EnterButton", m_EnterButton);
    f("EnterText", m_EnterText);
    f("BackButton", m_BackButton);
    f("Open", m_OpenEye);
    f("Closed", m_ClosedEye);
    f("Cancel", &AccountPicker::Cancel);
    f("EnterAnother", &AccountPicker::EnterAnother);
    f("EnterNew", &AccountPicker::EnterNew);
    f("Back", &AccountPicker::Back);
    f("Enter", &AccountPicker::Enter);
    f("ShowPassword", &AccountPicker::ShowPassword);
}

void AccountPicker::OnCreated()
{
    Object().ForEachBelow<Text>([](Text& text) { text.Localize(); });
    m_AddressInput->SetNext(*m_PasswordInput);
    m_PasswordInput->SetNext(*m_AddressInput);
    m_AddressInput->OnSubmit.Add(this, [this] { m_PasswordInput->Focus(); });
    m_PasswordInput->OnSubmit.Add(this, &AccountPicker::Enter);

    const std::vector<std::string> known = ServerAccounts::KnownAddresses();
    m_Nobody->SetActive(known.empty());
    for (const std::string& address : known) {
        SceneObject& row = m_Account->Copy(m_Account->Parent());
        row.SetName(address);
        row.FindDeep("Address")->Get<Text>()->SetContent(address);
        row.Get<Button>()->OnClick.Add(this, [this, address] { ShowEntry(address, false); });
        row.SetActive(true);
    }
    ShowPage(false);
}

// Whoever waits for an answer gets one, also when a restart takes the picker away.
void AccountPicker::OnDestroyed()
{
    if (const Failure failure = std::exchange(m_Failure, nullptr))
        failure("CLOSED");
}

void AccountPicker::Cancel()
{
    const Failure failure = std::exchange(m_Failure, nullptr);
    Object().Destroy();
    failure("CANCELLED");
}

void AccountPicker::EnterAnother()
{
    ShowEntry("", false);
}

void AccountPicker::EnterNew()
{
    ShowEntry("", true);
}

void AccountPicker::Back()
{
    ShowPage(false);
}

void AccountPicker::ShowPassword()
{
    SetPasswordHidden(!m_PasswordInput->IsHidden());
}

void AccountPicker::SetPasswordHidden(bool isHidden)
{
    m_PasswordInput->SetHidden(isHidden);
    m_OpenEye->SetActive(!isHidden);
    m_ClosedEye->SetActive(isHidden);
}

void AccountPicker::ShowPage(bool isEntry)
{
    m_AccountsPage->SetActive(!isEntry);
    m_EntryPage->SetActive(isEntry);
}

void AccountPicker::ShowEntry(const std::string& address, bool create)
{
    ShowPage(true);
    m_Creates = create;
    m_Title->SetKey(create ? "SignIn.New" : address.empty() ? "SignIn.Another" : "Sign Google");
    m_HintText->SetKey(create ? "SignIn.Rule" : "");
    m_HintText->SetColor(Advice);
    m_AddressInput->SetContent(address);
    m_AddressInput->SetReadOnly(!address.empty());
    m_PasswordInput->SetContent("");
    SetPasswordHidden(true);
    SetBusy(false);
    (address.empty() ? m_AddressInput : m_PasswordInput)->Focus();
}

void AccountPicker::SetBusy(bool isBusy)
{
    m_EnterText->SetKey(isBusy ? "Loading..." : m_Creates ? "SignIn.Create" : "Sign Google");
    for (const Ref<SceneObject>& button : {m_EnterButton, m_BackButton})
        button->Get<Button>()->SetInteractable(!isBusy);
}

void AccountPicker::ShowRefusal(int status)
{
    constexpr size_t ShortestPassword = 8;
    const bool isShort = status == 400 && m_PasswordInput->Content().size() < ShortestPassword;
    m_HintText->SetKey(isShort ? "SignIn.Rule" : HintFor(status));
    m_HintText->SetColor(Refusal);
    SetBusy(false);
}

void AccountPicker::Enter()
{
    if (m_EnterButton->Get<Button>()->IsInteractable())
        Ask(Ref<AccountPicker>(this));
}

Task<> AccountPicker::Ask(Ref<AccountPicker> self)
{
    self->SetBusy(true);
    const ServerAccounts::Entry entry{self->m_AddressInput->Content(), self->m_PasswordInput->Content(),
                                      self->m_Creates};
    ServerAccounts::Entered entered;
    try {
        entered = co_await ServerAccounts::Enter(entry);
    } catch (const std::exception& error) {
        Log::Info("Nobody could be signed in: {0}", error.what());
    }
    if (!self)
        co_return;
    if (entered.idToken.empty()) {
        self->ShowRefusal(entered.status);
        co_return;
    }
    const Success success = std::exchange(self->m_Success, nullptr);
    self->m_Failure = nullptr;
    self->Object().Destroy();
    success(entered.idToken + "|" + entry.email);
}

} // namespace services
