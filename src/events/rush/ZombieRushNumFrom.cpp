/*
 * Counts kills over a battle and closes itself once there are enough. Each defeat raises an event
 * that makes it read the shared count again, so it keeps no count of its own.
 */
#include "events/rush/ZombieRushNumFrom.h"

#include "engine/scene/Fields.h"
#include "state/BattleState.h"

#include <fmt/format.h>

namespace Corvane
{

REGISTER_COMPONENT(ZombieRushNumFrom);

void ZombieRushNumFrom::Describe(engine::Fields& f)
{
    f("m_NumText", m_NumText);
}

void ZombieRushNumFrom::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    // Set before the first UpdateNum, which compares with it; opened without a number, it keeps
    // the one it had.
    NeedNum = userData.Or(NeedNum);
    m_Events += BattleState::OnActivityCountDefeat.Subscribe(this, &ZombieRushNumFrom::UpdateNum);
    m_Events += BattleState::OnHideActivityMap.Subscribe([this] { Close(); }); // the battle was lost or left
    UpdateNum();
}

void ZombieRushNumFrom::OnClose(bool isShutdown, const framework::UserData& userData)
{
    m_Events.Release();
    UGuiForm::OnClose(isShutdown, userData);
}

void ZombieRushNumFrom::UpdateNum()
{
    const int kills = BattleState::defeatCur;
    m_NumText->SetContent(fmt::format("{}/{}", kills, NeedNum));
    // At 19 of 20 it stays; at 20 it shows 20/20 and closes. More kills than needed close it too.
    if (kills >= NeedNum)
        Close();
}

} // namespace Corvane
