#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

#include <cstdint>
#include <map>
#include <string>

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
    const std::string& RewardType() const { return rewardType; }
    IdleReward Of(int64_t amount) const; // what the cell stands for

    // Shows in a list of cells what there is of each kind, and hides the others.
    static void ShowAmounts(const engine::SceneObject& list, const std::map<std::string, int>& amounts);

    void Describe(engine::Fields& f) override;

private:
    std::string rewardType; // the name of its kind, if that is always the same
    engine::Ref<engine::Image> rewardIcon;
    engine::Ref<engine::Text> rewardNum;
};

} // namespace Corvane
