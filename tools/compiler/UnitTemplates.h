#pragma once

#include <map>
#include <string>
#include <yaml-cpp/yaml.h>

namespace content
{

// What the templates of units say about their fighting.
class UnitTemplates
{
public:
    // All of a file. `folder` is the one below entities/, or empty for the parts, which go by their bare names.
    void Add(const std::string& folder, const YAML::Node& file)
    {
        for (const auto& unit : file)
            m_Templates[folder.empty() ? unit.first.Scalar() : folder + "/" + unit.first.Scalar()] = unit.second;
    }

    bool Knows(const std::string& name) const { return m_Templates.contains(name); }

    // A field of one of the unit's components, its own or of the template that it uses; params bear the same names.
    float Number(const std::string& name, const char* field, float otherwise) const
    {
        const auto found = m_Templates.find(name);
        if (found == m_Templates.end() || !found->second.IsMap())
            return otherwise;
        if (const YAML::Node param = found->second[field])
            return param.as<float>(otherwise);
        for (const auto& component : found->second["components"])
            if (component.second.IsMap() && component.second[field])
                return component.second[field].as<float>(otherwise);
        const YAML::Node use = found->second["use"];
        return use ? Number(use.as<std::string>(), field, otherwise) : otherwise;
    }

private:
    std::map<std::string, YAML::Node> m_Templates;
};

} // namespace content
