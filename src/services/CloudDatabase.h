#pragma once

#include "engine/base/Task.h"

#include <optional>
#include <stdexcept>
#include <string>

namespace services
{

// One tree of JSON values, of which each user may read and write his own node: "users/ID". Failures are thrown as
// std::runtime_error. Writes arrive in the order in which they were begun, or not at all.
class CloudDatabase
{
public:
    virtual ~CloudDatabase() = default;

    // The node's JSON text as it was written; nothing where there is none. Also "users/ID/MEMBER".
    virtual engine::Task<std::optional<std::string>> Read(std::string path) = 0;

    // Both throw this when another device has gone on from the node, and nobody here has read from it since.
    struct BelongsToAnother : std::runtime_error
    {
        using runtime_error::runtime_error;
    };
    // An update throws this when the node has lost what this device had written: its database was put back.
    struct WasPutBack : std::runtime_error
    {
        using runtime_error::runtime_error;
    };
    virtual engine::Task<> Replace(std::string path, std::string json) = 0; // the whole node
    virtual engine::Task<> Update(std::string path, std::string json) = 0;  // its members that the object names

    static CloudDatabase* Current; // our server's, unless somebody brings another
};

} // namespace services
