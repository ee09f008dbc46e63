/*
 * Draws one row of the mail list and opens the mail on a click. SetMailData copies what it shows
 * and keeps only the id, so the row does not follow later changes until MailForm hands it the mail
 * again.
 */
#include "daily/mail/MailItem.h"

#include "core/UISoundManager.h"
#include "core/screens/UIExtension.h"
#include "daily/mail/MailManager.h"
#include "daily/mail/MailRewardHelper.h"
#include "daily/mail/MailTemplateManager.h"
#include "engine/scene/Fields.h"

namespace Corvane
{

REGISTER_COMPONENT(MailItem);

void MailItem::Describe(engine::Fields& f)
{
    f("titleText", titleText);
    f("expireText", expireText);
    f("mailIcon", mailIcon);
    f("giftboxIcon", giftboxIcon);
    f("Prize", m_Prize);
    f("grayOverlay", grayOverlay);
    f("OnItemClick", &MailItem::OnItemClick);
}

void MailItem::SetMailData(const MailData& mail)
{
    m_Id = mail.id;
    titleText->SetContent(MailTemplateManager::ResolveTitle(mail));
    // A claimed mail, or a read one that held nothing, is greyed out and loses its expiry text.
    const bool isDone = MailManager::IsDone(mail);
    expireText->SetContent(isDone ? "" : MailTemplateManager::ResolveExpireText(mail));
    mailIcon->SetActive(!mail.isRead && !mail.isClaimed);
    giftboxIcon->SetActive(MailManager::HasReward(mail));
    // The row pictures only the first attachment. front() needs a filled list, so hasAttachment
    // must be set only on mails that have one.
    if (giftboxIcon->IsActiveSelf())
        MailRewardHelper::SetRewardIcon(mail.attachmentItems.front(), m_Prize.Get(), nullptr);
    grayOverlay->SetActive(isDone);
}

void MailItem::OnItemClick()
{
    UISoundManager::PlayButtonClickSound();
    UIExtension::OpenUIForm(UIFormId::MailDetailForm, m_Id);
}

} // namespace Corvane
