#pragma once

#include "state/SavedValue.h"

#include <array>
#include <string>

namespace Corvane
{

// Diamonds for what the camp reaches, at each of some milestones twice: once for everybody, and once for whoever has
// activated the fund.
class FundManager
{
public:
    struct Milestone
    {
        int Chapter = 0, Building = 0;

        std::string Name() const { return std::to_string(Chapter) + "-" + std::to_string(Building); }
        int Value() const { return PlayerState::BuildingsInChapter * Chapter + Building; }
    };
    static constexpr std::array<Milestone, 13> fundIndex = {{{1, 2}, {1, 4}, {1, 6}, {2, 2}, {2, 4}, {3, 1}, {4, 1},
                                                             {5, 1}, {6, 1}, {7, 1}, {8, 1}, {9, 1}, {10, 1}}};

    static inline SavedValue<bool> IsActivated{"fundActivateKey"};
    static inline SavedValue<bool> IsKnown{"fundFirstOpenKey"}; // its screen was open

    static int GetProgress(); // of the camp, comparable with the milestones' values
    static bool IsReached(const Milestone& milestone) { return GetProgress() >= milestone.Value(); }

    static bool isOpen();
    static bool Introduce(); // opens its screen, unless it was open before
    static bool HasReward(const Milestone& milestone); // that the player can take
    static bool GetRemainReward();
    static bool GetRedPointStatus4Fund();

    // False, and nothing, when it was claimed before or is not due.
    static bool GetFreeReward(const Milestone& milestone, int diamonds) { return Claim(milestone, diamonds, false); }
    static bool GetPayReward(const Milestone& milestone, int diamonds) { return Claim(milestone, diamonds, true); }

private:
    static bool Claim(const Milestone& milestone, int diamonds, bool isPay);
};

} // namespace Corvane
