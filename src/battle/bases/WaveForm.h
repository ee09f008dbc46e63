#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Corvane
{

struct WaveFormOpenData
{
    int WaveIndex = 0;  // from 0
    int TotalWaves = 1; // as the level announces them
};

// The banner that announces a wave, and the last one with some drama. It goes by itself, however fast the battle runs.
class WaveForm : public UGuiForm
{
public:
    bool EnableFade() const override { return false; }

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;
    void OnUpdate(float elapsed, float realElapsed) override;

private:
    static constexpr float AutoCloseDelaySeconds = 3;

    engine::Ref<engine::Image> m_WaveBg;
    engine::Ref<engine::Text> m_WaveText;
    double m_CloseAtRealtime = 0; // 0: not waiting to close
};

} // namespace Corvane
