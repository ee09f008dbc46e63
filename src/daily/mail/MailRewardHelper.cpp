/*
 * Turns the attachments of a mail into rewards, names and pictures. Each entry point first maps
 * the type text to a reward type through LookOf, so payment and display agree on what an
 * attachment is. Medals take a way of their own throughout: for them the count is not an amount
 * but says which medal it is.
 */
#include "daily/mail/MailRewardHelper.h"

#include "core/NumberUtility.h"
#include "core/reports/SysEventLogger.h"
#include "core/utils/AssetUtility.h"
#include "daily/mail/MailTriggerHelper.h"
#include "engine/base/EnumNames.h"
#include "rewards/MedalManager.h"
#include "rewards/PackRewards.h"

#include <algorithm>
#include <strings.h>

namespace Corvane
{
namespace
{

struct Look
{
    PackRewardType type;
    const char* frame;
};

// The first row also stands in for unknown types, so its place matters.
const Look Looks[] = {
    {PackRewardType::Coin, "Equipment_Grey"},
    {PackRewardType::Diamond, "Equipment_Gold"},
    {PackRewardType::BlueBottle, "Equipment_blue"},
    {PackRewardType::RedBottle, "Equipment_Grey"},
    {PackRewardType::YellowBottle, "Equipment_Grey"},
    {PackRewardType::Key, "Equipment_Grey"},
    {PackRewardType::Medal, "Equipment_Grey"},
};

// Medal is in Looks but not here, because ClaimReward hands medals to MedalManager before it comes
// to Held.
constexpr std::string_view Kinds[] = {"Diamond", "Coin", "BlueBottle", "RedBottle", "Key", "YellowBottle"};
constexpr PackRewards Held{Kinds};

const Look& LookOf(const std::string& type)
{
    const auto* look = std::ranges::find_if(Looks, [&type](const Look& known) {
        // The comparison ignores case, so "coin" and "COIN" both find Coin. strcasecmp needs text
        // that ends in a null character, hence the string built around the name.
        return strcasecmp(std::string(engine::EnumNames::Of(known.type)).c_str(), type.c_str()) == 0;
    });
    // A type that matches no row is treated as Coin, both when it is paid and when it is shown.
    return look == std::end(Looks) ? Looks[0] : *look;
}

} // namespace

PackRewardType MailRewardHelper::GetRewardType(const std::string& type)
{
    return LookOf(type).type;
}

bool MailRewardHelper::ClaimReward(const MailAttachment& attachment, engine::SceneObject& source)
{
    if (attachment.count <= 0)
        return false;
    const PackRewardType type = GetRewardType(attachment.type);
    if (type == PackRewardType::Medal) {
        // One medal is given, and the count is passed on as its id. This way returns before the
        // report below.
        MedalManager::ObtainMedal(attachment.count, 1);
        return true;
    }
    Held.Give(type, attachment.count, source);
    SysEventLogger::LogEvent({.Function = SysLogEnum::FunctionNameFirst::Mail,
                              .Action = SysLogEnum::ActionType::Claim,
                              .GainType = PackRewards::ReportOf(type).Gain,
                              .Quantity = attachment.count,
                              .Source = SysLogEnum::ChangeType::Paid});
    return true;
}

bool MailRewardHelper::ClaimAllRewards(const std::vector<MailAttachment>& attachments, engine::SceneObject& source)
{
    // count_if visits every attachment. any_of would stop at the first one paid and leave the rest
    // unpaid.
    return std::ranges::count_if(attachments, [&source](const MailAttachment& attachment) {
               return ClaimReward(attachment, source);
           }) > 0;
}

std::string MailRewardHelper::GetRewardName(const MailAttachment& attachment)
{
    const PackRewardType type = GetRewardType(attachment.type);
    // The last digit of the count tells the kind of medal, so 23 asks for the name of kind 3.
    return type == PackRewardType::Medal ? MailTriggerHelper::GetMedalTypeName(attachment.count % 10)
                                         : PackRewards::NameOf(type);
}

std::string MailRewardHelper::GetRewardText(const MailAttachment& attachment)
{
    const bool isMedal = GetRewardType(attachment.type) == PackRewardType::Medal;
    // A medal gets no number, since its count would read like an amount.
    return GetRewardName(attachment) + (isMedal ? "" : " ×" + NumberUtility::FormatNumber(attachment.count));
}

void MailRewardHelper::SetRewardIcon(const MailAttachment& attachment, engine::Image* icon, engine::Image* frame)
{
    static constexpr const char* medals[] = {"MedalGold", "MedalSilver", "MedalBronze", "MedalIron", "MedalPlastic"};
    const Look& look = LookOf(attachment.type);
    const bool isMedal = look.type == PackRewardType::Medal;
    // The last digit picks the picture and is held within the five that exist: 23 gives 3 and
    // MedalBronze, 20 gives 0, raised to 1 and MedalGold, and 27 gives 7, lowered to 5 and
    // MedalPlastic.
    const int medal = std::clamp(attachment.count % 10, 1, 5);
    AssetUtility::SetAttributeIcon(
        isMedal ? AssetUtility::GetCardAttributeAsset(medals[medal - 1]) : PackRewards::PictureOf(look.type), icon);
    // MailItem passes null as the frame, so SetAttributeIcon has to accept a missing image.
    AssetUtility::SetAttributeIcon(AssetUtility::GetCardAttributeAsset(look.frame), frame);
}

} // namespace Corvane
