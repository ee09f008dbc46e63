#pragma once

#include "datatables/DataRowBase.h"

namespace Corvane
{

// The buildings of the campaign: the player's 40000 + chapter × 100 + building, the enemy's 500000 + chapter × 100 +
// stage.
struct DRBuilding : DataRow<DRBuilding>
{
    static constexpr size_t CommentCell = 2;

    COLUMN(int, BuildId);                  // entity of the base
    COLUMN(int, MapId);                    // entity of the battlefield; the stage's music follows from it
    COLUMN(float, MaxHealth);              // of the enemy's base, before Addition
    COLUMN(int, Food);                     // with which the player begins a battle
    COLUMN(int, FoodCost);                 // not used
    COLUMN(int, Exp);                      // king experience of a win
    COLUMN(float, HealthPosY);             // height of the health bar above the ground
    COLUMN(double, Addition);              // factor on the health of the base, and on the stage's enemies
    COLUMN(std::string, CivilizationIcon); // picture Civilization_…
    COLUMN(double, OpenCost);              // coins to leave the building; idle coins follow from it too
    COLUMN(int, BottomRewards);            // blue bottles for leaving it
    COLUMN(int, RedBottomRewards);         // red ones
    COLUMN(int, Waves);                    // number of waves that the banner counts

    // Wave_N is the number of groups in Ids_N, "enemy:count,enemy:count|seconds;…"; without groups there is no such
    // wave.
    // clang-format off
    COLUMN(int, Wave_1); COLUMN(std::string, Ids_1);
    COLUMN(int, Wave_2); COLUMN(std::string, Ids_2);
    COLUMN(int, Wave_3); COLUMN(std::string, Ids_3);
    COLUMN(int, Wave_4); COLUMN(std::string, Ids_4);
    COLUMN(int, Wave_5); COLUMN(std::string, Ids_5);
    COLUMN(int, Wave_6); COLUMN(std::string, Ids_6);
    COLUMN(int, Wave_7); COLUMN(std::string, Ids_7);
    COLUMN(int, Wave_8); COLUMN(std::string, Ids_8);
    COLUMN(int, Wave_9); COLUMN(std::string, Ids_9);
    COLUMN(int, Wave_10); COLUMN(std::string, Ids_10);
    COLUMN(int, Wave_11); COLUMN(std::string, Ids_11);
    COLUMN(int, Wave_12); COLUMN(std::string, Ids_12);
    COLUMN(int, Wave_13); COLUMN(std::string, Ids_13);
    COLUMN(int, Wave_14); COLUMN(std::string, Ids_14);
    // clang-format on
    FAMILY(int, Wave_)
    FAMILY(std::string, Ids_)
};

// The player's units: soldiers are 100000 + chapter × 100 + (building - 1) × 3 + slot, heroes 100000 + hero.
struct DRPlayer : DataRow<DRPlayer>
{
    static constexpr size_t CommentCell = 2;

    COLUMN(int, AssetName);                    // entity of the unit; its figure has the same number
    COLUMN(std::string, PlayerIcon);           // picture Player_…
    COLUMN(double, DamageAmount);              // an attack before boosts; a hero's is a factor on slot 1
    COLUMN(double, MaxHealth);                 // likewise
    COLUMN(float, HpFixY);                     // height of the health bar
    COLUMN(float, AttackRadius);               // above 2 the unit shoots
    COLUMN(std::string, PlayerName);           // text key; it contains "Hero" for heroes only
    COLUMN(int, MeatRequirement);              // food
    COLUMN(int, Price);                        // coins that unlock it
    COLUMN(float, ActionDuration);             // seconds of an attack
    COLUMN(float, AttackPoint);                // seconds from its start to its hit
    COLUMN(int, DoubleHit);                    // hits of an attack
    COLUMN(std::vector<float>, DoubleHitTime); // seconds between them
    COLUMN(float, SputteringRadius);           // of the splash, 0 = one target
    COLUMN(int, EffectBlast);                  // entity shown on a hit
    COLUMN(int, SoundBlast);
    COLUMN(int, SoundAtk);
    COLUMN(float, SoundAtkDelay);
};

// The enemies: 20000 + chapter × 100 + (stage - 1) × 3 + slot, bosses and what they call from 29901.
struct DREnemy : DataRow<DREnemy>
{
    static constexpr size_t CommentCell = 2;

