/*
 * Lists the player's heroes in cells laid out beforehand and shows one equipped hero above them.
 * OnOpen subscribes to the equip, unequip and upgrade events of HeroManager and fills the form
 * once; after that each event runs RefreshForm again. OnClose drops the subscriptions, which hold
 * a pointer to this form.
 */
#include "heroes/HeroListForm.h"

#include "core/UISoundManager.h"
#include "engine/scene/Fields.h"
#include "heroes/HeroManager.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(HeroListForm);

void HeroListForm::Describe(engine::Fields& f)
{
    f("heroEquippedObject", heroEquippedObject);
    f("heroEquippedName", heroEquippedName);
    f("Attributes", m_Attributes);
    f("attributeOne", attributeOne);
    f("attributeTwo", attributeTwo);
    f("heroList", heroList);
    f("HideGuideArrow", &HeroListForm::HideGuideArrow);
}

void HeroListForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    m_Events += HeroManager::OnHeroEquipSuccess.Subscribe([this](int) { RefreshForm(); });
    m_Events += HeroManager::OnHeroUnequipSuccess.Subscribe(this, &HeroListForm::RefreshForm);
    m_Events += HeroManager::OnHeroUpgradeSuccess.Subscribe(this, &HeroListForm::RefreshForm);
    RefreshForm();
    UISoundManager::PlayButtonClickSound();
}

void HeroListForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    m_Events.Release();
    m_Arrow.Hide();
    UGuiForm::OnClose(isShutdown, userData);
}

void HeroListForm::RefreshForm()
{
    const HeroBO* first = nullptr;
    std::vector<Hero*> shown;
    for (const auto& cell : heroList) {
        // The cell brings its hero's id along, and the lookup tells whether the player has him.
        // Cells without an owned hero vanish instead of showing the empty look.
        const HeroBO* hero = HeroShop::GetBuyHeroById(cell->Id());
        cell->Object().SetActive(hero);
        if (!hero)
            continue;
        cell->Show(hero);
        shown.push_back(cell.Get());
        // First by the order of the cells, not by slot number.
        if (hero->equipped && !first)
            first = hero;
    }
    ShowFirst(first);

    // With a single hero there is nothing to choose.
    if (shown.size() > 1)
        m_Arrow.Show(shown[1]->Object(), &CurrencyManager::IsHeroOpenEquipGuide);
}

void HeroListForm::ShowFirst(const HeroBO* hero)
{
    // Null is allowed here: Hero::Show then draws the empty place.
    heroEquippedObject->Show(hero);
    heroEquippedName->SetKey(hero ? hero->Name : "Empty");
    m_Attributes->SetActive(hero);
    if (!hero)
        return;
    attributeOne->SetContent(hero->DamageText());
    attributeTwo->SetContent(hero->HealthText());
}

} // namespace Corvane
