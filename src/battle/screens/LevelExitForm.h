#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/Image.h"

namespace Corvane
{

// Asks whether to leave the battle. What has been earned is settled; without earnings the battle just ends.
class LevelExitForm : public UGuiForm
{
public:
    void LevelExitBtn();

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

private:
    bool isExit = false;
    engine::Ref<engine::SceneObject> m_Coins, m_Key, m_Bells;
    engine::Ref<engine::Image> m_KeyPicture;
};

} // namespace Corvane
