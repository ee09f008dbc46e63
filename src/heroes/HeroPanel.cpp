/*
 * Shows one equipped hero at a time with his figure, equipment, stars and skills, and sells
 * equipment draws. OnEnabled subscribes to hero, equipment and currency events, then refreshes,
 * shows the guide and opens a wanted sub screen; OnDisabled takes back subscriptions, arrow and
 * figure. Which hero is on display is a mark set through HeroManager::ShowHeroOfSlot, and
 * RefreshForm reads it back from there. The figure is tracked apart, by the pair m_ModelOf and
 * _heroModelId, which are both 0 when there is none.
 */
#include "heroes/HeroPanel.h"

#include "badges/RedPointManager.h"
#include "core/GameEntry.h"
#include "core/LocalStringUtils.h"
#include "core/screens/UIExtension.h"
#include "core/visual/ColorUtils.h"
#include "engine/scene/Fields.h"
#include "guides/DailyGuideManager.h"
#include "heroes/HeroManager.h"
#include "heroes/HeroSlotForm.h"
#include "heroes/equipment/HeroDrawManager.h"
#include "heroes/equipment/HeroEquipmentAttributeManager.h"
#include "heroes/equipment/HeroEquipmentManager.h"
#include "heroes/equipment/HeroEuipmentItem.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(HeroPanel);

namespace
{

constexpr int FirstFigure = 90300; // of the table Entity, plus the hero's number

} // namespace

void HeroPanel::Describe(engine::Fields& f)
{
    f("heroSlotList", heroSlotList);
    f("equitmentList", equitmentList);
    f("heroObject", heroObject);
    f("heroDefaultBg", heroDefaultBg);
    f("equipmentBadges", equipmentBadges);
    f("equipheronow", equipheronow);
    f("theGuideSlot", theGuideSlot);
    f("Stars", m_Stars);
    f("heroStar4", heroStar4);
    f("heroStar5", heroStar5);
    f("heroAttriAndSkills", heroAttriAndSkills);
    f("heroName", heroName);
    f("yellowBottles", yellowBottles);
    f("heroButton", heroButton);
    f("buyOne", buyOne);
    f("buyTen", buyTen);
    f("buyOneEquipmentText", buyOneEquipmentText);
    f("buyTenEquipmentText", buyTenEquipmentText);
    f("OpenHeroListForm", &HeroPanel::OpenHeroListForm);
    f("OpenShownHero", &HeroPanel::OpenShownHero);
    f("BuyOne", &HeroPanel::BuyOne);
    f("BuyTen", &HeroPanel::BuyTen);
    f("HideGuideArrow", &HeroPanel::HideGuideArrow);
}

void HeroPanel::OnCreated()
{
    HeroDrawManager::InitDrawPool();
    LocalStringUtils::UpdateLocalization(Object());
}

void HeroPanel::OnEnabled()
{
    const auto refresh = [this] { RefreshForm(); };
    // The slot comes with the event, so the panel turns to the hero who was just equipped; the
    // plain refresh stays with the one on display.
    m_Events += HeroManager::OnHeroEquipSuccess.Subscribe([this](int slotNum) { RefreshForm(slotNum); });
    m_Events += HeroManager::OnHeroUnequipSuccess.Subscribe(refresh);
    m_Events += HeroManager::OnHeroUpgradeSuccess.Subscribe(refresh);
    m_Events += HeroEquipmentManager::OnEquipmentEquipSuccess.Subscribe(refresh);
    m_Events += HeroEquipmentManager::OnEquipmentUnequipSuccess.Subscribe(refresh);
    m_Events += HeroEquipmentAttributeManager::OnEquipmentUpgradeSuccess.Subscribe(refresh); // or there is a new one
    m_Events += CurrencyManager::OnYellowBottleUpgrade.Subscribe([refresh](int) { refresh(); });
    m_Events += CurrencyManager::OnKingLevelUp.Subscribe([refresh](int) { refresh(); });
    m_Events += CurrencyManager::OnDiamondUpgrade.Subscribe([this](int) { UpdateBuyButtonStatus(); });
    m_Events += HeroSlotForm::OnShowHero.Subscribe([this](int slotNum) { RefreshForm(slotNum); });
    RefreshForm();
    ShowGuide();
    // Last, so that a form opens over a panel that is already filled.
    OpenSubTab();
}

void HeroPanel::OnDisabled()
{
    // Each OnEnabled subscribes anew, so without this the handlers would pile up and run several
    // times.
    m_Events.Release();
    m_Arrow.Hide();
    HideExistingHeroModel();
}

void HeroPanel::RefreshForm()
{
    // Stays with the marked hero while he is equipped; if he has been taken off, the lowest
    // occupied slot follows, and slot 1 when nobody is left.
    const HeroBO* hero = HeroManager::GetSmallSlotIndexEquippedHero();
    RefreshForm(hero ? hero->equipSlotIndex : 1);
}

