#pragma once

#include "engine/base/Clock.h"
#include "framework/run/Service.h"

namespace framework
{

// The run itself: its speed, and its end.
class BaseComponent : public Service
{
public:
    float GameSpeed() const { return engine::Clock::Speed(); }
    void SetGameSpeed(float speed) { engine::Clock::SetSpeed(speed); }
    void ResetNormalGameSpeed() { engine::Clock::SetSpeed(1); }
    void PauseGame() { engine::Clock::Pause(); }
    void ResumeGame() { engine::Clock::Resume(); }
};

} // namespace framework
