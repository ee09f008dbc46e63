/*
 * Replaces the progress on this device with the cloud's copy once the player confirms, then ends
 * the game. A press starts one download at a time, and the close button is hidden while it runs. A
 * failure puts the form back as it was and shows a notice.
 */
#include "shell/account/AccountLoginConfirmForm.h"

#include "engine/FrameLoop.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "online/cloud/FirebaseDatabaseManager.h"
#include "shell/account/AccountWait.h"

namespace Corvane
{

REGISTER_COMPONENT(AccountLoginConfirmForm);

void AccountLoginConfirmForm::Describe(engine::Fields& f)
{
    f("buttonText", buttonText);
    f("closeButton", closeButton);
    f("UseRemoteData", &AccountLoginConfirmForm::UseRemoteData);
}

void AccountLoginConfirmForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    m_IsDownloading = false;
    closeButton->SetActive(true);
    buttonText->SetKey("Confirm");
}

void AccountLoginConfirmForm::UseRemoteData()
{
    if (!m_IsDownloading)
        Download(engine::Ref<AccountLoginConfirmForm>(this));
}

engine::Task<> AccountLoginConfirmForm::Download(engine::Ref<AccountLoginConfirmForm> self)
{
    self->m_IsDownloading = true;
    self->buttonText->SetKey("Loading...");
    self->closeButton->SetActive(false);
    const bool isHere = co_await FirebaseDatabaseManager::SyncFromFirebaseToLocal();
    engine::Log::Info(isHere ? "覆盖成功" : "覆盖失败");
    if (isHere)
        engine::FrameLoop::Quit(); // the next start begins with what is saved now
    // The form may be gone after the wait; quitting above does not depend on it.
    if (!self)
        co_return;
    self->buttonText->SetKey(isHere ? "Done" : "Confirm");
    self->closeButton->SetActive(true);
    // Stays true after success, so another press before the game ends starts nothing.
    self->m_IsDownloading = isHere;
    if (!isHere)
        TellOfFailure();
}

} // namespace Corvane
