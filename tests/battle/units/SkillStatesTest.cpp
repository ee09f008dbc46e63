// Stone, clones, and what heroes show of their own skills.

#include "battle/entities/EntityExtension.h"
#include "battle/units/Battle.h"
#include "battle/units/GFPlayer.h"
#include "battle/units/PlayerAnimation.h"
#include "battle/units/PlayerHealth.h"
#include "core/GameEntry.h"

namespace Corvane
{
namespace
{

using SkillStates = Battle;

// He is petrified twice on purpose: two children, the hidden renderer and one stone figure, show
// that the second call added no second figure.
TEST_F(SkillStates, AStoneFigureStandsInForHisOwn)
{
    Player& soldier = Send(Row(Clubman), {5, 0}, 10, 100);
    soldier.playerHealth->TakeDamage({.BaseDamage = 50});
    // Fetched before he turns to stone, so that both checks of its activity ask the same object.
    const engine::SceneObject& own = *soldier.Object().Find("Renderer");
    soldier.EnterPetrifyBuffState();
    soldier.EnterPetrifyBuffState();
    driver.Wait(1.2);
    const engine::SceneObject* stone = soldier.Object().Find("PetrifyVisual");
    ASSERT_TRUE(stone);
    EXPECT_FALSE(own.IsActive());
    EXPECT_TRUE(soldier.HasPetrifyState());
    EXPECT_EQ(soldier.Object().ChildCount(), 2u);

    soldier.ExitPetrifyState(false);
    driver.Wait(0.2);
    EXPECT_FALSE(soldier.Object().Find("PetrifyVisual"));
    EXPECT_TRUE(own.IsActive());
    EXPECT_FALSE(soldier.HasPetrifyState());
    // Read only after the state has ended, so that nothing but his own walking counts; within the
    // next second he must gain more than half a unit.
    const float before = soldier.Object().Position().x;
    driver.Wait(1);
    EXPECT_GT(soldier.Object().Position().x, before + 0.5f) << "he walks on";
}

// He is hidden while still a stone, so whatever the state changed on him has to be undone by the
// time he is sent again.
TEST_F(SkillStates, WhoDiesAsAStoneComesBackAlive)
{
    Player& soldier = Send(Row(Clubman), {5, 0});
    soldier.EnterPetrifyState(90114);
    EXPECT_TRUE(soldier.playerAnimation->IsAnimationStopped());
    GameEntry::Entity->HideEntity(*soldier.gfPlayer);
    const Player& next = Send(Row(Clubman), {5, 0});
    // Compares addresses. If another object had come, the checks below would say nothing about a
    // reused one.
    ASSERT_EQ(&next, &soldier) << "he should come from the pool";
    EXPECT_FALSE(next.playerAnimation->IsAnimationStopped());
    EXPECT_EQ(next.Object().Find("Renderer")->Get<engine::Skeleton>()->GetShade().greyPhase, 0);
}

TEST_F(SkillStates, ACloneLeavesInTimeAlsoWithoutHisHero)
{
    Player& hero = Send(Row(Hero), {5, 0}, 50, 300);
    // The clone gets half of what the hero was sent with, 25 of 50 attack and 150 of 300 health,
    // and stays for three seconds.
    hero.HeroSkill_Clone(0.5f, 3);
    driver.Frames(2);
    ASSERT_EQ(GameEntry::Entity->EntityCount("GFPlayer"), 2);
    const GFPlayer* found = nullptr;
    // The skill hands back no clone, so it is searched for: the one loaded GFPlayer that is not
    // the hero's own.
    for (const auto& entity : GameEntry::Entity->GetAllLoadedEntities())
        if (auto* unit = dynamic_cast<GFPlayer*>(entity.Get()); unit && unit != hero.gfPlayer.Get())
            found = unit;
    ASSERT_TRUE(found);
    const GFPlayer& clone = *found;
    EXPECT_EQ(clone.atk, 25);
    EXPECT_EQ(clone.maxHealth, 150);
    EXPECT_EQ(clone.Object().LocalScale().y, 0.75f);
    GameEntry::Entity->HideEntity(*hero.gfPlayer);
    // Two frames and 2.5 seconds fall short of the clone's three, so he is still the one unit
    // left; another 0.7 seconds take him past them.
    driver.Wait(2.5);
    EXPECT_EQ(GameEntry::Entity->EntityCount("GFPlayer"), 1);
    driver.Wait(0.7);
    EXPECT_EQ(GameEntry::Entity->EntityCount("GFPlayer"), 0);
}

TEST_F(SkillStates, GodModeShinesUntilItEnds)
{
    Player& hero = Send(Row(Hero), {5, 0});
    hero.HeroSkill_GodModeSkill(10, 0);
    EXPECT_EQ(hero.Object().ChildCount(), 1u);
    // The shine is not there at once but must be by now, and it goes with the call that ends the
    // skill, without any more waiting.
    driver.Wait(1.1);
    EXPECT_EQ(hero.Object().ChildCount(), 2u);
    hero.DecGodModeSkill();
    EXPECT_EQ(hero.Object().ChildCount(), 1u);
    // One call more than there were skills. Nothing is compared afterwards; it only has to get
    // through.
    hero.DecGodModeSkill();
}

} // namespace
} // namespace Corvane
