/*
 * Fills one cell for a mail's attachment: icon and frame, amount, name and the mark for a claimed
 * one. It keeps no copy of what it was given, so a changed claim state shows only after another
 * SetData.
 */
#include "daily/mail/MailRewardItem.h"

#include "core/NumberUtility.h"
#include "daily/mail/MailRewardHelper.h"
#include "engine/scene/Fields.h"

namespace Corvane
{

REGISTER_COMPONENT(MailRewardItem);

void MailRewardItem::Describe(engine::Fields& f)
{
    f("background", background);
    f("rewardIcon", rewardIcon);
    f("rewardNum", rewardNum);
    f("Name", m_Name);
    f("getStatus", getStatus);
}

void MailRewardItem::SetData(const MailAttachment& attachment, bool isClaimed)
{
    MailRewardHelper::SetRewardIcon(attachment, rewardIcon.Get(), background.Get());
    const bool isMedal = MailRewardHelper::GetRewardType(attachment.type) == PackRewardType::Medal;
    rewardNum->SetContent(
        NumberUtility::FormatNumber(isMedal ? 1 : attachment.count)); // a medal's count says which one it is
    m_Name->SetContent(MailRewardHelper::GetRewardName(attachment));
    getStatus->SetActive(isClaimed);
}

} // namespace Corvane
