#pragma once

#include "state/LevelType.h"
#include "state/PlayerState.h"

#include <string>
#include <vector>

namespace Corvane
{

// So many enemies of a kind, so many seconds after those before them.
struct EnemySpawn
{
    int EnemyId;
    int Count;
    int Delay;
    double Attack = 0, Health = 0; // in rush levels; otherwise the enemy's own row tells them
};

struct Wave
{
    int Index;
    std::vector<EnemySpawn> Spawns;
};

// What a level sends against the player, and what its end is worth: read from its row when it starts.
struct LevelPlan
{
    int MusicId = 0;
    std::string Title; // of rush levels
    std::vector<Wave> Waves;
    int AnnouncedWaves = 1;
    double Difficulty = 1;

    int DefeatNeed = 1; // kills that win a rush level
    int Award = 0;
    int BossSkill = 0;
    std::string SkillInfo;

    int EnemyCount() const;

    // The level that the player has chosen. Throws when its row is missing or malformed.
    static LevelPlan Read(LevelType type);

    // A battlefield's music: the tunes follow the stages.
    static int MusicOfMap(int mapId)
    {
        return mapId % 10 + ((mapId - 60000) / 100 - 1) * PlayerState::BuildingsInChapter;
    }
};

} // namespace Corvane
