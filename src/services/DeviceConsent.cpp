#include "services/DeviceConsent.h"

#include "engine/base/Delay.h"
#include "engine/platform/Store.h"
#include "services/AdTrouble.h"

using engine::Delay;
using engine::Store;

namespace services
{
namespace
{

constexpr const char* Key = "Ads.Consent";

DeviceConsent s_Own;

} // namespace

ConsentService* ConsentService::Current = &s_Own;

void DeviceConsent::Update(const Request&, Done done)
{
    Delay::Call(0, [done = std::move(done)] {
        if (AdTrouble::ConsentFails)
            return done("the consent service does not answer");
        Store::Installation().Set(Key, AdTrouble::ConsentRefused ? "Required" : "NotRequired");
        Store::Save();
        done({});
    });
}

void DeviceConsent::ShowFormIfRequired(Done done)
{
    Delay::Call(0, [done = std::move(done)] { done({}); });
}

bool DeviceConsent::CanRequestAds() const
{
    return Status() == "NotRequired";
}

std::string DeviceConsent::Status() const
{
    const auto* status = Store::Installation().Get<std::string>(Key);
    return status ? *status : "Unknown";
}

void DeviceConsent::Reset()
{
    Store::Installation().Remove(Key);
    Store::Save();
}

} // namespace services
