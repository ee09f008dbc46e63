#pragma once

#include <string>
#include <typeinfo>

#include "core/utils/DebugUtils.h"
#include "engine/scene/Fields.h"
#include "engine/scene/World.h"

namespace Corvane
{

// A manager of which the scene holds one. The first registers; a later one is destroyed while it is being created.
//
// Leave `_dontDestroyOnLoad` off for managers that refer to things of the scene: after a restart they would go on
// pointing at the old ones.
template <class T>
class Singleton : public engine::Component
{
public:
    static T* Instance() { return static_cast<T*>(s_Instance.Get()); }

    virtual void OnAwake() {}

    void Describe(engine::Fields& f) override { f("_dontDestroyOnLoad", _dontDestroyOnLoad); }

    void OnCreated() final
    {
        if (s_Instance) {
            DebugUtils::LogWarning("There's more than one instance of " + std::string(typeid(T).name()) + " in the scene!");
            Object().Destroy();
            return;
        }
        s_Instance = this;
        if (_dontDestroyOnLoad)
            Object().SetParent(&engine::World::Root(), true);
        OnAwake();
    }

private:
    static inline engine::Ref<Singleton> s_Instance;
    bool _dontDestroyOnLoad = false;
};

} // namespace Corvane
