// Who gets a touch, and what becomes of it.

#include "engine/UiTest.h"
#include "engine/draw/Camera.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/TouchArea.h"

namespace engine
{
namespace
{

// Shared by the tests below. What one of them leaves unread would turn up in the next one's first
// Heard().
std::string s_Heard;

// Writes each event as "name:event ", so one string shows both who was told and in which order.
struct Ear : Component, TouchListener
{
    void OnPointerEnter(const Pointer&) override { Hear("enter"); }
    void OnPointerExit(const Pointer&) override { Hear("exit"); }
    void OnPointerDown(const Pointer&) override { Hear("down"); }
    void OnPointerUp(const Pointer&) override { Hear("up"); }
    void OnPointerClick(const Pointer&) override { Hear("click"); }
    void Hear(const std::string& what) const { s_Heard += Object().Name() + ":" + what + " "; }
};
REGISTER_COMPONENT(Ear);

struct Hand : Component, DragListener
{
    void OnDrag(const Pointer& pointer) override
    {
        // The cast cuts the fraction off, so a finger that goes from 1000 down to 985 writes
        // "drag-15".
        s_Heard += "drag" + std::to_string(static_cast<int>(pointer.moved.y)) + " ";
    }
    void OnDragEnd(const Pointer&) override { s_Heard += "dropped "; }
};
REGISTER_COMPONENT(Hand);

std::string Heard()
{
    // Reading empties the record, so each expectation covers only what happened since the last
    // one.
    return std::exchange(s_Heard, "");
}

// The hole of a guide's mask.
struct Mask : Image
{
    // Only x counts: from 500 to 600, both included, a touch goes through to what lies below, over
    // the whole height.
    bool IsHit(Vec2 pixels) const override { return pixels.x < 500 || pixels.x > 600; }
};
REGISTER_COMPONENT(Mask);

TEST_F(UiTest, TouchesMeetWhatIsDrawnLast)
{
    Make(R"({"name": "back", "rect": {"size": [800, 800]}, "components": [["Image", {}]], "children": [
        {"name": "upper", "rect": {"size": [400, 400]}, "components": [["Image", {}]]},
        {"name": "glass", "rect": {"size": [400, 400]}, "components": [["Image", {"touch": false}]]},
        {"name": "ghost", "rect": {"size": [400, 400]}, "components": [["Image", {}], ["CanvasGroup", {"touch": false}]]},
        {"name": "popup", "rect": {"at": [300, 0], "size": [300, 300]},
         "components": [["Canvas", {"overrides": true, "order": 5}], ["Image", {}]]},
        {"name": "late", "rect": {"at": [300, 0], "size": [10, 900]}, "components": [["Image", {}]]}]})");
    // The window's middle is (540, 960), so back covers x 140 to 940 and upper x 340 to 740. Glass
    // and ghost are drawn over upper but let touches through. Popup covers x 690 to 990 and y 810
    // to 1110, which is why it also wins at 740, on upper's edge. Late is a strip from x 835 to
    // 845 that reaches above popup, so (840, 1200) is late's alone.
    const std::pair<Vec2, std::string> cases[] = {
        {{540, 960}, "upper"}, {{540, 1300}, "back"}, {{540, 1900}, "-"},
        {{800, 960}, "popup"}, {{840, 1200}, "late"}, {{740, 960}, "popup"},
    };
    for (const auto& [pixels, name] : cases)
        EXPECT_EQ(NameAt(pixels), name) << pixels.x << " " << pixels.y;

    // This takes the popup's own Image out as well, and the same point falls through to back.
    canvas.FindDeep("popup")->Get<Canvas>()->SetTakesTouches(false);
    EXPECT_EQ(NameAt({800, 960}), "back");

    Make(R"({"name": "mask", "rect": {"size": [1080, 1920]}, "components": [["Mask", {}]]})");
    // The mask is the last thing drawn and fills the window. 540 lies in its hole and reaches
    // upper, 610 does not.
    EXPECT_EQ(NameAt({540, 960}), "upper");
    EXPECT_EQ(NameAt({610, 960}), "mask");
}

