/*
 * Measures, trims and checks the names a king may have, reading UTF-8 letter by letter but
 * counting in 16-bit units. Watch works while the player types: it counts, warns and cuts what is
 * too long. Accept decides on the finished text, and refuses the same signs that Watch only warns
 * of.
 */
#include "king/KingName.h"

#include "core/GameEntry.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Utf8.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "state/CurrencyManager.h"

#include <fmt/format.h>

namespace Corvane
{
namespace
{

// All of these are ASCII, so a search by bytes can't hit the inside of a longer UTF-8 letter, and
// a single byte is the whole sign to quote.
constexpr std::string_view Forbidden = "<>&\\/;:#$%\"'@";

constexpr int NearlyFull = 10;
constexpr engine::Color Grey{0.5f, 0.5f, 0.5f, 1}, Yellow{1, 0.92156863f, 0.015686275f, 1}, Red{1, 0, 0, 1};

int UnitsOf(char32_t letter)
{
    // Beyond 0xffff UTF-16 needs a pair of units, so U+1F600 counts two.
    return letter > 0xffff ? 2 : 1;
}

} // namespace

std::string KingName::Own()
{
    return CurrencyManager::Instance().GetPlayerName(GameEntry::Localization->GetString("King.Name"));
}

std::string KingName::OnBoard(const std::string& sent)
{
    return sent == CurrencyManager::Nameless ? GameEntry::Localization->GetString("King.Name") : sent;
}

int KingName::Length(std::string_view name)
{
    int length = 0;
    for (size_t at = 0; at < name.size();) {
        const auto [letter, bytes] = engine::ReadUtf8(name, at);
        length += UnitsOf(letter);
        at += bytes;
    }
    return length;
}

std::string KingName::Shorten(std::string_view name)
{
    int room = MAX_NAME_LENGTH;
    size_t end = 0;
    // The end moves only past letters that fit whole: with eleven units used, a letter of two
    // brings room to -1 and stays out.
    while (end < name.size()) {
        const auto [letter, bytes] = engine::ReadUtf8(name, end);
        room -= UnitsOf(letter);
        if (room < 0)
            break;
        end += bytes;
    }
    return std::string(name.substr(0, end));
}

std::optional<std::string> KingName::Accept(std::string_view typed)
{
    // Text of white space alone leaves end at 0 and is refused; " Bo " gives begin 1 and end 3.
    size_t begin = typed.size(), end = 0;
    for (size_t at = 0; at < typed.size();) {
        const auto [letter, bytes] = engine::ReadUtf8(typed, at);
        if (!engine::IsSpace(letter)) {
            begin = std::min(begin, at);
            end = at + bytes;
        }
        at += bytes;
    }
    if (end == 0 || typed.find_first_of(Forbidden) != typed.npos)
        return {};
    return Shorten(typed.substr(begin, end - begin));
}

// The handler keeps references to all three, so they must live as long as the field can raise
// OnChanged.
void KingName::Watch(engine::InputField& field, engine::Text& hint, engine::Text& advice)
{
    field.OnChanged.Add(&field, [&field, &hint, &advice](const std::string& name) {
        const size_t bad = name.find_first_of(Forbidden);
        if (bad != name.npos)
            advice.Fill(name.substr(bad, 1));
        if (bad != name.npos || engine::InputField::Focused() == &field) // a refusal puts the old name back
            advice.Object().SetActive(bad != name.npos);
        const int length = Length(name);
        hint.SetContent(fmt::format("{}/{}", length, MAX_NAME_LENGTH));
        // Grey up to 9, yellow at 10 and 11, red from 12.
        hint.SetColor(length < NearlyFull ? Grey : length < MAX_NAME_LENGTH ? Yellow : Red);
        if (length > MAX_NAME_LENGTH)
            field.SetContent(Shorten(name));
    });
}

} // namespace Corvane
