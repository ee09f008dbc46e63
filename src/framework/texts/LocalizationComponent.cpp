/*
 * Keeps texts by key, fills values into them and tracks the language in use. On creation the
 * component takes the device's language and makes GetString the translator of the engine's text
 * widgets. Dictionaries come in through ReadData, which loads an asset and passes its text to the
 * LocalizationHelper beside this component. Setting another language changes the font but leaves
 * the texts that were added before.
 */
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

// NameOf and LanguageOf both search this table, so a language without a row reads as Unspecified
// in either direction. The Hebrew row shows the Hindi name, in step with the device code "hi"
// below.
constexpr LocalizationComponent::Spoken AllSpoken[] = {
    {Language::Arabic, "Arabic", "العربية"},
    {Language::ChineseSimplified, "ChineseSimplified", "简体中文"},
    {Language::ChineseTraditional, "ChineseTraditional", "繁體中文"},
    {Language::English, "English", "English"},
    {Language::French, "French", "Français"},
    {Language::German, "German", "Deutsch"},
    {Language::Hebrew, "Hebrew", "हिन्दी"},
    {Language::Indonesian, "Indonesian", "Indonesia"},
    {Language::Italian, "Italian", "Italiano"},
    {Language::Japanese, "Japanese", "日本語"},
    {Language::Korean, "Korean", "한국어"},
    {Language::Polish, "Polish", "Polski"},
    {Language::PortuguesePortugal, "PortuguesePortugal", "Português"},
    {Language::Russian, "Russian", "Русский"},
    {Language::Spanish, "Spanish", "Español"},
    {Language::Thai, "Thai", "ไทย"},
    {Language::Turkish, "Turkish", "Türkçe"},
    {Language::Vietnamese, "Vietnamese", "Tiếng Việt"},
};

// As devices write them; the country stands only where it matters.
struct DeviceLanguage
{
    std::string_view code;
    Language language;
};

// The first match wins, so codes with a country must stand before the bare ones: "zh-TW" would
// otherwise match "zh" and become simplified Chinese. "pt-BR" has its own row to keep it from
// falling through to "pt".
constexpr DeviceLanguage DeviceLanguages[] = {
    {"zh-TW", Language::ChineseTraditional},
    {"zh-HK", Language::ChineseTraditional},
    {"zh-MO", Language::ChineseTraditional},
    {"pt-BR", Language::Unspecified},
    {"ar", Language::Arabic},
    {"zh", Language::ChineseSimplified},
    {"en", Language::English},
    {"fr", Language::French},
    {"de", Language::German},
    {"hi", Language::Hebrew},
    {"id", Language::Indonesian},
    {"it", Language::Italian},
    {"ja", Language::Japanese},
    {"ko", Language::Korean},
    {"pl", Language::Polish},
    {"pt", Language::PortuguesePortugal},
    {"ru", Language::Russian},
    {"es", Language::Spanish},
    {"th", Language::Thai},
    {"tr", Language::Turkish},
    {"vi", Language::Vietnamese},
};

} // namespace

std::span<const LocalizationComponent::Spoken> LocalizationComponent::Languages()
{
    // The array lives as long as the program, so callers may keep the span.
    return AllSpoken;
}

std::string_view LocalizationComponent::NameOf(Language language)
{
    const auto* found = std::ranges::find(AllSpoken, language, &Spoken::language);
    return found == std::end(AllSpoken) ? "Unspecified" : found->name;
}

Language LocalizationComponent::LanguageOf(std::string_view name)
{
    const auto* found = std::ranges::find(AllSpoken, name, &Spoken::name);
    return found == std::end(AllSpoken) ? Language::Unspecified : found->language;
}

Language LocalizationComponent::SystemLanguage()
{
    const std::string device = engine::SystemLanguage();
    // A code fits the whole device string or its start up to a hyphen. "en-US" is English through
    // "en-", while a longer code that merely begins with the same letters does not match.
    const auto* found = std::ranges::find_if(DeviceLanguages, [&](const DeviceLanguage& known) {
        return device == known.code || device.starts_with(std::string(known.code) + "-");
    });
    return found == std::end(DeviceLanguages) ? Language::Unspecified : found->language;
}

void LocalizationComponent::OnCreated()
{
    Service::OnCreated();
    SetLanguage(SystemLanguage());
    engine::Text::SetTranslator([this](const std::string& key) { return GetString(key); });
}

void LocalizationComponent::OnDestroyed()
{
    // The translator holds the address of this component, so it has to go before the component
    // does.
    engine::Text::SetTranslator(nullptr);
    Service::OnDestroyed();
}

void LocalizationComponent::SetLanguage(Language language)
{
    m_Language = language;
    // The fonts know a language by its name; one without a row in the table arrives as
    // "Unspecified".
    engine::Fonts::SetLanguage(NameOf(language));
}

void LocalizationComponent::ReadData(const std::string& asset, UserData userData)
{
    // Serves both ways to fail, an asset that does not load and a text that does not parse, so
    // listeners need to handle just one event.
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
    // The helper must sit on the same scene object. It gets this component as the dictionary to
    // add to, and its answer decides which event ReadData fires.
    return Object().Get<LocalizationHelper>()->ParseData(*this, text, userData);
}

bool LocalizationComponent::HasRawString(const std::string& key) const
{
    return m_Texts.contains(key);
}

bool LocalizationComponent::AddRawString(const std::string& key, const std::string& value)
{
    if (key.empty())
        throw std::invalid_argument("a dictionary key is empty");
    // A key that is there keeps its first value, and the answer is false.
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
    // "done" marks how far the text has been copied. For "Wave {0}!" with the value 5, the brace
    // is at 5, "Wave " and "5" are appended, done becomes 8, and the rest "!" follows after the
    // loop. Values go into the result and not into the text searched, so braces inside a value are
    // left alone.
    for (size_t at = text.find('{'); at != text.npos; at = text.find('{', at + 1)) {
        // Whatever is no place ends up at count or above and stays in the text as written. In
        // "{x}" the difference is 72, and a character below '0' wraps to a huge number. Without
        // values count is 0, so each place stays visible.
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
