#include "battle/skills/SkillField.h"
#include "battle/units/GFPlayer.h"
#include "core/GameEntry.h"

namespace Corvane
{
namespace
{

using Buff = SkillField;

// Long after the cast, and in its strength; a card's goes first. Heroes take none.
TEST_F(Buff, WaitsForASoldierOfItsOwn)
{
    const float own = CastByButton(SkillType::Buff);
    CastByCard(SkillType::Buff, 200);
    EXPECT_EQ(SendSoldier({.at = {5, 2}, .attack = 10, .heroId = 1}).playerHealth->atk, 10);
    for (const auto& [percent, size] : {std::pair(200.0f, 1.65f), {own, 1.5f}, {0.0f, 1.0f}}) {
        const Player& soldier = SendSoldier({.attack = 10});
        EXPECT_NEAR(soldier.playerHealth->atk, 10 + percent / 10, 1e-4);
        driver.Wait(0.7);
        EXPECT_NEAR(soldier.Object().LocalScale().y, size, 1e-3f);
        GameEntry::Entity->HideEntity(*soldier.gfPlayer);
    }
}

} // namespace
} // namespace Corvane
