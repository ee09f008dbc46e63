// The pages of the card tab, and how the player is led to what is new on them.

#include "collection/CardsPanel.h"

#include "badges/RedPointManager.h"
#include "cards/CardAttributeManager.h"
#include "cards/CardBuyManager.h"
#include "collection/CardsAttributeForm.h"
#include "core/GameEntry.h"
#include "core/UISoundManager.h"
#include "core/entities/Entity.h"
#include "core/reports/SysEventLogger.h"
#include "core/screens/UIExtension.h"
#include "engine/scene/World.h"
#include "guides/DailyGuideManager.h"
#include "heroes/HeroManager.h"
#include "heroes/HeroPanel.h"
#include "heroes/equipment/DrawCenterManager.h"
#include "heroes/equipment/HeroEquipmentAttributeManager.h"
#include "heroes/equipment/HeroEquipmentManager.h"
#include "runes/RuneAttributeManager.h"
#include "runes/RunePanel.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

struct CardsPanel::Collection
{
    // A gate that CurrencyManager inherits from PlayerGates; it is called on the manager's
    // instance.
    bool (PlayerGates::*isOpen)() const;
    const char *name, *opensAt; // text keys
    RedPointId badge;
    void (CardsPanel::*showBoosts)(); // none for the skills, which list their own
};
// Indexed by Page, so the rows must keep the order of the enum. Of the cards' row just the badge
// and showBoosts are used, because ToggleText begins with the skills.
const CardsPanel::Collection CardsPanel::Collections[] = {
    {&CurrencyManager::IsCardOpen, "Tab.Cards", "", RedPointId::Cards_Cards, &CardsPanel::AttributeInfoButtonCallBack},
    {&CurrencyManager::IsSkillOpen, "TimelineSkills", "Timeline 2", RedPointId::Cards_Skills, nullptr},
    {&CurrencyManager::IsRuneOpen, "TimelineRunes", "Timeline 7", RedPointId::Cards_Runes,
     &CardsPanel::AttributeInfoRuneButtonCallBack},
    {&CurrencyManager::IsHeroOpen, "TimelineHeros", "Timeline 3", RedPointId::Cards_Hero,
     &CardsPanel::AttributeInfoHeroButtonCallBack},
};

namespace
{

constexpr float BelowLock = -25;
constexpr double GuideDelay = 1;
constexpr double SuggestionDelay = 0.6;         // seconds; the panel slides in
constexpr int RunePage = 9001, HeroPage = 9002; // of the table Entity
constexpr int SureLegendary = 100;              // draws

} // namespace

// Brings the tabs after the cards in line with their gates. Both states are set in full, so it can
// run again whenever a gate may have opened: the label gets its name back and returns from 25
// below to its place.
void CardsPanel::ToggleText()
{
    for (int page = Skills; page < PageCount; ++page) {
        const Collection& collection = Collections[page];
        const bool isOpen = (CurrencyManager::Instance().*collection.isOpen)();
        const PageTab& tab = m_Tabs[page];
        tab.toggle->SetInteractable(isOpen);
        tab.label->SetKey(isOpen ? collection.name : collection.opensAt);
        tab.label->Object().Rect()->SetAnchoredPosition({0, isOpen ? 0 : BelowLock});
        m_Locks[page]->SetActive(!isOpen);
    }
}

void CardsPanel::HandleUpgradeCivilization()
{
    ToggleText();
    RedPointManager::SetRedPointVisible(RedPointId::Cards_Runes, false);
}

// Goes through all four tabs, since those that were left must lose their emphasis too, but does
// the rest only for the one that is switched on.
void CardsPanel::ShowChosenPage()
{
    for (int page = 0; page < PageCount; ++page) {
        PageTab& tab = m_Tabs[page];
        // With the default values the two sizes are 20 and 20 * 1.55 = 31.
        tab.Emphasise(originalFontSize, originalFontSize * scaleTargetText);
        if (!tab.toggle->IsOn())
            continue;
        const Collection& collection = Collections[page];
        tab.toggle->Object().MoveToFront();                           // they overlap
        RedPointManager::SetRedPointVisible(collection.badge, false); // seen
        // Without this, each visit would add one more handler, and a tap would also open the
        // boosts of pages visited before.
        totalBoosts->OnClick.Clear();
        totalBoosts->Object().SetActive(collection.showBoosts != nullptr);
        if (collection.showBoosts)
            totalBoosts->OnClick.Add(this, collection.showBoosts);
        ShowPanel(static_cast<Page>(page));
        // For guides, Cards means the draw of ten. Looking at the cards must not end that step;
        // BuyTenButtonCallBack does.
        if (page != Cards)
            EndGuide(static_cast<Page>(page));
    }
}

