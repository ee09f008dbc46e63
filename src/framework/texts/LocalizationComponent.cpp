#include "framework/texts/LocalizationComponent.h"

#include "engine/text/Fonts.h"
#include "engine/text/SystemLanguage.h"
#include "engine/ui/Text.h"
#include "framework/assets/ResourceComponent.h"
#include "framework/events/EventComponent.h"
#include "framework/events/Events.h"
#include "framework/texts/LocalizationHelper.h"

#include <algorithm>
#include <stdexcept>

namespace framework
{

REGISTER_COMPONENT(LocalizationComponent);

namespace
{

struct Known
{
    Language language;
    std::string_view name, code; // as devices write it; the country only where it matters
};

constexpr Known Languages[] = {
    {Language::Arabic, "Arabic", "ar"},
    {Language::ChineseTraditional, "ChineseTraditional", "zh-TW"},
    {Language::ChineseTraditional, "ChineseTraditional", "zh-HK"},
    {Language::ChineseTraditional, "ChineseTraditional", "zh-MO"},
    {Language::ChineseSimplified, "ChineseSimplified", "zh"},
    {Language::English, "English", "en"},
    {Language::French, "French", "fr"},
    {Language::German, "German", "de"},
    {Language::Hebrew, "Hebrew", "hi"},
    {Language::Indonesian, "Indonesian", "id"},
    {Language::Italian, "Italian", "it"},
    {Language::Japanese, "Japanese", "ja"},
    {Language::Korean, "Korean", "ko"},
    {Language::Polish, "Polish", "pl"},
    {Language::Unspecified, "Unspecified", "pt-BR"},
    {Language::PortuguesePortugal, "PortuguesePortugal", "pt"},
    {Language::Russian, "Russian", "ru"},
    {Language::Spanish, "Spanish", "es"},
    {Language::Thai, "Thai", "th"},
    {Language::Turkish, "Turkish", "tr"},
    {Language::Vietnamese, "Vietnamese", "vi"},
};

} // namespace

std::string_view LocalizationComponent::NameOf(Language language)
{
    const Known* known = std::ranges::find(Languages, language, &Known::language);
    return known == std::end(Languages) ? "Unspecified" : known->name;
}

Language LocalizationComponent::LanguageOf(std::string_view name)
{
    const Known* known = std::ranges::find(Languages, name, &Known::name);
    return known == std::end(Languages) ? Language::Unspecified : known->language;
}

Language LocalizationComponent::SystemLanguage()
{
    const std::string device = engine::SystemLanguage();
    const Known* known = std::ranges::find_if(Languages, [&](const Known& language) {
        return device == language.code || device.starts_with(std::string(language.code) + "-");
    });
    return known == std::end(Languages) ? Language::Unspecified : known->language;
}

void LocalizationComponent::OnCreated()
{
    Service::OnCreated();
    SetLanguage(SystemLanguage());
    engine::Text::SetTranslator([this](const std::string& key) { return GetString(key); });
}

void LocalizationComponent::OnDestroyed()
{
    engine::Text::SetTranslator(nullptr);
    Service::OnDestroyed();
}

void LocalizationComponent::SetLanguage(Language language)
{
    m_Language = language;
    engine::Fonts::SetLanguage(NameOf(language));
}

void LocalizationComponent::ReadData(const std::string& asset, UserData userData)
{
    const auto fail = [asset, userData](const std::string& error) {
        Find<EventComponent>()->Fire(DictionaryFailed{asset, error, userData});
    };
    Find<ResourceComponent>()->LoadText(
        asset,
        [this, asset, userData, fail](const std::string& text) {
            if (ParseData(text, userData))
                Find<EventComponent>()->Fire(DictionaryLoaded{asset, userData});
            else
                fail("the dictionary can not be read");
        },
        fail);
}

bool LocalizationComponent::ParseData(const std::string& text, const UserData& userData)
{
    return Object().Get<LocalizationHelper>()->ParseData(*this, text, userData);
}

bool LocalizationComponent::AddRawString(const std::string& key, const std::string& value)
{
    if (key.empty())
        throw std::invalid_argument("a dictionary key is empty");
    return m_Texts.emplace(key, value).second;
}

std::string LocalizationComponent::Format(const std::string& key, const std::string* values, size_t count) const
{
    const auto found = m_Texts.find(key);
    if (found == m_Texts.end())
        return "<NoKey>" + key;
    const std::string& text = found->second;
    std::string filled;
    size_t done = 0;
    for (size_t at = text.find('{'); at != text.npos; at = text.find('{', at + 1)) {
        const size_t place =
            at + 2 < text.size() && text[at + 2] == '}' ? static_cast<size_t>(text[at + 1] - '0') : count;
        if (place >= count)
            continue;
        filled.append(text, done, at - done).append(values[place]);
        done = at + 3;
    }
    return filled.append(text, done);
}

} // namespace framework
