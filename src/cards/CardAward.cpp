/*
 * Fills one place on the screen of drawn cards. Picture, rarity and the mark for new cards come
 * from the draw itself, while name and effect come from the owned card. So the card has to be
 * among the player's cards before Fill is called.
 */
#include "cards/CardAward.h"

#include "boosts/CardAttributeExtensions.h"
#include "boosts/CardColorExtensions.h"
#include "cards/Card.h"
#include "cards/CardShop.h"
#include "core/GameEntry.h"
#include "core/utils/AssetUtility.h"
#include "engine/scene/Fields.h"

#include <algorithm>
#include <iterator>
#include <vector>

namespace Corvane
{

REGISTER_COMPONENT(CardAward);

void CardAward::Describe(engine::Fields& f)
{
    f("icon", icon);
    f("color", color);
    f("levelText", levelText);
    f("firstGet", firstGet);
    f("Name", m_Name);
    f("Effect", m_Effect);
    f("Raised1", m_Raised[0]);
    f("Raised2", m_Raised[1]);
    f("Raised3", m_Raised[2]);
}

void CardAward::Fill(const CardBuy& card)
{
    Card::ShowPicture(card.Id, card.BuyCardColor, *icon, *color);
    levelText->SetContent(CardColorExtensions::ToRarityString(card.BuyCardColor));
    firstGet->SetActive(card.FirstGet);
    // For a card that isn't owned, name and effect are left as they were.
    if (const CardBO* owned = CardShop::GetBuyAllCards().Find(card.Id)) {
        m_Name->SetKey(owned->Name);
        ShowEffect(*owned, !card.FirstGet);
    }
}

void CardAward::ShowEffect(const CardBO& card, bool isCopy)
{
    std::vector<CardAttribute> raised;
    // For a copy the list stays empty, and the loop below then hides all three pictures. A boost
    // of 0 at the first level means that the card doesn't raise that attribute.
    if (!isCopy)
        std::ranges::copy_if(CardBoosts, std::back_inserter(raised),
                             [&card](CardAttribute attribute) { return card.BoostAt(attribute, 1) > 0; });
    for (size_t i = 0; i < m_Raised.size(); ++i) {
        m_Raised[i]->Object().SetActive(i < raised.size());
        if (i < raised.size())
            AssetUtility::SetAttributeIcon(
                AssetUtility::GetCardAttributeAsset(CardAttributeExtensions::GetResourceName(raised[i])),
                m_Raised[i].Get());
    }
    // Several have room for their pictures only.
    m_Effect->Object().SetActive(isCopy || raised.size() == 1);
    // A copy of a card at level 1 announces level 2. A new card that raises only damage shows its
    // picture and its description; one that raises damage and health shows two pictures, and the
    // text is hidden.
    m_Effect->SetContent(isCopy           ? GameEntry::Localization->GetString("Cards.Copy", card.Level() + 1)
                         : raised.empty() ? ""
                                          : CardAttributeExtensions::GetDescription(raised[0]));
}

} // namespace Corvane
