/*
 * Keeps the active canvases, fits those that cover the window to it, puts them in order and paints
 * them. UpdateAll fits the canvases before the layouts arrange what lies on them; Sorted then
 * gives those with a place of their own, and Draw sets view and alpha and sends a Painter down the
 * tree. The Painter hands alpha, view and clipping edge down through the draw list and puts them
 * back once it has painted an object that changes them. A canvas that is sorted alone is left out
 * of the walk of another, so it is not painted twice.
 */
#include "engine/ui/Canvas.h"

#include "engine/base/Log.h"
#include "engine/platform/Window.h"
#include "engine/scene/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Control.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <tuple>
#include <typeinfo>
#include <unordered_map>

namespace engine
{
namespace
{

std::vector<Canvas*> s_Canvases; // the active ones, those of the world included

// What a component means to its canvas. Only its class decides, so each class is asked once.
enum Role : uint8_t
{
    Draws = 1,
    Groups = 2,
    Cuts = 4,
    Gives = 8, // shrinks under the finger
    Carries = 16,
};

uint8_t RolesOf(const Component& component)
{
    static std::unordered_map<const std::type_info*, uint8_t> known;
    const auto [place, added] = known.try_emplace(&typeid(component));
    if (added) {
        const auto is = [](const void* cast, Role role) { return cast ? role : 0; };
        // A canvas is a Drawable too, but gets Carries instead of Draws. Otherwise the painter
        // would call Canvas::Draw in the middle of its walk and start another painter on the same
        // subtree.
        place->second = static_cast<uint8_t>(
            is(dynamic_cast<const CanvasGroup*>(&component), Groups) |
            is(dynamic_cast<const ScrollView*>(&component), Cuts) |
            is(dynamic_cast<const Control*>(&component), Gives) |
            (dynamic_cast<const Canvas*>(&component) ? Carries : is(dynamic_cast<const Drawable*>(&component), Draws)));
    }
    return place->second;
}

// Draws a subtree and keeps what its parents say about alpha, edges and size.
class Painter
{
public:
    // Takes the view as it is now, so the canvas must have set its own before. SetEdge returns to
    // this view for clipping.
    Painter(DrawList& list, const Canvas& canvas) : m_List(list), m_Canvas(canvas), m_View(list.GetView()) {}

    void Paint(const SceneObject& object)
    {
        uint8_t roles = 0;
        for (const auto& component : object.Components())
            if (component->IsActiveAndEnabled())
                roles |= RolesOf(*component);
        // Plain objects change neither view, alpha nor edge, so there is nothing to keep and put
        // back for them.
        if (!(roles & ~Draws)) {
            PaintInside(object, roles);
            return;
        }

        const View view = m_List.GetView();
        const float alpha = m_List.Alpha();
        const std::optional<Rect> edge = m_Edge;
        if (Dress(object)) {
            PaintInside(object, roles);
            if (m_Edge != edge)
                SetEdge(edge);
            m_List.SetAlpha(alpha);
            m_List.SetView(view);
        }
    }

private:
    void PaintInside(const SceneObject& object, uint8_t roles)
    {
        if (roles & Draws)
            for (const auto& component : object.Components())
                if (component->IsActiveAndEnabled() && RolesOf(*component) & Draws)
                    static_cast<Drawable&>(*component).Draw(m_List);
        // Comes after the object's own drawables, so the face keeps its alpha and only the
        // children fade.
        if (roles & Gives)
            m_List.SetAlpha(m_List.Alpha() * object.Get<Control>()->ContentAlpha());
        for (const auto& child : object.Children())
            if (child->IsActiveSelf())
                Paint(*child);
    }

    // Answers whether there is anything to draw.
    bool Dress(const SceneObject& object)
    {
        for (const auto& component : object.Components()) {
            if (!component->IsActiveAndEnabled())
                continue;
            const uint8_t roles = RolesOf(*component);
            if (roles & Carries) {
                const auto& canvas = static_cast<const Canvas&>(*component);
                // The canvas being painted may itself be sorted alone and must not leave itself
                // out.
                if (&canvas != &m_Canvas && canvas.IsSortedAlone())
                    return false;
            }
            if (roles & Groups) {
                const float alpha = static_cast<const CanvasGroup&>(*component).Alpha();
                if (alpha <= 0)
                    return false;
                m_List.SetAlpha(m_List.Alpha() * alpha);
            }
            if (roles & Gives)
                Zoom(object, static_cast<const Control&>(*component).Zoom());
            if (roles & Cuts)
                Cut(object);
        }
        return true;
    }

