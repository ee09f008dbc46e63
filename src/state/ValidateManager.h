#pragma once

#include "engine/base/Event.h"

#include <optional>
#include <string>

namespace Corvane
{

template <class T>
class SavedValue;

// What our server's time is good for: whether the device's clock can be trusted with daily rewards, and which week the
// rankings are in. It comes with each access token, and goes on by itself from then on. Days are those of the device.
class ValidateManager
{
public:
    static inline engine::Event<> OnTimeTold;   // for whoever shows less, or gives less, as long as nobody knows
    static inline engine::Event<> OnTimeWanted; // somebody waits for it: the server is asked

    static void SetServerTime(const std::string& text);
    static void ForgetServerTime() { s_ServerTime.reset(); } // a new process begins without it
    static bool IsTimeKnown() { return s_ServerTime.has_value(); }

    static bool IsTimeConfirmed() { return IsTimeKnown() && IsTimeValidated(); } // by our server

    // "Network", "Clock" or "Silence" of our server: texts of that name tell the player.
    static std::string WhyNotConfirmed();

    // The clock may differ by two hours. Before the first token it is trusted as long as there are no rankings.
    static bool IsTimeValidated();

    // Whatever a feature remembers is a moment of the device's clock. More than one day ahead it comes from a time when
    // the clock was wrong, and once that is trusted again, what lay there is now; less is a journey west.
    static bool IsOfWrongClock(double localTime);

    // Brings such a moment back, as the player's save has it. Answers whether it was one.
    static bool Correct(std::string& moment, const char* form);
    static bool Correct(SavedValue<std::string>& moment, const char* form);

    // Whether what comes once a day, and was last taken on that one, is due again. Who flies west, or moves to a device
    // that lives there, has taken today's already.
    static bool IsDayOver(const std::string& day, const char* form);

    // "202605", for the keys of weekly rankings.
    static std::string GetCurrentWeekString();

private:
    static double ServerNow();

    static inline std::optional<double> s_ServerTime; // UTC
    static inline double s_ToldAt = 0;                // by the seconds that have really passed
    static inline bool s_IsReported = false;          // that the clock is wrong
};

} // namespace Corvane
