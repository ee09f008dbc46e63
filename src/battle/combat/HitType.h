#pragma once

namespace Corvane
{

// How a hit turned out, which is how its number looks. Hero skills bring their own look, named by their effect.
enum class HitType
{
    Common,
    Crit,
    Block,
    LifeSteal,
    HeroSkill103 = 110103,
    HeroSkill104,
    HeroSkill105,
    HeroSkill303 = 110303,
    HeroSkill403 = 110403,
    HeroSkill405 = 110405,
    HeroSkill503 = 110503,
    HeroSkill504,
    HeroSkill505,
    HeroSkill603 = 110603,
    HeroSkill604,
    HeroSkill605,
};

} // namespace Corvane
