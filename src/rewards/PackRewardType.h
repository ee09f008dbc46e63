#pragma once

namespace Corvane
{

// What offers, mails and chests of quests can hold. Saved mails and templates name the kinds. One with a number is that very
// card, skill, item or hero.
enum class PackRewardType
{
    Diamond,
    Coin,
    BlueBottle,
    RedBottle,
    Key, // for the zombie rush
    Card,
    Skill,
    DoubleCoins,
    Card101,
    Card151,
    Card201,
    Card202,
    Card301,
    Card352,
    Card353,
    Card354,
    Card401,
    Card454,
    Card455,
    Card456,
    Card457,
    Card458,
    Skill1,
    Skill2,
    Skill3,
    Skill4,
    Skill5,
    Skill6,
    Skill7,
    Skill8,
    YellowBottle,
    QuestDailyMedal,
    QuestWeeklyMedal,
    Kingexp,
    PayMoreMedal,
    HeroEquipment118,
    HeroEquipment217,
    HeroEquipment316,
    HeroEquipment417,
    HeroEquipment520,
    Hero1,
    Hero2,
    Hero3,
    Hero4,
    Hero5,
    AdsCard,
    Medal, // the amount is the medal's number
};

} // namespace Corvane
