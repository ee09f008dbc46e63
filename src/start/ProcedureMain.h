#pragma once

#include "core/start/ProcedureBase.h"

namespace Corvane
{

// The main scene is there; this stays current for the rest of the run. It tells the player when his progress is in
// danger.
class ProcedureMain : public ProcedureBase
{
public:
    bool UseNativeDialog() const override { return false; }
    void OnEnter() override;
    void OnUpdate(float elapsed, float realElapsed) override;

    void GotoMenu() { m_GotoMenu = true; } // the menu is a part of this scene, so nobody has to go there

private:
    bool m_GotoMenu = false;
    bool m_IsTold = false, m_IsToldAtEnd = false; // that nothing can be saved
    float m_UntilNextTry = 0;
};

} // namespace Corvane
