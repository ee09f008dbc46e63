#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"

namespace Corvane
{

// Takes a gift code and tells what has become of it.
class GiftRedemptionForm : public UGuiForm
{
public:
    void OnConfirmClick();
    void OnCancelClick();

    // For gifts whose answer the player hasn't heard; he is told of those that come.
    static void AskForLostGifts();
    static bool IsAsking(); // an answer may still come, for these or for the player's own code

    void Describe(engine::Fields& f) override;
    void OnInit(const framework::UserData& userData) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;
    void OnUpdate(float elapsed, float realElapsed) override;

private:
    bool IsTooHasty();
    static std::string FaultOf(const std::string& code); // a hint's key, or nothing
    void Redeem(const std::string& code);
    static void ShowTips(const std::string& key);
    static void CloseOverlay();

    static constexpr double CLICK_INTERVAL_THRESHOLD = 2; // seconds
    static constexpr int MAX_CONSECUTIVE_CLICKS = 3;

    engine::Ref<engine::InputField> giftCodeInput;
    engine::Ref<engine::Button> confirmButton;
    engine::Ref<engine::SceneObject> defaultPlaceholder, tips;

    double lastClickTime = 0;
    int consecutiveClickCount = 0;
    bool isInCooldown = false; // until the player cancels
};

} // namespace Corvane
