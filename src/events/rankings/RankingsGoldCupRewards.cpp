#include "events/rankings/RankingsGoldCupRewards.h"

#include "core/GameEntry.h"
#include "engine/scene/Fields.h"
#include "events/rankings/RankingManager.h"

#include <map>

namespace Corvane
{

REGISTER_COMPONENT(RankingsRewardItem);
REGISTER_COMPONENT(RankingsGoldCupRewards);

namespace
{

using Prizes = std::map<std::string, const char*>;

const Prizes Diamonds = {{"1", "2000"},    {"2", "1000"},      {"3", "500"},         {"4-10", "300-80"},
                         {"11-100", "50"}, {"101-1000", "30"}, {"1001-10000", "20"}, {"10001+", "10"}};
const Prizes Damage = {{"1", "+2%"},      {"2", "+1%"},        {"3", "+0.5%"},
                       {"4-50", "+0.3%"}, {"51-100", "+0.2%"}, {"101-1000", "+0.1%"}};

std::string TextOf(const char* key)
{
    return GameEntry::Localization->GetString(key);
}

} // namespace

void RankingsRewardItem::Describe(engine::Fields& f)
{
    f("rankingRangeNum", rankingRangeNum);
    f("rankingNum", rankingNum);
    f("rankingRewards", rankingRewards);
}

void RankingsGoldCupRewards::Describe(engine::Fields& f)
{
    f("goldCupRankingList", goldCupRankingList);
    f("countdownText", countdownText);
}

void RankingsGoldCupRewards::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    const std::string board = userData.Or<std::string>("");
    const bool isOfCups = board == GoldCup;
    if (!isOfCups && board != King)
        return;
    for (const auto& row : goldCupRankingList) {
        row->rankingNum->SetContent(TextOf("Rank") + " " + row->rankingRangeNum);
        row->rankingRewards->SetContent(isOfCups ? Diamonds.at(row->rankingRangeNum) + (" " + TextOf("Diamonds"))
                                                 : TextOf("All Unit Damage") + " " + Damage.at(row->rankingRangeNum));
    }
    const auto left = RankingManager::CalculateGetRewardTime();
    countdownText->Object().SetActive(isOfCups && left);
    countdownText->SetContent(TextOf("RankedEnd") + ": " + left.value_or(""));
}

} // namespace Corvane
