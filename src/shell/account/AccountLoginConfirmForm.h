#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/base/Task.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// The last question before the cloud's progress replaces that on this device. Afterwards the game closes.
class AccountLoginConfirmForm : public UGuiForm
{
public:
    void UseRemoteData();

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    static engine::Task<> Download(engine::Ref<AccountLoginConfirmForm> self);

    engine::Ref<engine::Text> buttonText;
    engine::Ref<engine::SceneObject> closeButton;
    bool m_IsDownloading = false;
};

} // namespace Corvane
