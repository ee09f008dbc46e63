#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

struct sqlite3_stmt;

namespace engine
{

// Named values that outlive the process. All stores are tables of one small database beside each other, so that a save
// is cheap, none can be half written, and what belongs together changes together.
class Store
{
public:
    using Value = std::variant<int64_t, double, std::string>;

    // The player's state.
    static Store& Settings();
    // A few texts of the device; a data reset empties both.
    static Store& Preferences();
    // What belongs to this installation and survives every reset: window size, service addresses, sessions.
    static Store& Installation();

    // Opens or makes the file. A damaged one is kept aside and a new one begun; it is never overwritten. Throws while
    // another process has it open, when it can't be read or written, and when a newer game has saved it. Without a
    // file, stores live in memory only.
    static void Open(const std::string& file);
    static void Close();

    // Where the last Open has kept a damaged file, for whoever tells the player; he is told once.
    static std::string TakeDamagedFile();

    template <class T>
    const T* Get(std::string_view key) const
    {
        return std::get_if<T>(Find(key));
    }
    bool Has(std::string_view key) const { return Find(key); }
    std::vector<std::string> Names() const;
    const std::set<std::string, std::less<>>& Changed() const
    {
        return m_Changed;
    } // set or removed since the last save

    // Readable at once, lasting from the next save on.
    void Set(std::string_view key, Value value);
    void Remove(std::string_view key);
    void RemoveAll();

    // What it holds now is what the next run or process begins with: later changes are dropped, until it thaws or is
    // opened anew.
    void Freeze() { m_IsFrozen = true; }
    void Thaw() { m_IsFrozen = false; }
    bool IsFrozen() const { return m_IsFrozen; }

    // Writes what has changed in all stores, in one transaction. While a Hold lives, it waits for its end.
    static void Save();

    // Whether the last save has failed: what changed since the one before lives in this process only, until one
    // succeeds.
    static bool HasFailed() { return s_HasFailed; }

    class Hold
    {
    public:
        Hold() { ++s_Holds; }
        ~Hold()
        {
            if (--s_Holds == 0 && s_SaveWaits)
                Save();
        }
        Hold(const Hold&) = delete;
        Hold& operator=(const Hold&) = delete;
    };

private:
    explicit Store(std::string table);
    const Value* Find(std::string_view key) const;
    static void LoadAll();
    void Load();
    void Write();

    static inline int s_Holds = 0;
    static inline bool s_SaveWaits = false, s_HasFailed = false;

    std::string m_Table;
    std::map<std::string, Value, std::less<>> m_Values;
    std::set<std::string, std::less<>> m_Changed;
    bool m_IsFrozen = false;
    sqlite3_stmt *m_Put = nullptr, *m_Delete = nullptr;
};

} // namespace engine