void HeroPanel::RefreshForm(int slotNum)
{
    // The mark must be set before the hero is fetched below, since that lookup prefers the marked
    // one.
    HeroManager::ShowHeroOfSlot(slotNum);
    // The list holds the places in slot order: the first is compared as slot 1, and the one that
    // equals slotNum gets true.
    for (int slot = 1; const auto& place : heroSlotList)
        place->Show(slot++ == slotNum);
    yellowBottles->SetContent(std::to_string(CurrencyManager::Instance().GetYellowBottles()));

    const HeroBO* hero = HeroManager::GetSmallSlotIndexEquippedHero();
    heroDefaultBg->SetActive(!hero);
    equipheronow->SetActive(!hero);
    equipmentBadges->SetActive(hero);
    heroName->Object().SetActive(hero);
    m_Stars->SetActive(hero);
    heroAttriAndSkills->Object().SetActive(hero);
    for (const auto& place : equitmentList) {
        place->Object().SetActive(hero);
        if (hero)
            place->Show(hero->id);
    }
    if (hero) {
        heroName->SetKey(hero->Name);
        heroStar4->SetActive(hero->Level >= 4);
        heroStar5->SetActive(hero->Level >= 5);
        heroAttriAndSkills->Show(*hero);
    }
    ShowHeroModel(hero ? hero->id : 0);
    UpdateBuyButtonStatus();
}

// --- figure ---------------------------------------------------------------------------------------------------------

// He appears in the next frame. Whoever is on his way by then stays away: hiding an entity that still loads cancels it.
void HeroPanel::ShowHeroModel(int heroId)
{
    // Refreshes come with bottle and level changes too; the same hero keeps his figure instead of
    // loading again.
    if (heroId == m_ModelOf)
        return;
    HideExistingHeroModel();
    if (heroId == 0)
        return;
    m_ModelOf = heroId;
    _heroModelId = Entity::GenerateSerialId();
    // Hero 6 is figure 90306.
    const auto figure = std::make_shared<EntityData>(_heroModelId, FirstFigure + heroId);
    figure->ParentTransform = heroObject;
    Show("Map", 0, figure);
}

void HeroPanel::HideExistingHeroModel()
{
    // Without this the next OnEnabled would take the figure for present and return early in
    // ShowHeroModel.
    m_ModelOf = 0;
    if (const int id = std::exchange(_heroModelId, 0))
        GameEntry::Entity->HideEntity(id);
}

// --- draws ----------------------------------------------------------------------------------------------------------

void HeroPanel::UpdateBuyButtonStatus()
{
    const auto show = [](engine::Button& button, engine::Text& price, int count) {
        const bool canPay = HeroDrawManager::CanBuy(count);
        button.SetInteractable(canPay);
        // The label's own text is passed back as the price: the amounts come with the label and
        // aren't worked out here.
        ColorUtils::ShowPrice(button, price, std::string(price.Content()), canPay);
    };
    show(*buyOne, *buyOneEquipmentText, 1);
    show(*buyTen, *buyTenEquipmentText, 10);
}

void HeroPanel::BuyHeroEquipments(int count)
{
    // ShowGuide can use the one arrow for three guides; a draw names the one it fulfils.
    m_Arrow.Done(&CurrencyManager::IsHeroBuyOneGuide);
    HeroDrawManager::DrawItemAndGetReward(count);
    RedPointManager::SetRedPointVisible(RedPointId::Cards_Hero_Buy, false);
}

// --- the way on -----------------------------------------------------------------------------------------------------

void HeroPanel::OpenHeroListForm()
{
    UIExtension::OpenUIForm(UIFormId::HeroListForm);
    RedPointManager::SetRedPointVisible(RedPointId::Cards_Hero_List, false);
}

// What he can do leads to where his stars come from.
void HeroPanel::OpenShownHero()
{
    // m_ModelOf is the id of the hero whose figure stands here, 0 when nobody is shown.
    UIExtension::OpenUIForm(UIFormId::HeroEquipmentForm, m_ModelOf);
}

void HeroPanel::ShowGuide()
{
    if (HeroEquipmentManager::IsEquipmentOpen(theGuideSlot->Get<HeroEuipmentItem>()->SlotNum()))
        m_Arrow.Show(*theGuideSlot, &CurrencyManager::IsHeroEquipmentSlotGuide, ArrowStep::Right);
    if (HeroDrawManager::CanBuy(1))
        m_Arrow.Show(buyOne->Object(), &CurrencyManager::IsHeroBuyOneGuide, ArrowStep::Below);
    if (HeroShop::GetBuyHeros().size() > 1)
        m_Arrow.Show(heroButton->Object(), &CurrencyManager::IsHeroOpenListGuide);
}

// The daily guide may have sent the player here for something.
void HeroPanel::OpenSubTab()
{
    const DailyGuideEnum wanted = DailyGuideManager::GetDailyGuideShowInCard();
    // Other wishes are left in place, as the return comes before the reset.
    if (wanted != DailyGuideEnum::Equipment && wanted != DailyGuideEnum::Hero)
        return;
    // Cleared before the form opens, so that the next OnEnabled doesn't open it again.
    DailyGuideManager::ResetDailyGuide();
    if (wanted == DailyGuideEnum::Hero)
        OpenHeroListForm();
    else
        theGuideSlot->Get<HeroEuipmentItem>()->OpenHeroEquipmentListForm();
}

} // namespace Corvane
