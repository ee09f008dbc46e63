/*
 * Switches on or off and shows or hides the named objects to match. A tap goes through SetOn,
 * which asks the ToggleGroup above, if there is one, whether this toggle may go off and which
 * other one must.
 */
#include "engine/ui/Toggle.h"

#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "engine/ui/ToggleGroup.h"

namespace engine
{

REGISTER_COMPONENT(Toggle);

void Toggle::Describe(Fields& f)
{
    Control::Describe(f);
    f("isOn", m_IsOn);
    f("shows", m_Shows);
    f("hides", m_Hides);
}

void Toggle::OnCreated()
{
    Control::OnCreated();
    Show();
}

void Toggle::SetOn(bool on)
{
    if (on == m_IsOn)
        return;
    const ToggleGroup* group = Object().GetAbove<ToggleGroup>();
    if (group && !on && !group->MayBeEmpty())
        return;
    // Looked up while this one is still off, since Selected might otherwise return this one.
    Toggle* other = group && on ? group->Selected() : nullptr;

    m_IsOn = on;
    Show();
    // Both toggles have their new state before the listeners of either hear of it.
    if (other) {
        other->m_IsOn = false;
        other->Show();
        other->OnChanged.Call(false);
    }
    OnChanged.Call(on);
}

void Toggle::OnPointerClick(const Pointer&)
{
    if (MayAct())
        SetOn(!m_IsOn || Object().GetAbove<ToggleGroup>()); // a finger only chooses another one
}

void Toggle::Show() const
{
    // Hiding comes first, so an object named in both lists ends up shown.
    for (const bool shown : {false, true})
        for (const std::string& name : shown == m_IsOn ? m_Shows : m_Hides) {
            SceneObject* object = FindAround(name);
            if (object)
                object->SetActive(shown);
            else
                Log::Warning("The toggle '{0}' finds no '{1}'.", Object().Path(), name);
        }
}

} // namespace engine
