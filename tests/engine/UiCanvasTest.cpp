// Where canvases lie, in which order they draw, and what their groups and edges do to what is on them.

#include "engine/UiTest.h"
#include "engine/draw/Camera.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"

namespace engine
{
namespace
{

// Filled by each Crayon as it is drawn, and emptied by Drawn.
std::string s_Drawn;

// Draws nothing, but notes its object's name and, unless the list's alpha is 1, that alpha in
// percent: "a50" is a at one half.
struct Crayon : Drawable
{
    void Draw(DrawList& list) override
    {
        s_Drawn += Object().Name();
        if (list.Alpha() != 1)
            s_Drawn += std::to_string(static_cast<int>(std::lround(list.Alpha() * 100)));
        s_Drawn += " ";
    }
};
REGISTER_COMPONENT(Crayon);

// Draws the sorted canvases and returns the names in the order of drawing. A bar closes each
// canvas, even one with nothing on it. The exchange empties the text, so that the next call starts
// afresh.
std::string Drawn()
{
    DrawList list;
    list.Begin(Window::Width(), Window::Height());
    for (Canvas* canvas : Canvas::Sorted()) {
        canvas->Draw(list);
        s_Drawn += "| ";
    }
    return std::exchange(s_Drawn, "");
}

TEST_F(UiTest, CanvasesFillEveryWindow)
{
    SceneObject& corner = Make(R"({"name": "corner", "rect": {"anchor": [1, 1, 1, 1], "at": [-50, -50]}})");
    // With match 0 the width decides: 540 / 1080 is a scale of 0.5, the height becomes 1200 / 0.5
    // = 2400, and the corner's 50 units are 25 pixels. With match 1 the height decides: 1600 /
    // 1920, so 1200 pixels make 1440 units.
    const struct
    {
        int width, height;
        float match;
        Vec2 size, corner;
    } cases[] = {
        {1080, 1920, 0, {1080, 1920}, {1030, 1870}},
        {540, 1200, 0, {1080, 2400}, {515, 1175}},
        {1200, 1600, 1, {1440, 1920}, {1200 - 50 * 1600.0f / 1920, 1600 - 50 * 1600.0f / 1920}},
    };
    for (const auto& [width, height, match, size, place] : cases) {
        Window::Resize(width, height);
        canvas.Get<Canvas>()->SetMatch(match);
        Canvas::UpdateAll();
        EXPECT_NEAR(canvas.Rect()->Size().x, size.x, 0.01f) << width;
        EXPECT_NEAR(canvas.Rect()->Size().y, size.y, 0.01f) << width;
        EXPECT_NEAR(corner.Position().x, place.x, 0.01f) << width;
        EXPECT_NEAR(corner.Position().y, place.y, 0.01f) << width;
    }

    // A guide's own canvas lies over the window, wherever it hangs in the tree.
    SceneObject& guide = SceneObject::Create("guide", &corner);
    // The canvas hangs under the small corner object but takes its place from the window, still
    // 1200 × 1600 from the last case, without waiting for UpdateAll.
    guide.Add<Canvas>().SetScreen(true);
    EXPECT_NEAR(guide.Rect()->WorldCorners()[0].x, 0, 0.01f);
    EXPECT_NEAR(guide.Rect()->WorldCorners()[2].x, 1200, 0.01f);
    EXPECT_NEAR(guide.Rect()->WorldCorners()[2].y, 1600, 0.01f);

    // A minimised window has no size.
    Window::Resize(0, 0);
    Canvas::UpdateAll();
    // The canvas keeps the size it had, since a window of zero gives no scale to compute one from.
    EXPECT_NEAR(canvas.Rect()->Size().y, 1920, 0.01f);
}

// As a screen does that is wider than a phone.
struct ByHeight : Component
{
    // Changes the match in answer to a changed rectangle, which changes the rectangle once more.
    void OnRectChanged() override { Object().Get<Canvas>()->SetMatch(1); }
};
REGISTER_COMPONENT(ByHeight);

TEST_F(UiTest, ACanvasThatChoosesItsMatchOnTheWaySettles)
{
    for (int width = 600; width <= 2000; width += 40)
        for (const int height : {1024, 1194, 1600, 2048}) {
            Window::Resize(width, height);
            SceneObject& guide = SceneObject::Create("guide");
            guide.Add<Canvas>().SetScreen(true);
            // Called by hand, because the canvas took its first size before this component was
            // there.
            guide.Add<ByHeight>().OnRectChanged();
            // With the height deciding, the canvas is 1920 units high in any window, so all 144
            // sizes must give the same number.
            EXPECT_NEAR(guide.Rect()->Size().y, 1920, 0.01f) << width << "x" << height;
        }
}

TEST_F(UiTest, CanvasesDrawInTheirOrderAndTheirTreesInTheirs)
{
    // The canvas "part" does not override the sorting, so its order of 9 is ignored and it is
    // drawn with its parent. "above" and "same" share order 7 and keep the order of the tree,
    // while "flying" comes after them through its sorting layer.
    Make(R"({"name": "screen", "components": [["Crayon", {}], ["CanvasGroup", {"alpha": 0.5}]], "children": [
        {"name": "a", "components": [["Crayon", {}]], "children": [{"name": "b", "components": [["Crayon", {}]]}]},
        {"name": "above", "components": [["Canvas", {"overrides": true, "order": 7}], ["Crayon", {}]]},
        {"name": "part", "components": [["Canvas", {"order": 9}], ["Crayon", {}]]},
        {"name": "below", "components": [["Canvas", {"overrides": true, "order": -1}], ["Crayon", {}]]},
        {"name": "same", "components": [["Canvas", {"overrides": true, "order": 7}], ["Crayon", {}]]},
        {"name": "flying", "components": [["Canvas", {"overrides": true, "sorting": "Effect"}], ["Crayon", {}]]},
        {"name": "hidden", "active": false, "components": [["Crayon", {}]]},
        {"name": "clear", "components": [["Crayon", {}], ["CanvasGroup", {"alpha": 0}]]}]})");
    // The group's alpha also reaches the canvases that are sorted on their own. What is inactive
    // or has alpha 0 is not drawn at all.
    EXPECT_EQ(Drawn(), "below50 | screen50 a50 b50 part50 | above50 | same50 | flying50 | ");

