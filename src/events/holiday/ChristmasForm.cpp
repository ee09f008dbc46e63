/*
 * Runs the screen of the winter feast, where the player picks a difficulty, spends a free try or a
 * watched ad on a battle, and trades bells for gift boxes. Opening it subscribes to bell, day,
 * purchase and ad events, draws everything, then moves the bells won in battle into the player's
 * store. A battle starts either straight from the button or later, when the ad reports success,
 * and both ways meet in StartDifficultyBattle. The chosen difficulty is kept as an index here and
 * as a battle number in CurrencyManager, which lets a new form find the choice again.
 */
#include "events/holiday/ChristmasForm.h"

#include "core/UISoundManager.h"
#include "core/screens/UIExtension.h"
#include "core/visual/ColorUtils.h"
#include "daily/DailyRefreshManager.h"
#include "engine/base/Clock.h"
#include "engine/scene/Fields.h"
#include "events/rush/RushBattle.h"
#include "rewards/Counters.h"
#include "rewards/PackRewards.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"

#include <fmt/format.h>

namespace Corvane
{

REGISTER_COMPONENT(ChristmasForm);

namespace
{

constexpr engine::Color White{1, 1, 1, 1}, Green{0.55f, 1, 0.45f, 1}, Yellow{1, 235 / 255.0f, 4 / 255.0f, 1},
    Red{1, 0.45f, 0.4f, 1};
constexpr engine::Color ByDifficulty[] = {White, Green, Yellow, Red}; // by their ids

// "5d3h", "3h20m"
std::string Span(double seconds)
{
    // Units are cut, not rounded, and just the two largest are shown. 442800 seconds are 7380
    // minutes, 123 hours and 5 days, and 123 % 24 leaves 3 hours. 12000 seconds are 200 minutes,
    // so 3 hours and 20 minutes.
    const auto& texts = *GameEntry::Localization;
    const int minutes = static_cast<int>(seconds / 60), hours = minutes / 60, days = hours / 24;
    return days > 0
               ? fmt::format("{}{}{}{}", days, texts.GetString("short4d"), hours % 24, texts.GetString("short4h"))
               : fmt::format("{}{}{}{}", hours, texts.GetString("short4h"), minutes % 60, texts.GetString("short4m"));
}

// Its row in the table ActivityRush.
int BattleOf(const DRActivityDifficultyConfig* difficulty)
{
    // The feast's number fills the places above the last four digits, so difficulty ids have to
    // stay below 10000 to keep clear of other activities.
    return difficulty->Id + ActivityManager::Christmas * 10000;
}

} // namespace

void ChristmasForm::Describe(engine::Fields& f)
{
    f("timeText", timeText);
    f("bellCountText", bellCountText);
    f("difficultyDisplayNameText", difficultyDisplayNameText);
    f("difficultyRewardText", difficultyRewardText);
    f("remainingFreeText", remainingFreeText);
    f("remainingAdText", remainingAdText);
    f("freeObj", freeObj);
    f("adObj", adObj);
    f("startBattleButton", startBattleButton);
    f("startBattleText", startBattleText);
    f("OnLeftDifficultyClick", &ChristmasForm::OnLeftDifficultyClick);
    f("OnRightDifficultyClick", &ChristmasForm::OnRightDifficultyClick);
    f("OnStartBattleClick", &ChristmasForm::OnStartBattleClick);
}

void ChristmasForm::OnInit(const framework::UserData& userData)
{
    UGuiForm::OnInit(userData);
    Object().ForEachBelow<GiftBoxUI>([this](GiftBoxUI& box) { giftBoxes.emplace_back(&box); });
    // Whoever comes from a battle finds his choice again, all others the first one.
    const auto all = ActivityManager::Find<DRActivityDifficultyConfig>();
    // Compares the battle number that EnterLevel stored with the number of each difficulty. A
    // number from elsewhere matches none, and the index falls back to 0.
    const auto last = std::ranges::find(all, CurrencyManager::Instance().activityRushLevelCur, &BattleOf);
    _currentDifficultyIndex = last == all.end() ? 0 : last - all.begin();
}

void ChristmasForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    UISoundManager::PlayButtonClickSound();
    // A press that starts a battle closes the form while this is still set, so each opening clears
    // it.
    _isProcessingClick = false;
    m_Offer.Renew();
    Counters::Set(Counter::Bells, &bellCountText->Object());
    // These last until OnClose releases them. Without that, opening the form again would subscribe
    // it twice.
    m_WhileOpen += CurrencyManager::OnBellUpgrade.Subscribe(this, &ChristmasForm::UpdateBell);
    m_WhileOpen += DailyRefreshManager::OnDayRefreshed.Subscribe(this, &ChristmasForm::RefreshUI);
    m_WhileOpen += GiftBoxUI::OnBought.Subscribe(this, &ChristmasForm::RefreshUI);
    m_WhileOpen += AdsManager::ActRewardedAdsSuc.Subscribe(this, &ChristmasForm::AdsSuccess);
    m_WhileOpen += AdsManager::ActRewardedAdsLoaded.Subscribe([this](bool) { m_Offer.Renew(); });
    RefreshUI();
    AddBell();
    StartRoutine(ShowTime());
}

void ChristmasForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    UGuiForm::OnClose(isShutdown, userData);
    m_WhileOpen.Release();
    Counters::Set(Counter::Bells, nullptr);
}

void ChristmasForm::RefreshUI()
{
    const int free = ActivityManager::GetRemainingFreeCount(), films = ActivityManager::GetRemainingAdCount();
    freeObj->SetActive(free > 0);
    // The ad sign waits until the free tries are used up. With neither left, both signs are
    // hidden.
    adObj->SetActive(free == 0 && films > 0);
    remainingFreeText->SetContent(fmt::format("{}/{}", free, ActivityManager::GetDailyFreeCount()));
    remainingAdText->SetContent(fmt::format("{}/{}", films, ActivityManager::GetDailyAdCount()));
    UpdateBell();
    UpdateDifficultyDisplay();
}

engine::Routine ChristmasForm::ShowTime()
{
    const auto& texts = *GameEntry::Localization;
    while (true) {
        const double now = engine::Clock::LocalNow();
        const double start = ActivityManager::GetStartTime(), end = ActivityManager::GetEndTime();
        const bool isComing = now < start;
        // The moment of the end itself still counts as running, with nothing left on the clock.
        // The colour below has to test the same cases in the same order.
        timeText->SetContent(isComing    ? texts.GetString("startingSoon") + " " + Span(start - now)
                             : now > end ? texts.GetString("ended")
                                         : texts.GetString("endingSoon") + " " + Span(end - now));
        timeText->SetColor(isComing ? Yellow : now > end ? Red : White);
        co_await engine::Seconds(1);
    }
}

void ChristmasForm::UpdateBell()
{
    bellCountText->SetContent(std::to_string(CurrencyManager::Instance().GetBell()));
    // What a box shows depends on the bells in hand, so the boxes are drawn again with each
    // change.
    for (const auto& box : giftBoxes)
        box->Refresh();
}

// What the last battles have dropped comes in.
void ChristmasForm::AddBell()
{
    CurrencyManager& store = CurrencyManager::Instance();
    const int bells = store.GetBattleBell();
    if (bells <= 0)
        return;
    const framework::HoldSaves together;
    // The amount is read once, then added to the store and taken from the battle's bells, so
    // opening the form again doesn't pay it twice.
    store.AddBell(bells);
    store.AddBattleBell(-bells);
    PackRewards::Fly(startBattleButton->Object(), bells, FlyType::BellUi);
}

// --- battles --------------------------------------------------------------------------------------------------------

