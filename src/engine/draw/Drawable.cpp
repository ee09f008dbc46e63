#include "engine/draw/Drawable.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Fields.h"

namespace engine
{

void Drawable::OnEnabled()
{
    Screen::Add(*this);
}

void Drawable::OnDisabled()
{
    Screen::Remove(*this);
}

void Drawable::DescribeLayer(Fields& f)
{
    static constexpr std::string_view names[] = {"Map",         "Buildings", "Units",   "Bars",
                                                 "Projectiles", "Effects",   "Numbers", "Suns"};
    std::string name;
    f("layer", name);
    if (name.empty())
        return;
    if (const auto found = std::ranges::find(names, name); found != std::end(names))
        m_Layer = static_cast<Layer>(found - names);
    else
        Log::Warning("There is no layer '{0}'.", name);
}

} // namespace engine
