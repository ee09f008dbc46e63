/*
 * Runs the tab bar and the panels behind it. A tap or MapTabs::OnWanted leads to Open, which may
 * refuse or put the hero choice first; otherwise it ends the guide to that tab and starts
 * TransitionPanel. SelectButton moves m_Current to the new tab as the slide begins, while
 * m_Leaving holds the outgoing panel and keeps a second slide from starting. EndTransition settles
 * both panels and clears m_Leaving, whether the slide ran out or was cut short. DataRefresh shows
 * or locks the tabs, then has the badges and the guides look again.
 */
#include "shell/MissionPanelBottomButtons.h"

#include "badges/RedPointManager.h"
#include "core/UISoundManager.h"
#include "core/screens/UIExtension.h"
#include "engine/scene/Fields.h"
#include "engine/scene/World.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"
#include "engine/ui/Tween.h"
#include "heroes/HeroChoiceForm.h"
#include "rewards/Counters.h"
#include "state/CurrencyManager.h"
#include "state/PlayerRun.h"

#include <set>

namespace Corvane
{

REGISTER_COMPONENT(MissionPanelBottomButtons);

namespace
{

PerPlayer<std::set<RedPointId>> s_Open; // whose features were asked since they are

} // namespace

void MissionPanelBottomButtons::Describe(engine::Fields& f)
{
    static constexpr const char* panels[] = {"_dungeonsPanel", "_upgradesPanel", "_missionPanel", "_cardPanel",
                                             "_shopPanel"};
    static constexpr const char* buttons[] = {"_dungeonsButton", "_upgradesButton", "_missionButton", "_cardButton",
                                              "_shopButton"};
    // Both lists follow the order of Tab. A panel may be missing, and then DataRefresh hides its
    // tab and Open ignores it.
    for (int tab = 0; tab < TabCount; ++tab) {
        f.Optional(panels[tab], m_Panels[tab]);
        f(buttons[tab], m_Buttons[tab]);
    }
    f("_lockObjList", _lockObjList);
    f("_selectObjList", _selectObjList);
    f("_upY", _upY);
    f("_downY", _downY);
    f("_transitionDuration", _transitionDuration);
}

void MissionPanelBottomButtons::OnStarted()
{
    for (int tab = 0; tab < TabCount; ++tab)
        m_Buttons[tab]->OnClick.Add(this, [this, tab] { Open(static_cast<Tab>(tab)); });

    // Wraps an answer so that it runs only while this object is active. OnWanted goes to Open
    // without that check.
    const auto onMainScreen = [this](void (MissionPanelBottomButtons::*answer)()) {
        return [this, answer] {
            if (Object().IsActive())
                (this->*answer)();
        };
    };
    m_Events += MapTabs::OnWanted.Subscribe(this, &MissionPanelBottomButtons::Open);
    m_Events += MapTabs::OnBattlesWanted.Subscribe(onMainScreen(&MissionPanelBottomButtons::ReturnToBattles));
    m_Events += MapTabs::OnBattlesAdvised.Subscribe(onMainScreen(&MissionPanelBottomButtons::LeadToBattles));
    m_Events += MapTabs::OnFeaturesChanged.Subscribe(onMainScreen(&MissionPanelBottomButtons::DataRefresh));

    Counters::Set(Counter::Dungeons, &m_Buttons[Dungeons]->Object());
    Counters::Set(Counter::Cards, &m_Buttons[Card]->Object());
    EnterPosUpdate();
}

// Leads back to where the player was when the game restarted in place.
void MissionPanelBottomButtons::EnterPosUpdate()
{
    EnterPos& position = CurrencyManager::Instance().CurEnterPos;
    if (position == EnterPos::IsCivilization || position == EnterPos::IsCivilizationMax)
        Open(Upgrades);
    if (position == EnterPos::IsZombieRush || position == EnterPos::IsRomeRush || position == EnterPos::IsBossRush)
        Open(Dungeons);
    // position refers to the stored value, so clearing it here makes the form open once.
    if (position == EnterPos::IsCivilizationMax) {
        position = EnterPos::None;
        UIExtension::OpenUIForm(UIFormId::CivilizationForm);
    }
}

void MissionPanelBottomButtons::DataRefresh()
{
    CurrencyManager& store = CurrencyManager::Instance();
    const std::array<bool, TabCount> isOpen{store.IsActivityOpen() || store.GetPlayerBuild() > 1,
                                            store.IsUpgradleOpen(), true, store.IsCardOpen(), store.IsShopOpen()};
    for (int tab = 0; tab < TabCount; ++tab) {
        // Tab and lock are opposites, so a tab that is open but has no panel shows its lock.
        const bool isShown = isOpen[tab] && m_Panels[tab];
        m_Buttons[tab]->Object().SetActive(isShown);
        if (_lockObjList[tab]) {
            _lockObjList[tab]->SetActive(!isShown);
            _lockObjList[tab]->Find("When")->Get<engine::Text>()->SetKey(WhenItOpens(static_cast<Tab>(tab)));
        }
    }
    AskWhatIsNew();
    // Comes last, because FindTabToGuideTo only considers tabs whose buttons are active.
    BeginGuiding();
}

// A feature says that something waits once it is open, and this may be all that was missing. From then on what was seen
// is no news here.
void MissionPanelBottomButtons::AskWhatIsNew()
{
    const CurrencyManager& store = CurrencyManager::Instance();
    const std::pair<RedPointId, bool> features[] = {{RedPointId::Dungeons, store.IsActivityOpen()},
                                                    {RedPointId::Cards_Cards, store.IsCardOpen()},
                                                    {RedPointId::Cards_Skills, store.IsSkillOpen()},
                                                    {RedPointId::Shop, store.IsShopOpen()}};
    // insert reports true the first time only, so a badge is refreshed once. A closed feature is
    // not recorded and still gets its turn.
    for (const auto& [badge, isOpen] : features)
        if (isOpen && s_Open.insert(badge).second)
            RedPointManager::Refresh(badge);
}

// Nobody counts his homes before he has heard that there are others.
const char* MissionPanelBottomButtons::WhenItOpens(Tab tab)
{
    // Before evolution is open Card gives Tab.Later, afterwards Tab.Home3.
    if (tab == Upgrades)
        return "Tab.Battle1";
    if (!CurrencyManager::Instance().IsEvolutionOpen())
        return "Tab.Later";
    return tab == Dungeons ? "Tab.Home2" : "Tab.Home3";
}

void MissionPanelBottomButtons::OnDisabled()
{
    EndTransition();
    // Hide has to come first in the condition: the other way round a guide to the current tab
    // would stay up.
    const bool isOneLifted = m_Guide.Hide() && m_GuidedTo != m_Current;
    if (isOneLifted && m_Buttons[m_GuidedTo]) { // the scene may be on its way out
        MoveButton(m_GuidedTo, _downY);
        // Jumps to the end of the slide rather than leave the tab half lowered.
        engine::Tweens::Complete(m_Buttons[m_GuidedTo]->Object());
    }
}

void MissionPanelBottomButtons::Open(Tab tab)
{
    if (!m_Panels[tab])
        return;
    if (m_Leaving) { // one after the other
        UISoundManager::PlayMainClickButtonSound();
        return;
    }
    // A first hero waits to be chosen, wherever the player goes on his own but to the shop.
    const bool isLed = tab == m_GuidedTo && m_Guide.IsShown();
    if (!isLed && tab != Shop && HeroChoiceForm::IsDue()) {
        UIExtension::OpenUIForm(UIFormId::HeroChoiceForm);
        return;
    }
    // Has to come before EndGuide, which marks a collection as seen; after that it would no longer
    // count as new here.
    if (tab == Card)
        GoOnInCardTab();
    EndGuide(tab);
    StartRoutine(TransitionPanel(tab));
    UISoundManager::PlayMainClickButtonSound();

    static constexpr std::optional<RedPointId> badges[] = {
        RedPointId::Dungeons, RedPointId::Evolution, {}, RedPointId::Cards, RedPointId::Shop};
    if (badges[tab])
        RedPointManager::SetRedPointVisible(*badges[tab], false); // seen
}

engine::Routine MissionPanelBottomButtons::TransitionPanel(Tab tab)
{
    if (tab == m_Current || m_Leaving)
        co_return;
    // From Mission (2) to Card (3) side is 1: with a width of 1000 Card starts at x = 1000 and
    // Mission goes to -1000. Towards a lower tab the signs turn round. It is worked out before
    // SelectButton changes m_Current.
    const float side = tab > m_Current ? 1 : -1;
    m_Leaving = m_Panels[m_Current];
    // What goes is not meant any more, least of all the button that starts a battle.
    m_Leaving->Get<engine::CanvasGroup>()->SetTakesTouches(false);
    SelectButton(tab);

    engine::SceneObject& coming = *m_Panels[tab];
    const float width = m_Leaving->Rect()->Size().x;
    coming.Rect()->SetAnchoredPosition({width * side, 0});
    coming.SetActive(true);
    engine::Tweens::Slide(coming, {0, 0}, _transitionDuration);
    engine::Tweens::Slide(*m_Leaving, {-width * side, 0}, _transitionDuration);
    co_await engine::Seconds(_transitionDuration);
    EndTransition();
}

// Also when a battle begins in the middle of it.
void MissionPanelBottomButtons::EndTransition()
{
    if (!m_Leaving)
        return;
    // Taking the panel out clears the mark, so a second call returns at once and Open accepts tabs
    // again.
    const engine::Ref<engine::SceneObject> leaving = std::exchange(m_Leaving, nullptr);
    for (const auto& panel : {leaving, m_Panels[m_Current]})
        if (panel) { // the scene may be on its way out too
            // A tween still running would go on moving the panel after it is put in place.
            engine::Tweens::Kill(*panel);
            panel->Rect()->SetAnchoredPosition({0, 0});
            panel->SetActive(panel != leaving);
        }
    if (leaving)
        leaving->Get<engine::CanvasGroup>()->SetTakesTouches(true);
}

void MissionPanelBottomButtons::ReturnToBattles()
{
    EndTransition();
    if (m_Current == Mission)
        return;
    // Switches without a slide. The old panel is hidden before SelectButton, which overwrites
    // m_Current.
    m_Panels[m_Current]->SetActive(false);
    m_Panels[Mission]->SetActive(true);
    SelectButton(Mission);
    // SelectButton has started the tabs moving; this puts them in place at once.
    for (const auto& button : m_Buttons)
        engine::Tweens::Complete(button->Object());
}

void MissionPanelBottomButtons::MoveButton(Tab tab, float y)
{
    engine::SceneObject& button = m_Buttons[tab]->Object();
    engine::Tweens::Slide(button, {button.Rect()->AnchoredPosition().x, y}, _transitionDuration);
}

void MissionPanelBottomButtons::SelectButton(Tab tab)
{
    // m_Current still names the old tab here, so lowering it has to precede the assignment.
    MoveButton(m_Current, _downY);
    MoveButton(tab, _upY);
    m_Current = tab;
    for (int i = 0; i < TabCount; ++i)
        _selectObjList[i]->SetActive(i == tab);
}

} // namespace Corvane
