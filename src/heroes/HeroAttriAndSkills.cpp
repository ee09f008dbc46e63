/*
 * Shows three skills and two battle bonuses of one hero. Show walks the skills together with the
 * stars 3, 4 and 5, switches between the open and the locked look, and lets ShowSkill fill in the
 * open ones. ShowSkill is static and keeps no state, so HeroEquipForm can use it with its own
 * texts and images.
 */
#include "heroes/HeroAttriAndSkills.h"

#include "boosts/BoostText.h"
#include "core/utils/AssetUtility.h"
#include "engine/scene/Fields.h"
#include "heroes/HeroManager.h"
#include "heroes/HeroSkillHelper.h"

namespace Corvane
{

REGISTER_COMPONENT(HeroAttriAndSkills);

void HeroAttriAndSkills::Describe(engine::Fields& f)
{
    // The first skill is bound by hand, as it has no locked look; the loop begins with index 1,
    // which gives skill2Desc.
    f("skill1Desc", m_Skills[0].desc);
    f("skill1Icon", m_Skills[0].icon);
    for (size_t i = 1; i < m_Skills.size(); ++i) {
        const std::string skill = "skill" + std::to_string(i + 1);
        f(skill + "Desc", m_Skills[i].desc);
        f(skill + "Icon", m_Skills[i].icon);
        f(skill + "Object", m_Skills[i].object);
        f(skill + "UnlockObject", m_Skills[i].unlockObject);
        f(skill + "UnlockStarObject", m_Skills[i].unlockStarObject);
        f.Optional(skill + "UnlockDesc", m_Skills[i].unlockDesc);
    }
    f("damageDesc", damageDesc);
    f("healthDesc", healthDesc);
}

void HeroAttriAndSkills::Show(const HeroBO& hero)
{
    constexpr int FirstStar = 3;
    for (int star = FirstStar; const Skill& skill : m_Skills) {
        const bool isOpen = hero.Level >= star;
        if (skill.object) {
            skill.object->SetActive(isOpen);
            skill.unlockObject->SetActive(!isOpen);
            skill.unlockStarObject->SetActive(!isOpen);
        }
        // For a hero at star 3, the skill of star 5 says MoreSkills, and that of star 4 says
        // StarReady or GetAgain, depending on his copies.
        if (skill.unlockDesc)
            skill.unlockDesc->SetKey(star > hero.Level + 1           ? "Heroes.MoreSkills"
                                     : HeroManager::CanUpgrade(hero) ? "Heroes.StarReady"
                                                                     : "Heroes.GetAgain");
        if (isOpen)
            ShowSkill(hero.id, star, *skill.desc, *skill.icon);
        ++star;
    }
    const auto percent = [](float share, const char* of) {
        return PercentText(share) + " " + GameEntry::Localization->GetString(of);
    };
    damageDesc->SetContent(percent(hero.Damage, "heroBaseDamageDesc"));
    healthDesc->SetContent(percent(hero.Health, "heroBaseHealthDesc"));
}

void HeroAttriAndSkills::ShowSkill(int heroId, int star, engine::Text& desc, engine::Image& icon)
{
    // Hero 6 at star 4 asks for 604. A row with Id 604 takes the icon heroskill602; with no row,
    // text and icon stay as they were.
    const DRHeroSkill* row = HeroSkillHelper::GetHeroSkillDR(heroId * 100 + star);
    if (!row)
        return;
    desc.SetKey(row->Desc);
    AssetUtility::SetAttributeIcon(AssetUtility::GetHeroAttributeAsset("heroskill" + std::to_string(row->Id - 2)),
                                   &icon);
}

} // namespace Corvane
