/*
 * Fills a reward cell and hands its content on: Fill sets picture and amount, while Of gives the
 * picture back with an amount the caller must supply, since the cell keeps only the text.
 */
#include "rewards/SeasonPayRewardItem.h"

#include "core/NumberUtility.h"
#include "engine/scene/Fields.h"

namespace Corvane
{

REGISTER_COMPONENT(SeasonPayRewardItem);

void SeasonPayRewardItem::Describe(engine::Fields& f)
{
    f("rewardType", rewardType);
    f("rewardIcon", rewardIcon);
    f("rewardNum", rewardNum);
}

void SeasonPayRewardItem::Fill(const IdleReward& reward)
{
    rewardIcon->SetSprite(reward.Icon.Get());
    ShowAmount(reward.RewardNum);
}

void SeasonPayRewardItem::ShowAmount(int64_t amount)
{
    rewardNum->SetContent(NumberUtility::SimplifyAndRoundNumber(amount));
}

IdleReward SeasonPayRewardItem::Of(int64_t amount) const
{
    return {rewardIcon->GetSprite(), amount};
}

void SeasonPayRewardItem::ShowAmounts(const engine::SceneObject& list, const std::map<std::string, int>& amounts)
{
    list.ForEachBelow<SeasonPayRewardItem>([&](SeasonPayRewardItem& cell) {
        const auto amount = amounts.find(cell.rewardType);
        // A kind in the map is shown even with an amount of 0; only kinds missing from it are
        // hidden.
        cell.Object().SetActive(amount != amounts.end());
        if (amount != amounts.end())
            cell.ShowAmount(amount->second);
    });
}

} // namespace Corvane
