/*
 * Shows a piece of equipment: name and rarity, up to two gifts to the hero who wears it, and the
 * boost at its level and the next. The texts come from the table row, the numbers of the boost
 * from quality and level. A bubble can be opened as well; tapping again, its timer or switching
 * the component off closes it, each through CloseBubble.
 */
#include "heroes/equipment/EquipmentFacts.h"

#include "boosts/BoostText.h"
#include "boosts/CardAttributeExtensions.h"
#include "boosts/CardColorExtensions.h"
#include "core/GameEntry.h"
#include "core/utils/AssetUtility.h"
#include "core/visual/AnimationUtils.h"
#include "datatables/ProgressionTables.h"
#include "engine/scene/Fields.h"
#include "heroes/equipment/EquipmentRules.h"
#include "heroes/equipment/HeroAttributeHelper.h"
#include "heroes/equipment/HeroEquipmentShop.h"

#include <fmt/format.h>

namespace Corvane
{

REGISTER_COMPONENT(EquipmentFacts);

namespace
{

constexpr double BubbleSeconds = 1.2;

} // namespace

void EquipmentFacts::Describe(engine::Fields& f)
{
    f("title", title);
    f("rarity", rarity);
    f("equipAttrOneObject", m_One.row);
    f("equipAttrOne", m_One.text);
    f("equipAttrOneIcon", m_One.icon);
    f("equipAttrTwoObject", m_Two.row);
    f("equipAttrTwo", m_Two.text);
    f("equipAttrTwoIcon", m_Two.icon);
    f("attrObject", attrObject);
    f("bubbleObject", bubbleObject);
    f("ShowBubble", &EquipmentFacts::ShowBubble);
}

void EquipmentFacts::Show(const HeroEquipmentBO& item)
{
    const DRHeroEquipmentInfo* row = HeroEquipmentShop::GetHeroEquipmentConfig(item.id);
    if (!row)
        return;
    Object().SetActive(true);
    title->SetKey(HeroEquipmentShop::EQUIP_PREFIX + std::to_string(item.id));
    rarity->SetKey(row->Rarity);
    rarity->SetColor(CardColorExtensions::GetColor(CardColorExtensions::FromRarityString(row->Rarity)));
    m_One.Show(row->HeroAttribute1, row->HeroAttribute1Value);
    m_Two.Show(row->HeroAttrubute2, row->HeroAttribute2Value);

    // At level 3 the first quality has 1.01 + 2 × 0.01, shown as "×1.03"; the fourth at level 2
    // has 1.0055, cut to "×1.005". Seven digits hide the tail of the float.
    const auto boost = [&item](int level) { return fmt::format("×{:.7g}", EquipmentBoost(item.Quality(), level)); };
    if (const auto attribute = CardAttributeExtensions::GetCardAttributeFromString(row->CardAttrubute))
        attrObject->Show(*attribute, boost(item.Level), boost(item.Level + 1));
}

// The attribute must be a known one, for the helper throws otherwise; Gift::Show therefore returns
// early on an empty one.
std::string EquipmentFacts::GiftToHero(const std::string& attribute, float value)
{
    const auto& texts = *GameEntry::Localization;
    const std::string name = texts.GetString(HeroAttributeHelper::GetAttributeDescByString(attribute));
    return texts.GetString("Equipment.ForHero", name + " +" + PercentText(value));
}

void EquipmentFacts::Gift::Show(const std::string& attribute, float value) const
{
    row->SetActive(!attribute.empty());
    if (attribute.empty())
        return;
    text->SetContent(GiftToHero(attribute, value));
    AssetUtility::SetAttributeIcon(
        AssetUtility::GetCardAttributeAsset(HeroAttributeHelper::GetAttributeAssetsByString(attribute)), icon.Get());
}

void EquipmentFacts::TellGifts()
{
    for (const Gift& gift : {m_One, m_Two})
        AnimationUtils::JumpUp(*gift.row);
}

void EquipmentFacts::Hide()
{
    Object().SetActive(false);
    attrObject->Object().SetActive(false);
}

void EquipmentFacts::ShowBubble()
{
    // Must be read before CloseBubble, which switches the bubble off.
    const bool isShown = bubbleObject->IsActiveSelf();
    CloseBubble();
    if (isShown)
        return;
    bubbleObject->SetActive(true);
    m_Closing = CallAfter(BubbleSeconds, [this] { CloseBubble(); });
}

void EquipmentFacts::CloseBubble()
{
    // Without this, a bubble opened at 0 s, closed at 0.5 and opened again at 1 would be closed by
    // the first timer at 1.2.
    StopRoutine(m_Closing);
    bubbleObject->SetActive(false);
}

} // namespace Corvane
