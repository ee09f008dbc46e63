#pragma once

#include <algorithm>
#include <filesystem>
#include <map>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>
#include <yaml-cpp/yaml.h>

namespace content
{

// Something that an author wrote, and where.
struct Value
{
    const std::filesystem::path* file;
    YAML::Node node;
};

// An object of a template, as far as its authors have described it.
struct Object
{
    std::string name;
    bool active = true;
    std::vector<double> at, size, anchor, inset, pivot, scale; // empty when nobody said anything
    double rotation = 0;
    nlohmann::ordered_json components = nlohmann::ordered_json::object();
    std::vector<Object> children;

    std::map<std::string, std::vector<std::string>> params; // what a user may set, and the keys that it stands for
    std::vector<Value> layers; // all that was said about it since its `use`, in case another one is used instead

    Object* Child(std::string_view childName)
    {
        const auto found = std::ranges::find(children, childName, &Object::name);
        return found == children.end() ? nullptr : &*found;
    }
    const Object* Find(std::string_view path) const { return const_cast<Object*>(this)->Find(path); }
    Object* Find(std::string_view path)
    {
        Object* object = this;
        while (object && !path.empty()) {
            const size_t end = std::min(path.find('/'), path.size());
            object = object->Child(path.substr(0, end));
            path.remove_prefix(std::min(end + 1, path.size()));
        }
        return object;
    }
};

} // namespace content
