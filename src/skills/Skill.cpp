/*
 * Draws one skill in its cell and opens the upgrade screen for it. Show takes over the skill's id,
 * which UpgradeButtonCallBack later passes to that screen.
 */
#include "skills/Skill.h"

#include "core/screens/UIExtension.h"
#include "core/utils/AssetUtility.h"
#include "engine/scene/Fields.h"
#include "skills/SkillUpgradeForm.h"
#include "skills/SkillUpgradeManager.h"

#include <fmt/format.h>

namespace Corvane
{

REGISTER_COMPONENT(Skill);

void Skill::Describe(engine::Fields& f)
{
    CardCell::Describe(f);
    f("id", id);
    f("star1", star1);
    f("star2", star2);
    f("star3", star3);
    f("equipped", equipped);
    f("UpgradeButtonCallBack", &Skill::UpgradeButtonCallBack);
}

void Skill::Show(const SkillBO& skill)
{
    id = skill.Id;
    ShowPicture(id, *icon);
    // No upgrade cost is asked for at the last level, and a higher level is shown as LastLevel
    // too.
    if (skill.Level >= SkillUpgradeManager::LastLevel)
        ShowLastLevel(SkillUpgradeManager::LastLevel);
    else
        ShowLevel(skill.Level, skill.RemainBuyCount, SkillUpgradeManager::GetUpgradeCost(skill.Level));

    // One star stands in the middle, two beside it.
    star1->Object().SetActive(skill.AscendCount >= 2);
    // An AscendCount of 0 lights none, 1 the middle, 2 the outer two and 3 all of them.
    star2->Object().SetActive(skill.AscendCount % 2 == 1);
    star3->Object().SetActive(skill.AscendCount >= 2);
}

void Skill::ShowPicture(int id, engine::Image& icon)
{
    // Pads the number to two digits: 7 becomes skill07.
    AssetUtility::SetAttributeIcon(AssetUtility::GetSkillAttributeAsset(fmt::format("skill{:02}", id)), &icon);
}

void Skill::SetIsEquip(bool isEquip)
{
    equipped->Object().SetActive(isEquip);
}

void Skill::UpgradeButtonCallBack()
{
    // The mark stays if the screen didn't open.
    if (UIExtension::OpenUIForm(UIFormId::SkillUpgradeForm, SkillToShow{id}))
        ShowNewMark(false);
}

} // namespace Corvane
