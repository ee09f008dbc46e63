/*
 * Draws the upgrades tab from the player's state and carries out its purchases. DataRefresh runs
 * whenever the component is enabled and after each change of building: it fetches the building's
 * row, lets ShowUnits and ShowEvolution fetch the soldiers' rows and the next building, and then
 * ShowWhatCoinsBuy judges them all against the coins. The button callbacks work on these kept
 * rows, so they need a refresh before them. A change of coins repeats just the last step. Both
 * guides to the evolution share one routine handle and one guide step, so a new one replaces the
 * one before.
 */
#include "upgrades/UpgradePanel.h"

#include "badges/RedPointManager.h"
#include "battle/GameManager.h"
#include "collection/PlayerAttributeManager.h"
#include "core/GameEntry.h"
#include "core/LocalStringUtils.h"
#include "core/NumberUtility.h"
#include "core/UISoundManager.h"
#include "core/reports/SysEventLogger.h"
#include "core/screens/UIExtension.h"
#include "core/utils/AssetUtility.h"
#include "core/visual/ColorUtils.h"
#include "datatables/BattleTables.h"
#include "datatables/ProgressionTables.h"
#include "engine/scene/Fields.h"
#include "engine/scene/World.h"
#include "rewards/FlyType.h"
#include "rewards/RewardEffectManager.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"
#include "state/Deeds.h"
#include "upgrades/Civilization.h"
#include "upgrades/CivilizationForm.h"
#include "upgrades/CoinUpgrade.h"
#include "upgrades/FoodProdutionUpgrade.h"

#include <algorithm>

