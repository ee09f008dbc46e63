#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"

namespace Corvane
{

// The small health bar over a unit. What was just lost stays white for a moment, what was just healed lights up green
// before the bar gets there. A boss has none: its health has a screen of its own.
class HPBarItem : public engine::Component
{
public:
    // Shows a change from one share of the full health to another.
    void Init(engine::SceneObject& owner, float fromHPRatio, float toHPRatio, float fixY, bool isBoss);
    void Slide(float fromHPRatio, float toHPRatio); // in place, also while the game is paused
    bool Refresh() const { return m_CachedCanvasGroup->Alpha() > 0; }
    void Hide() { Object().SetActive(false); }

    void Describe(engine::Fields& f) override;
    void OnLateStep() override;

private:
    template <class Set>
    engine::Routine Smooth(float from, float to, Set set);
    engine::Routine HPBarCo(float from, float to);

    engine::Ref<engine::Slider> m_HPBar;
    engine::Ref<engine::Image> m_HPBottom;
    engine::Ref<engine::CanvasGroup> m_CachedCanvasGroup;
};

} // namespace Corvane
