/*
 * Draws one place for a hero and answers taps on it. What it shows comes from HeroManager by slot
 * number and is read anew at each drawing and each tap, so the component itself remembers nothing
 * but its number and its parts. A tap ends in an event, in the hero list, or in a dialog that
 * explains or sells a closed place.
 */
#include "heroes/HeroSlotForm.h"

#include "core/GameEntry.h"
#include "core/LocalStringUtils.h"
#include "core/screens/MapTabs.h"
#include "core/screens/UIExtension.h"
#include "core/utils/AssetUtility.h"
#include "engine/scene/Fields.h"
#include "heroes/HeroManager.h"

namespace Corvane
{

REGISTER_COMPONENT(HeroSlotForm);

namespace
{

constexpr float SelectedSize = 1.3f;

} // namespace

void HeroSlotForm::Describe(engine::Fields& f)
{
    f("slotNum", slotNum);
    f.Optional("Locked", m_Locked);
    f("bgDefault", bgDefault);
    f("equipIcon", equipIcon);
    f("OnTap", &HeroSlotForm::OnTap);
}

void HeroSlotForm::Show(bool isSelected)
{
    const bool isOpen = HeroManager::IsSlotOpen(slotNum);
    if (m_Locked)
        m_Locked->SetActive(!isOpen);
    const HeroBO* hero = HeroManager::GetEquippedHeroBySlot(slotNum);
    bgDefault->SetActive(isOpen && !hero);
    equipIcon->Object().SetActive(hero);
    if (hero)
        AssetUtility::SetAttributeIcon(AssetUtility::GetHeroAttributeAsset(hero->AssertsName), equipIcon.Get());
    // The size is set in both cases, so a place that is no longer selected shrinks back from 1.3
    // to 1.
    const float size = isSelected ? SelectedSize : 1;
    equipIcon->Object().SetLocalScale({size, size, 1});
}

void HeroSlotForm::OnTap()
{
    const HeroBO* hero = HeroManager::GetEquippedHeroBySlot(slotNum);
    // A closed place is dealt with first: a price above 0 means that it is for sale. An empty
    // place and one whose hero is already shown both lead to the list.
    if (!HeroManager::IsSlotOpen(slotNum)) {
        if (HeroManager::GetSlotOpenPrice(slotNum) > 0)
            BuyHero();
        else
            TellWhenOpen();
    } else if (hero && !hero->ShowHero)
        OnShowHero.Raise(slotNum);
    else
        UIExtension::OpenUIForm(UIFormId::HeroListForm);
}

// The second place opens by itself.
void HeroSlotForm::TellWhenOpen()
{
    DialogParams params;
    params.Mode = 1;
    params.Title = GameEntry::Localization->GetString("networkTitle");
    params.Message = GameEntry::Localization->GetString("Heroes.SecondAt");
    UIExtension::OpenDialog(std::move(params));
}

void HeroSlotForm::BuyHero()
{
    const auto text = [](const char* key) { return GameEntry::Localization->GetString(key); };
    // Two texts make one message: for slot 3, "BuyHero_Part1" gets the price and "BuyHero_Part2"
    // the 3.
    const auto message = [&](const std::string& key) {
        const auto fill = [&](const char* part, int number) {
            return LocalStringUtils::ReplaceContent4BracketedOrNum(text((key + part).c_str()), std::to_string(number));
        };
        return fill("_Part1", HeroManager::GetSlotOpenPrice(slotNum)) + fill("_Part2", slotNum);
    };

    DialogParams params;
    params.Mode = 2;
    params.Title = text("networkTitle");
    params.CancelText = text("Dialog.CancelButton");
    if (HeroManager::IsSlotBuyable(slotNum)) {
        params.Message = message("BuyHero");
        params.ConfirmText = text("Confirm");
        // The dialog answers later, when the slot may be gone, hence the Ref and its check. The
        // place is redrawn only if the purchase succeeds.
        params.OnClickConfirm = [slot = engine::Ref<HeroSlotForm>(this)](const framework::UserData&) {
            if (slot && HeroManager::BuyHeroSlot(slot->slotNum))
                slot->Show(false);
        };
    } else {
        params.Message = message("BuyHeroNotEnough");
        params.ConfirmText = text("BuyDiamond");
        params.OnClickConfirm = [](const framework::UserData&) { MapTabs::OnWanted.Raise(MapTabs::Shop); };
    }
    UIExtension::OpenDialog(std::move(params));
}

} // namespace Corvane
