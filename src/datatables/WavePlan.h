#pragma once

#include <functional>
#include <string_view>
#include <vector>

namespace Corvane
{

// One entry of a wave: so many enemies of a kind, after a delay in seconds.
struct SubWaveConfig
{
    int EnemyId;
    int EnemyCount;
    int Delay;
};

// A group of a wave.
struct WaveConfigs
{
    std::vector<SubWaveConfig> SubWaves;
};

// Reads the groups of a wave, "enemy:count,enemy:count|seconds;…". Throws when the text is malformed.
std::vector<WaveConfigs> ParseSubWaveConfig(std::string_view config, int& totalEnemyCount);

// Reads the numbers of an enemy list, "enemy|attack|health;…". A piece that is no number is reported and left out.
std::vector<double> ParseEnemyList(std::string_view input, const std::function<void(std::string_view)>& onBadPiece);

} // namespace Corvane
