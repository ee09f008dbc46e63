#pragma once

#include "framework/procedures/Procedure.h"

namespace Corvane
{

class ProcedureBase : public framework::Procedure
{
public:
    // Before the first scene there is nothing to show a dialog on: it is answered at once, with its confirm button.
    virtual bool UseNativeDialog() const = 0;
};

} // namespace Corvane
