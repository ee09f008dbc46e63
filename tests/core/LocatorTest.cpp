/*
 * Checks a service locator and the loading of scenes, once by itself and once with the game
 * running. The first test registers a type under its base, then resets the locator so that the
 * registration does not outlive it.
 */
#include "core/utils/LocatorKit.h"
#include "core/utils/SceneUtils.h"
#include "driver/Driver.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

TEST(Locator, MakesWhatIsAskedForOnce)
{
    struct Herald
    {
        virtual ~Herald() = default;
    };
    struct Horn : Herald
    {
    };
    LocatorKit::registerSingleton<Herald, Horn>();
    Herald* herald = LocatorKit::resolve<Herald>();
    EXPECT_TRUE(dynamic_cast<Horn*>(herald));
    EXPECT_EQ(LocatorKit::resolve<Herald>(), herald);
    // The lookup goes by the registered type, so the derived type is not found though its object
    // exists.
    EXPECT_EQ(LocatorKit::resolve<Horn>(), nullptr);
    LocatorKit::reset();
    EXPECT_EQ(LocatorKit::resolve<Herald>(), nullptr);
}

TEST(Scenes, AreLoadedBesideTheProceduresToo)
{
    Driver driver;
    driver.Until("StartBtn", 20);
    SceneUtils::ReloadScene();
    // Without this wait the next one could be met by the button of the old scene.
    driver.Gone("StartBtn", 1);
    driver.Until("StartBtn", 20);
    SceneUtils::LoadSpecificScene(1, SceneUtils::Mode::Additive);
    driver.Until([] { return GameEntry::Scene->LoadedSceneNames().size() == 2; }, 5, "the scene is not there");
}

} // namespace
} // namespace Corvane
