#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace framework
{

// A part of the framework. It lives on the first scene's object for one run, from one start or restart to the next.
class Service : public engine::Component
{
public:
    // The run's service of a type, or none.
    template <class T>
    static T* Find()
    {
        for (Service* service : s_All)
            if (T* found = dynamic_cast<T*>(service))
                return found;
        return nullptr;
    }

    void OnCreated() override;
    void OnDestroyed() override;

    // While the run ends, closing and hiding steps raise no events, open nothing and play nothing.
    static bool IsShuttingDown() { return s_ShuttingDown; }

    // The run is ending, scenes and all. Called in the order in which the framework closes its parts.
    virtual void Shutdown() {}

private:
    friend class Framework;
    static inline bool s_ShuttingDown = false;
    static std::vector<Service*> s_All;
};

} // namespace framework
