#pragma once

#include "core/GameEntry.h"
#include "datatables/ProgressionTables.h"

#include <string>

namespace Corvane
{

// What screens show of a hero's skill. A row's id is the hero's × 100 + the star.
class HeroSkillHelper
{
public:
    static const DRHeroSkill* GetHeroSkillDR(int id) { return GameEntry::DataTable->GetDataRow<DRHeroSkill>(id); }

    // Key of its description, empty for none.
    static std::string GetSkillDesc(int id)
    {
        const DRHeroSkill* row = GetHeroSkillDR(id);
        return row ? row->Desc : "";
    }
    static std::string GetSkillDesc(int heroId, int star) { return GetSkillDesc(heroId * 100 + star); }
};

} // namespace Corvane
