/*
 * Shows the prizes of a draw and, once the last is there, turns exchanged heroes into bottles. The
 * list is kept as a member because AfterLast reads it again after OnOpen has returned; without
 * prizes the form closes at once.
 */
#include "heroes/equipment/DrawItemAwardForm.h"

namespace Corvane
{

REGISTER_COMPONENT(DrawItemAwardForm);

namespace
{

constexpr double ExchangeSeconds = 0.3;

} // namespace

void DrawItemAwardForm::OnOpen(const framework::UserData& userData)
{
    RevealForm::OnOpen(userData);
    drawItemRewardBOs = userData.Or(std::vector<DrawCenterManager::DrawRandomItemStruct>());
    if (drawItemRewardBOs.empty())
        Close();
    else
        Reveal<DrawItemAwardInfo>(drawItemRewardBOs, DrawItemAwardInfo::IsLegendary);
}

engine::Routine DrawItemAwardForm::AfterLast()
{
    const auto isExchanged = [](const auto& prize) { return prize.ExchangeType != DrawItemType::N; };
    // With nothing to exchange there is no wait.
    if (std::ranges::none_of(drawItemRewardBOs, isExchanged))
        co_return;
    co_await engine::Seconds(ExchangeSeconds);
    // Prize i lies at place i.
    for (size_t i = 0; i < drawItemRewardBOs.size(); ++i)
        if (isExchanged(drawItemRewardBOs[i]))
            PlaceAt<DrawItemAwardInfo>(i).ShowBottles(drawItemRewardBOs[i].ExchangeType,
                                                      drawItemRewardBOs[i].ExchangeCount);
}

} // namespace Corvane
