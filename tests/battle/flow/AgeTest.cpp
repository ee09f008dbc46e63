/*
 * Checks that the soldiers' pictures follow the player's age: those of the current age stay
 * requested between battles, and an upgrade lets them go. One test fights, loses, upgrades and
 * fights again, asking after each step which age's texture is requested. The steps build on each
 * other, so their order matters.
 */
#include "battle/GameManager.h"
#include "battle/food/PlayerManager.h"
#include "driver/MainScreen.h"
#include "engine/anim/SkeletonFigure.h"
#include "engine/platform/Sprite.h"
#include "state/CurrencyManager.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

class Age : public MainScreen
{
protected:
    static const engine::Texture* TextureOf(const std::string& figure)
    {
        return engine::SkeletonFigure::Find(figure)->FindSkin("")->pictures[0].sprite->texture;
    }
    // Figures are numbered by age: 10101 stands for age 1 and 10201 for age 2. One texture answers
    // for the whole age.
    static bool HasFigures(int age) { return TextureOf(std::to_string(10001 + 100 * age))->requested; }
};

// Soldiers wait hidden for the next battle, and would keep the pictures of their age for ever.
TEST_F(Age, TakesItsPicturesAlong)
{
    CurrencyManager& store = Store();
    const auto fight = [&] {
        GameManager::Instance()->SetCurLevelType(LevelType::MainLevel);
        GameManager::Instance()->LevelStartNow();
        PlayerManager::Instance()->SpawnPlayerPrefab(*store.GetPlayerIndex(1), 0);
        game.Wait(1);
    };
    fight();
    EXPECT_TRUE(HasFigures(1));
    EXPECT_FALSE(HasFigures(2));
    GameManager::Instance()->LevelFail(0, true);
    game.Until("StartBtn", 5);
    EXPECT_TRUE(HasFigures(1)) << "the next battle would begin with loading them again";

    store.playerBuilding = CurrencyManager::BuildingsInChapter;
    GameManager::Instance()->UpgradeCivilizationMax();
    game.Wait(1);
    // The old age must be dropped by the upgrade itself, before another battle asks for the new
    // one.
    EXPECT_FALSE(HasFigures(1));
    fight();
    EXPECT_TRUE(HasFigures(2));
    EXPECT_FALSE(HasFigures(1));
    EXPECT_EQ(TextureOf("19912"), TextureOf("10201")) << "a zombie is drawn with those among whom he rises";
}

} // namespace
} // namespace Corvane
