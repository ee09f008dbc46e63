#pragma once

#include "core/start/ProcedureBase.h"
#include "engine/base/Event.h"
#include "shell/account/CopyChoice.h"

#include <optional>

namespace Corvane
{

class StartForm;

// Between the two scenes: asks for the main one as soon as it is clear whose camp it will show.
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
    std::optional<engine::Task<CopyChoice::Camp>> m_Camp;
    float m_Waited = 0;
    engine::Ref<StartForm> m_StartFormForm;
    engine::Subscriptions m_Events;
};

} // namespace Corvane
