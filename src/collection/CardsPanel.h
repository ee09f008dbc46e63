#pragma once

#include "cards/Card.h"
#include "core/visual/PageTab.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "guides/GuideStep.h"

#include <array>
#include <map>

namespace Corvane
{

// The card tab. Of its four pages this shows the cards: the grid, and below it what a draw costs and how lucky it is.
// The other pages show themselves; those whose collection isn't open yet are locked, and say where they open.
class CardsPanel : public engine::Component
{
public:
    // Set when the player comes here because something is new: it is pointed at then.
    static inline bool NeedInnerTabGuideOnOpen = false, NeedHeroTabGuideOnOpen = false;

    // Collections may have opened while the player is here.
    static void RequestInnerTabGuideCheck();

    void BuyOneButtonCallBack() { BuyCards(1); }
    void BuyTenButtonCallBack();
    void SummoningCallBack(); // how likely each rarity is
    void HeroEquipmentPullRateFormCallBack();

    // What the collection of the chosen page gives
    void AttributeInfoButtonCallBack();
    void AttributeInfoRuneButtonCallBack();
    void AttributeInfoHeroButtonCallBack();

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
    struct Collection;
    static const Collection Collections[];

    void ToggleText();
    void HandleUpgradeCivilization();
    void ShowChosenPage();
    engine::Routine OpenSubTab();
    void ShowPanel(Page page);
    void UpdateHeroEquipPityProcess();
    void TryShowInnerTabGuides();
    bool IsGuideDue(Page page) const;
    engine::Routine ShowGuide(Page page);
    void EndGuide(Page page);

    engine::Ref<engine::Button> totalBoosts;
    engine::Ref<engine::SceneObject> m_Empty; // until the first card is there
    engine::Ref<engine::ScrollView> scrollRectObject;
    engine::Ref<engine::SceneObject> m_Cell; // all others are copies of it
    std::map<int, engine::Ref<Card>> cardDictionary;

    engine::Ref<engine::Button> _buyOneButton, _buyTenButton;
    engine::Ref<engine::Text> _buyOneText, _buyTenText, _levelText, _levelBarText;
    engine::Ref<engine::Text> m_NextStar; // what it brings
    engine::Ref<engine::Image> _levelBar;

    std::array<PageTab, PageCount> m_Tabs;
    std::array<engine::Ref<engine::SceneObject>, PageCount> m_Locks; // none for the cards
    float originalFontSize = 20, scaleTargetText = 1.55f;

    // Where the entities of the rune and hero pages stand, and under which ids they were shown.
    std::array<engine::Ref<engine::SceneObject>, PageCount> m_PanelPlaces;
    std::array<int, PageCount> m_PanelIds{};
    engine::Ref<engine::Text> heroEquipPityProcess;

    GuideStep m_Guide;
    engine::RoutineHandle m_Guiding;
    Page m_GuidedTo = PageCount; // for guides, Cards stands for the draw of ten
};

} // namespace Corvane
