/*
 * Moves single values between string keys and the settings. Integers, flags, floats and texts go
 * straight to the setting component, 64-bit integers and doubles through NumberUtility. Integers
 * of both widths are clamped when they are read, not when they are written.
 */
#include "state/SavedState.h"

#include "core/GameEntry.h"
#include "core/NumberUtility.h"

#include <algorithm>

namespace Corvane
{

std::string SavedState::KeyOf(const char* stem, const std::string& id)
{
    return stem + id;
}

std::string SavedState::KeyOf(const char* stem, int id)
{
    return stem + std::to_string(id);
}

int SavedState::LoadKey(const std::string& key, int otherwise, int most)
{
    // The default goes through the same clamp, and `most` must not be negative. With 20'000'000, a
    // saved 2'000'000'000 reads as 20'000'000.
    return std::clamp(GameEntry::Setting->GetInt(key, otherwise), -most, most);
}

bool SavedState::LoadKey(const std::string& key, bool otherwise)
{
    return GameEntry::Setting->GetBool(key, otherwise);
}

float SavedState::LoadKey(const std::string& key, float otherwise)
{
    return GameEntry::Setting->GetFloat(key, otherwise);
}

int64_t SavedState::LoadKey(const std::string& key, int64_t otherwise)
{
    // The cast comes first because the product, 4 * 10^14, does not fit into an int.
    constexpr int64_t most = int64_t(MostOfAnything) * MostOfAnything;
    return std::clamp(NumberUtility::GetLong(key, otherwise), -most, most);
}

double SavedState::LoadKey(const std::string& key, double otherwise)
{
    return NumberUtility::GetDouble(key, otherwise);
}

std::string SavedState::LoadText(const std::string& key)
{
    return GameEntry::Setting->GetString(key);
}

template <class T>
void SavedState::SaveKey(const std::string& key, T value, bool flush)
{
    framework::SettingComponent& setting = *GameEntry::Setting;
    if constexpr (std::is_same_v<T, int>)
        setting.SetInt(key, value);
    else if constexpr (std::is_same_v<T, bool>)
        setting.SetBool(key, value);
    else if constexpr (std::is_same_v<T, float>)
        setting.SetFloat(key, value);
    else if constexpr (std::is_same_v<T, int64_t>)
        NumberUtility::SetLong(key, value);
    else if constexpr (std::is_same_v<T, double>)
        NumberUtility::SetDouble(key, value);
    else
        setting.SetString(key, value);
    if (flush)
        setting.Save();
}

// The template's body stands in this file, so a type that other files save needs its line here.
// Without one their call compiles but does not link.
template void SavedState::SaveKey(const std::string&, int, bool);
template void SavedState::SaveKey(const std::string&, bool, bool);
template void SavedState::SaveKey(const std::string&, float, bool);
template void SavedState::SaveKey(const std::string&, int64_t, bool);
template void SavedState::SaveKey(const std::string&, double, bool);
template void SavedState::SaveKey(const std::string&, std::string, bool);

} // namespace Corvane
