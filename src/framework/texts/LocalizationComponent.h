#pragma once

#include "framework/run/Service.h"
#include "framework/run/UserData.h"

#include <array>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>

namespace framework
{

// The languages that the game speaks. Their names and numbers stand in saved settings and in dictionaries.
enum class Language : uint8_t
{
    Unspecified = 0, // and every other one
    Arabic = 3,
    ChineseSimplified = 8,
    ChineseTraditional = 9,
    English = 14,
    French = 18,
    German = 20,
    Hebrew = 22, // holds the Hindi texts
    Indonesian = 25,
    Italian = 26,
    Japanese = 27,
    Korean = 28,
    Polish = 35,
    PortuguesePortugal = 37,
    Russian = 39,
    Spanish = 45,
    Thai = 47,
    Turkish = 48,
    Vietnamese = 50,
};

// The texts of the current language by their keys. Widgets find their translations here.
class LocalizationComponent : public Service
{
public:
    struct Spoken
    {
        Language language;
        std::string_view name;    // as saved settings and dictionaries write it
        std::string_view ownName; // as its speakers do
    };
    static std::span<const Spoken> Languages();

    static std::string_view NameOf(Language language);
    // Unspecified for a name that is none.
    static Language LanguageOf(std::string_view name);
    // What the device is set to, as far as the game speaks it.
    static Language SystemLanguage();

    // The device's language until it is set.
    Language GetLanguage() const { return m_Language; }
    void SetLanguage(Language language);

    // Reads a dictionary and announces DictionaryLoaded or DictionaryFailed.
    void ReadData(const std::string& asset, UserData userData);
    bool ParseData(const std::string& text, const UserData& userData = {});

    bool HasRawString(const std::string& key) const;
    // Refuses a key that is there already; an empty one is an error.
    bool AddRawString(const std::string& key, const std::string& value);

    // The text of a key, "<NoKey>" and the key when there is none. Values take the places of "{0}" to "{5}".
    template <class... Values>
    std::string GetString(const std::string& key, const Values&... values) const
    {
        static_assert(sizeof...(Values) <= 6);
        const std::array<std::string, sizeof...(Values)> texts{TextOf(values)...};
        return Format(key, texts.data(), texts.size());
    }

    void OnCreated() override;
    void OnDestroyed() override;

private:
    static std::string TextOf(std::string_view text) { return std::string(text); }
    static std::string TextOf(int number) { return std::to_string(number); }
    static std::string TextOf(int64_t number) { return std::to_string(number); }

    std::string Format(const std::string& key, const std::string* values, size_t count) const;

    Language m_Language = Language::Unspecified;
    std::unordered_map<std::string, std::string> m_Texts;
};

} // namespace framework
