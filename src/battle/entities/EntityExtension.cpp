#include "battle/entities/EntityExtension.h"

#include "core/GameEntry.h"
#include "core/entities/Entity.h"
#include "core/utils/AssetUtility.h"
#include "datatables/AssetTables.h"
#include "engine/base/Log.h"

namespace Corvane
{

Entity* EntityExtension::GetGameEntity(int entityId)
{
    return dynamic_cast<Entity*>(GameEntry::Entity->GetEntity(entityId));
}

void EntityExtension::HideEntity(Entity& entity)
{
    GameEntry::Entity->HideEntity(entity);
}

// Its template says what it is.
void EntityExtension::ShowEntity(const char* group, int priority, Shared<EntityData> data)
{
    if (!data) {
        engine::Log::Warning("Data is invalid.");
        return;
    }
    const auto* row = GameEntry::DataTable->GetDataRow<DREntity>(data->TypeId);
    if (!row) {
        engine::Log::Warning("Can not load entity id '{0}' from data table.", data->TypeId);
        return;
    }
    const int id = data->Id;
    GameEntry::Entity->ShowEntity<Entity>(id, AssetUtility::GetEntityAsset(row->AssetName), group, priority,
                                          std::move(data));
}

void EntityExtension::ShowGFPlayer(Shared<GFPlayerData> data)
{
    ShowEntity("GFPlayer", 90, std::move(data));
}

void EntityExtension::ShowGFEnemy(Shared<GFEnemyData> data)
{
    ShowEntity("GFEnemy", 90, std::move(data));
}

void EntityExtension::ShowWeapon(Shared<WeaponData> data)
{
    ShowEntity("Weapon", 30, std::move(data));
}

void EntityExtension::ShowEffect(Shared<EffectData> data)
{
    ShowEntity("Effect", 80, std::move(data));
}

void EntityExtension::ShowEffect(int typeId, engine::Vec3 place, float keepTime)
{
    auto effect = std::make_shared<EffectData>(GenerateSerialId(), typeId);
    effect->Position = place;
    effect->KeepTime = keepTime;
    ShowEffect(std::move(effect));
}

void EntityExtension::ShowCoin(Shared<DropCoinData> data)
{
    ShowEntity("Effect", 80, std::move(data));
}

void EntityExtension::ShowBloodNum(Shared<BloodNumData> data)
{
    ShowEntity("Effect", 80, std::move(data));
}

void EntityExtension::ShowSun(Shared<SunDropsData> data)
{
    ShowEntity("Effect", 80, std::move(data));
}

void EntityExtension::ShowBattleMine(Shared<BattleMineData> data)
{
    ShowEntity("Effect", 80, std::move(data));
}

void EntityExtension::ShowBattleSkill(Shared<BattleSkillData> data)
{
    ShowEntity("BattleSkill", 90, std::move(data));
}

void EntityExtension::ShowBattleHero(Shared<BattleHeroData> data)
{
    ShowEntity("BattleSkill", 90, std::move(data));
}

void EntityExtension::ShowBuilding(Shared<BuildingData> data)
{
    ShowEntity("Building", 90, std::move(data));
}

void EntityExtension::ShowMap(Shared<MapData> data)
{
    ShowEntity("Map", 90, std::move(data));
}

void EntityExtension::ShowHeroModel(Shared<HeroModelData> data)
{
    ShowEntity("Map", 0, std::move(data));
}

void EntityExtension::ShowRune(Shared<RuneData> data)
{
    ShowEntity("Map", 0, std::move(data));
}

void EntityExtension::ShowHero(Shared<HeroData> data)
{
    ShowEntity("Map", 0, std::move(data));
}

} // namespace Corvane
