#pragma once

#include "services/ConsentService.h"

namespace services
{

// This device collects nothing, so there is nothing to ask for: no form ever opens.
class DeviceConsent : public ConsentService
{
public:
    void Update(const Request& request, Done done) override;
    void ShowFormIfRequired(Done done) override;
    void ShowPrivacyOptions(Done done) override { ShowFormIfRequired(std::move(done)); }
    bool CanRequestAds() const override;
    std::string Status() const override;
    void Reset() override;
};

} // namespace services
