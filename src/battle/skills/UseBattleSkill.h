#pragma once

namespace Corvane
{

// Casts a skill by its SkillType, whoever wants it: the player's button or a card.
void UseBattleSkill(int skillType);

} // namespace Corvane
