// Cards, skills, runes, heroes, their equipment, and the ladders of upgrades.

#include "boosts/CardAttribute.h"
#include "boosts/CardColor.h"
#include "boosts/HeroAttribute.h"
#include "compiler/TableSet.h"
#include "skills/SkillType.h"

#include <cmath>
#include <set>
#include <sstream>

namespace content
{

using namespace Corvane;

namespace
{

// Names are separated by spaces. Cards and equipment share this list; cards also use each name as
// the key of a text. Heroes and prizes spell their rarities differently and have lists of their
// own.
constexpr std::string_view Rarities = "CardRarityCommon CardRarityRare CardRarityEpic CardRarityLegendary";

// Percentages are written with two decimals at most; float sums miss by less.
bool IsHundred(double sum)
{
    // 99.995 passes and 99.9 does not. Cards add up the chances within one row, prizes those of
    // the whole table.
    return std::abs(sum - 100) <= 0.01;
}

void CheckCards(const TableSet& t)
{
    t.ExpectRows<DRCardHero>(
        {{101, 101}, {151, 151}, {201, 202}, {252, 252}, {301, 301}, {303, 303}, {352, 354}, {401, 405}, {451, 458}});
    std::set<std::string> colours;
    for (const DRCardHero& card : t.Rows<DRCardHero>()) {
        t.ExpectMemberOf<CardColor>(card, "Color", card.Color);
        t.ExpectOneOf(card, "Rarity", card.Rarity, Rarities);
        t.ExpectText(card, "Rarity", card.Rarity);
        t.ExpectText(card, "Name", card.Name);
        t.ExpectText(card, "Description", card.Description);
        colours.insert(card.Color);
        // Only the first entry spells out std::tuple, because the type of the list is deduced from
        // it. A boost of 0 means there is none, and its bonus is then not looked at. A boost of
        // 0.5 is refused, 1.2 with a bonus of 1.1 passes.
        for (const auto& [column, boost, bonus] : {std::tuple("Damage", card.Damage, card.DamegeBonus),
                                                   {"Health", card.Health, card.HealthBonus},
                                                   {"House", card.House, card.HouseBonus},
                                                   {"Food", card.Food, card.FoodBonus}})
            t.Expect(boost == 0 || (boost >= 1 && bonus >= 1), card,
                     "{}: a boost and its bonus are factors of at least 1", column);
        t.Expect(card.Coin != 0 || card.CoinBonus == 0, card, "CoinBonus without Coin would cut all coins");
    }
    // No single row is to blame for a missing colour, so the last one carries the message. The
    // checks of whole tables below do the same.
    t.Expect(colours.size() == 4, t.Rows<DRCardHero>().back(), "a colour has no card");

    t.ExpectOnlyRows<DRCardBuyLevel>({{1, 20}});
    for (const DRCardBuyLevel& level : t.Rows<DRCardBuyLevel>()) {
        t.Expect(IsHundred(level.Gray + level.Blue + level.Purple + level.Orange), level, "the chances are not 100");
        if (level.Id >= 6 && level.Id <= 10)
            t.Expect(level.Purple > 0.2f && level.Orange > 0.1f, level,
                     "levels 6 to 10 need more than 0.2 for Purple and 0.1 for Orange");
    }
}

void CheckSkills(const TableSet& t)
{
    // Below these a green buff choice, which takes level 10 times 0.6, would weaken the player.
    static const std::map<int, float> leastAtTen = {{13, 0.84f}, {15, 1.67f}, {18, 1.67f}};

    t.ExpectOnlyRows<DRSkillInfo>({{1, static_cast<int>(engine::EnumNames::Count<SkillType>())}});
    for (const DRSkillInfo& skill : t.Rows<DRSkillInfo>()) {
        // Rows count from 1 and the enum from 0, so row 13 is the skill with the value 12. The
        // order of SkillType thus fixes the ids of the table.
        const std::string_view name = engine::EnumNames::Of(static_cast<SkillType>(skill.Id - 1));
        if (name.empty())
            continue;
        t.Expect(skill.Name == name, skill, "Name: skill {} is {}", skill.Id, name);
        t.ExpectText(skill, "Name", skill.Name);
        t.ExpectFilledText(skill, "Description", skill.Description);
        t.ExpectOneOf(skill, "Ascend", skill.Ascend, "damage health house");
        // Level 1 has nothing before it to compare with, hence the exception. Equal neighbours
        // pass, a fall does not.
        for (int level = 1; level <= 20; ++level)
            t.Expect(skill.GetLevel(level) > 0 && (level == 1 || skill.GetLevel(level) >= skill.GetLevel(level - 1)),
                     skill, "Level{}: values are above 0 and do not fall", level);
        // With 1.67 the green choice gives 1.67 × 0.6 = 1.002, just above 1, where 1.66 would give
        // 0.996. For skill 13 it is 0.84 × 0.6 = 0.504.
        if (const auto least = leastAtTen.find(skill.Id); least != leastAtTen.end())
            t.Expect(skill.Level10 >= least->second, skill, "Level10: at least {}", least->second);
    }
}

// Splits IdNext at its commas: "3,7" gives 3 and 7. A lone "0" gives an empty list, since it
// stands for no children, and an empty text is reported.
std::vector<int> Children(const TableSet& t, const DRRune& rune)
{
    std::vector<int> children;
    std::istringstream ids(rune.IdNext);
    for (std::string id; std::getline(ids, id, ',');) {
        t.Expect(!id.empty() && id.find_first_not_of("0123456789") == id.npos, rune, "IdNext: '{}' is no rune", id);
        // atoi() does not throw on letters but gives 0, so a malformed id goes on as child 0 after
        // it has been reported.
        children.push_back(std::atoi(id.c_str()));
    }
    t.Expect(!children.empty(), rune, "IdNext: without children it is 0");
    if (children == std::vector{0})
        children.clear();
    return children;
}

void CheckRuneLevels(const TableSet& t, const DRRune& rune)
{
    const bool isChance = rune.Type.ends_with("Chance");
    const bool isSwitch = rune.Type.starts_with("autoComplete") || rune.Type == "timelineSkip";
    // Chances and switches start from 0, factors from 1. Both values are exact as float, so Level0
    // can be compared with == below.
    const float first = isChance || isSwitch ? 0.0f : 1.0f;
    t.Expect(rune.MaxLevel >= 1 && rune.MaxLevel <= 8, rune, "MaxLevel lies between 1 and 8");
    t.Expect(!isSwitch || (rune.MaxLevel == 1 && rune.Level1 == 1), rune, "a switch has one level, 1");
    t.Expect(rune.Level0 == first, rune, "Level0: {} begins at {}", rune.Type, first);
    // Each level must be above the one before it, starting from Level0: 1, 1.1, 1.2 passes and 1,
    // 1.1, 1.1 does not. Levels beyond MaxLevel are not looked at.
    for (int level = 1; level <= std::min(rune.MaxLevel, 8); ++level)
        t.Expect(rune.GetLevel(level) > rune.GetLevel(level - 1), rune, "Level{}: levels are totals and rise", level);
}

void CheckRunes(const TableSet& t)
{
    std::map<int, int> parents;
    std::map<std::string, float> chances;
    for (const DRRune& rune : t.Rows<DRRune>()) {
        t.ExpectText(rune, "Name", rune.Name);
        t.ExpectText(rune, "Description", rune.Description);
        t.ExpectMemberOf<CardAttribute>(rune, "Type", rune.Type);
        t.Expect(rune.Type != "battleReset", rune, "Type: nobody reads battleReset");
        CheckRuneLevels(t, rune);
        // The condition also does the adding, so it has to run for each chance rune. It adds the
        // rune's highest level to the sum of its type: two runes of 0.5 make 1, and the second is
        // reported.
        if (rune.Type.ends_with("Chance"))
            t.Expect((chances[rune.Type] += rune.GetLevel(std::clamp(rune.MaxLevel, 1, 8))) < 1, rune,
                     "all runes for {} together reach certainty", rune.Type);
        for (const int child : Children(t, rune)) {
            t.ExpectRowOf<DRRune>(rune, "IdNext", child);
            // If ids rise from each rune to its children, no path can return to where it began.
            t.Expect(child > rune.Id, rune, "IdNext: {} would close a circle; children have higher ids", child);
            ++parents[child];
        }
    }
    // This needs its own loop, after all children are counted. Parents have lower ids, so the way
    // up from a rune must end, and it can end only at rune 1, the one allowed to have no parent.
    // So each rune can be reached from there.
    for (const DRRune& rune : t.Rows<DRRune>())
        t.Expect(rune.Id == 1 || parents[rune.Id] > 0, rune, "no rune opens this one");
}

void CheckHeroes(const TableSet& t)
{
    static constexpr std::string_view skillTypes =
        "AttackBoost AttackBoost2 LifeBoost StatBoost StatBoost2 GodMode Berserk DoubleDamage Stun Clone ElectricOrb "
        "ThunderImpact KnockbackArea BleedArea LightningStrike MagicShield";

    // Collected before the heroes are read, since each hero looks up its rarity here.
    std::set<std::string> levelUps;
    for (const DRHeroLevelUp& copies : t.Rows<DRHeroLevelUp>()) {
        levelUps.insert(copies.Rarity);
        t.Expect(copies.Star4 > 0 && copies.Star5 > 0, copies, "a star costs at least one copy");
    }
    t.ExpectOnlyRows<DRHeroInfo>({{1, 9}});
    for (const DRHeroInfo& hero : t.Rows<DRHeroInfo>()) {
        t.ExpectText(hero, "Name", hero.Name);
        t.ExpectOneOf(hero, "Rarity", hero.Rarity, "rare epic legendary");
        t.Expect(levelUps.contains(hero.Rarity), hero, "Rarity: table HeroLevelUp has no row for {}", hero.Rarity);
        // Hero 3 is Player 100003. Damage and health stand in both tables, so a change in one must
        // be made in the other as well.
        if (const DRPlayer* unit = t.Find<DRPlayer>(100000 + hero.Id))
            t.Expect(unit->DamageAmount == hero.Damage && unit->MaxHealth == hero.Health, hero,
                     "Player {} has other factors: {} and {}", unit->Id, unit->DamageAmount, unit->MaxHealth);
        // Hero 3 needs the skills 303, 304 and 305, one each for the stars 3 to 5.
        t.ExpectRows<DRHeroSkill>({{hero.Id * 100 + 3, hero.Id * 100 + 5}});
    }
    for (const DRHeroSkill& skill : t.Rows<DRHeroSkill>()) {
        t.Expect(skill.Id == skill.HeroId * 100 + skill.Star, skill, "Id is HeroId × 100 + Star");
        t.ExpectRowOf<DRHeroInfo>(skill, "HeroId", skill.HeroId);
        t.ExpectOneOf(skill, "SkillType", skill.SkillType, skillTypes);
        t.ExpectRowOrNone<DRSound>(skill, "AtkSound", skill.AtkSound);
        t.ExpectText(skill, "Desc", skill.Desc);
        // Pictures count from 1 where stars count from 3: skill 303 shows heroskill301, and 305
        // shows heroskill303.
        t.ExpectPicture(skill, "Id", fmt::format("equipment/heroskill{}", skill.Id - 2));
        t.Expect(skill.SkillType != "BleedArea" || (skill.EffectTraget != 0 && skill.KeepTime > 0), skill,
                 "BleedArea hits nothing without EffectTraget and KeepTime");
    }
}

void CheckEquipment(const TableSet& t)
{
    t.ExpectOnlyRows<DRHeroEquipmentInfo>({{101, 118}, {201, 217}, {301, 316}, {401, 417}, {501, 520}});
    std::set<std::string> rarities;
    for (const DRHeroEquipmentInfo& item : t.Rows<DRHeroEquipmentInfo>()) {
        rarities.insert(item.Rarity);
        t.ExpectOneOf(item, "Rarity", item.Rarity, Rarities);
        t.ExpectMemberOf<HeroAttribute>(item, "HeroAttribute1", item.HeroAttribute1);
        // The second attribute may be left empty; the first may not.
        if (!item.HeroAttrubute2.empty())
            t.ExpectMemberOf<HeroAttribute>(item, "HeroAttrubute2", item.HeroAttrubute2);
        t.ExpectOneOf(item, "CardAttrubute", item.CardAttrubute, "damage health house");
        t.ExpectText(item, "Id", fmt::format("equip{}", item.Id));
        t.ExpectText(item, "Id", fmt::format("ItemName.{}", item.Id));
        t.ExpectPicture(item, "Id", fmt::format("equipment/{}", item.Id));
    }
    t.Expect(rarities.size() == 4, t.Rows<DRHeroEquipmentInfo>().back(), "a quality has no item");

    double rates = 0;
    // A rarity without a row reads as 0 in the last check. If legendary is 2, it can rise by 8,
    // and common must be at least 8 to pay for that.
    std::map<std::string, float> drawn; // chances by rarity
    const std::vector<DRHeroDrawItems>& prizes = t.Rows<DRHeroDrawItems>();
    for (const DRHeroDrawItems& prize : prizes) {
        // Added before the type is looked at, because bottles have no rarity but take their share
        // of the 100 percent, too.
        rates += prize.ItemRate;
        if (prize.ItemType != "HeroEquipment,Hero") {
            t.Expect(prize.ItemType == "YellowBottle", prize, "ItemType: 'HeroEquipment,Hero' or 'YellowBottle'");
            continue;
        }
        t.ExpectOneOf(prize, "ItemRarity", prize.ItemRarity, "common rare epic legendary");
        t.Expect(drawn.emplace(prize.ItemRarity, prize.ItemRate).second, prize, "'{}' has a row already",
                 prize.ItemRarity);
    }
    t.Expect(drawn.size() == 4, prizes.back(), "a rarity has no row");
    t.Expect(IsHundred(rates), prizes.back(), "ItemRate: all rows together are {} percent, not 100", rates);
    // After many draws without luck the legendary chance rises to 10, at the cost of the common one.
    t.Expect(drawn["legendary"] <= 10 && drawn["common"] + drawn["legendary"] >= 10, prizes.back(),
             "ItemRate: legendary is at most 10, common at least what is missing to it");
}

// Counts run from 0 without gaps, and nothing gets worse or cheaper.
template <class Step, class Value, class Price>
void CheckStep(const TableSet& t, const Step& step, const Step* before, Value Step::*value, Price Step::*price)
{
    // `before` is null for the first row of a ladder, which must then have the count 0. The
    // pointers to members let one check serve ladders whose columns have different names.
    const int expected = before ? before->BuyCount + 1 : 0;
    t.Expect(step.BuyCount == expected, step, "BuyCount: after the row before it is {}", expected);
    t.Expect(step.*value > 0 && step.*price > 0, step, "value and price are above 0");
    t.Expect(!before || (step.*value >= before->*value && step.*price >= before->*price), step,
             "a ladder falls neither in value nor in price");
}

void CheckLadders(const TableSet& t)
{
    const DRFoodProduce* beforeFood = nullptr;
    for (const DRFoodProduce& step : t.Rows<DRFoodProduce>()) {
        CheckStep(t, step, beforeFood, &DRFoodProduce::FoodSpeed, &DRFoodProduce::FoodPrice);
        // Keeps the address of the row itself, so `step` has to stay a reference; the address of a
        // copy would be stale in the next round.
        beforeFood = &step;
    }

    std::map<int, const DRBuildingPrice*> before; // by building
    for (const DRBuildingPrice& step : t.Rows<DRBuildingPrice>()) {
        // The ladders of several buildings may be mixed in the table. `last` is a reference to the
        // map's entry, which starts as null for a new building, so the assignment at the end of
        // the loop is remembered for that building's next row.
        const DRBuildingPrice*& last = before[step.CivilizationLevel];
        CheckStep(t, step, last, &DRBuildingPrice::BuildBlood, &DRBuildingPrice::BuildBloodPrice);
        t.Expect(step.BuildBlood >= 500, step, "BuildBlood: the bar takes no maximum below 500");
        last = &step;
    }
    for (int building = 1; building <= 6; ++building)
        t.Expect(before.contains(building), t.Rows<DRBuildingPrice>().back(), "building {} has no ladder", building);

    // The number of levels is free, but they must run from 1 without gaps: with the three rows 1,
    // 2 and 4, row 3 is missing and 4 is one too many.
    t.ExpectOnlyRows<DRKingLevel>({{1, static_cast<int>(t.Rows<DRKingLevel>().size())}});
    for (const DRKingLevel& level : t.Rows<DRKingLevel>())
        t.Expect(level.Exp > 0 && level.Diamonds > 0, level, "Exp and Diamonds are above 0");
}

} // namespace

void CheckCollections(const TableSet& t)
{
    CheckCards(t);
    CheckSkills(t);
    CheckRunes(t);
    CheckHeroes(t);
    CheckEquipment(t);
    CheckLadders(t);
}

} // namespace content
