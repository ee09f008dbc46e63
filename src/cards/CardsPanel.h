#pragma once

#include "cards/Card.h"
#include "core/visual/PageTab.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "shell/guides/GuideStep.h"

#include <array>
#include <map>

namespace Corvane
{

// The card tab. Of its four pages this shows the cards: the grid, and below it what a draw costs and how lucky it is. Pages
// whose collection isn't open yet are locked, and say where they open.
class CardsPanel : public engine::Component
{
public:
    // Set when the player comes here because something is new: it is pointed at then.
    static inline bool NeedInnerTabGuideOnOpen = false, NeedHeroTabGuideOnOpen = false;

    void BuyOneButtonCallBack() { BuyCards(1); }
    void BuyTenButtonCallBack();
    void SummoningCallBack();           // how likely each rarity is
    void AttributeInfoButtonCallBack(); // what the cards give

    void Describe(engine::Fields& f) override;
    void OnCreated() override;
    void OnEnabled() override;
    void OnStarted() override;
    void OnDisabled() override;

private:
    enum Page
    {
        Cards,
        Skills,
        Runes,
        Heroes,
        PageCount,
    };

    // The cards
    void Refresh();
    void refreshBuyCardInfo();
    void refreshBuyLevelInfo();
    void UpdateBuyButtonStatus();
    Card& CellOf(int cardId);
    void BuyCards(int count);

    // The pages, see CardsPanel.Pages.cpp
    void ToggleText();
    void ShowChosenPage();
    void TryShowInnerTabGuides();
    engine::Routine ShowGuide(Page page);
    void HideGuideArrow();

    engine::Ref<engine::SceneObject> m_Empty; // until the first card is there
    engine::Ref<engine::ScrollView> scrollRectObject;
    engine::Ref<engine::SceneObject> m_Cell; // all others are copies of it
    std::map<int, engine::Ref<Card>> cardDictionary;

    engine::Ref<engine::Button> _buyOneButton, _buyTenButton;
    engine::Ref<engine::Text> _buyOneText, _buyTenText, _levelText, _levelBarText;
    engine::Ref<engine::Image> _levelBar;

    std::array<PageTab, PageCount> m_Tabs;
    std::array<engine::Ref<engine::SceneObject>, PageCount> m_Locks; // none for the cards
    float originalFontSize = 20, scaleTargetText = 1.55f;

    GuideStep m_Guide;
    Page m_GuidedTo = PageCount; // Cards stands for the draw of ten
};

} // namespace Corvane
