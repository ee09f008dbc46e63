#pragma once

#include <exception>
#include <string_view>

#include "engine/scene/SceneObject.h"

namespace engine
{

// The tree of all scene objects and the frame steps of their components.
class World
{
public:
    // Objects directly below the root survive the scenes. Objects made without a parent stand below the top.
    static SceneObject& Root();
    static SceneObject& Top();
    static void SetTop(SceneObject* top); // none: the root

    static void Step();
    static void Animate() { RunSteps(1); }
    static void LateStep() { RunSteps(2); }

    // Frees the memory of what was destroyed in this frame.
    static void EndFrame();

    // Destroys everything, at the end of the program or of a test.
    static void Clear();

    static SceneObject* Find(std::string_view name) { return Root().FindDeep(name); }

    // The one active component of a type.
    template <class T>
    static T* FindActive()
    {
        return FindActive<T>(Root());
    }

    // Runs a step of somebody. When it fails, that is logged and harms nobody else.
    template <class Step>
    static void Guard(const Component& whose, const Step& step)
    {
        try {
            step();
        }
        catch (const std::exception& error) {
            LogFailure(whose, error);
        }
    }

    static size_t ObjectCount();
    static size_t ComponentCount();

private:
    friend class Component;
    friend class SceneObject;

    template <class T>
    static T* FindActive(const SceneObject& object)
    {
        if (!object.IsActive())
            return nullptr;
        if (T* found = object.Get<T>())
            return found;
        for (const auto& child : object.Children())
            if (T* found = FindActive<T>(*child))
                return found;
        return nullptr;
    }

    static void Enable(Component& component);
    static void Disable(Component& component);
    static void RunSteps(int which);
    static void LogFailure(const Component& whose, const std::exception& error);
    static void Bury(std::unique_ptr<SceneObject> object);
};

} // namespace engine