const DRActivityDifficultyConfig& ChristmasForm::Difficulty() const
{
    const auto all = ActivityManager::Find<DRActivityDifficultyConfig>();
    // The table needs at least one row, since its size is the divisor.
    return *all[_currentDifficultyIndex % all.size()];
}

void ChristmasForm::Browse(int steps)
{
    UISoundManager::PlayButtonClickSound();
    const size_t count = ActivityManager::Find<DRActivityDifficultyConfig>().size();
    // Adding count first lets a step to the left wrap around: with 4 difficulties, index 0 and
    // step -1 give (0 + 4 - 1) % 4 = 3, and from 3 a step to the right gives 0.
    _currentDifficultyIndex = (_currentDifficultyIndex + count + steps) % count;
    UpdateDifficultyDisplay();
}

void ChristmasForm::UpdateDifficultyDisplay()
{
    const DRActivityDifficultyConfig& difficulty = Difficulty();
    difficultyDisplayNameText->SetKey(difficulty.Name);
    // An id past the end of the colours is shown in white.
    difficultyDisplayNameText->SetColor(difficulty.Id < std::ssize(ByDifficulty) ? ByDifficulty[difficulty.Id] : White);
    difficultyRewardText->SetContent(fmt::format("{}-{}", difficulty.MinBells, difficulty.MaxBells));
    // The limit for dropped bells follows the difficulty on show, so browsing alone already
    // changes it.
    CurrencyManager::Instance().SetDropBellMax(difficulty.MaxBells);

    const bool isFree = ActivityManager::GetRemainingFreeCount() > 0;
    const bool canFight = isFree || ActivityManager::GetRemainingAdCount() > 0;
    startBattleButton->SetInteractable(canFight);
    ColorUtils::SetButtonColorState(*startBattleButton, isFree, canFight);
    startBattleText->SetKey(canFight ? "Battle" : "needMore");
    startBattleText->SetColor(canFight ? White : Yellow);
}

// The free ones first.
void ChristmasForm::OnStartBattleClick()
{
    constexpr double SecondsBetweenPresses = 0.5;
    // Sets the flag and reads its old value in one go. Of presses at 0, 0.3 and 0.6 seconds the
    // second is dropped, and it doesn't prolong the wait, because the timer is started further
    // down.
    if (std::exchange(_isProcessingClick, true))
        return;
    CallAfter(SecondsBetweenPresses, [this] { _isProcessingClick = false; });
    if (ActivityManager::GetRemainingFreeCount() > 0)
        StartDifficultyBattle(false);
    else if (ActivityManager::GetRemainingAdCount() > 0)
        m_Offer.Watch();
}

void ChristmasForm::AdsSuccess(const std::string& rewardType)
{
    // The event names the reward that was earned, and ads watched for something else must not
    // start a battle.
    if (rewardType == AdsManager::NameOf(AdsManager::RewardType::ChristmasReward))
        StartDifficultyBattle(true);
}

void ChristmasForm::StartDifficultyBattle(bool useAd)
{
    // On a refusal the form stays open and shows the tries as they now stand.
    if (ActivityManager::StartBattle(useAd))
        EnterLevel();
    else
        RefreshUI();
}

void ChristmasForm::EnterLevel()
{
    CurrencyManager& store = CurrencyManager::Instance();
    store.activityRushLevelCur = BattleOf(&Difficulty());
    // Each difficulty needs a row under its battle number, because the pointer is followed right
    // away.
    store.drActivityRush = GameEntry::DataTable->GetDataRow<DRActivityRush>(store.activityRushLevelCur);
    const DRActivityRush& row = *store.drActivityRush;
    // FeastEntry looks for this same EnterPos value after loading, to bring the player back to the
    // feast.
    RushBattle{LevelType::ChristmasLevel, EnterPos::IsChristmasRush, row.MapId, row.BuildId}.Enter();
    UIExtension::OpenUIForm(UIFormId::ZombieRushNumForm, row.Num);
    BattleState::canDropBells = ActivityManager::IsActivityOpen();
    Close();
}

} // namespace Corvane
