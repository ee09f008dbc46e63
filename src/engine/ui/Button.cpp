/*
 * Parses the action texts of a button's template and runs them on a click. Describe splits the
 * texts, OnStarted warns early about names that can not work, and Click runs the actions in their
 * listed order before it calls the listeners that code has added. Components are looked up by
 * class name at every run, so a target may come and go between taps. m_IsDown remembers a press
 * that was reported, so that the release is reported too when the finger lifts or the button is
 * disabled.
 */
#include "engine/ui/Button.h"

#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "engine/scene/World.h"

#include <charconv>
#include <cstdlib>
#include <cxxabi.h>
#include <map>
#include <typeinfo>

namespace engine
{
namespace
{

// Built on first use, so that actions can be set during static initialisation, whatever the order
// of the source files.
std::map<std::string, Button::CommonAction>& CommonActions()
{
    static std::map<std::string, Button::CommonAction> actions;
    return actions;
}

// The name of a component's class, as templates write it.
std::string TypeOf(const Component& component)
{
    // The demangled name is allocated with malloc, hence std::free. A failure gives null, which
    // becomes an empty name.
    const std::unique_ptr<char, void (*)(void*)> name(
        abi::__cxa_demangle(typeid(component).name(), nullptr, nullptr, nullptr), std::free);
    const std::string_view full = name ? name.get() : "";
    // "engine::Button" gives "Button". Without a colon rfind gives npos, and npos + 1 is 0, so the
    // whole name stays.
    return std::string(full.substr(full.rfind(':') + 1));
}

Component* FindOn(const SceneObject& object, const std::string& type)
{
    for (const auto& component : object.Components())
        if (TypeOf(*component) == type)
            return component.get();
    return nullptr;
}

// Goes depth first and leaves out inactive objects with all below them.
Component* FindActive(const SceneObject& object, const std::string& type)
{
    if (!object.IsActive())
        return nullptr;
    if (Component* found = FindOn(object, type))
        return found;
    for (const auto& child : object.Children())
        if (Component* found = FindActive(*child, type))
            return found;
    return nullptr;
}

} // namespace

REGISTER_COMPONENT(Button);

void Button::SetCommonAction(const std::string& name, CommonAction action)
{
    CommonActions()[name] = std::move(action);
}

void Button::Describe(Fields& f)
{
    Control::Describe(f);
    std::vector<std::string> tap;
    f("tap", tap);
    for (const std::string& text : tap)
        m_Actions.push_back(Read(text));
}

Button::Action Button::Read(const std::string& text)
{
    Action action{.text = text};
    // Without a bracket the end of the text stands in for it. The dot is sought only before it, so
    // one in the argument does not split the name.
    const size_t bracket = std::min(text.find('('), text.size());
    const size_t dot = text.substr(0, bracket).find('.');
    if (dot != text.npos)
        action.component = text.substr(0, dot);
    // In "UpgradePanel.Choose(2)" the dot is at 12 and the bracket at 19, so 6 characters from 13
    // give "Choose". Without a dot npos wraps around: "Close" takes 5 characters from 0.
    action.operation = text.substr(dot + 1, bracket - dot - 1); // without a dot from the beginning
    if (bracket < text.size())
        action.argument = text.substr(bracket + 1, text.rfind(')') - bracket - 1);
    return action;
}

// A wrong name should come to light when the screen opens, not when somebody taps.
void Button::OnStarted()
{
    for (const Action& action : m_Actions) {
        if (action.component.empty())
            continue;
        Component* component = FindAbove(action.component);
        // A component found above must know the operation. One that is not there may still open
        // later, so only its class has to exist.
        if (component ? !Fields::FindOperation(*component, action.operation) : !ComponentTypes::Find(action.component))
            Log::Warning("The button '{0}' can not do '{1}'.", Object().Path(), action.text);
    }
}

void Button::OnDisabled()
{
    Control::OnDisabled();
    // The flag is cleared before the call, so a listener that disables the button again causes no
    // second release.
    if (std::exchange(m_IsDown, false))
        OnRelease.Call();
}

void Button::OnPointerDown(const Pointer& pointer)
{
    Control::OnPointerDown(pointer);
    if (!MayAct())
        return;
    m_IsDown = true;
    OnPress.Call();
}

void Button::OnPointerUp(const Pointer& pointer)
{
    Control::OnPointerUp(pointer);
    if (std::exchange(m_IsDown, false))
        OnRelease.Call();
}

void Button::Click()
{
    if (!MayAct())
        return;
    for (size_t i = 0; i < m_Actions.size(); ++i)
        Run(m_Actions[i]);
    OnClick.Call();
}

Component* Button::FindAbove(const std::string& type) const
{
    for (const SceneObject* object = &Object(); object; object = object->Parent())
        if (Component* found = FindOn(*object, type))
            return found;
    return nullptr;
}

void Button::Run(const Action& action)
{
    int number = 0;
    // Stays 0 if the argument does not begin with a number or the number overflows, as with the
    // "Page" of Show(Page).
    std::from_chars(action.argument.data(), action.argument.data() + action.argument.size(), number);

    if (!action.component.empty()) {
        Component* component = FindAbove(action.component);
        if (!component)
            component = FindActive(World::Root(), action.component);
        if (const auto operation = component ? Fields::FindOperation(*component, action.operation) : nullptr)
            operation(number);
        else
            Log::Warning("Nothing is open that could do '{0}'.", action.text);
        return;
    }
    if (action.operation == "Show" || action.operation == "Hide") {
        if (SceneObject* page = FindAround(action.argument))
            page->SetActive(action.operation == "Show");
        else
            Log::Warning("The button '{0}' finds no '{1}'.", Object().Path(), action.argument);
        return;
    }
    if (const auto found = CommonActions().find(action.operation); found != CommonActions().end())
        found->second(*this, number);
    else
        Log::Warning("Buttons know no '{0}'.", action.text);
}

} // namespace engine
