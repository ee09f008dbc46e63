/*
 * Describes the sound groups as a field and adds each of them to the engine's sounds on creation.
 */
#include "framework/sounds/SoundComponent.h"

#include "engine/scene/Fields.h"

namespace framework
{

REGISTER_COMPONENT(SoundComponent);

void SoundComponent::Describe(engine::Fields& f)
{
    f("groups", m_Groups);
}

void SoundComponent::OnCreated()
{
    // The base step lists this service; without it Find would not see it.
    Service::OnCreated();
    for (const std::string& group : m_Groups)
        engine::Sounds::AddGroup(group);
}

} // namespace framework
