#pragma once

#include "compiler/Job.h"

#include <filesystem>
#include <nlohmann/json_fwd.hpp>
#include <stdexcept>
#include <string>
#include <yaml-cpp/yaml.h>

namespace content
{

// The document of a YAML file. Reports what can not be read, and keys that stand twice, which YAML would let pass; the
// document is empty then.
YAML::Node ReadYaml(Job& job, const std::filesystem::path& file);

// For messages; counts from 1.
int Line(const YAML::Node& node);

// What a reader throws when a node says something wrong.
struct Mistake : std::runtime_error
{
    int line;
    Mistake(const YAML::Node& node, const std::string& text) : std::runtime_error(text), line(Line(node)) {}
};

// Texts in quotes stay texts; others become flags and numbers where they look like them.
nlohmann::ordered_json ToJson(const YAML::Node& node);

} // namespace content
