/*
 * Puts an owned card into its cell and passes a tap on to the upgrade screen. Show compares the id
 * with the one shown last, so a card whose level or copies have changed gets new numbers without
 * its pictures being set again.
 */
#include "cards/Card.h"

#include "cards/CardBuyManager.h"
#include "cards/CardUpgradeManager.h"
#include "core/screens/UIExtension.h"
#include "core/utils/AssetUtility.h"
#include "engine/scene/Fields.h"

namespace Corvane
{

REGISTER_COMPONENT(Card);

void Card::Describe(engine::Fields& f)
{
    CardCell::Describe(f);
    f("UpgradeButtonCallBack", &Card::UpgradeButtonCallBack);
}

void Card::Show(const CardBO& card)
{
    // exchange stores the new id and hands back the old one, so m_Id is right for the button even
    // when the pictures stay.
    if (std::exchange(m_Id, card.CardId) != card.CardId)
        ShowPicture(card.CardId, card.Color, *icon, *color);
    ShowLevel(card.Level(), card.RemainBuyCount, CardUpgradeManager::GetUpgradeCost(card.Level()));
}

void Card::ShowPicture(int id, CardColor color, engine::Image& icon, engine::Image& frame)
{
    // The colour's number is the index, so the names must stand in the order of CardColor.
    static constexpr const char* frames[] = {"Equipment_Gold", "Equipment_Purple", "Equipment_blue", "Equipment_Grey"};
    AssetUtility::SetAttributeIcon(AssetUtility::GetUiUpgradeAsset("ca" + std::to_string(id)), &icon);
    AssetUtility::SetAttributeIcon(AssetUtility::GetCardAttributeAsset(frames[static_cast<int>(color)]), &frame);
}

void Card::UpgradeButtonCallBack()
{
    // When the screen doesn't open, the card still counts as new and keeps its mark.
    if (!UIExtension::OpenUIForm(UIFormId::CardUpgradeForm, m_Id))
        return;
    ShowNewMark(false);
    CardBuyManager::SetCardFirstGetStatus(m_Id);
}

} // namespace Corvane
