#pragma once

#include "core/reports/SysLogEnum.h"

#include <cstdint>

namespace Corvane
{

struct SysLogEvent;

// Reports what the player does. Callers never wait and never see a failure. Only these combinations mean something to
// those who read the reports.
class SysEventLogger
{
public:
    using Function = SysLogEnum::FunctionNameFirst;
    using Second = SysLogEnum::FunctionNameSecond;
    using Action = SysLogEnum::ActionType;
    using Object = SysLogEnum::ActionObject;
    using Consume = SysLogEnum::ConsumeType;
    using Gain = SysLogEnum::GainType;
    using Source = SysLogEnum::ChangeType;

    static void LogEvent(Function function, Action action);
    static void LogEvent(Function function, Second second, Action action);
    static void LogEvent(Function function, Action action, Object object, int64_t objectId);
    static void LogEvent(Function function, Action action, Consume consume, int64_t quantity);
    static void LogEvent(Function function, Action action, Object object, int64_t objectId, Consume consume,
                         int64_t quantity);
    static void LogEvent(Function function, Action action, Gain gain, int64_t quantity, Source source);
    static void LogEvent(Function function, Action action, Object object, int64_t objectId, Gain gain, int64_t quantity,
                         Source source);
    static void LogEvent(Function function, Action action, Object object, int64_t objectId, Gain gain, int64_t gainId,
                         int64_t quantity, Source source);
    static void LogEvent(Function function, Second second, Action action, Object object, int64_t objectId);
    static void LogEvent(Function function, Second second, Action action, Consume consume, int64_t quantity);
    static void LogEvent(Function function, Second second, Action action, Object object, int64_t objectId,
                         int64_t quantity);
    static void LogEvent(Function function, Second second, Action action, Object object, int64_t objectId, Gain gain,
                         int64_t quantity, Source source);
    static void LogEvent(Function function, Second second, Action action, Object object, int64_t objectId, Gain gain,
                         int64_t gainId, int64_t quantity, Source source);

private:
    static void Record(const SysLogEvent& event);
};

} // namespace Corvane
