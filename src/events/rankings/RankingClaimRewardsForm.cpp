/*
 * Shows a rank with its diamonds and pays them when the button's handler is called. OnOpen keeps
 * the reward in m_Reward, and GetGoldCupReward pays from that copy. Whether it was paid already is
 * judged by the day stored in goldCupGetDay, the same field that RankingManager writes when it
 * sends its mail.
 */
#include "events/rankings/RankingClaimRewardsForm.h"

#include "core/reports/SysEventLogger.h"
#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "events/rankings/RankingManager.h"
#include "framework/settings/SettingComponent.h"
#include "rewards/PackRewards.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(RankingClaimRewardsForm);

using engine::Dates;

void RankingClaimRewardsForm::Describe(engine::Fields& f)
{
    f("goldCupRanking", goldCupRanking);
    f("goldCupRewardNum", goldCupRewardNum);
    f("goldCupRewardButton", goldCupRewardButton);
    f("GetGoldCupReward", &RankingClaimRewardsForm::GetGoldCupReward);
}

void RankingClaimRewardsForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    // Comes before the submit, whose request reads the trophies. The submit goes out as a loop's,
    // so its answer is not to settle a reward.
    CurrencyManager::Instance().SetTrophyZero();
    RankingManager::SubmitCurrentUserData(true, false);
    // Opened without a reward, the form shows rank 0 and 0 diamonds.
    m_Reward = userData.Or<Reward>({});
    goldCupRanking->SetKey(m_Reward.rank > 0 ? "PreviousGoldenCup" : "PreviousNoGoldenCup");
    if (m_Reward.rank > 0)
        goldCupRanking->Fill(std::to_string(m_Reward.rank));
    goldCupRewardNum->SetContent(std::to_string(m_Reward.diamonds));
    SysEventLogger::LogEvent({SysLogEnum::FunctionNameFirst::Ranking, SysLogEnum::ActionType::Claim});
}

void RankingClaimRewardsForm::GetGoldCupReward()
{
    CurrencyManager& store = CurrencyManager::Instance();
    RankingRewardDO reward = store.GetGoldCupReward();
    const auto claimed = Dates::Parse(reward.goldCupGetDay, Dates::Day);
    // The stored day counts from its midnight. With a reset at 2026-05-10 00:00, a stored
    // 2026-05-10 is equal and stops here, while 2026-05-09 is earlier and is paid. An empty or
    // unreadable day counts as not yet paid.
    if (claimed && *claimed >= m_Reward.resetTime)
        return engine::Log::Info("二次校验，已领取金杯奖励,lastReset:{0} getDay:{1}",
                                 Dates::Format(m_Reward.resetTime, Dates::Second), reward.goldCupGetDay);
    {
        // The day and the diamonds belong together, so both are changed within one hold on saving.
        const framework::HoldSaves together;
        reward.goldCupGetDay = Dates::Format(engine::Clock::UtcNow(), Dates::Day);
        store.SaveGoldCupReward(reward);
        store.AddDiamonds(m_Reward.diamonds, false);
    }
    PackRewards::Fly(goldCupRewardButton->Object(), m_Reward.diamonds, FlyType::DiamondsUi);
    if (claimed)
        RankingManager::SubmitCurrentUserData(false, false);
    Close();
}

} // namespace Corvane
