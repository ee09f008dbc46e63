#include "battle_flow/entities/BattleSkill.h"

namespace Corvane
{

REGISTER_COMPONENT(BattleSkill);

void BattleSkill::OnShow(const framework::UserData& userData)
{
    Entity::OnShow(userData);
    if (const auto data = GetData<BattleSkillData>(); data && data->ParentTransform)
        Object().SetParent(data->ParentTransform.Get());
}

} // namespace Corvane
