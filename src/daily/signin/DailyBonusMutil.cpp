/*
 * Shows the day with three gifts. Show sets the marks and the picture for the week, then passes
 * ShowAmounts a function that looks up the amount of each kind, so the texts are filled without
 * knowing about weeks.
 */
#include "daily/signin/DailyBonusMutil.h"

#include "core/NumberUtility.h"
#include "daily/signin/DailyBonusManager.h"
#include "engine/scene/Fields.h"

namespace Corvane
{

REGISTER_COMPONENT(DailyBonusMutil);

void DailyBonusMutil::Describe(engine::Fields& f)
{
    DailyBonusBase::Describe(f);
    DescribeKind(f, "bonusType1", bonusType1);
    DescribeKind(f, "bonusType2", bonusType2);
    DescribeKind(f, "bonusType3", bonusType3);
    f("bonusNum1", bonusNum1);
    f("bonusNum2", bonusNum2);
    f("bonusNum3", bonusNum3);
    f.Optional("img1", img1);
    f.Optional("img2", img2);
}

void DailyBonusMutil::Show(const DailyBonusBO& record, bool isFirstWeek)
{
    ShowState(record);
    img1->SetActive(isFirstWeek);
    img2->SetActive(!isFirstWeek);
    ShowAmounts([&](DailyBonusRewardType kind) {
        // After the first week the table's diamonds stand in for the card, so their amount is
        // asked for instead of the card's fixed 1.
        const bool isReplaced = kind == DailyBonusRewardType::Card && !isFirstWeek;
        return DailyBonusManager::Get7DaysReward(theDay, isReplaced ? DailyBonusRewardType::Diamond : kind);
    });
}

void DailyBonusMutil::ShowAmounts(const std::function<std::string(DailyBonusRewardType)>& amountOf)
{
    // Turned into a number so that it can be shortened. The other two are shown as they come.
    const int64_t first = std::stoll(amountOf(bonusType1));
    bonusNum1->SetContent(NumberUtility::SimplifyAndRoundNumber(first));
    bonusNum2->SetContent(amountOf(bonusType2));
    bonusNum3->SetContent(amountOf(bonusType3));
}

} // namespace Corvane
