/*
 * Lets the player equip, unequip and upgrade the one hero whose id came with OnOpen. The buttons
 * pass that id to HeroManager, and ShowHero then reads the hero afresh from HeroShop and redraws
 * the form, so no copy of his state is kept here. The guide arrow starts in OnOpen, ends with the
 * equip or upgrade button, and is hidden in OnClose.
 */
#include "heroes/HeroEquipForm.h"

#include "core/UISoundManager.h"
#include "core/visual/ColorUtils.h"
#include "engine/scene/Fields.h"
#include "heroes/HeroAttriAndSkills.h"
#include "heroes/HeroManager.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(HeroEquipForm);

namespace
{

constexpr engine::Color CanDo{1, 1, 1, 1}, WaitsForStar{0.5f, 0.5f, 0.5f, 1};

} // namespace

void HeroEquipForm::Describe(engine::Fields& f)
{
    f("heroObject", heroObject);
    f("levelUpSkeleton", levelUpSkeleton);
    f("heroName", heroName);
    f("damage", damage);
    f("health", health);
    f("Hint", m_Hint);
    for (size_t i = 0; i < m_SkillIcons.size(); ++i) {
        const std::string skill = "skill" + std::to_string(i + 1);
        f(skill + "Icon", m_SkillIcons[i]);
        f(skill + "Desc", m_SkillDescs[i]);
    }
    f("equipButton", equipButton);
    f("unequipButton", unequipButton);
    f("upgradeButton", upgradeButton);
    f("EquipHero", &HeroEquipForm::EquipHero);
    f("UnequipHero", &HeroEquipForm::UnequipHero);
    f("UpgradeHero", &HeroEquipForm::UpgradeHero);
}

void HeroEquipForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    m_Id = userData.Or(0);
    ShowHero();
    UISoundManager::PlayButtonClickSound();

    // ShowHero has to run before this, because the arrows go by the button states it has set.
    if (equipButton->Object().IsActive())
        m_Arrow.Show(equipButton->Object(), &CurrencyManager::IsHeroEquipGuide);
    if (upgradeButton->IsInteractable())
        m_Arrow.Show(upgradeButton->Object(), &CurrencyManager::IsHeroUpgradeGuide);
}

void HeroEquipForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    m_Arrow.Hide();
    UGuiForm::OnClose(isShutdown, userData);
}

void HeroEquipForm::ShowHero()
{
    // If the player has no hero with this id, the form keeps what it showed before.
    const HeroBO* hero = HeroShop::GetBuyHeroById(m_Id);
    if (!hero)
        return;
    heroObject->Show(hero);
    heroName->SetKey(hero->Name);
    damage->SetContent(hero->DamageText());
    health->SetContent(hero->HealthText());
    for (size_t i = 0; i < m_SkillIcons.size(); ++i) {
        // Index 0 is star 3 and index 2 is star 5. Skills ahead of his star are filled in as well,
        // just greyed.
        const int star = HeroManager::FirstLevel + static_cast<int>(i);
        HeroAttriAndSkills::ShowSkill(m_Id, star, *m_SkillDescs[i], *m_SkillIcons[i]);
        m_SkillDescs[i]->SetColor(hero->Level >= star ? CanDo : WaitsForStar);
    }
    m_Hint->Object().SetActive(hero->Level < HeroManager::LastLevel);
    // Star 3 has two skills ahead and star 4 has one; at star 5 the hint is already hidden, so its
    // text doesn't matter.
    m_Hint->SetKey(hero->Level == HeroManager::FirstLevel ? "Heroes.NextSkills" : "Heroes.LastSkill");
    equipButton->Object().SetActive(!hero->equipped);
    unequipButton->Object().SetActive(hero->equipped);
    const bool canUpgrade = HeroManager::CanUpgrade(*hero);
    upgradeButton->SetInteractable(canUpgrade);
    ColorUtils::SetButtonColorState(*upgradeButton, canUpgrade);
}

void HeroEquipForm::EquipHero()
{
    m_Arrow.Done();
    HeroManager::EquipHero(m_Id);
    ShowHero();
    UISoundManager::PlayButtonClickSound();
}

void HeroEquipForm::UnequipHero()
{
    HeroManager::UnequipHero(m_Id);
    ShowHero();
    UISoundManager::PlayButtonClickSound();
}

void HeroEquipForm::UpgradeHero()
{
    m_Arrow.Done();
    // A refusal means that nothing was spent or raised, so there is nothing to redraw and the
    // click is enough.
    if (!HeroManager::UpgradeHero(m_Id)) {
        UISoundManager::PlayButtonClickSound();
        return;
    }
    ShowHero();
    levelUpSkeleton->Object().SetActive(true);
    levelUpSkeleton->Play("hero", false);
    UISoundManager::PlayCardUpgradeSound();
}

} // namespace Corvane
