/*
 * Runs a component's Describe in one of two modes. Fill supplies JSON values, and each field that
 * Describe names is read from them or given its default. FindOperation supplies only a name and
 * keeps the member function that goes by it; with m_Values null, the field calls return at once
 * and overwrite nothing. Keys that were found gather in m_Known, which Fill then compares with the
 * JSON to report names that no field asked for.
 */
#include "engine/scene/Fields.h"

#include <algorithm>
#include <charconv>

#include <nlohmann/json.hpp>

#include "engine/base/Log.h"
#include "engine/platform/Sprite.h"

namespace engine
{

void Fields::Fill(Component& component, const Json& values, SceneObject& root, std::string_view source)
{
    Fields fields(component);
    fields.m_Values = &values;
    fields.m_Root = &root;
    fields.m_Source = source;
    try {
        component.Describe(fields);
    }
    catch (const Json::exception& error) {
        // The exception leaves Describe early, so the fields named after the bad one keep the
        // values they had.
        Log::Warning("{0}: a field of '{1}' has the wrong form: {2}", source, component.Object().Path(), error.what());
    }
    for (const auto& [name, value] : values.items())
        if (std::ranges::find(fields.m_Known, name) == fields.m_Known.end())
            Log::Warning("{0}: '{1}' knows no field '{2}'.", source, component.Object().Path(), name);
}

Fields::Operation Fields::FindOperation(Component& component, std::string_view name)
{
    Fields fields(component);
    fields.m_Operation = name;
    component.Describe(fields);
    return fields.m_Found;
}

const Json* Fields::Find(std::string_view name)
{
    const auto found = m_Values->find(name);
    if (found == m_Values->end())
        return nullptr;
    m_Known.push_back(found.key()); // which lives longer than a name that was put together for this call
    return &*found;
}

SceneObject* Fields::Object(const std::string& path) const
{
    // The path must not be empty, as front() reads its first character; the Read for references
    // checks that.
    SceneObject& from = path.front() == '/' ? *m_Root : m_Component.Object();
    // The comparison counts as 0 or 1 characters to drop: "/Panel/Bar" becomes "Panel/Bar", while
    // "Bar/Fill" stays whole.
    const std::string_view rest = std::string_view(path).substr(path.front() == '/');
    if (rest.empty() || rest == ".")
        return &from;
    if (SceneObject* found = from.Find(rest))
        return found;
    return from.FindDeep(rest);
}

void Fields::NotFound(std::string_view what) const
{
    Log::Warning("{0}: '{1}' finds no '{2}'.", m_Source, m_Component.Object().Path(), what);
}

void Fields::Read(const Json& json, bool& value) const
{
    json.get_to(value);
}

void Fields::Read(const Json& json, int& value) const
{
    json.get_to(value);
}

void Fields::Read(const Json& json, float& value) const
{
    json.get_to(value);
}

void Fields::Read(const Json& json, double& value) const
{
    json.get_to(value);
}

void Fields::Read(const Json& json, std::string& value) const
{
    json.get_to(value);
}

void Fields::Read(const Json& json, Vec2& value) const
{
    value = {json.at(0).get<float>(), json.at(1).get<float>()};
}

void Fields::Read(const Json& json, Vec3& value) const
{
    // The third number may be missing: [3, 4] gives z = 0. Fewer than two make at() throw, which
    // Fill catches.
    value = {json.at(0).get<float>(), json.at(1).get<float>(), json.size() > 2 ? json[2].get<float>() : 0};
}

void Fields::Read(const Json& json, Color& value) const
{
    if (const auto text = json.get<std::string>(); !ParseColor(text, value))
        NotFound(text);
}

void Fields::Read(const Json& json, Json& value) const
{
    value = json;
}

void Fields::Read(const Json& json, SpriteRef& value) const
{
    const auto name = json.get<std::string>();
    // An empty name clears the sprite without a warning.
    value = name.empty() ? nullptr : Sprites::Find(name);
    if (!value && !name.empty())
        NotFound(name);
}

size_t Fields::Size(const Json& json)
{
    return json.size();
}

const Json& Fields::At(const Json& json, size_t index)
{
    return json.at(index);
}

bool ParseColor(std::string_view text, Color& color)
{
    uint32_t bits = 0;
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#')
        return false;
    const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), bits, 16);
    // from_chars stops at the first character that is no hex digit, so the end must be checked
    // too, or "#12zz56" would pass as 0x12.
    if (error != std::errc() || end != text.data() + text.size())
        return false;
    // Six digits get full alpha: "#ff8000" is read as 0xff8000 and becomes 0xff8000ff, so red is
    // 1, green 128/255 and blue 0.
    if (text.size() == 7)
        bits = bits << 8 | 0xff;
    color = {(bits >> 24) / 255.0f, (bits >> 16 & 255) / 255.0f, (bits >> 8 & 255) / 255.0f, (bits & 255) / 255.0f};
    return true;
}

} // namespace engine
