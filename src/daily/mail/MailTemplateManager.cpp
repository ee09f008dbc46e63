/*
 * Makes mails out of table rows and later turns saved mails back into words. AddMailToUser lets
 * GenerateMail find the row, settle the attachments and stamp the mail, then hands it to
 * MailManager. The rewards are fixed at that moment, but the text is looked up whenever a Resolve
 * method is called, from the mail's kind and its saved parameters. The keys a sender writes, such
 * as Rank or MedalId, therefore have to match those read here.
 */
#include "daily/mail/MailTemplateManager.h"

#include "core/GameEntry.h"
#include "core/LocalStringUtils.h"
#include "daily/mail/MailManager.h"
#include "datatables/DailyTables.h"
#include "datatables/EventTables.h"
#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "engine/base/EnumNames.h"
#include "rewards/PackRewardType.h"
#include "state/CurrencyManager.h"

#include <algorithm>
#include <fmt/format.h>

namespace Corvane
{
namespace
{

constexpr int ExpireDays = 7;
constexpr int LastToldRank = 10000;

int s_MailIdCounter = 0; // two mails may be made in one second

struct Words
{
    const char *type, *title, *content;
};

// The first entry also serves a kind that isn't listed, so it has to stay in front.
const Words AllWords[] = {
    {MailEnum::FirstLogin, "mailFirstLoginTitle", "mailFirstLoginContent"},
    {MailEnum::Rankings, "mailRankingsTitle", "mailRankingsContent"},
    {MailEnum::ActivityStart, "mailActivityTitle", "mailActivityContent"},
    {MailEnum::ActivityRankReward, "mailActivityRankRewardTitle", "mailActivityRankRewardContent"},
};

const std::string* Find(const MailParams& params, std::string_view key)
{
    const auto param = std::ranges::find(params, key, &MailParam::key);
    return param == params.end() ? nullptr : &param->value;
}

// A missing or unreadable number gives 0, which the callers take for no rank or no medal.
int NumberOf(const MailParams& params, std::string_view key)
{
    const std::string* value = Find(params, key);
    return value ? std::atoi(value->c_str()) : 0;
}

void Replace(std::string& text, std::string_view what, const std::string& value)
{
    // The search goes on behind the inserted value, so a value that contains the placeholder
    // itself isn't replaced again without end.
    for (size_t at = 0; (at = text.find(what, at)) != std::string::npos; at += value.size())
        text.replace(at, what.size(), value);
}

std::string ApplyParameters(const MailData& mail, const char* Words::*part)
{
    const auto* words = std::ranges::find(AllWords, mail.mailType, &Words::type);
    const std::string key = (words == std::end(AllWords) ? AllWords[0] : *words).*part;
    const auto& texts = *GameEntry::Localization;
    std::string text = texts.GetString(key);
    if (mail.mailType == MailEnum::Rankings) {
        const int rank = NumberOf(mail.paramList, "Rank");
        // Ranks 1 to 10000 are written into the text; 10001, which a sender puts for no rank, and
        // a missing one (0) get the Below10000 wording.
        return rank > 0 && rank <= LastToldRank
                   ? LocalStringUtils::ReplaceContent4BracketedOrNum(text, std::to_string(rank))
                   : texts.GetString(key + "Below10000");
    }
    if (mail.mailType == MailEnum::ActivityRankReward) {
        if (NumberOf(mail.paramList, "Rank") <= 0)
            text = texts.GetString(key + "Unranked");
        for (const auto& [place, param] :
             {std::pair{"{rank}", "Rank"}, {"{themeName}", "ThemeName"}, {"{medalName}", "MedalName"}})
            if (const std::string* value = Find(mail.paramList, param))
                Replace(text, place, *value);
    }
    return text;
}

std::vector<MailAttachment> AttachmentsOf(const DRMailTemplate& row, const MailParams& params)
{
    using enum PackRewardType;
    std::vector<MailAttachment> attachments;
    const auto add = [&attachments](PackRewardType type, int count) {
        // Nothing is added for 0, so a mail may end up without attachments. For a medal the count
        // is its id, and an id of 0 adds none.
        if (count > 0)
            attachments.push_back({std::string(engine::EnumNames::Of(type)), count});
    };
    if (row.MailType == MailEnum::Rankings)
        add(Diamond, MailTemplateManager::GetGoldCupDiamond(NumberOf(params, "Rank")));
    else if (row.MailType == MailEnum::ActivityRankReward)
        add(Medal, NumberOf(params, "MedalId"));
    else {
        add(Diamond, row.Diamond);
        add(Coin, row.Coin);
        add(BlueBottle, row.BlueBottle);
    }
    return attachments;
}

} // namespace

std::optional<MailData> MailTemplateManager::GenerateMail(const std::string& mailType, MailParams params)
{
    const auto& rows = GameEntry::DataTable->GetDataTable<DRMailTemplate>()->Rows();
    const auto row = std::ranges::find(rows, mailType, &DRMailTemplate::MailType);
    if (row == rows.end())
        return {};
    const double now = engine::Clock::LocalNow();
    MailData mail;
    // The counter starts at 0 again with the process, so it tells apart mails of one run; between
    // runs the time has to differ.
    mail.id = fmt::format("sys_{}_{}_{}", row->Id, engine::Dates::Format(now, "%Y%m%d%H%M%S"), s_MailIdCounter++);
    mail.mailType = mailType;
    // Has to come before the parameters are moved into the mail below.
    mail.attachmentItems = AttachmentsOf(*row, params);
    mail.hasAttachment = !mail.attachmentItems.empty();
    mail.paramList = std::move(params);
    mail.sendTime = engine::Dates::Format(now, "%Y/%m/%d %H:%M:%S");
    mail.expireDays = ExpireDays;
    return mail;
}

bool MailTemplateManager::AddMailToUser(const std::string& mailType, MailParams params)
{
    std::optional<MailData> mail = GenerateMail(mailType, std::move(params));
    if (!mail)
        return false;
    const framework::HoldSaves together; // a killed process must not send the first one again
    MailManager::Instance().AddMail(*std::move(mail));
    // Reached only when a mail was made: without a template the welcome stays unsent and is tried
    // again at the next OnFirstLogin.
    if (mailType == MailEnum::FirstLogin)
        CurrencyManager::Instance().SaveMailFirstLoginSend();
    return true;
}

int MailTemplateManager::GetGoldCupDiamond(int rank)
{
    std::vector<const DRRankings*> brackets;
    for (const DRRankings& row : GameEntry::DataTable->GetDataTable<DRRankings>()->Rows())
        if (row.RewardType == "goldCup")
            brackets.push_back(&row);
    if (brackets.empty())
        return 0;
    if (rank <= 0)
        return brackets.back()->Diamond;
    std::ranges::stable_sort(brackets, {}, &DRRankings::RewardRange);
    // RewardRange is the last rank of a bracket. With ranges 10, 100 and 1000, rank 10 finds the
    // first, rank 11 the second, and rank 5000 runs past the end and gets the last.
    const auto bracket = std::ranges::lower_bound(brackets, rank, {}, &DRRankings::RewardRange);
    return (bracket == brackets.end() ? brackets.back() : *bracket)->Diamond;
}

std::string MailTemplateManager::ResolveTitle(const MailData& mail)
{
    return ApplyParameters(mail, &Words::title);
}

std::string MailTemplateManager::ResolveContent(const MailData& mail)
{
    return ApplyParameters(mail, &Words::content);
}

std::string MailTemplateManager::ResolveExpireText(const MailData& mail)
{
    return mail.expireDays > 0 ? GameEntry::Localization->GetString("mailExpireDays", mail.expireDays) : "";
}

} // namespace Corvane
