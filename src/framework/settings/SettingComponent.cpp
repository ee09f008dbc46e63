#include "framework/settings/SettingComponent.h"

#include <limits>

namespace framework
{

REGISTER_COMPONENT(SettingComponent);

bool SettingComponent::GetBool(std::string_view key, bool otherwise) const
{
    const auto* value = m_Store.Get<int64_t>(key);
    return value ? *value != 0 : otherwise;
}

int SettingComponent::GetInt(std::string_view key, int otherwise) const
{
    const auto* value = m_Store.Get<int64_t>(key);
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

} // namespace framework
