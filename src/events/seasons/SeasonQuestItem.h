#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// A quest of the season, in the slot that its template names.
class SeasonQuestItem : public engine::Component
{
public:
    void Refresh();
    bool IsClaimed() const;

    void GetReward();
    void OpenLockForm();

    void Describe(engine::Fields& f) override;

private:
    int indexId = 0;
    engine::Ref<engine::Text> questText, processNum, dovelBottleNum;
    engine::Ref<engine::Image> processImg;
    engine::Ref<engine::SceneObject> taskDone, rewardButton, rewardCompleted, lockButton, lockImage;
    engine::Ref<engine::SceneObject> openStatus, unopenStatus, buyStatus;
};

} // namespace Corvane
