/*
 * Moves a tab's scale and its label's size to their chosen or plain values in 0.3 seconds.
 */
#include "core/visual/PageTab.h"

#include "engine/scene/SceneObject.h"

#include <cmath>

namespace Corvane
{
namespace
{

constexpr float ChosenScale = 1.05f, Seconds = 0.3f;

} // namespace

void PageTab::Emphasise(float labelSize, float chosenLabelSize)
{
    const bool isChosen = toggle->IsOn();
    engine::SceneObject& tab = toggle->Object();
    // Keeps the sign of x, so that a mirrored tab goes to -1.05 and does not flip over.
    const engine::Vec2 upright{tab.LocalScale().x < 0 ? -1.0f : 1.0f, 1}; // some tabs are others mirrored
    engine::Tweens::Scale(tab, upright * (isChosen ? ChosenScale : 1), Seconds).Ease(engine::Easing::OutQuint);

    const auto setSize = [label = label](float size) {
        engine::TextStyle style = label->Style();
        style.size = std::nearbyint(size);
        label->SetStyle(style);
    };
    // A tween still running from the last choice would keep writing its own sizes into the label.
    m_LabelSize.Kill();
    m_LabelSize = engine::Tweens::Value(label->Object(), label->Style().size, isChosen ? chosenLabelSize : labelSize,
                                        Seconds, setSize)
                      .Ease(engine::Easing::OutQuint);
}

} // namespace Corvane
