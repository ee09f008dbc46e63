/*
 * Runs the cards page: the grid of owned cards, the buy level with its bar, and the two draw
 * buttons, whose results go to the award form. OnEnabled fills it all on every visit, and the
 * subscriptions made in OnStarted keep it current in between: a bought or upgraded card refills
 * everything, a change of diamonds just the buttons. Tabs, guides and the other pages are handled
 * by methods in CardsPanel.Pages.cpp, which are called from here when the panel is enabled and
 * when a tab is switched on.
 */
#include "collection/CardsPanel.h"

#include "cards/CardAttributeManager.h"
#include "cards/CardAward.h"
#include "cards/CardBuyLevelManager.h"
#include "cards/CardBuyManager.h"
#include "cards/CardShop.h"
#include "cards/CardUpgradeManager.h"
#include "core/GameEntry.h"
#include "core/LocalStringUtils.h"
#include "core/UISoundManager.h"
#include "core/screens/UIExtension.h"
#include "core/utils/AssetUtility.h"
#include "core/visual/ColorUtils.h"
#include "engine/scene/Fields.h"
#include "heroes/equipment/DrawCenterManager.h"
#include "state/CurrencyManager.h"
#include "state/Deeds.h"

#include <algorithm>

namespace Corvane
{

REGISTER_COMPONENT(CardsPanel);

namespace
{

constexpr int CellsInRow = 4;
constexpr float RowHeight = 340;
constexpr float SpaceBelow = 455; // for the controls that lie over the end of the list

} // namespace

void CardsPanel::Describe(engine::Fields& f)
{
    f("totalBoosts", totalBoosts);
    f("Empty", m_Empty);
    f("scrollRectObject", scrollRectObject);
    f("Cell", m_Cell);
    f("_buyOneButton", _buyOneButton);
    f("_buyOneText", _buyOneText);
    f("_buyTenButton", _buyTenButton);
    f("_buyTenText", _buyTenText);
    f("_levelText", _levelText);
    f("_levelBar", _levelBar);
    f("_levelBarText", _levelBarText);
    f("NextStar", m_NextStar);

    // These three lists are indexed by Page and must keep its order. The first lock name is never
    // used, because the loop skips the cards.
    static constexpr const char* toggles[] = {"cardPanelToggle", "skillToggle", "runeToggle", "heroToggle"};
    static constexpr const char* labels[] = {"cardsText", "skillText", "runeText", "heroText"};
    static constexpr const char* locks[] = {"", "skillLockPic", "runeLockPic", "heroLockPic"};
    for (int page = 0; page < PageCount; ++page) {
        f(toggles[page], m_Tabs[page].toggle);
        f(labels[page], m_Tabs[page].label);
        if (page != Cards)
            f(locks[page], m_Locks[page]);
    }
    // Only these two pages have a place; ShowPanel takes a missing one to mean that the page has
    // no entity.
    f("RuneObj", m_PanelPlaces[Runes]);
    f("HeroObj", m_PanelPlaces[Heroes]);
    f("heroEquipPityProcess", heroEquipPityProcess);
    f("originalFontSize", originalFontSize);
    f("scaleTargetText", scaleTargetText);

    f("BuyOneButtonCallBack", &CardsPanel::BuyOneButtonCallBack);
    f("BuyTenButtonCallBack", &CardsPanel::BuyTenButtonCallBack);
    f("SummoningCallBack", &CardsPanel::SummoningCallBack);
    f("HeroEquipmentPullRateFormCallBack", &CardsPanel::HeroEquipmentPullRateFormCallBack);
}

void CardsPanel::OnCreated()
{
    LocalStringUtils::UpdateLocalization(Object());
}

void CardsPanel::OnStarted()
{
    m_Events += CardAttributeManager::OnCardBuyOrUpgradeSuccess.Subscribe(this, &CardsPanel::Refresh);
    m_Events += CurrencyManager::OnDiamondUpgrade.Subscribe([this](int) { UpdateBuyButtonStatus(); });
    m_Events +=
        DrawCenterManager::OnLegendaryPityCounterUpdate.Subscribe([this](int) { UpdateHeroEquipPityProcess(); });
    m_Events += CurrencyManager::OnUpgradeCivilization.Subscribe(this, &CardsPanel::HandleUpgradeCivilization);
    for (const PageTab& tab : m_Tabs)
        tab.toggle->OnChanged.Add(this, [this](bool isOn) {
            // A switch also reports the tab that goes off. Without this check the page would be
            // shown, and the click heard, twice.
            if (!isOn)
                return;
            ShowChosenPage();
            UISoundManager::PlayButtonClickSound();
        });
}

void CardsPanel::OnEnabled()
{
    scrollRectObject->SetPosition(1);
    Refresh();
    ToggleText();
    ShowChosenPage();
    StartRoutine(OpenSubTab());
    // Comes after ShowChosenPage, which may end the guide of the page that is already open.
    TryShowInnerTabGuides();
}

void CardsPanel::OnDisabled()
{
    m_Guide.Hide(); // it comes again
}

void CardsPanel::Refresh()
{
    refreshBuyCardInfo();
    refreshBuyLevelInfo();
    UpdateBuyButtonStatus();
}

// Those that can be raised come first, then the rarest.
void CardsPanel::refreshBuyCardInfo()
{
    std::vector<const CardBO*> cards;
    for (const auto& [id, card] : CardShop::GetAllCards())
        if (const CardBO* owned = CardShop::GetBuyAllCards().Find(id))
            cards.push_back(owned);
    // false sorts before true, so cards with enough copies for their upgrade lead, and within each
    // group the lower Color comes first: (false, 3) stands before (true, 1). Equal cards keep the
    // shop's order, so they don't jump about between refreshes.
    std::ranges::stable_sort(cards, {}, [](const CardBO* card) {
        return std::pair(card->RemainBuyCount < CardUpgradeManager::GetUpgradeCost(card->Level()), card->Color);
    });

    for (const CardBO* card : cards) {
        Card& cell = CellOf(card->CardId);
        cell.Show(*card);
        if (card->FirstGet)
            cell.ShowNewMark(true); // until the player has looked at it
        // Cells are reused and may lie in an older order. Moving each in turn leaves them in the
        // order of the sorted list.
        cell.Object().MoveToFront();
    }
    m_Empty->SetActive(cards.empty());
    // Rounds up to whole rows: 9 cards give (9 + 3) / 4 = 3 rows and a height of 3 * 340 + 455 =
    // 1475. With no cards only the space below remains.
    const auto rows = (cards.size() + CellsInRow - 1) / CellsInRow;
    scrollRectObject->SetContentHeight(static_cast<float>(rows) * RowHeight + SpaceBelow);
}

// Makes the cell on the first request and returns the same one from then on. The reference into
// the map matters, because assigning to it is what stores the new cell. The copy gets its own
// localization, as it may be made after OnCreated has dealt with the panel.
Card& CardsPanel::CellOf(int cardId)
{
    engine::Ref<Card>& cell = cardDictionary[cardId];
    if (!cell) {
        engine::SceneObject& object = m_Cell->Copy(m_Cell->Parent());
        object.SetName("Card" + std::to_string(cardId));
        LocalStringUtils::UpdateLocalization(object);
        object.SetActive(true);
        cell = object.Get<Card>();
    }
    return *cell;
}

void CardsPanel::refreshBuyLevelInfo()
{
    const int level = CardBuyLevelManager::GetBuyLevel();
    const int made = CardBuyLevelManager::CalculateCurrentBuyLevelCount(),
              needed = CardBuyLevelManager::GetUpgradeCost();
    const bool isLast = level >= CardBuyLevelManager::LastLevel;
    _levelText->SetContent(std::to_string(level));
    _levelBarText->SetContent(isLast ? "MAX" : std::to_string(made) + "/" + std::to_string(needed));
    m_NextStar->Object().SetActive(!isLast);
    m_NextStar->SetKey(IsDrawnByOdds(CardShop::GetOwnedCards(), level) ? "Cards.NextStar" : "Cards.LuckLater");
    // With 12 of 48 made the bar is a quarter full. At the last level it is simply full, and
    // needed is not divided by.
    _levelBar->SetFillAmount(isLast ? 1 : static_cast<float>(made) / static_cast<float>(needed));
}

// Each button is judged by its own count, so the single draw can stay open while the draw of ten
// is closed.
void CardsPanel::UpdateBuyButtonStatus()
{
    const auto show = [](engine::Button& button, engine::Text& text, int count) {
        const bool canPay = CardBuyManager::CanBuy(count);
        button.SetInteractable(canPay);
        ColorUtils::ShowPrice(button, text, text.Pattern(), canPay);
    };
    show(*_buyOneButton, *_buyOneText, 1);
    show(*_buyTenButton, *_buyTenText, 10);
}

void CardsPanel::BuyTenButtonCallBack()
{
    // Ends the step first, so that the arrow is gone before the award form opens.
    EndGuide(Cards);
    BuyCards(10);
}

void CardsPanel::BuyCards(int count)
{
    // The results of one draw at a time: a second tap in the same moment would pay for cards that nobody shows.
    if (GameEntry::UI->IsLoadingUIForm(AssetUtility::GetUIFormAsset("CardAwardForm")))
        return;
    std::vector<CardBuy> cards;
    for (const CardBO* card : CardBuyManager::BuyCard(0, count))
        cards.push_back({card->CardId, card->Color, card->FirstGet});
    // Nothing drawn means no deed is told and no form opens. After a draw the grid isn't refilled
    // here; that is left to the subscription to OnCardBuyOrUpgradeSuccess.
    if (cards.empty())
        return;
    Deeds::Tell(Deed::CardsDrawn, count);
    UIExtension::OpenUIForm(UIFormId::CardAwardForm, std::move(cards));
}

void CardsPanel::SummoningCallBack()
{
    UIExtension::OpenUIForm(UIFormId::CardBuyLevelForm, CardBuyLevelManager::GetCardBuyLevel(0));
}

} // namespace Corvane
