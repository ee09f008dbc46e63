#pragma once

#include "core/screens/UGuiForm.h"
#include "start/ProcedureMenu.h"

namespace Corvane
{

// A plain menu: start, settings, about, quit.
class MenuForm : public UGuiForm
{
public:
    void OnStartButtonClick();
    void OnSettingButtonClick();
    void OnAboutButtonClick();
    void OnQuitButtonClick();

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

protected:
    engine::Ref<engine::SceneObject> m_QuitButton;

private:
    engine::Ref<ProcedureMenu> m_ProcedureMenu;
};

// The same menu on the loading picture.
class LoadingBgForm : public MenuForm
{
};

} // namespace Corvane
