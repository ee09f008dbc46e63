#pragma once

#include "framework/settings/SettingComponent.h"

#include <memory>

namespace Corvane
{

struct RewardItem
{
    int RewardId = 0; // see ItemIconHelper
    int Amount = 0;
    int Quality = 0;
    std::shared_ptr<framework::HoldSaves> Price = {}; // is saved together with what it buys
};

} // namespace Corvane
