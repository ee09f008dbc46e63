// The same battle and purchases on every kind of bad line to our server: the player has the same in the end, nothing
// waits for an answer, and he is told when one matters to him.

#include "driver/Cloud.h"
#include "driver/Given.h"
#include "engine/FrameLoop.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "online/device/AccountScreens.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"
#include "state/EveryEntry.h"

#include <chrono>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <iostream>
#include <set>
#include <sstream>
#include <sys/wait.h>
#include <unistd.h>

namespace Corvane
{
namespace
{

struct Line
{
    const char *state, *gift, *entry; // what the player reads when he redeems a gift code, and when he signs in
};
constexpr const char *Unknown = "No gift has this code. Check its six letters and digits.",
                     *Offline = "Nobody answers. Are you online?",
                     *Taken = "This address has an account already. Sign in with it.",
                     *Away = "The cloud does not answer. Please try again later.";
constexpr Line Lines[] = {
    {"sound", Unknown, Taken},  {"gone", Offline, Away},  {"silent", Offline, Away},
    {"garbage", Offline, Away}, {"error", Offline, Away}, {"cut", Offline, Taken}, // the answer's head has come
    {"late", nullptr, Taken}, // a gift is waited for by the game's time, which runs fast here
};

// Real frames, none of which waits as those of a test do.
double LongestFrame()
{
    double longest = 0;
    for (int i = 0; i < 90; ++i) {
        const auto begin = std::chrono::steady_clock::now();
        engine::FrameLoop::Run(1.0 / 60, false, false);
        const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - begin;
        longest = std::max(longest, taken.count());
    }
    return longest;
}

std::string WholeState()
{
    const std::set<std::string> ofCopy = {Saved::FirebaseUserId.key, Saved::CopyLine.key, Saved::CopyIsComplete.key,
                                          Saved::CopyLacksNoDeed.key};
    std::string state;
    for (const std::string& key : engine::Store::Settings().Names())
        if (!ofCopy.contains(key)) // each line has a server of its own
            state += key + " " + EveryEntry::Stored(key) + "\n";
    return state;
}

void ExpectText(Driver& game, const std::string& name, const char* text)
{
    if (text)
        game.Expect(name, text);
}

// Answers with all that is saved of the player.
std::string Play(const Line& line, const std::string& folder)
{
    auto cloud = std::make_unique<Cloud>(folder);
    Driver game({.data = folder + "/device", .services = cloud->Address()});
    game.OnFrame = [&cloud] {
        if (cloud)
            cloud->SetTime(engine::Clock::UtcNow());
    };
    Given(game).Camp(1, 2);
    game.Until("StartBtn", 30);
    AccountScreens::SignInAnew(game);
    if (line.state == std::string("gone"))
        cloud.reset();
    else
        cloud->SetLine(line.state);

    engine::Random::Seed(5);
    game.Tap("StartBtn");
    game.Until(&BattleState::IsAway, 1.2, "the battle waits for the server");
    game.Fight(300);
    game.Tap("ConfirmButton");
    game.Until("_upgradesButton", 20);
    CurrencyManager::Instance().AddCoins(1000, true);
    game.Tap("_upgradesButton");
    game.Until("_buy2Button", 5);
    game.Tap("_buy2Button");
    if (const double seconds = LongestFrame(); seconds > 1)
        throw std::runtime_error(fmt::format("a frame took {:.1f} s", seconds));
    game.Wait(1);
    const std::string state = WholeState();

    game.Allow("Token");
    game.Allow("礼包码兑换请求失败");
    AccountScreens::Redeem(game, "ABC123");
    ExpectText(game, "m_MessageText", line.gift);
    game.Tap("DialogForm/Confirm/ConfirmButton");
    game.Gone("DialogForm", 2);
    game.Tap("GiftRedemptionForm/cancelBtn");
    game.Gone("GiftRedemptionForm", 2);

    AccountScreens::Enter(game, "NewButton");
    AccountScreens::WaitTruly(game, [&] { return game.TextOf("HintText") == (line.entry ? line.entry : ""); });
    ExpectText(game, "HintText", line.entry);
    game.Tap("AccountPicker/EntryPage/BackButton");
    game.Tap("AccountsPage/CancelButton");
    game.Until("AccountLoginForm/closeButton", 5);
    game.Expect("loginButton/Label", "Sign in");
    return state;
}

TEST(BadNetwork, HarmsNobody)
{
    const std::string folder = std::filesystem::temp_directory_path() / fmt::format("bad-network-{}", getpid());
    std::vector<pid_t> players;
    for (const Line& line : Lines) {
        const std::string own = folder + "/" + line.state;
        std::filesystem::create_directories(own);
        players.push_back(fork());
        if (players.back() > 0)
            continue;
        try {
            const std::string state = Play(line, own);
            std::ofstream(own + "/state") << state;
            _exit(0);
        } catch (const std::exception& error) {
            std::cerr << line.state << ": " << error.what() << std::endl;
            _exit(1);
        }
    }
    const auto stateOf = [&folder](const char* line) {
        std::ostringstream state;
        state << std::ifstream(folder + "/" + line + "/state").rdbuf();
        return state.str();
    };
    for (const pid_t player : players) {
        int status = 0;
        waitpid(player, &status, 0);
        EXPECT_EQ(status, 0);
    }
    for (const Line& line : Lines)
        EXPECT_EQ(stateOf(line.state), stateOf("sound")) << line.state;
    std::filesystem::remove_all(folder);
}

} // namespace
} // namespace Corvane
