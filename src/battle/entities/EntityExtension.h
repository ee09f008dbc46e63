#pragma once

#include "battle/entities/EntityData.h"

#include <memory>

namespace Corvane
{

// Shows the entities of a battle.
class EntityExtension
{
public:
    template <class Data>
    using Shared = std::shared_ptr<Data>;

    static void ShowGFPlayer(Shared<GFPlayerData> data);
    static void ShowGFEnemy(Shared<GFEnemyData> data);
    static void ShowWeapon(Shared<WeaponData> data);
    static void ShowEffect(Shared<EffectData> data);
    static void ShowEffect(int typeId, engine::Vec3 place, float keepTime = EffectData::UsualTime); // stands alone
    static void ShowFoodGain(engine::Vec3 place, int amount, float size = 1); // only tells it: the caller adds the food
    static void ShowBloodNum(Shared<BloodNumData> data);
    static void ShowSun(Shared<SunDropsData> data);
    static void ShowBattleMine(Shared<BattleMineData> data);
    static void ShowBattleSkill(Shared<BattleSkillData> data);
    static void ShowBattleHero(Shared<BattleHeroData> data);
    static void ShowBuilding(Shared<BuildingData> data);
    static void ShowMap(Shared<MapData> data);

    // Puts a unit of the present level into the field, without a base that sends it.
    static void AddPlayerEntity(engine::SceneObject& parent, int slot);
    static void AddEnemyEntity(engine::SceneObject& parent, int slot);
};

} // namespace Corvane
