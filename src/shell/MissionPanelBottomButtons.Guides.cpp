// How the tab bar leads the player on between battles.

#include "shell/MissionPanelBottomButtons.h"

#include "collection/CardsPanel.h"
#include "core/GameEntry.h"
#include "core/reports/SysEventLogger.h"
#include "core/screens/UIExtension.h"
#include "datatables/ProgressionTables.h"
#include "engine/scene/World.h"
#include "engine/ui/Touch.h"
#include "guides/NewThing.h"
#include "shell/story/StoryComponent.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"
#include "upgrades/Civilization.h"
#include "upgrades/UpgradePanel.h"

#include <algorithm>

namespace Corvane
{

using Action = SysLogEnum::ActionType;

namespace
{

constexpr double SecondsToSettle = 0.2; // after the loading screen
constexpr int FirstStory = 1000;        // gates from here on are stories
constexpr int LastStory = 14;           // for which there is no later one to make up

// What the card tab holds, and the flag that remembers whether the player was led there for it.
struct Collection
{
    bool (PlayerGates::*isOpen)() const;
    bool (PlayerGates::*isGuideDue)(bool guided);

    bool IsNew() const
    {
        CurrencyManager& store = CurrencyManager::Instance();
        return (store.*isOpen)() && (store.*isGuideDue)(false);
    }
    void MarkAsSeen() const { (CurrencyManager::Instance().*isGuideDue)(true); }
};
constexpr Collection Collections[] = {{&CurrencyManager::IsCardOpen, &CurrencyManager::IsCardGuide},
                                      {&CurrencyManager::IsSkillOpen, &CurrencyManager::IsSkillGuide},
                                      {&CurrencyManager::IsHeroOpen, &CurrencyManager::IsHeroGuide},
                                      {&CurrencyManager::IsRuneOpen, &CurrencyManager::IsRuneGuide}};

constexpr bool (PlayerGates::*StoryFlags[])(bool) = {
    &CurrencyManager::IsStoryDialog1Guide, &CurrencyManager::IsStoryDialog2Guide,
    &CurrencyManager::IsStoryDialog3Guide, &CurrencyManager::IsStoryDialog4Guide,
    &CurrencyManager::IsStoryDialog5Guide, &CurrencyManager::IsStoryDialog6Guide};

std::string LaterStoryKey(int story)
{
    return "Story_Guide_" + std::to_string(FirstStory + story);
}

bool IsStoryDue(int story)
{
    if (story < 1)
        return false;
    if (story == LastStory)
        return !GameEntry::Story->IsStoryCompleted(story);
    if (story <= static_cast<int>(std::size(StoryFlags)))
        return (CurrencyManager::Instance().*StoryFlags[story - 1])(false);
    return !GameEntry::Setting->GetBool(LaterStoryKey(story), false);
}

void MarkStoryGuideCompleted(int story)
{
    if (story <= static_cast<int>(std::size(StoryFlags)))
        (CurrencyManager::Instance().*StoryFlags[story - 1])(true);
    else
        GameEntry::Setting->SetBool(LaterStoryKey(story), true);
    GameEntry::Setting->Save();
}

bool IsStoryDialogOpen()
{
    return GameEntry::Story && GameEntry::Story->IsStoryDialogOpen();
}

} // namespace

void MissionPanelBottomButtons::BeginGuiding()
{
    m_HasToldStory = false;
    StopRoutine(m_Guiding);
    m_Guiding = StartRoutine(GuidePlayer());
    StopRoutine(m_Pointing);
    m_Pointing = StartRoutine(PointOnward());
}

// Where the way to the next home begins, as soon as it is open and the coins of the battle are home. From the second
// age on the first soldier of a home hardly wins alone, so there it also leads to those whom the coins buy.
engine::Routine MissionPanelBottomButtons::PointOnward()
{
    m_Hand.Reset();
    engine::SceneObject& tab = m_Buttons[Upgrades]->Object();
    const auto isDue = [] {
        const bool needsSoldiers = CurrencyManager::Instance().GetPlayerChapter() > 1 && BattleState::IsMainLevel();
        return Civilization::IsHandDue() || (needsSoldiers && UpgradePanel::CanPaySoldier());
    };
    co_await engine::Until([this, &tab, isDue] {
        return m_Current != Upgrades && isDue() && !m_Guide.IsShown() && engine::Touch::CanTap(tab);
    });
    m_Hand = GameEntry::CommonItem->ShowGuideArrow(tab, 0, GuideArrow::Above(tab), -1);
}

// A story comes first. Then one tab is pointed at, as soon as it can be seen.
engine::Routine MissionPanelBottomButtons::GuidePlayer()
{
    // Nothing is to happen below the title, the comic or the loading screen.
    co_await engine::Until([] {
        return !UIExtension::HasUIForm(UIFormId::StartForm) && !UIExtension::HasUIForm(UIFormId::LoadingForm) &&
               !CommonItemComponent::ShouldBlockGuideForIntroComic();
    });
    co_await engine::Seconds(SecondsToSettle);
    const bool tellsStory = TryTriggerStoryGuides() || IsStoryDialogOpen();
    if (tellsStory) {
        NewThing::Take(&GameEntry::Story); // its moment would pass
        co_await engine::Until([] { return !IsStoryDialogOpen(); });
    }
    m_HasToldStory = true;
    // A screen may have opened by itself, or an entry of the main screen is new as well. One thing after the other.
    co_await engine::Until([this] { return m_Guide.IsShown() || engine::Touch::CanTap(m_Buttons[Mission]->Object()); });
    // His first new home has taken his coins, and nothing can be bought where he stands.
    if (tellsStory && m_Current == Upgrades && CurrencyManager::Instance().IsCommonOpenExact(FirstStory + 1))
        co_return LeadToBattles();
    while (true) {
        const Tab tab = FindTabToGuideTo();
        // Whoever is there already would not understand why to go there: the panel itself shows what is new.
        if (tab == TabCount || tab == m_Current)
            co_return;
        // Whoever has just lost is helped in any case.
        if (!NewThing::IsFor(this) && !CurrencyManager::Instance().IsLevelLow())
            co_return;
        if (ShowGuide(tab)) {
            NewThing::Take(this);
            co_return;
        }
        co_await engine::Seconds(_transitionDuration);
    }
}

// Only at the very moment that a story belongs to: one that was missed is never told.
bool MissionPanelBottomButtons::TryTriggerStoryGuides()
{
    const auto* gates = GameEntry::DataTable->GetDataTable<DRSystemOpen>();
    if (!GameEntry::Story || !gates)
        return false;
    for (const DRSystemOpen& gate : gates->Rows()) {
        const int story = gate.Id - FirstStory;
        if (gate.IsGuide == 1 && IsStoryDue(story) && CurrencyManager::Instance().IsCommonOpenExact(gate.Id))
            return GameEntry::Story->OpenStoryDialog(story, gate.TypeNeed, [story] { MarkStoryGuideCompleted(story); });
    }
    return false;
}

MissionPanelBottomButtons::Tab MissionPanelBottomButtons::FindTabToGuideTo() const
{
    CurrencyManager& store = CurrencyManager::Instance();
    const auto isOpen = [this](Tab tab) { return m_Buttons[tab]->Object().IsActive(); };
    const bool isEvolutionNew = store.IsEvolutionOpen() && store.IsEvolutionGuide();
    if (isOpen(Upgrades) && (store.IsUpgradleGuide() || isEvolutionNew || store.IsLevelLow()))
        return Upgrades;
    if (isOpen(Dungeons) && store.IsActivityOpen() && store.IsActivityGuide())
        return Dungeons;
    if (isOpen(Card) && std::ranges::any_of(Collections, &Collection::IsNew))
        return Card;
    return TabCount;
}

bool MissionPanelBottomButtons::ShowGuide(Tab tab)
{
    if (m_Guide.IsShown())
        return true;
    if (!engine::Touch::CanTap(m_Buttons[tab]->Object()))
        return false; // the step would end at once
    GuideWithMaskParams params{.Target = &m_Buttons[tab]->Object(),
                               .HighlightExpandBottom = 0.05f,
                               .IsDue = [this, tab] { return tab != m_Current; }};
    if (tab == Card && Collections->IsNew())
        params.DialogueText = "Cards.GuideTab";
    if (tab == Dungeons)
        params.DialogueText = "Rush.GuideTab";
    if (tab == Mission)
        params.ArrowOffsetY = 175;
    else {
        params.ArrowAnchorMode = GuideArrowAnchorMode::AboveTargetTop;
        params.ArrowGapAboveTargetTop = 75; // below the prices of the upgrades
        params.AllowDismissOnMaskClick = true;
        params.OnDismissed = [tab] {
            CurrencyManager& flags = CurrencyManager::Instance();
            if (tab == Upgrades)
                flags.IsUpgradleGuide(true);
            if (tab == Dungeons)
                flags.IsActivityGuide(true);
            for (const Collection& collection : Collections)
                if (tab == Card && collection.IsNew())
                    collection.MarkAsSeen();
        };
        params.OnInvalidDismissed = [bar = engine::Ref<MissionPanelBottomButtons>(this)] {
            if (bar && bar->IsActiveAndEnabled())
                bar->BeginGuiding();
        };
    }
    m_GuidedTo = tab;
    if (!m_Guide.Show(params))
        return false;
    StartRoutine(ShowNameWhileGuided(tab));
    return true;
}

// So that he reads where he is going. Its name stands on the part that a tab lifts into sight.
engine::Routine MissionPanelBottomButtons::ShowNameWhileGuided(Tab tab)
{
    MoveButton(tab, _upY);
    co_await engine::Until([this] { return !m_Guide.IsShown(); });
    if (tab != m_Current)
        MoveButton(tab, _downY);
}

// What is new behind the card tab is pointed at there too.
void MissionPanelBottomButtons::GoOnInCardTab()
{
    CurrencyManager& store = CurrencyManager::Instance();
    for (const Collection& collection : Collections)
        if (collection.isOpen != &CurrencyManager::IsHeroOpen && collection.IsNew())
            CardsPanel::NeedInnerTabGuideOnOpen = true;
    if (store.IsHeroOpen() && store.IsHeroEquipmentGuide())
        CardsPanel::NeedHeroTabGuideOnOpen = true;
}

// Whoever has found a tab needs no guide to it, whether or not one was shown.
void MissionPanelBottomButtons::EndGuide(Tab tab)
{
    if (tab == Upgrades)
        m_Hand.Reset();
    const bool wasLed = tab == m_GuidedTo && m_Guide.Hide();
    CurrencyManager& store = CurrencyManager::Instance();
    const auto log = [wasLed](Action action) {
        if (wasLed)
            SysEventLogger::LogEvent({SysLogEnum::FunctionNameFirst::Hints, action});
    };
    if (tab == Upgrades && store.IsUpgradleGuide()) {
        store.IsUpgradleGuide(true);
        log(Action::ClickArrowUpgrade1);
    } else if (tab == Upgrades && store.IsEvolutionGuide())
        log(Action::ClickArrowUpgrade2); // it is done when the page is open
    if (tab == Dungeons && store.IsActivityOpen() && store.IsActivityGuide())
        store.IsActivityGuide(true);
    if (tab != Card)
        return;
    if (const auto* found = std::ranges::find_if(Collections, &Collection::IsNew); found != std::end(Collections)) {
        found->MarkAsSeen();
        if (found == Collections)
            log(Action::ClickArrowCards);
    }
    if (store.IsHeroOpen() && store.IsHeroGuide()) // their page has a guide of its own
        store.IsHeroGuide(true);
}

void MissionPanelBottomButtons::LeadToBattles()
{
    if (m_Current != Mission)
        ShowGuide(Mission);
}

} // namespace Corvane
