#include "battle/screens/LevelExitForm.h"

#include "battle/GameManager.h"
#include "core/GameEntry.h"
#include "core/screens/UIExtension.h"
#include "engine/scene/Fields.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(LevelExitForm);

void LevelExitForm::Describe(engine::Fields& f)
{
    f("LevelExitBtn", &LevelExitForm::LevelExitBtn);
}

void LevelExitForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    isExit = false;
    m_Events += GameManager::OnLevelFail.Subscribe([this] { Close(); });
}

void LevelExitForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    UGuiForm::OnClose(isShutdown, userData);
    m_Events.Release();
    isExit = true;
}

void LevelExitForm::LevelExitBtn()
{
    if (std::exchange(isExit, true))
        return;
    GameManager& game = *GameManager::Instance();
    CurrencyManager& store = CurrencyManager::Instance();
    if (game.IsBattleDecided()) // a base has fallen behind this question
        Close();
    else if (store.GetBattleCoins() == 0 && store.GetBattleBell() == 0) {
        game.LevelFail(500, true);
        GameEntry::Base->ResetNormalGameSpeed();
    }
    else {
        UIExtension::OpenUIForm(UIFormId::LevelCompleteForm, true);
        game.SetBattleType(BattleType::BattleFail);
    }
}

} // namespace Corvane
