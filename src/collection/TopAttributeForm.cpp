/*
 * Keeps two texts, damage and health, in step with the player's total boosts. One handler fills
 * both from PlayerAttributeManager::GetBoosts. It runs whenever the component is enabled, and
 * after a successful change to cards, skills, runes or hero equipment, to whose events OnStarted
 * subscribes it.
 */
#include "collection/TopAttributeForm.h"

#include "boosts/BoostText.h"
#include "cards/CardAttributeManager.h"
#include "collection/PlayerAttributeManager.h"
#include "engine/scene/Fields.h"
#include "heroes/equipment/HeroEquipmentAttributeManager.h"
#include "runes/RuneAttributeManager.h"
#include "skills/SkillAttributeManager.h"

namespace Corvane
{

REGISTER_COMPONENT(TopAttributeForm);

void TopAttributeForm::Describe(engine::Fields& f)
{
    f("damageBoosts", damageBoosts);
    f("healthBoosts", healthBoosts);
}

void TopAttributeForm::OnStarted()
{
    for (engine::Event<>* change :
         {&CardAttributeManager::OnCardBuyOrUpgradeSuccess, &SkillAttributeManager::OnSkillBuyOrUpgradeSuccess,
          &RuneAttributeManager::OnRuneUpgradeOrResetSuccess,
          &HeroEquipmentAttributeManager::OnEquipmentUpgradeSuccess})
        m_Events += change->Subscribe(this, &TopAttributeForm::CardBuyOrUpgradeSuccessBack);
}

void TopAttributeForm::CardBuyOrUpgradeSuccessBack()
{
    const auto boosts = PlayerAttributeManager::GetBoosts();
    // at() throws when the key is absent, so the totals must hold both damage and health, even
    // when nothing raises them.
    damageBoosts->SetContent(BoostText(CardAttribute::damage, boosts.at(CardAttribute::damage)));
    healthBoosts->SetContent(BoostText(CardAttribute::health, boosts.at(CardAttribute::health)));
}

} // namespace Corvane
