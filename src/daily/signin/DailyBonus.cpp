/*
 * Shows one day of the week with a single gift: its state comes from the record, its amount from
 * DailyBonusManager.
 */
#include "daily/signin/DailyBonus.h"

#include "core/NumberUtility.h"
#include "daily/signin/DailyBonusManager.h"
#include "engine/scene/Fields.h"

namespace Corvane
{

REGISTER_COMPONENT(DailyBonus);

void DailyBonus::Describe(engine::Fields& f)
{
    DailyBonusBase::Describe(f);
    DescribeKind(f, "bonusType", bonusType);
    f("bonusNum", bonusNum);
    f("img1", img1);
    f.Optional("img2", img2);
}

void DailyBonus::Show(const DailyBonusBO& record, bool isFirstWeek)
{
    ShowState(record);
    // The second picture is optional, and having one is what marks a gift as replaced after the
    // first week. Without it the kind stays bonusType.
    const bool isReplaced = img2 && !isFirstWeek;
    if (img2) {
        img1->SetActive(!isReplaced);
        img2->SetActive(isReplaced);
    }
    const auto kind = isReplaced ? DailyBonusRewardType::Diamond : bonusType;
    const int64_t amount = std::stoll(DailyBonusManager::Get7DaysReward(theDay, kind));
    bonusNum->SetContent(NumberUtility::SimplifyAndRoundNumber(amount));
}

} // namespace Corvane
