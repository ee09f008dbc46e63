/*
 * Fills a table of rewards for either of two boards. The name of the board comes as user data and
 * picks the table, and each row's own rankingRangeNum is the key into it. The rows therefore
 * decide which ranges appear and in what order, while the maps only supply the values.
 */
#include "events/rankings/RankingsGoldCupRewards.h"

#include "boosts/BoostText.h"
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

// Texts for display only; what is paid comes from elsewhere. The keys must equal the rows' range
// texts letter by letter, or at() throws.
const std::map<std::string, const char*> Diamonds = {{"1", "2000"},        {"2", "1000"},    {"3", "500"},
                                                     {"4-10", "300-80"},   {"11-100", "50"}, {"101-1000", "30"},
                                                     {"1001-10000", "20"}, {"10001+", "10"}};
// The ranges differ from those above, with 4-50 in place of 4-10, so rows made for one board don't
// fit the other.
const std::map<std::string, double> Damage = {{"1", 0.02},     {"2", 0.01},       {"3", 0.005},
                                              {"4-50", 0.003}, {"51-100", 0.002}, {"101-1000", 0.001}};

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
    // An unknown or missing name leaves all texts as they are.
    if (!isOfCups && board != King)
        return;
    const auto& texts = *GameEntry::Localization;
    for (const auto& row : goldCupRankingList) {
        row->rankingNum->SetContent(texts.GetString("Rank") + " " + row->rankingRangeNum);
        row->rankingRewards->SetContent(
            isOfCups ? Diamonds.at(row->rankingRangeNum) + (" " + texts.GetString("Diamonds"))
                     : texts.GetString("All Unit Damage") + " " + IncreaseText(Damage.at(row->rankingRangeNum)));
    }
    const auto left = RankingManager::CalculateGetRewardTime();
    // Hidden for the kings, and also in the very moment of the reset, when there is no time left
    // to tell.
    countdownText->Object().SetActive(isOfCups && left);
    countdownText->SetContent(texts.GetString("RankedEnd") + ": " + left.value_or(""));
}

} // namespace Corvane
