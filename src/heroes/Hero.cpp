/*
 * Fills one hero cell from a HeroBO or, given null, leaves it as an empty place. Describe ties the
 * fields to their names in the scene; Show then writes icon, stars and copy bar, and keeps the id
 * that EquipHero later hands to the hero's own form.
 */
#include "heroes/Hero.h"

#include "core/screens/UIExtension.h"
#include "core/utils/AssetUtility.h"
#include "engine/scene/Fields.h"
#include "heroes/HeroManager.h"

namespace Corvane
{

REGISTER_COMPONENT(Hero);

void Hero::Describe(engine::Fields& f)
{
    f("heroId", heroId);
    f("heroIcon", heroIcon);
    f("heroIconBg", heroIconBg);
    f("equipped", equipped);
    f("heroStarObject", heroStarObject);
    f("heroStar4", heroStar4);
    f("heroStar5", heroStar5);
    f("levelBarObject", levelBarObject);
    f("heroLevelUpProcessImg", heroLevelUpProcessImg);
    f("heroLevelUpProcessText", heroLevelUpProcessText);
    f("levelUpImg", levelUpImg);
    f("EquipHero", &Hero::EquipHero);
}

void Hero::Show(const HeroBO* hero)
{
    heroIconBg->SetActive(!hero);
    heroIcon->Object().SetActive(hero);
    heroStarObject->SetActive(hero);
    levelBarObject->SetActive(hero);
    equipped->SetActive(hero && hero->equipped);
    Object().Get<engine::Button>()->SetInteractable(hero);
    // Without a hero heroId keeps its last value, so Id() still answers; the button was switched
    // off above.
    if (!hero)
        return;

    heroId = hero->id;
    AssetUtility::SetAttributeIcon(AssetUtility::GetHeroAttributeAsset(hero->AssertsName), heroIcon.Get());
    heroStar4->SetActive(hero->Level >= 4);
    heroStar5->SetActive(hero->Level >= 5);

    // The bar is full or empty: a part of the copies raises nobody.
    const bool isLast = hero->Level >= HeroManager::LastLevel, canUpgrade = HeroManager::CanUpgrade(*hero);
    heroLevelUpProcessImg->SetFillAmount(isLast || canUpgrade ? 1 : 0);
    levelUpImg->SetActive(canUpgrade);
    // At the last star GetUpgradeCost answers with the largest int, which would stand in the text
    // as the price. Otherwise 4 copies at a price of 10 read 4/10.
    if (isLast)
        heroLevelUpProcessText->SetKey("Maxed");
    else
        heroLevelUpProcessText->SetContent(std::to_string(hero->remainBuyCount) + "/" +
                                           std::to_string(HeroManager::GetUpgradeCost(hero->Rarity, hero->Level + 1)));
}

void Hero::EquipHero()
{
    UIExtension::OpenUIForm(UIFormId::HeroEquipmentForm, heroId);
}

} // namespace Corvane
