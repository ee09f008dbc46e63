#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Corvane
{

// Fills up what is given out anew each day: keys, and views of advertisements. Keys need a clock that can be trusted.
//
// It remembers the last turn of a day in the device's preferences, so a day that passes offline is not made up for.
class DailyRefreshManager : public engine::Component
{
public:
    static inline engine::Event<> OnDayRefreshed;

    int refreshHour = 0; // of the local day, at which a new one begins

    void SimulateDayPass();

    void Describe(engine::Fields& f) override;
    void OnStarted() override;

private:
    engine::Routine Check();
    double RefreshPoint(double localTime) const; // the last one at or before it
    void Remember(double point);
    static void Refresh();

    double m_LastRefreshPoint = 0; // local
};

} // namespace Corvane
