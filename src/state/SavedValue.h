#pragma once

#include "state/SavedState.h"

#include <variant>

namespace Corvane
{

// What a feature remembers of its player takes one line there:
//
//   SavedValue<int> s_Medals{"payMoreMedalKey"};
//
// A number, a text or a record. Each change is saved at once and goes to the player's copy in the cloud; a new player
// begins without it, for nothing is held here.
template <class T>
class SavedValue;

// All of them, as copies have to know them: numbers by their type.
class SavedValues
{
public:
    using Entry =
        std::variant<SavedEntry<int>, SavedEntry<bool>, SavedEntry<int64_t>, SavedEntry<double>, SavedRecord<void>>;

    static const std::vector<Entry>& All() { return List(); }

private:
    template <class T>
    friend class SavedValue;

    static std::vector<Entry>& List()
    {
        static std::vector<Entry> s_All;
        return s_All;
    }
};

template <class T>
class SavedValue
{
public:
    explicit SavedValue(const char* key) : m_Entry{key} { Announce(); }
    explicit SavedValue(const char* key, T otherwise) : m_Entry{key, otherwise} { Announce(); } // a number
    SavedValue(const SavedValue&) = delete;
    SavedValue& operator=(const SavedValue&) = delete;

    T Get() const { return SavedState::Load(m_Entry); }
    operator T() const { return Get(); }

    void operator=(const T& value) { SavedState::Save(m_Entry, value); }
    void operator+=(const T& amount) { *this = Get() + amount; }

private:
    void Announce() const
    {
        if constexpr (std::is_arithmetic_v<T>)
            SavedValues::List().push_back(m_Entry);
        else
            SavedValues::List().push_back(SavedRecord<void>{m_Entry.key});
    }

    std::conditional_t<std::is_arithmetic_v<T>, SavedEntry<T>, SavedRecord<T>> m_Entry;
};

} // namespace Corvane