// The player may come here because he was told that something waits on one of the pages. The heroes' page leads him on.
engine::Routine CardsPanel::OpenSubTab()
{
    co_await engine::Seconds(SuggestionDelay);
    const DailyGuideEnum suggestion = DailyGuideManager::GetDailyGuideShowInCard();
    const bool isOfHeroes = suggestion == DailyGuideEnum::Equipment || suggestion == DailyGuideEnum::Hero;
    if (!isOfHeroes)
        DailyGuideManager::ResetDailyGuide();
    // Equipment and Hero lead to the heroes, Skills to the skills, and whatever else is suggested
    // to the cards. Switching the toggle on brings up the page through the handler added in
    // OnStarted.
    if (suggestion != DailyGuideEnum::None)
        m_Tabs[isOfHeroes ? Heroes : suggestion == DailyGuideEnum::Skills ? Skills : Cards].toggle->SetOn(true);
}

// The runes and the heroes are entities. Each is shown once; from then on it goes and comes with its page, and keeps
// what it listens to.
void CardsPanel::ShowPanel(Page page)
{
    if (page == Heroes) {
        RedPointManager::SetRedPointVisible(RedPointId::Cards_Hero_Buy, false);
        UpdateHeroEquipPityProcess();
    }
    // A reference, so that the id generated below is remembered for the next visit.
    int& id = m_PanelIds[page];
    // Describe gives places to the runes and the heroes alone, so the cards and skills stop here.
    // An entity still loading counts as shown; otherwise leaving the page and returning quickly
    // would create a second one.
    if (!m_PanelPlaces[page] || GameEntry::Entity->HasEntity(id) || GameEntry::Entity->IsLoadingEntity(id))
        return;
    id = Entity::GenerateSerialId();
    const auto data = std::make_shared<EntityData>(id, page == Runes ? RunePage : HeroPage);
    data->ParentTransform = m_PanelPlaces[page];
    Entity::Show("Map", 0, data);
}

// Shows the counter against the sure draw, such as "37/100". It runs when the heroes' page is
// shown and each time the counter changes.
void CardsPanel::UpdateHeroEquipPityProcess()
{
    heroEquipPityProcess->SetContent(std::to_string(DrawCenterManager::legendaryPityCounter()) + "/" +
                                     std::to_string(SureLegendary));
}

void CardsPanel::HeroEquipmentPullRateFormCallBack()
{
    UIExtension::OpenUIForm(UIFormId::HeroEquipmentPullRateForm);
}

void CardsPanel::AttributeInfoButtonCallBack()
{
    UIExtension::OpenUIForm(UIFormId::CardAttributeAllForm,
                            CollectionBoosts{"CardBoosts", CardAttributeManager::GetBoostsByCard()});
}

void CardsPanel::AttributeInfoRuneButtonCallBack()
{
    UIExtension::OpenUIForm(UIFormId::CardAttributeAllForm,
                            CollectionBoosts{"RuneBoosts", RuneAttributeManager::GetBoostsByRune()});
}

void CardsPanel::AttributeInfoHeroButtonCallBack()
{
    CollectionBoosts items{"ItemBoosts", HeroEquipmentAttributeManager::GetBoostsByHeroEquipment()};
    // equipSlotIndex counts from 1, so the hero in slot 2 fills HeroSlots[1]. An index outside the
    // slots makes at() throw. Slots without a hero keep their default boosts.
    for (const HeroBO& hero : HeroManager::GetEquippedHeroes())
        items.HeroSlots.at(hero.equipSlotIndex - 1) = HeroEquipmentManager::GetHeroEquipmentAttributeBoosts(hero.id);
    UIExtension::OpenUIForm(UIFormId::CardAttributeAllForm, std::move(items));
}

// Does nothing unless a panel is active. The tabs are unlocked first, so that a guide doesn't
// point at one that still looks locked.
void CardsPanel::RequestInnerTabGuideCheck()
{
    if (auto* panel = engine::World::FindActive<CardsPanel>()) {
        panel->ToggleText();
        panel->TryShowInnerTabGuides();
    }
}

