#pragma once

#include "driver/Driver.h"

#include <memory>
#include <string_view>
#include <vector>

namespace Corvane
{

// Somebody's eyes and finger. He finds by name whatever may be there or not, once or several times, and scrolls to it.
class Hands
{
protected:
    using Thing = const engine::SceneObject;

    std::vector<Thing*> See(std::string_view name) const;
    bool CanSee(std::string_view name) const { return !See(name).empty(); }

    // Each answers whether there was something to tap.
    bool Tap(std::string_view name, double pause = 0.5); // the first that can be tapped without scrolling
    bool Reach(std::string_view name);                   // the first one in a list
    bool Reach(Thing& thing);
    bool ReachNextTo(std::string_view mark,
                     std::string_view button = {}); // the button is what bears the mark, or near it

    std::unique_ptr<Driver> m_Game;

private:
    void Press(Thing& thing);
};

} // namespace Corvane
