/*
 * Shows the base rates of a draw and, on a tap, a hero's attributes for two seconds. Opening fills
 * the rates and brings the panel to its closed state. Each tap first runs through
 * CloseHeroAttriPanel, so the shown id, the panel, what it covers and the timer change together.
 */
#include "heroes/equipment/HeroEquipmentPullRateForm.h"

#include "core/UISoundManager.h"
#include "engine/scene/Fields.h"
#include "heroes/HeroShop.h"
#include "heroes/equipment/DrawCenterManager.h"

#include <fmt/format.h>

namespace Corvane
{

REGISTER_COMPONENT(HeroEquipmentPullRateForm);

namespace
{

constexpr double ShownSeconds = 2;
constexpr int FirstLevel = 3; // of a hero who has just come

} // namespace

void HeroEquipmentPullRateForm::Describe(engine::Fields& f)
{
    f("yellowBottle", yellowBottle);
    f("common", common);
    f("rare", rare);
    f("epic", epic);
    f("legendary", legendary);
    f("heroName", heroName);
    f("heroAttriAndSkillsObject", heroAttriAndSkillsObject);
    f("heroShowExclude", heroShowExclude);
    f("ShowHeroAttri", &HeroEquipmentPullRateForm::ShowHeroAttri);
}

void HeroEquipmentPullRateForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    ShowCardSummoing();
    CloseHeroAttriPanel();
    UISoundManager::PlayButtonClickSound();
}

void HeroEquipmentPullRateForm::ShowCardSummoing()
{
    const HeroDrawRates rates = DrawCenterManager::GetBaseRates();
    // Seven significant digits without trailing zeros: 12.5 is written "12.5" and 3 is written
    // "3".
    const auto fill = [](engine::Text& text, float percent) { text.Fill(fmt::format("{:.7g}", percent)); };
    fill(*yellowBottle, rates.YellowBottle);
    fill(*common, rates.Common);
    fill(*rare, rates.Rare);
    fill(*epic, rates.Epic);
    fill(*legendary, rates.Legendary);
}

void HeroEquipmentPullRateForm::ShowHeroAttri(int heroId)
{
    UISoundManager::PlayButtonClickSound();
    // Compared before the panel closes, because closing sets the id to 0. For the same hero the
    // lookup is skipped and the panel stays closed.
    const bool wasShown = heroId == currentShowingHeroId;
    CloseHeroAttriPanel();
    const HeroBO* known = wasShown ? nullptr : HeroShop::GetAllHeros().Find(heroId);
    if (!known)
        return;
    // A copy, so that the level and count set here don't reach the shop's own hero.
    HeroBO hero = *known;
    hero.Level = FirstLevel;
    hero.remainBuyCount = 0;
    currentShowingHeroId = heroId;
    heroName->SetKey(hero.Name);
    heroName->Object().SetActive(true);
    heroAttriAndSkillsObject->Object().SetActive(true);
    heroAttriAndSkillsObject->Show(hero);
    heroShowExclude->SetActive(false);
    m_Closing = CallAfter(ShownSeconds, [this] { CloseHeroAttriPanel(); });
}

void HeroEquipmentPullRateForm::CloseHeroAttriPanel()
{
    // Otherwise a hero tapped 1.5 seconds after another would vanish after half a second, by the
    // first one's timer.
    StopRoutine(m_Closing);
    currentShowingHeroId = 0;
    heroName->Object().SetActive(false);
    heroAttriAndSkillsObject->Object().SetActive(false);
    heroShowExclude->SetActive(true);
}

} // namespace Corvane
