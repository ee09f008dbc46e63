// The buttons of heroes and skills, from the start of a battle until they are used.

#include "battle/entities/Effect.h"
#include "battle/entities/EntityExtension.h"
#include "battle/units/GFPlayer.h"
#include "battle/units/PlayerHealth.h"
#include "core/GameEntry.h"
#include "driver/Driver.h"
#include "driver/Given.h"
#include "engine/ui/Button.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

// The numbers of the features that the driver opens before the game begins; the slots tested here
// depend on them.
enum Feature
{
    Skill = 20,
    SkillSlot2 = 22,
    BattleHero = 44,
    HeroSlot2 = 52,
};

// Prepares three heroes and two skills and then starts the battle. The driver is a member with its
// own initialiser, so it already runs when the constructor's body uses it. The equipment has to be
// given before the start button is tapped.
class BattleBars : public testing::Test
{
protected:
    BattleBars()
    {
        const Given given(driver);
        given.Hero(4, 3, 3);
        given.Hero(9, 5, 1);
        given.Hero(2, 4, 2);
        given.Skill(1, 5);
        given.Skill(11, 5);
        given.SkillSlot(0, 1);
        given.SkillSlot(1, 11);
        Store().SaveFoodAmount(20);
        driver.Until("StartBtn", 30);
        driver.Tap("StartBtn");
        // Waits for the last hero and the last skill, since IsReady and Glows rely on the button
        // being there.
        driver.Until([this] { return Button("Hero3") && Button("Skill2"); }, 3, "the buttons are not there");
    }

    static CurrencyManager& Store() { return CurrencyManager::Instance(); }

    // Null if the slot is missing or has no button below it. IsReady and Glows use the result
    // unchecked, so they may be asked only about slots that are on the screen.
    const engine::Button* Button(std::string_view slot) const
    {
        const engine::SceneObject* object = driver.Find(slot);
        return object ? object->GetBelow<engine::Button>() : nullptr;
    }
    bool IsReady(std::string_view slot) const { return Button(slot)->IsInteractable(); }
    bool Glows(std::string_view slot) const { return Button(slot)->Object().GetBelow<Effect>(); }

    // Adds the difference to what is there, which may be negative, and then lets two frames pass
    // for the buttons to follow.
    void SetFood(int food)
    {
        BattleState::AddFood(food - BattleState::meatCount);
        driver.Frames(2);
    }

    Driver driver{{.open = {Skill, SkillSlot2, BattleHero, HeroSlot2}}};
};

TEST_F(BattleBars, HeroesWaitForTheirTimeAndTheirFood)
{
    // The building's food, and one more for each ten or five upgrades.
    const int food = Store().GetPlayerBuildingDR()->Food;
    driver.Expect("Hero1/Price/Cost", "0");
    driver.Expect("Hero2/Price/Cost", std::to_string(5 + food + 2));
    driver.Expect("Hero3/Price/Cost", std::to_string(10 + food + 4));

    SetFood(100);
    EXPECT_FALSE(IsReady("Hero1")) << "not before his time";
    // Food was plentiful all along, so only the time can have held the heroes back. Afterwards the
    // food is taken away, and just Hero1, who costs nothing, stays ready.
    driver.Wait(3.1);
    EXPECT_TRUE(IsReady("Hero1") && IsReady("Hero2") && IsReady("Hero3"));
    EXPECT_TRUE(Glows("Hero2"));
    SetFood(0);
    EXPECT_TRUE(IsReady("Hero1"));
    EXPECT_FALSE(IsReady("Hero2") || Glows("Hero2"));

    // Food that comes and goes within a frame leaves no glow behind.
    BattleState::AddFood(100);
    // Both changes come before a frame runs. A glow that starts with the first must still be ended
    // by the second.
    BattleState::AddFood(-100);
    driver.Frames(3);
    EXPECT_FALSE(IsReady("Hero2") || Glows("Hero2"));

    SetFood(50);
    driver.Tap("Hero2");
    // The price is 5 + food + 2, as shown above; the 1 allows for food that grows while the button
    // is tapped.
    EXPECT_LE(BattleState::meatCount, 50 - 5 - food - 2 + 1);
    EXPECT_FALSE(IsReady("Hero2") || Glows("Hero2") || driver.Find("Hero2/Price"));
    SetFood(100);
    EXPECT_FALSE(IsReady("Hero2")) << "once in a battle";

    GFPlayer* bront = nullptr;
    for (const auto& entity : GameEntry::Entity->GetAllLoadedEntities())
        if (auto* unit = dynamic_cast<GFPlayer*>(entity.Get()); unit && unit->GetHeroId() == 2)
            bront = unit;
    // Stops the test here if the hero was not found, because the lines below use the pointer.
    ASSERT_TRUE(bront);
    EXPECT_EQ(bront->GetPlayerData()->Star, 4) << "the star that his copies have earned";

    EXPECT_TRUE(driver.Find("Fighting"));
    DamageData deadly;
    deadly.BaseDamage = 1e12;
    bront->Object().Get<PlayerHealth>()->TakeDamage(deadly);
    // Looked up without a frame in between, so the picture has to change while the damage is
    // taken.
    EXPECT_TRUE(driver.Find("Fallen") && !driver.Find("Fighting"));
}

TEST_F(BattleBars, ASkillIsCastOnce)
{
    EXPECT_TRUE(IsReady("Skill1"));
    EXPECT_FALSE(IsReady("Skill2")) << "nobody is there to be charmed";
    // This skill needs somebody on the field, so the test waits for the battle's own enemies. The
    // first skill is ready from the beginning.
    driver.Until([this] { return IsReady("Skill2"); }, 30, "nobody can be charmed");
    EXPECT_GT(std::stoi(driver.TextOf("Count")), 0);

    driver.Tap("Skill1");
    driver.Tap("Skill2");
    driver.Wait(0.5);
    EXPECT_FALSE(IsReady("Skill1") || IsReady("Skill2") || driver.Find("Count"));
}

TEST_F(BattleBars, ASkillGlowsWhileACrowdIsOnTheField)
{
    EXPECT_FALSE(Glows("Skill1"));
    const DREnemy* clubman = Store().GetEnemy(20101);
    // Ten enemies at one spot make the crowd. The check before them shows that being ready is not
    // enough for a glow.
    for (int i = 0; i < 10; ++i) {
        const auto enemy = std::make_shared<GFEnemyData>(Entity::GenerateSerialId(), clubman->Id, clubman, 1, 1e6);
        enemy->Position = {20, 0};
        EntityExtension::ShowGFEnemy(enemy);
    }
    driver.Wait(0.5);
    EXPECT_TRUE(Glows("Skill1"));
    driver.Tap("Skill1");
    driver.Wait(0.5);
    EXPECT_FALSE(Glows("Skill1"));
}

} // namespace
} // namespace Corvane
