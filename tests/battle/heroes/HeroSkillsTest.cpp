// What a hero's own skills do to him, to his victim, and to whoever stands around.

#include "battle/enemies/Field.h"
#include "battle/entities/EntityExtension.h"
#include "battle/heroes/HeroSkillFactory.h"
#include "battle/units/EnemyHealth.h"
#include "battle/units/GFPlayer.h"
#include "battle/units/Player.h"
#include "core/GameEntry.h"
#include "datatables/BattleTables.h"
#include "datatables/ProgressionTables.h"

namespace Corvane
{
namespace
{

class HeroSkills : public Field
{
protected:
    // Builds the hero from the table row at 100000 plus heroId, so hero 6 comes from row 100006,
    // with an attack of 100 and a health of 1000 before any skill. It waits up to a second for the
    // entity to exist, then one frame more, and only then looks up the Player on it.
    Player& SendHero(int heroId, int star)
    {
        const auto& row = *GameEntry::DataTable->GetDataRow<DRPlayer>(100000 + heroId);
        const int id = Entity::GenerateSerialId();
        auto data = std::make_shared<GFPlayerData>(id, row.AssetName, row, 100, 1000, 0);
        data->Position = {3, 0};
        data->HeroId = heroId;
        data->Star = star;
        EntityExtension::ShowGFPlayer(std::move(data));
        driver.Until([id] { return GameEntry::Entity->HasEntity(id); }, 1, "the hero did not appear");
        driver.Frames(1);
        return *Entity::GetGameEntity(id)->Object().Get<Player>();
    }

    // A skill that always happens.
    static std::unique_ptr<IHeroSkill> Sure(DRHeroSkill row)
    {
        // Param1 becomes 1 so that chance has no say in the outcome. The shield keeps its own,
        // because there Param1 is the time between two shields.
        row.Param1 = row.SkillType == "MagicShield" ? row.Param1 : 1;
        return HeroSkillFactory::CreateSkill(row);
    }

    // Three who stand together, out of the hero's reach, and one apart from them.
    std::vector<Enemy*> Crowd()
    {
        // The two neighbours stand about 1.12 from the first, the fourth about 6.7, so a blow
        // around the first can take three and still miss one. The health of 1e4 lets everybody
        // outlive each case.
        return SendEnemies({{.at = {14, 0}, .health = 1e4},
                            {.at = {15, 0.5f}, .health = 1e4},
                            {.at = {15, -0.5f}, .health = 1e4},
                            {.at = {20, 3}, .health = 1e4}});
    }

    // What each of them has lost.
    static std::vector<double> Lost(const std::vector<Enemy*>& enemies)
    {
        std::vector<double> lost;
        // Rounded to whole points, so that the lists can be compared exactly in spite of small
        // floating-point remainders.
        for (const Enemy* enemy : enemies)
            lost.push_back(std::round(enemy->enemyHealth->maxHealth - enemy->enemyHealth->currentHealth));
        return lost;
    }

