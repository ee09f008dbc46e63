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
    m_Camp = CopyChoice::Follow();
    m_Waited = 0;
}

// Whoever has played on another device sees that camp, and not first the one of this morning. A server that does not
// answer keeps him for a moment only.
void ProcedureMenu::OnUpdate(float, float realElapsed)
{
    constexpr float LongestWait = 1.5f;
    m_Waited += realElapsed;
    const bool isReplaced = m_Camp->IsDone() && m_Camp->Result() == CopyChoice::Camp::Replaced;
    const bool isOnItsWay = !m_Camp->IsDone() && CopyChoice::IsDue();
    if (isReplaced || isOnItsWay || (!m_Camp->IsDone() && m_Waited < LongestWait))
        return;
    Machine().SetData("NextSceneId", GameEntry::Config->GetInt("Scene.Main"));
    ChangeState<ProcedureChangeScene>();
}

void ProcedureMenu::OnLeave(bool)
{
    m_Events.Release();
}

} // namespace Corvane
