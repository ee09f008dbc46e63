#pragma once

#include "engine/scene/SceneObject.h"

namespace Corvane
{

class PlayerHealth;

// The figure of stone that stands in for a soldier's own while a buff choice's Petrify lasts.
class PetrifyLook : public engine::Component
{
public:
    void Wear(PlayerHealth& health);
    void TakeOff(PlayerHealth& health);

private:
    void Show(PlayerHealth& health, const engine::TemplateNode& unit, float barHeight);

    engine::Ref<engine::SceneObject> m_OriginalRendererRoot, m_PetrifyVisualRoot;
    bool m_Wanted = false;
};

} // namespace Corvane
