/*
 * Shows one owned card beside what its next level would bring, and raises it when the button is
 * pressed. OnOpen keeps the card's id, and ShowCard fills the form from the shop's entry for that
 * id, so opening and a successful upgrade take the same path. After an upgrade the attributes are
 * recalculated before the form is filled again; the animation, the sound and the log entry follow.
 */
#include "cards/CardsUpgradeForm.h"

#include "boosts/BoostText.h"
#include "boosts/CardAttributeExtensions.h"
#include "boosts/CardColorExtensions.h"
#include "cards/CardAttributeManager.h"
#include "cards/CardShop.h"
#include "cards/CardUpgradeManager.h"
#include "core/GameEntry.h"
#include "core/UISoundManager.h"
#include "core/reports/SysEventLogger.h"
#include "core/visual/ColorUtils.h"
#include "engine/scene/Fields.h"

namespace Corvane
{

REGISTER_COMPONENT(CardsUpgradeForm);

void CardsUpgradeForm::Describe(engine::Fields& f)
{
    f("card", card);
    f("title", title);
    f("rarity", rarity);
    f("description", description);
    f("attrOne", attrOne);
    f("attrTwo", attrTwo);
    f("Others", m_Others);
    f("upgradeButton", upgradeButton);
    f("OnUpgradeButtonClicked", &CardsUpgradeForm::OnUpgradeButtonClicked);
}

void CardsUpgradeForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    m_Id = userData.Or(0);
    ShowCard();
    UISoundManager::PlayButtonClickSound();
}

void CardsUpgradeForm::ShowCard()
{
    // When the player doesn't own the id, the form stays as it was.
    const CardBO* owned = CardShop::GetBuyAllCards().Find(m_Id);
    if (!owned)
        return;
    card->Show(*owned);
    title->SetKey(owned->Name);
    description->SetKey(owned->Description);
    rarity->SetContent(CardColorExtensions::ToRarityString(owned->Color));
    rarity->SetColor(CardColorExtensions::GetColor(owned->Color));
    const bool canUpgrade = owned->RemainBuyCount >= CardUpgradeManager::GetUpgradeCost(owned->Level());
    upgradeButton->SetInteractable(canUpgrade);
    ColorUtils::SetButtonColorState(*upgradeButton, canUpgrade);

    // Two attributes with their values, and the names of the others.
    const Boosts now = CardAttributeManager::GetBoostsByCardLevel(m_Id, owned->Level());
    const Boosts next = CardAttributeManager::GetBoostsByCardLevel(m_Id, owned->Level() + 1);
    // Both rows go off first, because the loop reads their active state to see which of them is
    // still free.
    attrOne->Object().SetActive(false);
    attrTwo->Object().SetActive(false);
    std::string others;
    for (const auto& [attribute, value] : now) {
        if (value == 0 || next.at(attribute) == 0)
            continue;
        // The first attribute takes attrOne and the second attrTwo. From the third on both are
        // active, so it is only named: of A, B, C and D the last two become "C, D". This relies on
        // Show switching its row on.
        const auto& row = attrOne->Object().IsActiveSelf() ? attrTwo : attrOne;
        if (!row->Object().IsActiveSelf())
            row->Show(attribute, BoostText(attribute, value), BoostText(attribute, next.at(attribute)));
        else
            others += (others.empty() ? "" : ", ") + CardAttributeExtensions::GetDescription(attribute);
    }
    m_Others->Object().SetActive(!others.empty());
    m_Others->SetContent(GameEntry::Localization->GetString("Cards.AlsoRaises", others));
}

void CardsUpgradeForm::OnUpgradeButtonClicked()
{
    // A refused upgrade ends here, with no recalculation, sound or log entry.
    if (!CardUpgradeManager::UpgradeCardById(m_Id))
        return;
    CardAttributeManager::refreshCalculateAttribute(); // the grid hears of it too
    ShowCard();
    card->PlayLevelUp();
    UISoundManager::PlayCardUpgradeSound();
    // The card is looked up again after the upgrade, so Quantity is the level just reached.
    SysEventLogger::LogEvent({.Function = SysLogEnum::FunctionNameFirst::Card,
                              .Action = SysLogEnum::ActionType::Upgrade,
                              .FunctionSecond = SysLogEnum::FunctionNameSecond::CardUpgrade,
                              .ActionObject = SysLogEnum::ActionObject::Card,
                              .ActionObjectId = m_Id,
                              .Quantity = CardShop::GetBuyAllCards().Find(m_Id)->Level()});
}

} // namespace Corvane
