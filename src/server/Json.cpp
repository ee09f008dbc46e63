/*
 * Reads JSON texts and turns what is wrong with them into a Refusal with status 400. ParseRecord
 * and MembersOf measure the depth by a plain scan before the parser sees the text. MembersOf then
 * cuts the members out of the text itself, so that their values keep the spelling in which they
 * came.
 */
#include "server/Json.h"

#include "server/Http.h"

#include <algorithm>

namespace server
{
namespace
{

// More than any record of ours; without an end, a deep one would take the whole stack when it is written.
constexpr int Deepest = 32;

bool IsTooDeep(const std::string& text)
{
    int depth = 0;
    bool inText = false;
    for (size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        // The character after a backslash is skipped, so an escaped quote doesn't end the text.
        if (inText && c == '\\')
            ++i;
        else if (c == '"')
            inText = !inText;
        else if (!inText && (c == '{' || c == '[') && ++depth > Deepest)
            return true;
        else if (!inText && (c == '}' || c == ']'))
            --depth;
    }
    return false;
}

// Where the value that begins here ends, in a text that is known to be sound.
size_t EndOfValue(const std::string& text, size_t at)
{
    // Commas and colons count only at depth 0 and outside texts: in "[1,2],3" it stops at the
    // second comma.
    int depth = 0;
    bool inText = false;
    for (; at < text.size(); ++at) {
        const char c = text[at];
        if (inText && c == '\\')
            ++at;
        else if (c == '"')
            inText = !inText;
        else if (inText)
            continue;
        else if (depth == 0 && (c == ',' || c == '}' || c == ':'))
            return at;
        else if (c == '{' || c == '[')
            ++depth;
        else if (c == '}' || c == ']')
            --depth;
    }
    return at;
}

std::string Trimmed(const std::string& text)
{
    constexpr const char* Blanks = " \t\r\n";
    const size_t first = text.find_first_not_of(Blanks);
    return first == std::string::npos ? "" : text.substr(first, text.find_last_not_of(Blanks) - first + 1);
}

} // namespace

Record ParseRecord(const std::string& text)
{
    // Without exceptions a broken text becomes a discarded value, which is no object either.
    Record record = IsTooDeep(text) ? Record() : Record::parse(text, nullptr, false);
    if (!record.is_object())
        throw Refusal(400, "no record");
    return record;
}

Json ParseInOrder(const std::string& text)
{
    return Json::parse(text);
}

std::string TextOf(const Record& record, const char* member)
{
    const auto value = record.find(member);
    if (value == record.end() || value->is_null())
        return "";
    if (!value->is_string())
        throw Refusal(400, member);
    return value->get<std::string>();
}

long long NumberOf(const Record& record, const char* member)
{
    const auto value = record.find(member);
    if (value == record.end())
        return 0;
    // Unsigned numbers above INT64_MAX would turn negative in the conversion. Null and 1.0 are
    // refused too, as neither is an integer.
    if (!value->is_number_integer() || (value->is_number_unsigned() && value->get<uint64_t>() > INT64_MAX))
        throw Refusal(400, member);
    return value->get<long long>();
}

std::map<std::string, std::string> MembersOf(const std::string& text)
{
    const size_t first = text.find_first_not_of(" \t\r\n");
    if (first == std::string::npos || text[first] != '{' || IsTooDeep(text) || !Json::accept(text))
        throw Refusal(400, "no record");

    std::map<std::string, std::string> members;
    // In {"a": 1, "b": [2]} `at` stands on the opening brace, then on the comma, then on the
    // closing brace; "a" gets the text 1 and "b" the text [2].
    for (size_t at = first; text[at] != '}';) {
        const size_t colon = EndOfValue(text, at + 1);
        if (text[colon] != ':') // an empty record
            break;
        const size_t end = EndOfValue(text, colon + 1);
        // The name is parsed, so its escapes are resolved; the value stays as written.
        const std::string name = Json::parse(text.substr(at + 1, colon - at - 1)).get<std::string>();
        members.insert_or_assign(name, Trimmed(text.substr(colon + 1, end - colon - 1)));
        at = end;
    }
    return members;
}

size_t CharactersOf(const std::string& text)
{
    // Leaves out the bytes 10xxxxxx, which continue a character in UTF-8: an é has two bytes and
    // counts once.
    return static_cast<size_t>(std::ranges::count_if(text, [](char c) { return (c & 0xC0) != 0x80; }));
}

} // namespace server
