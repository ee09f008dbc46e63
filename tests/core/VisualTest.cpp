// What fits the game to its window, and the small looks that many screens share.

#include "core/screens/CommonButton.h"
#include "core/visual/AnimationUtils.h"
#include "core/visual/BackgroundScaler.h"
#include "core/visual/ColorUtils.h"
#include "core/visual/RandomChildController.h"
#include "driver/Driver.h"
#include "engine/platform/Window.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

using engine::SceneObject;

TEST(Visual, EveryWindowShowsTheSameWidthOfTheField)
{
    Driver driver;
    driver.Until("StartBtn", 20);
    const engine::Camera& camera = *engine::Camera::Main();
    const engine::Canvas& screens = *engine::Canvas::Of(*driver.Find("StartBtn"));
    SceneObject& background = SceneObject::Create("background");
    background.Add<engine::SpriteRenderer>().SetSprite(engine::Sprites::Find("ui/white"));
    background.Add<BackgroundScaler>();
    // Size is half the visible height, so size times width over height is half the width. It is
    // 11.25 for 1080 by 1920 (20 * 1080 / 1920), for 1080 by 2400 and for 1536 by 2048. At 3240
    // that width would need 33.75, but the size ends at 30. The match is 1 up to the shape of 1080
    // by 1920 and 0 for taller windows.
    const struct
    {
        int width, height;
        float size, match;
    } cases[] = {{1080, 1920, 20, 1}, {1080, 2400, 25, 0}, {1080, 3240, 30, 0}, {1536, 2048, 15, 1}};
    for (const auto& [width, height, size, match] : cases) {
        engine::Window::Resize(width, height);
        driver.Wait(0.6);
        driver.Picture("/dev/null");
        EXPECT_FLOAT_EQ(camera.Size(), size) << height;
        EXPECT_EQ(screens.Match(), match) << height;
        // The picture's height in units, at 100 pixels each. Scaled, it must fill the whole
        // visible height, which is twice the camera's size.
        const float picture = background.Get<engine::SpriteRenderer>()->GetSprite()->size.y / 100;
        EXPECT_FLOAT_EQ(background.LocalScale().y * picture, 2 * size) << height;
    }
}

TEST(Visual, SmallLooksComeAndGo)
{
    Driver driver;
    driver.Until("StartBtn", 20);
    SceneObject& thing = SceneObject::Create("thing", driver.Find("StartBtn")->Parent());

    AnimationUtils& breath = AnimationUtils::Instance();
    breath.StartBreathingAnimation(&thing, -1, -1);
    // A second start on the same object must not add to the first: the scale still reaches 1.08
    // and no more.
    breath.StartBreathingAnimation(&thing);
    driver.Wait(0.65);
    EXPECT_NEAR(thing.LocalScale().x, 1.08f, 0.003f);
    // Stopping puts the scale back within the call, not with the next frame.
    breath.StopBreathingAnimation(&thing);
    EXPECT_EQ(thing.LocalScale().x, 1);
    EXPECT_FALSE(breath.IsBreathing(&thing));

    auto& blinks = SceneObject::Create("blinks", &thing).Add<RandomChildController>();
    SceneObject& spark = SceneObject::Create("spark", &thing);
    blinks.StartRoutine(blinks.ChildBehaviorRoutine({&spark, {1, 1}, 2, true}));
    // Looked at in the middle of each second, at 0.5, 1.5 and so on, away from the moments of
    // change. The child is hidden for one second, shown for two, hidden for one and shown again.
    const bool shown[] = {false, true, true, false, true};
    for (const bool active : shown) {
        driver.Wait(0.5);
        EXPECT_EQ(spark.IsActive(), active);
        driver.Wait(0.5);
    }

    auto& button = thing.Add<engine::Button>();
    auto& face = thing.Add<engine::Image>();
    face.SetSprite(engine::Sprites::Find("ui/close"));
    ColorUtils::SetButtonColorState(button, false);
    EXPECT_EQ(face.GetSprite(), nullptr) << "it has no picture for this state";
    // The colour state is a look only; the button can still be pressed.
    EXPECT_TRUE(button.MayAct());
    ColorUtils::SetButtonJustColorState(button, false);
    EXPECT_EQ(face.GetColor(), button.DisabledColor());
    ColorUtils::SetImageColorHex(face, "#ff000080");
    EXPECT_EQ(face.GetColor().r, 1);

    auto& pale = thing.Add<CommonButton>();
    const auto& group = *thing.Get<engine::CanvasGroup>();
    int pressed = 0;
    pale.m_OnClick.Add(&pale, [&] { ++pressed; });
    pale.OnPointerEnter({});
    // Hovering fades to 0.7 over time, while a press sets 0.6 at once and already counts as the
    // click, without a release.
    driver.Wait(0.35);
    EXPECT_FLOAT_EQ(group.Alpha(), 0.7f);
    pale.OnPointerDown({});
    EXPECT_FLOAT_EQ(group.Alpha(), 0.6f);
    EXPECT_EQ(pressed, 1);
    // Hiding the object restores full opacity, so that it does not come back pale.
    thing.SetActive(false);
    EXPECT_EQ(group.Alpha(), 1);
}

} // namespace
} // namespace Corvane
