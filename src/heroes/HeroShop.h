#pragma once

#include "state/PlayerRecords.h"

#include <map>
#include <string>

namespace Corvane
{

struct DRHeroInfo;

// A hero: what is saved of him, with what his row says and the star that his copies have earned.
struct HeroBO : HeroDO
{
    std::string Name;        // key
    std::string AssertsName; // of his portrait
    std::string Category, Rarity, AttackType;
    float Damage = 0, Health = 0; // factors
    int Level = 0;                // his star, 3 to 5
};

// Every hero that there is, and those whom the player owns.
class HeroShop
{
public:
    // Once a run, whoever asks first.
    static void InitializeHero();

    static const std::map<int, HeroBO>& GetAllHeros();
    static std::map<int, HeroBO>& GetBuyHeros();
    static HeroBO* GetBuyHeroById(int id); // none for one whom the player doesn't own

    static const DRHeroInfo* GetHeroConfigById(int id);
    static HeroBO GetNewHeroBO(const DRHeroInfo& row);

private:
    static inline std::map<int, HeroBO> AllHeroes, buyHeroes;
};

} // namespace Corvane
