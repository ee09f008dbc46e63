/*
 * Reads and writes the player's entries in the engine's store, using int64_t for booleans and
 * ints, double for floats and std::string for text. Each getter asks for the type that its setter
 * writes, and gives the caller's default when the store has none to offer. Booleans and ints share
 * a type, so GetBool takes any stored number but 0 as true.
 */
#include "framework/settings/SettingComponent.h"

#include <limits>

namespace framework
{

REGISTER_COMPONENT(SettingComponent);

std::vector<std::string> SettingComponent::GetAllSettingNames() const
{
    return m_Store.Names();
}

bool SettingComponent::GetBool(std::string_view key, bool otherwise) const
{
    const auto* value = m_Store.Get<int64_t>(key);
    return value ? *value != 0 : otherwise;
}

int SettingComponent::GetInt(std::string_view key, int otherwise) const
{
    const auto* value = m_Store.Get<int64_t>(key);
    // A number outside int's range gives the default instead of a cut value: with a 32-bit int,
    // 3000000000 exceeds 2147483647 and answers with otherwise.
    const bool fits = value && *value >= std::numeric_limits<int>::min() && *value <= std::numeric_limits<int>::max();
    return fits ? static_cast<int>(*value) : otherwise;
}

float SettingComponent::GetFloat(std::string_view key, float otherwise) const
{
    const auto* value = m_Store.Get<double>(key);
    return value ? static_cast<float>(*value) : otherwise;
}

std::string SettingComponent::GetString(std::string_view key, std::string_view otherwise) const
{
    const auto* value = m_Store.Get<std::string>(key);
    return value ? *value : std::string(otherwise);
}

void SettingComponent::SetBool(std::string_view key, bool value)
{
    m_Store.Set(key, int64_t(value));
}

void SettingComponent::SetInt(std::string_view key, int value)
{
    m_Store.Set(key, int64_t(value));
}

void SettingComponent::SetFloat(std::string_view key, float value)
{
    m_Store.Set(key, double(value));
}

void SettingComponent::SetString(std::string_view key, std::string_view value)
{
    m_Store.Set(key, std::string(value));
}

} // namespace framework
