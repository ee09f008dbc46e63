// Long lists, of which only what is in view exists.

#include "engine/UiTest.h"
#include "engine/ui/ListView.h"

namespace engine
{
namespace
{

TEST_F(UiTest, ListsHoldOnlyTheRowsInView)
{
    SceneObject& object = Make(R"~({"name": "list", "rect": {"size": [800, 600]},
        "components": [["ScrollView", {}], ["ListView", {"spacing": 10}]], "children": [
        {"name": "Content", "rect": {"anchor": [0, 1, 1, 1], "pivot": [0.5, 1], "size": [0, 0]}, "children": [
            {"name": "row", "active": false, "rect": {"anchor": [0, 1, 1, 1], "pivot": [0.5, 1], "size": [-20, 90]}}]}]})~");
    ListView& list = *object.Get<ListView>();
    ScrollView& view = *object.Get<ScrollView>();
    const SceneObject& content = *object.Find("Content");

    int filled = 0;
    const auto show = [&](size_t count, const std::string& what) {
        list.Show(count, [&, what](size_t index, SceneObject& row) {
            row.SetName(what + std::to_string(index));
            ++filled;
        });
        Frame();
    };
    // Whoever is in view, from the top, each where he belongs.
    const auto seen = [&] {
        std::map<float, std::string, std::greater<>> rows;
        for (const auto& row : content.Children())
            if (row->IsActive())
                rows[row->WorldMatrix().origin.y] = row->Name();
        std::string names;
        const float top = view.Viewport().WorldCorners()[1].y;
        for (const auto& [y, name] : rows)
            if (y > top - 600 && y - 90 < top)
                names += name + " ";
        return names;
    };
    show(100, "a");
    EXPECT_EQ(seen(), "a0 a1 a2 a3 a4 a5 ");
    EXPECT_EQ(view.Content().Size().y, 100 * 100 - 10);
    view.SetPosition(0);
    Frame();
    EXPECT_EQ(seen(), "a94 a95 a96 a97 a98 a99 ");
    EXPECT_LE(content.ChildCount(), 8u);

    // Every place on the way is covered, and a row is written only when it shows somebody else.
    filled = 0;
    for (int step = 0; step <= 1000; ++step) {
        view.SetPosition(static_cast<float>(step) / 1000);
        Frame();
        const std::string names = seen();
        ASSERT_GE(std::ranges::count(names, 'a'), 6) << step;
    }
    EXPECT_LE(filled, 100);

    show(2, "b");
    EXPECT_EQ(seen(), "b0 b1 ");
    show(0, "c");
    EXPECT_EQ(seen(), "");
}

} // namespace
} // namespace engine
