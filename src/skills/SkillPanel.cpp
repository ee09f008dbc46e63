/*
 * Runs the skill page: it lists the owned skills, switches between the groups, sells draws and
 * leads a new player through the first of them. Changes elsewhere arrive as events and lead to
 * refreshBuySkillInfo, which sets up the whole page from the stored data. A change of bottles
 * updates the buttons alone, and a change of group the badges. The guide is a routine of its own
 * that LeadTo stops and starts with each lesson.
 */
#include "skills/SkillPanel.h"

#include "boosts/CollectionBoosts.h"
#include "core/GameEntry.h"
#include "core/LocalStringUtils.h"
#include "core/UISoundManager.h"
#include "core/screens/UIExtension.h"
#include "core/utils/AssetUtility.h"
#include "core/visual/ColorUtils.h"
#include "engine/scene/Fields.h"
#include "skills/SkillAscendConfirmForm.h"
#include "skills/SkillAttributeManager.h"
#include "skills/SkillAward.h"
#include "skills/SkillBuyManager.h"
#include "skills/SkillEquipForm.h"
#include "skills/SkillUpgradeForm.h"
#include "skills/SkillUpgradeManager.h"
#include "state/CurrencyManager.h"
#include "state/Deeds.h"

#include <algorithm>

namespace Corvane
{

REGISTER_COMPONENT(SkillPanel);

namespace
{

constexpr int CellsInRow = 4;
constexpr float RowHeight = 340;
constexpr float SpaceBelow = 260; // for the draws, which lie over the end of the list
constexpr double GuideDelay = 0.5;

} // namespace

void SkillPanel::Describe(engine::Fields& f)
{
    f("bottleNum", bottleNum);
    f("Empty", m_Empty);
    f("scrollRectObject", scrollRectObject);
    f("skillGroupToggles", skillGroupToggles);
    f("Tabs", m_Bags);
    f("OnlyBag", m_OnlyBag);
    f("Later", m_Later);
    f("Draw", m_Draw);
    f("Skirt", m_Skirt);
    f("buyOneButton", buyOneButton);
    f("buyOneText", buyOneText);
    f("buyTenButton", buyTenButton);
    f("buyTenText", buyTenText);
    f("BuyOneButtonCallBack", &SkillPanel::BuyOneButtonCallBack);
    f("BuyTenButtonCallBack", &SkillPanel::BuyTenButtonCallBack);
    f("ShowBoosts", &SkillPanel::ShowBoosts);
}

void SkillPanel::OnCreated()
{
    LocalStringUtils::UpdateLocalization(Object());
    // The cells are collected once and later shown or hidden, never created, so a skill without a
    // cell on the page can't appear.
    Object().ForEachBelow<Skill>([this](Skill& skill) {
        m_Skills.push_back(&skill);
        skill.Object().Get<engine::Button>()->OnClick.Add(this, [this] {
            // A tap on any skill ends this lesson, not just on the one that the guide points to.
            if (m_Lesson == Lesson::FirstSkill)
                LeadTo(Lesson::None);
        });
    });
}

void SkillPanel::OnStarted()
{
    // The id that comes with the event isn't needed, since the whole page is read again.
    const auto refresh = [this](int) { refreshBuySkillInfo(); };
    m_Events += SkillBuyManager::OnSkillBuySuccess.Subscribe(refresh);
    m_Events += SkillUpgradeForm::OnSkillUpgradeSuccess.Subscribe(refresh);
    m_Events += SkillUpgradeForm::OnSkillEquipSuccess.Subscribe(refresh);
    m_Events += SkillAscendConfirmForm::OnSkillAscendSuccess.Subscribe(refresh);
    m_Events += CurrencyManager::OnBottleUpgrade.Subscribe([this](int) { UpdateBuyButtonStatus(); });

    const int lastGroup = static_cast<int>(skillGroupToggles.size()) - 1;
    // The saved group is restored before the listeners are added, so that this can't reach them
    // and play a click. The clamp covers a saved number beyond the toggles, of which there must be
    // at least one.
    SwitchToGroup(std::clamp(CurrencyManager::Instance().GetSelectedSkillGroup(), 0, lastGroup));
    for (int group = 0; group <= lastGroup; ++group)
        skillGroupToggles[group]->OnChanged.Add(this, [this, group](bool isOn) {
            // The toggle that goes off says nothing about the new choice.
            if (!isOn)
                return;
            UISoundManager::PlayButtonClickSound();
            SwitchToGroup(group);
        });
}

void SkillPanel::OnEnabled()
{
    scrollRectObject->SetPosition(1);
    refreshBuySkillInfo();
    CurrencyManager& store = CurrencyManager::Instance();
    LeadTo(store.IsSkillTenOpen() && store.IsSkillTenGuide() ? Lesson::Draw : m_Lesson);
}

void SkillPanel::OnDisabled()
{
    // The lesson itself is kept, so that OnEnabled can start it again.
    m_Guide.Hide(); // it comes again
}

void SkillPanel::SwitchToGroup(int group)
{
    skillGroupToggles[group]->SetOn(true);
    CurrencyManager::Instance().SetSelectedSkillGroup(group);
    // The badges mark what is equipped in the chosen group, so they follow the group that has just
    // been stored.
    ApplySkillListEquippedBadges();
}

void SkillPanel::refreshBuySkillInfo()
{
    int shown = 0;
    for (const auto& cell : m_Skills) {
        const SkillBO* skill = SkillShop::GetBuyAllSkills().Find(cell->Id());
        // A cell's id comes from the template, and the cell is hidden until the player owns that
        // skill.
        cell->Object().SetActive(skill);
        if (!skill)
            continue;
        ++shown;
        cell->Show(*skill);
        cell->ShowNewMark(skill->FirstGet);
    }
    m_Empty->SetActive(shown == 0);
    m_Bags->SetActive(shown > 1); // there is nothing to choose from before
    m_OnlyBag->SetActive(shown <= 1);
    // Rounds up to full rows: 5 skills take (5 + 3) / 4 = 2 rows, which makes a height of 2 * 340
    // + 260 = 940.
    const int rows = (shown + CellsInRow - 1) / CellsInRow;
    scrollRectObject->SetContentHeight(static_cast<float>(rows) * RowHeight + SpaceBelow);

    SkillEquipForm::RefreshBelow(Object());
    ApplySkillListEquippedBadges();
    // The buttons go by the copies that all skills can still take. With 9 left the draw of ten
    // disappears and the single one stays.
    const int draws = SkillBuyManager::GetCopiesLeft();
    m_Later->SetActive(shown > 0 && SkillBuyManager::AreOthersToCome());
    m_Draw->SetActive(draws >= 1);
    m_Skirt->SetActive(draws >= 1);
    buyOneButton->Object().SetActive(draws >= 1);
    buyTenButton->Object().SetActive(draws >= 10);
    UpdateBuyButtonStatus();
}

void SkillPanel::ApplySkillListEquippedBadges()
{
    const int group = CurrencyManager::Instance().GetSelectedSkillGroup();
    for (const auto& cell : m_Skills)
        cell->SetIsEquip(SkillUpgradeManager::IsEquipped(cell->Id(), group));
}

void SkillPanel::ShowBoosts()
{
    UIExtension::OpenUIForm(UIFormId::CardAttributeAllForm,
                            CollectionBoosts{"SkillBoosts", SkillAttributeManager::GetBoostsBySkill()});
}

// --- draws ----------------------------------------------------------------------------------------------------------

void SkillPanel::UpdateBuyButtonStatus()
{
    bottleNum->SetContent(std::to_string(CurrencyManager::Instance().GetBottles()));
    const auto show = [](engine::Button& button, engine::Text& text, int count) {
        // Too few bottles leave a button in sight but without effect. Hiding it is up to
        // refreshBuySkillInfo.
        const bool canPay = SkillBuyManager::CanBuy(count);
        button.SetInteractable(canPay);
        ColorUtils::ShowPrice(button, text, text.Pattern(), canPay);
    };
    show(*buyOneButton, *buyOneText, 1);
    show(*buyTenButton, *buyTenText, 10);
}

void SkillPanel::BuySkills(int count)
{
    // The results of one draw at a time: a second tap in the same moment would pay for skills that nobody shows.
    if (GameEntry::UI->IsLoadingUIForm(AssetUtility::GetUIFormAsset("SkillAwardForm")))
        return;
    // The draw returns pointers to the live skills. The values are copied, so the results screen
    // has its own list that later changes don't touch.
    std::vector<SkillBuy> skills;
    for (const SkillBO* skill : SkillBuyManager::BuySkill(0, count))
        skills.push_back({skill->Id, skill->Level, skill->FirstGet});
    // Nothing came, for want of bottles or of room for copies, so no screen opens and no deed is
    // told.
    if (skills.empty())
        return;
    Deeds::Tell(Deed::SkillsDrawn, count);
    UIExtension::OpenUIForm(UIFormId::SkillAwardForm, std::move(skills));
    refreshBuySkillInfo();
    // The refresh above has already put the drawn skills on show, and ShowGuide looks for a
    // visible cell.
    if (m_Lesson == Lesson::Draw)
        LeadTo(Lesson::FirstSkill);
}

// --- guides ---------------------------------------------------------------------------------------------------------

void SkillPanel::LeadTo(Lesson lesson)
{
    // The running routine is stopped before the lesson changes, or two of them could move the same
    // guide.
    StopRoutine(m_Guiding);
    m_Guide.Hide();
    m_Lesson = lesson;
    if (lesson != Lesson::None)
        m_Guiding = StartRoutine(ShowGuide());
}

// Waits a moment, picks the button or the cell that the lesson is about and hands it to the guide.
// It reads m_Lesson after the wait, which is sound because LeadTo stops the routine whenever it
// sets another lesson.
engine::Routine SkillPanel::ShowGuide()
{
    co_await engine::Seconds(GuideDelay);
    engine::SceneObject* target = &buyOneButton->Object();
    if (m_Lesson == Lesson::Draw) {
        CurrencyManager::Instance().IsSkillTenGuide(true);
        if (!SkillBuyManager::CanBuy(1)) { // nobody is led to what he can't pay
            m_Lesson = Lesson::None;
            co_return;
        }
    } else {
        // Takes the first visible cell in the order of the page. Without one the routine ends but
        // the lesson stays, so it can be tried again.
        const auto first = std::ranges::find_if(m_Skills, [](const auto& cell) { return cell->Object().IsActive(); });
        if (first == m_Skills.end())
            co_return;
        target = &(*first)->Object();
    }
    // The guide asks IsDue, which turns false as soon as the lesson is over.
    co_await m_Guide.ShowWhenPossible({.Target = target,
                                       .ArrowAnchorMode = GuideArrowAnchorMode::AboveTargetTop,
                                       .HighlightExpandTop = 0.01f,
                                       .IsDue = [this] { return m_Lesson != Lesson::None; }});
}

} // namespace Corvane
