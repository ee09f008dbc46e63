/*
 * Keeps one rewarded film at a time and takes it from load to show to reward to the next load.
 * LoadAd works only after the service has started; TakeLoaded stores the film, attaches its
 * handlers and announces it. ShowVideoAd plays it, or skips it for a card, and both ways end in
 * OnRewardedAdsSuc, which books the extras and raises the event the features listen to. When the
 * film closes or fails to open, the next one is requested a frame later. m_CurRewardType links a
 * show to its reward, and m_IsShowing keeps a load from replacing a film that is on.
 */
#include "films/AdsManager.h"

#include "core/reports/AdEventLogger.h"
#include "core/reports/AdRevenueInfo.h"
#include "core/reports/FirebaseEventLogger.h"
#include "core/reports/SysEventLogger.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "engine/platform/Store.h"
#include "engine/scene/World.h"
#include "engine/text/SystemLanguage.h"
#include "framework/settings/SettingComponent.h"
#include "state/CurrencyManager.h"
#include "state/Deeds.h"

#include <algorithm>
#include <cctype>

namespace Corvane
{

using engine::Log;
using services::AdsService;
using services::RewardedAd;

namespace
{

// Which films this build shows. The device's own need no name.
std::string AdUnitId()
{
    const auto* id = engine::Store::Installation().Get<std::string>("Ads.UnitId");
    return id ? *id : "";
}

// Two features count the films among what is done on their screens.
void ReportOnScreen(AdsManager::RewardType type)
{
    if (type == AdsManager::RewardType::WheelSpin)
        SysEventLogger::LogEvent({SysLogEnum::FunctionNameFirst::Wheel, SysLogEnum::ActionType::SpinAdQuest});
    if (type == AdsManager::RewardType::IdleReward)
        SysEventLogger::LogEvent({SysLogEnum::FunctionNameFirst::Idle, SysLogEnum::ActionType::IdleAdQuest});
}

// A film for a key trades one of the dungeon's films for one key, so both counts change together.
void BookKey(RushKind dungeon)
{
    CurrencyManager::Instance().AddRushKeys(dungeon, 1);
    CurrencyManager::Instance().AddRushVideo(dungeon, -1);
}

// What a film brings besides the reward of the feature that asked for it.
void BookExtras(AdsManager::RewardType type)
{
    using enum AdsManager::RewardType;
    CurrencyManager& store = CurrencyManager::Instance();
    // The battle kinds tell their own deed on top of FilmSeen, which OnRewardedAdsSuc tells for
    // each kind. Kinds without a case bring no extras.
    switch (type) {
    case BattleFoodRewarded:
        Log::Info("观看广告 增加食物：{0}", store.GetBattleFoodRewardAmount(false));
        store.AddFoodVideoTimes(1);
        Deeds::Tell(Deed::BattleFilmSeen);
        break;
    case BattleBuffRewarded:
    case DoubleCoinRewarded:
        Deeds::Tell(Deed::BattleFilmSeen);
        break;
    case KeysRewarded:
        return BookKey(RushKind::Zombie);
    case KeysRomeRewarded:
        return BookKey(RushKind::Rome);
    case KeysBossRewarded:
        return BookKey(RushKind::Boss);
    default:
        break;
    }
}

} // namespace

// Listeners match rewards by this text, so renaming an enumerator changes what they must compare
// with.
std::string AdsManager::NameOf(RewardType type)
{
    return std::string(engine::EnumNames::Of(type));
}

AdsManager& AdsManager::Instance()
{
    if (!s_Instance)
        s_Instance = &engine::SceneObject::Create("AdsManager", &engine::World::Root()).Add<AdsManager>();
    return *s_Instance;
}

bool AdsManager::IsAvailable()
{
    // A service that is not started yet, or is still starting, counts as available.
    return Instance().m_AdInit != Init::Failed || CurrencyManager::Instance().GetAdsCard() > 0;
}

void AdsManager::SetLoaded(bool loaded)
{
    // The flag is set before the event, so a listener that asks AdLoadedStatus gets the new value.
    m_AdLoadedStatus = loaded;
    ActRewardedAdsLoaded.Raise(loaded);
}

// --- loading --------------------------------------------------------------------------------------------------------

void AdsManager::LoadAd()
{
    // The film that is on still owes its viewer the reward.
    if (!AdInit() || m_IsShowing)
        return;
    // Dropping the old film also raises ActRewardedAdsLoaded with false, so screens stop counting
    // on it while the new one is on its way.
    if (m_RewardedAd)
        DestroyAd();
    Log::Info("Loading rewarded ad.");
    // A load may never answer. So a new one takes its place, and whatever the earlier one still says counts no more.
    const int request = ++m_Request;
    // If load 1 hangs and load 2 is started, m_Request is 2 and a late answer to 1 is dropped
    // together with its film. The Ref covers an answer that comes after the manager is gone.
    AdsService::Current->Load(AdUnitId(), [self = engine::Ref<AdsManager>(this),
                                           request](std::unique_ptr<RewardedAd> ad, const std::string& error) {
        if (self && request == self->m_Request)
            self->TakeLoaded(std::move(ad), error);
    });
}

void AdsManager::TakeLoaded(std::unique_ptr<RewardedAd> ad, const std::string& error)
{
    if (!error.empty())
        return Log::Error("Rewarded ad failed to load an ad with error : {0}", error);
    if (!ad)
        return Log::Error("Unexpected error: Rewarded load event fired with null ad and null error.");
    Log::Info("Rewarded ad loaded with response : {0}", ad->Response());
    m_RewardedAd = std::move(ad);

    // The handlers are stored in the film, which this manager owns, so they use this without a
    // Ref. They are attached before SetLoaded, because a listener may show the film at once.
    RewardedAd::Events& events = m_RewardedAd->events;
    events.paid = [this](const std::optional<services::AdValue>& value) {
        if (FirebaseEventLogger* logger = FirebaseEventLogger::Instance())
            logger->OnAdRevenueGenerated(RevenueOf(*m_RewardedAd, value, m_CurRewardType));
    };
    events.impression = [] { Log::Info("Rewarded ad recorded an impression."); };
    events.clicked = [] { Log::Info("Rewarded ad was clicked."); };
    events.opened = [] { Log::Info("Rewarded ad full screen content opened."); };
    events.closed = [this] {
        Log::Info("Rewarded ad full screen content closed.");
        Reload();
    };
    events.failedToOpen = [this](const std::string& reason) {
        Log::Error("Rewarded ad failed to open full screen content with error : {0}", reason);
        Reload();
    };
    SetLoaded(true);
}

void AdsManager::DestroyAd()
{
    Log::Info("Destroying rewarded ad.");
    m_RewardedAd.reset();
    // Cleared here too, or a film destroyed while it is on would block later loads.
    m_IsShowing = false;
    SetLoaded(false);
}

// Called from the film's own handlers. LoadAd destroys the film and with it the handler that is
// still running, so the load waits for the next frame. m_IsShowing has to be cleared first, or
// LoadAd would turn back.
void AdsManager::Reload()
{
    m_IsShowing = false;
    StartRoutine(ReloadNextFrame());
}

engine::Routine AdsManager::ReloadNextFrame()
{
    co_await engine::NextFrame();
    LoadAd();
}

void AdsManager::LogResponseInfo() const
{
    if (m_RewardedAd)
        Log::Info("{0}", m_RewardedAd->Response());
}

// --- showing --------------------------------------------------------------------------------------------------------

void AdsManager::ShowVideoAd(RewardType type, bool useAdsCard)
{
    const bool canShow = m_RewardedAd && m_RewardedAd->CanShow();
    Log::Debug("_CurRewardType:{0} _rewardedAd != null:{1} _rewardedAd.CanShowAd():{2}", NameOf(type),
               m_RewardedAd != nullptr, canShow);
    // A card needs no film, so a loaded one stays loaded for the next viewer: this way out skips
    // SetLoaded(false).
    if (useAdsCard) {
        m_CurRewardType = type;
        OnRewardedAdsSuc();
        return;
    }
    if (canShow)
        Show(type);
    else {
        Log::Error("Rewarded ad is not ready yet.");
        AdEventLogger::LogEvent(SysLogEnum::FunctionNameFirst::Ad, NameOf(type), SysLogEnum::AdActionType::CannotLoad);
    }
    // Shown or not ready, the film can't be offered again. The event also lets a VideoOffer whose
    // screen calls Renew ask for a load once more.
    SetLoaded(false);
}

void AdsManager::Show(RewardType type)
{
    m_CurRewardType = type;
    m_IsShowing = true;
    ReportOnScreen(type);
    Log::Info("Showing rewarded ad.");
    AdEventLogger::LogEvent(SysLogEnum::FunctionNameFirst::Ad, NameOf(type), SysLogEnum::AdActionType::AdStart);
    // The type is captured because OnRewardedAdsSuc sets m_CurRewardType back to None before the
    // completion is logged.
    m_RewardedAd->Show([this, type](double amount, const std::string& kind) {
        Log::Info("Rewarded ad granted a reward: {0} {1}", amount, kind);
        OnRewardedAdsSuc();
        AdEventLogger::LogEvent(SysLogEnum::FunctionNameFirst::Ad, NameOf(type), SysLogEnum::AdActionType::AdComplete);
    });
}

void AdsManager::OnRewardedAdsSuc()
{
    // The features give their rewards while the event is raised: all of it is kept, or nothing.
    const framework::HoldSaves together;
    BookExtras(m_CurRewardType);
    Deeds::Tell(Deed::FilmSeen);
    // Raised before the type is cleared, so listeners can still read CurRewardType.
    ActRewardedAdsSuc.Raise(NameOf(m_CurRewardType));
    m_CurRewardType = RewardType::None;
}

AdRevenueInfo AdsManager::RevenueOf(const RewardedAd& ad, const std::optional<services::AdValue>& value,
                                    RewardType placement)
{
    // Replaces an empty text with "unknown" or the given word: a missing value or an empty
    // currency is reported as USD, with 0 micros when the value is missing. The mediation texts
    // don't pass through it and stay empty when absent.
    const auto known = [](const std::string& text, const char* otherwise = "unknown") {
        return text.empty() ? otherwise : text;
    };
    const services::AdSource source = ad.Source().value_or(services::AdSource());
    const auto extras = ad.Extras();
    const auto extra = [&](const char* name) {
        const auto found = extras.find(name);
        return found == extras.end() ? "" : found->second;
    };
    std::string country = engine::SystemLanguage();
    // std::toupper is undefined for negative values other than EOF, hence the unsigned char.
    std::ranges::transform(country, country.begin(), [](unsigned char letter) { return std::toupper(letter); });
    return {.Platform = "AdMob",
            .AdUnitId = known(ad.UnitId()),
            .Format = "rewarded",
            .Placement = NameOf(placement),
            .ValueMicros = value ? value->micros : 0,
            .CurrencyCode = known(value ? value->currency : "", "USD"),
            .Precision = value ? value->precision : "Unknown",
            .AdSourceName = known(source.name),
            .AdSourceId = known(source.id),
            .AdSourceInstanceId = known(source.instanceId),
            .AdSourceInstanceName = known(source.instanceName),
            .AdapterClassName = source.className,
            .MediationGroupName = extra("mediation_group_name"),
            .MediationAbTestName = extra("mediation_ab_test_name"),
            .MediationAbTestVariant = extra("mediation_ab_test_variant"),
            .UserLevel = CurrencyManager::Instance().GetLevel(),
            .Country = country};
}

} // namespace Corvane
