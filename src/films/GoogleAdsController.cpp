/*
 * Starts the ads service once consent allows it and then asks AdsManager for the first film.
 * OnStarted tries at once with the consent already stored, and a second later gathers it anew and
 * tries again; the state in AdsManager lets only one of these attempts through unless the first
 * has failed. The result of the start is written to that state too, and LoadAd depends on it.
 */
#include "films/GoogleAdsController.h"

#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "films/AdsManager.h"
#include "films/GoogleAdsConsentController.h"
#include "services/AdsService.h"
#include "services/ConsentService.h"

namespace Corvane
{

REGISTER_COMPONENT(GoogleAdsController);

using engine::Log;
using services::AdsService;

void GoogleAdsController::Describe(engine::Fields& f)
{
    f("_consentController", _consentController);
    f("OpenAdInspector", &GoogleAdsController::OpenAdInspector);
    f("OpenPrivacyOptions", &GoogleAdsController::OpenPrivacyOptions);
}

void GoogleAdsController::OnStarted()
{
    Log::Info("Start：GoogleAdsController！！");
    // Both settings are handed over before the service can be started below.
    AdsService::Current->SetPausesGame(true);
    AdsService::Current->SetTestDevices(TestDeviceIds);
    if (_consentController->CanRequestAds()) {
        Log::Info("Start：InitializeGoogleMobileAds！！");
        InitializeGoogleMobileAds();
    } else
        Log::Info("Start：not CanRequestAds！！");
    StartRoutine(AskForConsent());
}

engine::Routine GoogleAdsController::AskForConsent()
{
    co_await engine::Seconds(1);
    InitializeGoogleMobileAdsConsent();
}

void GoogleAdsController::InitializeGoogleMobileAdsConsent()
{
    Log::Info("Google Mobile Ads gathering consent.");
    // The player may answer after the scene has gone, so the Ref is tested before use. An error
    // alone does not stop the start: CanRequestAds decides, and a refusal sets the state to
    // Failed, which also keeps LoadAd from loading.
    _consentController->GatherConsent([self = engine::Ref<GoogleAdsController>(this)](const std::string& error) {
        if (!self)
            return;
        if (!error.empty())
            Log::Error("Failed to gather consent with error: {0}", error);
        else
            Log::Info("Google Mobile Ads consent updated: {0}", services::ConsentService::Current->Status());

        // An answer of an earlier run still counts when the question can not be asked now.
        if (!self->_consentController->CanRequestAds())
            return AdsManager::Instance().SetAdInit(AdsManager::Init::Failed);
        Log::Info("_consentController.CanRequestAds：InitializeGoogleMobileAds！！");
        self->InitializeGoogleMobileAds();
    });
}

void GoogleAdsController::InitializeGoogleMobileAds()
{
    using enum AdsManager::Init;
    if (!AdsManager::Instance().CanInit())
        return Log::Info("return：_isInitialized.HasValue！！");
    // Set before Initialize, so a second call during the start is turned away. A failure opens the
    // way for another try.
    AdsManager::Instance().SetAdInit(UnderWay);
    Log::Info("Google Mobile Ads Initializing.");
    // Captures nothing of this component, so the answer still counts after the scene has closed.
    AdsService::Current->Initialize([](const std::optional<AdsService::Status>& status) {
        const bool isAllowed = services::ConsentService::Current->CanRequestAds(); // it may be gone since the start
        // This has to come before LoadAd, which does nothing unless the state is Done. If consent
        // was withdrawn meanwhile, the state is Failed and the load below has no effect.
        AdsManager::Instance().SetAdInit(status && isAllowed ? Done : Failed);
        if (!status)
            return Log::Error("Google Mobile Ads initialization failed.");
        for (const auto& [adapter, state] : *status)
            Log::Info("Adapter {0} is {1}", adapter, state);
        Log::Info("Google Mobile Ads initialization complete.");
        AdsManager::Instance().LoadAd();
    });
}

void GoogleAdsController::OpenAdInspector()
{
    Log::Info("Opening ad Inspector.");
    AdsService::Current->OpenInspector([](const std::string& error) {
        if (error.empty())
            Log::Info("Ad Inspector opened successfully.");
        else
            Log::Info("Ad Inspector failed to open with error: {0}", error);
    });
}

void GoogleAdsController::OpenPrivacyOptions()
{
    _consentController->ShowPrivacyOptionsForm([](const std::string& error) {
        if (error.empty())
            Log::Info("Privacy form opened successfully.");
        else
            Log::Error("Failed to show consent privacy form with error: {0}", error);
    });
}

} // namespace Corvane
