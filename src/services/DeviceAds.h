#pragma once

#include "services/AdsService.h"

namespace services
{

// The films that come with the game, one after the other. Nobody pays for them but the game itself.
class DeviceAds : public AdsService
{
public:
    static constexpr float LoadSeconds = 1;

    void SetPausesGame(bool) override {} // a film covers the game anyway
    void SetTestDevices(const std::vector<std::string>&) override {}
    void Initialize(std::function<void(const std::optional<Status>&)> done) override;
    void Load(const std::string& unitId,
              std::function<void(std::unique_ptr<RewardedAd>, const std::string& error)> done) override;
    void OpenInspector(std::function<void(const std::string& error)> done) override;
};

} // namespace services
