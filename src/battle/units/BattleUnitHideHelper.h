#pragma once

namespace Corvane
{

class Enemy;
class Player;
class PlayerHealth;

// Lets units forget the effects that they remember, before they are hidden: those are hidden on their own. The results
// count what was forgotten.
class BattleUnitHideHelper
{
public:
    static int PreparePlayerForHide(Player* player, PlayerHealth* health);
    static int PrepareEnemyForHide(Enemy* enemy);
    static int PrepareAllLoadedBattleUnitsForExit();
};

} // namespace Corvane
