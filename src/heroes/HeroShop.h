#pragma once

#include "boosts/ByArrival.h"
#include "state/PlayerRecords.h"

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
    float Damage = 0, Health = 0; // factors of a soldier's, without what he wears
    int Level = 0;                // his star, 3 to 5
    bool ShowHero = false;        // the one whom the hero panel shows

    std::string DamageText() const; // "Attack 150%" of a soldier
    std::string HealthText() const;
};

// Every hero that there is, and those whom the player owns.
class HeroShop
{
public:
    static void InitializeHero(); // once a run and player, whoever asks first

    static const ByArrival<HeroBO>& GetAllHeros();
    static ByArrival<HeroBO>& GetBuyHeros();
    static HeroBO* GetBuyHeroById(int id); // none for one whom the player doesn't own
    static HeroBO& AddNewHeroBO(const HeroBO& hero);

    static const DRHeroInfo* GetHeroConfigById(int id);
    static HeroBO GetNewHeroBO(const DRHeroInfo& row);
    static std::string PortraitOf(int heroId); // 0 for an empty slot
};

} // namespace Corvane
