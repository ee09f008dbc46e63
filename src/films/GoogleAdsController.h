#pragma once

#include "engine/base/Ref.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"

#include <optional>
#include <string>
#include <vector>

namespace Corvane
{

class GoogleAdsConsentController;

// Brings the films of the ads service to the game when its scene starts: consent first, then the service, then the
// first load.
class GoogleAdsController : public engine::Component
{
public:
    void InitializeGoogleMobileAds(); // once a run of the program; again only after a failure
    void InitializeGoogleMobileAdsConsent();
    void OpenAdInspector();
    void OpenPrivacyOptions();

    void Describe(engine::Fields& f) override;
    void OnStarted() override;

private:
    engine::Routine AskForConsent();

    static inline const std::vector<std::string> TestDeviceIds; // none in a build that players get

    // None: not started, or failed; false: under way; true: done. It outlives a restart of the game, as the service
    // does.
    static inline std::optional<bool> _isInitialized;

    engine::Ref<GoogleAdsConsentController> _consentController;
};

} // namespace Corvane
