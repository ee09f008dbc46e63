#pragma once

#include "core/screens/UGuiForm.h"
#include "daily/mail/MailRewardItem.h"
#include "engine/ui/Button.h"

#include <optional>
#include <vector>

namespace Corvane
{

// One mail and what came with it. It is opened with the mail's id.
class MailDetailForm : public UGuiForm
{
public:
    void OnClaim();
    void OnDelete();

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

private:
    void ShowMail();

    engine::Ref<engine::Text> timeText, titleText, contentText, claimButtonText;
    engine::Ref<engine::Button> claimButton, deleteButton;
    engine::Ref<MailRewardItem> attachmentItemPrefab; // all cells are copies of it

    std::string m_Id;
    std::vector<engine::Ref<MailRewardItem>> m_Attachments;
};

} // namespace Corvane
