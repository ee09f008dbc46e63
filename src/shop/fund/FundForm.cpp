#include "shop/fund/FundForm.h"

#include "core/UISoundManager.h"
#include "core/screens/UIExtension.h"
#include "daily/badges/RedPointManager.h"
#include "engine/scene/Fields.h"
#include "shop/fund/FundActivateForm.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(FundForm);

void FundForm::Describe(engine::Fields& f)
{
    f("isBuy", isBuy);
    f("scrollView", scrollView);
    f("scrollAnimDuration", scrollAnimDuration);
    f("OpenFoudActivate", &FundForm::OpenFoudActivate);
}

void FundForm::OnInit(const framework::UserData& userData)
{
    UGuiForm::OnInit(userData);
    for (const auto& row : scrollView->Object().Find("Content")->Children())
        if (auto* item = row->Get<FundItem>())
            fundItemList.emplace_back(item);
    for (auto* changed : {&FundItem::OnFundGetInSuccess, &FundActivateForm::OnFundPayInSuccess})
        m_Events += changed->Subscribe(this, &FundForm::refreshForm);
}

void FundForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    refreshForm();
    UISoundManager::PlayButtonClickSound();
    RedPointManager::SetRedPointVisible(RedPointId::Fund, false);
    StartRoutine(ScrollToCurrentProgressDirect());
}

void FundForm::refreshForm()
{
    isBuy->SetActive(CurrencyManager::Instance().GetFundActivate());
    const auto& milestones = FundManager::fundIndex;
    for (size_t i = 0; i < std::min(fundItemList.size(), milestones.size()); ++i)
        fundItemList[i]->Refresh(milestones[i], i + 1 < milestones.size() ? &milestones[i + 1] : nullptr);
}

void FundForm::OpenFoudActivate()
{
    if (!CurrencyManager::Instance().GetFundActivate())
        UIExtension::OpenUIForm(UIFormId::FoudActivate, 1);
}

engine::Routine FundForm::ScrollToCurrentProgressDirect()
{
    constexpr float AtTop = 0.99f;
    scrollView->SetPosition(1);
    co_await engine::Seconds(0.1);
    const auto reached = std::ranges::count_if(FundManager::fundIndex, &FundManager::IsReached);
    if (reached < 2)
        co_return;
    const float goal = CalculateTargetNormalizedY(fundItemList[reached - 1]->Object());
    if (goal >= AtTop)
        co_return;
    float last = 1; // another position is the player's own doing
    engine::Tweens::Value(scrollView->Object(), 1, goal, scrollAnimDuration, [this, last](float position) mutable {
        if (std::abs(scrollView->Position() - last) > 0.001f)
            return;
        scrollView->SetPosition(position);
        last = scrollView->Position();
    }).Ease(engine::Easing::OutCubic);
}

// Where a row stands a third of the way down.
float FundForm::CalculateTargetNormalizedY(const engine::SceneObject& row) const
{
    constexpr float FromTop = 0.35f;
    const float height = scrollView->Content().Size().y, viewport = scrollView->Viewport().Size().y;
    const auto [bottom, top, _, __] = scrollView->Content().WorldCorners();
    const float below = height * (top.y - row.Rect()->WorldCenter().y) / (top.y - bottom.y);
    return height <= viewport ? 1 : 1 - engine::Clamp01((below - FromTop * viewport) / (height - viewport));
}

} // namespace Corvane
