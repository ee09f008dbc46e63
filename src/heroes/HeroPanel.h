#pragma once

#include "core/entities/Entity.h"
#include "engine/ui/Button.h"
#include "guides/ArrowStep.h"
#include "heroes/HeroAttriAndSkills.h"

#include <vector>

namespace Corvane
{

class HeroEuipmentItem;
class HeroSlotForm;

// The heroes' page of the card tab: one of those who come along, large and alive, with what he can do and what he wears.
// The tab shows it once, and from then on only switches it on and off. It listens, and has its figure, while it is on.
class HeroPanel : public Entity
{
public:
    void OpenHeroListForm();
    void OpenShownHero();
    void BuyOne() { BuyHeroEquipments(1); }
    void BuyTen() { BuyHeroEquipments(10); }
    void HideGuideArrow() { m_Arrow.Done(); }

    void Describe(engine::Fields& f) override;
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void RefreshForm();
    void RefreshForm(int slotNum);
    void ShowHeroModel(int heroId);
    void HideExistingHeroModel();

    void UpdateBuyButtonStatus();
    void BuyHeroEquipments(int count);
    void ShowGuide();
    void OpenSubTab();

    std::vector<engine::Ref<HeroSlotForm>> heroSlotList;
    std::vector<engine::Ref<HeroEuipmentItem>> equitmentList;
    engine::Ref<engine::SceneObject> heroObject, heroDefaultBg, equipmentBadges, equipheronow, theGuideSlot;
    engine::Ref<engine::SceneObject> m_Stars, heroStar4, heroStar5;
    engine::Ref<HeroAttriAndSkills> heroAttriAndSkills;
    engine::Ref<engine::Text> heroName, yellowBottles;
    engine::Ref<engine::Text> buyOneEquipmentText, buyTenEquipmentText; // the prices
    engine::Ref<engine::Button> heroButton, buyOne, buyTen;

    int _heroModelId = 0, m_ModelOf = 0; // the figure and its hero, or 0
    ArrowStep m_Arrow;
};

} // namespace Corvane
