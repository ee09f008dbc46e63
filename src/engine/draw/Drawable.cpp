/*
 * Lists the enabled drawables in order of enabling. Disabling only nulls the place, so nothing
 * shifts and readers must skip null; enabling first closes the gaps once they exceed 64 and half
 * the list, and renumbers the rest. Adding may move the storage, so a span from Visible() lasts
 * only until the next enabling.
 */
#include "engine/draw/Drawable.h"

#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace engine
{
namespace
{

std::vector<Drawable*> s_Visible;
size_t s_Gaps = 0;

} // namespace

std::span<Drawable* const> Drawable::Visible()
{
    return s_Visible;
}

void Drawable::OnEnabled()
{
    if (s_Gaps > 64 && s_Gaps > s_Visible.size() / 2) {
        std::erase(s_Visible, nullptr);
        for (size_t i = 0; i < s_Visible.size(); ++i)
            s_Visible[i]->m_Place = static_cast<int>(i);
        s_Gaps = 0;
    }
    m_Place = static_cast<int>(s_Visible.size());
    s_Visible.push_back(this);
}

void Drawable::OnDisabled()
{
    if (m_Place < 0)
        return;
    s_Visible[std::exchange(m_Place, -1)] = nullptr;
    ++s_Gaps;
}

void Drawable::DescribeLayer(Fields& f)
{
    std::string name;
    f("layer", name);
    // Without a name the layer stays as it was.
    if (name.empty())
        return;
    if (const auto layer = EnumNames::Find<Layer>(name))
        m_Layer = *layer;
    else
        Log::Warning("There is no layer '{0}'.", name);
}

} // namespace engine
