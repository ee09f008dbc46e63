#pragma once

#include "engine/base/Event.h"
#include "rewards/PackRewardType.h"

#include <array>
#include <utility>

namespace Corvane
{

struct PackReward
{
    PackRewardType Type{};
    int Count = 0;
};

// The three boxes of each stage. A single battle there unlocks them: the first two by its kills, the last one by a win. All
// of this is about the stage that the map shows, which is also the one where a battle is fought.
class BuildingPackManager
{
public:
    static constexpr int BoxCount = 3;
    static constexpr int box1TargetPer = 30, box2TargetPer = 70, box3TargetPer = 100; // percent of the stage's enemies
    static constexpr int box3TargetNum = 1000; // kills that a win adds

    struct Box
    {
        bool getReward = false, canGetReward = false; // was opened; can be opened now
        int TargetPer = 0;
        std::array<PackReward, 2> Rewards;
    };

    static inline engine::Event<> OnOneBattleOverSuccess;

    static void ProcessCount(int kills);
    static void CaculateProcessCount(); // a battle is over

    static Box GetCurBuildingPackBuyNum(int boxNum); // 1 to 3
    static void SaveOpened(int boxNum);

    // Whether a box can be opened on an earlier and on a later stage of the chapter.
    static std::pair<bool, bool> GetRemainReward();

    static int GetEnemyCount();
};

} // namespace Corvane