// The draw of ten cards comes first, then the other collections.
void CardsPanel::TryShowInnerTabGuides()
{
    // One of the two flags has to be set, and a guide that is already running is not replaced.
    if ((!NeedInnerTabGuideOnOpen && !NeedHeroTabGuideOnOpen) || m_Guiding.IsRunning())
        return;
    // The first page that is due wins and the rest wait for a later call, so there is one arrow at
    // a time.
    for (const Page page : {Cards, Skills, Heroes, Runes})
        if (IsGuideDue(page)) {
            m_Guiding = StartRoutine(ShowGuide(page));
            return;
        }
}

// Asked when a page is picked and again through IsDue by the guide step, so it has to reflect the
// present state. A guide to the draw of ten, for instance, stops being due once the player can't
// pay for ten.
bool CardsPanel::IsGuideDue(Page page) const
{
    CurrencyManager& store = CurrencyManager::Instance();
    switch (page) {
    case Cards: // nobody is led to what he can't pay
        return store.IsCardTenOpen() && store.IsCardTenGuide() && CardBuyManager::CanBuy(10);
    case Skills: // that page leads on, and ends the step
        return store.IsSkillTenOpen() && store.IsSkillTenGuide() && !m_Tabs[Skills].toggle->IsOn();
    case Heroes:
        // The heroes need their own flag as well; NeedInnerTabGuideOnOpen alone doesn't lead to
        // them.
        return store.IsHeroOpen() && store.IsHeroEquipmentGuide() && NeedHeroTabGuideOnOpen;
    case Runes:
        return store.IsRuneOpen() && store.IsRuneInCardGuide();
    case PageCount:
        break;
    }
    return false;
}

engine::Routine CardsPanel::ShowGuide(Page page)
{
    // Set before the first wait, so that EndGuide can already match the page while the guide is on
    // its way.
    m_GuidedTo = page;
    co_await engine::Seconds(GuideDelay); // the panel slides in
    const bool isTab = page != Cards;     // the boosts stand above the tabs, so the arrow comes from below
    // A tab gets the arrow without words. The button for ten gets it from above, turned over by
    // the scale of -1, and with a text.
    co_await m_Guide.ShowWhenPossible(
        {.Target = isTab ? &m_Tabs[page].toggle->Object() : &_buyTenButton->Object(),
         .ArrowAnchorMode = isTab ? GuideArrowAnchorMode::OffsetFromCenter : GuideArrowAnchorMode::AboveTargetTop,
         .ArrowOffsetY = -150,
         .ArrowScaleY = isTab ? 1.0f : -1.0f,
         .DialogueText = isTab ? nullptr : "Cards.GuideTen",
         .HighlightExpandRight = 0.01f,
         .HighlightExpandTop = 0.01f,
         .HighlightExpandBottom = 0.01f,
         .IsDue = [this, page] { return IsGuideDue(page); }});
    // Cleared only after the guide step has returned; until then a new check still finds the
    // request. The heroes' flag is left to EndGuide.
    NeedInnerTabGuideOnOpen = false;
}

// Whoever has found a page needs no guide to it, whether or not one was shown.
void CardsPanel::EndGuide(Page page)
{
    // Hide is called only when the guide was for this very page, so opening the runes leaves an
    // arrow to the heroes alone. There is no branch for the skills below, as their page ends its
    // own step.
    const bool wasLed = page == m_GuidedTo && m_Guide.Hide();
    CurrencyManager& store = CurrencyManager::Instance();
    if (page == Cards && store.IsCardTenGuide()) {
        store.IsCardTenGuide(true);
        // Logged only if the arrow led here; a draw of ten made without it isn't counted as a
        // followed hint.
        if (wasLed)
            SysEventLogger::LogEvent({SysLogEnum::FunctionNameFirst::Hints, SysLogEnum::ActionType::ClickArrowCardTen});
    }
    // Finding the heroes' page settles the equipment step and the hero step together, and drops
    // the request that IsGuideDue looks for.
    if (page == Heroes && store.IsHeroEquipmentGuide()) {
        store.IsHeroEquipmentGuide(true);
        store.IsHeroGuide(true);
        NeedHeroTabGuideOnOpen = false;
    }
    if (page == Runes && store.IsRuneInCardGuide())
        store.IsRuneInCardGuide(true);
}

} // namespace Corvane
