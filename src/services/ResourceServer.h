#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace services
{

// Where a build without packaged assets gets them from. There is no such server today; a build that wants one brings an
// implementation and makes it current. All answers come on the main thread in a later frame.
class ResourceServer
{
public:
    struct VersionList
    {
        int length = 0, hashCode = 0, compressedLength = 0, compressedHashCode = 0;
    };
    struct CheckResult
    {
        int movedCount = 0, removedCount = 0, updateCount = 0;
        int64_t totalLength = 0, totalCompressedLength = 0;
    };
    // What happens to the assets while they are fetched.
    struct Progress
    {
        std::function<void(const std::string& name)> started;
        std::function<void(const std::string& name, int length)> changed;
        std::function<void(const std::string& name, int length, int compressedLength)> succeeded;
        std::function<void(const std::string& name, const std::string& address, int retry, int retries,
                           const std::string& error)>
            failed;
    };

    virtual ~ResourceServer() = default;

    virtual void Get(const std::string& address, std::function<void(std::string body)> success,
                     std::function<void(std::string error)> failure) = 0;
    virtual bool IsOnCarrierNetwork() const = 0;

    virtual void SetUpdatePrefix(const std::string& address) = 0;
    virtual bool NeedsVersionList(int internalResourceVersion) = 0;
    virtual void UpdateVersionList(const VersionList& list, std::function<void(std::string address)> success,
                                   std::function<void(std::string address, std::string error)> failure) = 0;
    virtual void VerifyResources(std::function<void(int count, int64_t length)> started,
                                 std::function<void(const std::string& name, bool sound)> verified,
                                 std::function<void(bool result)> complete) = 0;
    virtual void CheckResources(std::function<void(const CheckResult&)> complete) = 0;
    virtual void UpdateResources(const Progress& progress, std::function<void(bool result)> complete) = 0;
    virtual double CurrentSpeed() const = 0; // bytes a second

    static inline ResourceServer* Current = nullptr;
};

} // namespace services
