#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/base/Task.h"
#include "engine/ui/Text.h"

#include <string>

namespace Corvane
{

// Connects the progress with an account: the first time this pays, and it finds out which of two camps goes on.
class AccountLoginForm : public UGuiForm
{
public:
    void SignInWithGoogleEmail();

    // Whether to promise it. Who has signed out begins anew here, but has had it.
    static bool IsRewardLeft();

    void Describe(engine::Fields& f) override;
    void OnInit(const framework::UserData& userData) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;

private:
    using Self = engine::Ref<AccountLoginForm>;

    engine::Task<> CheckReadiness();
    static engine::Task<> OnGoogleSignInSuccess(Self self, std::string message);
    static engine::Task<> SignIn(Self self, std::string idToken, std::string email);
    static engine::Task<> SettleCopy(Self self);
    void OnGoogleSignInFailed(const std::string& code);
    void ShowReward();
    void GiveFirstReward();
    void Finish(const char* label);

    engine::Ref<engine::SceneObject> closeButton, loginButton, m_Reward, m_Promise;
    engine::Ref<engine::Text> loginButtonText;
    bool m_IsFirebaseInitialized = false;
};

} // namespace Corvane
