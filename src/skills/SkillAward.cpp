#include "skills/SkillAward.h"

#include "engine/scene/Fields.h"
#include "skills/Skill.h"

namespace Corvane
{

REGISTER_COMPONENT(SkillAward);

void SkillAward::Describe(engine::Fields& f)
{
    f("icon", icon);
    f("levelText", levelText);
    f("firstGet", firstGet);
}

void SkillAward::Fill(const SkillBuy& skill)
{
    Skill::ShowPicture(skill.Id, *icon);
    levelText->Fill(std::to_string(skill.Level));
    firstGet->SetActive(skill.FirstGet);
}

} // namespace Corvane
