/*
 * Drives the battle overlay with its coin label, food button and speed button. OnOpen reads into
 * one flag whether the first free food is still there, and the visibility of the offer, its marks
 * and the click all depend on it. With the flag set, a click pays out directly; otherwise it goes
 * to the video offer, and the reward arrives later through an event. The speed itself is kept in
 * CurrencyManager; the form steps it round a table and passes it to the engine.
 */
#include "battle/screens/BattleCoinForm.h"

#include "battle/GameManager.h"
#include "battle/food/SunUiFlyEffectPlayer.h"
#include "core/GameEntry.h"
#include "core/NumberUtility.h"
#include "core/reports/SysEventLogger.h"
#include "datatables/BattleTables.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Tween.h"
#include "guides/CommonItemComponent.h"
#include "rewards/Counters.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"

#include <cmath>
#include <fmt/format.h>
#include <limits>

namespace Corvane
{

REGISTER_COMPONENT(BattleCoinForm);

namespace
{

// The label says how fast the battle goes now, against the slowest of the three; so do the arrows that are lit.
struct SpeedStep
{
    float speed;
    size_t arrows;
    const char* label;
    float next;
    SysLogEnum::ActionType action;
};
// The steps form a ring: normal, fast, low and back to normal. The action in a row names the speed
// that a click leads to, not the one the row stands for.
constexpr SpeedStep SpeedSteps[] = {
    {CurrencyManager::NormalSpeed, 2, "x1.25", CurrencyManager::FastSpeed, SysLogEnum::ActionType::SpeedFast},
    {CurrencyManager::FastSpeed, 3, "x1.5", CurrencyManager::LowSpeed, SysLogEnum::ActionType::Speedlow},
    {CurrencyManager::LowSpeed, 1, "x1", CurrencyManager::NormalSpeed, SysLogEnum::ActionType::SpeedNormal}};

constexpr engine::Color LitArrow{1, 0.85f, 0.3f, 1}, DarkArrow{0.13f, 0.3f, 0.48f, 1};

// Compares with a margin relative to the larger speed, since floats that went through other code
// may not match exactly. Null means a speed outside the table, which callers must handle.
const SpeedStep* FindStep(float speed)
{
    for (const SpeedStep& step : SpeedSteps)
        if (std::abs(step.speed - speed) < 1e-6f * std::max(step.speed, speed))
            return &step;
    return nullptr;
}

} // namespace

void BattleCoinForm::Describe(engine::Fields& f)
{
    f("coinBarObj", coinBarObj);
    f("coinObj", coinObj);
    f("coinText", coinText);
    f("foodObj", foodObj);
    f("foodext", foodext);
    f("FreeObj", FreeObj);
    f("AdsIconObj", AdsIconObj);
    // A scene may lack these two marks, which is why UpdateAdsStatus tests a mark before switching
    // it.
    f.Optional("m_LoadingObj", m_LoadingObj);
    f.Optional("m_LoadedObj", m_LoadedObj);
    f("speedObj", speedObj);
    f("speedText", speedText);
    f("m_SpeedIsUp", m_SpeedIsUp);
    f("m_SpeedArrows", m_SpeedArrows);
    f("RequestAds", &BattleCoinForm::RequestAds);
    f("ChangeSpeed", &BattleCoinForm::ChangeSpeed);
}

void BattleCoinForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    m_Events += CurrencyManager::OnBattleCoinUpgrade.Subscribe(this, &BattleCoinForm::HandleCoinUpgrade);
    m_Events += AdsManager::ActRewardedAdsSuc.Subscribe(this, &BattleCoinForm::AdsSuccess);
    m_Events += AdsManager::ActRewardedAdsLoaded.Subscribe(this, &BattleCoinForm::UpdateAdsStatus);

    const CurrencyManager& store = CurrencyManager::Instance();
    coinText->SetContent("0");
    // Lends the label to the counters for as long as the form is open; OnClose takes it back.
    Counters::Set(Counter::BattleCoins, &coinText->Object());
    // Must be read before the calls below, because the amount, the visibility of the offer and its
    // marks are all worked out from this flag.
    isFirstFreeFoodAvailable = store.IsBattleFoodFirstFreeAvailable();
    foodAddNum = store.GetBattleFoodRewardAmount(isFirstFreeFoodAvailable);
    foodext->SetContent(fmt::format("+{}", foodAddNum));
    IsShowCoinBar();
    UpdateAdsStatus(AdsManager::Instance().AdLoadedStatus());
    SetGameSpeed();
    speedObj->SetActive(store.IsSpeedOpen());
    StartRoutine(ShowFirstFreeGuideWhenReady());
}

void BattleCoinForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    Counters::Set(Counter::BattleCoins, nullptr);
    SunUiFlyEffectPlayer::Stop();
    HideFirstFreeGuideArrow();
    UGuiForm::OnClose(isShutdown, userData);
    m_Events.Release();
}

void BattleCoinForm::HandleCoinUpgrade(double)
{
    coinText->SetContent(NumberUtility::SimplifyAndRoundNumber(CurrencyManager::Instance().GetBattleCoins()));
    // Ends the pop of an earlier coin first, so that two of them don't pull at the same scale when
    // coins come quickly.
    engine::Tweens::Complete(*coinObj);
    engine::Tweens::Scale(*coinObj, {0.75f, 0.75f}, 0.1f).OnComplete([coin = coinObj] {
        engine::Tweens::Scale(*coin, {0.7f, 0.7f}, 0.05f);
    });
}

// --- food offer -----------------------------------------------------------------------------------------------------

