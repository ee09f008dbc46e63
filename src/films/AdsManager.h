#pragma once

#include "engine/base/Event.h"
#include "engine/base/Ref.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"
#include "services/AdsService.h"

#include <memory>
#include <optional>
#include <string>

namespace Corvane
{

struct AdRevenueInfo;

// Loads, shows and reloads the one film that pays its viewer, and books what every film brings. What a feature gives
// for it is the feature's own business: it listens to ActRewardedAdsSuc for the name of its reward.
class AdsManager : public engine::Component
{
public:
    // What a film is for. The names are what listeners and analytics receive.
    enum class RewardType
    {
        None,
        Banner,
        Interstitial,
        InterstitialRewarded,
        BattleFoodRewarded,
        BattleBuffRewarded,
        ShopRewarded,
        DoubleCoinRewarded,
        KeysRewarded,
        KeysRomeRewarded,
        KeysBossRewarded,
        WheelSpin,
        ChristmasReward,
        IdleReward,
    };
    static std::string NameOf(RewardType type);

    static inline engine::Event<const std::string&> ActRewardedAdsSuc; // the name of the reward
    static inline engine::Event<bool> ActRewardedAdsLoaded;            // false: it is used up, or was never any good

    // Made with the first question, and kept for the whole run of the program.
    static AdsManager& Instance();

    // Whether anything can be offered for a film: false only where there will be none, and no card to stand for one.
    static bool IsAvailable();

    // The service is started once a run of the program, and again only after a failure.
    enum class Init
    {
        None,
        UnderWay,
        Done,
        Failed,
    };
    bool CanInit() const { return m_AdInit == Init::None || m_AdInit == Init::Failed; }
    bool AdInit() const { return m_AdInit == Init::Done; }
    void SetAdInit(Init state) { m_AdInit = state; }

    bool AdLoadedStatus() const { return m_AdLoadedStatus; }
    RewardType CurRewardType() const { return m_CurRewardType; }

    void LoadAd();
    void DestroyAd();
    // With a card the reward comes at once.
    void ShowVideoAd(RewardType type, bool useAdsCard);
    void OnRewardedAdsSuc();
    void LogResponseInfo() const;

    static AdRevenueInfo RevenueOf(const services::RewardedAd& ad, const std::optional<services::AdValue>& value,
                                   RewardType placement);

private:
    void TakeLoaded(std::unique_ptr<services::RewardedAd> ad, const std::string& error);
    void Show(RewardType type);
    void SetLoaded(bool loaded);
    void Reload();
    engine::Routine ReloadNextFrame();

    static inline engine::Ref<AdsManager> s_Instance;

    std::unique_ptr<services::RewardedAd> m_RewardedAd;
    RewardType m_CurRewardType = RewardType::None;
    int m_Request = 0; // the latest load
    Init m_AdInit = Init::None;
    bool m_AdLoadedStatus = false, m_IsShowing = false;
};

} // namespace Corvane
