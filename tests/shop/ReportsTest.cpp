// What those who read the reports learn of boxes, quests, films and spins.

#include "core/GameEntry.h"
#include "core/screens/UIExtension.h"
#include "daily/quests/QuestDaily.h"
#include "daily/quests/QuestManager.h"
#include "daily/wheel/WheelSpinManager.h"
#include "driver/Driver.h"
#include "engine/ui/Button.h"
#include "events/seasons/SeasonRewardManager.h"
#include "films/AdsManager.h"
#include "services/AccountService.h"
#include "services/AnalyticsService.h"
#include "services/Film.h"
#include "shop/packs/BuildingPackManager.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

// Keeps each report as a line: its name, then the texts and numbers that follow the player's own.
class Reader : public services::AccountService, public services::AnalyticsService
{
public:
    // In the order in which the reports came. The tests empty it themselves before each deed.
    std::vector<std::string> lines;

    // Puts back the two services that stood there before. A Reader must therefore outlive whatever
    // still reports through it.
    ~Reader() override
    {
        AccountService::Current = m_Accounts;
        AnalyticsService::Current = m_Analytics;
    }

    engine::Task<std::string> CheckDependencies() override { co_return Available; }
    // The account half is as quiet as possible: nobody is signed in, and LaunchSignIn calls
    // neither of its callbacks.
    std::optional<services::User> CurrentUser() const override { return {}; }
    void LaunchSignIn(std::function<void(std::string)>, std::function<void(std::string)>) override {}
    engine::Task<std::optional<services::User>> SignIn(std::string) override { co_return std::nullopt; }
    void SignOut() override {}

    void LogEvent(const std::string& name, const std::vector<Parameter>& parameters) override
    {
        std::string line = name;
        // What describes the player or the version is left out, so that the expected lines hold
        // for any player. Names of parameters are dropped, and so are values that are neither text
        // nor int64_t.
        for (const Parameter& parameter : parameters)
            if (parameter.name.starts_with("player") || parameter.name == "version")
                continue;
            else if (const auto* text = std::get_if<std::string>(&parameter.value))
                line += " " + *text;
            else if (const auto* number = std::get_if<int64_t>(&parameter.value))
                line += " " + std::to_string(*number);
        lines.push_back(line);
    }
    void SetUserId(const std::string&) override {}
    engine::Task<std::string> InstallationId() override { co_return "somebody"; }

private:
    // Building the Reader is what installs it: exchange puts it in place and keeps the former
    // service for the destructor.
    AccountService* const m_Accounts = std::exchange(AccountService::Current, this);
    AnalyticsService* const m_Analytics = std::exchange(AnalyticsService::Current, this);
};

TEST(Reports, TellWhatABoxGaveAndCallNothingAPurchaseThatIsFree)
{
    using Lines = std::vector<std::string>;
    // Must stand before the driver. The game then finds the Reader in place when it starts, and is
    // destroyed before the Reader goes.
    Reader reader;
    Driver game({.open = {2, 19, 30, 33, 54}});
    game.Until("Box1", 30);
    game.Wait(3);

    // Runs a deed and returns the reports made during it. Older lines are cleared first, and a
    // report that comes in a later frame is not seen.
    const auto told = [&reader](const auto& deed) {
        reader.lines.clear();
        deed();
        return reader.lines;
    };
    // Reaching the third box's target and ending the battle makes the first box claimable as well.
    BuildingPackManager::ProcessCount(BuildingPackManager::box3TargetNum);
    BuildingPackManager::CaculateProcessCount();
    // Each of the two rewards is told as a deed and as a gain, and one line without a reward
    // closes the box: 2 × 2 + 1 = 5. The lists are compared whole, so one more report fails too.
    EXPECT_EQ(told([&] { game.Find("Box1")->Get<engine::Button>()->Click(); }),
              (Lines{"sys_opt BuildingPack Claim Diamond 10 Paid", "sys_gain BuildingPack Claim Diamond 0 10 Paid",
                     "sys_opt BuildingPack Claim Coin 50 Paid", "sys_gain BuildingPack Claim Coin 0 50 Paid",
                     "sys_opt BuildingPack Claim"}));
    // The round brackets matter: they make two equal lines, not a list of two elements.
    EXPECT_EQ(told([&] { QuestDaily::Pay(1, *game.Find("Box1")); }), Lines(2, "sys_opt Quest Claim QuestDaily"))
        << "its medals and its diamonds";
    // Claimed outside told, so its own reports do not get into the next comparison.
    QuestManager::Claim(2, false);
    UIExtension::OpenUIForm(UIFormId::QuestSystemForm);
    game.Until("DailyPage/Chests/Chest1/awardButton", 3);
    EXPECT_EQ(told([&] { game.Find("DailyPage/Chests/Chest1/awardButton")->Get<engine::Button>()->Click(); }),
              Lines(2, "sys_opt Quest Claim QuestDaily"))
        << "as many as there are rewards in the chest";
    EXPECT_EQ(told([] { WheelSpinManager::FreeSpin(); }), Lines{"sys_opt Wheel SpinFree"});
    const Lines season = told([&] { SeasonRewardManager::GetRemainRewardAll(*game.Find("Box1")); });
    // An empty list has to end the test here, since season[0] would be undefined.
    ASSERT_FALSE(season.empty());
    EXPECT_TRUE(season[0].starts_with("sys_opt Season SeasonRewardClaim SeasonEnded")) << season[0];
    const Lines film = told([] { AdsManager::Instance().ShowVideoAd(AdsManager::RewardType::WheelSpin, false); });
    // Showing a film may report other things too, so only this line is counted, and it must come
    // exactly once.
    EXPECT_EQ(std::ranges::count(film, "sys_opt Wheel SpinAdQuest"), 1);
}

} // namespace
} // namespace Corvane
