#pragma once

#include <condition_variable>
#include <exception>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <stdexcept>
#include <string>
#include <tuple>
#include <type_traits>
#include <unordered_map>
#include <utility>
#include <vector>

// Its support of Boost would need 140 MB of headers, for types that nobody uses here.
#include <soci/soci-config.h>
#undef SOCI_HAVE_BOOST
#include <soci/soci.h>

namespace server
{

using Log = std::function<void(const std::string& line)>; // called from several threads

// The log already knows what went wrong.
struct DatabaseFailed : std::runtime_error
{
    DatabaseFailed() : runtime_error("the database has failed") {}
};

// One connection to the database. Its statements stay prepared, since reading them takes longer than doing them.
class Connection : public soci::session
{
public:
    using soci::session::session;

    soci::statement& Prepared(const std::string& statement);

private:
    std::unordered_map<std::string, soci::statement> m_Statements;
};

// All that the server keeps, in SQLite or in PostgreSQL, so that several servers can work side by side. Both engines
// understand each statement here; a placeholder's name stands in a statement only once, since they count repeated ones
// differently.
class Database
{
public:
    // The address is the one of server::Options. Throws std::runtime_error when it can't be opened.
    Database(const std::string& address, Log log);

    // Each runs its work in one transaction and answers with its result. A Refusal leaves the work without effect.
    // Writing begins with a write to the row it is about, which keeps others away from it on both engines, or each
    // write names what was read before as its condition.
    template <class Work>
    auto Read(const char* what, const Work& work)
    {
        return WithResult(work, [&](const Job& job) { Run(what, job); });
    }
    template <class Work>
    auto Write(const char* what, const Work& work)
    {
        return WithResult(work, [&](const Job& job) { m_OneWriter ? WriteTogether(what, job) : Run(what, job); });
    }

    // Something that is made once for all servers and stays, like a key.
    std::string Setting(const std::string& name, const std::string& first);

private:
    using Job = std::function<void(Connection& db)>;

    // A write on its way to disk.
    struct Waiting
    {
        const char* what;
        const Job& job;
        std::exception_ptr error;
        bool done = false;
    };

    template <class Work, class Runner>
    static auto WithResult(const Work& work, const Runner& run)
    {
        using Result = std::invoke_result_t<Work, Connection&>;
        if constexpr (std::is_void_v<Result>)
            run(work);
        else {
            std::optional<Result> result;
            run([&](Connection& db) { result = work(db); });
            return std::move(*result);
        }
    }

    void Run(const char* what, const Job& job);
    void WriteTogether(const char* what, const Job& job);
    void WriteAll(const std::vector<Waiting*>& group);
    std::unique_ptr<Connection> Open() const;
    std::unique_ptr<Connection> Take();
    void CreateTables();
    void Report(const char* what, const soci::soci_error& error) const;

    std::string m_Address; // as the engine wants it
    Log m_Log;
    bool m_OneWriter;
    std::mutex m_Mutex;
    std::vector<std::unique_ptr<Connection>> m_Free;

    // SQLite lets one write at a time, and its disk takes most of that time. So whoever comes first does the writes of
    // all who wait, in one transaction and over one connection, whose cache then stays good.
    std::condition_variable m_Written;
    std::vector<Waiting*> m_Waiting;
    bool m_IsWriting = false;
    std::unique_ptr<Connection> m_Writer;
};

// A prepared statement while it runs with values of its own.
class Use
{
public:
    Use(Connection& db, const char* statement) : m_Statement(db.Prepared(statement)) {}
    ~Use() { m_Statement.bind_clean_up(); }
    Use(const Use&) = delete;

    // True when it has found a row.
    template <class... Found, class... Values>
    bool Run(std::tuple<Found&...> found, const Values&... values)
    {
        std::apply([this](Found&... each) { (m_Statement.exchange(soci::into(each)), ...); }, found);
        (m_Statement.exchange(soci::use(values)), ...);
        m_Statement.define_and_bind();
        return m_Statement.execute(true);
    }
    bool Next() { return m_Statement.fetch(); }
    long long ChangedRows() { return m_Statement.get_affected_rows(); }

private:
    soci::statement& m_Statement;
};

// Runs a statement and answers how many rows it has changed.
template <class... Values>
long long Change(Connection& db, const char* statement, const Values&... values)
{
    Use change(db, statement);
    change.Run(std::tuple<>(), values...);
    return change.ChangedRows();
}

// Puts each row that a statement finds into `found` and calls `take`, which leaves the same statement alone.
template <class... Found, class Take, class... Values>
void ForEach(Connection& db, const char* statement, std::tuple<Found&...> found, const Take& take,
             const Values&... values)
{
    Use rows(db, statement);
    for (bool more = rows.Run(found, values...); more; more = rows.Next())
        take();
}

// The single row that a statement finds, in `found`; false when there is none.
template <class... Found, class... Values>
bool Find(Connection& db, const char* statement, std::tuple<Found&...> found, const Values&... values)
{
    bool any = false;
    ForEach(
        db, statement, found, [&any] { any = true; }, values...);
    return any;
}

} // namespace server
