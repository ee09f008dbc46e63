#pragma once

#include "core/reports/SysLogEnum.h"
#include "engine/base/EnumNames.h"

#include <initializer_list>
#include <string>
#include <string_view>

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

// For those who count on from a value: whether there is this name. Asked while compiling.
consteval bool HasName(SysLogEnum::ActionType value, std::initializer_list<std::string_view> parts)
{
    std::string name;
    for (const std::string_view part : parts)
        name += part;
    return engine::EnumNames::OfBlocks<0, 1000, 2000, 3000, 4000>(value) == name;
}

} // namespace Corvane
