#pragma once

#include <string_view>

#include "engine/base/Math.h"

namespace Corvane
{

// Notes from the time when a feature was written. They are switched off for good and write nothing.
class DebugUtils
{
public:
    static void Log(std::string_view) {}
    static void LogWarning(std::string_view) {}
    static void LogError(std::string_view) {}

    static void UpdateLogStatus(bool enabled) { _IsLogEnabled = enabled; }
    static void UpdateWarningStatus(bool enabled) { _IsWarningEnabled = enabled; }
    static void UpdateErrorStatus(bool enabled) { _IsErrorEnabled = enabled; }
    static void UpdateLogColor(engine::Color color) { _LogColor = color; }
    static void UpdateWarningColor(engine::Color color) { _WarningColor = color; }
    static void UpdateErrorColor(engine::Color color) { _ErrorColor = color; }

private:
    static inline bool _IsLogEnabled = true, _IsWarningEnabled = true, _IsErrorEnabled = true;
    static inline engine::Color _LogColor, _WarningColor{1, 0.92156863f, 0.015686275f, 1}, _ErrorColor{1, 0, 0, 1};
};

} // namespace Corvane
