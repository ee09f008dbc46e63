#include "start/ProcedureMenu.h"

#include "core/GameEntry.h"
#include "framework/events/Events.h"
#include "shell/StartForm.h"
#include "start/ProcedureChangeScene.h"

namespace Corvane
{

REGISTER_PROCEDURE(ProcedureMenu);

void ProcedureMenu::OnEnter()
{
    m_Events += GameEntry::Event->On<framework::UIFormOpened>().Subscribe([this](const framework::UIFormOpened& news) {
        if (news.userData.Is(this))
            m_StartFormForm = dynamic_cast<StartForm*>(news.form.Get());
    });
    m_StartGame = false;
}

void ProcedureMenu::OnUpdate(float, float)
{
    Machine().SetData("NextSceneId", GameEntry::Config->GetInt("Scene.Main"));
    ChangeState<ProcedureChangeScene>();
}

void ProcedureMenu::OnLeave(bool)
{
    m_Events.Release();
}

} // namespace Corvane
