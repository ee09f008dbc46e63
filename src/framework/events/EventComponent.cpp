/*
 * Delivers queued news in order; a handler's standard exception is logged and the next item still
 * goes out.
 */
#include "framework/events/EventComponent.h"

#include "engine/base/Log.h"

namespace framework
{

REGISTER_COMPONENT(EventComponent);

void EventComponent::Deliver()
{
    // Emptied first, so news fired by handlers waits for the next call.
    const auto queue = std::exchange(m_Queue, {});
    for (const auto& raise : queue) {
        try {
            raise();
        }
        catch (const std::exception& error) {
            engine::Log::Error("The handler of a framework event failed: {0}", error.what());
        }
    }
}

} // namespace framework
