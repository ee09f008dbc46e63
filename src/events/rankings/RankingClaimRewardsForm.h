#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// Pays the diamonds of the last week by hand. Nothing opens it: they come by mail.
class RankingClaimRewardsForm : public UGuiForm
{
public:
    struct Reward
    {
        double resetTime; // UTC
        int rank, diamonds;
    };

    void GetGoldCupReward();

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    Reward m_Reward{};
    engine::Ref<engine::Text> goldCupRanking, goldCupRewardNum;
    engine::Ref<engine::Button> goldCupRewardButton;
};

} // namespace Corvane