void BattleCoinForm::IsShowCoinBar()
{
    const CurrencyManager& store = CurrencyManager::Instance();
    const bool isMainLevel = GameManager::Instance()->IsMainLevel();
    coinBarObj->SetActive(isMainLevel);
    // Once the free food is taken, only a device with videos has anything to offer.
    const bool hasOffer = isFirstFreeFoodAvailable || (AdsManager::IsAvailable() && !store.IsFoodVideoTimesMax());
    // The button needs a main level, an opened feature and something to offer; if one of them
    // fails, it is hidden.
    foodObj->SetActive(isMainLevel && store.IsBattleFoodVideoOpen() && hasOffer);
}

void BattleCoinForm::UpdateAdsStatus(bool isLoaded)
{
    const auto show = [](const engine::Ref<engine::SceneObject>& mark, bool shown) {
        if (mark)
            mark->SetActive(shown);
    };
    // With the free food gone and the videos used up there is nothing to offer, so the marks stay
    // as they are.
    if (!isFirstFreeFoodAvailable && CurrencyManager::Instance().IsFoodVideoTimesMax())
        return;
    show(FreeObj, isFirstFreeFoodAvailable);
    show(AdsIconObj, !isFirstFreeFoodAvailable);
    show(m_LoadingObj, !isFirstFreeFoodAvailable && !isLoaded);
    show(m_LoadedObj, isFirstFreeFoodAvailable || isLoaded);
    m_Offer.Renew();
}

engine::Routine BattleCoinForm::ShowFirstFreeGuideWhenReady()
{
    // Until the first soldiers have eaten what there was, the way to them is all that there is to learn.
    const DRPlayer* soldier = CurrencyManager::Instance().GetPlayerIndex(1);
    // Waits until no intro comic blocks guides and the food has dropped below what this soldier
    // needs. If his row is missing, the condition stays false and no arrow appears.
    co_await engine::Until([soldier] {
        return !CommonItemComponent::ShouldBlockGuideForIntroComic() && soldier &&
               BattleState::meatCount < soldier->MeatRequirement;
    });
    // Checked only after the wait, since the offer may have been taken or hidden in the meantime.
    if (CurrencyManager::Instance().ShouldShowBattleFoodFirstFreeGuide() && foodObj->IsActive())
        guideArrow = GameEntry::CommonItem->ShowGuideArrow(*foodObj, 0, 140, -1);
}

void BattleCoinForm::HideFirstFreeGuideArrow()
{
    // The guide is recorded as seen only if an arrow was really up, so closing the form early
    // doesn't use it up.
    if (guideArrow.Reset())
        CurrencyManager::Instance().IsBattleFoodFirstFreeGuide(true);
}

void BattleCoinForm::RequestAds()
{
    HideFirstFreeGuideArrow();
    if (isFirstFreeFoodAvailable) {
        ClaimFirstFreeFood();
        return;
    }
    m_Offer.Take();
}

void BattleCoinForm::ClaimFirstFreeFood()
{
    CurrencyManager::Instance().ClaimBattleFoodFirstFree(false);
    // From here on a click would lead to a video, and the marks follow at the next
    // UpdateAdsStatus.
    isFirstFreeFoodAvailable = false;
    PlayFoodRewardFlyEffect(foodAddNum);
    foodObj->SetActive(false);
}

void BattleCoinForm::AdsSuccess(const std::string& rewardType)
{
    // The event also reports videos watched for other rewards, which must not pay out food here.
    if (rewardType != "BattleFoodRewarded")
        return;
    // Asks for the amount anew, because foodAddNum may still hold that of the free claim from when
    // the form was opened.
    PlayFoodRewardFlyEffect(CurrencyManager::Instance().GetBattleFoodRewardAmount(false));
    foodObj->SetActive(false);
}

void BattleCoinForm::PlayFoodRewardFlyEffect(int addNum)
{
    if (addNum <= 0)
        return;
    // The food flies out of the button, so both callers hide the button only after this.
    SunUiFlyEffectPlayer::RegisterSpawnFromRect(0, foodObj.Get());
    SunUiFlyEffectPlayer::Play(addNum, 0, SunUiFlyEffectPlayer::SunFlyScaleMultiplier);
}

// --- speed ----------------------------------------------------------------------------------------------------------

void BattleCoinForm::ChangeSpeed()
{
    CurrencyManager& store = CurrencyManager::Instance();
    const SpeedStep* step = FindStep(store.gameSpeed);
    // The store must change first, since SetGameSpeed below reads the speed from there. An unknown
    // speed goes back to normal.
    store.SetGameSpeed(step ? step->next : CurrencyManager::NormalSpeed);
    SetGameSpeed();
    SysEventLogger::LogEvent({.Function = SysLogEnum::FunctionNameFirst::Battle,
                              .Action = step ? step->action : SysLogEnum::ActionType::SpeedNormal,
                              .ActionObject = store.GetSysLogBattleName(),
                              .ActionObjectId = store.GetSysLogBattleLevel()});
}

void BattleCoinForm::SetGameSpeed()
{
    const float speed = CurrencyManager::Instance().gameSpeed;
    GameEntry::Base->SetGameSpeed(speed);
    // A speed outside the table still reaches the engine, but the label and arrows keep their last
    // state.
    if (const SpeedStep* step = FindStep(speed)) {
        speedText->SetContent(step->label);
        m_SpeedIsUp->SetActive(step->arrows > 1);
        // At fast speed all indices below 3 are lit; at low speed only index 0 is.
        for (size_t i = 0; i < m_SpeedArrows.size(); ++i)
            m_SpeedArrows[i]->SetColor(i < step->arrows ? LitArrow : DarkArrow);
    }
    engine::Log::Info("game speed: {0}", speed);
}

} // namespace Corvane
