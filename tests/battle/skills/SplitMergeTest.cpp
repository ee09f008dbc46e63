// Two in place of one, and one in place of all.

#include "battle/bases/BaseManager.h"
#include "battle/skills/NewSkillsBattleSkill.h"
#include "battle/skills/SkillField.h"
#include "battle/units/GFPlayer.h"
#include "core/GameEntry.h"
#include "engine/anim/Skeleton.h"

namespace Corvane
{
namespace
{

using Split = SkillField;
using Merge = SkillField;

// Looks for the Skeleton on the child called Renderer; a soldier without either cannot be asked.
engine::Color GlowOf(const Player& soldier)
{
    return soldier.Object().Find("Renderer")->Get<engine::Skeleton>()->GetGlow();
}

TEST_F(Split, TwoSmallerOnesShareWhatHeHas)
{
    Player& soldier = SendSoldier({.attack = 100, .health = 200});
    // Leaves 200 - 120 = 80. The clones' maximum is measured against 80 below, so what counts is
    // the health he has left, not what he began with.
    soldier.playerHealth->TakeDamage({.BaseDamage = 120});
    // Kept by value before the cast, because the clones are measured against it once he himself is
    // gone.
    const engine::Vec2 place = soldier.Object().Position().XY();
    const double ratio = CastByButton(SkillType::Split);
    // Waiting for the count instead of a fixed time catches the clones just as they appear. They
    // walk at once, so a later look would miss the tolerance of 0.05 around the offsets.
    driver.Until([] { return Soldiers().size() == 2; }, 0.6, "nobody has split");

    const std::vector<Player*> clones = Soldiers();
    // In the order of appearance, which is how Soldiers() lists them: the first to the left and
    // above, the second opposite.
    const engine::Vec2 offsets[] = {{-0.65f, 0.4f}, {0.65f, -0.4f}};
    for (size_t i = 0; i < 2; ++i) {
        const Player& clone = *clones[i];
        EXPECT_NEAR(clone.playerHealth->atk, 100 * ratio, 1e-4);
        EXPECT_NEAR(clone.playerHealth->maxHealth, 80 * ratio, 1e-4);
        EXPECT_LT((clone.Object().Position().XY() - place - offsets[i]).Length(), 0.05f);
        EXPECT_EQ(clone.Object().LocalScale().y, 0.75f) << "from his first frame on";
        EXPECT_EQ(GlowOf(clone), engine::Skeleton::NoGlow);
    }
    driver.Wait(0.5);
    // He began at place.x - 0.65, so he must have come at least 0.15 forward in half a second.
    EXPECT_GT(clones[0]->Object().Position().x, place.x - 0.5f) << "they walk at once";

    // The expected list holds pointers, in order: both clones and then a soldier with attack 0,
    // who is the decoy.
    std::vector<Player*> whole = clones;
    whole.push_back(&SendSoldier({.attack = 0}));
    CastByButton(SkillType::Split);
    driver.Wait(1);
    EXPECT_EQ(Soldiers(), whole) << "neither clones nor decoys split";
}

TEST_F(Split, ACardMakesTwoOfFullSize)
{
    SendSoldier({});
    CastByCard(SkillType::Split, 0.9f);
    driver.Wait(0.6);
    ASSERT_EQ(Soldiers().size(), 2u);
    for (const Player* clone : Soldiers()) {
        EXPECT_EQ(clone->Object().LocalScale().y, 1);
        EXPECT_NE(GlowOf(*clone), engine::Skeleton::NoGlow);
    }
    // Soldiers() returns a list of its own, so hiding them one by one does not disturb the loop.
    // The next soldier may get one of their objects and must not find its glow.
    for (Player* clone : Soldiers())
        GameEntry::Entity->HideEntity(*clone->gfPlayer);
    EXPECT_EQ(GlowOf(SendSoldier({})), engine::Skeleton::NoGlow) << "whoever comes after them does not shine";
}

TEST_F(Split, TheFallenLeaveNoClones)
{
    Player& soldier = SendSoldier({});
    CastByButton(SkillType::Split);
    // Far more than his 100 health, and dealt while the split is still under way.
    soldier.playerHealth->TakeDamage({.BaseDamage = 1e9});
    // Sending takes longer than the split would. The same address proves that the newcomer lives
    // in the fallen one's object, where a split that remembered only the object would strike him.
    const Player& next = SendSoldier({}); // in his object
    ASSERT_EQ(&next, &soldier);
    EXPECT_EQ(Soldiers().size(), 1u);
}

// The strength, the look and the unit of a card hold during the cast only.
TEST_F(Merge, OneHasTheStrengthOfAll)
{
    for (const bool byCard : {false, true}) {
        // He has the default attack 10 and health 100. The sums below are 60 and 600, not 70 and
        // 700, so a hero lends nothing and is not used up.
        const Player& hero = SendSoldier({.at = {9, 2}, .heroId = 1});
        const std::vector<Player*> soldiers = SendSoldiers({{.at = {6, 0}, .attack = 10, .health = 100},
                                                            {.at = {7, 1}, .attack = 20, .health = 200},
                                                            {.at = {8, -1}, .attack = 30, .health = 300}});
        double ratio = 2;
        if (byCard)
            CastByCard(SkillType::Merge, 2);
        else
            ratio = CastByButton(SkillType::Merge);
        // His 30 and 300 still count below, so the strengths are added up at the cast and not when
        // the merged soldier appears.
        soldiers[2]->playerHealth->TakeDamage({.BaseDamage = 1e9}); // he has lent it already
        driver.Frames(2);
        const Player& superSoldier = *Soldiers().back();
        EXPECT_EQ(superSoldier.gfPlayer->GetPlayerData()->ID, byCard ? 100096 : 100098);
        EXPECT_NEAR(superSoldier.playerHealth->atk, 60 * ratio, 1e-4);
        EXPECT_NEAR(superSoldier.playerHealth->currentHealth, 600 * ratio, 1e-4);
        const float home = BaseManager::Instance()->PlayerBase->Object().Position().x;
        EXPECT_NEAR(superSoldier.Object().Position().x, home + 2.8f, 0.05);

        driver.Wait(0.2);
        EXPECT_EQ(Soldiers(), std::vector{const_cast<Player*>(&superSoldier)});
        EXPECT_TRUE(hero.Object().IsActive());
        // Both must be gone before the second pass, which takes the last of the list for the
        // merged soldier and compares the whole list.
        GameEntry::Entity->HideEntity(*superSoldier.gfPlayer);
        GameEntry::Entity->HideEntity(*hero.gfPlayer);
        driver.Wait(1);
    }
}

TEST(MergeBall, FliesInAnArc)
{
    const engine::Vec3 from{10, 1, -5}, to{2, -1, -11};
    const auto at = [&](float progress) {
        return NewSkillsBattleSkill::EvaluateMergeBallArcPosition(from, to, progress);
    };
    EXPECT_EQ(at(0), from);
    EXPECT_EQ(at(1), to);
    // At half the progress three quarters of the way are done, so x is 10 - 6 = 4 and the straight
    // line is at 1 - 1.5 = -0.5.
    const float straight = 1 + 0.75f * -2; // it leaves quickly and lands slowly
    EXPECT_NEAR(at(0.5f).x, 10 - 0.75f * 8, 1e-4);
    // The height of the arc grows with the distance in x and y: 8 and 2 give the root of 68, about
    // 8.25, and 0.42 of it lifts the ball by about 3.46. The 6 between the z values do not count.
    EXPECT_NEAR(at(0.5f).y, straight + 0.42f * std::sqrt(68.0f), 1e-4);
}

} // namespace
} // namespace Corvane
