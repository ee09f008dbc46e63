#pragma once

#include "engine/base/Event.h"

#include <optional>
#include <string>

namespace Corvane
{

// A new player's hour of double battle coins. It begins when he wants, once.
class DoubleCoinManager
{
public:
    static inline engine::Event<> OnDoubleCoinGetSuccess;

    static void GetDoubleCoinReward();

    // It has passed, or would add nothing because the coins are multiplied for good.
    static bool IsOver();
    // "59m"; none before the hour has begun, and "-1" after it.
    static std::optional<std::string> CalculateTimeDifference();

private:
    static std::optional<double> CalculateRemainingTime(); // seconds, below 0 when it is over
};

} // namespace Corvane
