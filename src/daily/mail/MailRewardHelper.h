#pragma once

#include "rewards/PackRewardType.h"
#include "state/PlayerRecords.h"

#include <string>
#include <vector>

namespace engine
{
class Image;
class SceneObject;
} // namespace engine

namespace Corvane
{

// What lies in a mail: how it looks, and how it comes into the player's hands.
class MailRewardHelper
{
public:
    // In any case of letters; what nobody knows is coins.
    static PackRewardType GetRewardType(const std::string& type);

    // Credits it and lets it fly from there. False for one that holds nothing.
    static bool ClaimReward(const MailAttachment& attachment, engine::SceneObject& source);
    // Whether anything was in them: the mail is claimed then, although one of them may have been empty.
    static bool ClaimAllRewards(const std::vector<MailAttachment>& attachments, engine::SceneObject& source);

    static std::string GetRewardName(const MailAttachment& attachment);
    static std::string GetRewardText(const MailAttachment& attachment); // "Diamonds ×500"
    static void SetRewardIcon(const MailAttachment& attachment, engine::Image* icon, engine::Image* frame);
};

} // namespace Corvane
