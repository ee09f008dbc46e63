// What leaves the game: its reports reach the server in their order, each once, and no log tells a secret.

#include "core/reports/SysEventLogger.h"
#include "driver/Cloud.h"
#include "engine/base/Clock.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/platform/Store.h"
#include "online/device/AccountScreens.h"
#include "server/Database.h"
#include "state/CurrencyManager.h"
#include "state/SystemOpenId.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <regex>
#include <sstream>

namespace Corvane
{
namespace
{

// The server belongs to the fixture and the game to the test, so a test can end the game, look at
// what has arrived, and start it again on the same device folder.
class Reports : public testing::Test
{
protected:
    ~Reports() override { std::filesystem::remove_all(folder); }

    std::unique_ptr<Driver> Start()
    {
        auto game = std::make_unique<Driver>(Driver::Options{.data = folder + "/device",
                                                             .services = cloud.Address(),
                                                             .open = {static_cast<int>(SystemOpenId::Ranking)}});
        game->OnFrame = [this] { cloud.SetTime(engine::Clock::UtcNow()); };
        return game;
    }

    // A line for each that the server has, the oldest first: name and parameters.
    std::string Received() const
    {
        // Reads the server's database file directly while the server is running. The number gives
        // the order in which the reports were stored, whatever time they carry.
        server::Database database("sqlite3://" + folder + "/server.db", [](const std::string&) {});
        std::string all;
        database.Read("events", [&all](soci::session& db) {
            std::string name, parameters;
            // Each fetch writes the next row into the two bound strings. They are declared before
            // the statement, so they outlive it. execute() fetches nothing by itself, and so the
            // loop gets the first row too.
            soci::statement events = (db.prepare << "SELECT name, parameters FROM events ORDER BY number",
                                      soci::into(name), soci::into(parameters));
            events.execute();
            while (events.fetch())
                all += name + " " + parameters + "\n";
        });
        return all;
    }

    // Static, because it runs while the members are still being initialised.
    static std::string NewFolder()
    {
        std::string name = (std::filesystem::temp_directory_path() / "reports-XXXXXX").string();
        return mkdtemp(name.data());
    }

