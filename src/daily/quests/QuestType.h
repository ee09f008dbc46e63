#pragma once

namespace Corvane
{

// What quests count. The names stand in the table Quest.
enum class QuestType
{
    login,
    defeat,
    produce,
    collectCoin,
    produceFood,
    ads,
    card,
    hero,
    civUpgrade,
    pay,
    ageUpgrade,
    actWin,
    kingexp,
    wheel,
    battleHero,
    idleQuick,
    shopAds,
};

} // namespace Corvane
