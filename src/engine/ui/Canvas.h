#pragma once

#include "engine/draw/Drawable.h"
#include "engine/scene/SceneObject.h"

#include <cstdint>
#include <vector>

namespace engine
{

// A surface that draws everything below it in the order of the tree.
//
//   Canvas: { screen: true, order: 50 }       covers the window; its world coordinates are window pixels, counted from
//                                             the bottom left; one pixel below it is one of the reference screen
//   Canvas: { overrides: true, order: 7 }     below another canvas: sorted on its own, like a canvas of the screen
//   Canvas: { layer: Bars }                   without a canvas above: a thing of the world
//
// Without `overrides` a canvas below another is simply a part of it.
class Canvas final : public Drawable
{
public:
    static constexpr Vec2 Reference{1080, 1920};

    // Sorted before the order is looked at.
    enum class Sorting : uint8_t
    {
        Default,
        Effect,
    };

    // On the object or the nearest above; there may be none.
    static Canvas* Of(const SceneObject& object) { return object.GetAbove<Canvas>(); }

    // Whether it covers the window, or lies on one that does.
    bool IsOnScreen() const;
    void SetScreen(bool covers);

    // 0 scales with the window's width, 1 with its height.
    float Match() const { return m_Match; }
    void SetMatch(float match);

    int Order() const { return m_Order; }
    void SetOrder(int order) { m_Order = order; }
    void SetOverridesSorting(bool overrides) { m_Overrides = overrides; }
    Sorting GetSorting() const { return m_Sorting; }
    void SetSorting(Sorting sorting) { m_Sorting = sorting; }

    // Whether it has a place of its own among the canvases of the screen. Scroll views do not cut it then.
    bool IsSortedAlone() const { return m_Screen || (m_Overrides && IsOnScreen()); }

    // Whether its widgets take touches. Canvases of the world never do.
    bool TakesTouches() const { return m_TakesTouches; }
    void SetTakesTouches(bool takes) { m_TakesTouches = takes; }

    // Fits the canvases to the window and arranges what layouts hold. The frame loop does this before touches and
    // before drawing; call it where code needs final sizes and places at once.
    static void UpdateAll();

    // What is on the screen, in drawing order: canvases over the window and those below them that override sorting.
    // Valid until the next call.
    static const std::vector<Canvas*>& Sorted();

    // Whether the world's pass must draw something itself: it stands below no rectangle, and so on no canvas.
    static bool IsInWorld(const Drawable& drawable);

    // Draws everything below, except for canvases that are sorted on their own. A canvas of the screen sets its own
    // view; one of the world uses the camera's, which is set.
    void Draw(DrawList& list) override;

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    Canvas* Above() const;
    void FitWindow();

    int m_Order = 0;
    float m_Match = 0;
    bool m_Screen = false, m_Overrides = false, m_TakesTouches = true;
    Sorting m_Sorting = Sorting::Default;
};

} // namespace engine
