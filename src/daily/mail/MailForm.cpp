/*
 * Shows the mailbox as a scrolling list that is built page by page. OnOpen subscribes to
 * MailManager, clears the old rows and loads the first page, and OnUpdate loads another when the
 * end is near and mails are still missing. Buttons here only ask MailManager to claim or delete.
 * The rows change through its events, which is why a claim or a deletion in the detail form shows
 * up here as well.
 */
#include "daily/mail/MailForm.h"

#include "core/GameEntry.h"
#include "core/UISoundManager.h"
#include "core/screens/UIExtension.h"
#include "daily/mail/MailManager.h"
#include "engine/scene/Fields.h"

#include <algorithm>

namespace Corvane
{

REGISTER_COMPONENT(MailForm);

namespace
{

constexpr float MailHeight = 204, Gap = 10;
constexpr float NearEnd = 0.05f; // of the whole way

// The question is the stem of two text keys: "dialogClaimAll" leads to "dialogClaimAllTitle" and
// "dialogClaimAllMessage". The number of mails is put into the message only.
void Ask(int mode, const std::string& question, int mails, std::function<void()> confirmed)
{
    const auto& texts = *GameEntry::Localization;
    DialogParams dialog;
    dialog.Mode = mode;
    dialog.Title = texts.GetString(question + "Title");
    dialog.Message = texts.GetString(question + "Message", mails);
    dialog.OnClickConfirm = [confirmed = std::move(confirmed)](const framework::UserData&) { confirmed(); };
    UIExtension::OpenDialog(std::move(dialog));
}

} // namespace

void MailForm::Describe(engine::Fields& f)
{
    f("scrollViewport", scrollViewport);
    f("mailItemPrefab", mailItemPrefab);
    f("claimAllButton", claimAllButton);
    f("deleteAllButton", deleteAllButton);
    f("emptyStateTip", emptyStateTip);
    f("OnClaimAll", &MailForm::OnClaimAll);
    f("OnDeleteAll", &MailForm::OnDeleteAll);
}

void MailForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    MailManager& mailbox = MailManager::Instance();
    m_Events += mailbox.OnMailRead.Subscribe(this, &MailForm::RefreshRow);
    m_Events += mailbox.OnMailClaimed.Subscribe(this, &MailForm::RefreshRow);
    m_Events += mailbox.OnMailDeleted.Subscribe(this, &MailForm::RemoveRow);
    m_Events += mailbox.OnMailAdded.Subscribe([this](const MailData& mail) {
        AddRow(mail, true);
        RebuildLayout();
    });

    // Rows from an earlier opening may be out of date, since no events are heard while the form is
    // closed. They must be gone before LoadNextPage, which works out the page from their number.
    for (const auto& row : m_Rows)
        row->Object().Destroy();
    m_Rows.clear();
    LoadNextPage();
    // 1 is the top of the list and 0 its end, the way NearEnd is measured in OnUpdate.
    scrollViewport->SetPosition(1);
    // The mails must be marked as viewed before the badge is worked out again, or it would still
    // report them as new.
    mailbox.MarkMailViewed();
    mailbox.RefreshMailRedPoint();
    UISoundManager::PlayButtonClickSound();
}

void MailForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    m_Events.Release();
    UGuiForm::OnClose(isShutdown, userData);
}

// --- the list -------------------------------------------------------------------------------------------------------

// The end comes in sight by scrolling, and when rows above it go.
void MailForm::OnUpdate(float, float)
{
    // The second test covers a list too short to scroll, where the position alone may never come
    // near the end.
    const bool isEndInSight = scrollViewport->Position() < NearEnd ||
                              scrollViewport->Content().Size().y <= scrollViewport->Viewport().Size().y;
    // The count keeps this from asking on every frame once all mails are shown. At most one page
    // is added per update.
    if (isEndInSight && static_cast<int>(m_Rows.size()) < MailManager::Instance().GetActiveMailCount())
        LoadNextPage();
}

// Mails may have come and gone since the last page, so some of this one can be there already.
void MailForm::LoadNextPage()
{
    // The page is the one in which the first missing mail lies. With 37 rows it is 37 / 20 + 1 =
    // 2, that is places 21 to 40: the first 17 are found among the rows and skipped, the last 3
    // are added.
    const int next = static_cast<int>(m_Rows.size()) / MailManager::PageSize + 1;
    for (const MailData& mail : MailManager::Instance().LoadMailPage(next).Mails)
        if (FindRow(mail.id) == m_Rows.end())
            AddRow(mail, false);
    RebuildLayout();
}

void MailForm::AddRow(const MailData& mail, bool atTop)
{
    engine::SceneObject& object = mailItemPrefab->Object().Copy(mailItemPrefab->Object().Parent());
    object.SetActive(true);
    auto* row = object.Get<MailItem>();
    row->SetMailData(mail);
    // A new mail goes to the front and a loaded one to the end, which keeps the rows in the order
    // of the mailbox.
    m_Rows.insert(atTop ? m_Rows.begin() : m_Rows.end(), row);
}

std::vector<engine::Ref<MailItem>>::iterator MailForm::FindRow(const std::string& id)
{
    return std::ranges::find(m_Rows, id, [](const auto& row) { return row->Id(); });
}

void MailForm::RefreshRow(const std::string& id)
{
    // The pointer needs no null check: MailManager raises these events only for an id it has
    // found, and deleted mails stay in its list. A mail whose page is not loaded yet has no row,
    // but still affects the buttons.
    if (const auto row = FindRow(id); row != m_Rows.end())
        (*row)->SetMailData(*MailManager::Instance().GetMailById(id));
    RefreshButtons();
}

void MailForm::RemoveRow(const std::string& id)
{
    if (const auto row = FindRow(id); row != m_Rows.end()) {
        (*row)->Object().Destroy();
        m_Rows.erase(row);
    }
    RebuildLayout();
}

void MailForm::RebuildLayout()
{
    float below = 0;
    for (const auto& row : m_Rows) {
        // Rows are placed by their order, each 204 + 10 lower than the one before: 0, -214, -428.
        // Three rows end at 642, less the last gap makes 632. Without rows that would be -10, so
        // the height is held at 0.
        row->Object().Rect()->SetAnchoredPosition({0, -below});
        below += MailHeight + Gap;
    }
    scrollViewport->SetContentHeight(std::max(below - Gap, 0.0f));
    emptyStateTip->SetActive(m_Rows.empty());
    RefreshButtons();
}

// --- all at once ----------------------------------------------------------------------------------------------------

void MailForm::RefreshButtons()
{
    claimAllButton->SetInteractable(MailManager::Instance().GetClaimableCount() > 0);
    deleteAllButton->SetInteractable(MailManager::Instance().GetClaimedCount() > 0);
}

void MailForm::OnClaimAll()
{
    UISoundManager::PlayButtonClickSound();
    const auto claim = [this] { MailManager::Instance().ClaimAllMails(claimAllButton->Object()); };
    // A single mail is claimed without a question. With none, the claim finds nothing to pay.
    if (const int mails = MailManager::Instance().GetClaimableCount(); mails > 1)
        Ask(2, "dialogClaimAll", mails, claim);
    else
        claim();
}

void MailForm::OnDeleteAll()
{
    UISoundManager::PlayButtonClickSound();
    // The question is asked for any number of mails. Once confirmed, each deleted mail raises its
    // own event and so removes its own row.
    Ask(4, "dialogDeleteAllMail", MailManager::Instance().GetClaimedCount(),
        [] { MailManager::Instance().DeleteAllClaimedMails(); });
}

} // namespace Corvane
