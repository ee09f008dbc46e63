/*
 * Plays the whole story battle by battle for a player who spends nothing but what his battles pay.
 * Each turn fights the current stage, banks the coins, moves the stage on after a win and then
 * either evolves for free or buys soldiers and food. All of this changes one Setup that lasts into
 * the next battle, so what is bought after a defeat tells in the next try. The functions for
 * collections only scale the totals of a Setup.
 */
#include "Campaign.h"

#include <algorithm>
#include <cmath>

namespace balance
{

namespace
{

constexpr int LastBuilding = 6;
constexpr int BattlesBeforeEvolving = 3; // feature 6 of the table SystemOpen
constexpr size_t MostBattles = 200;

class ThriftyPlayer
{
public:
    ThriftyPlayer(const Tables& tables, const Setup& collections) : m_Tables(tables), m_Setup(collections)
    {
        m_Setup.chapter = m_Setup.stage = 1;
        BeginBuilding(1);
    }

    Campaign Play(uint32_t seed)
    {
        Campaign campaign;
        while (!campaign.finished && campaign.battles.size() < MostBattles) {
            const uint32_t number = static_cast<uint32_t>(campaign.battles.size());
            // The cards go into a copy for this fight alone. Kept in m_Setup, their factors would
            // pile up with every battle.
            CampaignBattle battle{m_Setup, Fight(m_Tables, WithFirstCards(m_Setup), seed + number)};
            battle.coins = m_Coins += battle.result.coins;
            // Has to come before the stage moves on, or a win at stage 5 would already count as
            // one at stage 6.
            m_HasPassed |= battle.result.won && m_Setup.stage == LastBuilding;
            if (battle.result.won)
                m_Setup.stage = std::min(m_Setup.stage + 1, LastBuilding);
            campaign.battles.push_back(battle);

            campaign.finished = m_HasPassed && !m_Tables.buildings.Find(40000 + (m_Setup.chapter + 1) * 100 + 1);
            if (!campaign.finished && campaign.battles.size() >= BattlesBeforeEvolving && Evolve())
                campaign.battles.back().bought = "evolved";
            else
                Spend(campaign.battles.back());
        }
        return campaign;
    }

private:
    void BeginBuilding(int building)
    {
        m_Setup.building = building;
        m_Setup.units = 1;
        m_Setup.foodUpgrades = m_Setup.healthUpgrades = 0;
        m_Coins = 0;
    }

    // Only what is free. In the first chapter each evolution sets the enemy back to his first building.
    bool Evolve()
    {
        const bool isLast = m_Setup.building == LastBuilding;
        // With building 2 he waits until stage 3 is reached. The last building has no later stage
        // to wait for, so there a win at stage 6 decides.
        if (isLast ? !m_HasPassed : m_Setup.building >= m_Setup.stage)
            return false;
        BeginBuilding(isLast ? 1 : m_Setup.building + 1);
        if (isLast)
            ++m_Setup.chapter;
        if (isLast || m_Setup.chapter == 1)
            m_Setup.stage = 1;
        m_HasPassed = false;
        return true;
    }

    bool Pay(double price)
    {
        if (m_Coins < price)
            return false;
        m_Coins -= price;
        return true;
    }

    // He saves for the next soldier, and improves the camp when he has all three.
    void Spend(CampaignBattle& after)
    {
        while (m_Setup.units < 3 && Pay(m_Tables.Soldier(m_Setup.chapter, m_Setup.building, m_Setup.units + 1).Price)) {
            after.bought += "soldier " + std::to_string(++m_Setup.units) + " ";
            ++after.soldiers;
        }
        if (m_Setup.units < 3)
            return;
        const int before = m_Setup.foodUpgrades;
        // With no upgrade made it looks for row 2 and pays the price in row 1, so the price in the
        // last row is never asked. Find comes first because Pay takes the coins at once.
        while (m_Tables.food.Find(m_Setup.foodUpgrades + 2) &&
               Pay(Tables::Get(m_Tables.food, m_Setup.foodUpgrades + 1).FoodPrice))
            ++m_Setup.foodUpgrades;
        if (m_Setup.foodUpgrades > before)
            after.bought += "food to " + std::to_string(m_Setup.foodUpgrades);
    }

    const Tables& m_Tables;
    Setup m_Setup;
    double m_Coins = 0;
    bool m_HasPassed = false;
};

} // namespace

Setup WithFirstCards(Setup setup)
{
    constexpr int cardsOpen = 3;
    if (setup.chapter == 1 && setup.building < cardsOpen)
        return setup;
    setup.damage *= 1.3;
    setup.health *= 1.15;
    setup.food *= 1.15;
    return setup;
}

Setup WithCollections(Setup setup, double strength)
{
    // Collections make no more food than that until the story ends. What a late stage asks for beyond them comes from
    // the soldiers of the next home.
    constexpr double shareOfFood = 0.4, mostFood = 8;
    // Strength 32 gives 32^0.4 = 4 for food and 32 / 4 = 8 for damage and health, and √(8 × 8) × 4
    // is 32 again. Above about 181 food stays at 8 and the other two take the rest.
    const double food = std::min(std::pow(strength, shareOfFood), mostFood);
    setup.damage *= strength / food;
    setup.health *= strength / food;
    setup.food *= food;
    return setup;
}

Campaign PlayCampaign(const Tables& tables, const Setup& collections, uint32_t seed)
{
    return ThriftyPlayer(tables, collections).Play(seed);
}

} // namespace balance
