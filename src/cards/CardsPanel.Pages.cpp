// The pages of the card tab, and how the player is led to what is new on them.

#include "cards/CardsPanel.h"

#include "cards/CardBuyManager.h"
#include "core/UISoundManager.h"
#include "core/reports/SysEventLogger.h"
#include "daily/badges/RedPointManager.h"
#include "state/CurrencyManager.h"

namespace Corvane
{
namespace
{

// What sets one tab apart from the others, so that the functions below can treat them all alike.
struct Collection
{
    // The type names PlayerGates, so only functions that CurrencyManager inherits from there fit
    // in. Taking no argument and being const, it picks the one that asks, not one that sets.
    bool (PlayerGates::*isOpen)() const;
    const char *name, *opensAt; // text keys
    RedPointId badge;
};
// Indexed by page number, so the order has to be that of Page.
constexpr Collection Collections[] = {
    {&CurrencyManager::IsCardOpen, "Tab.Cards", "", RedPointId::Cards_Cards},
    {&CurrencyManager::IsSkillOpen, "TimelineSkills", "Timeline 2", RedPointId::Cards_Skills},
    {&CurrencyManager::IsRuneOpen, "TimelineRunes", "Timeline 7", RedPointId::Cards_Runes},
    {&CurrencyManager::IsHeroOpen, "TimelineHeros", "Timeline 3", RedPointId::Cards_Hero},
};
constexpr float BelowLock = -25;
constexpr double GuideDelay = 1;

} // namespace

void CardsPanel::ToggleText()
{
    // Starts at Skills, so the tab of the cards is never locked here.
    for (int page = Skills; page < PageCount; ++page) {
        const Collection& collection = Collections[page];
        const bool isOpen = (CurrencyManager::Instance().*collection.isOpen)();
        const PageTab& tab = m_Tabs[page];
        tab.toggle->SetInteractable(isOpen);
        tab.label->SetKey(isOpen ? collection.name : collection.opensAt);
        // A closed tab moves its label down to leave room for the lock; an open one puts it back.
        tab.label->Object().Rect()->SetAnchoredPosition({0, isOpen ? 0 : BelowLock});
        m_Locks[page]->SetActive(!isOpen);
    }
}

void CardsPanel::ShowChosenPage()
{
    for (int page = 0; page < PageCount; ++page) {
        PageTab& tab = m_Tabs[page];
        // Done for each tab, not just the chosen one, as the one that was left has to change too.
        tab.Emphasise(originalFontSize, originalFontSize * scaleTargetText);
        if (!tab.toggle->IsOn())
            continue;
        tab.toggle->Object().MoveToFront();                                  // they overlap
        RedPointManager::SetRedPointVisible(Collections[page].badge, false); // seen
    }
}

// The draw of ten cards comes first, then the other collections. Nobody is led to what he can't pay.
void CardsPanel::TryShowInnerTabGuides()
{
    // Either flag lets the call through, since the hero guide may still be due after another guide
    // has cleared the first one.
    if (!NeedInnerTabGuideOnOpen && !NeedHeroTabGuideOnOpen)
        return;
    CurrencyManager& store = CurrencyManager::Instance();
    // The first case that fits wins, so one call starts one guide at most. If ten cards are open
    // but the player has only 900 of the 950 diamonds, the skills are tried next.
    if (store.IsCardTenOpen() && store.IsCardTenGuide() && CardBuyManager::CanBuy(10))
        StartRoutine(ShowGuide(Cards));
    else if (store.IsSkillTenOpen() && store.IsSkillTenGuide())
        StartRoutine(ShowGuide(Skills));
    else if (store.IsHeroOpen() && NeedHeroTabGuideOnOpen)
        StartRoutine(ShowGuide(Heroes));
    else if (store.IsRuneOpen() && store.IsRuneInCardGuide())
        StartRoutine(ShowGuide(Runes));
}

engine::Routine CardsPanel::ShowGuide(Page page)
{
    co_await engine::Seconds(GuideDelay); // the panel slides in
    // HideGuideArrow reads this to know which guide was followed, so it has to be set before the
    // arrow shows.
    m_GuidedTo = page;
    // For the cards the arrow points at the button for ten, otherwise at the page's tab.
    co_await m_Guide.ShowWhenPossible(
        {.Target = page == Cards ? &_buyTenButton->Object() : &m_Tabs[page].toggle->Object(),
         .ArrowOffsetY = 100,
         .HighlightExpandRight = 0.01f,
         .HighlightExpandTop = 0.01f,
         .HighlightExpandBottom = 0.01f});
    // Cleared only after the wait, so a guide that never gets this far remains due.
    NeedInnerTabGuideOnOpen = false;
    if (page == Heroes)
        NeedHeroTabGuideOnOpen = false;
}

// The player has done as he was told.
void CardsPanel::HideGuideArrow()
{
    // Goes on only if Hide reports success; otherwise a tap without a guide would mark one as
    // done.
    if (!m_Guide.Hide())
        return;
    CurrencyManager& store = CurrencyManager::Instance();
    if (m_GuidedTo == Cards) {
        store.IsCardTenGuide(true);
        SysEventLogger::LogEvent(SysLogEnum::FunctionNameFirst::Hints, SysLogEnum::ActionType::ClickArrowCardTen);
    }
    // Both hero marks are set together, though TryShowInnerTabGuides reads neither and goes by
    // NeedHeroTabGuideOnOpen.
    if (m_GuidedTo == Heroes) {
        store.IsHeroEquipmentGuide(true);
        store.IsHeroGuide(true);
    }
    // From now on the check in TryShowInnerTabGuides passes over the runes.
    if (m_GuidedTo == Runes)
        store.IsRuneInCardGuide(true);
}

} // namespace Corvane
