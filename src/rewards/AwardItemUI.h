#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "rewards/RewardItem.h"

namespace Corvane
{

// A reward with its name, its amount and a frame in the colour of its quality.
class AwardItemUI : public engine::Component
{
public:
    void SetReward(const RewardItem& reward);

    void Describe(engine::Fields& f) override;

private:
    engine::Ref<engine::Image> m_Icon, m_FrameImage;
    engine::Ref<engine::Text> m_CountText, m_NameText;
};

} // namespace Corvane
