#pragma once

#include "battle/buffs/BattleBuffType.h"
#include "battle/enemies/Field.h"
#include "battle/units/Player.h"
#include "skills/SkillType.h"

#include <vector>

namespace Corvane
{

// Two sides, and skills for the player.
class SkillField : public Field
{
protected:
    struct Friend
    {
        engine::Vec2 at{7, 0};
        double attack = 10, health = 100;
        int heroId = 0; // of a hero
    };
    // They appear together, and have made their entrance.
    std::vector<Player*> SendSoldiers(const std::vector<Friend>& friends);
    Player& SendSoldier(const Friend& one) { return *SendSoldiers({one}).front(); }

    // As a tap on the skill's button does it, without any training. Answers its strength.
    static float CastByButton(SkillType skill);
    // As a card of a buff choice does it.
    static void CastByCard(SkillType skill, float strength, BattleBuffQuality quality = BattleBuffQuality::Blue);

    // All soldiers, in the order in which they appeared.
    static std::vector<Player*> Soldiers();
};

} // namespace Corvane
