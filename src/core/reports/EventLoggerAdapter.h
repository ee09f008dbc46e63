#pragma once

namespace Corvane
{

struct AdLogEvent;
class FirebaseEventLogger;
struct SysLogEvent;

// Hands each report to the one who sends it, and makes him when he is not there yet.
class EventLoggerAdapter
{
public:
    static void Record(const SysLogEvent& event);
    static void Record(const AdLogEvent& event);

private:
    static FirebaseEventLogger* EnsureFirebaseLoggerCreated();
};

} // namespace Corvane
