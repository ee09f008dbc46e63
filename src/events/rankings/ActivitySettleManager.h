#pragma once

#include "engine/scene/Component.h"

#include <string>

namespace Corvane
{

// Looks once a minute for weekly contests that are over, and sends a medal by mail for each: also for the week before the
// last, to who was away. It needs an account, and the server's own board of that week.
class ActivitySettleManager : public engine::Component
{
public:
    static void CheckAndSettle();

    void OnStarted() override { StartRoutine(Watch()); }

private:
    engine::Routine Watch();
    static void DoSettle(const std::string& key, int activityId, const std::string& week);
    static void ProcessSettlement(const std::string& key, int activityId, const std::string& week, int rank);
};

} // namespace Corvane
