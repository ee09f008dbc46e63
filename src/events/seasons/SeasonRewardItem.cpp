/*
 * Draws one level of the season track and passes presses on its two gifts to SeasonRewardManager.
 * The public Refresh derives the line and the lock from the reached level and the season's state,
 * then sends the free and the pay gift through the same private Refresh. A successful claim raises
 * OnSeasonRewardGetInSuccess; the item does not redraw itself, so a listener has to call Refresh
 * again.
 */
#include "events/seasons/SeasonRewardItem.h"

#include "core/GameEntry.h"
#include "core/screens/UIExtension.h"
#include "core/visual/ClaimButton.h"
#include "datatables/EventTables.h"
#include "engine/scene/Fields.h"
#include "rewards/SeasonPayRewardItem.h"
#include "state/SeasonManager.h"

namespace Corvane
{

REGISTER_COMPONENT(SeasonRewardItem);

void SeasonRewardItem::Describe(engine::Fields& f)
{
    f("level", level);
    // Both gifts bind the same three fields under their own stem: freeButton, freeButtonCan and
    // freeCompleted for the first.
    for (const auto& [side, gift] : {std::pair("free", &m_Free), std::pair("pay", &m_Pay)}) {
        const std::string stem = side;
        f(stem + "Button", gift->button);
        f(stem + "ButtonCan", gift->isWaiting);
        f(stem + "Completed", gift->isTaken);
    }
    f("processDefault", processDefault);
    f("processOpen", processOpen);
    f("line", line);
    f("lockButton", lockButton);
    f("lockImage", lockImage);
    f("GetFreeReward", &SeasonRewardItem::GetFreeReward);
    f("GetPayForm", &SeasonRewardItem::GetPayForm);
    f("OpenLockForm", &SeasonRewardItem::OpenLockForm);
}

void SeasonRewardItem::Refresh(const SeasonRewardManager::Level& reached)
{
    const bool isReached = level <= reached.Number;
    processDefault->SetActive(isReached);
    processOpen->SetActive(level < SeasonRewardManager::LastLevel);
    // With level 5 reached and 30 of 100 bottles towards the next, item 4 gets 1, item 5 gets 0.3
    // and item 6 gets 0.
    line->SetFillAmount(level < reached.Number ? 1 : isReached ? reached.Share() : 0);

    const bool isLocked = !SeasonManager::GetSeasonActivate();
    lockButton->SetActive(isLocked);
    lockImage->SetActive(isLocked);

    const auto* row = GameEntry::DataTable->GetDataRow<DRSeasonReward>(level);
    Refresh(m_Free, row->FreeRewardNum, isReached, false);
    Refresh(m_Pay, row->PayRewardNum, isReached, true);
}

void SeasonRewardItem::Refresh(const Gift& gift, int amount, bool isReached, bool isPay) const
{
    const bool isTaken = SeasonRewardManager::IsClaimed(level, isPay);
    gift.button->Object().Get<SeasonPayRewardItem>()->ShowAmount(amount);
    gift.isTaken->SetActive(isTaken);
    // For a pay gift this mark also needs the activated season, while the button below goes by the
    // level and the taken mark alone.
    gift.isWaiting->SetActive(SeasonRewardManager::CanClaim(level, isPay));
    ClaimButton::Offer(*gift.button, isReached && !isTaken);
}

void SeasonRewardItem::GetFreeReward()
{
    if (SeasonRewardManager::GetFreeReward(level, m_Free.button->Object()))
        OnSeasonRewardGetInSuccess.Raise();
}

void SeasonRewardItem::GetPayForm()
{
    if (SeasonRewardManager::GetPayReward(level, m_Pay.button->Object()))
        OnSeasonRewardGetInSuccess.Raise();
}

void SeasonRewardItem::OpenLockForm()
{
    UIExtension::OpenUIForm(UIFormId::SeasonActivate, 1);
}

} // namespace Corvane
