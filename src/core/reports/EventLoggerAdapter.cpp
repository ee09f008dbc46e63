/*
 * Passes system and ad events to the single FirebaseEventLogger, creating its object under the
 * world root at the first report.
 */
#include "core/reports/EventLoggerAdapter.h"

#include "core/reports/FirebaseEventLogger.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace Corvane
{

FirebaseEventLogger* EventLoggerAdapter::EnsureFirebaseLoggerCreated()
{
    if (!FirebaseEventLogger::Instance())
        engine::SceneObject::Create("FirebaseEventLogger", &engine::World::Root()).Add<FirebaseEventLogger>();
    // Asked again because a new logger enters itself as the instance in OnCreated. If there is
    // still none, the report is dropped with a warning.
    FirebaseEventLogger* const logger = FirebaseEventLogger::Instance();
    if (!logger)
        engine::Log::Warning("SysEventLogger: FirebaseEventLogger未初始化，事件未记录");
    return logger;
}

void EventLoggerAdapter::Record(const SysLogEvent& event)
{
    if (FirebaseEventLogger* logger = EnsureFirebaseLoggerCreated())
        logger->Record(event);
}

void EventLoggerAdapter::Record(const AdLogEvent& event)
{
    if (FirebaseEventLogger* logger = EnsureFirebaseLoggerCreated())
        logger->RecordAd(event);
}

} // namespace Corvane
