/*
 * Puts a localized speech bubble under its owner at a local position and shows it until Reset
 * hides it.
 */
#include "guides/ShopTips.h"

#include "core/LocalStringUtils.h"

namespace Corvane
{

REGISTER_COMPONENT(ShopTips);

void ShopTips::OnCreated()
{
    LocalStringUtils::UpdateLocalization(Object());
}

void ShopTips::Init(engine::SceneObject& owner, float x, float y)
{
    Object().SetParent(&owner);
    Object().SetLocalPosition({x, y, 0});
    Object().SetActive(true);
}

} // namespace Corvane
