#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Fields.h"

namespace engine
{

// One object of a template, as the content compiler resolved it. Shared by all its instances.
struct TemplateNode
{
    struct Part
    {
        ComponentTypes::Make make;
        std::string type;
        std::unique_ptr<const Json> fields;
    };
    struct RectValues
    {
        Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f}, at, size{100, 100};
    };

    std::string source; // the asset, for messages
    std::string name;
    bool active = true;
    Vec3 position, scale{1, 1, 1};
    float rotation = 0;
    std::optional<RectValues> rect;
    std::vector<Part> components;
    std::vector<Template> children;
};

// Fails with an exception when the text is no template.
Template ParseTemplate(std::string_view json, std::string_view source);

// Makes an instance below a parent (none: the top of the world). All fields are filled before the first step runs.
SceneObject& Instantiate(const Template& node, SceneObject* parent, bool active);
SceneObject& Instantiate(const Template& node, SceneObject* parent = nullptr);

} // namespace engine
