#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace services
{

// What an advertiser pays for one showing.
struct AdValue
{
    int64_t micros = 0; // millionths
    std::string currency, precision;
};

// Who has delivered an ad.
struct AdSource
{
    std::string name, id, instanceId, instanceName, className;
};

// One film that pays its viewer, once. Destroying it ends the film if it is on, and it reports nothing any more.
//
// The reward comes at most once and always before `closed`; `closed` comes after every showing that has opened.
class RewardedAd
{
public:
    struct Events
    {
        std::function<void(const std::optional<AdValue>&)> paid;
        std::function<void()> impression, clicked, opened, closed;
        std::function<void(const std::string& error)> failedToOpen;
    };
    Events events;

    virtual ~RewardedAd() = default;

    virtual bool CanShow() const = 0;
    virtual void Show(std::function<void(double amount, const std::string& type)> reward) = 0;

    virtual std::string UnitId() const = 0;
    virtual std::string Response() const = 0; // for the log
    virtual std::optional<AdSource> Source() const { return {}; }
    virtual std::map<std::string, std::string> Extras() const { return {}; }
};

// Where films come from. All answers come on the main thread in a later frame.
class AdsService
{
public:
    virtual ~AdsService() = default;

    virtual void SetPausesGame(bool pauses) = 0; // while a film is on, where the system does not do it anyway
    virtual void SetTestDevices(const std::vector<std::string>& ids) = 0;

    // Answers with the state of each adapter by its name, or with nothing when it has failed.
    using Status = std::map<std::string, std::string>;
    virtual void Initialize(std::function<void(const std::optional<Status>&)> done) = 0;

    // Answers with an ad or an error.
    virtual void Load(const std::string& unitId,
                      std::function<void(std::unique_ptr<RewardedAd> ad, const std::string& error)> done) = 0;

    virtual void OpenInspector(std::function<void(const std::string& error)> done) = 0;

    static AdsService* Current; // the device's own, unless somebody brings another
};

} // namespace services
