#pragma once

#include <cstdint>
#include <map>
#include <string>

namespace engine
{
class SceneObject;
}

namespace Corvane
{

// The reward track of a season: bottles raise its level, and each level gives one thing to everybody and one to whoever
// has activated the second track.
class SeasonRewardManager
{
public:
    static constexpr int LastLevel = 30;

    struct Level
    {
        int Number = 0;
        int64_t Rest = 0, Needed = 0; // bottles towards the next; 0 needed after the last

        float Share() const { return Needed > 0 ? static_cast<float>(Rest) / static_cast<float>(Needed) : 1; }
    };
    static Level CalculateLevel(int64_t bottles);
    static int GetLevel(); // of the player, now
    static std::string Calculate4Icon(); // "30/100", towards the next level

    static void InitSeasonReward();

    // False, and nothing, when there is nothing to claim.
    static bool GetFreeReward(int level, engine::SceneObject& from) { return Claim(level, false, from); }
    static bool GetPayReward(int level, engine::SceneObject& from) { return Claim(level, true, from); }
    static bool CanClaim(int level, bool isPay);
    static bool CanClaim(int level) { return CanClaim(level, false) || CanClaim(level, true); }
    static bool IsClaimed(int level, bool isPay);

    // Amounts by the names of their kinds
    using Rewards = std::map<std::string, int>;
    static Rewards GetRemainRewardList(); // what can be claimed, of this season or of the one that is just over
    static void GetRemainRewardAll(engine::SceneObject& from);
    static Rewards GetPayRewardList();    // of the second track up to the present level
    static Rewards GetPayRewardListAll(); // and to the last one

    static bool GetRedPointStatus4SeasonReward();

private:
    static bool Claim(int level, bool isPay, engine::SceneObject& from, bool isOver = false);
    static Rewards PayRewardsUpTo(int level);
};

} // namespace Corvane
