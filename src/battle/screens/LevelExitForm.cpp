/*
 * Asks before a battle is left and shows what kind of thing is at stake: coins, bells or a key.
 * Confirming collects the coins, then either ends the battle directly or opens LevelCompleteForm
 * to settle the earnings.
 */
#include "battle/screens/LevelExitForm.h"

#include "battle/GameManager.h"
#include "core/GameEntry.h"
#include "core/screens/UIExtension.h"
#include "core/utils/AssetUtility.h"
#include "engine/scene/Fields.h"
#include "rewards/DropCoin.h"
#include "rewards/ItemIconHelper.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(LevelExitForm);

void LevelExitForm::Describe(engine::Fields& f)
{
    f("Coins", m_Coins);
    f("Key", m_Key);
    f("Bells", m_Bells);
    f("KeyPicture", m_KeyPicture);
    f("LevelExitBtn", &LevelExitForm::LevelExitBtn);
}

void LevelExitForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    isExit = false;
    const GameManager& game = *GameManager::Instance();
    m_Coins->SetActive(game.IsDropCoinLevel());
    m_Bells->SetActive(game.IsHolidayActivityLevel());
    // Relies on the two switches set just above; the key is what remains when neither coins nor
    // bells apply.
    m_Key->SetActive(!m_Coins->IsActiveSelf() && !m_Bells->IsActiveSelf());
    const int key = game.IsZombieLevel() ? 4 : game.IsRomeLevel() ? 5 : 6; // among the rewards
    AssetUtility::SetAttributeIcon(ItemIconHelper::GetIconPath(key), m_KeyPicture.Get());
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
    // Sets the flag and tests its old value in one step, so a second tap does nothing until OnOpen
    // clears it.
    if (std::exchange(isExit, true))
        return;
    GameManager& game = *GameManager::Instance();
    CurrencyManager& store = CurrencyManager::Instance();
    if (game.IsBattleDecided()) { // a base has fallen behind this question
        Close();
        return;
    }
    // Comes before the test, so that whatever it brings in counts as earnings.
    DropCoin::CollectBattleCoins();
    if (store.GetBattleCoins() == 0 && store.GetBattleBell() == 0) {
        game.LevelFail(500, true);
        GameEntry::Base->ResetNormalGameSpeed();
    } else {
        // The true arrives there as isFail, and that form closes this one while it opens.
        UIExtension::OpenUIForm(UIFormId::LevelCompleteForm, true);
        game.SetBattleType(BattleType::BattleFail);
    }
}

} // namespace Corvane
