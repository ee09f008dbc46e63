/*
 * Records whether a component should be enabled, wraps delayed calls in a routine that the
 * component owns, and keeps the table that maps type names to their factories.
 */
#include "engine/scene/Component.h"

#include <map>

#include "engine/scene/World.h"

namespace engine
{
namespace
{

// A static inside the function is built at the first call, so a Register that runs during static
// initialisation elsewhere still finds a table.
std::map<std::string_view, ComponentTypes::Make>& Types()
{
    static std::map<std::string_view, ComponentTypes::Make> types;
    return types;
}

Routine After(double seconds, std::function<void()> call)
{
    co_await Seconds(seconds);
    call();
}

} // namespace

Component::Component() = default;
Component::~Component() = default;

void Component::SetEnabled(bool enabled)
{
    m_Enabled = enabled;
    if (!m_Created)
        return;
    if (enabled)
        World::Enable(*this);
    else
        World::Disable(*this);
}

RoutineHandle Component::CallAfter(double seconds, std::function<void()> call)
{
    return StartRoutine(After(seconds, std::move(call)));
}

int ComponentTypes::Register(std::string_view name, Make make)
{
    // A repeated name replaces the earlier factory. The key is only a view, so its text must
    // outlive the table.
    Types()[name] = make;
    return 0;
}

ComponentTypes::Make ComponentTypes::Find(std::string_view name)
{
    const auto found = Types().find(name);
    return found == Types().end() ? nullptr : found->second;
}

std::vector<std::string_view> ComponentTypes::Names()
{
    std::vector<std::string_view> names;
    for (const auto& [name, make] : Types())
        names.push_back(name);
    return names;
}

} // namespace engine
