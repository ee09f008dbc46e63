#pragma once

#include "engine/scene/Component.h"
#include "services/ConsentService.h"

namespace Corvane
{

// Asks the player, where the law wants it, whether ads may collect something about him. The service remembers his
// answer.
class GoogleAdsConsentController : public engine::Component
{
public:
    bool CanRequestAds() const { return services::ConsentService::Current->CanRequestAds(); }

    // Both answer with an error, or with an empty text.
    void GatherConsent(services::ConsentService::Done onComplete);
    void ShowPrivacyOptionsForm(services::ConsentService::Done onComplete);
    void ResetConsentInformation() { services::ConsentService::Current->Reset(); }

    void Describe(engine::Fields& f) override;
    void OnStarted() override;
};

} // namespace Corvane
