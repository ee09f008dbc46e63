#pragma once

#include "engine/ui/Text.h"
#include "guides/MenuEntry.h"

namespace Corvane
{

// The season on the main screen: the time that is left and the bottles, or the time until the next one.
class SeasonEntry : public MenuEntry
{
public:
    // The first one explains itself, and each one that is over hands out what was left.
    static bool Introduce(); // answers whether there was something to say

    void Follow() override;
    void Refresh() override;
    void Describe(engine::Fields& f) override;

private:
    void refreshSeasonIconInfo();
    void OpenSeason();

    engine::Ref<engine::Text> seasonTime, seasonDovelBottle, seasonNextTime;
    engine::Ref<engine::SceneObject> seasonDovelBottleIcon;
};

} // namespace Corvane
