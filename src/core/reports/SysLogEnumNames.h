#pragma once

#include "core/reports/SysLogEnum.h"

#include <optional>
#include <string>

namespace Corvane
{

// What the service receives for a value: its name, or its number when it has none.
std::string NameOf(SysLogEnum::FunctionNameFirst value);
std::string NameOf(SysLogEnum::FunctionNameSecond value);
std::string NameOf(SysLogEnum::ActionType value);
std::string NameOf(SysLogEnum::ActionObject value);
std::string NameOf(SysLogEnum::ConsumeType value);
std::string NameOf(SysLogEnum::GainType value);
std::string NameOf(SysLogEnum::ChangeType value);
std::string NameOf(SysLogEnum::AdActionType value);

} // namespace Corvane
