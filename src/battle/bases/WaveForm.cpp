/*
 * Fills the wave banner when it opens and closes it once a fixed stretch of real time has passed,
 * checked at each update. The deadline is cleared when it fires and again in OnClose, so none is
 * left over for a later opening.
 */
#include "battle/bases/WaveForm.h"

#include "core/GameEntry.h"
#include "engine/scene/Fields.h"
#include "state/Deeds.h"

namespace Corvane
{

REGISTER_COMPONENT(WaveForm);

void WaveForm::Describe(engine::Fields& f)
{
    f("m_WaveBg", m_WaveBg);
    f("m_WaveText", m_WaveText);
}

void WaveForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    const auto data = userData.Or(WaveFormOpenData());
    // With 5 waves, index 4 gives number 5, and 5 >= 5 makes it the final one.
    const int number = data.WaveIndex + 1;
    const bool isLast = number >= data.TotalWaves;

    m_WaveText->SetContent(isLast ? GameEntry::Localization->GetString("Final wave")
                                  : GameEntry::Localization->GetString("Wave", number));
    m_WaveBg->Object().SetActive(isLast);
    m_CloseAtRealtime = engine::Clock::RealTime() + AutoCloseDelaySeconds;
    // Index 0 has no wave before it to outlive.
    if (data.WaveIndex > 0)
        Deeds::Tell(Deed::WaveOutlived);
}

void WaveForm::OnUpdate(float elapsed, float realElapsed)
{
    UGuiForm::OnUpdate(elapsed, realElapsed);
    if (m_CloseAtRealtime == 0 || engine::Clock::RealTime() < m_CloseAtRealtime)
        return;
    m_CloseAtRealtime = 0;
    Close();
}

void WaveForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    m_CloseAtRealtime = 0;
    UGuiForm::OnClose(isShutdown, userData);
}

} // namespace Corvane
