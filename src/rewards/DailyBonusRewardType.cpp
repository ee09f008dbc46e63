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

FlyType RewardUiDescriptions::GetRewardUiDescription(DailyBonusRewardType type)
{
    using enum DailyBonusRewardType;
    switch (type) {
    case Diamond:
        return FlyType::DiamondsUi;
    case BlueBottle:
        return FlyType::SkillUi;
    case RedBottle:
        return FlyType::RuneUi;
    case Key:
        return FlyType::KeyUi;
    case Card101:
        return FlyType::Card101Ui;
    case Card151:
        return FlyType::Card151Ui;
    case Card201:
        return FlyType::Card201Ui;
    case Card202:
        return FlyType::Card202Ui;
    case Card301:
        return FlyType::Card301Ui;
    case Card401:
        return FlyType::Card401Ui;
    default:
        break;
    }
    if (type >= Skill1 && type <= Skill8)
        return static_cast<FlyType>(static_cast<int>(FlyType::Skill1Ui) + static_cast<int>(type) -
                                    static_cast<int>(Skill1));
    return FlyType::CoinUi;
}

} // namespace Corvane
