/*
 * Copies the star, the sound and the showing time out of a table row, and plays that sound unless
 * it is 0.
 */
#include "battle/heroes/HeroSkillBase.h"

#include "core/SoundExtension.h"
#include "datatables/ProgressionTables.h"

namespace Corvane
{

HeroSkillBase::HeroSkillBase(const DRHeroSkill& row)
    : keeptime(row.KeepTime), atkSound(row.AtkSound), m_UnlockStar(row.Star)
{
}

void HeroSkillBase::PlaySkillSound() const
{
    if (atkSound != 0)
        SoundExtension::PlaySound(atkSound);
}

} // namespace Corvane
