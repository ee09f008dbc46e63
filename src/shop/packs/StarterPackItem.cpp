/*
 * Gives one reward of the starter pack, which StarterPackForm::Take asks of each item in turn. The
 * type's name comes from the template and is looked up at that moment; an unknown one is logged
 * and gives nothing, while the other items go on.
 */
#include "shop/packs/StarterPackItem.h"

#include "cards/CardBuyManager.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "rewards/PackRewards.h"

namespace Corvane
{

REGISTER_COMPONENT(StarterPackItem);

namespace
{

constexpr std::string_view StarterKinds[] = {"Diamond", "Coin", "BlueBottle", "Key"};
constexpr PackRewards HeldByStarter{StarterKinds, true};

} // namespace

void StarterPackItem::Describe(engine::Fields& f)
{
    f("packRewardType", packRewardType);
    f("packRewardTypeId", packRewardTypeId);
    f("rewardCount", rewardCount);
}

void StarterPackItem::Give()
{
    const auto type = engine::EnumNames::Find<PackRewardType>(packRewardType);
    if (!type)
        return engine::Log::Error("There is no reward '{0}'.", packRewardType);
    // StarterKinds has no Card, so a card takes its own way, by packRewardTypeId.
    if (*type != PackRewardType::Card)
        return HeldByStarter.Give(*type, rewardCount, Object());
    CardBuyManager::GetFreeCardById(packRewardTypeId, 1);
    PackRewards::Fly(Object(), rewardCount, FlyType::Card202Ui);
}

} // namespace Corvane
