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

// What screens show of the player's buildings and of the era that they stand in.
class Civilization
{
public:
    // Of every chapter; from there the way leads to the next one.
    static constexpr int LastBuilding = PlayerState::BuildingsInChapter;

    // None where the era has not been written yet.
    static const DRBuilding* Find(int chapter, int building);

    // The enemy's last home has fallen, and the coins reach for the way into the next age.
    static bool CanTravel();

    // The key of a text: "CivName", "CivTime" or "CivInfo" of a building.
    static std::string TextKey(const std::string& what, const DRBuilding& building);
    static std::string PictureAsset(const DRBuilding& building);

    // The number of the chapter, and by how much stronger its enemies are.
    static void ShowTimeline(engine::Text& chapter, engine::Text& difficulty);
};

} // namespace Corvane
