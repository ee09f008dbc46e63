#pragma once

#include "engine/scene/Component.h"

#include <functional>

namespace Corvane
{

// "Skip this?", over a story or the comic, which goes on meanwhile. It is asked once, however often the button is
// tapped.
class SkipQuestion
{
public:
    // `skip` is called when the player confirms, unless its owner has closed by then.
    void Ask(engine::Component& owner, std::function<void()> skip);

    bool IsOpen() const { return m_IsOpen; }
    void Forget() { m_IsOpen = false; } // the owner opens anew

private:
    bool m_IsOpen = false;
};

} // namespace Corvane