TEST_F(UiTest, AClickNeedsPressAndReleaseOnTheSameThing)
{
    // The button has no picture of its own. The label catches the touch, and the event climbs to
    // the Ear on its parent.
    SceneObject& button = Make(R"({"name": "b", "rect": {"size": [200, 200]}, "components": [["Ear", {}]], "children": [
        {"name": "label", "rect": {"size": [300, 100]}, "components": [["Image", {}]]}]})");
    Tap({540, 960});
    EXPECT_EQ(Heard(), "b:enter b:down b:up b:click b:exit ");

    Touch::Press(1, {540, 960});
    Touch::Press(2, {520, 960}); // the first finger has it
    Touch::Release(2);
    // 1400 is above the label, which ends at 1010. The frame reports the exit while the finger is
    // still down.
    Touch::Move(1, {540, 1400});
    Frame();
    EXPECT_EQ(Heard(), "b:enter b:down b:exit ");
    Touch::Move(1, {540, 970});
    Frame();
    Touch::Move(1, {540, 1400});
    // No frame runs between this move and the release, so the release itself must notice that the
    // finger has left: exit, then up, and no click.
    Touch::Release(1); // all in one frame
    EXPECT_EQ(Heard(), "b:enter b:exit b:up ");

    Touch::Press(1, {540, 960});
    // An object that is switched off under the finger hears nothing more, neither up nor exit nor
    // click.
    button.SetActive(false);
    Touch::Release(1);
    EXPECT_EQ(Heard(), "b:enter b:down ");

    button.SetActive(true);
    // A mouse enters without being pressed, so the later press adds only the down.
    Touch::Move(Touch::Mouse, {540, 960});
    Frame();
    Touch::Press(Touch::Mouse, {540, 960});
    Touch::Release(Touch::Mouse);
    EXPECT_EQ(Heard(), "b:enter b:down b:up b:click "); // a mouse stays where it is
    Touch::Press(Touch::Mouse, {540, 960});
    // The mouse was still over the button from the click before, hence no second enter. Letting go
    // this way gives up and exit but never a click.
    Touch::ReleaseAll();
    EXPECT_EQ(Heard(), "b:down b:up b:exit ");
}

// Screens pop up, and a quick finger meets their buttons on the way.
TEST_F(UiTest, AStillFingerClicksWhatMovesAwayBelowIt)
{
    SceneObject& screen = Make(R"({"name": "screen", "rect": {"size": [1000, 1000]}, "children": [
        {"name": "close", "rect": {"at": [440, 440], "size": [100, 100]}, "components": [["Image", {}], ["Ear", {}]]}]})");
    const SceneObject& close = *screen.FindDeep("close");
    const auto tapWhile = [&](const auto& change) {
        // At 0.7 the button's middle is at 540 + 0.7 * 440 = 848 and 960 + 308 = 1268. At full
        // size the button begins at x 930 and y 1350, so a finger that stays where it pressed is
        // no longer over it.
        screen.SetLocalScale({0.7f, 0.7f, 1});
        Touch::Press(1, Touch::MiddleOf(close));
        screen.SetLocalScale({1, 1, 1});
        change();
        Touch::Release(1);
        return Heard();
    };
    EXPECT_EQ(tapWhile([] {}), "close:enter close:down close:up close:click close:exit ");
    // A finger that moved itself away loses the click, and the exit comes before the up.
    EXPECT_EQ(tapWhile([] { Touch::Move(1, {100, 100}); }), "close:enter close:down close:exit close:up ");
    // The finger is still, but something new lies over the button, and that costs the click too.
    // This case has to be last, because the cover stays on the canvas.
    EXPECT_EQ(tapWhile([&] { Make(R"({"name": "cover", "rect": {"size": [1080, 1920]}, "components": [["Image", {}]]})"); }),
              "close:enter close:down close:up close:exit ");
}

TEST_F(UiTest, DraggingTakesTheFingerFromTheButton)
{
    Make(R"({"name": "list", "rect": {"size": [800, 800]}, "components": [["Image", {}], ["Hand", {}]], "children": [
        {"name": "b", "rect": {"size": [200, 200]}, "components": [["Image", {}], ["Ear", {}]]}]})");
    Touch::Press(1, {540, 960});
    Touch::Move(1, {540, 970}); // a tap is never quite still
    Touch::Release(1);
    EXPECT_EQ(Heard(), "b:enter b:down b:up b:click b:exit ");

    Touch::Press(1, {540, 960});
    // 40 pixels start a drag where 10 did not. The finger is still over the button, which ends at
    // 1060, so its exit and up come from the drag taking over. The first report holds the whole
    // 40.
    Touch::Move(1, {540, 1000});
    Frame();
    Touch::Press(2, {300, 1000}); // the list follows the first finger
    // Nothing of these 200 pixels may show in the record, since the Hand already belongs to finger
    // 1.
    Touch::Move(2, {300, 1200});
    Touch::Release(2);
    Touch::Move(1, {540, 985});
    // No frame follows the last move, yet its -15 must arrive before "dropped".
    Touch::Release(1);
    EXPECT_EQ(Heard(), "b:enter b:down b:exit b:up drag40 drag-15 dropped ");
}

