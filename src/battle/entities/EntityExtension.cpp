/*
 * Passes the data of battle entities on to Entity::Show, with a group name and a number fixed for
 * each kind. The caller fills the data first, because Entity::OnShow reads parent, position,
 * rotation and scale from it. Some helpers build the data themselves, from a place or from a table
 * row.
 */
#include "battle/entities/EntityExtension.h"

#include "state/CurrencyManager.h"

#include <fmt/format.h>

namespace Corvane
{
namespace
{

constexpr int FoodGainEffect = 70017;

} // namespace

void EntityExtension::ShowGFPlayer(Shared<GFPlayerData> data)
{
    Entity::Show("GFPlayer", 90, std::move(data));
}

void EntityExtension::ShowGFEnemy(Shared<GFEnemyData> data)
{
    Entity::Show("GFEnemy", 90, std::move(data));
}

void EntityExtension::ShowWeapon(Shared<WeaponData> data)
{
    Entity::Show("Weapon", 30, std::move(data));
}

void EntityExtension::ShowEffect(Shared<EffectData> data)
{
    Entity::Show("Effect", 80, std::move(data));
}

void EntityExtension::ShowEffect(int typeId, engine::Vec3 place, float keepTime)
{
    // Each call makes fresh data with its own serial id, so the same typeId can be on show several
    // times at once.
    auto effect = std::make_shared<EffectData>(Entity::GenerateSerialId(), typeId);
    effect->Position = place;
    effect->KeepTime = keepTime;
    ShowEffect(std::move(effect));
}

void EntityExtension::ShowFoodGain(engine::Vec3 place, int amount, float size)
{
    auto gain = std::make_shared<EffectData>(Entity::GenerateSerialId(), FoodGainEffect);
    gain->Position = place;
    // Size stretches width and height only. KeepTime is left at EffectData::UsualTime.
    gain->Scale = {size, size, 1};
    gain->Text = fmt::format("+{}", amount);
    ShowEffect(std::move(gain));
}

void EntityExtension::ShowBloodNum(Shared<BloodNumData> data)
{
    // Blood numbers, suns and mines go into the same group as the effects, so a change to that
    // group touches all four.
    Entity::Show("Effect", 80, std::move(data));
}

void EntityExtension::ShowSun(Shared<SunDropsData> data)
{
    Entity::Show("Effect", 80, std::move(data));
}

void EntityExtension::ShowBattleMine(Shared<BattleMineData> data)
{
    Entity::Show("Effect", 80, std::move(data));
}

void EntityExtension::ShowBattleSkill(Shared<BattleSkillData> data)
{
    Entity::Show("BattleSkill", 90, std::move(data));
}

void EntityExtension::ShowBattleHero(Shared<BattleHeroData> data)
{
    // Heroes share their group with the skills.
    Entity::Show("BattleSkill", 90, std::move(data));
}

void EntityExtension::ShowBuilding(Shared<BuildingData> data)
{
    Entity::Show("Building", 90, std::move(data));
}

void EntityExtension::ShowMap(Shared<MapData> data)
{
    Entity::Show("Map", 90, std::move(data));
}

void EntityExtension::AddPlayerEntity(engine::SceneObject& parent, int slot)
{
    // A slot without a row shows nothing, and the caller is not told.
    const DRPlayer* row = CurrencyManager::Instance().GetPlayerIndex(slot);
    if (!row)
        return;
    // The type id is the row's AssetName here, while AddEnemyEntity takes the row's Id. Damage and
    // health go in as the table has them, and UseExactCombatStats stays false.
    auto unit = std::make_shared<GFPlayerData>(Entity::GenerateSerialId(), row->AssetName, *row, row->DamageAmount,
                                               row->MaxHealth, row->MeatRequirement);
    unit->ParentTransform = &parent;
    ShowGFPlayer(std::move(unit));
}

void EntityExtension::AddEnemyEntity(engine::SceneObject& parent, int slot)
{
    const DREnemy* row = CurrencyManager::Instance().GetEnemyIndex(slot);
    if (!row)
        return;
    auto enemy =
        std::make_shared<GFEnemyData>(Entity::GenerateSerialId(), row->Id, row, row->DamageAmount, row->MaxHealth);
    // Must be set before the show, as Entity::OnShow attaches the object only then.
    enemy->ParentTransform = &parent;
    ShowGFEnemy(std::move(enemy));
}

} // namespace Corvane
