#pragma once

#include "battle/combat/HitType.h"
#include "core/entities/Entity.h"
#include "engine/ui/Text.h"

#include <memory>
#include <string>

// What the entities of a battle are shown with.
namespace Corvane
{

struct DREnemy;
struct DRPlayer;
struct FlyEffectDataBase;

enum class CampType : uint8_t
{
    Unknown,
    Player,
    Enemy,
    Neutral,
    Player2,
    Enemy2,
    Neutral2,
};

struct AccessoryObjectData : EntityData
{
    AccessoryObjectData(int entityId, int typeId, int ownerId, CampType ownerCamp)
        : EntityData(entityId, typeId), OwnerId(ownerId), OwnerCamp(ownerCamp)
    {
    }

    const int OwnerId;
    const CampType OwnerCamp;
};

struct WeaponData : AccessoryObjectData
{
    // Takes the times and angles from the table Weapon; without a row they stay 0.
    WeaponData(int entityId, int typeId, int ownerId, CampType ownerCamp);

    float FlyTimes = 0, StartAngle = 0, EndAngle = 0, RemoveTime = 0;
    std::shared_ptr<FlyEffectDataBase> EffectData;
    int BlastEffectId = 0, BlastSoundId = 0; // where it lands; 0 = none
    engine::Vec3 AddPos;
};

struct BattleHeroData : EntityData
{
    using EntityData::EntityData;

    int IconType = 0; // 1: button of the battle bar; 0: icon to choose from
    int Index = 0;
    engine::Ref<engine::Text> TxtSun;
    engine::Ref<engine::SceneObject> ObjSun;
};

struct BattleMineData : EntityData
{
    using EntityData::EntityData;

    float DamageMultiplier = 0;
};

struct BattleSkillData : EntityData
{
    using EntityData::EntityData;
};

struct BloodNumData : EntityData
{
    BloodNumData(int entityId, int typeId, int dir, double num, Corvane::HitType hitType)
        : EntityData(entityId, typeId), Dir(dir), Num(num), HitType(hitType)
    {
    }

    float KeepTime = 0;
    const int Dir; // 1: a hit on the player's side; −1: on the enemy's
    const double Num;
    const Corvane::HitType HitType;
    bool OnHouse = false; // then it appears below its place, over the house, and not above a head
};

struct BuildingData : EntityData
{
    BuildingData(int entityId, int typeId, CampType camp) : EntityData(entityId, typeId), Camp(camp) {}

    const CampType Camp;
    double HP = 0, MaxHP = 0;
    float HPRatio() const { return MaxHP > 0 ? static_cast<float>(HP / MaxHP) : 0; }
};

struct EffectData : EntityData
{
    using EntityData::EntityData;

    static constexpr float UsualTime = 3;
    float KeepTime = UsualTime;
    bool UseTemplateLocalScale = false;
    float Alpha = 1;
    std::string Text; // where it has one
};

struct GFEnemyData : EntityData
{
    GFEnemyData(int entityId, int typeId, const DREnemy* row, double attack, double health);

    int ID = 0;
    double HP, MaxHP, Atk;
    const DREnemy* DrEnemy;
    int BossSkill = 0; // as its wave says
    std::string SkillInfo;
    float HPRatio() const { return MaxHP > 0 ? static_cast<float>(HP / MaxHP) : 0; }
};

struct GFPlayerData : EntityData
{
    GFPlayerData(int entityId, int typeId, const DRPlayer& row, double attack, double health, int food);

    int ID;
    double HP, MaxHP, Atk;
    int Food;
    const DRPlayer* DrPlayer;
    int Star = 0;
    int HeroId = 0;                   // 0 for soldiers
    bool UseExactCombatStats = false; // keeps Atk and MaxHP as they are, without the collections' boosts
    bool IsSkillSummonedUnit = false;
    bool SkipInitialSpawn = false; // a clone that stands there at once
    bool IsClone = false; // of a soldier or a hero, and not split again
    bool IsTinted = false;

    void ApplySplitClonePresentation(float scale, bool tinted); // he is a clone, and looks like one
    float HPRatio() const { return MaxHP > 0 ? static_cast<float>(HP / MaxHP) : 0; }
};

struct SunDropsData : EntityData
{
    using EntityData::EntityData;
};

struct MapData : EntityData
{
    MapData(int entityId, int typeId, CampType camp, bool preloading)
        : EntityData(entityId, typeId), Camp(camp), Preloading(preloading)
    {
    }

    const CampType Camp;
    const bool Preloading; // shown only to have its template at hand, and hidden at once
};

} // namespace Corvane
