/*
 * Runs the legion mode on top of RushForm, where only the highest level can be started and lower
 * ones show as completed. It leaves CanAutoComplete at false, so a key always leads into a battle
 * here. Browsing moves the saved selection, and closing the form puts it back to the highest
 * level.
 */
#include "events/rush/RomeRushForm.h"

#include "core/screens/UIExtension.h"
#include "datatables/EventTables.h"
#include "engine/scene/Fields.h"
#include "state/RushLevels.h"

namespace Corvane
{

REGISTER_COMPONENT(RomeRushForm);

void RomeRushForm::Describe(engine::Fields& f)
{
    RushForm::Describe(f);
    f("m_StartBtn", m_StartBtn);
    f("m_CompleteObj", m_CompleteObj);
}

void RomeRushForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    RushForm::OnClose(isShutdown, userData);
    if (!isShutdown)
        m_Mode.Select(m_Mode.Highest()); // what is passed was only looked at
}

RushForm::Level RomeRushForm::ReadLevel(int level)
{
    drRomeRush = FindRushLevel<DRRomeRush>(level);
    return {drRomeRush->LevelTitle, std::to_string(drRomeRush->Award), drRomeRush->MapId, drRomeRush->BuildId};
}

void RomeRushForm::ShowProgress() const
{
    UIExtension::OpenUIForm(UIFormId::ZombieRushNumForm, drRomeRush->Num);
}

void RomeRushForm::CreditReward()
{
    if (const int64_t bottles = CreditRedBottles(); bottles > 0)
        Fly(bottles, FlyType::RuneUi);
}

void RomeRushForm::UpdateInfo()
{
    // The base must go first, since it reads the row and sets the arrows. With level 4 the
    // highest, level 3 shows the completed mark and level 4 the start button.
    RushForm::UpdateInfo();
    m_StartBtn->SetActive(IsCurLevel());
    m_CompleteObj->SetActive(!IsCurLevel());
}

} // namespace Corvane
