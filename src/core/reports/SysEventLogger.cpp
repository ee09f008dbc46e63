#include "core/reports/SysEventLogger.h"

#include "core/reports/EventLoggerAdapter.h"
#include "core/reports/SysLogEnumNames.h"
#include "core/reports/SysLogEvent.h"
#include "engine/base/Log.h"

namespace Corvane
{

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
    Record({.Function = function, .Action = action});
}

void SysEventLogger::LogEvent(Function function, Second second, Action action)
{
    Record({.Function = function, .Action = action, .FunctionSecond = second});
}

void SysEventLogger::LogEvent(Function function, Action action, Object object, int64_t objectId)
{
    Record({.Function = function, .Action = action, .ActionObject = object, .ActionObjectId = objectId});
}

void SysEventLogger::LogEvent(Function function, Action action, Consume consume, int64_t quantity)
{
    Record({.Function = function, .Action = action, .ConsumeType = consume, .Quantity = quantity});
}

void SysEventLogger::LogEvent(Function function, Action action, Object object, int64_t objectId, Consume consume,
                              int64_t quantity)
{
    Record({.Function = function,
            .Action = action,
            .ActionObject = object,
            .ActionObjectId = objectId,
            .ConsumeType = consume,
            .Quantity = quantity});
}

void SysEventLogger::LogEvent(Function function, Action action, Gain gain, int64_t quantity, Source source)
{
    Record({.Function = function, .Action = action, .GainType = gain, .Quantity = quantity, .Source = source});
}

void SysEventLogger::LogEvent(Function function, Action action, Object object, int64_t objectId, Gain gain,
                              int64_t quantity, Source source)
{
    Record({.Function = function,
            .Action = action,
            .ActionObject = object,
            .ActionObjectId = objectId,
            .GainType = gain,
            .Quantity = quantity,
            .Source = source});
}

void SysEventLogger::LogEvent(Function function, Action action, Object object, int64_t objectId, Gain gain,
                              int64_t gainId, int64_t quantity, Source source)
{
    Record({.Function = function,
            .Action = action,
            .ActionObject = object,
            .ActionObjectId = objectId,
            .GainType = gain,
            .GainId = gainId,
            .Quantity = quantity,
            .Source = source});
}

void SysEventLogger::LogEvent(Function function, Second second, Action action, Object object, int64_t objectId)
{
    Record({.Function = function,
            .Action = action,
            .FunctionSecond = second,
            .ActionObject = object,
            .ActionObjectId = objectId});
}

void SysEventLogger::LogEvent(Function function, Second second, Action action, Consume consume, int64_t quantity)
{
    Record({.Function = function,
            .Action = action,
            .FunctionSecond = second,
            .ConsumeType = consume,
            .Quantity = quantity});
}

void SysEventLogger::LogEvent(Function function, Second second, Action action, Object object, int64_t objectId,
                              int64_t quantity)
{
    Record({.Function = function,
            .Action = action,
            .FunctionSecond = second,
            .ActionObject = object,
            .ActionObjectId = objectId,
            .Quantity = quantity});
}

void SysEventLogger::LogEvent(Function function, Second second, Action action, Object object, int64_t objectId,
                              Gain gain, int64_t quantity, Source source)
{
    Record({.Function = function,
            .Action = action,
            .FunctionSecond = second,
            .ActionObject = object,
            .ActionObjectId = objectId,
            .GainType = gain,
            .Quantity = quantity,
            .Source = source});
}

void SysEventLogger::LogEvent(Function function, Second second, Action action, Object object, int64_t objectId,
                              Gain gain, int64_t gainId, int64_t quantity, Source source)
{
    Record({.Function = function,
            .Action = action,
            .FunctionSecond = second,
            .ActionObject = object,
            .ActionObjectId = objectId,
            .GainType = gain,
            .GainId = gainId,
            .Quantity = quantity,
            .Source = source});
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
