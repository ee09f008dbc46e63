// Who rises again, where, and how often.

#include "battle/skills/NecromancyBattleSkill.h"
#include "battle/skills/SkillField.h"
#include "battle/units/EnemyHealth.h"
#include "battle/units/GFPlayer.h"
#include "battle/units/PlayerHealth.h"
#include "state/CurrencyManager.h"

namespace Corvane
{
namespace
{

using Necromancy = SkillField;

TEST_F(Necromancy, RaisesWhereTheLastHaveFallen)
{
    // The fallen are kept in static state that outlives a test, so it is emptied before any are
    // counted.
    NecromancyBattleSkill::ResetBattle();
    // Fifty deaths are reported by the event alone, without units, 4 apart from x = 0 to 196.
    for (int i = 0; i < 50; ++i)
        UnitHealth::OnFallen.Raise({static_cast<float>(i * 4), 0});

    CastByCard(SkillType::Necromancy, 2.5f); // halves go to the even number
    driver.Frames(2);
    CastByButton(SkillType::Necromancy);
    EXPECT_EQ(NecromancyBattleSkill::GetRevivableCount(), 2);
    driver.Frames(2);

    const std::vector<Player*> zombies = Soldiers();
    ASSERT_EQ(zombies.size(), 4u);
    for (int i = 0; i < 4; ++i) {
        const GFPlayer& zombie = *zombies[i]->gfPlayer;
        // The latest rise first: 196 and 192 for the card, then 188 and 184 for the button. The
        // second cast goes on where the first stopped, so nobody rises twice.
        EXPECT_NEAR(zombie.Object().Position().x, (49 - i) * 4, 1.3f);
        EXPECT_EQ(zombie.GetPlayerData()->ID, i < 2 ? 100097 : 100099);
        EXPECT_EQ(zombie.atk, CurrencyManager::Instance().GetSkillDamageByAtk());
        EXPECT_EQ(zombie.maxHealth, CurrencyManager::Instance().GetSkillHealthByHp() * 0.45);
    }

    // Asks for far more than there are. With the 4 already up only 44 follow, so the two oldest of
    // the 50 deaths are lost.
    CastByCard(SkillType::Necromancy, 100);
    driver.Frames(2);
    EXPECT_EQ(Soldiers().size(), 48u) << "older deaths are forgotten";
    EXPECT_EQ(NecromancyBattleSkill::GetRevivableCount(), 0);
}

// Three fall, and a cast for 9 raises only two: the soldier and the enemy, both as soldiers, but
// not the hero.
TEST_F(Necromancy, CountsFriendAndFoeButNoHero)
{
    NecromancyBattleSkill::ResetBattle();
    const std::vector<Player*> friends = SendSoldiers({{.at = {5, 0}}, {.at = {6, 0}, .heroId = 1}});
    const Enemy& enemy = Send({.at = {14, 0}});
    const DamageData deadly{.BaseDamage = 1e9};
    friends[0]->playerHealth->TakeDamage(deadly);
    friends[1]->playerHealth->TakeDamage(deadly);
    enemy.enemyHealth->TakeDamage(deadly);

    CastByCard(SkillType::Necromancy, 9);
    driver.Frames(2);
    EXPECT_EQ(Soldiers().size(), 2u);
    CastByCard(SkillType::Recover, 50);
    EXPECT_EQ(Soldiers().size(), 2u) << "nobody has paid for them";
}

} // namespace
} // namespace Corvane
