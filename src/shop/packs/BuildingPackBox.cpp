/*
 * Draws one stage box and answers taps on it. What it shows comes from BuildingPackManager each
 * time refreshUI runs: when the component is enabled, after a battle, on
 * BattleState::OnSwitchSuccess and after an opening. A tap goes through GetReward, which first
 * toggles the bubble and then gives the rewards if the box can be opened. BuildingPackForm sits on
 * the boxes' parent and closes the other bubbles.
 */
#include "shop/packs/BuildingPackBox.h"

#include "core/NumberUtility.h"
#include "core/reports/SysEventLogger.h"
#include "core/utils/AssetUtility.h"
#include "core/visual/AnimationUtils.h"
#include "engine/scene/Fields.h"
#include "framework/settings/SettingComponent.h"
#include "rewards/PackRewards.h"
#include "state/BattleState.h"

namespace Corvane
{

REGISTER_COMPONENT(BuildingPackBox);
REGISTER_COMPONENT(BuildingPackForm);

namespace
{

constexpr std::string_view BoxKinds[] = {"Diamond", "Coin", "BlueBottle", "RedBottle", "Key", "Card", "Skill"};
constexpr PackRewards HeldByBox{BoxKinds};
constexpr double BubbleSeconds = 1.2;

} // namespace

void BuildingPackBox::Describe(engine::Fields& f)
{
    f("boxNum", boxNum);
    f("activeObject", activeObject);
    f("unOpenStatusObject", unOpenStatusObject);
    f("openStatusObject", openStatusObject);
    f("popObject", popObject);
    f("stageProgress", stageProgress);
    f("reward1Icon", m_Slots[0].icon);
    f("reward1Num", m_Slots[0].num);
    f("reward1Name", m_Slots[0].name);
    f("reward2Icon", m_Slots[1].icon);
    f("reward2Num", m_Slots[1].num);
    f("reward2Name", m_Slots[1].name);
    f("GetReward", &BuildingPackBox::GetReward);
}

void BuildingPackBox::OnCreated()
{
    m_Events += BattleState::OnSwitchSuccess.Subscribe([this] {
        HideBubble();
        refreshUI();
    });
    m_Events += BuildingPackManager::OnOneBattleOverSuccess.Subscribe(this, &BuildingPackBox::refreshUI);
}

void BuildingPackBox::OnEnabled()
{
    refreshUI();
}

void BuildingPackBox::refreshUI()
{
    const auto box = BuildingPackManager::GetCurBuildingPackBuyNum(boxNum);
    // One of the three looks is on at a time, because canGetReward is already false for an opened
    // box.
    openStatusObject->SetActive(box.getReward);
    activeObject->SetActive(box.canGetReward);
    unOpenStatusObject->SetActive(!box.getReward && !box.canGetReward);
    if (box.canGetReward)
        AnimationUtils::Instance().StartBreathingAnimation(activeObject.Get());
    ShowContents(box);
}

void BuildingPackBox::ShowContents(const BuildingPackManager::Box& box)
{
    stageProgress->Fill(std::to_string(box.TargetPer));
    for (size_t i = 0; i < m_Slots.size(); ++i) {
        m_Slots[i].num->SetContent(NumberUtility::FormatNumber(box.Rewards[i].Count));
        m_Slots[i].name->SetContent(PackRewards::NameOf(box.Rewards[i].Type));
        AssetUtility::SetAttributeIcon(PackRewards::PictureOf(box.Rewards[i].Type), m_Slots[i].icon.Get());
    }
}

void BuildingPackBox::GetReward()
{
    // The bubble comes before the check, so a locked or opened box still tells what it holds. On a
    // box that can be opened, a tap that closes the bubble gives the rewards too.
    BubbleStatus();
    const auto box = BuildingPackManager::GetCurBuildingPackBuyNum(boxNum);
    if (!box.canGetReward)
        return;
    {
        const framework::HoldSaves together;
        for (const PackReward& reward : box.Rewards) {
            HeldByBox.Give(reward.Type, reward.Count, Object());
            SysEventLogger::LogEvent({.Function = SysLogEnum::FunctionNameFirst::BuildingPack,
                                      .Action = SysLogEnum::ActionType::Claim,
                                      .GainType = PackRewards::ReportOf(reward.Type).Gain,
                                      .Quantity = reward.Count,
                                      .Source = SysLogEnum::ChangeType::Paid});
        }
        // From here on canGetReward is false for this box, so the next tap gives nothing.
        BuildingPackManager::SaveOpened(boxNum);
    }
    SysEventLogger::LogEvent({SysLogEnum::FunctionNameFirst::BuildingPack, SysLogEnum::ActionType::Claim});
    refreshUI();
}

void BuildingPackBox::BubbleStatus()
{
    if (popObject->IsActiveSelf())
        return HideBubble();
    // Reached when this bubble is about to open. Without a BuildingPackForm on the parent the
    // other bubbles stay as they are.
    if (auto* all = Object().Parent()->Get<BuildingPackForm>())
        all->HideOthers(*this);
    popObject->SetActive(true);
    m_Closing = CallAfter(BubbleSeconds, [this] { HideBubble(); });
}

void BuildingPackBox::HideBubble()
{
    // A timer left running would cut a later bubble short: opened at 0 s, closed at 0.5 and opened
    // again at 1.0, it would vanish at 1.2 after 0.2 s.
    StopRoutine(m_Closing);
    popObject->SetActive(false);
}

void BuildingPackForm::HideOthers(const BuildingPackBox& speaking)
{
    for (const auto& child : Object().Children())
        if (auto* box = child->Get<BuildingPackBox>(); box && box != &speaking)
            box->HideBubble();
}

} // namespace Corvane
