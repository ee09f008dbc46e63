#pragma once

#include "engine/scene/SceneObject.h"

#include <functional>
#include <map>
#include <memory>
#include <type_traits>
#include <typeindex>

namespace Corvane
{

// Finds the one object that stands for a type, and makes it when it is first asked for. Components live on an object of
// their own.
class LocatorKit
{
public:
    template <class T, class Implementation = T>
    static void registerSingleton()
    {
        if constexpr (std::is_base_of_v<engine::Component, Implementation>)
            _singletons[typeid(T)] = [made = engine::Ref<Implementation>()]() mutable -> void* {
                if (!made)
                    made = &engine::SceneObject::Create(typeid(T).name()).template Add<Implementation>();
                return static_cast<T*>(made.Get());
            };
        else
            _singletons[typeid(T)] = [made = std::shared_ptr<Implementation>()]() mutable -> void* {
                if (!made)
                    made = std::make_shared<Implementation>();
                return static_cast<T*>(made.get());
            };
    }
    template <class T>
    static void registerSingleton(T& instance)
    {
        _singletons[typeid(T)] = [&instance] { return &instance; };
    }

    // None for a type that nobody has registered.
    template <class T>
    static T* resolve()
    {
        const auto found = _singletons.find(typeid(T));
        return found == _singletons.end() ? nullptr : static_cast<T*>(found->second());
    }

    static void reset() { _singletons.clear(); }

private:
    static inline std::map<std::type_index, std::function<void*()>> _singletons;
};

} // namespace Corvane
