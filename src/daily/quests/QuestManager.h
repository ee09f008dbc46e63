#pragma once

namespace Corvane
{

// The names stand in the table Quest.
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

// Daily and weekly quests. Everybody reports to them already; there is no list yet that would count.
class QuestManager
{
public:
    static void ProcessQuest(QuestType, double /*amount*/, bool /*notify*/) {}
};

} // namespace Corvane
