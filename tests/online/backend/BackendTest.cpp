// The backend's clients against our server, and against one that fails them in every way.

#include "compression/StringCompressionHelper.h"
#include "driver/Damage.h"
#include "driver/LongRun.h"
#include "driver/OddServer.h"
#include "engine/base/Clock.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "online/backend/ActivityRankingsAPIClient.h"
#include "online/backend/RankingsAPIClient.h"
#include "server/Server.h"
#include "services/GameServer.h"
#include "state/ValidateManager.h"

#include <filesystem>
#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

using engine::Json;

// Collects what the clients log and what they tell their callers, and moves time by hand. The log
// is taken from level Info on, which a test that searches it needs.
class Backend : public testing::Test
{
protected:
    Backend()
    {
        engine::Log::SetLevel(engine::Log::Level::Info);
        engine::Log::SetListener([this](engine::Log::Level, std::string_view line) { log.append(line).append("\n"); });
    }
    // The listener holds this and must go before the log does. The address and the clock are
    // shared by the whole process, so they are set back for the next test.
    ~Backend() override
    {
        engine::World::Clear();
        services::GameServer::SetAddress("");
        engine::Log::SetListener(nullptr);
        engine::Clock::Reset();
    }

    // One frame by hand: the clock moves, answers are handed over, then routines run on. With
    // waits false Deliver is not told to wait, as needed for a request that gets no answer.
    static void Frame(double seconds, bool waits = true)
    {
        engine::Clock::Advance(seconds);
        engine::HttpRequest::Deliver(waits);
        engine::Routines::Step();
        engine::World::EndFrame();
    }
    void Frames(int count)
    {
        for (int i = 0; i < count; ++i)
            Frame(0.02);
    }

    // What a client hears, one line for each answer.
    BackendClient::OnReply Heard()
    {
        return [this](const Json& reply) { heard += engine::JsonText(reply) + "\n"; };
    }
    BackendClient::OnError Failed()
    {
        return [this](const std::string& error) { heard += error + "\n"; };
    }

    std::string log, heard;
};

// The shape in which the server wraps a good answer: the JSON text compressed in data, next to
// success.
std::string Envelope(const std::string& text)
{
    return engine::JsonText({{"data", StringCompressionHelper::CompressStringFast(text)}, {"success", true}});
}

// SubmitLevel takes a function that makes the request. The lambda holds a copy, as the caller's
// player is a temporary.
std::function<RankingsAPIClient::SubmitLevelRequest()> Of(const RankingsAPIClient::SubmitLevelRequest& player)
{
    return [player] { return player; };
}

TEST_F(Backend, TellsRanksAndTheTimeButNoSecrets)
{
    // mkdtemp writes the folder's final name over the X's, so the string must be changeable.
    std::string folder = (std::filesystem::temp_directory_path() / "backend-XXXXXX").string();
    ASSERT_TRUE(mkdtemp(folder.data()));
    {
        // The inner block ends the server before the folder with its database is removed.
        const server::Server server({.database = "sqlite3://" + folder + "/server.db"});
        services::GameServer::SetAddress(server.Address());

        const std::string anna = "0b7a5c1e-anna", bert = "77f20d9a-bert";
        RankingsAPIClient& client = RankingsAPIClient::GetAPIClient();
        std::vector<RankingsAPIClient::SubmitLevelResponse> replies;
        const auto submit = [&](const std::string& id, int trophies) {
            client.SubmitLevel(
                Of({.userId = id, .goldCup = trophies, .userName = "N" + id.substr(0, 2), .kingLv = 3}),
                [&](const auto& reply) { replies.push_back(reply); }, Failed());
            Frames(3);
        };
        // Bert's 70 beat Anna's 50, then her 90 beat his 70: both later replies give rank 1, and
        // in the last one he stands second, at index 1.
        submit(anna, 50);
        submit(bert, 70);
        submit(anna, 90);
        EXPECT_EQ(heard, "");
        ASSERT_EQ(replies.size(), 3u);
        EXPECT_EQ(replies[1].userRank.goldCupRank, 1);
        EXPECT_EQ(replies[2].userRank.goldCupRank, 1);
        EXPECT_EQ(replies[2].leaderboards.goldCup.at(1).userName, "N77");
        EXPECT_EQ(client.Last()->userData.goldCup, 90);
        EXPECT_TRUE(client.IsTokenValid());
        EXPECT_TRUE(ValidateManager::IsTimeValidated());

        // A start on the 20th settles at the end of the seventh day, the 26th. No name is given,
        // which onlyRankingsData permits.
        ActivityRankingsAPIClient::GetAPIClient().SubmitActivityScore(
            {.userId = anna, .activityStartDate = "2026-12-20", .onlyRankingsData = true},
            [&](const auto& board) { heard += "settles " + board.settleTime; }, Failed());
        Frames(3);
        EXPECT_EQ(heard, "settles 2026-12-26T23:59:59.000Z");

        EXPECT_EQ(log.find(anna), log.npos) << log;
        EXPECT_EQ(log.find(bert), log.npos) << log;
        // The log may show the first six characters of an id, but not the whole.
        EXPECT_NE(log.find("Token获取成功: 用户=0b7a5c, "), log.npos) << log;
    }
    std::filesystem::remove_all(folder);
}

