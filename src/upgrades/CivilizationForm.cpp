/*
 * Shows the buildings of the player's chapter side by side and, when opened with LevelUp, plays
 * the move onward. OnOpen resets the view and then starts one of two routines: Advance slides to
 * the next building, Travel covers the screen until the new state can be loaded. Both change the
 * game's state early and spend the rest of their time on show. The button and the scrolling stay
 * off until LetGo, and OnClose tells the other screens.
 */
#include "upgrades/CivilizationForm.h"

#include "battle/GameManager.h"
#include "collection/CardsPanel.h"
#include "core/GameEntry.h"
#include "core/NumberUtility.h"
#include "core/UISoundManager.h"
#include "core/screens/MapTabs.h"
#include "datatables/BattleTables.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Tween.h"
#include "state/CurrencyManager.h"
#include "upgrades/Civilization.h"

namespace Corvane
{

REGISTER_COMPONENT(CivilizationForm);

using engine::Easing;
using engine::Tweens;

namespace
{

constexpr float PageWidth = 1080;
constexpr float WalkSeconds = 1.5f;
constexpr double RestSeconds = 0.5; // after the arrival, before the player may go on
constexpr double UsualTravelSeconds = 5;
constexpr float RevealSeconds = 1; // the end of the journey, in which the new chapter comes into sight

// Where the content stands when a building is in the middle of the view.
engine::Vec2 PlaceOf(int building)
{
    // Pages lie from left to right and the content moves against them, with building 4 at zero:
    // building 1 gives 3240, building 6 gives -2160.
    return {PageWidth * static_cast<float>(4 - building), 0};
}

// It grows with each home of an age, and the home's health as much.
double SoldiersAttack()
{
    return CurrencyManager::Instance().GetPlayerIndex(1)->DamageAmount;
}

} // namespace

void CivilizationForm::Describe(engine::Fields& f)
{
    f("_scrollRect", _scrollRect);
    f("Content", m_Content);
    f("_cIconList", _cIconList);
    f("_btn", _btn);
    f("_commonEffect", _commonEffect);
    f("_travelEffect", _travelEffect);
    f("_skeletonEffect", _skeletonEffect);
    f("_arrivalEffect", _arrivalEffect);
    f("_timeLine", _timeLine);
    f("_timeLineAdd", _timeLineAdd);
    f("Words", m_Words);
    f("Gain", m_Gain);
}

void CivilizationForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    // Opened without a number, the form counts as a mere look at the chapter.
    m_IsLevelUp = userData.Or(0) == LevelUp;
    LoadCivilizations();
    _commonEffect->SetActive(true);
    _travelEffect->Object().SetActive(false);
    _arrivalEffect->Object().SetActive(false);
    m_Words->SetContent("");
    m_Gain->SetContent("");
    _btn->SetActive(!m_IsLevelUp);
    _btn->GetBelow<engine::Text>()->SetKey(m_IsLevelUp ? "Civilization.Close" : "Civilization.Back");
    _scrollRect->SetEnabled(!m_IsLevelUp);
    // This choice also keeps Advance within the icon list, since it touches the icon after the
    // current building and the last one has none.
    if (m_IsLevelUp)
        StartRoutine(CurrencyManager::Instance().GetPlayerBuild() == Civilization::LastBuilding ? Travel() : Advance());
}

void CivilizationForm::LoadCivilizations()
{
    const CurrencyManager& store = CurrencyManager::Instance();
    const int building = store.GetPlayerBuild();
    Civilization::ShowTimeline(*_timeLine, *_timeLineAdd);
    // A slide that is still running would pull the content away from the place set next.
    Tweens::Kill(*m_Content);
    m_Content->Rect()->SetAnchoredPosition(PlaceOf(building));
    // Icons are counted from 0, buildings from 1. With building 3, the first three are lit and the
    // ways out of 1 and 2 are filled. An icon without a table row is left as it is.
    for (int i = 1; i <= Civilization::LastBuilding; ++i)
        if (const DRBuilding* row = Civilization::Find(store.GetPlayerChapter(), i))
            _cIconList[i - 1]->Init(*row, i <= building, i < building);
}

