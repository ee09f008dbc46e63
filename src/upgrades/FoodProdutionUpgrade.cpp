/*
 * Sells steps of food production and leads new players to the button that does it. The buying is
 * left to CoinUpgrade; this class adds a guide that can start for two reasons, told apart by
 * _isGuideForEvolutionFlow. A press ends the guide and remembers that it was under way, and the
 * release decides from that what comes next: the evolution guide, or the way back to battle.
 */
#include "upgrades/FoodProdutionUpgrade.h"

#include "collection/PlayerAttributeManager.h"
#include "core/GameEntry.h"
#include "core/reports/SysEventLogger.h"
#include "core/screens/MapTabs.h"
#include "engine/scene/Fields.h"
#include "state/CivilizationManager.h"
#include "state/CurrencyManager.h"
#include "upgrades/UpgradePanel.h"

#include <fmt/format.h>
#include <utility>

namespace Corvane
{

REGISTER_COMPONENT(FoodProdutionUpgrade);

using Action = SysLogEnum::ActionType;

namespace
{

constexpr double FoodGuideDelay = 0.3;

} // namespace

void FoodProdutionUpgrade::Describe(engine::Fields& f)
{
    CoinUpgrade::Describe(f);
    f("timeReduceAmountText", m_ValueText);
    f("UpgradeFillRate", &FoodProdutionUpgrade::UpgradeFillRate);
}

// New players learn here what coins are for.
void FoodProdutionUpgrade::OnEnabled()
{
    CoinUpgrade::OnEnabled();
    // Back to the usual guide whenever the component is enabled; the evolution flow has to ask
    // anew through ShowGuideForEvolutionFlow.
    _isGuideForEvolutionFlow = false;
    if (CurrencyManager::Instance().IsUpgradleFoodGuide())
        m_Guiding = StartRoutine(ShowGuide());
}

void FoodProdutionUpgrade::ShowGuideForEvolutionFlow()
{
    // A guide under way keeps its reason: changing the flag now would change both its IsDue test
    // and what follows the release.
    if (m_Guiding.IsRunning())
        return;
    _isGuideForEvolutionFlow = true;
    m_Guiding = StartRoutine(ShowGuide());
}

engine::Routine FoodProdutionUpgrade::ShowGuide()
{
    co_await engine::Seconds(FoodGuideDelay);
    co_await m_Guide.ShowWhenPossible({.Target = &upgradeButton->Object(),
                                       .ArrowOffsetY = -150, // what the button raises stands above it
                                       .ArrowScaleY = 1,
                                       .HighlightExpandTop = 0.01f,
                                       .IsDue = [this] {
                                           // The reason is looked up whenever the test is made, so
                                           // the guide is measured against the condition of its
                                           // own flow.
                                           CurrencyManager& store = CurrencyManager::Instance();
                                           return _isGuideForEvolutionFlow ? store.IsEvolutionGuide()
                                                                           : store.IsUpgradleFoodGuide();
                                       }});
}

// The step goes at once, so that the held button goes on buying; the next one waits until the finger has left. Who
// presses before the arrow is there has done the step too.
void FoodProdutionUpgrade::OnPointerDown()
{
    // Has to be read before StopRoutine, after which the guide no longer counts as running.
    m_IsStepDone = m_Guiding.IsRunning();
    // Kept apart from m_IsStepDone: a press during the opening delay completes the step, but must
    // not be reported as a click on the arrow.
    m_WasGuided = m_Guide.Hide();
    StopRoutine(m_Guiding);
    CoinUpgrade::OnPointerDown();
}

void FoodProdutionUpgrade::OnPointerUp()
{
    // First ends the repeated buying and reports it, so that the next guide step does not start
    // while coins are still being spent.
    CoinUpgrade::OnPointerUp();
    // Clears the mark as it reads it, so one press moves the guide on once at most.
    if (!std::exchange(m_IsStepDone, false))
        return;
    const bool isForEvolution = std::exchange(_isGuideForEvolutionFlow, false);
    if (m_WasGuided)
        SysEventLogger::LogEvent({SysLogEnum::FunctionNameFirst::Hints,
                                  isForEvolution ? Action::ClickArrowUpgradeFood2 : Action::ClickArrowUpgradeFood1});
    if (isForEvolution)
        UpgradePanel::RequestEvolutionGuide();
    else {
        CurrencyManager::Instance().IsUpgradleFoodGuide(true);
        StartRoutine(LeadBackToBattle());
    }
}

// Not with a purse that would still pay a soldier. Whoever goes by himself needs no guide.
engine::Routine FoodProdutionUpgrade::LeadBackToBattle()
{
    co_await engine::Seconds(0.5);
    // May wait for long: the advice comes only once the coins no longer pay for a soldier, whether
    // they went into food or into cards.
    co_await engine::Until([] { return !UpgradePanel::CanPaySoldier(); });
    MapTabs::OnBattlesAdvised.Raise();
    SysEventLogger::LogEvent({SysLogEnum::FunctionNameFirst::Hints, Action::ClickArrowReturnMain});
}

int FoodProdutionUpgrade::Count() const
{
    return CurrencyManager::Instance().GetFoodAmount();
}

void FoodProdutionUpgrade::SaveCount(int count)
{
    CurrencyManager::Instance().SaveFoodAmount(count);
}

CoinUpgrade::Step FoodProdutionUpgrade::StepAt(int count) const
{
    const FoodProduce step = CivilizationManager::GetFoodProduce(count);
    // Asked with a base of 1, GetRealValue gives the bare factor by which LoadData multiplies the
    // food speed.
    return {step.FoodPrice, step.IsMax, step.FoodSpeed, PlayerAttributeManager::GetRealValue(CardAttribute::food, 1)};
}

std::string FoodProdutionUpgrade::Format(double value) const
{
    // Two decimals at all times: 0.126 shows as "0.13/s" and 2 as "2.00/s".
    return fmt::format("{:.2f}/s", value);
}

} // namespace Corvane