namespace Corvane
{

REGISTER_COMPONENT(UpgradePanel);

using Function = SysLogEnum::FunctionNameFirst;
using Action = SysLogEnum::ActionType;

namespace
{

// The chosen page's tab is a little larger than the other, and its label much.
constexpr float LabelSize = 28, ChosenLabelSize = 42;
// In seconds. Both guide routines wait this long before they look at the state of the game.
constexpr double GuideDelay = 0.5;

} // namespace

void UpgradePanel::Describe(engine::Fields& f)
{
    struct Names
    {
        const char *button, *icon, *name, *attack, *health, *bg1, *bg2, *openObj, *buyButton, *price, *levelUp;
    };
    // The strings must stand in the order of the members above. The first row gives five of them
    // and leaves the others null, so the loop below must not reach those for index 0.
    static constexpr Names names[] = {
        {"_player1Button", "_player1Icon", "_player1Text", "_player1AtkText", "_player1HpText"},
        {"_player2Button", "_player2Icon", "_player2Text", "_player2AtkText", "_player2HpText", "_player2Bg1",
         "_player2Bg2", "_player2OpenObj", "_buy2Button", "_buy2Text", "levelUp2Skeleton"},
        {"_player3Button", "_player3Icon", "_player3Text", "_player3AtkText", "_player3HpText", "_player3Bg1",
         "_player3Bg2", "_player3OpenObj", "_buy3Button", "_buy3Text", "levelUp3Skeleton"}};
    for (size_t i = 0; i < m_Units.size(); ++i) {
        f(names[i].button, m_Units[i].button);
        f(names[i].icon, m_Units[i].icon);
        f(names[i].name, m_Units[i].name);
        f(names[i].attack, m_Units[i].attack);
        f(names[i].health, m_Units[i].health);
        if (i == 0)
            continue; // the first one is everybody's
        // The first unit's references from here on stay unbound. ShowWhatCoinsBuy therefore begins
        // with slot 2.
        f(names[i].bg1, m_Units[i].bg1);
        f(names[i].bg2, m_Units[i].bg2);
        f(names[i].openObj, m_Units[i].openObj);
        f(names[i].buyButton, m_Units[i].buyButton);
        f(names[i].price, m_Units[i].price);
        f(names[i].levelUp, m_Units[i].levelUp);
    }
    f("_upgradeTog", m_Upgrades.toggle);
    f("_upgradeBtnText", m_Upgrades.label);
    f("_evolutionTog", m_Evolution.toggle);
    f("_evolutionText", m_Evolution.label);
    f("_evolutionLock", _evolutionLock);
    f("_timelineText", _timelineText);
    f("_timeLineAdd", _timeLineAdd);
    f("updateBaseHealthObject", updateBaseHealthObject);

    f("CivilizationCurIcon", CivilizationCurIcon);
    f("CivilizationNextIcon", CivilizationNextIcon);
    f("_civCurText", _civCurText);
    f("_civNextText", _civNextText);
    f("_nextObj", _nextObj);
    f("bottleObj", bottleObj);
    f("bottleNum", bottleNum);
    f("redBottleObject", redBottleObject);
    f("redBottleNum", redBottleNum);
    f("_upgradeObj", _upgradeObj);
    f("_upgradeButton", _upgradeButton);
    f("_upgradeTextObj", _upgradeTextObj);
    f("_upgradeText", _upgradeText);
    f("orWinBattleX", orWinBattleX);
    f("_upgradeChapterObj", _upgradeChapterObj);
    f("_upgradeChapterButton", _upgradeChapterButton);
    f("travelText", travelText);

    f("EnabledButtonCallBack", &UpgradePanel::EnabledButtonCallBack);
    f("UpgradeButtonCallBack", &UpgradePanel::UpgradeButtonCallBack);
    f("CivilizationButtonClick", &UpgradePanel::CivilizationButtonClick);
    f("OpenPlayerCompareForm", &UpgradePanel::OpenPlayerCompareForm);
    f("TotalAttributeCallBack", &UpgradePanel::TotalAttributeCallBack);
}

void UpgradePanel::OnCreated()
{
    LocalStringUtils::UpdateLocalization(Object());
}

void UpgradePanel::OnStarted()
{
    // The amount that comes with the event is ignored, since ShowWhatCoinsBuy reads the balance
    // itself.
    m_Events += CurrencyManager::OnCoinUpgrade.Subscribe([this](double) { ShowWhatCoinsBuy(); });
    m_Events += CurrencyManager::OnDiamondUpgrade.Subscribe([this](int) { UpdateAtkHpText(); }); // for new cards
    m_Events += CurrencyManager::OnUpgradeCivilization.Subscribe(this, &UpgradePanel::DataRefresh);
    // The callback copies the pointer, which leads to a member of this panel, so it does not
    // depend on the loop variable.
    for (PageTab* page : {&m_Upgrades, &m_Evolution})
        page->toggle->OnChanged.Add(this, [this, page](bool) {
            page->Emphasise(LabelSize, ChosenLabelSize);
            MarkPageAsSeen();
        });
    // A second listener on the same toggle. The hand has to move both ways: to the tab when the
    // page is left, to the button when it is opened.
    m_Evolution.toggle->OnChanged.Add(this, [this](bool isOn) {
        if (isOn)
            EndEvolutionGuide();
        PointOnward();
    });
}

void UpgradePanel::DataRefresh()
{
    CurrencyManager& store = CurrencyManager::Instance();
    // Without a row the refresh ends here and the panel keeps what it showed. ShowWhatCoinsBuy
    // checks for the same null, because coins can change at such a time too.
    m_Building = store.GetPlayerBuildingDR();
    if (!m_Building)
        return;
    Civilization::ShowTimeline(*_timelineText, *_timeLineAdd);
    updateBaseHealthObject->SetActive(store.IsUpdateBaseHealthOpen());
    // The order counts: ShowUnits fetches the soldiers' rows, and ShowEvolution sets m_Next and
    // whether the chapter button can be pressed. ShowWhatCoinsBuy reads all of these.
    ShowUnits();
    ShowEvolution();
    ShowWhatCoinsBuy();

    // Who has just lost against a stronger building is led to the way out.
    const bool isLeftBehind = store.IsLevelLow();
    (isLeftBehind ? m_Evolution : m_Upgrades).toggle->SetOn(true);
    // This and the calls below repeat what the toggles' callbacks do, so the result is the same
    // whether or not SetOn has raised them.
    PointOnward();
    if (store.CurEnterPos == EnterPos::IsCivilization)
        store.CurEnterPos = EnterPos::None;
    m_Upgrades.Emphasise(LabelSize, ChosenLabelSize);
    m_Evolution.Emphasise(LabelSize, ChosenLabelSize);
    MarkPageAsSeen();
    // A refresh may come while an earlier guide is still waiting. Without the stop, two routines
    // would work on the same m_Guide.
    StopRoutine(m_Guiding);
    m_Guiding = StartRoutine(GuidePlayer(isLeftBehind));
}

// Without the darkness: there may be something that he wants to buy before.
void UpgradePanel::PointOnward()
{
    // The old hand goes first, also when none is due any more, so that it does not stay on a
    // button that has lost its meaning.
    m_Hand.Reset();
    if (!Civilization::IsHandDue())
        return;
    if (!m_Evolution.toggle->IsOn()) {
        engine::SceneObject& page = m_Evolution.toggle->Object();
        m_Hand = GameEntry::CommonItem->ShowGuideArrow(page, 0, GuideArrow::Below(page), 1);
        return;
    }
    // ShowEvolution switches on one of the two objects and switches off the other, so it must have
    // run before the hand looks for its button.
    engine::SceneObject& button = (_upgradeObj->IsActiveSelf() ? _upgradeButton : _upgradeChapterButton)->Object();
    m_Hand = GameEntry::CommonItem->ShowGuideArrow(button, 0, GuideArrow::Above(button), -1);
}

// To the evolution: its button, or by way of the food that has become dearer the page when it is new.
engine::Routine UpgradePanel::GuidePlayer(bool isLeftBehind)
{
    // Whether he is left behind was settled by the refresh. All that follows is read after the
    // wait, so changes in between count.
    co_await engine::Seconds(GuideDelay);
    CurrencyManager& store = CurrencyManager::Instance();
    // Words about the coins are added only for early players who have some: with 50 coins in
    // chapter 1 at building 2 they appear, at building 3 or with no coins they do not.
    const bool fearsForCoins = store.GetCoins() > 0 && store.GetPlayerChapter() == 1 && store.GetPlayerBuild() <= 2;
    if (isLeftBehind)
        co_await m_Guide.ShowWhenPossible({.Target = &_upgradeButton->Object(),
                                           .ArrowAnchorMode = GuideArrowAnchorMode::AboveTargetTop,
                                           .DialogueText = fearsForCoins ? "Upgrades.OldCoins" : nullptr,
                                           .HighlightExpandLeft = 0.17f, // what it takes stands below
                                           .HighlightExpandRight = 0.17f,
                                           .HighlightExpandTop = 0.01f,
                                           .HighlightExpandBottom = 0.066f,
                                           .IsDue = &Civilization::IsNextFree});
    else if (store.IsEvolutionOpen() && store.IsEvolutionGuide() && !store.IsUpgradleFoodGuide())
        if (auto* food = engine::World::FindActive<FoodProdutionUpgrade>())
            food->ShowGuideForEvolutionFlow();
}

// Does nothing while no panel is active. Otherwise it takes the place of the guide that
// DataRefresh has started, even if that one is still in its delay.
void UpgradePanel::RequestEvolutionGuide()
{
    auto* panel = engine::World::FindActive<UpgradePanel>();
    if (!panel)
        return;
    panel->StopRoutine(panel->m_Guiding);
    panel->m_Guiding = panel->StartRoutine(panel->GuideToEvolution());
}

engine::Routine UpgradePanel::GuideToEvolution()
{
    co_await engine::Seconds(GuideDelay);
    // The condition is handed over as a function instead of being checked once here, so it can be
    // asked again when the guide could really appear.
    co_await m_Guide.ShowWhenPossible({.Target = &m_Evolution.toggle->Object(),
                                       .ArrowAnchorMode = GuideArrowAnchorMode::AboveTargetTop,
                                       .HighlightExpandLeft = 0.01f,
                                       .IsDue = [] { return CurrencyManager::Instance().IsEvolutionGuide(); }});
}

// Who has found the page needs no guide to it, whether or not one was shown. Who was put there after a defeat has not
// found it yet: he is still led to its button.
void UpgradePanel::EndEvolutionGuide()
{
    // Without an argument IsEvolutionGuide asks whether the guide is still due; with true it notes
    // that the guide is done with.
    CurrencyManager& store = CurrencyManager::Instance();
    if (!store.IsEvolutionGuide() || store.IsLevelLow())
        return;
    store.IsEvolutionGuide(true);
    // The click is logged only if Hide reports that there was an arrow to follow. Who came without
    // one is not counted.
    if (m_Guide.Hide())
        SysEventLogger::LogEvent({Function::Hints, Action::ClickArrowUpgradeCivilization});
}

// Each slot is weighed alone against the whole sum. With 80 coins and 40 coming, prices of 100 and
// 150 give true because of the first; whether both could be paid is not asked. Slots without a row
// and soldiers already owned do not count. It reads the store and not the panel's rows, so it
// needs no panel.
bool UpgradePanel::CanPaySoldier(double coming)
{
    CurrencyManager& store = CurrencyManager::Instance();
    return std::ranges::any_of(std::array{2, 3}, [&](int slot) {
        const DRPlayer* soldier = store.GetPlayerIndex(slot);
        return soldier && !store.GetPlayerEnabled(slot) && store.GetCoins() + coming >= soldier->Price;
    });
}

// Clears the badge of the page in view and leaves that of the other. If the evolution toggle is
// off, the upgrades page counts as the one in view.
void UpgradePanel::MarkPageAsSeen()
{
    RedPointManager::SetRedPointVisible(
        m_Evolution.toggle->IsOn() ? RedPointId::Evolution_Evolution : RedPointId::Evolution_Upgrades, false);
}

void UpgradePanel::ShowUnits()
{
    CurrencyManager& store = CurrencyManager::Instance();
    // This must stand before the calls of GetPlayerIndex, and it stays set after them.
    BattleState::CurLevelType = LevelType::MainLevel; // other levels have other soldiers
    // Slots count from 1 and the array from 0, so slot 3 is m_Units[2]. A missing row is stored as
    // null too, and the other methods skip such a unit.
    for (int slot = 1; Unit & unit : m_Units) {
        unit.row = store.GetPlayerIndex(slot++);
        if (!unit.row)
            continue;
        unit.name->SetKey(unit.row->PlayerName);
        AssetUtility::SetAttributeIcon(AssetUtility::GetPlayerCardAsset(unit.row->PlayerIcon), unit.icon.Get());
    }
    UpdateAtkHpText();
}

// Shows the table's values as the collections raise them. It stands apart from ShowUnits so that
// new cards change the numbers without fetching rows and pictures again. Before the first refresh
// all rows are null and nothing is written.
void UpgradePanel::UpdateAtkHpText()
{
    for (const Unit& unit : m_Units) {
        if (!unit.row)
            continue;
        const auto real = [](CardAttribute attribute, double base) {
            return NumberUtility::SimplifyAndRoundNumber(PlayerAttributeManager::GetRealValue(attribute, base));
        };
        unit.attack->SetContent(real(CardAttribute::damage, unit.row->DamageAmount));
        unit.health->SetContent(real(CardAttribute::health, unit.row->MaxHealth));
    }
}

void UpgradePanel::ShowEvolution()
{
    CurrencyManager& store = CurrencyManager::Instance();
    const bool isOpen = store.IsEvolutionOpen();
    m_Evolution.label->SetKey(isOpen ? "Evolution" : "Locked");
    m_Evolution.toggle->SetInteractable(isOpen);
    _evolutionLock->SetActive(!isOpen);
    if (const auto* opening = store.GetSystemOpenDR(static_cast<int>(SystemOpenId::UpgradleChapter)))
        _evolutionLock->GetBelow<engine::Text>()->Fill(std::to_string(opening->TypeNeed)); // battles
    // This is a copy, so the change takes effect only when it is set again below.
    engine::TextStyle style = m_Evolution.label->Style();
    style.down = isOpen ? engine::TextStyle::Down::Middle : engine::TextStyle::Down::Top; // above until when
    m_Evolution.label->SetStyle(style);

    const int chapter = store.GetPlayerChapter(), building = store.GetPlayerBuild();
    const bool isLast = building == Civilization::LastBuilding;
    // From building 2 of chapter 3 the way leads to building 3 of the same chapter, from the last
    // building of chapter 3 to building 1 of chapter 4. Null means that nothing follows, and the
    // lines below must allow for it.
    m_Next = isLast ? Civilization::Find(chapter + 1, 1) : Civilization::Find(chapter, building + 1);
    const auto show = [](const DRBuilding& row, engine::Image* picture, engine::Text& name) {
        AssetUtility::SetAttributeIcon(Civilization::PictureAsset(row), picture);
        name.SetKey(Civilization::TextKey("CivName", row));
    };
    // The current building needs no check, because DataRefresh returns before this when its row is
    // missing.
    show(*m_Building, CivilizationCurIcon.Get(), *_civCurText);
    if (m_Next)
        show(*m_Next, CivilizationNextIcon.Get(), *_civNextText);
    _nextObj->SetActive(m_Next);

    // The bottles stand in the row of the building that is left, not of the one that is reached.
    // Where nothing follows they are hidden, as they cannot be earned.
    bottleObj->SetActive(m_Next && m_Building->BottomRewards != 0);
    bottleNum->SetContent(std::to_string(m_Building->BottomRewards));
    redBottleObject->SetActive(m_Next && m_Building->RedBottomRewards != 0);
    redBottleNum->SetContent(std::to_string(m_Building->RedBottomRewards));

    // Only who has beaten the whole chapter may leave it.
    _upgradeObj->SetActive(!isLast);
    _upgradeChapterObj->SetActive(isLast);
    // ShowWhatCoinsBuy asks the button for this state later, to choose its colour.
    _upgradeChapterButton->SetInteractable(m_Next && store.IsLastPassed());
    travelText->SetKey(m_Next ? "Upgrades.Travel" : "Upgrades.End");
    // Filled after the key is set, since the number belongs in the text that the key has chosen.
    // In chapter 2 it is 3.
    if (m_Next)
        travelText->Fill(std::to_string(chapter + 1));
}

void UpgradePanel::ShowWhatCoinsBuy()
{
    // The event for coins can arrive before a refresh has found a building.
    if (!m_Building)
        return;
    CurrencyManager& store = CurrencyManager::Instance();
    for (int slot = 2; slot <= 3; ++slot) {
        const Unit& unit = m_Units[slot - 1];
        if (!unit.row)
            continue;
        const bool isOwned = store.GetPlayerEnabled(slot), canPay = store.GetCoins() >= unit.row->Price;
        // Owned soldiers get their price as well, but their buy button is hidden right after it.
        ColorUtils::ShowPrice(*unit.buyButton, *unit.price, NumberUtility::FormatNumber(unit.row->Price), canPay);
        unit.buyButton->Object().SetActive(!isOwned);
        unit.openObj->SetActive(isOwned);
        unit.button->SetInteractable(isOwned);
        ColorUtils::SetImageColorState(*unit.icon, isOwned, {}, ColorUtils::PlayerDisabledColor);
        ColorUtils::SetImageColorState(*unit.bg1, isOwned, {}, ColorUtils::BgDisabledColor);
        ColorUtils::SetImageColorState(*unit.bg2, isOwned, {}, ColorUtils::NameBgDisabledColor);
    }

    const bool isLast = store.GetPlayerBuild() == Civilization::LastBuilding;
    // Both ways share one price text, so only the button differs. CanEvolve is also true for a
    // free way, which then does not look unaffordable.
    ColorUtils::ShowPrice(isLast ? *_upgradeChapterButton : *_upgradeButton, *_upgradeText,
                          NumberUtility::FormatForUI(m_Building->OpenCost, false), CanEvolve());
    // Comes after ShowPrice so that a closed way looks closed even to somebody with enough coins.
    if (!_upgradeChapterButton->IsInteractable())
        ColorUtils::SetButtonColorState(*_upgradeChapterButton, false); // coins alone do not open this way
    const bool isFree = Civilization::IsNextFree();
    _upgradeTextObj->SetActive(m_Next && !isFree);

    // What there is to do before it, or what it takes and brings.
    if (isFree)
        orWinBattleX->SetKey(store.enemyChapter == 1 ? "Upgrades.Again" : "Upgrades.CoinsStay");
    else if (isLast && store.IsLastPassed())
        orWinBattleX->SetKey("Civilization.Anew");
    else {
        orWinBattleX->SetKey(isLast ? "Upgrades.WinLast" : "Upgrades.OrWin");
        // Both texts take the number of the player's own building: at building 3 they are filled
        // with 3.
        orWinBattleX->Fill(std::to_string(store.GetPlayerBuild()));
    }
    // Where nothing follows the line is hidden, whichever text was chosen above.
    orWinBattleX->Object().SetActive(m_Next != nullptr);
}

// Coins equal to the cost are enough: 100 pay for 100. Unless the way is free it reads m_Building,
// so a refresh must have found one. It does not ask whether the chapter is beaten; ShowEvolution
// sees to that by way of the chapter button.
bool UpgradePanel::CanEvolve() const
{
    return Civilization::IsNextFree() || CurrencyManager::Instance().GetCoins() >= m_Building->OpenCost;
}

void UpgradePanel::EnabledButtonCallBack(int slot)
{
    CurrencyManager& store = CurrencyManager::Instance();
    // The range comes first because slot - 1 is used as an index. A soldier already owned ends it
    // too, so a second tap does not cost a second price.
    if (slot < 2 || slot > 3 || !m_Units[slot - 1].row || store.GetPlayerEnabled(slot))
        return;
    const Unit& unit = m_Units[slot - 1];
    const int price = unit.row->Price;
    if (store.GetCoins() < price)
        return CoinUpgrade::AnswerShortage();

    {
        // Payment and soldier belong in one save, or a game that ends between them would keep one
        // without the other. The braces end the hold before the effects begin.
        const framework::HoldSaves together;
        store.AddCoins(-price, true);
        store.SetPlayerEnabled(slot, true);
    }
    // A refresh set off by the payment still saw the soldier as locked. This one comes after he is
    // enabled.
    ShowWhatCoinsBuy();
    unit.levelUp->Object().SetActive(true);
    unit.levelUp->Play("soldier", false);
    UISoundManager::PlayCardUpgradeSound();
    RedPointManager::SetRedPointVisible(RedPointId::Evolution_Upgrades, false);
    Deeds::Tell(Deed::SoldierUnlocked);
    SysEventLogger::LogEvent({.Function = Function::Upgrade,
                              .Action = Action::Buy,
                              .ActionObject = SysLogEnum::ActionObject::Char,
                              .ActionObjectId = slot,
                              .ConsumeType = SysLogEnum::ConsumeType::Coin,
                              .Quantity = price});
}

// The coins stay where they are: moving on sets them to nothing.
void UpgradePanel::UpgradeButtonCallBack()
{
    // A guide still in its delay must not appear once the button has been pressed.
    StopRoutine(m_Guiding);
    if (m_Guide.Hide())
        SysEventLogger::LogEvent({Function::Hints, Action::ClickArrowCivilizationUpgrade});
    if (!CanEvolve()) {
        CoinUpgrade::ShowCoinTips();
        return;
    }
    // Refused while it is open or about to open, so that a second tap brings nothing.
    if (!UIExtension::OpenUIForm(UIFormId::CivilizationForm, CivilizationForm::LevelUp))
        return;

    CurrencyManager& store = CurrencyManager::Instance();
    store.IsEvolutionGuide(true); // who has evolved knows where
    store.upgradeGuide = false;
    // Starts before any bottles are added, so that its hold covers them, and after the form was
    // asked for, because it waits for that form to load.
    StartRoutine(SaveWithNextBuilding());
    // Only shows and logs the gain. The caller has already added the bottles to the store.
    const auto fly = [](const engine::Ref<engine::Text>& from, int amount, FlyType type, SysLogEnum::GainType gain) {
        RewardEffectManager::Instance()->AddCoinsEffect(&from->Object(), amount, static_cast<int>(type));
        SysEventLogger::LogEvent({.Function = Function::Evolution,
                                  .Action = Action::Evolve,
                                  .GainType = gain,
                                  .Quantity = amount,
                                  .Source = SysLogEnum::ChangeType::Free});
    };
    // m_Building is still the building that is being left, whose row holds the reward. An amount
    // of 0 brings neither effect nor log entry.
    if (const int blue = m_Building->BottomRewards; blue > 0) {
        store.AddBottles(blue);
        fly(bottleNum, blue, FlyType::SkillUi, SysLogEnum::GainType::BlueBottle);
    }
    if (const int red = m_Building->RedBottomRewards; red > 0) {
        store.AddRedBottles(red, true);
        fly(redBottleNum, red, FlyType::RuneUi, SysLogEnum::GainType::RedBottle);
    }

    // The store has not moved on yet either, so the last building here means that a new chapter is
    // coming.
    const bool travels = store.GetPlayerBuild() == Civilization::LastBuilding;
    Deeds::Tell(travels ? Deed::AgeReached : Deed::HouseReached);
    RedPointManager::Refresh(RedPointId::Fund);
}

// The bottles belong to the next building, which comes with its screen: a game that is killed in between has neither.
engine::Routine UpgradePanel::SaveWithNextBuilding()
{
    // As a local of the coroutine the hold lasts through the wait below and is released when the
    // routine ends.
    const framework::HoldSaves together;
    co_await engine::Until(
        [] { return !GameEntry::UI->IsLoadingUIForm(AssetUtility::GetUIFormAsset("CivilizationForm")); });
}

// Opened without LevelUp, the form moves nobody on.
void UpgradePanel::CivilizationButtonClick()
{
    UIExtension::OpenUIForm(UIFormId::CivilizationForm);
    UISoundManager::PlayButtonClickSound();
}

void UpgradePanel::TotalAttributeCallBack()
{
    UIExtension::OpenUIForm(UIFormId::TotalAttributeForm);
}

// The slot travels as the form's user data and counts from 1, as the form expects.
void UpgradePanel::OpenPlayerCompareForm(int slot)
{
    UIExtension::OpenUIForm(UIFormId::PlayerCompareForm, slot);
    UISoundManager::PlayButtonClickSound();
}

} // namespace Corvane
