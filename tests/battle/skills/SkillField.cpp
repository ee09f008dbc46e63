/*
 * Puts soldiers on the field and casts skills on behalf of the skill tests. SendSoldiers shows one
 * entity for each entry and returns the players in the order of the list. A skill can be cast
 * through the player's button, which returns the strength at level 1 for working out expected
 * values, or through a card, whose strength and quality the test chooses.
 */
#include "battle/skills/SkillField.h"

#include "battle/buffs/BattleBuffRuntimeManager.h"
#include "battle/entities/EntityExtension.h"
#include "battle/skills/NewSkillsBattleSkill.h"
#include "battle/skills/UseBattleSkill.h"
#include "battle/units/GFPlayer.h"
#include "core/GameEntry.h"
#include "datatables/BattleTables.h"
#include "skills/SkillShop.h"
#include "state/CurrencyManager.h"

namespace Corvane
{
namespace
{

constexpr int AnySoldier = 100101, FirstHero = 100000;

} // namespace

std::vector<Player*> SkillField::SendSoldiers(const std::vector<Friend>& friends)
{
    std::vector<int> ids;
    for (const Friend& one : friends) {
        const DRPlayer& row =
            *GameEntry::DataTable->GetDataRow<DRPlayer>(one.heroId ? FirstHero + one.heroId : AnySoldier);
        ids.push_back(Entity::GenerateSerialId());
        auto data = std::make_shared<GFPlayerData>(ids.back(), row.AssetName, row, one.attack, one.health, 3);
        data->Position = one.at;
        data->HeroId = one.heroId;
        EntityExtension::ShowGFPlayer(std::move(data));
    }
    // Waits for the last id only, so the list may not be empty. The 1.05 s after it pass on the
    // field too, and units already there go on acting meanwhile.
    driver.Until([&] { return GameEntry::Entity->HasEntity(ids.back()); }, 1, "the soldiers did not appear");
    driver.Wait(1.05);
    std::vector<Player*> players;
    for (const int id : ids)
        players.push_back(Entity::GetGameEntity(id)->Object().Get<Player>());
    return players;
}

float SkillField::CastByButton(SkillType skill)
{
    UseBattleSkill(SkillCast::ByPlayer(skill));
    return SkillShop::GetSkillDO(RowOf(skill))->StrengthAt(1);
}

void SkillField::CastByCard(SkillType skill, float strength, BattleBuffQuality quality)
{
    BattleBuffRuntimeManager::ExecuteInstantSkill(skill, strength, quality);
}

std::vector<Player*> SkillField::Soldiers()
{
    return NewSkillsBattleSkill::CollectSoldiers();
}

} // namespace Corvane
