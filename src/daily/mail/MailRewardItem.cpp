#include "daily/mail/MailRewardItem.h"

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
    f("getStatus", getStatus);
}

void MailRewardItem::SetData(const MailAttachment& attachment, bool isClaimed)
{
    MailRewardHelper::SetRewardIcon(attachment.type, rewardIcon.Get(), background.Get());
    rewardNum->SetContent(std::to_string(attachment.count));
    getStatus->SetActive(isClaimed);
}

} // namespace Corvane
