#pragma once

#include "core/screens/UGuiForm.h"

namespace Corvane
{

// The first hero is free. Whoever is chosen fights in the battle that begins at once.
class HeroChoiceForm : public UGuiForm
{
public:
    // A player without heroes who may have one: he chooses before he does anything else.
    static bool IsDue();
    static void TryOpenAfterStory2();

    void ChoiceHero(int num); // his id

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;
};

} // namespace Corvane
