/*
 * Turns enum values into text: a lookup over blocks of values gives the name, and an empty result
 * is replaced by the decimal number, so a nameless 7 becomes "7". The overloads differ only in the
 * block starts that they pass.
 */
#include "core/reports/SysLogEnumNames.h"

#include "engine/base/EnumNames.h"

namespace Corvane
{
namespace
{

template <auto... Firsts, class E>
std::string Name(E value)
{
    const std::string_view name = engine::EnumNames::OfBlocks<Firsts...>(value);
    return name.empty() ? std::to_string(static_cast<int>(value)) : std::string(name);
}

} // namespace

std::string NameOf(SysLogEnum::FunctionNameFirst value)
{
    return Name<0, 16>(value);
}
std::string NameOf(SysLogEnum::FunctionNameSecond value)
{
    return Name<0>(value);
}
std::string NameOf(SysLogEnum::ActionType value)
{
    // HasName in the header uses the same starts. Change both together, or the check while
    // compiling and the text at run time may disagree.
    return Name<0, 1000, 2000, 3000, 4000>(value);
}
std::string NameOf(SysLogEnum::ActionObject value)
{
    return Name<0>(value);
}
std::string NameOf(SysLogEnum::ConsumeType value)
{
    return Name<0>(value);
}
std::string NameOf(SysLogEnum::GainType value)
{
    return Name<0>(value);
}
std::string NameOf(SysLogEnum::ChangeType value)
{
    return Name<0>(value);
}
std::string NameOf(SysLogEnum::AdActionType value)
{
    return Name<0>(value);
}

} // namespace Corvane
