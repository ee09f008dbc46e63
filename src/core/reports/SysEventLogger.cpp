#include "core/reports/SysEventLogger.h"

#include "core/reports/EventLoggerAdapter.h"
#include "core/reports/SysLogEnumNames.h"
#include "core/reports/SysLogEvent.h"
#include "engine/base/Log.h"

namespace Corvane
{
namespace
{

// Put together from what the overloads know.
struct Report : SysLogEvent
{
    Report(SysEventLogger::Function function, SysEventLogger::Action action,
           std::optional<SysEventLogger::Second> second = {})
    {
        Function = function;
        Action = action;
        FunctionSecond = second;
    }
    Report& On(SysEventLogger::Object object, int64_t id)
    {
        ActionObject = object;
        ActionObjectId = id;
        return *this;
    }
    Report& Of(int64_t quantity)
    {
        Quantity = quantity;
        return *this;
    }
    Report& Costs(SysEventLogger::Consume consume, int64_t quantity)
    {
        ConsumeType = consume;
        return Of(quantity);
    }
    Report& Brings(SysEventLogger::Gain gain, int64_t quantity, SysEventLogger::Source source,
                   std::optional<int64_t> id = {})
    {
        GainType = gain;
        GainId = id;
        Source = source;
        return Of(quantity);
    }
};

} // namespace

void SysEventLogger::Record(const SysLogEvent& event)
{
    try {
        EventLoggerAdapter::Record(event);
    }
    catch (const std::exception& error) {
        engine::Log::Error("LogEvent Error: {0}", error.what());
    }
}

void SysEventLogger::LogEvent(Function function, Action action)
{
    Record(Report(function, action));
}

void SysEventLogger::LogEvent(Function function, Second second, Action action)
{
    Record(Report(function, action, second));
}

void SysEventLogger::LogEvent(Function function, Action action, Object object, int64_t objectId)
{
    Record(Report(function, action).On(object, objectId));
}

void SysEventLogger::LogEvent(Function function, Action action, Consume consume, int64_t quantity)
{
    Record(Report(function, action).Costs(consume, quantity));
}

void SysEventLogger::LogEvent(Function function, Action action, Object object, int64_t objectId, Consume consume,
                              int64_t quantity)
{
    Record(Report(function, action).On(object, objectId).Costs(consume, quantity));
}

void SysEventLogger::LogEvent(Function function, Action action, Gain gain, int64_t quantity, Source source)
{
    Record(Report(function, action).Brings(gain, quantity, source));
}

void SysEventLogger::LogEvent(Function function, Action action, Object object, int64_t objectId, Gain gain,
                              int64_t quantity, Source source)
{
    Record(Report(function, action).On(object, objectId).Brings(gain, quantity, source));
}

void SysEventLogger::LogEvent(Function function, Action action, Object object, int64_t objectId, Gain gain,
                              int64_t gainId, int64_t quantity, Source source)
{
    Record(Report(function, action).On(object, objectId).Brings(gain, quantity, source, gainId));
}

void SysEventLogger::LogEvent(Function function, Second second, Action action, Object object, int64_t objectId)
{
    Record(Report(function, action, second).On(object, objectId));
}

void SysEventLogger::LogEvent(Function function, Second second, Action action, Consume consume, int64_t quantity)
{
    Record(Report(function, action, second).Costs(consume, quantity));
}

void SysEventLogger::LogEvent(Function function, Second second, Action action, Object object, int64_t objectId,
                              int64_t quantity)
{
    Record(Report(function, action, second).On(object, objectId).Of(quantity));
}

void SysEventLogger::LogEvent(Function function, Second second, Action action, Object object, int64_t objectId,
                              Gain gain, int64_t quantity, Source source)
{
    Record(Report(function, action, second).On(object, objectId).Brings(gain, quantity, source));
}

void SysEventLogger::LogEvent(Function function, Second second, Action action, Object object, int64_t objectId,
                              Gain gain, int64_t gainId, int64_t quantity, Source source)
{
    Record(Report(function, action, second).On(object, objectId).Brings(gain, quantity, source, gainId));
}

// --- text form ------------------------------------------------------------------------------------------------------

std::string SysLogEvent::ToString() const
{
    const auto joined = [](const std::string& name, const std::optional<int64_t>& id) {
        return id ? name + ":" + std::to_string(*id) : name;
    };
    const std::string feature =
        FunctionSecond ? NameOf(Function) + "." + NameOf(*FunctionSecond) : NameOf(Function);
    const std::string object = ActionObject ? joined(NameOf(*ActionObject), ActionObjectId) : "-";
    const std::string change = ConsumeType ? "Consume_" + NameOf(*ConsumeType)
                               : GainType  ? joined("Gain_" + NameOf(*GainType), GainId)
                                           : "-";
    return feature + "|" + NameOf(Action) + "|" + object + "|" + change + "|" +
           (Quantity ? std::to_string(*Quantity) : "-") + "|" + (Source ? NameOf(*Source) : "-");
}

} // namespace Corvane
