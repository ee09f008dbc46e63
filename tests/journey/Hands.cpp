/*
 * Finds scene objects by name and works them with one finger. See collects the active objects that
 * a name fits, Tap presses the first of them that can be tapped at once, and Reach first drags the
 * list that holds it. All presses go through Press, and game time passes only through m_Game,
 * which must be set before.
 */
#include "journey/Hands.h"

#include "engine/platform/Window.h"
#include "engine/scene/World.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/SecondTap.h"
#include "engine/ui/Touch.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace Corvane
{

std::vector<Hands::Thing*> Hands::See(std::string_view name) const
{
    std::vector<Thing*> seen;
    const std::string_view last = name.substr(name.rfind('/') + 1);
    const auto look = [&](const auto& self, Thing& thing) -> void {
        for (const auto& child : thing.Children())
            if (child->IsActiveSelf()) {
                // Whole parts of the path must fit: "Form/closeButton" fits "A/Form/closeButton"
                // but not "A/OtherForm/closeButton".
                if (child->Name() == last && ("/" + child->Path()).ends_with("/" + std::string(name)))
                    seen.push_back(child.get());
                self(self, *child);
            }
    };
    look(look, World::Root());
    return seen;
}

void Hands::Press(Thing& thing)
{
    constexpr int finger = 1;
    // A tap that the game ignores would be lost, so frames pass until it listens again.
    while (SecondTap::IsIgnored())
        m_Game->Frames(1);
    Touch::Press(finger, Touch::MiddleOf(thing));
    m_Game->Frames(3);
    Touch::Release(finger);
    m_Game->Frames(1);
}

bool Hands::Tap(std::string_view name, double pause)
{
    const std::vector<Thing*> things = See(name);
    const auto thing = std::ranges::find_if(things, [](Thing* one) { return Touch::CanTap(*one); });
    if (thing == things.end())
        return false;
    Press(**thing);
    m_Game->Wait(pause);
    return true;
}

bool Hands::Reach(std::string_view name)
{
    const std::vector<Thing*> things = See(name);
    return !things.empty() && Reach(*things.front());
}

bool Hands::Reach(Thing& thing)
{
    constexpr float furthest = 350, close = 20; // that a finger moves
    const auto* list = thing.GetAbove<ScrollView>();
    for (int drags = 25; list && drags > 0 && !Touch::CanTap(thing); --drags) {
        const Vec2 middle = Touch::MiddleOf(list->Object());
        // A thing 500 below the middle gives way = 350, so the finger moves up by 350, half on
        // each side of the middle. Touch counts y from the bottom, Drag from the top.
        const float way = std::clamp(middle.y - Touch::MiddleOf(thing).y, -furthest, furthest);
        if (std::abs(way) < close)
            return false; // something lies above it
        const float fromTop = static_cast<float>(Window::Height()) - middle.y;
        m_Game->Drag({middle.x, fromTop + way / 2}, {middle.x, fromTop - way / 2}, 0.25);
        m_Game->Wait(0.4);
    }
    if (!Touch::CanTap(thing))
        return false;
    Press(thing);
    m_Game->Wait(0.6);
    return true;
}

bool Hands::ReachNextTo(std::string_view mark, std::string_view button)
{
    // Climbs from the mark until something holds the button, and stops after the first success, so
    // callers repeat it.
    return std::ranges::any_of(See(mark), [&](Thing* seen) {
        Thing* owner = seen->Parent();
        while (!button.empty() && owner->Parent() && !owner->Find(button))
            owner = owner->Parent();
        Thing* wanted = button.empty() ? owner : owner->Find(button);
        return wanted && wanted->IsActive() && Reach(*wanted);
    });
}

} // namespace Corvane
