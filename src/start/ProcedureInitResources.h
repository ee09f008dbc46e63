#pragma once

#include "core/start/ProcedureBase.h"

namespace Corvane
{

// Makes the assets that came with the game ready.
class ProcedureInitResources : public ProcedureBase
{
public:
    bool UseNativeDialog() const override { return true; }
    void OnEnter() override;
    void OnUpdate(float elapsed, float realElapsed) override;

private:
    bool m_InitResourcesComplete = false;
};

} // namespace Corvane