    // Scales about the middle of the rectangle, which stays in place. With scale 1, offset 0, a
    // middle at 100 and zoom 0.95 the offset becomes 5: 100 stays at 95 + 5 = 100, and 200 moves
    // to 195.
    void Zoom(const SceneObject& object, float zoom)
    {
        if (zoom == 1)
            return;
        const View view = m_List.GetView();
        const Vec2 middle = object.Rect()->WorldCenter().XY();
        m_List.SetView({view.scale * zoom, view.offset + view.scale * middle * (1 - zoom)});
    }

    // Narrows the edge to what an outer scroll view still shows: 50 to 150 within 0 to 100 leaves
    // 50 to 100.
    void Cut(const SceneObject& object)
    {
        const auto corners = object.Rect()->WorldCorners();
        Rect edge{corners[0].XY(), corners[2].XY()};
        if (m_Edge) {
            edge.min = {std::max(edge.min.x, m_Edge->min.x), std::max(edge.min.y, m_Edge->min.y)};
            edge.max = {std::min(edge.max.x, m_Edge->max.x), std::min(edge.max.y, m_Edge->max.y)};
        }
        SetEdge(edge);
    }

    // Edges are kept in the canvas' own view, also below a control that is drawn smaller.
    void SetEdge(const std::optional<Rect>& edge)
    {
        m_Edge = edge;
        const View view = m_List.GetView();
        m_List.SetView(m_View);
        m_List.SetClip(edge ? &*edge : nullptr);
        m_List.SetView(view);
    }

