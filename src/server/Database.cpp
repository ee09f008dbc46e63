#include "server/Database.h"

#include <array>
#include <chrono>
#include <libpq-fe.h>
#include <soci/postgresql/soci-postgresql.h>
#include <soci/sqlite3/soci-sqlite3.h>
#include <thread>
#include <utility>

namespace server
{
namespace
{

constexpr const char* Sqlite = "sqlite3://";
constexpr const char* Postgres = "postgresql://";

// Hashes are hex text, since the engines share no type for bytes.
constexpr std::array Tables = {
    "CREATE TABLE IF NOT EXISTS settings(name TEXT PRIMARY KEY, value TEXT NOT NULL)",

    "CREATE TABLE IF NOT EXISTS accounts(email TEXT PRIMARY KEY, user_id TEXT NOT NULL UNIQUE, password TEXT NOT NULL, "
    "changes BIGINT NOT NULL)",
    "CREATE TABLE IF NOT EXISTS failed_sign_ins(who TEXT NOT NULL, at BIGINT NOT NULL)",
    "CREATE INDEX IF NOT EXISTS failed_sign_ins_of ON failed_sign_ins(who, at)",
    "CREATE TABLE IF NOT EXISTS id_tokens(hash TEXT PRIMARY KEY, email TEXT NOT NULL, ends BIGINT NOT NULL)",
    "CREATE TABLE IF NOT EXISTS sessions(hash TEXT PRIMARY KEY, user_id TEXT NOT NULL, used BIGINT NOT NULL)",
    "CREATE INDEX IF NOT EXISTS sessions_of ON sessions(user_id)",

    "CREATE TABLE IF NOT EXISTS members(user_id TEXT NOT NULL, name TEXT NOT NULL, value TEXT NOT NULL, "
    "PRIMARY KEY(user_id, name))",
    // The last write of each session to each member; the name "" stands for the whole copy.
    "CREATE TABLE IF NOT EXISTS writes(session TEXT NOT NULL, name TEXT NOT NULL, number BIGINT NOT NULL, "
    "PRIMARY KEY(session, name))",
    // The session that a copy belongs to, also after its end. Copies that are older than this table belong to nobody.
    "CREATE TABLE IF NOT EXISTS copy_owners(user_id TEXT PRIMARY KEY, session TEXT NOT NULL)",
    // So much fits into a copy for sure; it may have more room.
    "CREATE TABLE IF NOT EXISTS copy_room(user_id TEXT PRIMARY KEY, bytes BIGINT NOT NULL)",
    // How many changes the account had when a session last read from its copy.
    "CREATE TABLE IF NOT EXISTS copy_reads(session TEXT PRIMARY KEY, changes BIGINT NOT NULL)",

    "CREATE TABLE IF NOT EXISTS scores(board BIGINT NOT NULL, player TEXT NOT NULL, public_id TEXT NOT NULL, "
    "name TEXT NOT NULL, score BIGINT NOT NULL, since BIGINT NOT NULL, PRIMARY KEY(board, player))",
    // Holds all that a board shows, so that nobody looks for a hundred rows.
    "CREATE INDEX IF NOT EXISTS best_scores ON scores(board, score DESC, since, player, public_id, name)",
    "CREATE TABLE IF NOT EXISTS score_counts(board BIGINT NOT NULL, score BIGINT NOT NULL, players BIGINT NOT NULL, "
    "PRIMARY KEY(board, score))",
    "CREATE TABLE IF NOT EXISTS banned(public_id TEXT PRIMARY KEY)",

    "CREATE TABLE IF NOT EXISTS codes(code TEXT PRIMARY KEY, type BIGINT NOT NULL, uses BIGINT NOT NULL)",
    "CREATE TABLE IF NOT EXISTS code_uses(code TEXT NOT NULL, account TEXT NOT NULL, PRIMARY KEY(code, account))",
    "CREATE TABLE IF NOT EXISTS code_attempts(attempt TEXT NOT NULL, code TEXT NOT NULL, type BIGINT NOT NULL, "
    "PRIMARY KEY(attempt, code))",

    "CREATE TABLE IF NOT EXISTS events(installation TEXT NOT NULL, number BIGINT NOT NULL, at BIGINT NOT NULL, "
    "name TEXT NOT NULL, parameters TEXT NOT NULL, PRIMARY KEY(installation, number))",
    // The number of the last event that an installation has sent on a day.
    "CREATE TABLE IF NOT EXISTS event_days(day BIGINT NOT NULL, installation TEXT NOT NULL, last BIGINT NOT NULL, "
    "PRIMARY KEY(day, installation))",
};

// What libpq connects with, in a form without blanks: SOCI loses some of them. Nobody tells that a machine has died:
// who waits for it gives up after ten seconds, unless the address says otherwise.
std::string ConnectionTo(const std::string& address)
{
    const std::string words = address.substr(std::string_view(Postgres).size());
    const size_t first = words.find_first_of("=:/@?");
    const bool isUri = first == std::string::npos || words[first] != '=';
    const std::unique_ptr<PQconninfoOption, void (*)(PQconninfoOption*)> options(
        PQconninfoParse((isUri ? address : words).c_str(), nullptr), PQconninfoFree);

    std::string connection =
        "postgresql://?connect_timeout=5&keepalives_idle=5&keepalives_interval=5&tcp_user_timeout=10000";
    bool isClear = options != nullptr;
    for (const PQconninfoOption* option = options.get(); option && option->keyword; ++option) {
        if (!option->val)
            continue;
        const std::string_view name = option->keyword, value = option->val;
        connection += "&" + std::string(name) + "=";
        for (const unsigned char letter : value) {
            char escaped[4];
            std::snprintf(escaped, sizeof escaped, "%%%02X", letter);
            connection += escaped;
        }
        // What stands there is a part of a password.
        if (isUri && (((name == "host" || name == "dbname") && value.find('@') != std::string::npos) ||
                      (name == "port" && value.find_first_not_of("0123456789,") != std::string::npos)))
            isClear = false;
    }
    if (!isClear) // libpq's own sentence would repeat a part of it
        throw std::runtime_error(
            "can't read the database's address. It is postgresql://user:password@host/db, where a "
            "password has %40 for @, %2F for / and %25 for %, or postgresql://dbname=... host=...");
    return connection;
}

// Creating what exists already would wait for PostgreSQL's upkeep of the table, and all who write would wait behind it.
bool Exists(Connection& db, const std::string& statement)
{
    constexpr std::string_view Before = "IF NOT EXISTS ";
    const size_t begin = statement.find(Before) + Before.size();
    const std::string name = statement.substr(begin, statement.find_first_of(" (", begin) - begin);
    int known = 0;
    db << "SELECT COUNT(*) FROM pg_class WHERE relname = :name AND relnamespace = current_schema()::regnamespace",
        soci::use(name), soci::into(known);
    return known > 0;
}

// Without statistics, as after a restored backup, PostgreSQL reads whole tables for each request, until it gets around
// to looking at them itself.
void LookAtTables(Connection& db)
{
    int unknown = 0;
    db << "SELECT COUNT(*) FROM pg_class WHERE relkind = 'r' AND relnamespace = current_schema()::regnamespace AND "
          "pg_relation_size(oid) > 0 AND relname NOT IN (SELECT tablename FROM pg_stats WHERE schemaname = "
          "current_schema())",
        soci::into(unknown);
    if (unknown > 0)
        db << "ANALYZE (SKIP_LOCKED)"; // those that are looked at already
}

} // namespace

soci::statement& Connection::Prepared(const std::string& statement)
{
    auto known = m_Statements.find(statement);
    if (known == m_Statements.end()) {
        soci::statement prepared(*this);
        prepared.alloc();
        prepared.prepare(statement);
        known = m_Statements.emplace(statement, prepared).first;
    }
    return known->second;
}

Database::Database(const std::string& address, Log log)
    : m_Log(std::move(log)), m_OneWriter(address.starts_with(Sqlite))
{
    if (!m_OneWriter && !address.starts_with(Postgres))
        throw std::runtime_error("a database is sqlite3://FILE or postgresql://...");
    m_Address = m_OneWriter ? address.substr(std::string_view(Sqlite).size()) : ConnectionTo(address);
    CreateTables();
}

std::string Database::Setting(const std::string& name, const std::string& first)
{
    return Write("setting", [&](Connection& db) {
        Change(db, "INSERT INTO settings(name, value) VALUES(:name, :value) ON CONFLICT(name) DO NOTHING", name, first);
        std::string value;
        Find(db, "SELECT value FROM settings WHERE name = :name", std::tie(value), name);
        return value;
    });
}

void Database::CreateTables()
{
    // Servers that start at the same moment get into each other's way here.
    const auto begun = std::chrono::steady_clock::now();
    for (int attempt = 1;; ++attempt) {
        std::unique_ptr<Connection> db;
        try {
            db = Open();
            for (const char* table : Tables)
                if (m_OneWriter || !Exists(*db, table))
                    *db << table;
            if (!m_OneWriter)
                LookAtTables(*db);
            return;
        } catch (const soci::soci_error& error) {
            // Whoever doesn't even answer is asked once. The text holds nothing of a player: no statement here does.
            const bool isSilent = !db && std::chrono::steady_clock::now() - begun > std::chrono::seconds(4);
            if (attempt == 10 || isSilent)
                throw std::runtime_error(error.get_error_message());
            std::this_thread::sleep_for(std::chrono::milliseconds(50 * attempt));
        }
    }
}

std::unique_ptr<Connection> Database::Open() const
{
    if (!m_OneWriter) {
        auto db = std::make_unique<Connection>(soci::postgresql, m_Address);
        *db << "SET client_min_messages = error"; // the library prints them, values and all
        return db;
    }

    auto db = std::make_unique<Connection>(soci::sqlite3, m_Address);
    // A commit is on disk before anybody hears of it. Other processes are those who add codes or ban.
    std::string mode;
    *db << "PRAGMA busy_timeout = 10000", soci::into(mode);
    *db << "PRAGMA journal_mode = WAL", soci::into(mode);
    *db << "PRAGMA synchronous = FULL";
    return db;
}

std::unique_ptr<Connection> Database::Take()
{
    {
        const std::lock_guard lock(m_Mutex);
        if (!m_Free.empty()) {
            auto session = std::move(m_Free.back());
            m_Free.pop_back();
            return session;
        }
    }
    return Open();
}

void Database::Run(const char* what, const Job& job)
{
    std::exception_ptr refusal;
    try {
        std::unique_ptr<Connection> db = Take();
        try {
            std::optional<soci::transaction> transaction;
            try {
                transaction.emplace(*db);
            } catch (const soci::soci_error&) { // the database has started anew since this connection was used
                db = Open();
                transaction.emplace(*db);
            }
            job(*db);
            transaction->commit();
        } catch (const soci::soci_error&) {
            throw; // and closes the connection, which may be broken
        } catch (...) {
            refusal = std::current_exception();
        }
        const std::lock_guard lock(m_Mutex);
        m_Free.push_back(std::move(db));
    } catch (const soci::soci_error& error) {
        Report(what, error);
        throw DatabaseFailed();
    }
    if (refusal)
        std::rethrow_exception(refusal);
}

void Database::WriteTogether(const char* what, const Job& job)
{
    Waiting own{what, job, nullptr};
    std::unique_lock lock(m_Mutex);
    m_Waiting.push_back(&own);
    m_Written.wait(lock, [&] { return own.done || !m_IsWriting; });
    if (!own.done) {
        m_IsWriting = true;
        const std::vector<Waiting*> group = std::exchange(m_Waiting, {});
        lock.unlock();
        WriteAll(group);
        lock.lock();
        for (Waiting* each : group)
            each->done = true;
        m_IsWriting = false;
        m_Written.notify_all();
    }
    if (own.error)
        std::rethrow_exception(own.error);
}

void Database::WriteAll(const std::vector<Waiting*>& group)
{
    const char* what = "connection";
    const auto fail = [&](const std::exception_ptr& error) {
        m_Writer.reset();
        for (Waiting* each : group)
            each->error = error;
    };
    try {
        if (!m_Writer)
            m_Writer = Open();
        Change(*m_Writer, "BEGIN IMMEDIATE"); // what a write reads holds until it writes
        for (Waiting* each : group) {
            what = each->what;
            Change(*m_Writer, "SAVEPOINT one");
            try {
                each->job(*m_Writer);
            } catch (const soci::soci_error&) {
                throw;
            } catch (...) {
                each->error = std::current_exception();
                Change(*m_Writer, "ROLLBACK TO one");
            }
            Change(*m_Writer, "RELEASE one");
        }
        what = "commit";
        Change(*m_Writer, "COMMIT");
    } catch (const soci::soci_error& error) {
        Report(what, error);
        fail(std::make_exception_ptr(DatabaseFailed()));
    } catch (...) {
        fail(std::current_exception());
    }
}

// The libraries' own texts hold the values of the statement, PostgreSQL's even the whole row.
void Database::Report(const char* what, const soci::soci_error& error) const
{
    std::string code = "category " + std::to_string(error.get_error_category());
    if (const auto* sqlite = dynamic_cast<const soci::sqlite3_soci_error*>(&error))
        code = "SQLite " + std::to_string(sqlite->result());
    else if (const auto* postgres = dynamic_cast<const soci::postgresql_soci_error*>(&error))
        code = "PostgreSQL " + postgres->sqlstate();
    m_Log(std::string("database: ") + what + " failed, " + code);
}

} // namespace server
