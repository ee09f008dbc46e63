#include "boosts/CardUpgradeAtrribute.h"

#include "boosts/CardAttributeExtensions.h"
#include "core/utils/AssetUtility.h"
#include "engine/scene/Fields.h"

namespace Corvane
{

REGISTER_COMPONENT(CardUpgradeAtrribute);

void CardUpgradeAtrribute::Describe(engine::Fields& f)
{
    f("description", description);
    f("levelNumber", levelNumber);
    f("levelNumberNext", levelNumberNext);
    f("icon", icon);
    f("up", up);
}

void CardUpgradeAtrribute::Show(CardAttribute attribute, const std::string& now, const std::string& next)
{
    Object().SetActive(true);
    description->SetContent(CardAttributeExtensions::GetDescription(attribute));
    levelNumber->SetContent(now);
    levelNumberNext->SetContent(next);
    up->Object().SetActive(!next.empty());
    AssetUtility::SetAttributeIcon(
        AssetUtility::GetCardAttributeAsset(CardAttributeExtensions::GetResourceName(attribute)), icon.Get());
}

} // namespace Corvane
