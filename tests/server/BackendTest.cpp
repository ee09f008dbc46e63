/*
 * Tries the game's interface: tokens, submitted scores and their ranks, weekly boards, bans and
 * gift codes. A player asks for a token for his id and sends it along with that id; the server
 * checks both before it takes a score or a code. Scores go through Submit, which also keeps the
 * test within the request limits by moving the clock, while past weeks are read through Activity.
 * The tests set or move the server's time, so what a board shows depends on when each score was
 * sent.
 */
#include "server/ServerTest.h"

#include <algorithm>
#include <random>

namespace
{

class Backend : public ServerTest
{
protected:
    // A player may ask sixty times a minute, everybody here together 1,200 times.
    Json Submit(const std::string& player, long long trophies, long long kingLevel = 0,
                const std::string& name = "Name")
    {
        // Each twentieth call moves the clock on by a minute before it sends, so a test that needs
        // an exact second has to mind how many scores it has sent.
        Wait(++m_Submits % 20 == 0 ? 60 : 0);
        const Client::Answer answer = m_Client.Submit(player, trophies, kingLevel, name);
        EXPECT_EQ(answer.status, 200) << answer.body;
        return answer.Record();
    }

    // Asks for the week that begins on the given Sunday, with a score of 0 and only for the
    // rankings, so that asking adds no score.
    Json Activity(const std::string& player, const std::string& sunday)
    {
        return m_Client
            .Ask(player, "/api/activity-ranking",
                 {{"userId", player},
                  {"userName", ""},
                  {"score", 0},
                  {"activityId", 1},
                  {"activityStartDate", sunday},
                  {"onlyRankingsData", true}})
            .Record();
    }

