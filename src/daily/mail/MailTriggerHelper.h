#pragma once

#include <string>

namespace Corvane
{

// What sends a mail to the player.
class MailTriggerHelper
{
public:
    static void OnFirstLogin();          // asked at each refresh of the main screen: welcomes him once
    static void OnRankSettled(int rank); // of a week's cups; 0 without one
    static void OnActivityRankSettled(int activityId, int rank, const std::string& themeName);

    static std::string GetMedalTypeName(int type); // translated; 1 to 5, see ActivityRankingsManager
};

} // namespace Corvane
