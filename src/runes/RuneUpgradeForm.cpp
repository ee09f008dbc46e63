/*
 * Shows one rune with its present and next worth, and buys a level on request. ShowRune draws
 * everything from RuneShop and the bottle count, both on opening and after a purchase.
 * RuneUpgradeManager decides whether the purchase goes through; only then is the form redrawn and
 * the event raised for the tree behind it.
 */
#include "runes/RuneUpgradeForm.h"

#include "boosts/BoostText.h"
#include "core/UISoundManager.h"
#include "core/visual/ColorUtils.h"
#include "engine/scene/Fields.h"
#include "engine/ui/SecondTap.h"
#include "runes/RuneUpgradeManager.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(RuneUpgradeForm);

void RuneUpgradeForm::Describe(engine::Fields& f)
{
    f("runeObject", runeObject);
    f("title", title);
    f("description", description);
    f("attrOne", attrOne);
    f("Closed", m_Closed);
    f("upgradeButton", upgradeButton);
    f("upgradeButtonObject", upgradeButtonObject);
    f("upgradeMaxButtonObject", upgradeMaxButtonObject);
    f("levelUpSkeleton", levelUpSkeleton);
    f("Upgrade", &RuneUpgradeForm::Upgrade);
}

void RuneUpgradeForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    engine::SecondTap::Ignore(); // its button lies where runes do
    // Opened without an id it takes 0, and ShowRune leaves the form as it is if the shop has no
    // such rune.
    m_Id = userData.Or(0);
    ShowRune();
    UISoundManager::PlayButtonClickSound();
}

void RuneUpgradeForm::ShowRune()
{
    const RuneBO* rune = RuneShop::GetRuneBO(m_Id);
    if (!rune)
        return;
    const bool isFull = rune->IsFull();
    runeObject->Show(*rune);
    title->SetKey(rune->Name);
    description->SetKey(rune->Description);

    // A rune with a single level is a switch.
    const auto boostAt = [rune](int level) { return BoostText(rune->Type, rune->LevelUpgradeMap[level]); };
    // LevelUpgradeMap ends at MaxLevel, so Level + 1 is looked up only while the rune isn't full.
    if (rune->MaxLevel > 1)
        attrOne->Show(rune->Type, boostAt(rune->Level), isFull ? "" : boostAt(rune->Level + 1));
    else
        attrOne->Object().SetActive(false);

    // A closed rune shows m_Closed and no button; an open or full one shows the button, with the
    // face that fits.
    m_Closed->SetActive(!isFull && !rune->IsOpen);
    upgradeButton->Object().SetActive(isFull || rune->IsOpen);
    const bool canUpgrade =
        !isFull && CurrencyManager::Instance().GetRedBottles() >= RuneUpgradeManager::upgardeRedBottoms;
    upgradeButton->SetInteractable(canUpgrade);
    ColorUtils::SetButtonColorState(*upgradeButton, canUpgrade);
    upgradeButtonObject->SetActive(!isFull);
    upgradeMaxButtonObject->SetActive(isFull);
}

void RuneUpgradeForm::Upgrade()
{
    if (!RuneUpgradeManager::UpgradeRuneById(m_Id))
        return;
    ShowRune();
    levelUpSkeleton->Object().SetActive(true);
    levelUpSkeleton->Play("rune", false);
    UISoundManager::PlayCardUpgradeSound();
    // Raised after the level and the open states have changed, since RunePanel reads both from
    // RuneShop.
    OnRuneUpgradeSuccess.Raise(m_Id);
}

} // namespace Corvane
