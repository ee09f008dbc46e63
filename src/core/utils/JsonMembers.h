#pragma once

#include "engine/base/Log.h"

#include <nlohmann/json.hpp>

namespace Corvane
{

// A record that names its members in one place:
//
//     void Members(auto&& member) { member("Id", id); member("Bought", bought); }
template <class T>
concept Record = requires(T record)
{
    record.Members([](const char*, auto&) {});
};

} // namespace Corvane

template <Corvane::Record T>
struct nlohmann::adl_serializer<T>
{
    using Json = nlohmann::ordered_json;

    static void to_json(Json& json, const T& record)
    {
        json = Json::object();
        T copy = record;
        copy.Members([&](const char* name, const auto& value) { json[name] = value; });
    }

    // A member that is missing or does not fit keeps the value that it has.
    static void from_json(const Json& json, T& record)
    {
        record.Members([&](const char* name, auto& value) {
            const auto found = json.find(name);
            if (found == json.end() || found->is_null())
                return;
            try {
                found->get_to(value);
            } catch (const Json::exception& error) {
                engine::Log::Warning("A record's member '{0}' does not fit: {1}", name, error.what());
            }
        });
    }
};
