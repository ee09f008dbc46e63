/*
 * Fills a row that sets a present value beside the next one. Show is for attributes: it also
 * switches the row on and fetches name and icon, then passes the texts to Write.
 */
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
    Write(CardAttributeExtensions::GetDescription(attribute), now, next);
    AssetUtility::SetAttributeIcon(
        AssetUtility::GetCardAttributeAsset(CardAttributeExtensions::GetResourceName(attribute)), icon.Get());
}

// Leaves the icon and the row's visibility as they are, so whoever calls it directly for something
// other than an attribute sets these himself.
void CardUpgradeAtrribute::Write(const std::string& name, const std::string& now, const std::string& next)
{
    description->SetContent(name);
    levelNumber->SetContent(now);
    levelNumberNext->SetContent(next);
    // Without a next value there is nothing to point to, so the arrow goes.
    up->Object().SetActive(!next.empty());
}

} // namespace Corvane
