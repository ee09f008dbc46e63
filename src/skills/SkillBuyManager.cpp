/*
 * Hands out copies of skills, for bottles or for free. Both ways go through HandleNewSkill, which
 * picks a skill for each copy, adds it to the owned ones and counts it in the save. BuySkill takes
 * the price afterwards, when it is known how many copies came, while GetSkillFree raises the event
 * instead.
 */
#include "skills/SkillBuyManager.h"

#include "core/reports/SysEventLogger.h"
#include "engine/base/Log.h"
#include "framework/settings/SettingComponent.h"
#include "skills/SkillDraw.h"
#include "state/CurrencyManager.h"

#include <algorithm>
#include <set>

namespace Corvane
{
namespace
{

SkillsBefore SkillsNow()
{
    const CurrencyManager& store = CurrencyManager::Instance();
    SkillsBefore now{{}, store.GetSkillAscendCount(1) > 0};
    for (const auto& [id, skill] : SkillShop::GetAllSkills())
        now.All.push_back({id, store.GetSkillBuyCount(id), SkillShop::GetBuyAllSkills().contains(id)});
    return now;
}

} // namespace

engine::Event<int> SkillBuyManager::OnSkillBuySuccess;

bool SkillBuyManager::CanBuy(int count)
{
    return CurrencyManager::Instance().GetBottles() >= PriceOf(count);
}

int SkillBuyManager::GetCopiesLeft()
{
    int left = 0;
    // A skill above the limit counts as 0, so it doesn't eat into the room that the others have:
    // 103 copies give 0, not -3.
    for (const SkillsBefore::Skill& skill : SkillsNow().All)
        left += std::max(MostSkillCopies - skill.Copies, 0);
    return left;
}

bool SkillBuyManager::AreOthersToCome()
{
    return !FirstSkills(SkillsNow()).empty();
}

SkillBuyManager::Drawn SkillBuyManager::BuySkill(int skillId, int count)
{
    if (!CanBuy(count))
        return {};
    // The hold inside HandleNewSkill ends when that returns, before the bottles are taken. This
    // outer one spans the copies and their price.
    const framework::HoldSaves together;
    const Drawn drawn = HandleNewSkill(skillId, count);
    if (drawn.empty())
        return drawn;
    const int copies = static_cast<int>(drawn.size());
    // A batch that was cut short pays by the copy: 7 drawn out of 10 cost 56 bottles instead of
    // 76.
    const int price = copies < count ? std::min(buy10, buy1 * copies) : PriceOf(count);
    CurrencyManager::Instance().AddBottles(-price);
    SysEventLogger::LogEvent({.Function = SysLogEnum::FunctionNameFirst::Skill,
                              .Action = SysLogEnum::ActionType::Buy,
                              .ActionObject = SysLogEnum::ActionObject::Skill,
                              .ActionObjectId = copies,
                              .ConsumeType = SysLogEnum::ConsumeType::BlueBottle,
                              .Quantity = price});
    return drawn;
}

SkillBuyManager::Drawn SkillBuyManager::GetSkillFree(int skillId, int count)
{
    Drawn drawn = HandleNewSkill(skillId, count);
    if (!drawn.empty())
        OnSkillBuySuccess.Raise(skillId);
    return drawn;
}

SkillBuyManager::Drawn SkillBuyManager::HandleNewSkill(int skillId, int count)
{
    const ByArrival<SkillDO>& catalogue = SkillShop::GetAllSkills();
    if (skillId != 0 && !catalogue.contains(skillId)) {
        engine::Log::Warning("There is no skill {0} to be had.", skillId);
        return {};
    }
    if (GetCopiesLeft() == 0)
        return {};

    const framework::HoldSaves together;
    Drawn drawn;
    std::set<int> isNew;
    for (int i = 0; i < count; ++i) {
        // The state is read anew for each copy, because the one just counted can change the next
        // choice: with the fifth copy skill 2 joins skill 1.
        const int id = skillId != 0 ? skillId : DrawSkill(SkillsNow(), GameDice());
        if (id == 0)
            break;
        SkillBO* skill = SkillShop::GetBuyAllSkills().Find(id);
        if (!skill) {
            skill = &SkillShop::GetBuyAllSkills().Put(id, {.Id = id, .Ascend = catalogue.Find(id)->Ascend});
            isNew.insert(id);
        }
        ++skill->BuyCount;
        ++skill->RemainBuyCount;
        // A skill that arrived in this batch stays marked for all its copies in it. The entries of
        // the list point to the same object, so its repeats show the mark too. A later batch that
        // brings it again clears the mark.
        skill->FirstGet = isNew.contains(id);
        drawn.push_back(skill);
        CurrencyManager::Instance().AddSkillBuyCount(id, 1);
    }
    return drawn;
}

} // namespace Corvane
