/*
 * Keeps the list of mails in the save and tells others what happens to it. Every change goes
 * through s_Mails, and the matching event is raised after it, so listeners read the new state.
 * Mails are never taken out of the list, only marked, which means that pages, counts and deletions
 * each have to skip the deleted ones. The badge depends on two counters of this run and on what is
 * still claimable.
 */
#include "daily/mail/MailManager.h"

#include "badges/RedPointManager.h"
#include "daily/mail/MailRewardHelper.h"
#include "state/CurrencyManager.h"
#include "state/KeptRecord.h"

#include <algorithm>

namespace Corvane
{
namespace
{

using Mails = std::vector<MailData>;

KeptRecord<Mails> s_Mails{[] { return CurrencyManager::Instance().GetMailList(); },
                          [](const Mails& mails) { CurrencyManager::Instance().SaveMailList(mails); }};

const Badge s_MailBadge{RedPointId::Mail, &MailManager::GetRedPointStatus};

// Answers whether there is one.
bool Change(const std::string& id, void (*change)(MailData&))
{
    // The list is searched before it is changed, so an unknown id changes nothing and its callers
    // raise no event.
    const auto mail = std::ranges::find(s_Mails.Get(), id, &MailData::id);
    if (mail == s_Mails.Get().end())
        return false;
    s_Mails.Change([&](Mails& mails) { change(mails.at(mail - mails.begin())); });
    return true;
}

} // namespace

MailManager& MailManager::Instance()
{
    static MailManager mailbox;
    return mailbox;
}

MailManager::MailManager()
{
    // Both counters go back together. Were only one reset, the next run would start with a wrong
    // idea of what is new.
    m_Events = PlayerRun::AtEnd([this] { m_MailVersion = m_ViewedVersion = 0; });
}

MailListResponse MailManager::LoadMailPage(int pageIndex) const
{
    MailListResponse page{.TotalCount = GetActiveMailCount(), .PageIndex = pageIndex, .PageSize = PageSize};
    // Counts undeleted mails, starting below zero by those on earlier pages. For page 2 it starts
    // at -20: the first 20 mails bring it to 0, the next 20 raise it to 1 up to 20 and are taken,
    // and the one after makes 21 and is left out. Deleted mails fail the first test and take no
    // place.
    int place = -PageSize * (pageIndex - 1);
    for (const MailData& mail : s_Mails.Get())
        if (!mail.isDeleted && place++ >= 0 && place <= PageSize)
            page.Mails.push_back(mail);
    return page;
}

const MailData* MailManager::GetMailById(const std::string& id) const
{
    // The pointer leads into the list itself, so it holds only until the list changes. AddMail,
    // for one, moves every mail.
    const auto mail = std::ranges::find(s_Mails.Get(), id, &MailData::id);
    return mail == s_Mails.Get().end() ? nullptr : &*mail;
}

void MailManager::AddMail(MailData mail)
{
    // Inserting at the front keeps the newest mail first, the order that pages rely on. The
    // argument is moved from here, so the event below has to read the mail from the list.
    s_Mails.Change([&mail](Mails& mails) { mails.insert(mails.begin(), std::move(mail)); });
    ++m_MailVersion;
    OnMailAdded.Raise(s_Mails.Get().front());
    RefreshMailRedPoint();
}

void MailManager::MarkMailAsRead(const std::string& id)
{
    if (Change(id, [](MailData& mail) { mail.isRead = true; }))
        OnMailRead.Raise(id);
}

void MailManager::ClaimMail(const std::string& id)
{
    // Claiming also sets isRead, but only OnMailClaimed is raised for it.
    if (!Change(id, [](MailData& mail) { mail.isClaimed = mail.isRead = true; }))
        return;
    OnMailClaimed.Raise(id);
    RefreshMailRedPoint();
}

// A killed process finds each mail either full or paid.
void MailManager::ClaimAllMails(engine::SceneObject& source)
{
    const framework::HoldSaves together;
    const Mails mails = s_Mails.Get(); // whoever hears of a claim may change them
    for (const MailData& mail : mails)
        if (HasReward(mail) && !mail.isDeleted) {
            // Paying comes before marking, and both happen while saves are held.
            MailRewardHelper::ClaimAllRewards(mail.attachmentItems, source);
            ClaimMail(mail.id);
        }
}

void MailManager::DeleteMail(const std::string& id)
{
    Delete([&id](const MailData& mail) { return mail.id == id; });
}

void MailManager::DeleteAllClaimedMails()
{
    Delete(IsDone);
}

void MailManager::Delete(const std::function<bool(const MailData&)>& test)
{
    // The ids are collected first and announced once the change is complete, so a listener sees
    // all mails of this deletion gone. One already deleted is passed over and not announced twice.
    std::vector<std::string> deleted;
    s_Mails.Change([&](Mails& mails) {
        for (MailData& mail : mails)
            if (!mail.isDeleted && test(mail)) {
                mail.isDeleted = true;
                deleted.push_back(mail.id);
            }
    });
    for (const std::string& id : deleted)
        OnMailDeleted.Raise(id);
    RefreshMailRedPoint();
}

int MailManager::Count(bool (*test)(const MailData&))
{
    return static_cast<int>(
        std::ranges::count_if(s_Mails.Get(), [test](const MailData& mail) { return !mail.isDeleted && test(mail); }));
}

int MailManager::GetActiveMailCount() const
{
    return Count([](const MailData&) { return true; });
}

int MailManager::GetClaimableCount() const
{
    return Count(HasReward);
}

int MailManager::GetClaimedCount() const
{
    return Count(IsDone);
}

void MailManager::RefreshMailRedPoint()
{
    // Worked out once, so the badge and the listeners get the same answer.
    const bool isVisible = GetRedPointStatus();
    RedPointManager::SetRedPointVisible(RedPointId::Mail, isVisible);
    OnMailRedPointChanged.Raise(isVisible);
}

bool MailManager::GetRedPointStatus()
{
    const MailManager& mailbox = Instance();
    return mailbox.m_ViewedVersion < mailbox.m_MailVersion || mailbox.GetClaimableCount() > 0;
}

} // namespace Corvane
