#pragma once

#include "battle/entities/EntityData.h"

namespace Corvane
{

// A soldier or hero as an entity: hands the data of its show to the components beside it.
class GFPlayer : public Entity
{
public:
    double atk = 1, maxHealth = 100; // before the boosts of the collections
    int food = 1;                    // what it cost
    float blockChance = 0, criticalChance = 0, criticalDamage = 0;

    void OnShow(const framework::UserData& userData) override;
    void OnHide(bool isShutdown, const framework::UserData& userData) override;

    // None while it is hidden.
    std::shared_ptr<const GFPlayerData> GetPlayerData() const { return m_GFPlayerData; }
    int GetHeroId() const { return m_GFPlayerData ? m_GFPlayerData->HeroId : 0; } // 0 for soldiers

    void OnDie();

private:
    void TakeChances(); // of blocks and critical hits, by what the player has collected

    std::shared_ptr<const GFPlayerData> m_GFPlayerData;
};

} // namespace Corvane
