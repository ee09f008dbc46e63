#pragma once

#include "core/visual/IdleFigure.h"

namespace Corvane
{

// The chest of the idle rewards sleeps, and now and then it stirs.
class IdleChestSpineController : public IdleFigure
{
public:
    IdleChestSpineController() : IdleFigure({"standby", 4, 12, 0.35f}) {}

private:
    const char* ChooseAction() const override { return "random"; }
};

} // namespace Corvane
