/*
 * Keeps the scores of players on boards, one for king levels and one for each week, and works out
 * ranks from them. The table `scores` holds a row for each player and board, `score_counts` how
 * many players stand on each score; a changed score has to reach both in one transaction, or ranks
 * and totals go wrong. So SetScore hands back the old score, and Recount moves the player away
 * from it. PlaceOf and Best both put the earlier of two equal scores first. Submit also clears
 * away old weeks, a portion at a time.
 */
#include "server/Rankings.h"

#include "server/Http.h"

#include <algorithm>
#include <cstdint>
#include <cstdio>
#include <map>

namespace server
{
namespace
{

constexpr long long Week = 7 * Day;
constexpr long long KingBoard = 0; // the others carry the number of their week
// The running week is one of the four.
constexpr long long KeptWeeks = 4, ScoresForgottenAtOnce = 500;
constexpr size_t LongestPlayerName = 40;

// Ranks are counted from the number of players on each score. Hardly anybody earns more than this in a week, so the
// scores above share one number; otherwise invented scores would slow every rank.
constexpr long long LastCounted = 10'000;

// 1970 began on a Thursday.
long long WeekOf(long long seconds)
{
    // Four days more make the weeks begin on Sunday at midnight UTC: week 1 begins 7 - 4 = 3 days
    // after that Thursday.
    return (seconds + 4 * Day) / Week;
}

long long BeginOf(long long week)
{
    return week * Week - 4 * Day;
}

long long WeekOfDate(const std::string& text)
{
    int year = 0, month = 0, day = 0;
    char rest = 0;
    // Only a text that ends with the day reads 3 fields; one more character makes it 4 and is
    // refused.
    const bool read = std::sscanf(text.c_str(), "%4d-%2d-%2d%c", &year, &month, &day, &rest) == 3;
    const std::chrono::year_month_day date(std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
                                           std::chrono::day(static_cast<unsigned>(day)));
    // From 1971 on the week is at least 52, so a date can't lead to board 0, which holds the king
    // levels.
    if (!read || !date.ok() || year < 1971)
        throw Refusal(400, "activityStartDate");
    return WeekOf(std::chrono::sys_days(date).time_since_epoch().count() * Day);
}

bool IsPlayerName(const std::string& name)
{
    // As signed chars, the bytes of a UTF-8 letter would be negative and pass for control
    // characters.
    return !name.empty() && CharactersOf(name) <= LongestPlayerName &&
           std::ranges::none_of(name, [](unsigned char c) { return c < ' ' || c == 127; });
}

long long ScoreOf(const Record& record, const char* member)
{
    const long long score = NumberOf(record, member);
    if (score < 0 || score > INT32_MAX)
        throw Refusal(400, member);
    return score;
}

// Two players may change the same counts at the same time, so everybody goes from the lower score to the higher one,
// and from the lower board to the higher one.
void Recount(Connection& db, long long board, long long from, long long to)
{
    // Scores above 10,000 become 10,001: going from 10,500 to 12,000 changes no count, going from
    // 0 to 12,000 adds one to 10,001.
    const long long left = std::min(from, LastCounted + 1), entered = std::min(to, LastCounted + 1);
    if (left == entered)
        return;
    const long long lower = std::min(left, entered), higher = std::max(left, entered);
    // From 50 to 30 the lower is 30, the higher 50 and the change -1, so 50 loses a player and 30
    // gains one.
    const long long change = higher == entered ? 1 : -1; // of the players on the higher score
    // Score 0 has no count, so who has it isn't among the players of a board.
    if (lower == 0)
        Change(db,
               "INSERT INTO score_counts(board, score, players) VALUES(:board, :score, :players) "
               "ON CONFLICT(board, score) DO UPDATE SET players = score_counts.players + excluded.players",
               board, higher, change);
    else
        Change(
            db,
            "INSERT INTO score_counts(board, score, players) VALUES(:board, :lower, :fewer), (:same, :higher, :more) "
            "ON CONFLICT(board, score) DO UPDATE SET players = score_counts.players + excluded.players",
            board, lower, -change, board, higher, change);
}

long long PlayersOn(Connection& db, long long board)
{
    long long players = 0;
    // COALESCE makes the sum of an empty board 0 instead of null.
    Find(db, "SELECT COALESCE(SUM(players), 0) FROM score_counts WHERE board = :board", std::tie(players), board);
    return players;
}

} // namespace

Json Rankings::Submit(const std::string& userId, const Record& snapshot)
{
    const std::string name = TextOf(snapshot, "userName");
    const long long trophies = ScoreOf(snapshot, "goldCup"), kingLevel = ScoreOf(snapshot, "kingLv");
    if (!IsPlayerName(name))
        throw Refusal(400, "userName");

    // Taken once, so that the scores, the ranks and the dates of the reset belong to the same week
    // even if it ends meanwhile.
    const long long week = ThisWeek();
    Changes king, cups;
    m_Database.Write("score", [&](Connection& db) {
        king = SetScore(db, KingBoard, userId, name, kingLevel);
        cups = SetScore(db, week, userId, name, trophies);

        long long banned = 0;
        const std::string publicId = m_Tokens.PublicIdOf(userId);
        Find(db, "SELECT COUNT(*) FROM banned WHERE public_id = :id", std::tie(banned), publicId);
        // Thrown inside the Write, so the rows set just before are not kept.
        if (banned > 0)
            throw Refusal(Response{403, R"({"isBlacklisted":true})"});

        // Others with the same score wait for its count until this is on disk, so it comes last.
        Recount(db, KingBoard, king.oldScore, kingLevel);
        Recount(db, week, cups.oldScore, trophies);
    });
    ForgetOldWeeks();

    return m_Database.Read("ranks", [&](Connection& db) {
        const long long kingRank = PlaceOf(db, KingBoard, userId).rank;
        const auto ranks = [&](long long board) {
            const Place place = PlaceOf(db, board, userId);
            return Json{{"goldCupRank", place.rank},
                        {"kingRank", kingRank}, // king levels have no weeks
                        {"totalUsers", place.players}};
        };
        const auto entries = [&](long long board, const char* score) {
            Json all = Json::array();
            for (const Entry& entry : Best(db, board, userId))
                all.push_back({{"userId", entry.userId}, {"userName", entry.name}, {score, entry.score}});
            return all;
        };
        // Whether the name is new is taken from the king board: at a player's first submission in
        // a week that week's board has no row for him, and the name would seem changed.
        return Json{
            {"result", {{"goldCupUpdated", cups.score}, {"kingLvUpdated", king.score}, {"userNameUpdated", king.name}}},
            {"userRank", ranks(week)},
            {"userRankLast", ranks(week - 1)},
            {"userData", {{"userId", userId}, {"userName", name}, {"goldCup", trophies}, {"kingLv", kingLevel}}},
            {"leaderboards", {{"goldCup", entries(week, "goldCup")}, {"king", entries(KingBoard, "kingLv")}}},
            {"goldCupReset", {{"lastReset", DateText(BeginOf(week))}, {"nextReset", DateText(BeginOf(week + 1))}}},
        };
    });
}

Json Rankings::Leaderboard(const std::string& userId, long long limit)
{
    Json items = Json::array();
    m_Database.Read("leaderboard", [&](Connection& db) {
        // A limit below 1 gives one entry at most, one above Places gives Places.
        for (const Entry& entry : Best(db, ThisWeek(), userId, std::clamp(limit, 1LL, Places)))
            items.push_back({{"userId", entry.userId}, {"userName", entry.name}, {"goldCup", entry.score}});
    });
    return {{"items", items}};
}

// A player's score of a week are his trophies. He submits those with the id of his installation and asks with the one
// of his account; his cloud copy knows both.
Json Rankings::WeeklyActivity(const std::string& userId, const Record& question)
{
    // The question has to be an object, since value() throws a type_error for other kinds. A
    // missing score counts as 0 and is let through.
    if (question.value("onlyRankingsData", Record(false)) != true || NumberOf(question, "score") != 0)
        throw Refusal(400, "score");
    const long long week = WeekOfDate(TextOf(question, "activityStartDate"));
    // The last second of the week, with milliseconds put before the last character of the text.
    std::string settled = DateText(BeginOf(week + 1) - 1);
    settled.insert(settled.size() - 1, ".000");

    return m_Database.Read("activity", [&](Connection& db) {
        std::string installation, player = userId;
        if (Find(db, "SELECT value FROM members WHERE user_id = :id AND name = 'rUuidKey'", std::tie(installation),
                 userId)) {
            // The member is kept as JSON, so it is parsed. If it is broken, no text or an empty
            // one, the id that was asked with is used.
            const Record id = Record::parse(installation, nullptr, false);
            if (id.is_string() && !id.get_ref<const std::string&>().empty())
                player = id;
        }
        Json board = Json::array();
        // The player's own entry gets the id he has asked with instead of that of his
        // installation, so that he can be found in the list. The rank is the size before the entry
        // is added, plus 1.
        for (const Entry& entry : Best(db, week, player))
            board.push_back({{"userId", entry.userId == player ? userId : entry.userId},
                             {"userName", entry.name},
                             {"score", entry.score},
                             {"rank", static_cast<long long>(board.size()) + 1}});
        const Place own = PlaceOf(db, week, player);
        return Json{{"userRank", {{"rank", own.rank}, {"totalUsers", own.players}}},
                    {"userData", {{"userId", userId}, {"userName", own.name}, {"score", own.score}}},
                    {"leaderboard", board},
                    {"settleTime", settled}};
    });
}

long long Rankings::Players()
{
    return m_Database.Read("players", [&](Connection& db) { return PlayersOn(db, ThisWeek()); });
}

bool Rankings::Ban(const std::string& publicId)
{
    return m_Database.Write("ban", [&](Connection& db) {
        Change(db, "INSERT INTO banned(public_id) VALUES(:id) ON CONFLICT(public_id) DO NOTHING", publicId);

        // Sorted by board, because RETURNING promises no order and Recount has to go from lower
        // boards to higher ones.
        std::map<long long, long long> scores; // by board
        long long board = 0, score = 0;
        ForEach(
            db, "DELETE FROM scores WHERE public_id = :id RETURNING board, score", std::tie(board, score),
            [&] { scores[board] = score; }, publicId);
        // Going to 0 takes the player out of the counts.
        for (const auto& [where, old] : scores)
            Recount(db, where, old, 0);
        // False means only that there were no scores; the ban holds all the same.
        return !scores.empty();
    });
}

Rankings::Changes Rankings::SetScore(Connection& db, long long board, const std::string& userId,
                                     const std::string& name, long long score)
{
    const std::string publicId = m_Tokens.PublicIdOf(userId);
    // Reads the row and changes it only if name and score are still those that were read;
    // otherwise it starts again. So the old score handed back is the one that was replaced, which
    // Recount relies on.
    for (;;) {
        std::string oldName;
        long long old = 0, since = 0;
        const bool known = Find(db, "SELECT name, score, since FROM scores WHERE board = :board AND player = :player",
                                std::tie(oldName, old, since), board, userId);
        const Changes changes{name != oldName, score != old, old};
        if (known && !changes.name && !changes.score)
            return changes;
        // A new name alone keeps the moment, and so the place among equal scores.
        if (changes.score)
            since = NewMoment();
        const long long written =
            known ? Change(db,
                           "UPDATE scores SET name = :name, score = :score, since = :since "
                           "WHERE board = :board AND player = :player AND name = :oldName AND score = :old",
                           name, score, since, board, userId, oldName, old)
                  : Change(db,
                           "INSERT INTO scores(board, player, public_id, name, score, since) VALUES(:board, :player, "
                           ":id, :name, :score, :since) ON CONFLICT(board, player) DO NOTHING",
                           board, userId, publicId, name, score, since);
        if (written == 1) // otherwise another server has changed the row since
            return changes;
    }
}

Rankings::Place Rankings::PlaceOf(Connection& db, long long board, const std::string& userId)
{
    // Up to 10,000, the better players are summed from the counts. Above that the scores share one
    // count, which can't tell them apart, so a player with 12,000 is compared with the rows
    // themselves.
    constexpr const char* Own =
        "SELECT name, score, since, "
        "(SELECT COALESCE(SUM(players), 0) FROM score_counts WHERE board = own.board), "
        "CASE WHEN score > :counted "
        "THEN (SELECT COUNT(*) FROM scores AS better WHERE board = own.board AND better.score > own.score) "
        "ELSE (SELECT COALESCE(SUM(players), 0) FROM score_counts AS better "
        "WHERE board = own.board AND better.score > own.score) END "
        "FROM scores AS own WHERE board = :board AND player = :player";
    Place place;
    long long since = 0, above = 0;
    // Without a row there is no `own` to bring the total along, so it is summed separately.
    if (!Find(db, Own, std::tie(place.name, place.score, since, place.players, above), LastCounted, board, userId))
        place.players = PlayersOn(db, board);
    // With score 0 the rank stays as it was initialised.
    if (place.score == 0)
        return place;

    // If at least Places players are better, equal scores share this rank, and it isn't looked up
    // who was earlier.
    place.rank = above + 1;
    if (above >= Places)
        return place;
    long long earlier = 0;
    Find(db,
         "SELECT COUNT(*) FROM (SELECT 1 FROM scores WHERE board = :board AND score = :score AND since < :since "
         "LIMIT :places) AS earlier",
         std::tie(earlier), board, place.score, since, Places);
    // With 5 better and 2 earlier ones the rank is 8, if Places is at least 7. It stops at Places
    // + 1, so the LIMIT above can end the count early without changing the result.
    place.rank = std::min(above + earlier, Places) + 1;
    return place;
}

std::vector<Rankings::Entry> Rankings::Best(Connection& db, long long board, const std::string& asker, long long limit)
{
    std::vector<Entry> best;
    std::string player, publicId, name;
    long long score = 0;
    // Ordering by `since` matches how PlaceOf counts the earlier ones. Score 0 is left out, as in
    // the counts.
    ForEach(
        db,
        "SELECT player, public_id, name, score FROM scores WHERE board = :board AND score > 0 "
        "ORDER BY score DESC, since LIMIT :places",
        std::tie(player, publicId, name, score),
        [&] {
            // Others appear under their public id; only the asker gets back the id he has given.
            best.push_back({player == asker ? asker : publicId, name, score});
        },
        board, limit);
    return best;
}

long long Rankings::ThisWeek() const
{
    return WeekOf(Seconds(m_Clock));
}

// No two scores are equally early.
long long Rankings::NewMoment()
{
    // Takes the clock, or one more than the last moment if the clock stands still or goes back:
    // after 1,000 with the clock at 900 comes 1,001. If another thread was first,
    // compare_exchange_weak loads its value into `last` and the loop tries again.
    long long last = m_LastMoment, moment = 0;
    do
        moment = std::max(last + 1, Microseconds(m_Clock));
    while (!m_LastMoment.compare_exchange_weak(last, moment));
    return moment;
}

// In portions, so that nobody waits.
void Rankings::ForgetOldWeeks()
{
    long long last = m_LastForgotten;
    // In week 2,900 the oldest one kept is 2,900 - 4 + 1 = 2,897.
    const long long now = Seconds(m_Clock), oldest = ThisWeek() - KeptWeeks + 1;
    // Goes on only once for each second of the clock: of several threads that have read the same
    // value, one can exchange it.
    if (now == last || !m_LastForgotten.compare_exchange_strong(last, now))
        return;
    long long week = 0;
    m_Database.Read("old weeks", [&](Connection& db) {
        // Board 0 is left out, as king levels aren't forgotten, which frees 0 to mean that there
        // is no old week.
        Find(db, "SELECT COALESCE(MIN(board), 0) FROM scores WHERE board > 0 AND board < :oldest", std::tie(week),
             oldest);
    });
    if (week == 0)
        return;
    m_Database.Write("old week", [&](Connection& db) {
        // A week with 1,200 scores takes three such calls, for 500, 500 and 200 rows.
        Change(db,
               "DELETE FROM scores WHERE board = :board AND player IN "
               "(SELECT player FROM scores WHERE board = :same LIMIT :portion)",
               week, week, ScoresForgottenAtOnce);
        // A week has at most 10,001 counts, since higher scores share one; they go at once, with
        // the first portion.
        Change(db, "DELETE FROM score_counts WHERE board = :board", week);
    });
}

} // namespace server
