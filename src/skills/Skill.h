#pragma once

#include "boosts/CardCell.h"
#include "skills/SkillShop.h"

namespace Corvane
{

// A skill as it lies on its page and on the upgrade screen, with the stars of its ascensions.
class Skill : public CardCell
{
public:
    int Id() const { return id; }
    void Show(const SkillBO& skill);
    void SetIsEquip(bool isEquip);
    void UpgradeButtonCallBack(); // opens its screen
    void PlayLevelUp() { CardCell::PlayLevelUp("skill"); }

    static void ShowPicture(int id, engine::Image& icon);

    void Describe(engine::Fields& f) override;

private:
    int id = 0; // of the template, or of the skill that was shown last
    engine::Ref<engine::Image> star1, star2, star3;
    engine::Ref<engine::Text> equipped;
};

} // namespace Corvane
