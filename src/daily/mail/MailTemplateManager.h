#pragma once

#include "state/PlayerRecords.h"

#include <optional>
#include <string>
#include <vector>

namespace Corvane
{

// What mails there are. The names stand in the table MailTemplate and in saved mails.
struct MailEnum
{
    static constexpr const char *FirstLogin = "firstLogin", *Rankings = "rankings", *ActivityStart = "activityStart",
                                *ActivityRankReward = "activityRankReward";
};

using MailParams = std::vector<MailParam>; // in the order in which they are saved

// Makes mails, and finds their words: a saved mail knows only its kind and its figures, so that it can be read in every
// language.
class MailTemplateManager
{
public:
    static std::optional<MailData> GenerateMail(const std::string& mailType,
                                                MailParams params = {}); // none without template
    static bool AddMailToUser(const std::string& mailType, MailParams params = {});

    static int GetGoldCupDiamond(int rank); // of a week

    static std::string ResolveTitle(const MailData& mail);
    static std::string ResolveContent(const MailData& mail);
    static std::string ResolveExpireText(const MailData& mail);
};

} // namespace Corvane
