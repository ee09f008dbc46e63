#pragma once

#include "battle/entities/EntityData.h"

#include <memory>

namespace Corvane
{

class Entity;

// Shows, finds and hides entities. Nothing is ever destroyed: it is shown under a fresh id and hidden again.
class EntityExtension
{
public:
    // −1, −2, … for the life of the process. Take one first: it can be hidden by it at once.
    static int GenerateSerialId() { return --s_SerialId; }

    static Entity* GetGameEntity(int entityId);
    static void HideEntity(Entity& entity);

    template <class Data>
    using Shared = std::shared_ptr<Data>;

    static void ShowGFPlayer(Shared<GFPlayerData> data);
    static void ShowGFEnemy(Shared<GFEnemyData> data);
    static void ShowWeapon(Shared<WeaponData> data);
    static void ShowEffect(Shared<EffectData> data);
    static void ShowEffect(int typeId, engine::Vec3 place, float keepTime = EffectData::UsualTime); // stands alone
    static void ShowCoin(Shared<DropCoinData> data);
    static void ShowBloodNum(Shared<BloodNumData> data);
    static void ShowSun(Shared<SunDropsData> data);
    static void ShowBattleMine(Shared<BattleMineData> data);
    static void ShowBattleSkill(Shared<BattleSkillData> data);
    static void ShowBattleHero(Shared<BattleHeroData> data);
    static void ShowBuilding(Shared<BuildingData> data);
    static void ShowMap(Shared<MapData> data);
    static void ShowHeroModel(Shared<HeroModelData> data);
    static void ShowRune(Shared<RuneData> data); // the page of the card tab
    static void ShowHero(Shared<HeroData> data); // likewise

private:
    static void ShowEntity(const char* group, int priority, Shared<EntityData> data);

    static inline int s_SerialId = 0;
};

} // namespace Corvane