TEST_F(Backend, SaysWhatIsWrong)
{
    // What the two clients report for the same raw answer. In the last two rows they differ:
    // rankings quote the body, the activity client does not. The last row promises 99 bytes and
    // sends one, so it fails in spite of its status 200.
    const struct
    {
        std::string reply, rankings, activity;
    } cases[] = {
        {OddServer::Reply(200, "<html>"), "JSON处理失败: *\n原始响应: <html>", "JSON处理失败: *\n原始响应: <html>"},
        {OddServer::Reply(200, R"({"success":false,"error":"full"})"), "服务器返回错误: full", "服务器返回错误: full"},
        {OddServer::Reply(200, R"({"success":true})"), "服务器返回空数据", "服务器返回空数据"},
        {OddServer::Reply(200, R"({"success":true,"data":"?"})"), "响应数据解压缩失败", "响应数据解压缩失败"},
        {OddServer::Reply(200, Envelope("{")), "JSON处理失败: *", "JSON处理失败: *"},
        {OddServer::Reply(200, Envelope("{}")), "{}", "{}"},
        {OddServer::Reply(500, R"({"message":"sorry"})"), "请求失败: * (HTTP 500)\n服务器返回: sorry",
         "请求失败: * (HTTP 500)\n服务器返回: sorry"},
        {OddServer::Reply(403, R"({"isBlacklisted":true})"),
         "请求失败: * (HTTP 403)\n响应内容: {\"isBlacklisted\":true}",
         "请求失败: * (HTTP 403)\n响应内容: {\"isBlacklisted\":true}"},
        {OddServer::Reply(502, "Bad"), "请求失败: * (HTTP 502)\n响应内容: Bad", "请求失败: * (HTTP 502)"},
        {"HTTP/1.1 200 So\r\nContent-Length: 99\r\n\r\n{", "请求失败: * (HTTP 200)\n响应内容: {",
         "请求失败: * (HTTP 200)"},
    };
    // A "*" stands for the words of others.
    const auto fits = [](const std::string& text, const std::string& pattern) {
        // The part before the star must open the text, and the part after it may come anywhere
        // later. The caller appends a newline to the pattern, so a star at the end still asks for
        // a finished line.
        const size_t star = pattern.find('*');
        return star == pattern.npos ? text == pattern
                                    : text.starts_with(pattern.substr(0, star)) &&
                                          text.find(pattern.substr(star + 1), star) != text.npos;
    };
    // The server reads this counter by reference when a request arrives, so a case must be
    // answered before the counter moves on; the two frames see to that.
    size_t now = 0;
    const OddServer server([&](const std::string&) { return cases[now].reply; });
    services::GameServer::SetAddress(server.Address());
    for (; now < std::size(cases); ++now) {
        for (BackendClient* client : {static_cast<BackendClient*>(&RankingsAPIClient::GetAPIClient()),
                                      static_cast<BackendClient*>(&ActivityRankingsAPIClient::GetAPIClient())})
        {
            const bool isActivity = client != &RankingsAPIClient::GetAPIClient();
            heard.clear();
            client->ExecuteRequest("POST", "/api/x", Json::object(), Heard(), Failed(), "", "");
            EXPECT_EQ(heard, "") << "later";
            Frames(2);
            // The activity client marks its errors, not its replies, and "{}" is the one case that
            // ends in a reply.
            const std::string mark = isActivity && cases[now].activity != "{}" ? "[ActivityRank] " : "";
            EXPECT_TRUE(fits(heard, mark + (isActivity ? cases[now].activity : cases[now].rankings) + "\n"))
                << now << ": " << heard;
        }
    }
}

