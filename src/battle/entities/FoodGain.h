#pragma once

#include "battle/entities/Effect.h"

namespace Corvane
{

// Food that somebody has found, and how much. It rises from there and flies to its counter, where it stands already.
class FoodGain : public Effect
{
public:
    void OnShow(const framework::UserData& userData) override;

private:
    engine::Routine FlyHome();
};

} // namespace Corvane
