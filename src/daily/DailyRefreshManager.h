#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "state/SavedValue.h"

namespace Corvane
{

// Fills up what is given out anew each day: keys, and views of advertisements. Keys need a clock that can be trusted,
// and come later on a day that begins without one.
class DailyRefreshManager : public engine::Component
{
public:
    static inline engine::Event<> OnDayRefreshed;

    // When the day turned last, "MM/dd/yyyy HH:mm:ss", and for which day the dungeons' keys were given, "yyyy-MM-dd".
    static inline SavedValue<std::string> LastRefreshPoint{"LastRefreshPoint"}, RushKeysDay{"rushKeysDayKey"};

    int refreshHour = 0; // of the local day, at which a new one begins

    void SimulateDayPass();

    void Describe(engine::Fields& f) override;
    void OnStarted() override;

private:
    engine::Routine Check();
    void CheckDay();
    static bool GiveKeys(double point, double lastPoint); // whether it was time
    double RefreshPoint(double localTime) const;          // the last one at or before it
    static void Refresh();
};

} // namespace Corvane
