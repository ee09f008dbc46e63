/*
 * Holds what the steps of the credits screen share: the content, its speed, the start position
 * computed at init, and the track noted at each opening for the return to it.
 */
#pragma once

#include "core/screens/UGuiForm.h"

namespace Corvane
{

// Credits that scroll upwards without end.
class AboutForm : public UGuiForm
{
public:
    void Describe(engine::Fields& f) override;
    void OnInit(const framework::UserData& userData) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnClose(bool isShutdown, const framework::UserData& userData) override;
    void OnUpdate(float elapsed, float realElapsed) override;

private:
    engine::Ref<engine::SceneObject> m_Transform;
    float m_ScrollSpeed = 1; // pixels a second
    // Also sets the upper limit, which is the content's height minus this value.
    float m_InitPosition = 0;
    int m_MusicBefore = 0;
};

} // namespace Corvane
