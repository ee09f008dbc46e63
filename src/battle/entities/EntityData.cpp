/*
 * Fills in the battle data that takes more than plain assignment: weapons read their table row,
 * fighters start with full health, and clones get their size.
 */
#include "battle/entities/EntityData.h"

#include "core/GameEntry.h"
#include "datatables/BattleTables.h"

namespace Corvane
{
namespace
{

// Whole milliseconds, ties to the even one, in single precision like the table's values.
float ToMilliseconds(float seconds)
{
    // 0.0625 s gives 62.5, which ties to the even 62 and comes back as 0.062.
    return std::nearbyint(seconds * 1000.0f) / 1000.0f;
}

} // namespace

WeaponData::WeaponData(int entityId, int typeId, int ownerId, CampType ownerCamp)
    : AccessoryObjectData(entityId, typeId, ownerId, ownerCamp)
{
    const auto* row = GameEntry::DataTable->GetDataRow<DRWeapon>(typeId);
    if (!row)
        return;
    FlyTimes = ToMilliseconds(row->FlyTimes);
    StartAngle = row->StartAngle;
    EndAngle = static_cast<float>(row->EndAngle);
    RemoveTime = ToMilliseconds(row->RemoveTime);
}

// The row may be null, which gives ID 0. Attack and health come from the caller, not from the row.
GFEnemyData::GFEnemyData(int entityId, int typeId, const DREnemy* row, double attack, double health)
    : EntityData(entityId, typeId), ID(row ? row->Id : 0), HP(health), MaxHP(health), Atk(attack), DrEnemy(row)
{
}

GFPlayerData::GFPlayerData(int entityId, int typeId, const DRPlayer& row, double attack, double health, int food)
    : EntityData(entityId, typeId), ID(row.Id), HP(health), MaxHP(health), Atk(attack), Food(food), DrPlayer(&row)
{
}

void GFPlayerData::ApplySplitClonePresentation(float scale, bool tinted)
{
    // Multiplies the scale it finds, so two calls with 0.5 leave a quarter. Call it before the
    // show, since Entity::OnShow copies Scale to the object.
    Scale = {Scale.x * scale, Scale.y * scale, Scale.z};
    IsClone = true;
    IsTinted = tinted;
}

} // namespace Corvane
