#include "rewards/DailyBonusRewardType.h"

#include "engine/base/EnumNames.h"

#include <stdexcept>

namespace Corvane
{

DailyBonusRewardType DailyBonusRewardTypeParser::FromString(std::string_view name)
{
    if (const auto type = engine::EnumNames::Find<DailyBonusRewardType>(name))
        return *type;
    throw std::invalid_argument("There is no reward '" + std::string(name) + "'.");
}

} // namespace Corvane
