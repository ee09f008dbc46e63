/*
 * Fills one place on the results screen from a SkillBuy, with its picture, name and level.
 */
#include "skills/SkillAward.h"

#include "engine/scene/Fields.h"
#include "skills/Skill.h"
#include "skills/SkillShop.h"

namespace Corvane
{

REGISTER_COMPONENT(SkillAward);

void SkillAward::Describe(engine::Fields& f)
{
    f("icon", icon);
    f("levelText", levelText);
    f("Name", m_Name);
    f("Effect", m_Effect);
    f("firstGet", firstGet);
}

void SkillAward::Fill(const SkillBuy& skill)
{
    Skill::ShowPicture(skill.Id, *icon);
    if (const SkillDO* known = SkillShop::GetSkillDO(skill.Id))
        m_Name->SetKey(known->Name);
    levelText->Fill(std::to_string(skill.Level));
    // The mark of a new skill and the Effect text exclude each other: a repeat at level 3 hides
    // the mark and shows 4.
    firstGet->SetActive(skill.FirstGet);
    m_Effect->Object().SetActive(!skill.FirstGet);
    m_Effect->Fill(std::to_string(skill.Level + 1));
}

} // namespace Corvane
