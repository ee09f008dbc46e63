/*
 * Turns the JSON of a template into a tree of shared, unchanging nodes and makes scene objects
 * from such a tree. An instance comes about in a fixed order: the whole tree is built detached,
 * its root gets the active flag, the fields of all components are filled from the nodes, and only
 * then does the tree join its parent. Parts and components are paired by index, so both lists must
 * keep the same order.
 */
#include "engine/scene/Template.h"

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace engine
{
namespace
{

Vec2 ToVec2(const Json& json)
{
    return {json.at(0).get<float>(), json.at(1).get<float>()};
}

Template Parse(const Json& json, std::string_view source)
{
    auto node = std::make_shared<TemplateNode>();
    node->source = source;
    node->name = json.value("name", "");
    node->active = json.value("active", true);
    node->rotation = json.value("rotation", 0.0f);
    if (const auto at = json.find("position"); at != json.end())
        node->position = {ToVec2(*at), at->size() > 2 ? at->at(2).get<float>() : 0};
    // The third number is optional in both: a scale of [2, 3] becomes (2, 3, 1), while a position
    // without it lies at z = 0.
    if (const auto scale = json.find("scale"); scale != json.end())
        node->scale = {ToVec2(*scale), scale->size() > 2 ? scale->at(2).get<float>() : 1};

    if (const auto rect = json.find("rect"); rect != json.end()) {
        // Starts from the defaults of RectValues, and a missing key leaves its default alone: an
        // empty "rect" still gives a size of 100 by 100.
        TemplateNode::RectValues& values = node->rect.emplace();
        if (const auto anchor = rect->find("anchor"); anchor != rect->end()) {
            // The order is min x, min y, max x, max y, so [0, 0, 1, 1] spans the anchors from (0,
            // 0) to (1, 1).
            values.anchorMin = {anchor->at(0).get<float>(), anchor->at(1).get<float>()};
            values.anchorMax = {anchor->at(2).get<float>(), anchor->at(3).get<float>()};
        }
        for (const auto& [key, value] : {std::pair("pivot", &values.pivot), {"at", &values.at}, {"size", &values.size}})
            if (const auto found = rect->find(key); found != rect->end())
                *value = ToVec2(*found);
    }

    if (const auto components = json.find("components"); components != json.end()) {
        for (const Json& component : *components) {
            const auto type = component.at(0).get<std::string>();
            const ComponentTypes::Make make = ComponentTypes::Find(type);
            // An unknown type adds no part at all, so the object is still made and the indices
            // that Fill uses stay in line. The fields are copied because the parsed JSON ends with
            // ParseTemplate.
            if (make)
                node->components.push_back({make, type, std::make_unique<const Json>(component.at(1))});
            else
                Log::Warning("{0}: '{1}' asks for the unknown component '{2}'.", source, node->name, type);
        }
    }
    if (const auto children = json.find("children"); children != json.end())
        for (const Json& child : *children)
            node->children.push_back(Parse(child, source));
    return node;
}

} // namespace

Template ParseTemplate(std::string_view json, std::string_view source)
{
    return Parse(ParseJson(json), source);
}

// Builds the tree while it is detached, so that no component's life begins before all fields are filled.
class TemplateBuilder
{
public:
    static std::unique_ptr<SceneObject> Build(const Template& node)
    {
        // The constructor is private: std::make_unique could not call it, this friend can.
        auto object = std::unique_ptr<SceneObject>(new SceneObject(node->name));
        object->m_Template = node;
        object->m_ActiveSelf = node->active;
        object->m_Position = node->position;
        object->m_Scale = node->scale;
        if (node->rotation != 0)
            object->m_Rotation = Quat::AboutZ(node->rotation);
        if (node->rect) {
            RectTransform& rect = object->AddRect();
            rect.SetAnchors(node->rect->anchorMin, node->rect->anchorMax);
            rect.SetPivot(node->rect->pivot);
            rect.SetAnchoredPosition(node->rect->at);
            rect.SetSizeDelta(node->rect->size);
        }
        // Parts are made in their own order, on which Fill depends.
        for (const TemplateNode::Part& part : node->components)
            part.make(*object);
        for (const Template& child : node->children)
            object->Attach(Build(child));
        return object;
    }

    // Needs the finished tree, since every component, however deep, is handed the root of the
    // instance.
    static void Fill(SceneObject& object, SceneObject& root)
    {
        const TemplateNode& node = *object.m_Template;
        for (size_t i = 0; i < node.components.size(); ++i)
            Fields::Fill(*object.m_Components[i], *node.components[i].fields, root, node.source);
        for (const auto& child : object.m_Children)
            Fill(*child, root);
    }

    static SceneObject& Attach(std::unique_ptr<SceneObject> object, SceneObject& parent)
    {
        // Taken before the move. Only the ownership changes hands, the object stays at its
        // address.
        SceneObject& made = *object;
        parent.Attach(std::move(object));
        return made;
    }
};

SceneObject& Instantiate(const Template& node, SceneObject* parent, bool active)
{
    auto object = TemplateBuilder::Build(node);
    // Overrides the template's flag for the root alone; objects below keep their own.
    object->SetActive(active);
    TemplateBuilder::Fill(*object, *object);
    return TemplateBuilder::Attach(std::move(object), parent ? *parent : World::Top());
}

SceneObject& Instantiate(const Template& node, SceneObject* parent)
{
    return Instantiate(node, parent, node->active);
}

} // namespace engine
