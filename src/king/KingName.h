#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine
{
class InputField;
class Text;
} // namespace engine

namespace Corvane
{

// What a king may be called.
class KingName
{
public:
    static constexpr int MAX_NAME_LENGTH = 12; // 16-bit units: letters that need two count twice

    // Whoever has no name yet is called by a word of the reader's language, at home and on boards.
    static std::string Own();
    static std::string OnBoard(const std::string& sent);

    static int Length(std::string_view name);
    static std::string Shorten(std::string_view name); // without the letters that no longer fit

    // What was typed, without white space around it; none when nobody can be called that.
    static std::optional<std::string> Accept(std::string_view typed);

    // The field takes no more than fits, and the hint beside it counts. The advice tells of a sign that no name can
    // have, until he types something else.
    static void Watch(engine::InputField& field, engine::Text& hint, engine::Text& advice);
};

} // namespace Corvane