    // Goes into OnAttack as the blow to be changed, and a skill may write to it. Each test has its
    // own fixture and therefore begins at 100 again.
    double damage = 100;
};

using Losses = std::vector<double>;

TEST_F(HeroSkills, ComeWithTheStars)
{
    EXPECT_EQ(HeroSkillFactory::CreateSkills(6, 2).size(), 0u);
    EXPECT_EQ(HeroSkillFactory::CreateSkills(6, 4).size(), 2u);
    EXPECT_EQ(HeroSkillFactory::CreateSkills(0, 5).size(), 0u) << "clones have none";
    // Walks the whole table, so a row whose SkillType the factory cannot make fails here and is
    // named in the message.
    for (const DRHeroSkill& row : GameEntry::DataTable->GetDataTable<DRHeroSkill>()->Rows())
        EXPECT_TRUE(HeroSkillFactory::CreateSkill(row)) << row.SkillType;
    // The type is matched with its case: "Stun" makes a skill further down, "stun" gives null.
    EXPECT_FALSE(HeroSkillFactory::CreateSkill({.SkillType = "stun"}));
}

TEST_F(HeroSkills, ABoostIsFelt)
{
    // The same hero with one star less is the measure, so the test holds whatever the table says
    // about his other values.
    const Player& plain = SendHero(6, 3);
    const double attack = plain.playerHealth->atk, health = plain.playerHealth->maxHealth;
    const Player& boosted = SendHero(6, 4); // StatBoost 0.2
    EXPECT_NEAR(boosted.playerHealth->atk, attack * 1.2, 1e-3);
    EXPECT_NEAR(boosted.playerHealth->maxHealth, health * 1.2, 1e-3);
    // The boost has to lift the current health along with the maximum, or he would enter the field
    // already wounded.
    EXPECT_EQ(boosted.playerHealth->currentHealth, boosted.playerHealth->maxHealth);
}

TEST_F(HeroSkills, GodModeLeavesNobodyWeakerThanHeWas)
{
    const Player& plain = SendHero(5, 4);
    const double attack = plain.playerHealth->atk, health = plain.playerHealth->maxHealth;
    const Player& god = SendHero(5, 5); // half as much again for 8 s
    EXPECT_NEAR(god.playerHealth->atk, attack * 1.5, 1e-3);
    EXPECT_NEAR(god.playerHealth->maxHealth, health * 1.5, 1e-3);
    // Just past the 8 s. Attack, maximum and current health must all be back at the plain hero's
    // values; current health left at one and a half times would exceed the maximum.
    driver.Wait(8.1);
    EXPECT_NEAR(god.playerHealth->atk, attack, 1e-3);
    EXPECT_NEAR(god.playerHealth->maxHealth, health, 1e-3);
    EXPECT_NEAR(god.playerHealth->currentHealth, health, 1e-3);
}

TEST_F(HeroSkills, ChangeHisOwnBlows)
{
    Player& hero = SendHero(1, 0);
    EnemyHealth& victim = *Send({.at = {14, 0}}).enemyHealth;
    const auto twice = Sure({.SkillType = "DoubleDamage"});
    // Each call doubles what the one before left in damage: 100, 200, 400.
    twice->OnAttack(hero, victim, damage);
    twice->OnAttack(hero, victim, damage);
    EXPECT_EQ(damage, 400);

    const auto berserk = Sure({.SkillType = "Berserk", .Param2 = 5});
    // Rage doubles the hero's attack from 100 to 200 and leaves the blow that set it off at 400.
    // The second call must not double the attack again to 400.
    berserk->OnAttack(hero, victim, damage);
    berserk->OnAttack(hero, victim, damage); // he rages already
    EXPECT_EQ(damage, 400) << "from the next blow on";
    EXPECT_EQ(hero.playerHealth->atk, 200);
    // Time is handed to the skill directly, without running frames: 4.9 s is still within the 5 s
    // of Param2, and 0.2 s more makes 5.1 and ends the rage.
    berserk->OnUpdate(hero, 4.9f);
    EXPECT_EQ(hero.playerHealth->atk, 200);
    berserk->OnUpdate(hero, 0.2f);
    EXPECT_EQ(hero.playerHealth->atk, 100);
    // The attack is kept in two places, on PlayerHealth and on GFPlayer, and both must come back
    // to 100.
    EXPECT_EQ(hero.gfPlayer->atk, 100);
}

TEST_F(HeroSkills, AShieldComesAtOnceAndAgain)
{
    Player& hero = SendHero(1, 0);
    const auto shield = Sure({.SkillType = "MagicShield", .Param1 = 10});
    // Strikes for 10 and returns the health that was really lost, which is 0 when the shield took
    // the blow.
    const auto blow = [&] {
        const double before = hero.playerHealth->currentHealth;
        hero.playerHealth->TakeDamage({.BaseDamage = 10});
        return before - hero.playerHealth->currentHealth;
    };
    // The very first update gives a shield without waiting for the 10 s. The next 9.9 s add none,
    // so one blow is swallowed and the second costs 10; 0.2 s later the interval is over and a new
    // shield is up.
    shield->OnUpdate(hero, 0.02f);
    shield->OnUpdate(hero, 9.9f);
    EXPECT_EQ(blow(), 0);
    EXPECT_EQ(blow(), 10);
    shield->OnUpdate(hero, 0.2f);
    EXPECT_EQ(blow(), 0);
}

TEST_F(HeroSkills, ACloneFightsBesideHimForAWhile)
{
    Player& hero = SendHero(2, 0);
    EnemyHealth& victim = *Send({.at = {14, 0}}).enemyHealth;
    // Param2 is the clone's share of attack and health, 0.5 of 100 and of 1000, and Param3 his 3 s
    // of life. The skill object itself is gone at the end of this statement, so the clone may not
    // depend on it.
    Sure({.SkillType = "Clone", .Param2 = 0.5f, .Param3 = 3})->OnAttack(hero, victim, damage);
    driver.Frames(3);
    const GFPlayer* clone = nullptr;
    for (const auto& entity : GameEntry::Entity->GetAllLoadedEntities())
        if (const auto* unit = dynamic_cast<GFPlayer*>(entity.Get()); unit && unit != hero.gfPlayer.Get())
            clone = unit;
    ASSERT_TRUE(clone);
    EXPECT_EQ(clone->Object().Get<PlayerHealth>()->atk, 50);
    EXPECT_EQ(clone->Object().Get<PlayerHealth>()->maxHealth, 500);
    EXPECT_EQ(clone->Object().LocalScale().y, 0.75f);
    // Hero id 0 has no skills at any star tested, which keeps a clone from making clones of his
    // own.
    EXPECT_EQ(clone->GetHeroId(), 0);
    driver.Wait(3.1);
    EXPECT_FALSE(clone->IsAvailable());
}

TEST_F(HeroSkills, StrikeWhomTheyShould)
{
    Player& hero = SendHero(1, 0);
    const struct
    {
        // The losses are shares of 100, which is both the blow and the hero's attack: 1.5 gives
        // 150, 0.5 gives 50, 0.8 gives 80. The lightning goes to the neighbours and spares the one
        // who was struck.
        DRHeroSkill row;
        Losses lost;
    } cases[] = {
        {{.SkillType = "ElectricOrb", .AtkDelay = 0.1f, .Param2 = 1.5f}, {150, 0, 0, 0}},
        {{.SkillType = "KnockbackArea", .EffectBase = 1, .AtkDelay = 0.1f, .Param2 = 2, .Param3 = 0.5f},
         {50, 50, 50, 0}},
        {{.SkillType = "LightningStrike", .EffectBase = 1, .AtkDelay = 0.1f, .Param2 = 2, .Param3 = 0.8f},
         {0, 80, 80, 0}},
        {{.SkillType = "BleedArea", .EffectTraget = 1, .KeepTime = 1, .Param2 = 2, .Param4 = 1}, {100, 100, 100, 0}},
    };
    for (const auto& [row, lost] : cases) {
        const std::vector<Enemy*> crowd = Crowd();
        const float before = crowd[0]->Object().Position().x;
        const auto skill = Sure(row);
        skill->OnAttack(hero, *crowd[0]->enemyHealth, damage);
        driver.Wait(0.15);
        // A wound bleeds in portions: 20 of the 100 are gone after 0.15 s, and the rest must have
        // followed when the full second is over.
        if (row.SkillType == "BleedArea") {
            EXPECT_EQ(Lost(crowd), (Losses{20, 20, 20, 0})) << "one wound after the other";
        }
        driver.Wait(0.85);
        EXPECT_EQ(Lost(crowd), lost) << row.SkillType;
        // Enemies walk towards smaller x, so a gain of more than 1 can only come from a push, and
        // only KnockbackArea may give one.
        EXPECT_EQ(crowd[0]->Object().Position().x > before + 1, row.SkillType == "KnockbackArea") << row.SkillType;
        // The crowd has to leave before the next case, whose own crowd stands on the same spots
        // and would otherwise share its blows with this one.
        for (const Enemy* enemy : crowd)
            GameEntry::Entity->HideEntity(*enemy->Object().Get<framework::EntityLogic>());
        driver.Frames(2);
    }
}

TEST_F(HeroSkills, TheStunnedStandStill)
{
    Player& hero = SendHero(1, 0);
    Enemy& enemy = Send({.at = {14, 0}});
    Sure({.SkillType = "Stun", .Param2 = 2})->OnAttack(hero, *enemy.enemyHealth, damage);
    const float place = enemy.Object().Position().x;
    // 1.9 s lies inside the stun of 2 s. After one second more he has been free for about 0.9 s
    // and must have walked at least 0.3 towards the soldiers' side.
    driver.Wait(1.9);
    EXPECT_TRUE(enemy.IsFreeze());
    EXPECT_NEAR(enemy.Object().Position().x, place, 0.05f);
    driver.Wait(1);
    EXPECT_LT(enemy.Object().Position().x, place - 0.3f);
}

} // namespace
} // namespace Corvane
