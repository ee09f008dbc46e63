/*
 * Turns events of the game into mails through MailTemplateManager::AddMailToUser. An event that
 * comes while IsMailFirstLoginOpen says no is dropped, not kept for later. What the wording and
 * the rewards depend on, such as rank and medal, travels as text parameters.
 */
#include "daily/mail/MailTriggerHelper.h"

#include "core/GameEntry.h"
#include "daily/mail/MailTemplateManager.h"
#include "rewards/MedalManager.h"
#include "state/CurrencyManager.h"

namespace Corvane
{
namespace
{

constexpr int NoRank = 10001; // beyond those that are told

} // namespace

void MailTriggerHelper::OnFirstLogin()
{
    const CurrencyManager& store = CurrencyManager::Instance();
    if (!store.IsMailFirstLoginSend() && store.IsMailFirstLoginOpen())
        MailTemplateManager::AddMailToUser(MailEnum::FirstLogin);
}

void MailTriggerHelper::OnRankSettled(int rank)
{
    if (CurrencyManager::Instance().IsMailFirstLoginOpen())
        MailTemplateManager::AddMailToUser(MailEnum::Rankings, {{"Rank", std::to_string(rank > 0 ? rank : NoRank)}});
}

void MailTriggerHelper::OnActivityRankSettled(int activityId, int rank, const std::string& themeName)
{
    if (!CurrencyManager::Instance().IsMailFirstLoginOpen())
        return;
    // The rank goes in as it is: 0 or less picks the Unranked wording, unlike the weekly mail,
    // which gets NoRank instead.
    MailTemplateManager::AddMailToUser(MailEnum::ActivityRankReward,
                                       {{"Rank", std::to_string(rank)},
                                        {"MedalId", std::to_string(MedalManager::GetMedalId(activityId, rank))},
                                        {"ThemeName", themeName},
                                        {"MedalName", GetMedalTypeName(MedalManager::GetMedalTypeByRank(rank))}});
}

std::string MailTriggerHelper::GetMedalTypeName(int type)
{
    static constexpr const char* keys[] = {"medalGold", "medalSilver", "medalBronze", "medalIron", "medalPlastic"};
    // Types count from 1, so type 1 is medalGold at index 0; outside 1 to 5 the name is empty.
    return type >= 1 && type <= 5 ? GameEntry::Localization->GetString(keys[type - 1]) : "";
}

} // namespace Corvane
