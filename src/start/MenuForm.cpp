/*
 * Passes the clicks of the menu on: start goes to the ProcedureMenu that opened the form, the
 * others to UIExtension. The procedure is held only from OnOpen to OnClose.
 */
#include "start/MenuForm.h"

#include "core/GameEntry.h"
#include "core/screens/UIExtension.h"
#include "engine/FrameLoop.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"

namespace Corvane
{

REGISTER_COMPONENT(MenuForm);
REGISTER_COMPONENT(LoadingBgForm);

void MenuForm::Describe(engine::Fields& f)
{
    // A form may lack this button, so OnOpen checks it before use.
    f.Optional("m_QuitButton", m_QuitButton);
    f("OnStartButtonClick", &MenuForm::OnStartButtonClick);
    f("OnSettingButtonClick", &MenuForm::OnSettingButtonClick);
    f("OnAboutButtonClick", &MenuForm::OnAboutButtonClick);
    f("OnQuitButtonClick", &MenuForm::OnQuitButtonClick);
}

void MenuForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    // The data has to hold exactly a ProcedureMenu pointer. With anything else the form still
    // opens, but start does nothing and the quit button is not switched on.
    auto* const* procedure = userData.As<ProcedureMenu*>();
    m_ProcedureMenu = procedure ? *procedure : nullptr;
    if (!m_ProcedureMenu)
        engine::Log::Warning("ProcedureMenu is invalid when open MenuForm.");
    else if (m_QuitButton)
        m_QuitButton->SetActive(true); // only an iPhone would hide it
}

void MenuForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    m_ProcedureMenu = nullptr;
    UGuiForm::OnClose(isShutdown, userData);
}

void MenuForm::OnStartButtonClick()
{
    if (m_ProcedureMenu)
        m_ProcedureMenu->StartGame();
}

void MenuForm::OnSettingButtonClick()
{
    UIExtension::OpenUIForm(UIFormId::SettingForm);
}

void MenuForm::OnAboutButtonClick()
{
    UIExtension::OpenUIForm(UIFormId::AboutForm);
}

void MenuForm::OnQuitButtonClick()
{
    UIExtension::AskQuitGame();
}

} // namespace Corvane
