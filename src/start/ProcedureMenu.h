#pragma once

#include "core/start/ProcedureBase.h"
#include "engine/base/Event.h"

namespace Corvane
{

class StartForm;

// Between the two scenes: asks for the main one at once.
class ProcedureMenu : public ProcedureBase
{
public:
    bool UseNativeDialog() const override { return false; }
    void OnEnter() override;
    void OnUpdate(float elapsed, float realElapsed) override;
    void OnLeave(bool isShutdown) override;

    void StartGame() { m_StartGame = true; }

private:
    bool m_StartGame = false;
    engine::Ref<StartForm> m_StartFormForm;
    engine::Subscriptions m_Events;
};

} // namespace Corvane
