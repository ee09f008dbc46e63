#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/base/Task.h"
#include "engine/ui/Text.h"

#include <string>

namespace Corvane
{

// Who is signed in, how old his copy in the cloud is, and the way out.
class AccountLoginoutForm : public UGuiForm
{
public:
    void SignOutPrecheck(); // saves, and asks
    static void SignOut();  // deletes the progress on this device, and closes the game

    // "2d3h"; empty for less than nothing.
    static std::string FormatTimeDifference(double seconds);

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    void ShowSyncAge();
    static std::string SyncAge(); // "Last saved 2d3h ago"; empty when it never was
    static engine::Task<> SaveAndAsk();

    engine::Ref<engine::Text> m_LogininfoText, syncedTimeText;
};

// Says what will be lost, if the cloud could not be reached.
class AccountLoginoutConfirmForm : public UGuiForm
{
public:
    void SignOut() { AccountLoginoutForm::SignOut(); } // another thumb may have closed that screen

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    engine::Ref<engine::Text> m_Words;
};

} // namespace Corvane
