#include "engine/platform/Store.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/platform/Saving.h"

#include <filesystem>
#include <fmt/format.h>
#include <sqlite3.h>
#include <stdexcept>
#include <unistd.h>
#include <utility>

namespace engine
{
namespace
{

sqlite3* s_Database = nullptr;
std::string s_DamagedFile;

// Raised when older games would misread what newer ones save.
constexpr int Version = 1;

struct SavedByNewerGame : std::runtime_error
{
    using runtime_error::runtime_error;
};

void Check(int result)
{
    if (result != SQLITE_OK && result != SQLITE_DONE && result != SQLITE_ROW)
        throw std::runtime_error(s_Database ? sqlite3_errmsg(s_Database) : sqlite3_errstr(result));
}

void Execute(const char* sql)
{
    Check(sqlite3_exec(s_Database, sql, nullptr, nullptr, nullptr));
}

sqlite3_stmt* Prepare(const std::string& sql)
{
    sqlite3_stmt* statement = nullptr;
    Check(sqlite3_prepare_v3(s_Database, sql.c_str(), -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr));
    return statement;
}

void Execute(sqlite3_stmt* statement)
{
    const int result = sqlite3_step(statement);
    sqlite3_reset(statement);
    Check(result);
}

void Bind(sqlite3_stmt* statement, int place, const Store::Value& value)
{
    if (const auto* number = std::get_if<int64_t>(&value))
        Check(sqlite3_bind_int64(statement, place, *number));
    else if (const auto* real = std::get_if<double>(&value))
        Check(sqlite3_bind_double(statement, place, *real));
    else {
        const auto& text = std::get<std::string>(value);
        Check(sqlite3_bind_text(statement, place, text.data(), static_cast<int>(text.size()), SQLITE_STATIC));
    }
}

// SQLite takes a file that has lost its content for a new one.
bool IsEmpty(const std::string& file)
{
    std::error_code isMissing; // then its size is not 0 either
    return std::filesystem::file_size(file, isMissing) == 0;
}

// Moves a file that is no healthy database out of the way, with its log, and says where.
std::string KeepAside(const std::string& file)
{
    const std::string first = fmt::format("{}.damaged-{:.0f}", file, Clock::UtcNow());
    std::string kept = first;
    for (int next = 2; std::filesystem::exists(kept); ++next) // of the same second
        kept = fmt::format("{}-{}", first, next);
    for (const char* part : {"", "-wal", "-shm"})
        if (std::filesystem::exists(file + part))
            std::filesystem::rename(file + part, kept + part);
    return kept;
}

// The version stands in two places, so that a damaged one can't pass for a newer game's.
void WriteVersion()
{
    Execute(fmt::format("PRAGMA user_version={0}; PRAGMA application_id={0}", Version).c_str());
}

int ReadNumber(const char* pragma)
{
    sqlite3_stmt* statement = Prepare(pragma);
    const int result = sqlite3_step(statement), number = sqlite3_column_int(statement, 0);
    sqlite3_finalize(statement);
    Check(result);
    return number;
}

bool IsFromNewerGame()
{
    const int version = ReadNumber("PRAGMA user_version");
    return version > Version && version == ReadNumber("PRAGMA application_id");
}

// A new database gets its name when it has content: whoever is killed while it is made leaves no empty file, which would
// pass for a damaged one.
void CreateDatabase(const std::string& file)
{
    const std::string unborn = file + ".new";
    for (const std::string& remains : {unborn, unborn + "-journal", file + "-wal", file + "-shm"})
        std::filesystem::remove(remains); // the log of a deleted database would be played into the new one
    Check(sqlite3_open_v2(unborn.c_str(), &s_Database, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr));
    WriteVersion();
    Check(sqlite3_close(std::exchange(s_Database, nullptr)));
    std::filesystem::rename(unborn, file);
}

void OpenDatabase(const std::string& file)
{
    if (!std::filesystem::exists(file))
        CreateDatabase(file);
    Check(sqlite3_open_v2(file.c_str(), &s_Database, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr));
    Execute("PRAGMA locking_mode=EXCLUSIVE"); // before anything is read: then it needs no further file beside it
    if (IsFromNewerGame())
        throw SavedByNewerGame(fmt::format(
            "The saved state '{}' comes from a newer version of the game. Only that one can go on with it.", file));
    // Commits do not wait for the disk. What a killed process has saved is in the system's hands and stays; what a power
    // cut takes is the last moments, never the whole.
    Execute("PRAGMA journal_mode=WAL; PRAGMA synchronous=NORMAL;");
}

bool IsHealthy()
{
    bool healthy = false;
    const auto read = [](void* answer, int, char** values, char**) {
        *static_cast<bool*>(answer) = values[0] && std::string_view(values[0]) == "ok";
        return 0;
    };
    return sqlite3_exec(s_Database, "PRAGMA quick_check(1)", read, &healthy, nullptr) == SQLITE_OK && healthy;
}

// A full disk or a missing right is no fault of the file. But a database also calls itself read-only when a damaged
// byte names a form that only later libraries could write.
bool IsFaultOfFile(int code, const std::string& file)
{
    switch (code) {
    case SQLITE_READONLY:
        return access(file.c_str(), W_OK) == 0 &&
               access(std::filesystem::absolute(file).parent_path().c_str(), W_OK) == 0;
    case SQLITE_OK:
    case SQLITE_ERROR:
    case SQLITE_CORRUPT:
    case SQLITE_NOTADB:
        return true;
    default:
        return false;
    }
}

} // namespace

Store::Store(std::string table) : m_Table(std::move(table)) {}

Store& Store::Settings()
{
    static Store store("settings");
    return store;
}

Store& Store::Preferences()
{
    static Store store("preferences");
    return store;
}

Store& Store::Installation()
{
    static Store store("installation");
    return store;
}

void Store::Open(const std::string& file)
{
    Close();
    s_DamagedFile.clear();
    const bool isEmpty = IsEmpty(file);
    try {
        if (isEmpty)
            throw std::runtime_error("the file is empty");
        OpenDatabase(file);
        if (!IsHealthy())
            throw std::runtime_error("the check of the file failed");
        WriteVersion(); // nobody shall begin to play where nothing can be saved
        LoadAll();
    } catch (const SavedByNewerGame&) {
        Close();
        throw;
    } catch (const std::exception& error) {
        const int code = isEmpty ? SQLITE_OK : sqlite3_errcode(s_Database);
        Close();
        if (code == SQLITE_BUSY)
            throw std::runtime_error(fmt::format("The game is already running with the state '{}'.", file));
        if (!IsFaultOfFile(code, file))
            throw std::runtime_error(fmt::format("The saved state '{}' can not be opened: {}.", file, error.what()));
        s_DamagedFile = KeepAside(file);
        Log::Error("The saved state '{0}' is damaged ({1}). It is kept as '{2}'.", file, error.what(), s_DamagedFile);
        OpenDatabase(file);
        LoadAll();
    }
}

void Store::LoadAll()
{
    for (Store* store : {&Settings(), &Preferences(), &Installation()})
        store->Load();
}

void Store::Close()
{
    for (Store* store : {&Settings(), &Preferences(), &Installation()}) {
        sqlite3_finalize(std::exchange(store->m_Put, nullptr));
        sqlite3_finalize(std::exchange(store->m_Delete, nullptr));
        store->m_Values.clear();
        store->m_Changed.clear();
        store->m_IsFrozen = false;
    }
    sqlite3_close(std::exchange(s_Database, nullptr));
    s_HasFailed = false;
}

std::string Store::TakeDamagedFile()
{
    return std::exchange(s_DamagedFile, {});
}

const Store::Value* Store::Find(std::string_view key) const
{
    const auto found = m_Values.find(key);
    return found == m_Values.end() ? nullptr : &found->second;
}

std::vector<std::string> Store::Names() const
{
    std::vector<std::string> names;
    for (const auto& [name, value] : m_Values)
        names.push_back(name);
    return names;
}

void Store::Set(std::string_view key, Value value)
{
    if (m_IsFrozen)
        return;
    const auto found = m_Values.find(key);
    if (found == m_Values.end())
        m_Values.emplace(key, std::move(value));
    else if (found->second == value)
        return;
    else
        found->second = std::move(value);
    m_Changed.emplace(key);
}

void Store::Remove(std::string_view key)
{
    const auto found = m_Values.find(key);
    if (m_IsFrozen || found == m_Values.end())
        return;
    m_Changed.emplace(key);
    m_Values.erase(found);
}

void Store::RemoveAll()
{
    if (m_IsFrozen)
        return;
    for (const auto& [key, value] : m_Values)
        m_Changed.insert(key);
    m_Values.clear();
}

void Store::Load()
{
    Execute(fmt::format("CREATE TABLE IF NOT EXISTS {} (key TEXT PRIMARY KEY, value) WITHOUT ROWID", m_Table).c_str());
    m_Put = Prepare(fmt::format("INSERT OR REPLACE INTO {} VALUES (?, ?)", m_Table));
    m_Delete = Prepare(fmt::format("DELETE FROM {} WHERE key = ?", m_Table));

    sqlite3_stmt* rows = Prepare(fmt::format("SELECT key, value FROM {}", m_Table));
    const auto text = [rows](int column) {
        return std::string(reinterpret_cast<const char*>(sqlite3_column_text(rows, column)),
                           static_cast<size_t>(sqlite3_column_bytes(rows, column)));
    };
    int result;
    while ((result = sqlite3_step(rows)) == SQLITE_ROW) {
        Value& value = m_Values[text(0)];
        switch (sqlite3_column_type(rows, 1)) {
        case SQLITE_INTEGER:
            value = sqlite3_column_int64(rows, 1);
            break;
        case SQLITE_FLOAT:
            value = sqlite3_column_double(rows, 1);
            break;
        default:
            value = sqlite3_column_type(rows, 1) == SQLITE_NULL ? std::string() : text(1);
        }
    }
    sqlite3_finalize(rows);
    Check(result);
}

void Store::Write()
{
    for (const std::string& key : m_Changed) {
        const auto found = m_Values.find(key);
        sqlite3_stmt* statement = found == m_Values.end() ? m_Delete : m_Put;
        Check(sqlite3_bind_text(statement, 1, key.data(), static_cast<int>(key.size()), SQLITE_STATIC));
        if (found != m_Values.end())
            Bind(statement, 2, found->second);
        Execute(statement);
    }
}

void Store::Save()
{
    s_SaveWaits = s_Holds > 0;
    if (s_SaveWaits || !s_Database)
        return;
    ++s_Holds; // what is put in now goes with this save
    Saving::OnBegin.Raise();
    if (!Settings().m_Changed.empty())
        Saving::OnChange.Raise();
    --s_Holds;
    s_SaveWaits = false;

    Store* const stores[] = {&Settings(), &Preferences(), &Installation()};
    size_t changed = 0;
    for (const Store* store : stores)
        changed += store->m_Changed.size();
    if (changed == 0)
        return;

    try {
        Execute("BEGIN");
        for (Store* store : stores)
            store->Write();
        Execute("COMMIT");
        for (Store* store : stores)
            store->m_Changed.clear();
        s_HasFailed = false;
    }
    catch (const std::exception& error) {
        // The changes stay marked and go with the next save.
        if (!std::exchange(s_HasFailed, true))
            Log::Error("The state can not be saved: {0}", error.what());
        sqlite3_exec(s_Database, "ROLLBACK", nullptr, nullptr, nullptr);
    }
}

} // namespace engine
