/*
 * Shows one kind of gift box and sells it for bells. OnCreated fills in the pictures of its
 * rewards once, while Refresh draws the price and the remaining count whenever its owner asks. A
 * press on buy leads to a notice, a hint about missing bells or a question, and just the confirmed
 * question goes on to Open, which makes the purchase and raises OnBought so that listeners can
 * redraw.
 */
#include "events/holiday/GiftBoxUI.h"

#include "core/GameEntry.h"
#include "core/UISoundManager.h"
#include "core/screens/UIExtension.h"
#include "core/utils/AssetUtility.h"
#include "core/visual/ColorUtils.h"
#include "engine/scene/Fields.h"
#include "engine/text/Pattern.h"
#include "events/holiday/ActivityManager.h"
#include "rewards/ItemIconHelper.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(GiftBoxUI);

namespace
{

constexpr engine::Color Left{1, 1, 1, 1}, SoldOut{1, 0.45f, 0.4f, 1};

} // namespace

void GiftBoxUI::Describe(engine::Fields& f)
{
    f("giftBoxId", giftBoxId);
    f("priceText", priceText);
    f("purchaseCountText", purchaseCountText);
    f("buyButton", buyButton);
    f("infoPanel", infoPanel);
    f("Prizes", m_Prizes);
    f("OnGiftBoxBuyClick", &GiftBoxUI::OnGiftBoxBuyClick);
    f("OnGiftBoxInfoClick", &GiftBoxUI::OnGiftBoxInfoClick);
}

void GiftBoxUI::OnDisabled()
{
    // Closes the panel together with the box, so it isn't found open when the box comes back.
    infoPanel->SetActive(false);
}

const DRActivityGiftBoxConfig& GiftBoxUI::Box() const
{
    return *GameEntry::DataTable->GetDataRow<DRActivityGiftBoxConfig>(giftBoxId);
}

void GiftBoxUI::OnCreated()
{
    const auto rewards = ActivityManager::GetGiftBoxRewards(Box());
    for (size_t i = 0; i < infoPanel->ChildCount(); ++i) {
        // Panel and prizes are walked with the same index, so m_Prizes needs at least as many
        // children as infoPanel. With 6 cells and 4 rewards the last 2 are hidden; rewards beyond
        // the cells are not shown.
        engine::SceneObject &cell = infoPanel->Child(i), &prize = m_Prizes->Child(i);
        cell.SetActive(i < rewards.size());
        prize.SetActive(i < rewards.size());
        if (i >= rewards.size())
            continue;
        const std::string picture = ItemIconHelper::GetIconPath(rewards[i]->RewardId);
        AssetUtility::SetAttributeIcon(picture, cell.Find("Icon")->Get<engine::Image>());
        AssetUtility::SetAttributeIcon(picture, prize.Get<engine::Image>());
        cell.Find("Amount")->Get<engine::Text>()->SetContent(std::to_string(rewards[i]->Amount));
    }
}

void GiftBoxUI::Refresh()
{
    const int left = ActivityManager::GetRemainingGiftBoxes(Box());
    priceText->SetContent(std::to_string(Box().Price));
    purchaseCountText->SetContent("×" + std::to_string(left));
    purchaseCountText->SetColor(left > 0 ? Left : SoldOut);
    ColorUtils::SetButtonColorState(*buyButton, left > 0 && CurrencyManager::Instance().GetBell() >= Box().Price);
}

void GiftBoxUI::OnGiftBoxInfoClick()
{
    constexpr double SecondsToRead = 1;
    infoPanel->SetActive(true);
    // Drops the timer of an earlier press. Otherwise a second press at 0.8 seconds would see the
    // panel close at 1 instead of 1.8.
    StopRoutine(m_Info);
    m_Info = CallAfter(SecondsToRead, [this] { infoPanel->SetActive(false); });
}

void GiftBoxUI::OnGiftBoxBuyClick()
{
    UISoundManager::PlayButtonClickSound();
    if (ActivityManager::GetRemainingGiftBoxes(Box()) == 0)
        return ActivityManager::ShowNotice("soldout");
    const auto& texts = *GameEntry::Localization;
    // Positive when bells are lacking: a price of 50 with 30 bells gives 20, which the message
    // names. With 70 bells it is -20, and the question to buy follows.
    const auto missing = Box().Price - CurrencyManager::Instance().GetBell();
    DialogParams question{
        .Mode = 2, .Title = texts.GetString("networkTitle"), .CancelText = texts.GetString("Dialog.CancelButton")};
    // This dialog gets no OnClickConfirm, so confirming it buys nothing.
    if (missing > 0) {
        question.Message = engine::FillPattern(texts.GetString("notEnough"), std::to_string(missing));
        question.ConfirmText = texts.GetString("toGetMore");
    } else {
        question.Message = engine::FillPattern(texts.GetString("useBuy_Part1_Cost"), std::to_string(Box().Price)) +
                           " " +
                           engine::FillPattern(texts.GetString("useBuy_Part2_Confirm"), texts.GetString(Box().Name));
        question.ConfirmText = texts.GetString("Confirm");
        // The answer may come after the box is gone, so the dialog holds a Ref and tests it before
        // use.
        question.OnClickConfirm = [self = engine::Ref<GiftBoxUI>(this)](const framework::UserData&) {
            if (self)
                self->Open();
        };
    }
    UIExtension::OpenDialog(std::move(question));
}

void GiftBoxUI::Open()
{
    const auto reward = ActivityManager::PurchaseGiftBox(Box());
    // An empty result means no purchase took place: no award is shown and nobody is told.
    if (!reward)
        return;
    UIExtension::OpenUIForm(UIFormId::CommonAwardForm, *reward);
    OnBought.Raise();
}

} // namespace Corvane
