#pragma once

#include "state/PlayerState.h"

#include <string>

namespace engine
{
class Text;
}

namespace Corvane
{

struct DRBuilding;

// What screens show of the player's buildings, of the era that they stand in, and of the way to the next one.
class Civilization
{
public:
    // Of every chapter; from there the way leads to the next one.
    static constexpr int LastBuilding = PlayerState::BuildingsInChapter;

    // None where the era has not been written yet.
    static const DRBuilding* Find(int chapter, int building);

    // The player lives where the whole story ends.
    static bool IsLastHome();

    // Whether more coins would buy anything: a soldier, an upgrade, or the next home.
    static bool NeedsCoins();

    // Whoever has beaten the enemy's building may have the next one for nothing.
    static bool IsNextFree();

    // A hand points to the way on: to each home that a victory has paid for, and into the next age as soon as the coins
    // reach for it. The first time, and after a defeat in the first age, the player is led there step by step.
    static bool IsHandDue();

    // The key of a text: "CivName", "CivTime" or "CivInfo" of a building.
    static std::string TextKey(const std::string& what, const DRBuilding& building);
    static std::string PictureAsset(const DRBuilding& building);

    // The number of the chapter, and by how much stronger its enemies are.
    static void ShowTimeline(engine::Text& chapter, engine::Text& difficulty);
};

} // namespace Corvane
