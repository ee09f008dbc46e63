#pragma once

#include <functional>
#include <string>

namespace services
{

// Whether the player agrees that ads collect something about him. It remembers his answer. All answers come on the main
// thread in a later frame; an empty error means success.
class ConsentService
{
public:
    using Done = std::function<void(const std::string& error)>;

    struct Request
    {
        bool isUnderAge = false;
        bool pretendsPlace = false; // for developers: as if the device were somewhere else
    };

    virtual ~ConsentService() = default;

    virtual void Update(const Request& request, Done done) = 0;
    virtual void ShowFormIfRequired(Done done) = 0;
    virtual void ShowPrivacyOptions(Done done) = 0;

    virtual bool CanRequestAds() const = 0;
    virtual std::string Status() const = 0;
    virtual void Reset() = 0;

    static ConsentService* Current; // the device's own, unless somebody brings another
};

} // namespace services
