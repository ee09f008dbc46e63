#pragma once

#include <condition_variable>
#include <functional>
#include <memory>
#include <mutex>
#include <soci/soci.h>
#include <string>
#include <tuple>
#include <vector>

namespace server
{

using Log = std::function<void(const std::string& line)>; // called from several threads

// The log already knows what went wrong.
struct DatabaseFailed
{
};

// All that the server keeps, in SQLite or in PostgreSQL, so that several servers can work side by side. Both engines
// understand each statement here; a placeholder's name stands in a statement only once, since they count repeated ones
// differently.
class Database
{
public:
    // "sqlite3://FILE" or "postgresql://dbname=... host=...". Throws std::runtime_error when it can't be opened.
    Database(const std::string& address, Log log);

    // Each runs its work in one transaction and answers with its result. A Refusal ends the transaction without effect.
    // Writing begins with a write to the row it is about: that keeps others away from it on both engines.
    template <class Work>
    auto Read(const char* what, const Work& work)
    {
        return Run(what, work);
    }
    template <class Work>
    auto Write(const char* what, const Work& work)
    {
        const Turn turn(m_OneWriter ? &m_Line : nullptr);
        return Run(what, work);
    }

    // Something that is made once for all servers and stays, like a key.
    std::string Setting(const std::string& name, const std::string& first);

private:
    // SQLite lets one write at a time. Who waits in its own queue sleeps too long; in this one nobody is overtaken.
    struct Line
    {
        std::mutex mutex;
        std::condition_variable moved;
        unsigned long long last = 0, current = 0;
    };
    class Turn
    {
    public:
        explicit Turn(Line* line);
        ~Turn();

    private:
        Line* m_Line;
    };

    // One connection, back in the pool afterwards unless it may be broken.
    class Lease
    {
    public:
        explicit Lease(Database& database) : m_Database(database), m_Session(database.Take()) {}
        ~Lease();

        soci::session& operator*() { return *m_Session; }
        void Drop() { m_Session.reset(); }

    private:
        Database& m_Database;
        std::unique_ptr<soci::session> m_Session;
    };

    template <class Work>
    auto Run(const char* what, const Work& work)
    {
        try {
            Lease lease(*this);
            try {
                soci::transaction transaction(*lease);
                if constexpr (std::is_void_v<decltype(work(*lease))>) {
                    work(*lease);
                    transaction.commit();
                } else {
                    auto result = work(*lease);
                    transaction.commit();
                    return result;
                }
            } catch (const soci::soci_error&) {
                lease.Drop();
                throw;
            }
        } catch (const soci::soci_error& error) {
            Report(what, error);
            throw DatabaseFailed();
        }
    }

    std::unique_ptr<soci::session> Open() const;
    std::unique_ptr<soci::session> Take();
    void CreateTables();
    void Report(const char* what, const soci::soci_error& error) const;

    std::string m_Address;
    Log m_Log;
    bool m_OneWriter;
    Line m_Line;
    std::mutex m_Mutex;
    std::vector<std::unique_ptr<soci::session>> m_Free;
};

// Runs a statement and answers how many rows it has changed.
template <class... Values>
long long Change(soci::session& db, const char* statement, const Values&... values)
{
    soci::statement change(db);
    (change.exchange(soci::use(values)), ...);
    change.alloc();
    change.prepare(statement, soci::details::st_one_time_query);
    change.define_and_bind();
    change.execute(true);
    return change.get_affected_rows();
}

// The single row that a statement finds, in `found`; false when there is none.
template <class... Found, class... Values>
bool Find(soci::session& db, const char* statement, std::tuple<Found&...> found, const Values&... values)
{
    soci::statement find(db);
    std::apply([&find](Found&... each) { (find.exchange(soci::into(each)), ...); }, found);
    (find.exchange(soci::use(values)), ...);
    find.alloc();
    find.prepare(statement, soci::details::st_one_time_query);
    find.define_and_bind();
    return find.execute(true);
}

} // namespace server
