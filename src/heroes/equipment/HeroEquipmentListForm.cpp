/*
 * Lists the owned pieces that fit one slot of a hero and shows the worn one above them. OnOpen
 * stores the place, and RefreshForm fills the screen from it, again after each change of equipment
 * while the form is available. Cells are made when needed and reused, beginning with the one from
 * the scene. On a guided visit the form also gives a piece and points an arrow at the first cell
 * until a cell is tapped.
 */
#include "heroes/equipment/HeroEquipmentListForm.h"

#include "core/GameEntry.h"
#include "core/LocalStringUtils.h"
#include "core/UISoundManager.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Button.h"
#include "guides/CommonItemComponent.h"
#include "heroes/equipment/HeroEquipmentManager.h"
#include "heroes/equipment/HeroEquipmentShop.h"
#include "heroes/equipment/HeroEuipmentItem.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(HeroEquipmentListForm);

namespace
{

constexpr int Gift = 501;
constexpr size_t CellsInRow = 3;
constexpr float RowHeight = 346;

} // namespace

void HeroEquipmentListForm::Describe(engine::Fields& f)
{
    f("equipmentObject", equipmentObject);
    f("theGuideEquipment", theGuideEquipment);
    f("Facts", m_Facts);
    f("Nothing", m_Nothing);
    f("scrollRectObject", scrollRectObject);
}

void HeroEquipmentListForm::OnInit(const framework::UserData& userData)
{
    UGuiForm::OnInit(userData);
    // The scene's own cell must be added first: it takes index 0, and Cell copies it for the
    // others.
    AddCell(*theGuideEquipment);
    for (auto* changed :
         {&HeroEquipmentManager::OnEquipmentEquipSuccess, &HeroEquipmentManager::OnEquipmentUnequipSuccess,
          &HeroEquipmentManager::OnEquipmentUpgradeSuccess})
        m_Events += changed->Subscribe([this] {
            if (IsAvailable())
                RefreshForm();
        });
}

void HeroEquipmentListForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    m_Place = userData.Or(EquipmentPlace());
    const bool isGuided = CurrencyManager::Instance().IsHeroEquipmentListGuide();
    // The guide needs something to tap. The check for an owned piece keeps a second guided visit
    // from giving another copy.
    if (isGuided && !HeroEquipmentShop::GetHeroEquipmentBO(Gift))
        HeroEquipmentManager::GetHeroEquipmentFree(Gift, 1);
    // This comes after the gift, so that the gift is listed, and before the arrow, because it
    // decides whether the first cell is active.
    RefreshForm();
    scrollRectObject->SetPosition(1);
    if (isGuided && theGuideEquipment->Object().IsActiveSelf())
        guideArrow = GameEntry::CommonItem->ShowGuideArrow(theGuideEquipment->Object(), 0,
                                                           GuideArrow::Above(theGuideEquipment->Object()), -1);
    UISoundManager::PlayButtonClickSound();
}

void HeroEquipmentListForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    // Closing takes the arrow away without marking the guide as done, so it can appear on the next
    // visit.
    guideArrow.Reset();
    UGuiForm::OnClose(isShutdown, userData);
}

void HeroEquipmentListForm::RefreshForm()
{
    equipmentObject->ShowEmpty(m_Place.slotNum);
    // The form starts out as if nothing were worn; the loop below replaces this when it meets the
    // piece worn in this very place.
    m_Facts->Hide();
    m_Nothing->Object().SetActive(true);
    size_t shown = 0;
    for (const auto& [id, item] : HeroEquipmentShop::GetBuyAllEquipments()) {
        if (!HeroEquipmentManager::CheckEquipmentIdAndSlotNum(m_Place.slotNum, id))
            continue;
        HeroEuipmentInfo& cell = Cell(shown++);
        cell.Object().SetActive(true);
        cell.Show(item, m_Place);
        cell.ShowWearer(item);
        if (item.equipped && item.slotNum == m_Place.slotNum && item.heroId == m_Place.heroId) {
            equipmentObject->Show(item, m_Place);
            m_Facts->Show(item);
            m_Nothing->Object().SetActive(false);
        }
    }
    // Rounds up to whole rows: 7 cells give (7 + 2) / 3 = 3 rows and a height of 1038.
    const size_t rows = (shown + CellsInRow - 1) / CellsInRow;
    scrollRectObject->SetContentHeight(static_cast<float>(rows) * RowHeight);
    if (HeroEquipmentManager::IsEquipmentOpen(m_Place.slotNum))
        m_Nothing->SetKey(shown > 0 ? "Equipment.Empty" : "Equipment.None");
    else
        m_Nothing->SetContent(HeroEuipmentItem::LockText(m_Place.slotNum));
    // Cells left from a longer list are hidden, not destroyed, and serve again later.
    for (; shown < equipmentList.size(); ++shown)
        equipmentList[shown]->Object().SetActive(false);
}

// Grows the list by one cell at most, so indexes must be asked for in order without gaps.
HeroEuipmentInfo& HeroEquipmentListForm::Cell(size_t index)
{
    if (index == equipmentList.size()) {
        const engine::SceneObject& first = theGuideEquipment->Object();
        engine::SceneObject& object = first.Copy(first.Parent());
        object.SetName("Thing" + std::to_string(index + 1));
        LocalStringUtils::UpdateLocalization(object);
        AddCell(*object.Get<HeroEuipmentInfo>());
    }
    return *equipmentList[index];
}

// Whichever he chooses, he has found out how.
void HeroEquipmentListForm::AddCell(HeroEuipmentInfo& cell)
{
    equipmentList.emplace_back(&cell);
    cell.Object().Get<engine::Button>()->OnClick.Add(this, &HeroEquipmentListForm::HideGuideArrow);
}

// Each cell calls this on every tap, but only the tap that removes an arrow marks the guide as
// done.
void HeroEquipmentListForm::HideGuideArrow()
{
    if (guideArrow.Reset())
        CurrencyManager::Instance().IsHeroEquipmentListGuide(true);
}

} // namespace Corvane
