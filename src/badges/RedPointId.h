#pragma once

namespace Corvane
{

// The red badges: those of tabs and buttons, and with the parent's name in front those inside.
enum class RedPointId
{
    Dungeons,
    Evolution,
    Cards,
    Shop,
    WheelSpin,
    DailySign,
    Fund,
    Season,
    DoubleCoins,
    Evolution_Upgrades,
    Evolution_Evolution,
    Cards_Cards,
    Cards_Skills,
    Cards_Runes,
    Season_Reward,
    Season_Quest,
    Cards_Hero,
    Cards_Hero_ArmLeft,
    Cards_Hero_ArmRight,
    Cards_Hero_Helmet,
    Cards_Hero_Necklace,
    Cards_Hero_Ring,
    Cards_Hero_Cloth,
    Cards_Hero_List,
    Cards_Hero_Buy,
    Idle,
    Quest,
    Quest_Daily,
    Quest_Weekly,
    PayMore,
    Mail,
};

} // namespace Corvane
