#pragma once

#include "daily/signin/DailyBonusBase.h"
#include "engine/ui/Text.h"

#include <functional>

namespace Corvane
{

// One with three gifts: the seventh day. Its card is replaced by diamonds in later weeks.
class DailyBonusMutil : public DailyBonusBase
{
public:
    void Show(const DailyBonusBO& record, bool isFirstWeek);

    void Describe(engine::Fields& f) override;

protected:
    // The first is the one that may be large.
    void ShowAmounts(const std::function<std::string(DailyBonusRewardType)>& amountOf);

    DailyBonusRewardType bonusType1{}, bonusType2{}, bonusType3{};

private:
    engine::Ref<engine::Text> bonusNum1, bonusNum2, bonusNum3;
    engine::Ref<engine::SceneObject> img1, img2;
};

} // namespace Corvane
