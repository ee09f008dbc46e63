#pragma once

#include "core/start/ProcedureBase.h"

namespace Corvane
{

// Chooses how the assets are made ready.
class ProcedureSplash : public ProcedureBase
{
public:
    bool UseNativeDialog() const override { return true; }
    void OnUpdate(float elapsed, float realElapsed) override;
};

} // namespace Corvane