    Make(R"({"name": "last", "components": [["Crayon", {}]]})").MoveToFront();
    canvas.Get<Canvas>()->SetOrder(8);
    // The first child is "screen"; with it, the canvases below it leave the sorted list as well.
    // "last" stays, since the front is the end of the children.
    canvas.Child(0).SetActive(false);
    EXPECT_EQ(Drawn(), "last | ");
}

TEST_F(UiTest, TheWorldDrawsOnlyWhatLiesOnNoCanvas)
{
    SceneObject& unit = SceneObject::Create("unit");
    const Crayon& figure = unit.Add<Crayon>();
    SceneObject& bar = SceneObject::Create("bar", &unit);
    const Canvas& barCanvas = bar.Add<Canvas>();
    const Crayon& fill = SceneObject::Create("fill", &bar).Add<Crayon>();
    EXPECT_TRUE(Canvas::IsInWorld(figure));
    // The bar's canvas itself lies on no other canvas, so it belongs to the world, while what lies
    // on it is the canvas's to draw.
    EXPECT_TRUE(Canvas::IsInWorld(barCanvas));
    EXPECT_FALSE(Canvas::IsInWorld(fill));
    EXPECT_FALSE(Canvas::IsInWorld(*canvas.Get<Canvas>()));
    // The lone bar comes from the empty screen canvas; the one in the world is not among the
    // sorted.
    EXPECT_EQ(Drawn(), "| ");

    unit.SetParent(&canvas); // a screen shows the unit
    EXPECT_FALSE(Canvas::IsInWorld(figure));
    EXPECT_FALSE(Canvas::IsInWorld(barCanvas));
    // The bar's canvas does not override the sorting, so its fill is now drawn within the screen's
    // canvas and no second bar appears.
    EXPECT_EQ(Drawn(), "unit fill | ");
}

