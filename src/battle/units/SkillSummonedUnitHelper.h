#pragma once

namespace Corvane
{

class GFPlayer;

// Tells units that skills have put on the field from soldiers that were paid for.
class SkillSummonedUnitHelper
{
public:
    // Whether Recover leaves a unit alone: heroes, clones, and whom a skill has called.
    static bool ShouldSkipRecover(const GFPlayer* unit);

    static bool IsDecoyPlayerRow(int playerId) { return playerId >= 100991 && playerId <= 100995; }
    static bool IsKnownSkillSummonPlayerRow(int playerId)
    {
        return (playerId >= 100096 && playerId <= 100099) || IsDecoyPlayerRow(playerId);
    }
};

} // namespace Corvane
