#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "rewards/RewardItem.h"

#include <vector>

namespace Corvane
{

// Shows rewards and credits them, so whoever opens it has not done that. It takes one RewardItem or a
// list of them.
class CommonAwardForm : public UGuiForm
{
public:
    using Rewards = std::vector<RewardItem>;

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

private:
    void ShowMultipleRewards(const Rewards& rewards);
    void AdjustLayout(int count);
    void ClearAwardItems();
    static void RewardDataUpdate(const RewardItem& reward);

    engine::Ref<engine::SceneObject> Frame;
    engine::Ref<engine::ScrollView> m_List;
    engine::Ref<engine::GridLayout> m_GridLayout;
    engine::Ref<engine::SceneObject> m_AwardItemTemplate; // all cells are copies of it
    std::vector<engine::Ref<engine::SceneObject>> m_AwardItems;
};

} // namespace Corvane