    Client m_Client{m_Server->Address()};
    int m_Submits = 0;
};

TEST_F(Backend, ATokenOpensOneIdForFiveMinutes)
{
    const Json given = m_Client.Send("POST", "/api/token", R"({"userId":"anna"})").Record();
    EXPECT_EQ(given["success"], true);
    EXPECT_EQ(given["expiresIn"], 300);
    EXPECT_EQ(given["generatedAt"], "2026-12-23T04:26:40Z");

    const std::string token = given["token"];
    // Takes the id in the header, the id in the record and the token separately, so that each can
    // be wrong while the others are right.
    const auto submit = [&](const std::string& header, const std::string& record, const std::string& sent) {
        const Json score{{"userId", record}, {"goldCup", 1}, {"userName", "A"}, {"kingLv", 1}};
        return m_Client
            .Send("POST", "/api/submit-level", Json{{"data", Pack(score.dump())}}.dump(),
                  {{"x-auth-token", sent}, {"x-user-id", header}})
            .status;
    };
    EXPECT_EQ(submit("anna", "anna", token), 200);
    EXPECT_EQ(submit("anna", "bert", token), 401);
    EXPECT_EQ(submit("bert", "bert", token), 401);
    EXPECT_EQ(submit("anna", "anna", "9" + token), 401) << "a longer life";
    EXPECT_EQ(submit("anna", "anna", ""), 401);
    // A token can be had for such an id, as the gift codes below show, but it does not allow a
    // score.
    for (const char* known : {"anna@example.org", "NotLogin"})
        EXPECT_EQ(submit(known, known, m_Client.TokenOf(known)), 401) << "everybody knows these ids";
    // These are all of the 300 seconds promised in expiresIn, and the token has ended when they
    // are over.
    Wait(300);
    EXPECT_EQ(submit("anna", "anna", token), 401);
}

TEST_F(Backend, RanksFollowTheirRule)
{
    // Few different scores, so that many are equal, and some above those that are counted one by one.
    std::mt19937 chance(7);
    // The last is the greatest score that is accepted. Seven draws in ten take one of the first
    // five, and the others take any of the ten, so about 85 in 100 scores lie between 0 and 4 and
    // ties are frequent. The remainder operator is used instead of a standard distribution, whose
    // results may differ between libraries, so the same seed gives the same players everywhere.
    const long long scores[] = {0, 1, 2, 3, 4, 9'999, 10'000, 10'001, 50'000, 2'147'483'647};
    struct Player
    {
        std::string id;
        long long score;
    };
    // The test's own model of the board. Each id is in it at most once, and whoever changed his
    // score last stands at the end.
    std::vector<Player> players; // by the time of their scores
    for (int i = 0; i < 400; ++i) {
        const std::string id = "player" + std::to_string(chance() % 160);
        const long long score = scores[chance() % 10 < 7 ? chance() % 5 : chance() % 10];
        const auto old = std::ranges::find(players, id, &Player::id);
        // Sending the same score again keeps the player's place among equals; a different one,
        // even a lower one, replaces the old and puts him behind all who already had it.
        if (old == players.end() || old->score != score) {
            if (old != players.end())
                players.erase(old);
            players.push_back({id, score});
        }
        const Json reply = Submit(id, score, 3);
        // Compares after each twentieth score only, which makes twenty comparisons in 400 rounds.
        if (i % 20 != 19)
            continue;

        std::vector<Player> best = players;
        // A score of 0 has no rank and is not counted in totalUsers.
        std::erase_if(best, [](const Player& player) { return player.score == 0; });
        // The sort has to be stable: it keeps equal scores in the order of their time, so the
        // earlier one stands higher.
        std::ranges::stable_sort(best, std::greater(), &Player::score);
        const auto place = std::ranges::find(best, id, &Player::id);
        // Up to 100 the rank is the place itself, and 0 means none. Beyond that equals share a
        // rank, one more than the number of better scores, but never above 101. At place 130 with
        // 120 better scores it is 121; with only 90 better ones it would be 91 and is raised to
        // 101.
        long long rank = place == best.end() ? 0 : place - best.begin() + 1;
        if (rank > 100)
            rank = std::max<long long>(
                101, 1 + std::ranges::count_if(best, [&](const Player& other) { return other.score > score; }));
        EXPECT_EQ(reply["userRank"]["goldCupRank"], rank);
        EXPECT_EQ(reply["userRank"]["totalUsers"], best.size());

        const Json& board = reply["leaderboards"]["goldCup"];
        // Has to stop the test on a difference, since the loop uses the board's places as indexes
        // into best.
        ASSERT_EQ(board.size(), std::min<size_t>(best.size(), 100));
        for (size_t at = 0; at < board.size(); ++at) {
            EXPECT_EQ(board[at]["goldCup"], best[at].score);
            // Only the asking player sees his own id, so the test can compare just whether a row
            // is his.
            EXPECT_EQ(board[at]["userId"] == id, best[at].id == id) << "others have made-up ids";
        }
    }
}

TEST_F(Backend, WeeksEndOnSunday)
{
    // One second before the week ends, since weeks change on Sunday at midnight UTC.
    m_Now = 1'798'329'599; // Saturday, 23:59:59
    Submit("anna", 7, 2, "Anna");
    // Set again, so that Bert's score falls into the same last second however the clock has moved.
    m_Now = 1'798'329'599;
    const Json before = Submit("bert", 9, 5, "Bert");
    EXPECT_EQ(before["goldCupReset"]["nextReset"], "2026-12-27T00:00:00Z");
    EXPECT_EQ(before["userRank"]["goldCupRank"], 1);
    EXPECT_EQ(before["userRankLast"]["goldCupRank"], 0);

    m_Now = 1'798'329'600;
    // In the new week nobody has trophies yet, so the rank and the total are 0, while the king
    // levels stay: Bert's 5 is still ahead of Anna's 3. Last week's 7 against 9 is now found in
    // userRankLast.
    const Json after = Submit("anna", 0, 3, "Anne");
    EXPECT_EQ(after["goldCupReset"]["lastReset"], "2026-12-27T00:00:00Z");
    EXPECT_EQ(after["userRank"], (Json{{"goldCupRank", 0}, {"kingRank", 2}, {"totalUsers", 0}}));
    EXPECT_EQ(after["userRankLast"], (Json{{"goldCupRank", 2}, {"kingRank", 2}, {"totalUsers", 2}}));
    EXPECT_EQ(after["result"], (Json{{"goldCupUpdated", false}, {"kingLvUpdated", true}, {"userNameUpdated", true}}));
    EXPECT_EQ(after["leaderboards"]["king"][0]["userName"], "Bert");
    EXPECT_EQ(after["leaderboards"]["king"][1], (Json{{"userId", "anna"}, {"userName", "Anne"}, {"kingLv", 3}}));

    // Asked with an account whose copy names the installation.
    m_Client.CreateAccount("a@example.org");
    // The account's id has never sent a score. It gets a rank only when rUuidKey in its copy names
    // the player who did.
    EXPECT_EQ(Activity(m_Client.userId, "2026-12-20")["userRank"]["rank"], 0);
    m_Client.Write("PUT", R"({"rUuidKey":"anna"})", 1);
    const Json week = Activity(m_Client.userId, "2026-12-20");
    EXPECT_EQ(week["userRank"], (Json{{"rank", 2}, {"totalUsers", 2}}));
    // The past week keeps the name that was sent in it, although the player is called Anne by now.
    EXPECT_EQ(week["userData"], (Json{{"userId", m_Client.userId}, {"userName", "Anna"}, {"score", 7}}));
    EXPECT_EQ(week["leaderboard"][1],
              (Json{{"userId", m_Client.userId}, {"userName", "Anna"}, {"score", 7}, {"rank", 2}}));
    EXPECT_EQ(week["settleTime"], "2026-12-26T23:59:59.000Z");

    // Four weeks are kept.
    m_Now += 21 * server::Day;
    // The clock is now in the week from 2027-01-17. With those from 2026-12-27, 01-03 and 01-10
    // that makes four, so the week from 12-20, in which Bert was first, is no longer there.
    Submit("anna", 1);
    Wait(1);
    Submit("anna", 2);
    EXPECT_EQ(Activity("bert", "2026-12-20")["userRank"], (Json{{"rank", 0}, {"totalUsers", 0}}));
}

TEST_F(Backend, OddScoresAndNamesAreRefused)
{
    const auto status = [this](long long trophies, long long king, const std::string& name) {
        return m_Client.Submit("anna", trophies, king, name).status;
    };
    EXPECT_EQ(status(2'147'483'648, 0, "A"), 400);
    EXPECT_EQ(status(-1, 0, "A"), 400);
    EXPECT_EQ(status(0, -1, "A"), 400);
    EXPECT_EQ(status(0, 0, ""), 400);
    EXPECT_EQ(status(0, 0, "a\nb"), 400);
    EXPECT_EQ(status(0, 0, std::string(41, 'a')), 400);
    // Forty characters of three bytes each make 120 bytes, and are accepted where 41 plain letters
    // were not: the limit counts characters.
    std::string forty;
    for (int i = 0; i < 40; ++i)
        forty += "战";
    EXPECT_EQ(status(0, 0, forty), 200);
    EXPECT_EQ(
        m_Client
            .Ask("anna", "/api/activity-ranking",
                 {{"userId", "anna"}, {"score", 5}, {"activityStartDate", "2026-12-20"}, {"onlyRankingsData", true}})
            .status,
        400);
}

TEST_F(Backend, ABannedPlayerLeavesTheBoardsAndKeepsHisClock)
{
    Submit("anna", 5, 1);
    const Json board = Submit("bert", 3, 1)["leaderboards"]["goldCup"];
    // Bert sees only a made-up id for Anna, and this is the id by which she is banned.
    const std::string publicId = board[0]["userId"];
    EXPECT_TRUE(server::Ban(m_Options, publicId));

    const Client::Answer refused = m_Client.Submit("anna", 6);
    EXPECT_EQ(refused.status, 403);
    EXPECT_EQ(refused.body, R"({"isBlacklisted":true})");
    // She still gets a token, and the reply to a token request is what carries the server's time.
    EXPECT_NE(m_Client.TokenOf("anna"), "");
    // The same score as before, sent only to see the boards: Bert moves up to the first place and
    // is the only one counted.
    const Json after = Submit("bert", 3, 1);
    EXPECT_EQ(after["userRank"], (Json{{"goldCupRank", 1}, {"kingRank", 1}, {"totalUsers", 1}}));
    EXPECT_EQ(after["leaderboards"]["king"].size(), 1u);
}

TEST_F(Backend, GiftCodes)
{
    // Case does not matter, so GIFT42 further down is the same code and is refused as a duplicate.
    // The last number says how often a code can be used.
    server::AddGiftCode(m_Options, "gift42", 50, 3);
    server::AddGiftCode(m_Options, "GIFT44", 50, 1);
    EXPECT_THROW(server::AddGiftCode(m_Options, "GIFT42", 50, 3), std::invalid_argument);
    EXPECT_THROW(server::AddGiftCode(m_Options, "GIFT43", 3, 3), std::invalid_argument) << "no such gift";
    EXPECT_THROW(server::AddGiftCode(m_Options, "GIFT4", 50, 3), std::invalid_argument);

    Client bert(m_Server->Address());
    m_Client.CreateAccount("a@x.org");
    bert.CreateAccount("b@x.org");
    const std::string anna = m_Client.session;

    // The rows build on each other and must stay in order. GIFT42 has three uses, taken by the
    // second, sixth and seventh row; the third repeats attempt 1 and takes none. The eighth
    // therefore finds the code used up, while Bert in the ninth is told that he himself has had
    // it. The last row sends the attempt and code of the second again and gets its success,
    // although no use is left.
    const struct
    {
        const char* userId;
        std::string session, attempt;
        const char *code, *error;
    } uses[] = {{"a@x.org", anna, "", "GIFT43", "GiftInvalidCode"},
                {"a@x.org", anna, "1", "GIFT42", ""},
                {"a@x.org", anna, "1", "gift42", ""}, // hasn't heard it
                {"a@x.org", anna, "2", "GIFT42", "GiftAlreadyUsed"},
                {"a@x.org", anna, "1", "GIFT44", ""}, // an attempt is for one code
                {"b@x.org", "", "", "GIFT42", ""},    // everybody knows Bert's address
                {"b@x.org", bert.session, "", "GIFT42", ""},
                {"NotLogin", "", "", "GIFT42", "GiftTheAlreadyUsed"},
                {"b@x.org", bert.session, "", "GIFT42", "GiftAlreadyUsed"},
                {"NotLogin", "", "1", "GIFT42", ""}};
    for (const auto& use : uses) {
        const std::string error = use.error;
        Client::Headers headers{{"x-auth-token", m_Client.TokenOf(use.userId)}, {"x-user-id", use.userId}};
        if (!use.session.empty())
            headers["Authorization"] = "Bearer " + use.session;
        if (!use.attempt.empty())
            headers["X-Gift-Attempt"] = use.attempt;
        const Client::Answer answer =
            m_Client.Send("POST", "/api/redeem-code", Json{{"code", use.code}}.dump(), headers);
        // The outer reply reports success even for a refused code; the real result is in the
        // packed reply inside it.
        EXPECT_EQ(answer.Record()["success"], true) << "the envelope";
        const Json reply = Unpack(answer.body);
        EXPECT_EQ(reply["success"], error.empty());
        // The difference of the addresses is the row's index, which works because the loop takes
        // the rows by reference.
        EXPECT_EQ(reply["error"], error) << &use - uses;
        EXPECT_EQ(reply["rewardType"], error.empty() ? 50 : 0);
    }
}

TEST_F(Backend, NobodyOpensAllGiftsOfACode)
{
    for (const char* code : {"GIFT42", "GIFT44"})
        server::AddGiftCode(m_Options, code, 50, 1000);
    int attempt = 0;
    // Sends a new attempt number each time, so that no call passes as a repetition of an earlier
    // one. A reply without an error field gives "none", which cannot be mistaken for the empty
    // string of a success.
    const auto error = [&](Client& client, const char* code) {
        const Client::Headers headers{{"Authorization", "Bearer " + client.session},
                                      {"x-auth-token", client.TokenOf("NotLogin")},
                                      {"x-user-id", "NotLogin"},
                                      {"X-Gift-Attempt", std::to_string(++attempt)}};
        const Json asked{{"code", code}};
        return Unpack(client.Send("POST", "/api/redeem-code", asked.dump(), headers).body).value("error", "none");
    };
    // This client has no account, so its openings are counted by where they come from: twenty of
    // one code in a day. Another code, a client with an account and another address are each
    // counted apart, and a day later it may go on.
    for (int i = 0; i < 20; ++i)
        EXPECT_EQ(error(m_Client, "GIFT42"), "");
    EXPECT_EQ(error(m_Client, "gift42"), "GiftTooManyHere");
    EXPECT_EQ(error(m_Client, "GIFT44"), "");
    Client pupil(m_Server->Address());
    pupil.CreateAccount("a@example.org");
    EXPECT_EQ(error(pupil, "GIFT42"), "") << "an account opens it only once";
    Client elsewhere(m_Server->Address(), "", "127.0.0.2");
    EXPECT_EQ(error(elsewhere, "GIFT42"), "");
    Wait(server::Day);
    EXPECT_EQ(error(m_Client, "GIFT42"), "");
}

TEST_F(Backend, LeaderboardAndHealth)
{
    Submit("anna", 5);
    Submit("bert", 3);
    const auto ask = [this](const std::string& path) {
        const Client::Answer answer =
            m_Client.Send("GET", path, "", {{"x-auth-token", m_Client.TokenOf("bert")}, {"x-user-id", "bert"}});
        return Unpack(answer.body);
    };
    EXPECT_EQ(ask("/api/leaderboard")["items"].size(), 2u);
    // The limit keeps the top of the board, so the one item left is Anna's 5 and not the asking
    // player's 3.
    EXPECT_EQ(ask("/api/leaderboard?limit=1")["items"][0]["goldCup"], 5);
    EXPECT_EQ(ask("/health")["users"], 2);
}

} // namespace
