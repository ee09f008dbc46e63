/*
 * Draws one milestone and lets the player claim its free and paid diamonds. Refresh has to run
 * first, as it stores the milestone that later presses claim. A press asks FundManager, and only a
 * successful claim flies the diamonds and raises OnFundGetInSuccess, on which FundForm refreshes
 * the rows.
 */
#include "shop/fund/FundItem.h"

#include "core/screens/UIExtension.h"
#include "core/visual/ClaimButton.h"
#include "engine/scene/Fields.h"
#include "rewards/PackRewards.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(FundItem);

void FundItem::Describe(engine::Fields& f)
{
    f("freeDiamonds", freeDiamonds);
    f("payDiamonds", payDiamonds);
    f("clock", clock);
    f("cicle", cicle);
    f("lineObject", lineObject);
    f("line", line);
    f("freeButton", freeButton);
    f("freeCompleted", freeCompleted);
    f("payButton", payButton);
    f("payCompleted", payCompleted);
    f("lockButton", lockButton);
    f("GetFreeReward", &FundItem::GetFreeReward);
    f("GetPayForm", &FundItem::GetPayForm);
    f("OpenLockForm", &FundItem::OpenLockForm);
}

void FundItem::Refresh(const FundManager::Milestone& milestone, const FundManager::Milestone* next)
{
    m_Milestone = milestone;
    const bool isReached = FundManager::IsReached(milestone);
    clock->SetActive(isReached);
    cicle->SetActive(isReached);
    lineObject->SetActive(next != nullptr);
    if (next) {
        // The distance to the next milestone in buildings. From 1-2 to 1-4 it is 2, so a player at
        // 1-3 fills 1 / 2 = 0.5 of the line.
        const auto way = static_cast<float>(next->Value() - milestone.Value());
        line->SetFillAmount(static_cast<float>(FundManager::GetProgress() - milestone.Value()) / way);
    }

    const CurrencyManager& store = CurrencyManager::Instance();
    const FundBO fund = store.GetFundBO(milestone.Name());
    freeCompleted->SetActive(fund.getFree);
    payCompleted->SetActive(fund.getPay);
    // The paid offer below doesn't ask about activation: this button marks the lock, and
    // GetPayReward refuses until the fund is activated.
    lockButton->SetActive(!FundManager::IsActivated);
    ClaimButton::Offer(*freeButton, isReached && !fund.getFree);
    ClaimButton::Offer(*payButton, isReached && !fund.getPay);
}

void FundItem::GetFreeReward()
{
    if (!FundManager::GetFreeReward(m_Milestone, freeDiamonds))
        return;
    PackRewards::Fly(freeButton->Object(), freeDiamonds, FlyType::DiamondsUi);
    OnFundGetInSuccess.Raise();
}

void FundItem::GetPayForm()
{
    // The amount comes from this row's own field, as a milestone carries none. A refused claim
    // ends here without a flight or an event.
    if (!FundManager::GetPayReward(m_Milestone, payDiamonds))
        return;
    PackRewards::Fly(payButton->Object(), payDiamonds, FlyType::DiamondsUi);
    OnFundGetInSuccess.Raise();
}

void FundItem::OpenLockForm()
{
    UIExtension::OpenUIForm(UIFormId::FoudActivate, 1);
}

} // namespace Corvane
