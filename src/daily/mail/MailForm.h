#pragma once

#include "core/screens/UGuiForm.h"
#include "daily/mail/MailItem.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"

#include <vector>

namespace Corvane
{

// The mailbox. It shows the newest mails first and goes on with the next page when the player has scrolled that far.
class MailForm : public UGuiForm
{
public:
    void OnClaimAll();
    void OnDeleteAll();

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;
    void OnUpdate(float elapsed, float realElapsed) override;

private:
    void LoadNextPage();
    void AddRow(const MailData& mail, bool atTop);
    void RefreshRow(const std::string& id);
    void RemoveRow(const std::string& id);
    std::vector<engine::Ref<MailItem>>::iterator FindRow(const std::string& id);
    void RebuildLayout();
    void RefreshButtons();

    engine::Ref<engine::ScrollView> scrollViewport;
    engine::Ref<MailItem> mailItemPrefab; // all rows are copies of it
    engine::Ref<engine::Button> claimAllButton, deleteAllButton;
    engine::Ref<engine::SceneObject> emptyStateTip;

    std::vector<engine::Ref<MailItem>> m_Rows; // always the first ones of the mailbox, in its order
};

} // namespace Corvane
