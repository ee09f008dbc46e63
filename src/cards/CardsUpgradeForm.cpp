#include "cards/CardsUpgradeForm.h"

#include "boosts/BoostText.h"
#include "boosts/CardColorExtensions.h"
#include "cards/CardAttributeManager.h"
#include "cards/CardShop.h"
#include "cards/CardUpgradeManager.h"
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

    // A card raises one or two attributes.
    const Boosts now = CardAttributeManager::GetBoostsByCardLevel(m_Id, owned->Level());
    const Boosts next = CardAttributeManager::GetBoostsByCardLevel(m_Id, owned->Level() + 1);
    auto boost = now.begin();
    for (const auto& row : {attrOne, attrTwo}) {
        boost = std::find_if(boost, now.end(), [&](const auto& b) { return b.second != 0 && next.at(b.first) != 0; });
        if (boost == now.end()) {
            row->Object().SetActive(false);
            continue;
        }
        const CardAttribute attribute = boost->first;
        row->Show(attribute, BoostText(attribute, boost->second), BoostText(attribute, next.at(attribute)));
        ++boost;
    }
}

void CardsUpgradeForm::OnUpgradeButtonClicked()
{
    if (!CardUpgradeManager::UpgradeCardById(m_Id))
        return;
    CardAttributeManager::refreshCalculateAttribute(); // the grid hears of it too
    ShowCard();
    card->PlayLevelUp();
    UISoundManager::PlayCardUpgradeSound();
    SysEventLogger::LogEvent(SysLogEnum::FunctionNameFirst::Card, SysLogEnum::FunctionNameSecond::CardUpgrade,
                             SysLogEnum::ActionType::Upgrade, SysLogEnum::ActionObject::Card, m_Id,
                             CardShop::GetBuyAllCards().Find(m_Id)->Level());
}

} // namespace Corvane
