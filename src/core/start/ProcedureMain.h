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

    void GotoMenu() { m_GotoMenu = true; } // the menu is a part of this scene, so nobody has to go there

private:
    bool m_GotoMenu = false;
};

} // namespace Corvane