    COLUMN(int, AssetName);       // figure on the compare screen; the entity is the row's own id
    COLUMN(double, DamageAmount); // before the stage's Addition
    COLUMN(double, MaxHealth);
    COLUMN(double, DamageAmountZr); // not used
    COLUMN(double, MaxHealthZr);    // not used
    COLUMN(float, HpFixY);
    COLUMN(float, AttackRadius);
    COLUMN(double, DropCoin); // coins of a kill before boosts
    COLUMN(float, ActionDuration);
    COLUMN(float, AttackPoint);
    COLUMN(int, DoubleHit);
    COLUMN(std::vector<float>, DoubleHitTime);
    COLUMN(float, SputteringRadius);
    COLUMN(int, EffectBlast);
    COLUMN(int, SoundBlast);
    COLUMN(int, SoundAtk);
    COLUMN(float, SoundAtkDelay);
};

// The skill attack of an enemy in boss levels, by the enemy's id. Only deaths of enemies with a row count there.
struct DREnemyBoss : DataRow<DREnemyBoss>
{
    static constexpr size_t CommentCell = 2;

    COLUMN(float, ActionDuration);
    COLUMN(float, AttackPoint);
    COLUMN(int, DoubleHit);
    COLUMN(std::vector<float>, DoubleHitTime);
    COLUMN(int, EffectBlast);
    COLUMN(int, SoundBlast);
    COLUMN(int, SoundAtk);
    COLUMN(float, SoundAtkDelay);
};

// Projectiles; the id is also the projectile's entity and the shooter's weapon id.
struct DRWeapon : DataRow<DRWeapon>
{
    COLUMN(float, FlyTimes);   // seconds
    COLUMN(float, StartAngle); // with both angles 0 it flies straight, otherwise in an arc
    COLUMN(int, EndAngle);
    COLUMN(float, RemoveTime); // seconds that it stays after the hit
};

// Suns that fall in a battle, by running stage number; later stages use row 1.
struct DRSunDrops : DataRow<DRSunDrops>
{
    COLUMN(int, DropCount);
    COLUMN(int, GameTime); // seconds over which they are spread
};

// Constants of the battle, by their row.
enum class GameConf
{
    BattleSpatter = 1,
    UnlimitedSkills,
    FoodVideoTimesMax,
    BattleHero2Sun,
    BattleHero2SunAdd,
    BattleHero3Sun,
    BattleHero3SunAdd,
    BattleFoodFirstFreeAmount,
};

struct DRGameConf : DataRow<DRGameConf>
{
    static constexpr size_t CommentCell = 2;

    COLUMN(float, FloatValue);
    COLUMN(std::string, StringValue); // not used
};

// Options of the buff choice during a battle.
struct DRBattleBuff : DataRow<DRBattleBuff>
{
    COLUMN(std::string, Name);
    COLUMN(std::string, BuffType);
    COLUMN(std::string, Quality);
    COLUMN(float, Value);
    COLUMN(int, Param1);
    COLUMN(int, Param2);
    COLUMN(std::string, Icon);
    COLUMN(int, Weight);
    COLUMN(bool, IsEnabled);
    COLUMN(std::string, Description);
    COLUMN(float, QualityMult);

    FAMILY(int, Param)
};

// Shares of the stage's enemies at whose death a buff choice comes, and the chances of its qualities.
struct DRBattleBuffTrigger : DataRow<DRBattleBuffTrigger>
{
    COLUMN(int, TriggerPercent);
    COLUMN(bool, IsEnabled);
    COLUMN(int, QualityGreenWeight);
    COLUMN(int, QualityBlueWeight);
    COLUMN(int, QualityPurpleWeight);
    COLUMN(int, QualityGoldWeight);
};

// Row types without a table.
struct DRBuildPlayer : DataRow<DRBuildPlayer>
{
    static constexpr size_t CommentCell = 2;

    COLUMN(std::string, AssetName);
    COLUMN(float, MaxHealth);
};

struct DRBuildEnemy : DataRow<DRBuildEnemy>
{
    static constexpr size_t CommentCell = 2;

    COLUMN(std::string, AssetName);
    COLUMN(float, MaxHealth);
};

struct DRtest : DataRow<DRtest>
{
    static constexpr size_t CommentCell = 2;

    COLUMN(std::string, AssetName);
    COLUMN(float, DamageAmount);
    COLUMN(float, MaxHealth);
    COLUMN(float, AttackRadius);
};

} // namespace Corvane
