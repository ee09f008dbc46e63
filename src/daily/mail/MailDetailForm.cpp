/*
 * Shows one mail and lets the player claim or delete it. OnOpen takes the id, marks the mail as
 * read and draws it with ShowMail. Only the id is kept: each step asks MailManager for the mail
 * again, so a change made elsewhere is seen and no pointer into the mailbox outlives a call.
 * OnClaim pays first, marks the mail as claimed and draws it anew, while OnDelete acts once its
 * dialog is confirmed.
 */
#include "daily/mail/MailDetailForm.h"

#include "core/GameEntry.h"
#include "core/UISoundManager.h"
#include "core/screens/UIExtension.h"
#include "core/visual/AnimationUtils.h"
#include "daily/mail/MailManager.h"
#include "daily/mail/MailRewardHelper.h"
#include "daily/mail/MailTemplateManager.h"
#include "engine/scene/Fields.h"

namespace Corvane
{

REGISTER_COMPONENT(MailDetailForm);

namespace
{

// What nobody has taken out of it yet.
std::string Loss(const std::string& id)
{
    // Stays empty for an unknown mail, a claimed one or one without attachments. OnDelete picks
    // its question by that, so the player is warned only when something would be lost.
    std::string loss;
    const MailData* mail = MailManager::Instance().GetMailById(id);
    if (mail && MailManager::HasReward(*mail))
        for (const MailAttachment& attachment : mail->attachmentItems)
            loss += (loss.empty() ? "" : ", ") + MailRewardHelper::GetRewardText(attachment);
    return loss;
}

} // namespace

void MailDetailForm::Describe(engine::Fields& f)
{
    f("timeText", timeText);
    f("titleText", titleText);
    f("contentText", contentText);
    f("attachmentItemPrefab", attachmentItemPrefab);
    f("claimButton", claimButton);
    f("claimButtonText", claimButtonText);
    f("deleteButton", deleteButton);
    f("OnClaim", &MailDetailForm::OnClaim);
    f("OnDelete", &MailDetailForm::OnDelete);
}

void MailDetailForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    m_Id = userData.Or(std::string());
    // This raises OnMailRead, by which an open MailForm redraws the row of this mail.
    MailManager::Instance().MarkMailAsRead(m_Id);
    ShowMail();
    UISoundManager::PlayButtonClickSound();
}

void MailDetailForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    // ShowMail may have left the button breathing, and nothing else here stops it when the form
    // goes.
    AnimationUtils::Instance().StopBreathingAnimation(&claimButton->Object());
    UGuiForm::OnClose(isShutdown, userData);
}

void MailDetailForm::ShowMail()
{
    const MailData* known = MailManager::Instance().GetMailById(m_Id);
    // An unknown id is drawn from a default MailData, so the code below needs no null checks for
    // the fields it reads. The copy also keeps the drawing independent of later changes to the
    // mailbox.
    const MailData mail = known ? *known : MailData();
    timeText->SetContent(mail.sendTime);
    titleText->SetContent(known ? MailTemplateManager::ResolveTitle(mail) : "");
    contentText->SetContent(known ? MailTemplateManager::ResolveContent(mail) : "");

    // ShowMail runs again after a claim, so the old cells must go first or the new ones would be
    // added to them.
    for (const auto& attachment : m_Attachments)
        attachment->Object().Destroy();
    m_Attachments.clear();
    for (const MailAttachment& attachment : mail.attachmentItems) {
        // The copies are placed under the template's own parent, and are switched on whatever
        // state the template is in.
        engine::SceneObject& object = attachmentItemPrefab->Object().Copy(attachmentItemPrefab->Object().Parent());
        object.SetActive(true);
        m_Attachments.emplace_back(object.Get<MailRewardItem>())->SetData(attachment, mail.isClaimed);
    }

    const bool hasReward = MailManager::HasReward(mail);
    deleteButton->SetInteractable(known);
    claimButton->SetInteractable(hasReward);
    claimButtonText->SetKey(mail.isClaimed ? "mailClaimed" : "mailClaim");
    if (hasReward)
        AnimationUtils::Instance().StartBreathingAnimation(&claimButton->Object());
    else
        AnimationUtils::Instance().StopBreathingAnimation(&claimButton->Object());
}

// A killed process finds the mail full, or what was in it in the wallet.
void MailDetailForm::OnClaim()
{
    // After a claim the mail no longer counts as having a reward, so a second click ends here and
    // pays nothing.
    const MailData* mail = MailManager::Instance().GetMailById(m_Id);
    if (!mail || !MailManager::HasReward(*mail))
        return;
    const framework::HoldSaves together;
    // False means that no attachment had a count above 0. The mail then stays unclaimed.
    if (!MailRewardHelper::ClaimAllRewards(mail->attachmentItems, claimButton->Object()))
        return;
    // Paying and marking both happen while saves are held. ShowMail comes after the mark, as it
    // reads isClaimed for the button and the cells.
    MailManager::Instance().ClaimMail(m_Id);
    ShowMail();
    UISoundManager::PlayButtonClickSound();
}

void MailDetailForm::OnDelete()
{
    UISoundManager::PlayButtonClickSound();
    const auto& texts = *GameEntry::Localization;
    DialogParams dialog;
    dialog.Mode = 4;
    dialog.Title = texts.GetString("dialogDeleteMailTitle");
    const std::string loss = Loss(m_Id);
    dialog.Message =
        loss.empty() ? texts.GetString("dialogDeleteEmptyMail") : texts.GetString("dialogDeleteMailMessage", loss);
    dialog.ConfirmText = texts.GetString("mailDelete");
    dialog.OnClickConfirm = [this](const framework::UserData&) {
        // MailManager raises OnMailDeleted within this call, so an open MailForm has dropped the
        // row before this form closes.
        MailManager::Instance().DeleteMail(m_Id);
        Close();
    };
    UIExtension::OpenDialog(std::move(dialog));
}

} // namespace Corvane