    DrawList& m_List;
    const Canvas& m_Canvas;
    const View m_View;
    std::optional<Rect> m_Edge;
};

// Whether one object is drawn before another, by their places in the tree.
bool StandsBefore(const SceneObject* a, const SceneObject* b)
{
    const auto depth = [](const SceneObject* object) {
        int count = 0;
        for (; object->Parent(); object = object->Parent())
            ++count;
        return count;
    };
    // At most one of the two loops runs and lifts the deeper object to the depth of the other. If
    // both then meet in one object, one stood above the other, and the upper one is drawn first.
    // Otherwise both climb until they are siblings, whose order decides. An object does not stand
    // before itself, as sorting demands.
    const int depthOfA = depth(a), depthOfB = depth(b);
    for (int i = depthOfB; i < depthOfA; ++i)
        a = a->Parent();
    for (int i = depthOfA; i < depthOfB; ++i)
        b = b->Parent();
    if (a == b)
        return depthOfA < depthOfB;
    while (a->Parent() != b->Parent()) {
        a = a->Parent();
        b = b->Parent();
    }
    return a->SiblingIndex() < b->SiblingIndex();
}

} // namespace

REGISTER_COMPONENT(Canvas);

void Canvas::Describe(Fields& f)
{
    std::string sorting;
    f("screen", m_Screen);
    f("match", m_Match);
    f("order", m_Order);
    f("overrides", m_Overrides);
    f("sorting", sorting);
    f("touch", m_TakesTouches);
    DescribeLayer(f);
    if (sorting == "Effect")
        m_Sorting = Sorting::Effect;
    else if (!sorting.empty() && sorting != "Default")
        Log::Warning("Canvases are not sorted by '{0}'.", sorting);
}

void Canvas::OnCreated()
{
    // Fitting and painting use the rectangle without asking whether there is one.
    Object().AddRect();
}

void Canvas::OnEnabled()
{
    Drawable::OnEnabled();
    s_Canvases.push_back(this);
    // Gives the canvas its size at once, without waiting for the next UpdateAll.
    FitWindow();
}

void Canvas::OnDisabled()
{
    std::erase(s_Canvases, this);
    Drawable::OnDisabled();
}

Canvas* Canvas::Above() const
{
    // Starts at the parent, because Of would find this canvas itself.
    return Object().Parent() ? Of(*Object().Parent()) : nullptr;
}

bool Canvas::IsOnScreen() const
{
    const Canvas* canvas = this;
    while (canvas && !canvas->m_Screen)
        canvas = canvas->Above();
    return canvas;
}

void Canvas::SetScreen(bool covers)
{
    m_Screen = covers;
    FitWindow();
}

void Canvas::SetMatch(float match)
{
    m_Match = match;
    FitWindow();
}

void Canvas::FitWindow()
{
    const Vec2 window(static_cast<float>(Window::Width()), static_cast<float>(Window::Height()));
    if (!m_Screen || !IsActiveAndEnabled() || window.x <= 0 || window.y <= 0)
        return;
    // Blends the two ratios by their exponents. In a window of 540 x 1920, match 0 gives a scale
    // of 0.5 and a size of 1080 x 3840, match 1 gives 1 and 540 x 1920, and match 0.5 gives about
    // 0.71.
    const float scale = std::pow(window.x / Reference.x, 1 - m_Match) * std::pow(window.y / Reference.y, m_Match);
    RectTransform& rect = *Object().Rect();

    // Moving a canvas places everything on it anew, so that happens only when something has changed.
    const Matrix& world = Object().WorldMatrix();
    // The tolerance grows with the value: 0.001 up to 1, but 1.92 at 1920.
    const auto isSame = [](float a, float b) { return std::abs(a - b) < 1e-3f * std::max(1.0f, std::abs(b)); };
    const Vec2 size = window / scale;
    if (isSame(rect.Size().x, size.x) && isSame(rect.Size().y, size.y) && isSame(world.x.x, scale) &&
        isSame(world.y.y, scale) && isSame(world.origin.x, window.x / 2) && isSame(world.origin.y, window.y / 2))
        return;

    // The parent's scale is divided out, so that the world scale comes to `scale`: under a parent
    // of 2, a scale of 0.5 needs a local 0.25. This needs a parent, so a screen canvas can not be
    // the root.
    const Matrix& parent = Object().Parent()->WorldMatrix();
    if (parent.x.x == 0 || parent.y.y == 0)
        return; // still growing out of nothing
    rect.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    rect.SetPivot({0.5f, 0.5f});
    Object().SetLocalScale({scale / parent.x.x, scale / parent.y.y, 1});
    Object().SetPosition(window / 2);
    rect.SetSize(size); // last: who hears of it may choose another match
}

void Canvas::UpdateAll()
{
    // Counting by index stays valid if s_Canvases grows while a canvas is being fitted.
    for (size_t i = 0; i < s_Canvases.size(); ++i)
        s_Canvases[i]->FitWindow();
    // Layouts come last, since they share out sizes that the fitting has just set.
    Layout::ArrangeAll();
}

const std::vector<Canvas*>& Canvas::Sorted()
{
    static std::vector<Canvas*> sorted;
    sorted.clear();
    std::ranges::copy_if(s_Canvases, std::back_inserter(sorted), &Canvas::IsSortedAlone);
    // Sorting goes before order, so an Effect canvas of order 0 comes after a Default one of order
    // 50. Equal keys fall back on the place in the tree.
    std::ranges::sort(sorted, [](const Canvas* a, const Canvas* b) {
        const auto keyOfA = std::tie(a->m_Sorting, a->m_Order), keyOfB = std::tie(b->m_Sorting, b->m_Order);
        return keyOfA != keyOfB ? keyOfA < keyOfB : StandsBefore(&a->Object(), &b->Object());
    });
    return sorted;
}

bool Canvas::IsInWorld(const Drawable& drawable)
{
    const SceneObject* object = &drawable.Object();
    // A rectangle marks a widget, which is left to a canvas. Every canvas has one too, so a canvas
    // that does not cover the window is let through here and judged by its parents alone.
    if (object->Rect() && (typeid(drawable) != typeid(Canvas) || static_cast<const Canvas&>(drawable).m_Screen))
        return false;
    while ((object = object->Parent()))
        if (object->Rect())
            return false;
    return true;
}

void Canvas::Draw(DrawList& list)
{
    const View view = list.GetView();
    // Turns y over, because canvas coordinates count from the bottom: in a window 1920 high, y = 0
    // lands at 1920 and y = 1920 at 0.
    if (IsOnScreen())
        list.SetView({{1, -1}, {0, static_cast<float>(Window::Height())}});
    // Begins with the groups above the canvas. One on the canvas object itself is applied by the
    // Painter and would otherwise count twice.
    list.SetAlpha(CanvasGroup::AlphaOf(*Object().Parent()));
    if (list.Alpha() > 0)
        Painter(list, *this).Paint(Object());
    list.SetAlpha(1);
    list.SetView(view);
}

} // namespace engine
