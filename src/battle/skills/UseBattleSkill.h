#pragma once

namespace Corvane
{

// Casts a skill, 0 to 17, whoever wants it: the player's button or a card.
void UseBattleSkill(int skillType);

} // namespace Corvane