// Some hundred; for a long run DAMAGED_ANSWERS tells how many, and DAMAGED_SEED which.
TEST_F(Backend, DamagedAnswersAreHeardOnce)
{
    engine::Log::SetLevel(engine::Log::Level::Warning);
    // One answer with the fields of both clients, so the server need not know who asks.
    const std::string entry = R"({"userId":"a","userName":"Anna","goldCup":7,"kingLv":3,"score":7,"rank":1})",
                      rank = R"({"goldCupRank":2,"kingRank":1,"totalUsers":9,"rank":2})",
                      token = R"({"success":true,"token":"t","expiresIn":300,"generatedAt":"2027-01-04T08:00:00Z"})",
                      ranks =
                          R"({"userRank":)" + rank + R"(,"userRankLast":)" + rank + R"(,"userData":)" + entry +
                          R"(,"leaderboards":{"goldCup":[)" + entry + R"(],"king":[)" + entry +
                          R"(]},"leaderboard":[)" + entry +
                          R"(],"goldCupReset":{"lastReset":"2027-01-03T00:00:00Z","nextReset":"2027-01-10T00:00:00Z"},)"
                          R"("settleTime":"2027-01-09T23:59:59.000Z"})";
    // One generator with a fixed seed chooses the damage, so a failing run can be repeated with
    // the same seed.
    std::mt19937 chance(static_cast<unsigned>(LongRun("DAMAGED_SEED", 3)));
    const OddServer server([&](const std::string& request) {
        if (request.starts_with("POST /api/token")) {
            std::string body = token;
            if (chance() % 4 == 0)
                Damage(body, chance);
            return OddServer::Reply(200, body);
        }
        std::string content = ranks;
        // About half of the answers are damaged before compression, so that the damage gets past
        // the envelope to the parser of the content; the others are hit in the envelope itself.
        if (chance() % 2 == 0) {
            Damage(content, chance);
            return OddServer::Reply(200, Envelope(content));
        }
        std::string body = Envelope(content);
        Damage(body, chance);
        return OddServer::Reply(200, body);
    });
    services::GameServer::SetAddress(server.Address());

    int understood = 0;
    const int count = LongRun("DAMAGED_ANSWERS", 400);
    for (int i = 0; i < count; ++i) {
        int answers = 0;
        const auto understands = [&](const auto&) { ++answers, ++understood; };
        const BackendClient::OnError fails = [&](const std::string&) { ++answers; };
        if (i % 2 == 0)
            RankingsAPIClient::GetAPIClient().SubmitLevel(Of({.userId = "me", .goldCup = 5, .userName = "Me"}),
                                                          understands, fails);
        else
            ActivityRankingsAPIClient::GetAPIClient().SubmitActivityScore({.userId = "me", .userName = "Me"},
                                                                          understands, fails);
        // Enough frames for a token and for the ranks asked with it.
        Frames(4);
        EXPECT_EQ(answers, 1) << i;
        log.clear();
    }
    // Without this, clients that refused everything would pass too: of 400 answers more than 40
    // must be understood.
    EXPECT_GT(understood, count / 10);
}

TEST_F(Backend, RefusesTokensAloud)
{
    std::string reply;
    const OddServer server([&](const std::string&) { return reply; });
    services::GameServer::SetAddress(server.Address());
    // The std::tuple of the first row gives the type for the braced rows after it. For "{" the
    // parser's own words follow, so the beginning alone is compared.
    for (const auto& [status, body, text] :
         {std::tuple(200, R"({"success":false,"error":"who?"})", "Token获取失败: who?\n"),
          {200, "{", "Token响应解析失败: "},
          {401, R"({"error":"who?"})", "Token请求失败: The server answered 401\n服务器返回: who?\n"},
          {502, "Bad", "Token请求失败: The server answered 502\n响应: Bad\n"}})
    {
        reply = OddServer::Reply(status, body);
        heard.clear();
        RankingsAPIClient::GetAPIClient().RequestToken(
            "me", [](const std::string&) { FAIL(); }, Failed());
        Frames(2);
        EXPECT_TRUE(heard.starts_with(text)) << heard;
        EXPECT_FALSE(RankingsAPIClient::GetAPIClient().IsTokenValid());
    }
}

