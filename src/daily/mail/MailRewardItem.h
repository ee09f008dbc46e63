#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "state/PlayerRecords.h"

namespace Corvane
{

// What lies in a mail.
class MailRewardItem : public engine::Component
{
public:
    void SetData(const MailAttachment& attachment, bool isClaimed);

    void Describe(engine::Fields& f) override;

private:
    engine::Ref<engine::Image> background, rewardIcon;
    engine::Ref<engine::Text> rewardNum, m_Name;
    engine::Ref<engine::SceneObject> getStatus; // the mark that it is taken
};

} // namespace Corvane