// The next building is the player's from the first moment on; all the rest only shows it.
engine::Routine CivilizationForm::Advance()
{
    // Read before the upgrade, since all the steps below count from the home that is being left.
    const int building = CurrencyManager::Instance().GetPlayerBuild();
    UISoundManager::PlayCivilizationSound();
    _cIconList[building - 1]->FillWay(WalkSeconds);
    Tweens::Slide(*m_Content, PlaceOf(building + 1), WalkSeconds).Ease(Easing::InOutQuad).Unscaled();
    // Has to be read before the upgrade: the gain is the attack afterwards divided by this one, so
    // 10 and then 25 show as a factor of 2.5.
    const double before = SoldiersAttack();
    GameManager::Instance()->UpgradeCivilization();
    const double factor = SoldiersAttack() / before;

    co_await engine::UnscaledSeconds(WalkSeconds);
    // One past the icon whose way was filled: from building 2, index 1 is the old home and index 2
    // the new one.
    _cIconList[building]->LightUp();
    _arrivalEffect->Object().SetActive(true);
    _arrivalEffect->Play("building", false);
    UISoundManager::PlayCardUpgradeSound();
    m_Gain->SetContent(GameEntry::Localization->GetString("Civilization.Gain") + " x" +
                       NumberUtility::SimplifyAndRoundNumber(factor));
    TellWhereCoinsAre();
    co_await engine::UnscaledSeconds(RestSeconds);
    LetGo();
}

// The purse is empty now, and there is one soldier.
void CivilizationForm::TellWhereCoinsAre()
{
    const CurrencyManager& store = CurrencyManager::Instance();
    // The first chapter takes precedence over the arrow. If neither applies, the text stays empty
    // as OnOpen left it.
    if (store.enemyChapter == 1)
        m_Words->SetKey("Civilization.Again");
    else if (store.IsShowLeftArrow())
        m_Words->SetKey("Civilization.Earlier");
}

engine::Routine CivilizationForm::Travel()
{
    UISoundManager::PlayCivilizationMaxSound();
    _commonEffect->SetActive(false);
    _travelEffect->Object().SetActive(true);
    // The fade at the end of an earlier journey has left the alpha at 0.
    _travelEffect->SetAlpha(1);
    const auto journey = _skeletonEffect->Play("civilization", true);
    if (!journey)
        engine::Log::Error("Animation not found: civilization");
    // Done at the start of the journey, so that the new state is there when LoadCivilizations
    // reads it after the wait.
    GameManager::Instance()->UpgradeCivilizationMax();

    // Waits until one second before the end, which the fade then fills. Without the animation that
    // makes 5 - 1 = 4 seconds.
    co_await engine::UnscaledSeconds((journey ? journey->Length() : UsualTravelSeconds) - RevealSeconds);
    // Swapped while the travel effect still covers the view at full alpha; the fade then uncovers
    // the finished page.
    LoadCivilizations();
    _commonEffect->SetActive(true);
    m_Words->SetKey("Civilization.Anew");
    Tweens::Fade(*_travelEffect, 0, RevealSeconds).Unscaled().OnComplete([this] {
        _travelEffect->Object().SetActive(false);
    });
    LetGo();
}

void CivilizationForm::LetGo()
{
    _btn->SetActive(true);
    _scrollRect->SetEnabled(true);
}

void CivilizationForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    UGuiForm::OnClose(isShutdown, userData);
    // The flag is cleared even on a shutdown, because the exchange is evaluated first. Nothing
    // below runs after a mere look at the chapter.
    if (!std::exchange(m_IsLevelUp, false) || isShutdown)
        return;
    MapTabs::OnFeaturesChanged.Raise();
    CurrencyManager& store = CurrencyManager::Instance();
    if (!store.IsCommonOpenExact(static_cast<int>(SystemOpenId::Hero)))
        return;
    // This step has opened the heroes.
    if (store.IsHeroEquipmentGuide())
        CardsPanel::NeedHeroTabGuideOnOpen = true;
    CardsPanel::RequestInnerTabGuideCheck();
}

} // namespace Corvane
