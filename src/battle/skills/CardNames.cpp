// What happens after a choice has a name: that of its card, for a moment, over those whom it concerns.

#include "battle/buffs/BattleBuffForm.h"
#include "battle/buffs/BattleBuffRuntimeManager.h"
#include "battle/entities/EntityExtension.h"
#include "battle/skills/NewSkillsBattleSkill.h"
#include "battle/units/Enemy.h"
#include "battle/units/Player.h"

#include <algorithm>

namespace Corvane
{
namespace
{

using Skills = NewSkillsBattleSkill;

constexpr int CardName = 70061;
constexpr float Height = 3.6f, RowHeight = 1.6f; // above their heads, and below the bars of the houses
constexpr float FarthestOut = 5;                 // from the middle, so that long names stay in the picture
constexpr float KeepTime = 1.6f;

template <class Unit>
float MiddleOf(const std::vector<Unit*>& units, engine::Vec3 home)
{
    float sum = 0;
    for (const Unit* unit : units)
        sum += unit->Object().Position().x;
    return units.empty() ? home.x : sum / static_cast<float>(units.size());
}

float PlaceOf(BattleBuffType type)
{
    using enum BattleBuffType;
    switch (type) {
    case Freeze:
    case Meteors:
    case Push:
    case Chaos:
    case BlackHole:
        return MiddleOf(Skills::CollectEnemies(), Skills::GetEnemySidePosition());
    case Necromancy:
    case Missile:
    case Mine:
        return Skills::GetBattlefieldCenter().x;
    case Buff: // those who are still to come
        return Skills::GetPlayerSidePosition().x;
    default:
        return IsDecoyBuffType(type) ? Skills::GetPlayerSidePosition().x
                                     : MiddleOf(Skills::CollectSoldiers(), Skills::GetPlayerSidePosition());
    }
}

void ShowNames(const BattleBuffRuntimeManager::Options& cards)
{
    const float middle = Skills::GetBattlefieldCenter().x;
    const float out = cards.size() > 1 ? 0 : FarthestOut; // a list stands between the bars of the houses
    float y = Height;
    for (const BattleBuffOption& card : cards) {
        if (card.BuffType == BattleBuffType::AddFood)
            continue; // it flies to its counter
        auto name = std::make_shared<EffectData>(Entity::GenerateSerialId(), CardName);
        name->Position = {std::clamp(PlaceOf(card.BuffType), middle - out, middle + out), y};
        name->KeepTime = KeepTime;
        name->Text = BattleBuffForm::GetBuffDisplayName(card.BuffType);
        EntityExtension::ShowEffect(std::move(name));
        y += RowHeight;
    }
}

const auto s_NamesOfCards = BattleBuffRuntimeManager::OnCardsPlayed.Subscribe(&ShowNames);

} // namespace
} // namespace Corvane