TEST_F(Backend, AnswersTheLastOfTwo)
{
    const OddServer server([](const std::string& request) {
        return request.starts_with("GET /slow") ? "" : OddServer::Reply(200, Envelope(R"({"a":1})"));
    });
    services::GameServer::SetAddress(server.Address());
    const auto ask = [this](BackendClient& client, const std::string& path) {
        client.ExecuteRequest("GET", path, {}, Heard(), Failed(), "", "");
    };
    RankingsAPIClient& client = RankingsAPIClient::GetAPIClient();
    ask(client, "/slow");
    Frame(0.02, false);
    // ForGifts is another client, so its request stands beside the others. The second one of the
    // first client replaces /slow, from which nothing more is heard, not even an error: two
    // replies remain.
    ask(RankingsAPIClient::ForGifts(), "/gift");
    ask(client, "/board");
    Frames(2);
    EXPECT_EQ(heard, "{\"a\":1}\n{\"a\":1}\n");

    heard.clear();
    ask(client, "/slow");
    // 49 frames of 0.1 make 4.9 seconds and the request still waits; two more make 5.1 and it has
    // timed out. Sums of 0.1 need not meet 5 exactly, so the test stays clear of it on both sides.
    for (int i = 0; i < 49; ++i)
        Frame(0.1, false);
    EXPECT_EQ(heard, "");
    for (int i = 0; i < 2; ++i)
        Frame(0.1, false);
    EXPECT_EQ(heard, "请求超时\n");
}

TEST_F(Backend, ChecksBeforeItAsks)
{
    OddServer server([](const std::string&) { return OddServer::Reply(500, ""); });
    services::GameServer::SetAddress(server.Address());
    RankingsAPIClient& rankings = RankingsAPIClient::GetAPIClient();
    const auto submitted = [](const RankingsAPIClient::SubmitLevelResponse&) { FAIL(); };
    // The six requests up to the check of the count break rules that the clients test themselves,
    // so the server is not asked. The errors come in the order of the calls; the empty activity
    // request lacks both id and name and hears of the id first.
    rankings.SubmitLevel(Of({.userId = "me"}), submitted, Failed());
    rankings.SubmitLevel(Of({.userId = "me", .goldCup = -1, .userName = "Me"}), submitted, Failed());
    rankings.SubmitLevel(Of({.userId = "me", .userName = "Me", .kingLv = -1}), submitted, Failed());
    ActivityRankingsAPIClient& activity = ActivityRankingsAPIClient::GetAPIClient();
    const auto shown = [](const ActivityRankingsAPIClient::ActivityRankResponse&) { FAIL(); };
    activity.SubmitActivityScore({}, shown, Failed());
    activity.SubmitActivityScore({.userId = "me"}, shown, Failed());
    activity.SubmitActivityScore({.userId = "me", .userName = "Me", .score = -1}, shown, Failed());
    Frames(2);
    EXPECT_EQ(heard, "用户ID和用户名不能为空\ngoldCup不能为负数\nKing关卡等级不能为负数\n"
                     "[ActivityRank] 用户ID不能为空\n[ActivityRank] 用户名不能为空\n[ActivityRank] 积分不能为负数\n");
    EXPECT_EQ(server.asked, 0);

    heard.clear();
    // This request passes the checks without a name and fails at the token. Its error carries the
    // activity mark twice, once for the request and once for the token's own error inside it.
    activity.SubmitActivityScore({.userId = "me", .onlyRankingsData = true}, shown, Failed());
    services::GameServer::SetAddress("");
    rankings.SubmitLevel(Of({.userId = "me", .userName = "Me"}), submitted, Failed());
    Frames(3);
    EXPECT_NE(heard.find("[ActivityRank] 无法获取Token: [ActivityRank] Token请求失败: "), heard.npos) << heard;
    EXPECT_NE(heard.find("无法获取Token: Token请求失败: "), heard.npos) << heard;
}

} // namespace
} // namespace Corvane
