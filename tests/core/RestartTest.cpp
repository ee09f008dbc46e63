// The framework starts anew inside the process after a change of language; nothing of the old run may stay.

#include "core/GameEntry.h"
#include "core/screens/UIExtension.h"
#include "driver/Driver.h"
#include "engine/base/Event.h"
#include "engine/platform/Sprite.h"
#include "engine/scene/World.h"
#include "framework/Framework.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

struct Counts
{
    size_t objects, components, routines, textures, subscriptions;
    // The comparison takes in each field, so a new count is checked without a change here; only
    // PrintTo has to be extended by hand.
    bool operator==(const Counts&) const = default;

    // GoogleTest finds this by the argument's type and uses it to print both sides when the
    // comparison fails.
    friend void PrintTo(const Counts& counts, std::ostream* out)
    {
        *out << counts.objects << " objects, " << counts.components << " components, " << counts.routines
             << " routines, " << counts.textures << " textures, " << counts.subscriptions << " subscriptions";
    }
};

Counts CountAll()
{
    return {engine::World::ObjectCount(), engine::World::ComponentCount(), engine::Routines::Count(),
            engine::Sprites::TextureCount(), engine::Subscription::Count()};
}

void ReachMainScene(Driver& driver)
{
    driver.Frames(1); // binds the services
    // The screen has to be seen open first, else the wait for its end could be met before it has
    // begun.
    driver.Until([] { return UIExtension::HasUIForm(UIFormId::StartForm); }, 10, "the start screen did not open");
    driver.Gone("StartForm", 20);
    driver.Wait(2);
}

TEST(Restart, AHundredRestartsLeaveNothingBehind)
{
    Driver driver;
    ReachMainScene(driver);
    Counts afterSecond{};
    for (int restart = 1; restart <= 100; ++restart) {
        GameEntry::Setting->SetString("Setting.Language", restart % 2 ? "German" : "Arabic");
        framework::Framework::Restart();
        driver.Frames(1);
        ReachMainScene(driver);
        // The baseline comes from an even restart, so it is in Arabic like the hundredth; counts
        // of two different languages need not agree.
        if (restart == 2)
            afterSecond = CountAll();
    }
    EXPECT_EQ(CountAll(), afterSecond);
    driver.Expect("StartBtn", "ابدأ");
}

} // namespace
} // namespace Corvane