    // Must stay above the cloud: members are initialised in the order of their declaration, and
    // the cloud needs the folder.
    const std::string folder = NewFolder();
    Cloud cloud{folder};
};

void Fight(Driver& game)
{
    game.Tap("StartBtn");
    game.Fight(300);
    game.Tap("ConfirmButton");
    game.Until("settingObj", 20);
}

// Without what depends on how the battle went.
std::string StoryOf(const std::string& events)
{
    std::string story;
    std::istringstream lines(events);
    // The first word is the name and the rest of the line the JSON, which may have spaces in it.
    for (std::string name, text; lines >> name && std::getline(lines, text);) {
        const auto parameters = engine::ParseJson(text);
        // A report without a function is told by its level and state, as in "level_1 3", any other
        // by its function and action, as in "Battle Win".
        const std::string what =
            parameters["function"].is_null()
                ? parameters["levelId"].get<std::string>() + " " + engine::JsonText(parameters["state"])
                : parameters["function"].get<std::string>() + " " + parameters["actionType"].get<std::string>();
        // The whole text has to match, so "Battle Win" stays in the story while "Battle Spawn" and
        // its like drop out.
        static const std::regex chance("Battle (Spawn|Skill|Claim).*|BattleBuff .*|DailyTask .*");
        if (!std::regex_match(what, chance))
            story += name + " " + what + "\n";
    }
    return story;
}

TEST_F(Reports, ReachTheServerInTheirOrder)
{
    using Function = SysLogEnum::FunctionNameFirst;
    using Action = SysLogEnum::ActionType;
    auto game = Start();
    AccountScreens::WaitForMainScreen(*game);
    Fight(*game);
    // Reports go out some time after they are made, so the test lets the game run on before it
    // looks at the server.
    game->Wait(12);
    const std::string battle = Received();
    EXPECT_EQ(StoryOf(battle), "sys_opt Hints StartForm_Open\n" // before anybody took reports
                               "sys_opt Hints StartForm_Loading_10\n"
                               "sys_opt Hints StartForm_Loading_50\n"
                               "sys_opt Hints StartForm_Loading_85\n"
                               "sys_opt Hints StartForm_Loading_100\n"
                               "sys_opt Hints StartForm_CloseWait\n"
                               "sys_battle level_1 1\n"
                               "sys_battle level_1 3\n"
                               "sys_opt Battle Win\n");
    // The story leaves out "Battle Claim", so the form of such a report is checked here on the raw
    // text, field by field. Only the player, the version and the quantity may vary.
    const std::regex gain(R"re(sys_gain \{"player_id":"[0-9a-f-]{36}","player_level":1,"version":"[0-9.]+",)re"
                          R"re("function":"Battle","actionType":"Claim","gainType":"Exp","gainId":0,"quantity":\d+,)re"
                          R"re("source":"Free"\}\n)re");
    EXPECT_TRUE(std::regex_search(battle, gain)) << battle;

    cloud.SetLine("error");
    SysEventLogger::LogEvent({Function::Account, Action::AccountLoginFail});
    game->Wait(12);
    // The clock is moved between the two reports, which must not change their order.
    game->SetLocalClock("2027-01-04 10:00:00");
    SysEventLogger::LogEvent({Function::Account, Action::AccountLoginUserNull});
    cloud.SetLine("cut"); // taken, but the game doesn't know it and sends them again
    game->Wait(12);
    // Shows that the cut line did let something through. Without that, the check for doubled
    // reports below would prove nothing.
    EXPECT_NE(Received(), battle);
    cloud.SetLine("sound");
    game->Wait(12);
    // Reports are only added at the end, so all behind the old length is new. Each of the two must
    // be there once, though it was sent more than once.
    EXPECT_EQ(StoryOf(Received().substr(battle.size())),
              "sys_opt Account AccountLoginFail\nsys_opt Account AccountLoginUserNull\n");

    AccountScreens::SignInAnew(*game);
    game->Wait(12);
    const size_t known = Received().size();
    AccountScreens::SignOut(*game);
    // The game ends right after the sign-out, before its report has been sent. The report has to
    // wait on the device, and the next start on the same folder delivers it.
    game.reset();
    EXPECT_EQ(Received().size(), known);
    game = Start();
    game->Wait(12);
    const std::string last = StoryOf(Received().substr(known)); // maybe after a last change of his copy
    EXPECT_NE(last.find("sys_opt Account AccountLoginOut\n"), last.npos) << last;
}

TEST_F(Reports, TellNoSecrets)
{
    auto game = Start();
    // At this level the log says the most, so the search below covers the detailed messages too.
    engine::Log::SetLevel(engine::Log::Level::Debug);
    AccountScreens::WaitForMainScreen(*game);
    AccountScreens::SignInAnew(*game);
    Fight(*game);
    CurrencyManager::Instance().AddTrophy(5);
    AccountScreens::Redeem(*game, "ABC123");
    game->Tap("DialogForm/Confirm/ConfirmButton");
    game->Tap("GiftRedemptionForm/cancelBtn");
    game->Gone("GiftRedemptionForm", 2);
    const std::string installation = *engine::Store::Settings().Get<std::string>(Saved::RUuid.key);
    AccountScreens::SignOut(*game);
    // The game has to end before its log is read, so that its last lines are in it.
    game.reset();

    std::ostringstream log;
    log << std::ifstream(folder + "/device/game.log").rdbuf() << cloud.Logged();
    const std::string answers = cloud.Answered();
    std::vector<std::string> secrets = {AccountScreens::Address, AccountScreens::Password, installation};
    // The second group is the value alone: "token":"abc" adds abc to the secrets.
    const std::regex secret(R"re("(idToken|token|session|userId)":"([^"]+)")re");
    for (std::sregex_iterator found(answers.begin(), answers.end(), secret), end; found != end; ++found)
        secrets.push_back((*found)[2]);
    // Three are known beforehand, so the answers must yield five more. If their form changed and
    // the pattern found nothing, the loop below would pass without having looked for them.
    EXPECT_GE(secrets.size(), 8u);
    // The first six characters of the installation may be told, and finding them shows that the
    // log was really written. The full text may not appear.
    EXPECT_NE(log.str().find("ranking submit, userId: " + installation.substr(0, 6)), std::string::npos);
    for (const std::string& each : secrets)
        EXPECT_EQ(log.str().find(each), std::string::npos) << each;
}

} // namespace
} // namespace Corvane