TEST_F(UiTest, LayoutsStackWhatIsShown)
{
    SceneObject& column = Make(R"({"name": "column", "rect": {"size": [400, 600]},
        "components": [["VerticalLayout", {"spacing": 10, "top": 20, "bottom": 5, "left": 100}]], "children": [
        {"name": "a", "rect": {"size": [100, 50]}},
        {"name": "hidden", "active": false, "rect": {}},
        {"name": "b", "rect": {"size": [100, 50], "pivot": [0, 0]}, "scale": [2, 2]}]})");
    Canvas::UpdateAll();
    // Positions count from the middle of the column, whose top is at 300. The left padding of 100
    // moves the middle of the remaining width to 50.
    EXPECT_EQ(column.Child(0).LocalPosition(), Vec3(50, 300 - 20 - 25));
    // The hidden child takes neither room nor spacing. Scale 2 makes this one 200 × 100, and its
    // position is its lower left corner because of the pivot, hence 100 to the left and the full
    // 100 down.
    EXPECT_EQ(column.Child(2).LocalPosition(), Vec3(50 - 100, 300 - 20 - 50 - 10 - 100));
    EXPECT_EQ(column.Get<Layout>()->ContentLength(), 20 + 50 + 10 + 100 + 5);

    column.Get<Layout>()->SetEnabled(false);
    // With the layout switched off, a position set by hand has to survive the update.
    column.Child(0).SetLocalPosition({7, 7});
    Canvas::UpdateAll();
    EXPECT_EQ(column.Child(0).LocalPosition(), Vec3(7, 7));

    SceneObject& row = Make(R"({"name": "row", "rect": {"size": [400, 100]},
        "components": [["HorizontalLayout", {"spacing": 20}]], "children": [
        {"name": "a", "rect": {"size": [100, 50]}}, {"name": "b", "rect": {"size": [60, 50]}}]})");
    Canvas::UpdateAll();
    // The row is 100 + 20 + 60 = 180 long and centred, so it begins at -90. The first child's
    // middle is at -90 + 50 = -40, the second's at -90 + 120 + 30 = 60.
    EXPECT_EQ(row.Child(0).LocalPosition(), Vec3(-40, 0));
    EXPECT_EQ(row.Child(1).LocalPosition(), Vec3(60, 0));
    row.Child(0).SetActive(false);
    Canvas::UpdateAll();
    // Alone, the second child is centred without any spacing.
    EXPECT_EQ(row.Child(1).LocalPosition(), Vec3(0, 0));
}

TEST_F(UiTest, GridsFillTheirRowsFromTheLeft)
{
    SceneObject& grid = Make(R"({"name": "grid", "rect": {"size": [400, 600]},
        "components": [["GridLayout", {"columns": 2, "cell": [100, 200], "top": 10}]], "children": [
        {"name": "a", "rect": {}}, {"name": "hidden", "active": false, "rect": {}}, {"name": "b", "rect": {}},
        {"name": "c", "rect": {"size": [100, 50], "pivot": [0, 0]}}]})");
    Canvas::UpdateAll();
    EXPECT_EQ(grid.Child(0).LocalPosition(), Vec3(-50, 300 - 10 - 100));
    // The hidden child uses up no cell, so this one still stands in the first row.
    EXPECT_EQ(grid.Child(2).LocalPosition(), Vec3(50, 300 - 10 - 100));
    // The middle of its cell in the second row is (-50, -10). The child keeps its size of 100 × 50
    // and is centred there, so its lower left corner lies 50 to the left and 25 down.
    EXPECT_EQ(grid.Child(3).LocalPosition(), Vec3(-50 - 50, 300 - 10 - 200 - 100 - 25));
}

} // namespace
} // namespace engine
