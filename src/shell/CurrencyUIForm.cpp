/*
 * Shows coins, diamonds, the king's level and experience and the chapter, and follows
 * CurrencyManager through the events subscribed in OnStarted. Gains of coins and experience run up
 * in routines, while OnEnabled and DataRefresh show the stored values at once. `coins` and m_King
 * hold what the display is heading for, m_CoinCount the number that stands there now. Whoever
 * starts a run or sets a value directly stops the running routine first, or the two would write
 * over each other.
 */
#include "shell/CurrencyUIForm.h"

#include "battle/GameManager.h"
#include "core/GameEntry.h"
#include "core/NumberUtility.h"
#include "core/UISoundManager.h"
#include "core/screens/MapTabs.h"
#include "core/screens/UIExtension.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "rewards/Counters.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"

#include <cmath>
#include <utility>

namespace Corvane
{

REGISTER_COMPONENT(CurrencyUIForm);

namespace
{

constexpr int CoinSteps = 20; // frames

// The levels pass one after another, unless there are too many of them.
constexpr int LevelsToCount = 10;
constexpr int MostLevels = 500;

// A gain is seen and heard on its way before it counts.
constexpr float SecondsOfFlight = 1;

} // namespace

void CurrencyUIForm::Describe(engine::Fields& f)
{
    f("m_KingHeadObj", m_KingHeadObj);
    f("m_HeadController", m_HeadController);
    f("kingLevText", kingLevText);
    f("expText", expText);
    f("expBar", expBar);
    f("kingLevAwardRedObj", kingLevAwardRedObj);
    f("coinObj", coinObj);
    f("coinBuff2Obj", coinBuff2Obj);
    f("coinBuff3Obj", coinBuff3Obj);
    f("coinBuff6Obj", coinBuff6Obj);
    f("coinPlusBtn", coinPlusBtn);
    f("levelUpSkeleton", levelUpSkeleton);
    f("diamondObj", diamondObj);
    f("coinText", coinText);
    f("diamondText", diamondText);
    f("chapterBuildingText", chapterBuildingText);
    f("shopBtn", shopBtn);
    // The only object that a form may lack; ShowWays checks it before use.
    f.Optional("settingObj", settingObj);
    f("OpenShop", &CurrencyUIForm::OpenShop);
    f("OpenSetting", &CurrencyUIForm::OpenSetting);
    f("OpenKingAttributeForm", &CurrencyUIForm::OpenKingAttributeForm);
    f("OnBattleVictory", &CurrencyUIForm::OnBattleVictory);
    f("OnBattleDefeat", &CurrencyUIForm::OnBattleDefeat);
    f("OnReceiveLike", &CurrencyUIForm::OnReceiveLike);
    f("OnSpecialEvent", &CurrencyUIForm::OnSpecialEvent);
}

void CurrencyUIForm::OnStarted()
{
    using Bar = CurrencyUIForm;
    m_Events += CurrencyManager::OnExpUpgrade.Subscribe(this, &Bar::UpdateExpText);
    m_Events += CurrencyManager::OnCoinUpgrade.Subscribe(this, &Bar::UpdateCoinText);
    m_Events += CurrencyManager::OnDiamondUpgrade.Subscribe(this, &Bar::UpdateDiamondText);
    m_Events += BattleState::OnRLMapLoaded.Subscribe(this, &Bar::UpdateChapterBuildingText);
    m_Events += BattleState::OnChangeMainTitle.Subscribe(this, &Bar::ChangeMainTitle);
    m_Events += BattleState::OnHideSetting.Subscribe(this, &Bar::HideSetting);
    m_Events += CurrencyManager::OnBattleCoinMultiply.Subscribe(this, &Bar::HandleBattleCoinMultiply);
    m_Events += GameManager::OnReturnMain.Subscribe(this, &Bar::DataRefresh);
    m_Events += CurrencyManager::OnUpgradeCivilization.Subscribe(this, &Bar::DataRefresh);
    m_Events += CurrencyManager::OnKingLevelAward.Subscribe(this, &Bar::HandleKingLevelAward);
    m_Events += GameManager::OnLoadingEnd.Subscribe(this, &Bar::HandleLoadingEnd);
    // Wins from before this form started are taken as seen, so HandleLoadingEnd cheers only for
    // new ones.
    m_SeenWins = CurrencyManager::Instance().GetBattleWin();
    DataRefresh();
}

void CurrencyUIForm::OnEnabled()
{
    // While the object is inactive, UpdateCoinText and UpdateExpText ignore what they are told.
    // Here the display catches up with the store, without counting.
    ShowCoins();
    UpdateKingText();
    ShowCoinAndDiamonds();
}

void CurrencyUIForm::DataRefresh()
{
    ShowCoins();
    // The argument is ignored; the amount is read from the store.
    UpdateDiamondText(0);
    UpdateChapterBuildingText();
    UpdateKingText();

    CurrencyManager& store = CurrencyManager::Instance();
    Counters::Set(Counter::Coins, &coinText->Object());
    Counters::Set(Counter::Diamonds, &diamondText->Object());
    Counters::Set(Counter::Exp, &expText->Object());

    ShowCoinAndDiamonds();
    HandleBattleCoinMultiply();
    // Until coins are open the whole form is hidden, not only its coin display.
    Object().SetActive(store.IsCoinOpen());
}

void CurrencyUIForm::ShowCoinAndDiamonds()
{
    const CurrencyManager& store = CurrencyManager::Instance();
    coinObj->SetActive(store.IsCoinOpen());
    diamondObj->SetActive(store.IsDiamondsOpen());
    // This brings the buttons back, so a refresh also undoes an earlier HideSetting(true).
    ShowWays(true);
}

// --- coins ----------------------------------------------------------------------------------------------------------

void CurrencyUIForm::ShowCoins()
{
    StopRoutine(m_CoinRoutine);
    coins = CurrencyManager::Instance().GetCoins();
    ShowCoinCount(coins);
}

// Icons that arrive after a battle bring no amount, since all of it was credited before. So what counts is the distance
// from the number that stands here.
void CurrencyUIForm::UpdateCoinText(double)
{
    const double total = CurrencyManager::Instance().GetCoins();
    // A total that is already the target changes nothing, and a count on its way there runs on
    // undisturbed.
    if (!Object().IsActive() || total == coins)
        return;
    // Less than what stands here means a loss, which is shown at once; only gains are counted up.
    if (total < m_CoinCount)
        return ShowCoins();
    coins = total;
    StopRoutine(m_CoinRoutine);
    // Starts from the number on display, not from the last target. If a count from 100 to 200 has
    // reached 150 when the total becomes 300, it goes on from 150.
    m_CoinRoutine = StartRoutine(UpdateCoinTextWait(m_CoinCount));
}

engine::Routine CurrencyUIForm::UpdateCoinTextWait(double from)
{
    for (int step = 1; step < CoinSteps; ++step) {
        co_await engine::NextFrame();
        // From 100 to 300 the first frame shows 110 and the nineteenth 290. The twentieth, after
        // the loop, shows the target itself, free of rounding.
        ShowCoinCount(from + (coins - from) * step / CoinSteps);
    }
    co_await engine::NextFrame();
    ShowCoinCount(coins);
}

void CurrencyUIForm::ShowCoinCount(double count)
{
    m_CoinCount = count;
    coinText->SetContent(NumberUtility::SimplifyAndRoundNumber(count));
}

void CurrencyUIForm::UpdateDiamondText(int)
{
    diamondText->SetContent(NumberUtility::FormatNumber(CurrencyManager::Instance().GetDiamonds()));
}

void CurrencyUIForm::HandleBattleCoinMultiply()
{
    const CurrencyManager& store = CurrencyManager::Instance();
    const bool isDoubled = store.GetBattleCoinMultiply2() == 2, isTripled = store.GetBattleCoinMultiply3() == 3;
    // At most one of the three icons is on: both multipliers together show the six instead of the
    // two and the three.
    coinBuff2Obj->SetActive(isDoubled && !isTripled);
    coinBuff3Obj->SetActive(isTripled && !isDoubled);
    coinBuff6Obj->SetActive(isDoubled && isTripled);
}

// --- king -----------------------------------------------------------------------------------------------------------

void CurrencyUIForm::UpdateKingText()
{
    StopRoutine(m_ExpRoutine);
    const CurrencyManager& store = CurrencyManager::Instance();
    // Takes the stored state as the new target and drops whatever a running count was still to
    // show.
    m_King = {store.GetKingLev(), store.GetExp()};
    ShowKing(m_King);
    HandleKingLevelAward();
}

// The gain may be announced before it is credited or after it: the bar goes on from where it is.
void CurrencyUIForm::UpdateExpText(int added)
{
    if (!Object().IsActive())
        return;
    // No gain to animate, so the display is just set to what is stored.
    if (added <= 0)
        return UpdateKingText();
    // This is the target of the run before, even if that one has not got there yet. The bar then
    // jumps to it, and no earlier gain is lost.
    const King from = m_King;
    m_King = Risen({from.level, from.exp + added});
    StopRoutine(m_ExpRoutine);
    m_ExpRoutine = StartRoutine(UpdateExpTextWait(from, added));
}

engine::Routine CurrencyUIForm::UpdateExpTextWait(King from, int added)
{
    const int levels = m_King.level - from.level;
    levelUpSkeleton->Object().SetActive(false);
    // A new level lights the dot at once, without asking the store, which may not have been
    // credited yet.
    kingLevAwardRedObj->SetActive(levels > 0);
    if (levels > 0)
        CallAfter(SecondsOfFlight, [this] {
            levelUpSkeleton->Object().SetActive(true);
            levelUpSkeleton->Play("king", false);
            UISoundManager::PlayCardUpgradeSound();
        });

    // With more than ten levels both the wait and the count are left out, and the result stands
    // there at once.
    if (levels <= LevelsToCount) {
        co_await engine::Seconds(SecondsOfFlight);
        // Half a second and a tenth more for each level: 0.5 without a new level, 0.8 for three,
        // 1.5 for ten.
        const float duration = std::min(1.5f, 0.1f * static_cast<float>(levels) + 0.5f);
        for (float elapsed = engine::Clock::Delta(); elapsed < duration; elapsed += engine::Clock::Delta()) {
            const int gained = static_cast<int>(std::nearbyint(static_cast<double>(added) * elapsed / duration));
            // Each frame is worked out from the start and not from the frame before, so rounding
            // does not add up. Risen lets the level climb on the way.
            ShowKing(Risen({from.level, from.exp + gained}));
            co_await engine::NextFrame();
        }
    }
    // The loop stops short of the full duration, so the exact target is set here.
    ShowKing(m_King);
    if (levels == 0)
        HandleKingLevelAward(); // earlier levels may still have something to give
}

void CurrencyUIForm::ShowKing(King king)
{
    // Experience counts from the present level on, and GetLevelExp of the next level is what it
    // takes to get there.
    const int need = CurrencyManager::Instance().GetLevelExp(king.level + 1);
    const auto format = [](int number) { return NumberUtility::SimplifyAndRoundNumber(static_cast<int64_t>(number)); };
    kingLevText->SetContent(std::to_string(king.level));
    expText->SetContent(format(king.exp) + "/" + format(need));
    expBar->SetFillAmount(static_cast<float>(king.exp) / static_cast<float>(need));
}

// All levels that the experience is enough for.
CurrencyUIForm::King CurrencyUIForm::Risen(King king)
{
    const CurrencyManager& store = CurrencyManager::Instance();
    // Each level is paid for with its own price. Level 3 with 250, at prices of 100 for level 4
    // and 120 for level 5, becomes level 5 with 30 left, if level 6 costs more than that. The
    // limit ends the loop even if prices of 0 would let it run for ever.
    for (int risen = 0; king.exp >= store.GetLevelExp(king.level + 1); ++risen) {
        if (risen == MostLevels) {
            engine::Log::Warning("等级升级过多，可能出现了计算错误");
            break;
        }
        king.exp -= store.GetLevelExp(++king.level);
    }
    return king;
}

void CurrencyUIForm::HandleKingLevelAward()
{
    kingLevAwardRedObj->SetActive(CurrencyManager::Instance().HaveKingLevAwardNum() > 0);
}

// --- title and buttons ----------------------------------------------------------------------------------------------

void CurrencyUIForm::UpdateChapterBuildingText()
{
    const CurrencyManager& store = CurrencyManager::Instance();
    // Chapter 3 and building 2 end the title with 3-2.
    ChangeMainTitle(GameEntry::Localization->GetString("Battle") + " " + std::to_string(store.GetEnemyChapter()) + "-" +
                    std::to_string(store.GetEnemyBuildCur()));
}

void CurrencyUIForm::ChangeMainTitle(const std::string& title)
{
    chapterBuildingText->SetContent(title);
}

void CurrencyUIForm::ShowWays(bool shown)
{
    const CurrencyManager& store = CurrencyManager::Instance();
    // What is not open yet stays hidden even when the ways are shown.
    m_KingHeadObj->SetActive(shown && store.IsKingHeaderOpen());
    coinPlusBtn->SetActive(shown && store.IsShopOpen());
    shopBtn->SetActive(shown && store.IsShopOpen());
    if (settingObj)
        settingObj->SetActive(shown);
}

// A battle has buttons of its own, and nothing leads away from it but the way out.
void CurrencyUIForm::HideSetting(bool hide)
{
    ShowWays(!hide);
}

// Whoever comes home with a victory is cheered.
void CurrencyUIForm::HandleLoadingEnd()
{
    const int wins = CurrencyManager::Instance().GetBattleWin();
    // The exchange comes first, so the wins count as seen even when the head is inactive, and the
    // cheer is not made up for later. Going from 4 to 5 cheers once; the next loading with 5 does
    // not.
    if (std::exchange(m_SeenWins, wins) < wins && m_HeadController->IsActiveAndEnabled())
        OnBattleVictory();
}

void CurrencyUIForm::OpenShop()
{
    // Only announces the wish for the shop's tab; unlike the two methods below, it opens no form
    // itself.
    MapTabs::OnWanted.Raise(MapTabs::Shop);
}

void CurrencyUIForm::OpenSetting()
{
    UIExtension::OpenUIForm(UIFormId::SettingForm);
}

void CurrencyUIForm::OpenKingAttributeForm()
{
    UIExtension::OpenUIForm(UIFormId::KingAttributeForm);
}

} // namespace Corvane
