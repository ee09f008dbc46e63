#include "battle_flow/entities/BattleHero.h"

namespace Corvane
{

REGISTER_COMPONENT(BattleHero);

void BattleHero::OnShow(const framework::UserData& userData)
{
    Entity::OnShow(userData);
    if (const auto data = GetData<BattleHeroData>(); data && data->ParentTransform)
        Object().SetParent(data->ParentTransform.Get());
}

} // namespace Corvane
