#pragma once

namespace Corvane
{

struct SkillCast;

// Whoever wants it: the player's button or a card.
void UseBattleSkill(const SkillCast& cast);

} // namespace Corvane
