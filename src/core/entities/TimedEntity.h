#pragma once

#include "core/entities/Entity.h"

namespace Corvane
{

// An entity that hides itself after its time. It is hidden once, whoever asks first.
class TimedEntity : public Entity
{
public:
    // True when this call hid it.
    bool ForceHide();

    void OnUpdate(float elapsed, float realElapsed) override;

protected:
    void StartTime(float keepTime);

    // Hides all loaded ones of a class, and counts them.
    template <class Logic>
    static int HideAll()
    {
        return HideAll([](framework::EntityLogic& entity) { return dynamic_cast<Logic*>(&entity) != nullptr; });
    }

private:
    static int HideAll(bool (*isWanted)(framework::EntityLogic&));

    float m_KeepTime = 0, m_ElapseSeconds = 0;
    bool m_HideHandled = true; // also before the first show
};

} // namespace Corvane
