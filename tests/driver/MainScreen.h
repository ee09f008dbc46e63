#pragma once

#include "driver/Driver.h"
#include "state/CurrencyManager.h"

#include <gtest/gtest.h>

namespace Corvane
{

// What a test plays that begins with a new player, at the moment when the main screen opens.
class MainScreen : public testing::Test
{
protected:
    MainScreen() { game.Until("StartBtn", 30); }

    static CurrencyManager& Store() { return CurrencyManager::Instance(); }

    Driver game;
};

} // namespace Corvane
