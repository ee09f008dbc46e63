#pragma once

namespace Corvane
{

struct FoodProduce
{
    float FoodSpeed = 0; // food a second with this many upgrades
    int FoodPrice = 0;   // coins for the next
    bool IsMax = false;  // there is no next
};

struct BuildingPrice
{
    int BuildingBlood = 0;      // the base's health with this many upgrades
    int BuildingBloodPrice = 0; // coins for the next
    bool IsMax = false;
};

// What the two upgrades of the base give and cost. Beyond the last step the last one answers, marked as such.
class CivilizationManager
{
public:
    static FoodProduce GetFoodProduce(int boughtUpgrades);
    static BuildingPrice GetBuildingPrice(int civilizationLevel, int boughtUpgrades);
};

} // namespace Corvane