TEST_F(UiTest, WidgetsCoverTheWorldAndNearThingsFarOnes)
{
    SceneObject& eye = SceneObject::Create("eye");
    eye.Add<Camera>().SetSize(10); // 96 pixels a unit
    // Both stand at the same x and y and differ only in depth, so the order of the two must come
    // from z.
    for (const auto& [name, z] : {std::pair("near", -5.0f), {"far", 3.0f}}) {
        SceneObject& sun = SceneObject::Create(name);
        sun.SetLocalPosition({2, 1, z});
        sun.Add<TouchArea>();
        sun.Add<Ear>();
    }
    // Two units right of the window's middle and one above it, at 96 pixels each: (732, 1056). The
    // area answers at 90 pixels from there and no longer at 99, which fits a reach of one unit.
    const Vec2 sun(540 + 2 * 96, 960 + 96);
    EXPECT_EQ(Touch::MiddleOf(*World::Find("far")), sun);
    EXPECT_EQ(NameAt(sun + Vec2(90, 0)), "near");
    EXPECT_EQ(NameAt(sun + Vec2(99, 0)), "-");
    Tap(sun);
    EXPECT_EQ(Heard(), "near:enter near:down near:up near:click near:exit ");
    EXPECT_TRUE(Touch::CanTap(*World::Find("near")));

    // The bar covers y 810 to 1110 and so lies over both suns, however near they are to the
    // camera.
    Make(R"({"name": "bar", "rect": {"size": [1000, 300]}, "components": [["Image", {}]]})");
    EXPECT_EQ(NameAt(sun), "bar");
}

TEST_F(UiTest, SaysWhySomethingCanNotBeTapped)
{
    // Each child has its own place, except cover, which lies on covered. Outside has its middle at
    // 540 + 541 = 1081, one pixel past the window's edge. Word has nothing that takes touches, but
    // its middle is on the button above it in the tree.
    Make(R"({"name": "screen", "rect": {"size": [1080, 1920]}, "children": [
        {"name": "free", "rect": {"size": [100, 100]}, "components": [["Button", {}]], "children": [{"name": "word", "rect": {}}]},
        {"name": "hidden", "active": false, "components": [["Button", {}]]},
        {"name": "faded", "rect": {"at": [0, 600]}, "components": [["Button", {}], ["CanvasGroup", {"alpha": 0}]]},
        {"name": "outside", "rect": {"at": [541, 0]}, "components": [["Button", {}]]},
        {"name": "picture", "rect": {"at": [0, 200]}, "components": [["Image", {}]]},
        {"name": "nothing", "rect": {"at": [0, 400]}},
        {"name": "locked", "rect": {"at": [0, -200]}, "components": [["Button", {"interactable": false}]]},
        {"name": "closing", "rect": {"at": [0, -400]}, "components": [["Button", {}], ["CanvasGroup", {"interactable": false}]]},
        {"name": "covered", "rect": {"at": [0, -600]}, "components": [["Button", {}]]},
        {"name": "cover", "rect": {"at": [0, -600]}, "components": [["Image", {}]]}]})");
    const std::pair<const char*, const char*> cases[] = {
        {"free", ""},
        {"word", ""},
        {"hidden", "it is hidden"},
        {"faded", "it is transparent"},
        {"outside", "its middle is outside the window"},
        {"picture", "nothing there answers touches"},
        {"nothing", "nothing there takes touches"},
        {"locked", "it is locked"},
        {"closing", "it is locked"},
        {"covered", "'Canvas/screen/cover' covers it"},
    };
    for (const auto& [name, reason] : cases) {
        std::string whyNot;
        // CanTap is true exactly when there is no reason, and whyNot then stays empty.
        EXPECT_EQ(Touch::CanTap(*canvas.FindDeep(name), &whyNot), std::string_view(reason).empty()) << name;
        EXPECT_EQ(whyNot, reason) << name;
    }
}

} // namespace
} // namespace engine
