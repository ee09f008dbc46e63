#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/platform/Store.h"
#include "framework/run/Service.h"

namespace framework
{

// The player's saved entries, by name. A read takes a default and never fails: what is absent or does not fit answers
// with it. A write is readable at once and lasts from the next Save on.
class SettingComponent : public Service
{
public:
    bool HasSetting(std::string_view key) const { return m_Store.Has(key); }
    void RemoveSetting(std::string_view key) { m_Store.Remove(key); }
    void RemoveAllSettings() { m_Store.RemoveAll(); }
    std::vector<std::string> GetAllSettingNames() const;

    bool GetBool(std::string_view key, bool otherwise = false) const;
    int GetInt(std::string_view key, int otherwise = 0) const;
    float GetFloat(std::string_view key, float otherwise = 0) const;
    std::string GetString(std::string_view key, std::string_view otherwise = "") const;
    void SetBool(std::string_view key, bool value);
    void SetInt(std::string_view key, int value);
    void SetFloat(std::string_view key, float value);
    void SetString(std::string_view key, std::string_view value);

    // Writes what has changed, in one transaction.
    void Save() { m_Store.Save(); }

private:
    engine::Store& m_Store = engine::Store::Settings();
};

// While one lives, saves wait, and then become one: a killed process finds all of them or none.
using HoldSaves = engine::Store::Hold;

} // namespace framework
