#pragma once

#include "core/start/ProcedureBase.h"
#include "engine/base/Event.h"

#include <string>

namespace Corvane
{

class StartForm;

// Leaves the present scene and loads the one whose id is in "NextSceneId", while the start screen shows the progress.
class ProcedureChangeScene : public ProcedureBase
{
public:
    bool UseNativeDialog() const override { return false; }
    void OnEnter() override;
    void OnUpdate(float elapsed, float realElapsed) override;
    void OnLeave(bool isShutdown) override;

private:
    void Subscribe();
    void OnSceneLoaded(const std::string& asset);
    StartForm* FindStartForm();

    static constexpr int MenuSceneId = 1;

    bool m_ChangeToMenu = false;
    bool m_IsChangeSceneComplete = false;
    int m_BackgroundMusicId = 0;
    engine::Ref<StartForm> startForm;
    engine::Subscriptions m_Events;
};

} // namespace Corvane
