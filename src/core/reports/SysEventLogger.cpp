/*
 * Hands reports on to the adapter, and writes one as a line of six fields separated by bars.
 * Whatever derives from std::exception while a report is passed on ends here as an error in the
 * log, so the caller's own work goes on.
 */
#include "core/reports/SysEventLogger.h"

#include "core/reports/EventLoggerAdapter.h"
#include "core/reports/SysLogEnumNames.h"
#include "engine/base/Log.h"

namespace Corvane
{

void SysEventLogger::LogEvent(const SysLogEvent& event)
{
    try {
        EventLoggerAdapter::Record(event);
    }
    catch (const std::exception& error) {
        engine::Log::Error("LogEvent Error: {0}", error.what());
    }
}

std::string SysLogEvent::ToString() const
{
    // Tests for presence, not for value: an id of 0 is still written.
    const auto joined = [](const std::string& name, const std::optional<int64_t>& id) {
        return id ? name + ":" + std::to_string(*id) : name;
    };
    const std::string feature =
        FunctionSecond ? NameOf(Function) + "." + NameOf(*FunctionSecond) : NameOf(Function);
    const std::string object = ActionObject ? joined(NameOf(*ActionObject), ActionObjectId) : "-";
    // A cost goes before a gain. If both are set, neither the gain nor its id appears.
    const std::string change = ConsumeType ? "Consume_" + NameOf(*ConsumeType)
                               : GainType  ? joined("Gain_" + NameOf(*GainType), GainId)
                                           : "-";
    return feature + "|" + NameOf(Action) + "|" + object + "|" + change + "|" +
           (Quantity ? std::to_string(*Quantity) : "-") + "|" + (Source ? NameOf(*Source) : "-");
}

} // namespace Corvane
