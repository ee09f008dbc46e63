// What strikes enemies from afar: when, how wide and how often.

#include "battle/GameManager.h"
#include "battle/combat/Victim.h"
#include "battle/skills/BattleMine.h"
#include "battle/skills/NewSkillsBattleSkill.h"
#include "battle/skills/SkillField.h"
#include "battle/units/GFPlayer.h"
#include "core/GameEntry.h"

namespace Corvane
{
namespace
{

using engine::Vec2;

// Fixture that replaces enemies by victims who record each blow they get, so tests can count hits
// and read their damage.
class Strikes : public SkillField
{
protected:
    // Somebody who stands so far from the middle of the field.
    static Victim& Place(float x)
    {
        return Victim::Place(NewSkillsBattleSkill::GetBattlefieldCenter().XY() + Vec2(x, 0));
    }

    // Picks the mines out of everything loaded, in the order in which the entities are listed,
    // which need not be the order of their places.
    static std::vector<BattleMine*> Mines()
    {
        std::vector<BattleMine*> mines;
        for (const auto& entity : GameEntry::Entity->GetAllLoadedEntities())
            if (auto* mine = dynamic_cast<BattleMine*>(entity.Get()))
                mines.push_back(mine);
        return mines;
    }

    // Expected damage is this attack times the strength of the cast.
    const double m_Attack = SkillCast::GetSkillAttack();
};

// --- missile --------------------------------------------------------------------------------------------------------

TEST_F(Strikes, AMissileHitsAsWideAsItsMark)
{
    // The edge of the blast must lie between 5.9 and 7 for the button. The card's missile still
    // reaches the victim at 4 but no longer the one at 5.9.
    const Victim &near = Place(-4), &between = Place(5.9f), &far = Place(7);
    const float strength = CastByButton(SkillType::Missile);
    // Nothing at 3.9 s, a hit by 4.1 s: the missile takes about 4 s to fall.
    driver.Wait(3.9);
    EXPECT_TRUE(near.hits.empty());
    driver.Wait(0.2);
    ASSERT_EQ(near.hits.size(), 1u);
    EXPECT_FLOAT_EQ(near.hits[0].BaseDamage, m_Attack * strength);
    EXPECT_EQ(between.hits.size(), 1u);
    EXPECT_TRUE(far.hits.empty());

    CastByCard(SkillType::Missile, 2);
    driver.Wait(4.1);
    EXPECT_EQ(near.hits.size(), 2u);
    EXPECT_EQ(between.hits.size(), 1u) << "that of a card is smaller";
}

TEST_F(Strikes, OnlyTheLastMissileFallsAndNoneAfterTheBattle)
{
    const Victim& victim = Place(0);
    CastByButton(SkillType::Missile);
    // The second cast comes while the first missile is under way and replaces it. At 6.1 s both
    // would have landed, yet there is one hit.
    driver.Wait(2);
    CastByButton(SkillType::Missile);
    driver.Wait(4.1);
    EXPECT_EQ(victim.hits.size(), 1u);

    CastByButton(SkillType::Missile);
    driver.Wait(2);
    // Won 2 s after the cast, so the missile's moment passes during the next wait and must bring
    // no second hit.
    GameManager::Instance()->CurBattleType = BattleType::BattleWin;
    driver.Wait(2.1);
    EXPECT_EQ(victim.hits.size(), 1u);
}

// --- mines ----------------------------------------------------------------------------------------------------------

TEST_F(Strikes, MinesRainInARow)
{
    const struct
    {
        BattleBuffQuality quality;
        size_t count;
    } cards[] = {{BattleBuffQuality::Green, 1},
                 {BattleBuffQuality::Blue, 2},
                 {BattleBuffQuality::Purple, 3},
                 {BattleBuffQuality::Gold, 5}};
    for (const auto& card : cards) {
        // The quality decides how many mines a card lays, not its strength, which is 1 throughout.
        // The reset clears the field, so each count starts from none.
        CastByCard(SkillType::Mine, 1, card.quality);
        driver.Wait(0.5);
        EXPECT_EQ(Mines().size(), card.count);
        NewSkillsBattleSkill::ResetBattle();
        EXPECT_TRUE(Mines().empty());
    }

    CastByButton(SkillType::Mine);
    driver.Wait(0.5);
    std::vector<float> places;
    for (const BattleMine* mine : Mines())
        places.push_back(mine->Object().Position().x - NewSkillsBattleSkill::GetBattlefieldCenter().x);
    // Sorted so that they can be matched with the row from left to right: -8, -4, 0, 4 and 8 from
    // the middle, each with up to 0.36 of scatter.
    std::ranges::sort(places);
    ASSERT_EQ(places.size(), 5u);
    for (int i = 0; i < 5; ++i)
        EXPECT_NEAR(places[i], (i - 2) * 4, 0.36f);
}

TEST_F(Strikes, AMineWaitsForTheLiving)
{
    // Stands close to where the mine comes down. After 3 s it is still there, so the dead do not
    // set it off, and its blast leaves them alone as well.
    Victim& dead = Place(0.1f);
    dead.isDead = true;
    CastByCard(SkillType::Mine, 2, BattleBuffQuality::Green);
    driver.Wait(3);
    ASSERT_EQ(Mines().size(), 1u);

    // 2.5 away is too far to set the mine off but near enough for its blast, so the reach that
    // wakes it is smaller than the one that hurts.
    const Victim& neighbour = Victim::Place(Mines()[0]->Object().Position().XY() + Vec2(2.5f, 0));
    driver.Wait(1);
    EXPECT_TRUE(neighbour.hits.empty());
    const Victim& victim = Victim::Place(Mines()[0]->Object().Position().XY());
    // The mine goes off a moment after somebody steps on it: not yet at 0.25 s, but by 0.35 s.
    driver.Wait(0.25);
    EXPECT_TRUE(victim.hits.empty());
    driver.Wait(0.1);
    ASSERT_EQ(victim.hits.size(), 1u);
    EXPECT_FLOAT_EQ(victim.hits[0].BaseDamage, m_Attack * 2);
    EXPECT_EQ(neighbour.hits.size(), 1u);
    EXPECT_TRUE(dead.hits.empty());
    driver.Wait(1.5);
    EXPECT_TRUE(Mines().empty());
    // The same single hit after another 1.5 s: a mine strikes once and is gone.
    EXPECT_EQ(victim.hits.size(), 1u);
}

// --- shockwave ------------------------------------------------------------------------------------------------------

TEST_F(Strikes, SoldiersOfTheCastSendOutThreeShockwaves)
{
    const std::vector<Player*> soldiers =
        SendSoldiers({{.at = {5, 0}, .attack = 10}, {.at = {5, 4}, .attack = 30}, {.at = {5, -4}, .heroId = 1}});
    const auto watch = [&](int i) -> Victim& {
        // Switched off, he keeps his place, and the victim set 1 beside him stays within his
        // waves. The rows are 4 apart, so each victim should feel only his own soldier.
        soldiers[i]->SetEnabled(false); // he stands still
        return Victim::Place(soldiers[i]->Object().Position().XY() + Vec2(1, 0));
    };
    const Victim &first = watch(0), &second = watch(1), &besideHero = watch(2);

    // The strength is a percentage of each soldier's own attack: 10 gives 15 and 30 gives 45. The
    // first wave goes out within the call itself, the other two later; the hero sends none.
    CastByCard(SkillType::Shockwave, 150);
    EXPECT_EQ(first.hits.size(), 1u);
    driver.Wait(0.5);
    const Vec2 place = soldiers[1]->Object().Position().XY();
    // Leaves between two waves, and the newcomer takes over the same object on the same spot. A
    // wave tied to the object alone would go out from the newcomer, although he was not there at
    // the cast.
    GameEntry::Entity->HideEntity(*soldiers[1]->gfPlayer);
    driver.Frames(2);
    const Player& newcomer = SendSoldier({.at = place});
    ASSERT_EQ(&newcomer, soldiers[1]) << "he should come from the pool";
    driver.Wait(3);
    ASSERT_EQ(first.hits.size(), 3u);
    EXPECT_FLOAT_EQ(first.hits[2].BaseDamage, 15);
    EXPECT_EQ(second.hits[0].BaseDamage, 45);
    // The waves are told apart by the attacker's name, and none with this name may reach the
    // second victim.
    EXPECT_EQ(std::ranges::count(second.hits, "BuffShockwave_2", &DamageData::AttackerName), 0);
    EXPECT_TRUE(besideHero.hits.empty());
}

} // namespace
} // namespace Corvane
