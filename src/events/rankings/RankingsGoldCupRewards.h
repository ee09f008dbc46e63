#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// One line of the table: some places, and what they bring.
class RankingsRewardItem : public engine::Component
{
public:
    void Describe(engine::Fields& f) override;

    std::string rankingRangeNum; // "4-10"
    engine::Ref<engine::Text> rankingNum, rankingRewards;
};

// What the places bring, of trophies or of kings: two screens with the same class.
class RankingsGoldCupRewards : public UGuiForm
{
public:
    static constexpr const char *GoldCup = "goldCupForm", *King = "kingForm"; // what it is opened with

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    std::vector<engine::Ref<RankingsRewardItem>> goldCupRankingList;
    engine::Ref<engine::Text> countdownText;
};

} // namespace Corvane
