#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

#include <cstdint>

namespace Corvane
{

struct IdleReward
{
    engine::SpriteRef Icon;
    int64_t RewardNum = 0;
};

// A cell with a reward: its picture and how much of it there is.
class SeasonPayRewardItem : public engine::Component
{
public:
    void Fill(const IdleReward& reward);
    void ShowAmount(int64_t amount);
    IdleReward Of(int64_t amount) const; // what the cell stands for

    void Describe(engine::Fields& f) override;

private:
    engine::Ref<engine::Image> rewardIcon;
    engine::Ref<engine::Text> rewardNum;
};

} // namespace Corvane
