/*
 * Works out the state of the timed double coins from their saved beginning and the device's clock,
 * so nothing counts down in memory. No saved beginning means not begun, and a negative rest means
 * over. The other questions build on CalculateRemainingTime.
 */
#include "shop/coins/DoubleCoinManager.h"

#include "core/GameEntry.h"
#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "state/CurrencyManager.h"

#include <fmt/format.h>

namespace Corvane
{

void DoubleCoinManager::GetDoubleCoinReward()
{
    // Saved before the event is raised, since listeners work out the time from what is saved.
    CurrencyManager::Instance().SaveDoubleCoins();
    OnDoubleCoinGetSuccess.Raise();
}

std::optional<double> DoubleCoinManager::CalculateRemainingTime()
{
    constexpr double Length = 61 * 60; // so that the first minute still reads 60
    const std::string begin = CurrencyManager::Instance().GetDoubleCoins();
    if (begin.empty())
        return {};
    // A beginning that cannot be read counts as 0, so long ago that the time is over.
    const double passed = engine::Clock::LocalNow() - engine::Dates::Parse(begin, engine::Dates::Second).value_or(0);
    return passed >= 0 && passed < Length ? Length - passed : -1; // a clock that was set back ends it too
}

bool DoubleCoinManager::IsOver()
{
    const auto left = CalculateRemainingTime();
    return left ? *left < 0 : CurrencyManager::Instance().GetBattleCoinMultiply() > 1;
}

std::optional<std::string> DoubleCoinManager::CalculateTimeDifference()
{
    const auto left = CalculateRemainingTime();
    if (!left)
        return {};
    if (*left < 0)
        return "-1";
    // After 90 seconds 3660 - 90 = 3570 are left, 59.5 minutes, cut to 59.
    return fmt::format("{}{}", static_cast<int>(*left / 60), GameEntry::Localization->GetString("short4m"));
}

} // namespace Corvane
