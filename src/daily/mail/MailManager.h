#pragma once

#include "engine/base/Event.h"
#include "state/PlayerRecords.h"

#include <functional>
#include <string>
#include <vector>

namespace engine
{
class SceneObject;
}

namespace Corvane
{

// A page of the mailbox.
struct MailListResponse
{
    int TotalCount = 0; // on all pages
    int PageIndex = 1;
    int PageSize = 0;
    std::vector<MailData> Mails;
};

// The player's mailbox, the newest mail first. Mails are made on this device, see MailTriggerHelper. A deleted one is
// never shown again, but stays in the save.
class MailManager
{
public:
    static constexpr int PageSize = 20;

    static MailManager& Instance();

    engine::Event<const MailData&> OnMailAdded;
    engine::Event<const std::string&> OnMailRead, OnMailClaimed, OnMailDeleted; // with its id
    engine::Event<bool> OnMailRedPointChanged;

    MailListResponse LoadMailPage(int pageIndex) const;       // from 1 on
    const MailData* GetMailById(const std::string& id) const; // also a deleted one

    void AddMail(MailData mail);
    void MarkMailAsRead(const std::string& id);
    void ClaimMail(const std::string& id); // whoever calls this has credited what was in it
    void ClaimAllMails(engine::SceneObject& source);
    void DeleteMail(const std::string& id);
    void DeleteAllClaimedMails(); // and those that are read and held nothing

    int GetActiveMailCount() const;
    int GetClaimableCount() const;
    int GetClaimedCount() const; // how many DeleteAllClaimedMails would delete

    static bool HasReward(const MailData& mail) { return mail.hasAttachment && !mail.isClaimed; }
    static bool IsDone(const MailData& mail) { return mail.isClaimed || (!mail.hasAttachment && mail.isRead); }

    // The badge: mail has come since the player last looked into the box, or something waits to be claimed.
    void MarkMailViewed() { m_ViewedVersion = m_MailVersion; }
    void RefreshMailRedPoint();
    static bool GetRedPointStatus();

private:
    MailManager();

    static int Count(bool (*test)(const MailData&));
    void Delete(const std::function<bool(const MailData&)>& test);

    int m_MailVersion = 0, m_ViewedVersion = 0; // mails that came in this run, and how many of them were seen
    engine::Subscriptions m_Events;
};

} // namespace Corvane
