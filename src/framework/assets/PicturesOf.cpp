/*
 * Collects sprites from a template tree by walking each node's component fields, then its
 * children. Sprites used more than once appear more than once, so a caller that wants them
 * distinct has to sort that out.
 */
#include "framework/assets/PicturesOf.h"

#include "engine/anim/SkeletonFigure.h"

#include <nlohmann/json.hpp>

using namespace engine;

namespace framework
{
namespace
{

void AddPictures(const Json& json, std::vector<SpriteRef>& pictures)
{
    // Any string that is a sprite's name counts, whatever its field: {"a": "x", "b": ["y", 3]}
    // looks up x and y. Keys and numbers are passed over.
    if (json.is_string()) {
        if (const Sprite* sprite = Sprites::Find(json.get_ref<const std::string&>()))
            pictures.emplace_back(sprite);
    } else if (json.is_structured())
        for (const Json& value : json)
            AddPictures(value, pictures);
}

void AddPictures(const TemplateNode& node, std::vector<SpriteRef>& pictures)
{
    for (const TemplateNode::Part& part : node.components) {
        AddPictures(*part.fields, pictures);
        if (part.type != "Skeleton")
            continue;
        // A figure's textures come from its skin.
        if (const SkeletonFigure* figure = SkeletonFigure::Find(part.fields->value("figure", "")))
            for (SpriteRef& worn : SkeletonFigure::TexturesOf(*figure->FindSkin("")))
                pictures.push_back(std::move(worn));
    }
    for (const Template& child : node.children)
        AddPictures(*child, pictures);
}

} // namespace

std::vector<SpriteRef> PicturesOf(const TemplateNode& node)
{
    std::vector<SpriteRef> pictures;
    AddPictures(node, pictures);
    return pictures;
}

} // namespace framework
