#pragma once

#include "core/visual/IdleFigure.h"

namespace Corvane
{

// A hero on a screen breathes, and now and then makes the gesture that is his own.
class HeroSpineController : public IdleFigure
{
public:
    HeroSpineController() : IdleFigure({"wait", 5, 15, 0.3f}) {}

private:
    const char* ChooseAction() const override { return "random"; }
};

} // namespace Corvane
