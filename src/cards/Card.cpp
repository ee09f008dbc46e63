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
    f("icon", icon);
    f("color", color);
    f("levelText", levelText);
    f("levelBar", levelBar);
    f("levelBarText", levelBarText);
    f("levelUp", levelUp);
    f("firstGet", firstGet);
    f("levelUpSkeleton", levelUpSkeleton);
    f("UpgradeButtonCallBack", &Card::UpgradeButtonCallBack);
}

void Card::Show(const CardBO& card)
{
    if (std::exchange(m_Id, card.CardId) != card.CardId)
        ShowPicture(card.CardId, card.Color, *icon, *color);

    const int needed = CardUpgradeManager::GetUpgradeCost(card.Level());
    const bool isFull = card.RemainBuyCount >= needed;
    levelText->Fill(std::to_string(card.Level()));
    levelBarText->SetContent(std::to_string(card.RemainBuyCount) + "/" + std::to_string(needed));
    levelBar->SetFillAmount(static_cast<float>(card.RemainBuyCount) / static_cast<float>(needed));
    levelBar->SetColor(isFull ? engine::Color{0, 1, 0, 1} : engine::Color{0.5f, 0.5f, 0.5f, 1});
    levelUp->SetColor({0, 1, 0, isFull ? 1.0f : 0.0f});
}

void Card::ShowPicture(int id, CardColor color, engine::Image& icon, engine::Image& frame)
{
    static constexpr const char* frames[] = {"Equipment_Gold", "Equipment_Purple", "Equipment_blue", "Equipment_Grey"};
    AssetUtility::SetAttributeIcon(AssetUtility::GetUiUpgradeAsset("ca" + std::to_string(id)), &icon);
    AssetUtility::SetAttributeIcon(AssetUtility::GetCardAttributeAsset(frames[static_cast<int>(color)]), &frame);
}

void Card::ShowNewMark(bool shown)
{
    firstGet->SetActive(shown);
}

void Card::PlayLevelUp()
{
    levelUpSkeleton->Object().SetActive(true);
    levelUpSkeleton->Play("card", false);
}

void Card::UpgradeButtonCallBack()
{
    if (!UIExtension::OpenUIForm(UIFormId::CardUpgradeForm, m_Id))
        return;
    ShowNewMark(false);
    CardBuyManager::SetCardFirstGetStatus(m_Id);
}

} // namespace Corvane
