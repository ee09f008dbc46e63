/*
 * Passes the data of a show to EnemyHealth and Enemy, prepares the enemy before the base class
 * hides him, and turns his death into a hide.
 */
#include "battle/units/GFEnemy.h"

#include "battle/units/BattleUnitHideHelper.h"
#include "battle/units/Enemy.h"
#include "battle/units/EnemyHealth.h"
#include "datatables/BattleTables.h"
#include "engine/base/Log.h"

namespace Corvane
{

REGISTER_COMPONENT(GFEnemy);

void GFEnemy::OnShow(const framework::UserData& userData)
{
    Entity::OnShow(userData);
    const auto data = GetData<GFEnemyData>();
    if (!data || !data->DrEnemy) {
        engine::Log::Error("Targetable object data is invalid.");
        return;
    }
    const DREnemy& row = *data->DrEnemy;
    // Before Init, because it clears isBoss and would wipe out a mark set there.
    Object().Get<EnemyHealth>()->SetAtkHealth(data->Atk, data->MaxHP, row.DropCoin, row.HpFixY);
    Object().Get<Enemy>()->Init(*data);
}

void GFEnemy::OnHide(bool isShutdown, const framework::UserData& userData)
{
    BattleUnitHideHelper::PrepareEnemyForHide(Object().Get<Enemy>());
    Entity::OnHide(isShutdown, userData);
}

void GFEnemy::OnDie()
{
    HideEntity(*this);
}

} // namespace Corvane
