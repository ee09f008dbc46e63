#include "daily/mail/MailItem.h"

#include "core/UISoundManager.h"
#include "core/screens/UIExtension.h"
#include "daily/mail/MailManager.h"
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
    f("grayOverlay", grayOverlay);
    f("OnItemClick", &MailItem::OnItemClick);
}

void MailItem::SetMailData(const MailData& mail)
{
    m_Id = mail.id;
    titleText->SetContent(MailTemplateManager::ResolveTitle(mail));
    expireText->SetContent(MailTemplateManager::ResolveExpireText(mail));
    mailIcon->SetActive(!mail.isRead && !mail.isClaimed);
    giftboxIcon->SetActive(MailManager::HasReward(mail));
    grayOverlay->SetActive(MailManager::IsDone(mail));
}

void MailItem::OnItemClick()
{
    UISoundManager::PlayButtonClickSound();
    UIExtension::OpenUIForm(UIFormId::MailDetailForm, m_Id);
}

} // namespace Corvane
