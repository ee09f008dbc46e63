#pragma once

#include "datatables/DataRowBase.h"

namespace Corvane
{

// Collectible cards. A boost is a factor (1.10 = +10 %, 0 = none), its bonus a factor a level; CoinBonus is added.
struct DRCardHero : DataRow<DRCardHero>
{
    static constexpr size_t CommentCell = 2;

    COLUMN(std::string, Color); // a CardColor
    COLUMN(std::string, ColorLocal);
    COLUMN(std::string, Rarity);
    COLUMN(std::string, Name);
    COLUMN(std::string, Description);
    COLUMN(float, Damage);
    COLUMN(float, DamegeBonus);
    COLUMN(float, Health);
    COLUMN(float, HealthBonus);
    COLUMN(float, House);
    COLUMN(float, HouseBonus);
    COLUMN(float, Coin);
    COLUMN(float, CoinBonus);
    COLUMN(float, Food);
    COLUMN(float, FoodBonus);
};

// Chances of a card draw in percent, by buy level.
struct DRCardBuyLevel : DataRow<DRCardBuyLevel>
{
    COLUMN(float, Gray);
    COLUMN(float, Blue);
    COLUMN(float, Purple);
    COLUMN(float, Orange);
};

// Battle skills, in the order of SkillType.
struct DRSkillInfo : DataRow<DRSkillInfo>
{
    COLUMN(std::string, Name);        // the SkillType member, also a text key
    COLUMN(std::string, Description); // text with one place for the value
    COLUMN(std::string, Ascend);      // a CardAttribute
    // clang-format off
    COLUMN(float, Level1); COLUMN(float, Level2); COLUMN(float, Level3); COLUMN(float, Level4); COLUMN(float, Level5);
    COLUMN(float, Level6); COLUMN(float, Level7); COLUMN(float, Level8); COLUMN(float, Level9); COLUMN(float, Level10);
    COLUMN(float, Level11); COLUMN(float, Level12); COLUMN(float, Level13); COLUMN(float, Level14); COLUMN(float, Level15);
    COLUMN(float, Level16); COLUMN(float, Level17); COLUMN(float, Level18); COLUMN(float, Level19); COLUMN(float, Level20);
    // clang-format on
    FAMILY(float, Level)
};

struct DRRune : DataRow<DRRune>
{
    COLUMN(std::string, IdNext); // runes that this one opens, "3,4"
    COLUMN(std::string, Name);
    COLUMN(std::string, Description);
    COLUMN(std::string, Type); // a CardAttribute
    COLUMN(int, MaxLevel);
    COLUMN(float, Level0);
    COLUMN(float, Level1);
    COLUMN(float, Level2);
    COLUMN(float, Level3);
    COLUMN(float, Level4);
    COLUMN(float, Level5);
    COLUMN(float, Level6);
    COLUMN(float, Level7);
    COLUMN(float, Level8);

    FAMILY(float, Level)
};

struct DRHeroInfo : DataRow<DRHeroInfo>
{
    COLUMN(std::string, Name);
    COLUMN(std::string, Category);
    COLUMN(std::string, Rarity);
    COLUMN(std::string, AttackType);
    COLUMN(float, Damage); // factors on the soldier of slot 1
    COLUMN(float, Health);
};

// What a hero can do from a star on; the id is hero × 100 + star.
struct DRHeroSkill : DataRow<DRHeroSkill>
{
    COLUMN(int, HeroId);
    COLUMN(int, Star);
    COLUMN(std::string, SkillType);
    COLUMN(int, EffectBase);
    COLUMN(int, EffectTraget);
    COLUMN(float, KeepTime);
    COLUMN(float, AtkDelay);
    COLUMN(int, AtkSound);
    COLUMN(float, Param1);
    COLUMN(float, Param2);
    COLUMN(float, Param3);
    COLUMN(float, Param4);
    COLUMN(std::string, Desc);

    FAMILY(float, Param)
};

// Copies of a hero that the next star costs, by rarity.
struct DRHeroLevelUp : DataRow<DRHeroLevelUp>
{
    COLUMN(std::string, Rarity);
    COLUMN(int, Star4);
    COLUMN(int, Star5);

    FAMILY(int, Star)
};

struct DRHeroEquipmentInfo : DataRow<DRHeroEquipmentInfo>
{
    COLUMN(std::string, Rarity);
    COLUMN(std::string, HeroAttribute1); // a HeroAttribute
    COLUMN(float, HeroAttribute1Value);  // 0.1 = +10 %
    COLUMN(std::string, HeroAttrubute2);
    COLUMN(float, HeroAttribute2Value);
    COLUMN(std::string, CardAttrubute); // a CardAttribute

    FAMILY(std::string, HeroAttribute)
    FAMILY(std::string, HeroAttrubute)
};

// Prizes of the hero and equipment draw.
struct DRHeroDrawItems : DataRow<DRHeroDrawItems>
{
    COLUMN(std::string, ItemType);
    COLUMN(int, ItemCount);
    COLUMN(std::string, ItemRarity);
    COLUMN(float, ItemRate); // percent, 100 in all
};

// Loaded and never read.
struct DRHeroDrawItemsSpecial : DataRow<DRHeroDrawItemsSpecial>
{
    COLUMN(std::string, ItemSubType);
    COLUMN(int, ItemId);
    COLUMN(std::string, NotPull);
    COLUMN(int, ItemPeriod);
    COLUMN(int, ItemPeriodDays);
};

// By king level.
struct DRKingLevel : DataRow<DRKingLevel>
{
    COLUMN(int, Exp);      // from the level below
    COLUMN(int, Diamonds); // for reaching it
};

// The ladder of base-health upgrades; each building has its own.
struct DRBuildingPrice : DataRow<DRBuildingPrice>
{
    COLUMN(int, BuyCount);
    COLUMN(int, CivilizationLevel); // the building, 1 to 6
    COLUMN(int, BuildBlood);        // whole health with that many upgrades
    COLUMN(int, BuildBloodPrice);   // coins of the next
};

// The ladder of food production.
struct DRFoodProduce : DataRow<DRFoodProduce>
{
    COLUMN(int, BuyCount);
    COLUMN(float, FoodSpeed); // food a second with that many upgrades
    COLUMN(int, FoodPrice);   // coins of the next
};

// When a feature opens; the id is a SystemOpenId.
struct DRSystemOpen : DataRow<DRSystemOpen>
{
    static constexpr size_t CommentCell = 2;

    COLUMN(int, OpenType); // what is counted (PlayerGates.cpp)
    COLUMN(int, TypeNeed); // the count at which it opens
    COLUMN(int, IsGuide);  // 1 = a story of the main screen
};

} // namespace Corvane
