/*
 * Shows the fund's milestones as rows and keeps them in step with claims and activation. OnInit
 * gathers the rows and subscribes to both events; OnOpen draws them and then scrolls. Opening and
 * both events redraw through refreshForm, which reads the state from FundManager.
 */
#include "shop/fund/FundForm.h"

#include "badges/RedPointManager.h"
#include "core/UISoundManager.h"
#include "core/screens/UIExtension.h"
#include "engine/scene/Fields.h"
#include "shop/fund/FundActivateForm.h"
#include "shop/fund/FundManager.h"

#include <algorithm>

namespace Corvane
{

REGISTER_COMPONENT(FundForm);

void FundForm::Describe(engine::Fields& f)
{
    f("activateButton", activateButton);
    f("isBuy", isBuy);
    f("scrollView", scrollView);
    f("scrollAnimDuration", scrollAnimDuration);
    f("OpenFoudActivate", &FundForm::OpenFoudActivate);
}

void FundForm::OnInit(const framework::UserData& userData)
{
    UGuiForm::OnInit(userData);
    // The order of the children is what pairs a row with its milestone; a child without a FundItem
    // is passed over and takes no place.
    for (const auto& row : scrollView->Object().Find("Content")->Children())
        if (auto* item = row->Get<FundItem>())
            fundItemList.emplace_back(item);
    for (auto* changed : {&FundItem::OnFundGetInSuccess, &FundActivateForm::OnFundPayInSuccess})
        m_Events += changed->Subscribe(this, &FundForm::refreshForm);
}

void FundForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    // From here on FundManager::Introduce no longer opens this screen by itself.
    FundManager::IsKnown = true;
    refreshForm();
    UISoundManager::PlayButtonClickSound();
    RedPointManager::SetRedPointVisible(RedPointId::Fund, false);
    StartRoutine(ScrollToCurrentProgressDirect());
}

void FundForm::refreshForm()
{
    activateButton->SetActive(!FundManager::IsActivated);
    isBuy->SetActive(FundManager::IsActivated);
    const auto& milestones = FundManager::fundIndex;
    // The shorter list sets the end. The last milestone gets no successor, so its row draws no
    // line.
    for (size_t i = 0; i < std::min(fundItemList.size(), milestones.size()); ++i)
        fundItemList[i]->Refresh(milestones[i], i + 1 < milestones.size() ? &milestones[i + 1] : nullptr);
}

void FundForm::OpenFoudActivate()
{
    if (!FundManager::IsActivated)
        UIExtension::OpenUIForm(UIFormId::FoudActivate, 1);
}

engine::Routine FundForm::ScrollToCurrentProgressDirect()
{
    scrollView->SetPosition(1);
    co_await engine::Seconds(0.1);
    const auto& homes = FundManager::fundIndex;
    const auto reached = std::ranges::count_if(homes, &FundManager::IsReached);
    // With 5 reached and the first reward at index 2, the list glides to row 2. With nothing to
    // claim this is 13, the end, and the min below picks row 4, the last one reached.
    const auto waiting = std::ranges::find_if(homes, &FundManager::HasReward) - homes.begin(); // the first that pays
    // With none reached the list stays at its start, and reached - 1 never becomes an index of -1.
    if (reached > 0)
        scrollView->GlideTo(scrollView->PositionOf(*fundItemList[std::min(waiting, reached - 1)]->Object().Rect()),
                            scrollAnimDuration);
}

} // namespace Corvane
