/*
 * Gives typed access to saved keys. The type of an entry picks the way at compile time: a
 * SavedEntry passes its default to the matching LoadKey, a SavedRecord goes through RecordText
 * unless it holds a plain string. The protected part is for derived classes: it handles families
 * of keys that differ by id, and changes a field together with its saved copy.
 */
#pragma once

#include "state/PlayerState.h"
#include "state/SavedEntries.h"

#include <optional>
#include <string>
#include <type_traits>
#include <vector>

namespace Corvane
{

// The player's state with the way to where it is saved: every entry is read and written as its description says.
class SavedState : public PlayerState
{
public:
    // What is saved under a key, in the type that its entry has.
    static int LoadKey(const std::string& key, int otherwise, int most = MostOfAnything);
    static bool LoadKey(const std::string& key, bool otherwise);
    static float LoadKey(const std::string& key, float otherwise);
    static int64_t LoadKey(const std::string& key, int64_t otherwise);
    static double LoadKey(const std::string& key, double otherwise);
    static std::string LoadText(const std::string& key);
    template <class T>
    static void SaveKey(const std::string& key, T value, bool flush = true);

    template <class T>
    static T Load(const SavedEntry<T>& entry)
    {
        return LoadKey(entry.key, entry);
    }
    // `entry` tells how to read what stands under `key`.
    template <class T>
    static T LoadKey(const std::string& key, const SavedEntry<T>& entry)
    {
        // Only an int brings a bound of its own; for 64-bit integers the bound is fixed inside
        // their LoadKey.
        if constexpr (std::is_same_v<T, int>)
            return LoadKey(key, entry.otherwise, entry.most);
        else
            return LoadKey(key, entry.otherwise);
    }
    // T is deduced from the entry alone. Saving a plain 5 to a 64-bit entry therefore converts it
    // and writes it the 64-bit way, instead of failing on two answers for T.
    template <class T>
    static void Save(const SavedEntry<T>& entry, std::type_identity_t<T> value)
    {
        SaveKey(entry.key, value);
    }
    template <class T>
    static T Load(const SavedRecord<T>& entry)
    {
        return LoadOf(entry, "");
    }
    template <class T>
    static void Save(const SavedRecord<T>& entry, const std::type_identity_t<T>& value)
    {
        SaveOf(entry, "", value);
    }

protected:
    // The key of one of many; `id` goes on with the stem.
    static std::string KeyOf(const char* stem, const std::string& id);
    static std::string KeyOf(const char* stem, int id);

    // The caller's `otherwise` takes the place of the entry's own, so the default can differ from
    // one id to the next.
    template <class T>
    T LoadOf(const SavedEntry<T>& entry, int id, T otherwise) const
    {
        return LoadKey(KeyOf(entry.key, id), otherwise);
    }
    template <class T>
    T Read(const SavedEntry<T>& entry, T& field) const
    {
        return field = Load(entry);
    }
    template <class T>
    void SaveOf(const SavedEntry<T>& entry, int id, std::type_identity_t<T> value)
    {
        SaveKey(KeyOf(entry.key, id), value);
    }
    // Leaves out the call of Save on the settings, which suits several writes in a row; a write
    // that flushes should end them.
    template <class T>
    void SaveUnflushed(const SavedEntry<T>& entry, std::type_identity_t<T> value)
    {
        SaveKey(entry.key, value, false);
    }
    template <class T>
    void Set(const SavedEntry<T>& entry, T& field, std::type_identity_t<T> value)
    {
        field = value;
        Save(entry, field);
    }
    // The sum is not clamped. With the usual bound, 19'999'990 + 20 is held and saved as
    // 20'000'010, and reads as 20'000'000 when it is loaded again.
    template <class T>
    void Add(const SavedEntry<T>& entry, T& field, std::type_identity_t<T> amount)
    {
        Set(entry, field, field + amount);
    }

    template <class T>
    static T LoadOf(const SavedRecord<T>& entry, const auto& id)
    {
        if constexpr (std::is_same_v<T, std::string>)
            return LoadText(KeyOf(entry.key, id));
        else
            return RecordText<T>::Read(LoadText(KeyOf(entry.key, id)));
    }
    // Tells an absent record from an empty one: where no text is saved this answers none, while
    // LoadOf would make a record of it.
    template <class T>
    std::optional<T> Find(const SavedRecord<T>& entry, int id) const
    {
        return LoadText(KeyOf(entry.key, id)).empty() ? std::nullopt : std::optional(LoadOf(entry, id));
    }
    template <class T>
    static void SaveOf(const SavedRecord<T>& entry, const auto& id, const std::type_identity_t<T>& value)
    {
        if constexpr (std::is_same_v<T, std::string>)
            SaveKey(KeyOf(entry.key, id), value);
        else
            SaveKey(KeyOf(entry.key, id), RecordText<T>::Write(value));
    }
};

} // namespace Corvane
