#include "shell/Startbtn.h"

#include "battle/GameManager.h"
#include "collection/PlayerAttributeManager.h"
#include "core/GameEntry.h"
#include "core/UISoundManager.h"
#include "core/reports/SysEventLogger.h"
#include "core/screens/UIExtension.h"
#include "core/visual/AnimationUtils.h"
#include "engine/base/Log.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Touch.h"
#include "framework/run/Service.h"
#include "guides/CommonItemComponent.h"
#include "heroes/HeroChoiceForm.h"
#include "heroes/HeroManager.h"
#include "rewards/DropCoin.h"
#include "rewards/FlyType.h"
#include "shell/account/CopyChoice.h"
#include "shop/packs/BuildingPackManager.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"
#include "upgrades/UpgradePanel.h"

#include <cmath>

namespace Corvane
{

REGISTER_COMPONENT(Startbtn);

namespace
{

constexpr double MostIcons = 20;
constexpr float IconScatter = 5;
constexpr double SecondsToCredit = 1;
constexpr double ShortestBattle = 3;   // on another device
constexpr float SecondsOfCoins = 0.5f; // they are heard first

using Gain = SysLogEnum::GainType;

// How each kind of earning comes home. Amounts other than coins are whole.
struct Earning
{
    FlyType kind;
    int icon;
    void (*playSound)();
    double (*inBattle)(CurrencyManager&);
    void (*addToBattle)(CurrencyManager&, double);
    void (*addToWallet)(CurrencyManager&, double);
    Gain gain;
};

constexpr Earning Earnings[] = {
    {FlyType::CoinMap, 70004, &UISoundManager::PlayCoinSound, //
     [](CurrencyManager& store) { return store.GetBattleCoins(); },
     [](CurrencyManager& store, double amount) { store.AddBattleCoins(amount); },
     [](CurrencyManager& store, double amount) { store.AddCoins(amount, false); }, Gain::Coin},
    {FlyType::DovelMap, 70005, &UISoundManager::PlayDiamondSound,
     [](CurrencyManager& store) -> double { return store.GetBattleDovelBottles(); },
     [](CurrencyManager& store, double amount) { store.AddBattleDovelBottles(static_cast<int>(amount)); },
     [](CurrencyManager& store, double amount) { store.AddDovelBottles(static_cast<int>(amount)); }, Gain::DovelBottle},
    {FlyType::Exp, 70042, nullptr, //
     [](CurrencyManager& store) -> double { return store.GetBattleExp(); },
     [](CurrencyManager& store, double amount) { store.AddBattleExp(static_cast<int>(amount)); },
     [](CurrencyManager& store, double amount) { store.AddExp(static_cast<int>(amount), false); }, Gain::Exp},
    {FlyType::TrophyMap, 70046, nullptr, //
     [](CurrencyManager& store) -> double { return store.GetBattleTrophy(); },
     [](CurrencyManager& store, double amount) { store.AddBattleTrophy(static_cast<int>(amount)); },
     [](CurrencyManager& store, double amount) { store.AddTrophy(static_cast<int>(amount)); }, Gain::Trophy},
};

} // namespace

void Startbtn::Describe(engine::Fields& f)
{
    f("LeftBtn", LeftBtn);
    f("RightBtn", RightBtn);
    f("TopBarObj", TopBarObj);
    f("LeftBoxIconObj", LeftBoxIconObj);
    f("RightBoxIconObj", RightBoxIconObj);
    f("Advice", m_Advice);
    f("StartGame", &Startbtn::StartGame);
    f("LeftClick", &Startbtn::LeftClick);
    f("RightClick", &Startbtn::RightClick);
}

void Startbtn::Init()
{
    if (InitOnce || !GameManager::Instance())
        return;
    InitOnce = true;
    CurrencyManager& store = CurrencyManager::Instance();
    ShowStage();
    static_assert(std::size(Earnings) == EarningCount);
    for (size_t i = 0; i < EarningCount; ++i) {
        const double amount = Earnings[i].inBattle(store);
        m_Flying[i] = std::max(amount, 0.0);
        if (amount > 0) {
            GameManager::Instance()->IsFlyWait = true;
            StartRoutine(AddBattleCoin(i));
        } else if (amount < 0)
            Earnings[i].addToBattle(store, -amount);
    }
    m_Events += BattleState::OnRLMapLoaded.Subscribe(this, &Startbtn::HandleRLMapLoaded);
    m_Events += CurrencyManager::OnUpgradeCivilization.Subscribe([this] {
        m_DefeatsInARow = 0;
        ShowStage();
        PointToPurse();
    });
    m_Events += GameManager::OnReturnMain.Subscribe(this, &Startbtn::ShowStage); // in another age, maybe
    m_Events += HeroManager::OnFreeHeroChoiceSuccess.Subscribe(this, &Startbtn::StartGame);
    BattleState::HideSetting(false);
    const std::optional<int> defeats = std::exchange(m_DefeatsBefore, {});
    if (defeats)
        m_DefeatsInARow = store.GetBattleFail() > *defeats ? m_DefeatsInARow + 1 : 0;
    PointToPurse();
}

// The main screen hides, or the scene goes.
void Startbtn::OnDisabled()
{
    m_Events.Release();
    m_Hand.Reset();
    InitOnce = false;
    SetSwitching(false);

    // What flew when the game ended flies again when it starts.
    GameManager* manager = GameManager::Instance();
    if (framework::Service::IsShuttingDown() || !manager || !std::exchange(manager->IsFlyWait, false))
        return;
    const framework::HoldSaves together;
    for (size_t i = 0; i < EarningCount; ++i)
        Credit(i);
}

// --- earnings -------------------------------------------------------------------------------------------------------

engine::Routine Startbtn::AddBattleCoin(size_t earning)
{
    // A game that was ended in the middle of a battle or a flight starts with one. It waits until it can be seen.
    co_await engine::Until([] { return !UIExtension::HasUIForm(UIFormId::StartForm); });

    const Earning& kind = Earnings[earning];
    if (kind.kind == FlyType::Exp)
        CurrencyManager::Instance().SetExpUpgradeEvent(static_cast<int>(m_Flying[earning]));
    if (kind.playSound)
        CallAfter(earning > 0 && m_Flying[0] > 0 ? SecondsOfCoins : 0, kind.playSound);

    const double icons = std::min(m_Flying[earning], MostIcons);
    for (int shown = 1;; ++shown) {
        ShowFlyingIcon(earning, static_cast<int>(icons));
        if (shown >= icons)
            break;
        co_await engine::NextFrame();
    }
    co_await engine::Seconds(SecondsToCredit);

    // The first kind to arrive ends the flight: what still flies when the button hides stays for the next return.
    GameManager::Instance()->IsFlyWait = false;
    Credit(earning);
    CheckSkipTimeline();
}

// Icons start from the lane, above the button.
void Startbtn::ShowFlyingIcon(size_t earning, int ofIcons) const
{
    const Earning& kind = Earnings[earning];
    const auto icon = std::make_shared<DropCoinData>(Entity::GenerateSerialId(), kind.icon, static_cast<int>(kind.kind),
                                                     1, IconScatter);
    icon->DropExp = ofIcons;
    if (const engine::Camera* camera = engine::Camera::Main())
        icon->Position.x = camera->ScreenToWorld(Object().Position()).x;
    DropCoin::Show(icon);
}

// Another screen may have credited it while it flew.
void Startbtn::Credit(size_t earning)
{
    CurrencyManager& store = CurrencyManager::Instance();
    const double amount = std::min(std::exchange(m_Flying[earning], 0), Earnings[earning].inBattle(store));
    if (amount <= 0)
        return;
    const framework::HoldSaves together;
    Earnings[earning].addToWallet(store, amount);
    Earnings[earning].addToBattle(store, -amount);
    if (Earnings[earning].gain != Gain::Coin)
        SysEventLogger::LogEvent({.Function = SysLogEnum::FunctionNameFirst::Battle,
                                  .Action = SysLogEnum::ActionType::Claim,
                                  .GainType = Earnings[earning].gain,
                                  .Quantity = static_cast<int64_t>(amount),
                                  .Source = SysLogEnum::ChangeType::Free});
}

void Startbtn::CheckSkipTimeline()
{
    CurrencyManager& store = CurrencyManager::Instance();
    const bool canSkip = PlayerAttributeManager::IsTimelineSkip(), isDue = store.IsSkipTimelineGuide(false);
    engine::Log::Info("timelineSkip:{0} battleLevelUp:{1} guide:{2}", canSkip, store.battleLevelUp, isDue);
    if (canSkip && store.battleLevelUp && isDue && store.HasNextChapter())
        UIExtension::OpenUIForm(UIFormId::SkipTimelineForm);
}

// --- battle ---------------------------------------------------------------------------------------------------------

void Startbtn::StartGame()
{
    // The other thumb has just opened a screen, and from some of them another battle could begin in this one.
    if (GameEntry::UI->IsLoadingAnyUIForm())
        return;
    if (!CopyChoice::IsOpen(ShortestBattle))
        BeginBattle();
    else if (!m_Asking.IsRunning())
        m_Asking = StartRoutine(StartInNewestCamp());
}

// What he taps meanwhile counts.
engine::Routine Startbtn::StartInNewestCamp()
{
    const double lastPress = engine::Touch::LastPress();
    co_await engine::Until([] { return !CopyChoice::IsOpen(ShortestBattle); });
    const bool isFree = engine::Touch::LastPress() == lastPress || engine::Touch::CanTap(Object());
    const bool isChanging = UIExtension::HasUIForm(UIFormId::PayLoadForm); // into the newest camp
    if (isFree && !isChanging && !GameEntry::UI->IsLoadingAnyUIForm())
        BeginBattle();
}

void Startbtn::BeginBattle()
{
    CurrencyManager& store = CurrencyManager::Instance();
    if (HeroChoiceForm::IsDue()) {
        UIExtension::OpenUIForm(UIFormId::HeroChoiceForm); // the choice starts the battle
        return;
    }
    m_DefeatsBefore = store.GetBattleFail();
    store.AddBattleIn(1);
    BattleState::ClearEnemyCurKillNum();
    TopBarObj->SetActive(true);
    BattleState::HideSetting(true);

    GameManager* manager = GameManager::Instance();
    manager->SetCurLevelType(LevelType::MainLevel);
    manager->LevelStartNow(); // hides the main screen, and this button with it

    UISoundManager::PlayButtonClickSound();
    BattleState::BattleSunDrops();
    store.IsFirstBattleGuide(true); // who has fought needs no guide to the first battle
}

// --- stages ---------------------------------------------------------------------------------------------------------

void Startbtn::SwitchMap(int direction)
{
    if (isSwitching)
        return;
    m_Hand.Reset();
    ShowAdvice();
    m_DefeatsInARow = 0;
    SetSwitching(true);
    BattleState::RLBtnClick(direction);
}

void Startbtn::HandleRLMapLoaded()
{
    if (!isSwitching)
        return;
    SetSwitching(false);
    ShowStage();
    BattleState::OnSwitchSuccess.Raise();
}

void Startbtn::ShowStage()
{
    const CurrencyManager& store = CurrencyManager::Instance();
    LeftBtn->Object().SetActive(store.IsShowLeftArrow());
    RightBtn->Object().SetActive(store.IsShowRightArrow());
    SetBoxStatus();
    ShowAdvice();
}

// From the second age on a new house stands before an enemy whom its first soldier can't beat, and its coins are gone.
// The stage before falls to him in half a minute, and pays for the others, unless his coins already do. It also pays
// for whoever is stuck later on, but for an age's first stage, whose few coins buy nothing then.
void Startbtn::PointToPurse()
{
    constexpr int Patience = 2;
    constexpr float BesideTask = 50; // whose words begin above the arrow. It is mirrored, so this leads to the left.
    CurrencyManager& store = CurrencyManager::Instance();
    if (store.enemyChapter == 1 || store.enemyBuildingCur < store.enemyBuilding || !store.IsShowLeftArrow() ||
        store.IsHomeBehind()) // the next home is what he needs
        return;
    const bool isPurseEmpty = store.GetCoins() + m_Flying[0] <= 0, hasLost = m_DefeatsInARow > 0;
    if (store.HasAllSoldiers() ? m_DefeatsInARow >= Patience && store.enemyBuilding > 2
                               : (isPurseEmpty || hasLost) && !UpgradePanel::CanPaySoldier(m_Flying[0]))
        m_Hand = GameEntry::CommonItem->ShowGuideArrow(LeftBtn->Object(), BesideTask,
                                                       GuideArrow::Above(LeftBtn->Object()), -1);
    ShowAdvice();
}

// A better home over there asks for one's own; the hand at the arrow says why it points back.
void Startbtn::ShowAdvice()
{
    const CurrencyManager& store = CurrencyManager::Instance();
    const bool isBehind = store.IsHomeBehind();
    m_Advice->SetActive(isBehind || m_Hand.IsShown());
    m_Advice->GetBelow<engine::Text>()->SetContent(
        isBehind ? GameEntry::Localization->GetString("Main.Behind", store.enemyBuildingCur, store.playerBuilding)
        : store.HasAllSoldiers() // whose upgrades cost more than it pays
            ? GameEntry::Localization->GetString("Main.EarlierFun")
            : GameEntry::Localization->GetString("Main.Earlier"));
}

// On an arrow, when a stage over there still has a box to open. After an evolution some of them are out of reach.
void Startbtn::SetBoxStatus()
{
    const CurrencyManager& store = CurrencyManager::Instance();
    const auto [left, right] = BuildingPackManager::GetRemainReward();
    const bool areBoxesOpen = store.IsBuildingPackOpen();
    for (const auto& [icon, isShown] : {std::pair(LeftBoxIconObj, areBoxesOpen && left && store.IsShowLeftArrow()),
                                        std::pair(RightBoxIconObj, areBoxesOpen && right && store.IsShowRightArrow())})
    {
        icon->SetActive(isShown);
        if (isShown)
            AnimationUtils::Instance().StartBreathingAnimation(icon.Get());
    }
}

void Startbtn::SetSwitching(bool switching)
{
    isSwitching = switching;
    for (const auto& arrow : {LeftBtn, RightBtn})
        if (arrow) // the scene may be on its way out
            arrow->SetInteractable(!switching);
}

} // namespace Corvane
