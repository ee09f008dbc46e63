#include "battle/entities/EntityExtension.h"

#include "battle/entities/BattleMine.h"
#include "battle/entities/BloodNum.h"
#include "battle/entities/Building.h"
#include "battle/entities/Effect.h"
#include "battle/entities/GFEnemy.h"
#include "battle/entities/GFPlayer.h"
#include "battle/entities/Map.h"
#include "battle/entities/SunDrops.h"
#include "battle/entities/Weapon.h"
#include "battle/screens/BattleHero.h"
#include "battle/screens/BattleSkill.h"
#include "core/GameEntry.h"
#include "core/utils/AssetUtility.h"
#include "datatables/AssetTables.h"
#include "engine/base/Log.h"
#include "heroes/HeroModel.h"
#include "heroes/HeroPanel.h"
#include "rewards/DropCoin.h"
#include "runes/RunePanel.h"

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

template <class Logic>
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
    GameEntry::Entity->ShowEntity<Logic>(id, AssetUtility::GetEntityAsset(row->AssetName), group, priority,
                                         std::move(data));
}

void EntityExtension::ShowGFPlayer(Shared<GFPlayerData> data)
{
    ShowEntity<GFPlayer>("GFPlayer", 90, std::move(data));
}

void EntityExtension::ShowGFEnemy(Shared<GFEnemyData> data)
{
    ShowEntity<GFEnemy>("GFEnemy", 90, std::move(data));
}

void EntityExtension::ShowWeapon(Shared<WeaponData> data)
{
    ShowEntity<Weapon>("Weapon", 30, std::move(data));
}

void EntityExtension::ShowEffect(Shared<EffectData> data)
{
    ShowEntity<Effect>("Effect", 80, std::move(data));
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
    ShowEntity<DropCoin>("Effect", 80, std::move(data));
}

void EntityExtension::ShowBloodNum(Shared<BloodNumData> data)
{
    ShowEntity<BloodNum>("Effect", 80, std::move(data));
}

void EntityExtension::ShowSun(Shared<SunDropsData> data)
{
    ShowEntity<SunDrops>("Effect", 80, std::move(data));
}

void EntityExtension::ShowBattleMine(Shared<BattleMineData> data)
{
    ShowEntity<BattleMine>("Effect", 80, std::move(data));
}

void EntityExtension::ShowBattleSkill(Shared<BattleSkillData> data)
{
    ShowEntity<BattleSkill>("BattleSkill", 90, std::move(data));
}

void EntityExtension::ShowBattleHero(Shared<BattleHeroData> data)
{
    ShowEntity<BattleHero>("BattleSkill", 90, std::move(data));
}

void EntityExtension::ShowBuilding(Shared<BuildingData> data)
{
    ShowEntity<Building>("Building", 90, std::move(data));
}

void EntityExtension::ShowMap(Shared<MapData> data)
{
    ShowEntity<Map>("Map", 90, std::move(data));
}

void EntityExtension::ShowHeroModel(Shared<HeroModelData> data)
{
    ShowEntity<HeroModel>("Map", 0, std::move(data));
}

void EntityExtension::ShowRune(Shared<RuneData> data)
{
    ShowEntity<RunePanel>("Map", 0, std::move(data));
}

void EntityExtension::ShowHero(Shared<HeroData> data)
{
    ShowEntity<HeroPanel>("Map", 0, std::move(data));
}

} // namespace Corvane
