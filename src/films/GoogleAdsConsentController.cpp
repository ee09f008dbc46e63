/*
 * Passes the player's consent questions on to ConsentService and reports each outcome through the
 * caller's callback, with an empty text for success.
 */
#include "films/GoogleAdsConsentController.h"

#include "engine/base/Log.h"
#include "engine/scene/Fields.h"

namespace Corvane
{

REGISTER_COMPONENT(GoogleAdsConsentController);

using services::ConsentService;

void GoogleAdsConsentController::Describe(engine::Fields& f)
{
    f("ResetConsentInformation", &GoogleAdsConsentController::ResetConsentInformation);
}

void GoogleAdsConsentController::OnStarted()
{
    engine::Log::Info("Start:GoogleAdsConsentController!!");
}

void GoogleAdsConsentController::GatherConsent(ConsentService::Done onComplete)
{
    // The stored consent is updated first. The form follows only if that succeeded and ads still
    // may not be requested; otherwise onComplete is called straight away, with the error if there
    // was one.
    ConsentService::Current->Update({}, [onComplete = std::move(onComplete)](const std::string& error) {
        if (!error.empty() || ConsentService::Current->CanRequestAds())
            onComplete(error);
        else
            ConsentService::Current->ShowFormIfRequired(onComplete);
    });
}

void GoogleAdsConsentController::ShowPrivacyOptionsForm(ConsentService::Done onComplete)
{
    ConsentService::Current->ShowPrivacyOptions(std::move(onComplete));
}

} // namespace Corvane
