#pragma once

#include "core/start/ProcedureBase.h"

namespace Corvane
{

// The main scene is there; this stays current for the rest of the run.
class ProcedureMain : public ProcedureBase
{
public:
    bool UseNativeDialog() const override { return false; }
    void OnEnter() override;
};

} // namespace Corvane
