// Soldiers, enemies and the stages of the campaign.

#include "compiler/TableSet.h"
#include "compiler/UnitTemplates.h"
#include "compiler/Yaml.h"
#include "datatables/WavePlan.h"

#include <filesystem>

namespace content
{

using namespace Corvane;

namespace
{

constexpr float MostMeleeReach = 2; // above it a unit shoots
constexpr float SearchRadius = 5;   // unless the template says otherwise

// Both bounds are exclusive, so 100101 to 100989 pass, and so does any id from 101001 on. The
// second range begins where CheckStages expects the units of a tenth chapter: 100000 + 1000 + 1.
// Heroes and 100100 stay outside, which spares them the rules for soldiers in CheckUnits.
bool IsSoldier(int player)
{
    return (player > 100100 && player < 100990) || player > 101000; // between them stand the decoys of a buff choice
}
bool IsHero(int player)
{
    return player >= 100001 && player <= 100009;
}

// Gathers the templates that CheckFighting looks up by AssetName. Files directly in parts,
// entities/Player and entities/Enemy are read, not those in folders below them. A folder that does
// not exist is passed over.
UnitTemplates ReadTemplates(Job& job)
{
    UnitTemplates templates;
    for (const std::string folder : {"", "Player", "Enemy"}) {
        const std::filesystem::path files = job.Source(folder.empty() ? "parts" : "entities/" + folder);
        if (!std::filesystem::exists(files))
            continue;
        for (const auto& entry : std::filesystem::directory_iterator(files))
            if (entry.path().extension() == ".yaml")
                templates.Add(folder, ReadYaml(job, entry.path()));
    }
    return templates;
}

// Soldiers and enemies fight by the same rules, and their tables by the same columns.
template <class Unit>
void CheckFighting(const TableSet& t, const UnitTemplates& templates, const Unit& unit, int entity)
{
    t.Expect(unit.MaxHealth > 0, unit, "MaxHealth 0 would be dead at once");
    t.Expect(unit.AttackPoint >= 0 && unit.AttackPoint <= unit.ActionDuration, unit,
             "AttackPoint {} does not lie within the attack's {} s", unit.AttackPoint, unit.ActionDuration);
    t.Expect(unit.DoubleHit >= 1, unit, "DoubleHit counts the hits of an attack, at least 1");
    // The pauses lie between the hits, so three hits need two of them and a single hit is content
    // with an empty list. Spare pauses are no error.
    t.Expect(unit.DoubleHit - 1 <= static_cast<int>(unit.DoubleHitTime.size()), unit,
             "{} hits need {} pauses in DoubleHitTime", unit.DoubleHit, unit.DoubleHit - 1);
    // A reach of exactly 2 still counts as melee. The flag limits DoubleHit here and has to agree
    // with the template's weaponId further down.
    const bool shoots = unit.AttackRadius > MostMeleeReach;
    t.Expect(!shoots || unit.DoubleHit == 1, unit, "a projectile lands as one hit, so DoubleHit is 1");
    t.ExpectRowOrNone<DREntity>(unit, "EffectBlast", unit.EffectBlast);
    t.ExpectRowOrNone<DRSound>(unit, "SoundBlast", unit.SoundBlast);
    t.ExpectRowOrNone<DRSound>(unit, "SoundAtk", unit.SoundAtk);

    t.ExpectRowOf<DREntity>(unit, "entity", entity);
    const DREntity* row = t.Find<DREntity>(entity);
    // What follows compares the unit with its template, so an entity without a row or with an
    // AssetName that the templates do not know ends here.
    if (!row || !templates.Knows(row->AssetName))
        return;
    const int weapon = static_cast<int>(templates.Number(row->AssetName, "weaponId", 0));
    const float search = templates.Number(row->AssetName, "searchRadius", SearchRadius);
    t.Expect(unit.AttackRadius <= search, unit, "AttackRadius {} reaches further than the template searches, {}",
             unit.AttackRadius, search);
    t.Expect(shoots == (weapon != 0), unit, "AttackRadius {} does not fit the weaponId {} of '{}'", unit.AttackRadius,
             weapon, row->AssetName);
    t.ExpectRowOrNone<DRWeapon>(unit, "weaponId of the template", weapon);
    // The hit is due at AttackPoint and the projectile has to arrive by then. With an AttackPoint
    // of 0.4 a flight of 0.5 s is refused.
    if (const DRWeapon* projectile = t.Find<DRWeapon>(weapon))
        t.Expect(projectile->FlyTimes <= unit.AttackPoint, unit,
                 "the projectile {} flies {} s and would land after AttackPoint {}", weapon, projectile->FlyTimes,
                 unit.AttackPoint);
}

void CheckWaves(const TableSet& t, const DRBuilding& stage)
{
    int waves = 0, enemies = 0;
    for (int wave = 1; wave <= stage.Wave_Count(); ++wave) {
        const int groups = stage.GetWave_(wave);
        const std::string& ids = stage.GetIds_(wave);
        if (groups == 0) {
            t.Expect(ids == "0", stage, "Ids_{}: without a wave it is 0", wave);
            continue;
        }
        // The counting happens inside the check. If Wave_1 and Wave_3 are filled and Wave_2 is 0,
        // the count is 2 at the third column and the gap shows. Filled waves after it then
        // complain as well.
        t.Expect(++waves == wave, stage, "Wave_{}: there is a gap before it", wave);
        // A text that cannot be parsed becomes an error of this stage, and the next column is
        // still checked. The wave has been counted by then, but its enemies are missing from the
        // total at the end.
        try {
            int count = 0;
            const std::vector<WaveConfigs> plan = ParseSubWaveConfig(ids, count);
            enemies += count;
            t.Expect(static_cast<int>(plan.size()) == groups, stage, "Wave_{} is {}, but Ids_{} has {} groups", wave,
                     groups, wave, plan.size());
            for (const WaveConfigs& group : plan)
                for (const SubWaveConfig& entry : group.SubWaves) {
                    t.ExpectRowOf<DREnemy>(stage, fmt::format("Ids_{}", wave), entry.EnemyId);
                    // The hundreds of both ids give the age: enemy 20312 and stage 500304 both
                    // yield 3 and fit together. The tenth age works too, as 21001 yields 10.
                    t.Expect(entry.EnemyId / 100 % 100 == stage.Id / 100 % 100, stage,
                             "Ids_{}: {} is of another age, whose texture would be loaded as well", wave,
                             entry.EnemyId);
                    t.Expect(entry.EnemyCount >= 0 && entry.Delay >= 0, stage, "Ids_{}: a number below 0", wave);
                }
        } catch (const std::exception& error) {
            t.Error(stage, "Ids_{}: {}", wave, error.what());
        }
    }
    t.Expect(stage.Waves == waves, stage, "Waves is {}, but there are {}", stage.Waves, waves);
    t.Expect(enemies >= 4 && enemies <= 1400, stage, "{} enemies; a stage has 4 to 1400", enemies);
}

// The chapters that have a house for the player or a stage of the enemy.
int CountChapters(const TableSet& t)
{
    int chapters = 0;
    // Stage 500306 and house 40306 both leave 306 and so chapter 3. Because this takes the highest
    // chapter instead of counting them, CheckStages also asks for the rows of one that was left
    // out in between. Without rows the result is 0.
    for (const DRBuilding& building : t.Rows<DRBuilding>())
        chapters = std::max(chapters, building.Id % 10000 / 100);
    return chapters;
}

} // namespace

void CheckUnits(const TableSet& t)
{
    const UnitTemplates templates = ReadTemplates(t.Complaints());
    for (const DRPlayer& unit : t.Rows<DRPlayer>()) {
        // A player's unit names its entity in AssetName, while an enemy's own Id is passed as its
        // entity.
        CheckFighting(t, templates, unit, unit.AssetName);
        t.Expect((unit.PlayerName.find("Hero") != std::string::npos) == IsHero(unit.Id), unit,
                 "PlayerName '{}': heroes, 100001 to 100009, have \"Hero\" in it and nobody else", unit.PlayerName);
        t.Expect((unit.DamageAmount > 0) == (unit.Id != 100100), unit,
                 "DamageAmount: only the decoy 100100 has 0, which gives it the health of its skill");
        if (!IsSoldier(unit.Id))
            continue;
        t.ExpectText(unit, "PlayerName", unit.PlayerName);
        t.ExpectPicture(unit, "PlayerIcon", "PlayerCard/Player_" + unit.PlayerIcon);
        t.Expect(unit.MeatRequirement > 0, unit, "MeatRequirement: soldiers cost food");
        // Soldier 100203 has to have the AssetName 10203.
        t.Expect(unit.AssetName == unit.Id - 90000, unit, "AssetName: the compare screen expects {}", unit.Id - 90000);
    }
    t.ExpectRows<DRPlayer>({{100001, 100009}, {100095, 100100}, {100991, 100995}});

    for (const DREnemy& enemy : t.Rows<DREnemy>()) {
        CheckFighting(t, templates, enemy, enemy.Id);
        t.Expect(enemy.DamageAmount > 0, enemy, "DamageAmount: an enemy should hurt");
        t.Expect(enemy.DropCoin > 0 || enemy.Id > 29900, enemy, "DropCoin: nobody earns anything");
        t.ExpectRowOf<DREntity>(enemy, "AssetName", enemy.AssetName);
    }
    t.ExpectRows<DREnemy>({{20100, 20100}});
    for (const DREnemyBoss& boss : t.Rows<DREnemyBoss>()) {
        t.ExpectRowOf<DREnemy>(boss, "Id", boss.Id);
        t.Expect(boss.AttackPoint <= boss.ActionDuration, boss, "AttackPoint lies after the end of the attack");
        t.ExpectRowOrNone<DREntity>(boss, "EffectBlast", boss.EffectBlast);
        t.ExpectRowOrNone<DRSound>(boss, "SoundBlast", boss.SoundBlast);
        t.ExpectRowOrNone<DRSound>(boss, "SoundAtk", boss.SoundAtk);
    }
    for (const DRWeapon& weapon : t.Rows<DRWeapon>())
        t.ExpectRowOf<DREntity>(weapon, "Id", weapon.Id);
    t.ExpectRows<DRGameConf>(TableSet::RunsOf<GameConf, 1>());
}

void CheckStages(const TableSet& t)
{
    const int chapters = CountChapters(t);
    // h is the chapter times 100. For the third chapter the ranges are 40301 to 40306, 500301 to
    // 500306, 100301 to 100318 and 20301 to 20318.
    for (int h = 100; h <= chapters * 100; h += 100) {
        t.ExpectRows<DRBuilding>({{40000 + h + 1, 40000 + h + 6}, {500000 + h + 1, 500000 + h + 6}});
        t.ExpectRows<DRPlayer>({{100000 + h + 1, 100000 + h + 18}});
        t.ExpectRows<DREnemy>({{20000 + h + 1, 20000 + h + 18}});
    }
    // Six places to a chapter, numbered straight through: three chapters take 1 to 18.
    t.ExpectOnlyRows<DRSunDrops>({{1, chapters * 6}});
    t.ExpectOnlyRows<DRBuildingPack>({{1, chapters * 6}});
    t.ExpectRows<DRMusic>({{1, chapters * 6}});

    for (const DRBuilding& building : t.Rows<DRBuilding>()) {
        // The part of the id that the house and the stage of one place share: 40306 and 500306
        // both give 306, so both need BuildId 40306.
        const int place = building.Id % 10000;
        t.ExpectRowOf<DREntity>(building, "BuildId", building.BuildId);
        t.ExpectRowOf<DREntity>(building, "MapId", building.MapId);
        t.ExpectPicture(building, "CivilizationIcon", "Civilization/Civilization_" + building.CivilizationIcon);
        t.Expect(building.BuildId == 40000 + place, building, "BuildId: this building is {}", 40000 + place);
        t.Expect(building.Addition > 0, building, "Addition is a factor, above 0");
        // Houses of the player lie below 500000 and are finished here. The rules after this block,
        // waves included, hold for stages.
        if (building.Id < 500000) {
            t.Expect(building.OpenCost > 0, building, "OpenCost 0 would let the player leave for nothing");
            for (const char* name : {"CivName", "CivTime", "CivInfo"})
                t.ExpectText(building, "BuildId", fmt::format("{}{}", name, building.BuildId - 40000));
            continue;
        }
        t.Expect(building.MapId == 60000 + place, building, "MapId: the music follows from it, so it is {}",
                 60000 + place);
        // Place 306 gives Result.Advice.3, so the stages of a chapter share one advice.
        t.ExpectText(building, "Id", fmt::format("Result.Advice.{}", place / 100));
        t.Expect(building.MaxHealth > 0, building, "MaxHealth is above 0");
        t.Expect(building.Exp >= 40, building, "Exp: a fortieth of it is earned each hour, so it is at least 40");
        CheckWaves(t, building);
    }
}

} // namespace content
