#pragma once

#include <string>
#include <string_view>

namespace engine
{
class SceneObject;
}

namespace Corvane
{

// Small helpers around translated texts.
class LocalStringUtils
{
public:
    // Translates the texts of all widgets on and below an object, without markup. Texts of figures stay as authored.
    static void UpdateLocalization(const engine::SceneObject& object);

    // Removes white space at both ends, and markup tags.
    static std::string TrimSpacesAndHtmlTags(std::string_view text);

    // The source text when it consists of figures only ("x2", "12.5", "3/10", ">"), else the replacement.
    static std::string UpdateTextWithReplacement(std::string_view source, std::string_view replacement);

    // "Level 7"
    static std::string FormatSkillLevelLine(int level);

    // Puts a text in place of all placeholders in braces or, when there are none, of all numbers.
    static std::string ReplaceContent4BracketedOrNum(std::string_view source, std::string_view replacement);

    static std::string ReplaceNumberWithAnother(std::string_view source, int number);

    // Of a text that was not found, the bare key.
    static std::string RemoveNoKeyPrefix(std::string_view text);
};

} // namespace Corvane
