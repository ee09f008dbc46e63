#pragma once

#include "daily/signin/DailyBonusBase.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// A day with one gift. A card is replaced by diamonds in later weeks.
class DailyBonus : public DailyBonusBase
{
public:
    void Show(const DailyBonusBO& record, bool isFirstWeek);

    void Describe(engine::Fields& f) override;

private:
    DailyBonusRewardType bonusType{};
    engine::Ref<engine::Text> bonusNum;
    engine::Ref<engine::SceneObject> img1, img2; // of the first week, and of later ones where they differ
};

} // namespace Corvane
