#pragma once

#include "framework/settings/SettingComponent.h"

namespace Corvane
{

class GameExtension
{
public:
    // Writes the first-run value of every entry that is missing, and saves nothing.
    static void GameSettingInit(framework::SettingComponent& setting);
};

} // namespace Corvane
