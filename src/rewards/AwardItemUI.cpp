#include "rewards/AwardItemUI.h"

#include "core/NumberUtility.h"
#include "core/utils/AssetUtility.h"
#include "engine/scene/Fields.h"
#include "rewards/ItemIconHelper.h"

namespace Corvane
{

REGISTER_COMPONENT(AwardItemUI);

void AwardItemUI::Describe(engine::Fields& f)
{
    f("m_Icon", m_Icon);
    f("m_FrameImage", m_FrameImage);
    f("m_CountText", m_CountText);
    f("m_NameText", m_NameText);
}

void AwardItemUI::SetReward(const RewardItem& reward)
{
    m_CountText->SetContent(reward.Amount > 0 ? "x" + NumberUtility::FormatNumber(reward.Amount) : "");
    m_NameText->SetContent(ItemIconHelper::GetDisplayName(reward.RewardId));
    AssetUtility::SetAttributeIcon(ItemIconHelper::GetFramePath(reward.RewardId), m_FrameImage.Get());
    m_FrameImage->SetColor(reward.Quality == 0 ? engine::Color() : ItemIconHelper::GetQualityColor(reward.Quality));
    AssetUtility::SetAttributeIcon(ItemIconHelper::GetIconPath(reward.RewardId), m_Icon.Get());
}

} // namespace Corvane
