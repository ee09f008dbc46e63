#include "rewards/CommonAwardForm.h"

#include "core/UISoundManager.h"
#include "engine/scene/Fields.h"
#include "framework/settings/SettingComponent.h"
#include "heroes/equipment/HeroEquipmentManager.h"
#include "rewards/AwardItemUI.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"

#include <algorithm>

namespace Corvane
{

REGISTER_COMPONENT(CommonAwardForm);

void CommonAwardForm::Describe(engine::Fields& f)
{
    f("Frame", Frame);
    f("m_List", m_List);
    f("m_GridLayout", m_GridLayout);
    f("m_AwardItemTemplate", m_AwardItemTemplate);
}

void CommonAwardForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    ClearAwardItems();
    if (const auto* one = userData.As<RewardItem>())
        ShowMultipleRewards({*one});
    else if (const auto* several = userData.As<Rewards>())
        ShowMultipleRewards(*several);
}

void CommonAwardForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    ClearAwardItems();
    UGuiForm::OnClose(isShutdown, userData);
}

void CommonAwardForm::ShowMultipleRewards(const Rewards& rewards)
{
    if (rewards.empty())
        return;
    UISoundManager::PlayBuyCardsSound();
    AdjustLayout(static_cast<int>(rewards.size()));
    const framework::HoldSaves together;
    for (const RewardItem& reward : rewards) {
        engine::SceneObject& cell = m_AwardItemTemplate->Copy(m_AwardItemTemplate->Parent());
        cell.SetActive(true);
        cell.Get<AwardItemUI>()->SetReward(reward);
        m_AwardItems.emplace_back(&cell);
        RewardDataUpdate(reward);
    }
}

// The screen grows with its rows, until there is no more room for them.
void CommonAwardForm::AdjustLayout(int count)
{
    constexpr int maxItemsPerRow = 3, maxRowsInSight = 3;
    constexpr float rowHeight = 350;
    constexpr engine::Vec2 withoutRows{980, 550};
    m_GridLayout->SetColumns(std::min(count, maxItemsPerRow));
    const int rows = (count + maxItemsPerRow - 1) / maxItemsPerRow;
    const auto height = [](int of) { return rowHeight * static_cast<float>(of); };
    Frame->Rect()->SetSize(withoutRows + engine::Vec2(0, height(std::min(rows, maxRowsInSight))));
    m_List->SetContentHeight(height(rows));
    m_List->SetPosition(1);
}

void CommonAwardForm::ClearAwardItems()
{
    for (const auto& cell : m_AwardItems)
        if (cell)
            cell->Destroy();
    m_AwardItems.clear();
}

void CommonAwardForm::RewardDataUpdate(const RewardItem& reward)
{
    CurrencyManager& store = CurrencyManager::Instance();
    const int amount = reward.Amount;
    if (amount <= 0)
        return;
    switch (reward.RewardId) {
    case 1:
        return store.AddCoins(amount, true);
    case 2:
        return store.AddDiamonds(amount, true);
    case 3:
        return BattleState::AddFood(amount);
    case 4:
        return store.AddZombieRushKeys(amount);
    case 5:
        return store.AddRomeRushKeys(amount);
    case 6:
        return store.AddBossRushKeys(amount);
    case 7:
        return store.AddBottles(amount);
    case 8:
        return store.AddRedBottles(amount, true);
    case 9:
        return store.AddYellowBottles(amount, true);
    case 10:
        return store.AddExp(amount, true);
    case 11:
        return store.AddDovelBottles(amount);
    case 12:
        return store.AddTrophy(amount);
    default:
        if (reward.RewardId > 100 && reward.RewardId <= 520)
            HeroEquipmentManager::GetHeroEquipmentFree(reward.RewardId, amount);
    }
}

} // namespace Corvane
