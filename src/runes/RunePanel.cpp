/*
 * Builds the tree of runes once, by copying two template objects, and then keeps the picture in
 * step with RuneShop. GrowTree fills runeList on creation, and the later steps work on that list.
 * Enabling redraws levels and open states from the shop. After an upgrade the picture lags behind
 * on purpose: the upgraded rune is redrawn at once, but what it has opened waits in a routine
 * until the upgrade screen is gone.
 */
#include "runes/RunePanel.h"

#include "core/GameEntry.h"
#include "core/LocalStringUtils.h"
#include "core/UISoundManager.h"
#include "core/screens/UIExtension.h"
#include "core/visual/AnimationUtils.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Button.h"
#include "guides/CommonItemComponent.h"
#include "runes/RuneUpgradeForm.h"
#include "runes/RuneUpgradeManager.h"
#include "state/CurrencyManager.h"

#include <algorithm>
#include <map>

namespace Corvane
{

REGISTER_COMPONENT(RunePanel);

using engine::Vec2;

namespace
{

constexpr float RootHeight = 140, RowHeight = 250, SpaceAbove = 140;
constexpr float WidestRow = 720, WidestGap = 460; // between the middles of runes
constexpr float LightSeconds = 0.7f, ClimbSeconds = 0.6f;

// Each rune stands above those that open it.
std::map<int, Vec2> PlacesInTree()
{
    auto& runes = RuneShop::GetAllRuneBOs();
    std::map<int, size_t> rowOf;
    std::vector<std::vector<int>> rows;
    for (const auto& [id, rune] : runes) {
        // The row is read for good when the rune's turn comes, so those that open it have to stand
        // earlier in the table. With openers in rows 0 and 2 the larger counts, and the rune goes
        // to row 3.
        const size_t row = rowOf[id];
        for (const int next : rune.IdNext)
            rowOf[next] = std::max(rowOf[next], row + 1);
        rows.resize(std::max(rows.size(), row + 1));
        rows[row].push_back(id);
    }

    std::map<int, Vec2> places;
    for (size_t row = 0; row < rows.size(); ++row) {
        // No row is empty, since a rune gets into row 3 only through one already put into row 2;
        // size() - 1 therefore doesn't wrap. Three runes have 2 gaps of min(460, 720 / 2) = 360
        // and stand at -360, 0 and 360. Two stand at -230 and 230, a lone one at 0.
        const auto gaps = static_cast<float>(rows[row].size() - 1);
        const float gap = gaps > 0 ? std::min(WidestGap, WidestRow / gaps) : 0;
        float x = -gap * gaps / 2;
        for (const int id : rows[row]) {
            places[id] = {x, RootHeight + static_cast<float>(row) * RowHeight};
            x += gap;
        }
    }
    return places;
}

} // namespace

void RunePanel::Describe(engine::Fields& f)
{
    f("Line", m_Line);
    f("Rune", m_Rune);
    f("scrollRectObject", scrollRectObject);
    f("redBottleNum", redBottleNum);
    f("resetButton", resetButton);
    f("Words", m_Words);
    f("ResetSetting", &RunePanel::ResetSetting);
}

void RunePanel::OnCreated()
{
    // Grown first, so that the copies exist when the texts are localized.
    GrowTree();
    LocalStringUtils::UpdateLocalization(Object());
}

void RunePanel::OnStarted()
{
    m_Events += CurrencyManager::OnRedBottleUpgrade.Subscribe([this](int) { UpdateRedBottleNum(); });
    m_Events += RuneUpgradeManager::OnRuneResetSuccess.Subscribe([this](int) {
        RefreshForm();
        ShowWhatCanGrow();
    });
    m_Events += RuneUpgradeForm::OnRuneUpgradeSuccess.Subscribe([this](int id) {
        // The search needs no check for end(): the form raises this only after RuneShop has found
        // the rune, and the list was made from the same shop.
        std::ranges::find(runeList, id, &RuneConnetion::id)->rune->Show(*RuneShop::GetRuneBO(id));
        ShowReset(true);
        // A second level may be bought while the routine still waits for the screen to close.
        // Without the stop, two routines would light the same lines.
        StopRoutine(m_Opening);
        m_Opening = StartRoutine(OpenFurtherRunes());
    });
}

void RunePanel::OnEnabled()
{
    RefreshForm();
    UpdateRedBottleNum();
    ShowWhatCanGrow();
    ShowGuideArrow();
}

void RunePanel::OnShow(const framework::UserData& userData)
{
    Entity::OnShow(userData);
    ShowWhatCanGrow(); // only here the page has its size
}

// The tree is read from the root up. Whoever has a bottle is led on to the first rune that takes it.
void RunePanel::ShowWhatCanGrow()
{
    scrollRectObject->SetPosition(0);
    if (!RuneShop::GetRedPointStatus4Runes())
        return;
    const auto canGrow = [](const RuneConnetion& connection) { return RuneShop::GetRuneBO(connection.id)->CanGrow(); };
    if (const auto first = std::ranges::find_if(runeList, canGrow); first != runeList.end())
        scrollRectObject->GlideTo(scrollRectObject->PositionOf(*first->rune->Object().Rect()), ClimbSeconds);
}

void RunePanel::GrowTree()
{
    const auto places = PlacesInTree();
    // The map yields its ids in ascending order and runeList keeps it, so front() is the rune with
    // the lowest id.
    for (const auto& [id, place] : places)
        runeList.push_back({id});
    const auto copy = [](const engine::SceneObject& original, const std::string& name) -> engine::SceneObject& {
        engine::SceneObject& object = original.Copy(original.Parent());
        object.SetName(name);
        object.SetActive(true);
        return object;
    };
    // All lines lie below the runes.
    for (const auto& [id, rune] : RuneShop::GetAllRuneBOs())
        for (const int next : rune.IdNext) {
            const auto above = std::ranges::find(runeList, next, &RuneConnetion::id);
            // An id that the table names as a next one but doesn't define has no place, and
            // places.at(next) would throw.
            if (above == runeList.end())
                continue;
            auto* line = copy(*m_Line, "Line").Get<RuneLine>();
            line->Join(places.at(id), places.at(next));
            above->runeLines.emplace_back(line);
        }
    float height = 0;
    for (RuneConnetion& connection : runeList) {
        engine::SceneObject& object = copy(*m_Rune, "Rune" + std::to_string(connection.id));
        object.Rect()->SetAnchoredPosition(places.at(connection.id));
        connection.rune = object.Get<Rune>();
        height = std::max(height, places.at(connection.id).y);
    }
    // With three rows the highest runes are at 140 + 2 * 250 = 640, which makes the content 780
    // high.
    scrollRectObject->SetContentHeight(height + SpaceAbove);
    if (!runeList.empty())
        runeList.front().rune->Object().Get<engine::Button>()->OnClick.Add(this, &RunePanel::HideGuideArrow);
}

void RunePanel::RefreshForm()
{
    // Afterwards the picture equals the shop's state, so OpenFurtherRunes finds nothing left to
    // light up.
    bool hasAny = false;
    for (const RuneConnetion& connection : runeList) {
        const RuneBO& rune = *RuneShop::GetRuneBO(connection.id);
        connection.rune->Show(rune);
        for (const auto& line : connection.runeLines)
            line->Show(rune.IsOpen);
        hasAny = hasAny || rune.Level > 0;
    }
    ShowReset(hasAny);
}

// Until then its place says what runes are for.
void RunePanel::ShowReset(bool hasAny)
{
    resetButton->SetActive(hasAny);
    m_Words->SetActive(!hasAny);
}

// What a full rune opens opens before the player's eyes, when the rune's own screen no longer lies above the tree.
engine::Routine RunePanel::OpenFurtherRunes()
{
    co_await engine::Until([] { return !UIExtension::HasUIForm(UIFormId::RuneUpgradeForm); });
    // Remembered across the wait, because RefreshForm removes the very difference by which these
    // runes are found.
    std::vector<engine::Ref<Rune>> opened;
    for (const RuneConnetion& connection : runeList) {
        if (connection.rune->IsOpen() || !RuneShop::GetRuneBO(connection.id)->IsOpen)
            continue;
        opened.push_back(connection.rune);
        for (const auto& line : connection.runeLines)
            line->LightUp(LightSeconds);
    }
    if (opened.empty())
        co_return;
    co_await engine::Seconds(LightSeconds);
    RefreshForm();
    for (const auto& rune : opened)
        AnimationUtils::JumpUp(rune->Object());
    UISoundManager::PlayCardUpgradeSound();
}

void RunePanel::UpdateRedBottleNum()
{
    redBottleNum->SetContent(std::to_string(CurrencyManager::Instance().GetRedBottles()));
}

void RunePanel::ResetSetting()
{
    UIExtension::OpenUIForm(UIFormId::RuneResetForm);
}

void RunePanel::ShowGuideArrow()
{
    // The page comes here whenever it is switched on, so an arrow that is still shown must not be
    // asked for again.
    if (runeList.empty() || guideArrow.IsShown() || !CurrencyManager::Instance().IsRuneSlotGuide(false))
        return;
    engine::SceneObject& root = runeList.front().rune->Object();
    guideArrow = GameEntry::CommonItem->ShowGuideArrow(root, 0, GuideArrow::Above(root), -1);
}

void RunePanel::HideGuideArrow()
{
    if (guideArrow.Reset())
        CurrencyManager::Instance().IsRuneSlotGuide(true);
}

} // namespace Corvane
