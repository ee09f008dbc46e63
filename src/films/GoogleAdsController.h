#pragma once

#include "engine/base/Ref.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"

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
    void InitializeGoogleMobileAds(); // unless it has happened already
    void InitializeGoogleMobileAdsConsent();
    void OpenAdInspector();
    void OpenPrivacyOptions();

    void Describe(engine::Fields& f) override;
    void OnStarted() override;

private:
    engine::Routine AskForConsent();

    static inline const std::vector<std::string> TestDeviceIds; // none in a build that players get

    engine::Ref<GoogleAdsConsentController> _consentController;
};

} // namespace Corvane
