/*
 * Turns tab-separated text sheets into the game's XML dictionaries: one file per language, and one
 * with the built-in texts in all languages. CompileTexts drives the work: ReadSheet makes a Row of
 * each line, Check compares the rows with one another, and two helper sheets are taken out to
 * guide the term check and the Thai word marking. The other rows are then changed in place, step
 * by step, and written. The order of these steps matters, since an empty text means "not
 * translated" until FillGaps puts English there. Problems go to the Job, mostly with file and
 * line.
 */
#include "compiler/Files.h"
#include "compiler/Job.h"
#include "compiler/Program.h"
#include "engine/text/Utf8.h"

#include <algorithm>
#include <array>
#include <fmt/format.h>
#include <functional>
#include <map>
#include <pugixml.hpp>
#include <ranges>
#include <set>
#include <sstream>
#include <string>
#include <string_view>
#include <unicode/brkiter.h>
#include <unicode/unistr.h>
#include <vector>
#include <wctype.h>

namespace fs = std::filesystem;

namespace content
{
namespace
{

// An index in this list is also the index in Row::texts. English must stay first: the code reads
// texts[0] as English and starts its loops over translations at 1. The names serve as column
// titles in the sheets and as folder names in the output, too.
constexpr std::array<std::string_view, 18> Languages = {"English",
                                                        "Arabic",
                                                        "ChineseSimplified",
                                                        "ChineseTraditional",
                                                        "French",
                                                        "German",
                                                        "Hebrew",
                                                        "Indonesian",
                                                        "Italian",
                                                        "Japanese",
                                                        "Korean",
                                                        "Polish",
                                                        "PortuguesePortugal",
                                                        "Russian",
                                                        "Spanish",
                                                        "Thai",
                                                        "Turkish",
                                                        "Vietnamese"};
// Places in Languages, counted from 0. They must be changed along with the list if a language is
// put in or moved.
constexpr size_t ChineseSimplified = 2, ChineseTraditional = 3, Thai = 15;
constexpr std::string_view WordBreak = "\u200b"; // invisible; a line may end there

// What the game may need before its dictionary is there. It holds all languages, and none of its keys stands elsewhere.
constexpr std::string_view BuiltinSheet = "BuiltinDefault.txt",
                           BuiltinAsset = "Assets/GameMain/Configs/DefaultDictionary.xml";

// Which word each language has for a thing, and which it has not: "Kampf ≠ Schlacht". It is for translators.
constexpr std::string_view TermsSheet = "Terms.txt", OtherWords = " ≠ ";

// Foreign and made-up words. They are in no Thai dictionary, and would be cut into syllables.
constexpr std::string_view ThaiWordsSheet = "ThaiWords.txt";

// One line of a sheet. A language without a column or a cell keeps an empty text here.
struct Row
{
    // Not owned. It points to the path that ReadSheet was given, which must outlive the row: error
    // messages and TakeSheet still read it much later.
    const fs::path* file;
    int line;
    std::string key;
    std::array<std::string, Languages.size()> texts;
};

std::vector<std::string> Split(std::string_view line)
{
    std::vector<std::string> cells;
    // The "<=" keeps an empty last cell: "a\t" has size 2, the second round begins at 2 and adds
    // "". So an empty line gives one empty cell, and cells[0] exists for any input.
    for (size_t begin = 0; begin <= line.size();) {
        const size_t end = std::min(line.find('\t', begin), line.size());
        cells.emplace_back(line.substr(begin, end - begin));
        begin = end + 1;
    }
    return cells;
}

// "\n" stands for a line break.
std::string Unescape(std::string text)
{
    // After a replacement, ++at steps over the new line break, which is one character long.
    for (size_t at = 0; (at = text.find("\\n", at)) != text.npos; ++at)
        text.replace(at, 2, "\n");
    return text;
}

// The languages of a sheet's columns.
std::vector<size_t> ReadHeader(Job& job, const fs::path& file, int line, const std::vector<std::string>& cells)
{
    std::vector<size_t> columns;
    if (cells[0] != "Key" || std::ranges::find(cells, "English") == cells.end())
        job.Error(file, line, "the first line names the columns: Key, English, and other languages");
    for (size_t i = 1; i < cells.size(); ++i) {
        const auto language = std::ranges::find(Languages, cells[i]);
        if (language == Languages.end())
            job.Error(file, line,
                      fmt::format("the game speaks no '{}'; it speaks {}", cells[i], fmt::join(Languages, ", ")));
        else if (std::ranges::count(cells, cells[i]) > 1)
            job.Error(file, line, fmt::format("the column '{}' stands here twice", cells[i]));
        // An unknown language gives Languages.size(), here 18, which is no valid index. ReadSheet
        // looks for this number and drops the sheet, so that all bad columns can be reported
        // first.
        columns.push_back(static_cast<size_t>(language - Languages.begin()));
    }
    return columns;
}

std::vector<Row> ReadSheet(Job& job, const fs::path& file)
{
    std::vector<Row> rows;
    std::vector<size_t> columns;
    std::istringstream lines(ReadFile(file));
    int number = 0;
    // The number goes up before each read, so skipped comments and empty lines count too, and
    // messages name the line that an editor shows.
    for (std::string line; ++number, std::getline(lines, line);) {
        if (line.ends_with('\r'))
            line.pop_back();
        if (line.empty() || line.starts_with('#'))
            continue;
        const std::vector<std::string> cells = Split(line);
        // No columns yet means that the header is still to come. It is the first line that is
        // neither empty nor a comment.
        if (columns.empty()) {
            columns = ReadHeader(job, file, number, cells);
            // Without this return, 18 would be used as an index into Row::texts, and a header
            // without languages would leave the columns empty, so that the next line would be
            // taken for a header as well.
            if (std::ranges::count(columns, Languages.size()) > 0 || columns.empty())
                return {};
            continue;
        }
        Row row{&file, number, cells[0], {}};
        if (cells.size() > columns.size() + 1)
            job.Error(file, number, fmt::format("'{}' has more texts than there are columns", row.key));
        // Cell 0 is the key, so cell i belongs to columns[i - 1]. With the columns English and
        // German, a row of four cells has one too many: it is reported above and not read here. A
        // shorter row leaves its last texts empty.
        for (size_t i = 1; i < std::min(cells.size(), columns.size() + 1); ++i)
            row.texts[columns[i - 1]] = Unescape(cells[i]);
        rows.push_back(std::move(row));
    }
    return rows;
}

// "{0}" and the like.
std::set<std::string> Placeholders(std::string_view text)
{
    std::set<std::string> found;
    // A brace that is never closed adds nothing. As this is a set, order and repetition do not
    // count: "{0} of {1}" and "{1}: {0}, {0}" are equal to Check.
    for (size_t begin = 0; (begin = text.find('{', begin)) != text.npos; ++begin)
        if (const size_t end = text.find('}', begin); end != text.npos)
            found.emplace(text.substr(begin, end - begin + 1));
    return found;
}

void Check(Job& job, const std::vector<Row>& rows)
{
    // Both maps look into the rows without copying, so the rows must not move while this runs.
    // emplace keeps the first entry, and later duplicates are all reported against that one.
    std::map<std::string_view, const Row*> keys, names; // who and what the ages have
    for (const Row& row : rows) {
        if (row.key.starts_with("Soldier.") || row.key.starts_with("CivName"))
            if (const auto [first, isNew] = names.emplace(row.texts[0], &row); !isNew)
                job.Error(*row.file, row.line, fmt::format("'{}' is {} already", row.texts[0], first->second->key));
        const auto [first, isNew] = keys.emplace(row.key, &row);
        if (row.key.empty())
            job.Error(*row.file, row.line, "the key is missing");
        else if (!isNew)
            job.Error(*row.file, row.line,
                      fmt::format("the key '{}' already stands in {}:{}", row.key,
                                  first->second->file->filename().string(), first->second->line));
        if (row.texts[0].empty())
            job.Error(*row.file, row.line, fmt::format("'{}' has no English text", row.key));
        // Empty translations are passed over, as FillGaps will later put the English text there,
        // placeholders included.
        for (size_t i = 1; i < Languages.size(); ++i)
            if (!row.texts[i].empty() && Placeholders(row.texts[i]) != Placeholders(row.texts[0]))
                job.Error(
                    *row.file, row.line,
                    fmt::format("the {} text of '{}' has other placeholders than the English", Languages[i], row.key));
    }
}

locale_t Letters()
{
    // Made once and kept for the whole run. With a locale of its own, the result does not depend
    // on the one that the process has set.
    static const locale_t s_Letters = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    return s_Letters;
}

// Lower-case code points instead of bytes, so that Mentions can look at the whole letter before
// and after a match.
std::u32string Small(std::string_view text)
{
    std::u32string small;
    for (size_t at = 0; at < text.size();) {
        const auto [code, length] = engine::ReadUtf8(text, at);
        small += static_cast<char32_t>(towlower_l(static_cast<wint_t>(code), Letters()));
        at += length;
    }
    return small;
}

// Scripts without capitals join or bend their words at the front, so there a word may begin anywhere.
bool HasCapital(char32_t small)
{
    return towupper_l(static_cast<wint_t>(small), Letters()) != static_cast<wint_t>(small);
}

enum class Word
{
    // For the English names: "war" must not be found in "warrior".
    Whole,
    Beginning, // most languages bend the ends of their words
};

bool Mentions(std::u32string_view text, std::u32string_view word, Word part)
{
    // A neighbour that has a capital is a letter and continues the word; spaces, digits and marks
    // have none. In "a battles", "battle" is found at 2 after a space and ends at 8 before "s": it
    // counts as a Beginning, but not as Whole. The search then goes on, since a later place may
    // fit.
    for (size_t at = 0; (at = text.find(word, at)) != text.npos; ++at) {
        const size_t end = at + word.size();
        const bool begins = at == 0 || !HasCapital(text[at - 1]);
        const bool ends = part == Word::Beginning || end == text.size() || !HasCapital(text[end]);
        if (begins && ends)
            return true;
    }
    return false;
}

std::vector<std::string> SplitWords(std::string_view list)
{
    std::vector<std::string> words;
    // The separator has to be a string_view. A bare literal would bring its closing zero into the
    // pattern, and nothing would match.
    for (const auto word : std::views::split(list, std::string_view(", ")))
        words.emplace_back(word.begin(), word.end());
    return words;
}

// Warns about rows whose English has one of the term's names while a translation uses a word that
// the term rules out for that language.
void CheckTerm(Job& job, const Row& term, const std::vector<Row>& rows)
{
    const std::vector<std::string> names = SplitWords(term.texts[0]);
    for (const Row& row : rows) {
        const std::u32string english = Small(row.texts[0]);
        if (std::ranges::none_of(names, [&](const auto& name) { return Mentions(english, Small(name), Word::Whole); }))
            continue;
        for (size_t i = 1; i < Languages.size(); ++i) {
            const std::string_view cell = term.texts[i];
            // In "Kampf ≠ Schlacht" the sign with its spaces is found at byte 5 and is 5 bytes
            // long, so the unwanted words begin at 10 and the wanted one is the first 5 bytes. A
            // cell without the sign forbids nothing.
            const size_t end = cell.find(OtherWords);
            if (end == cell.npos)
                continue;
            for (const std::string& other : SplitWords(cell.substr(end + OtherWords.size())))
                if (Mentions(Small(row.texts[i]), Small(other), Word::Beginning))
                    job.Warning(*row.file, row.line,
                                fmt::format("the {} text of '{}' says '{}'; elsewhere this is '{}'", Languages[i],
                                            row.key, other, cell.substr(0, end)));
        }
    }
}

// Some languages put a space before these marks, French above all. No line ends there.
void KeepMarks(std::vector<Row>& rows)
{
    constexpr std::string_view unbroken = "\u00a0";
    for (Row& row : rows)
        for (std::string& text : row.texts) {
            // Only the space is replaced, one byte by the two of the unbroken one. The mark no
            // longer matches afterwards, so the search can go on from the same place.
            for (const std::string_view mark : {" :", " ;", " !", " ?", " %", " »", " —"})
                for (size_t at = 0; (at = text.find(mark, at)) != text.npos;)
                    text.replace(at, 1, unbroken);
            // The opening mark takes two bytes in UTF-8, so its space is at + 2.
            for (size_t at = 0; (at = text.find("« ", at)) != text.npos;)
                text.replace(at + 2, 1, unbroken);
        }
}

// English serves wherever a translation is still missing.
void FillGaps(Job& job, std::vector<Row>& rows)
{
    std::set<std::string_view> languages;
    std::vector<std::string_view> untranslated;
    for (Row& row : rows) {
        bool whole = true;
        for (size_t i = 1; i < Languages.size(); ++i)
            if (row.texts[i].empty()) {
                row.texts[i] = row.texts[0];
                languages.insert(Languages[i]);
                whole = false;
            }
        if (!whole)
            untranslated.push_back(row.key);
    }
    if (untranslated.empty())
        return;
    constexpr size_t named = 5;
    // "Up to", because the number counts languages with at least one gap, and a single text may
    // lack fewer of them.
    job.Note(fmt::format("{} of {} texts are still English in up to {} other languages: {}{}", untranslated.size(),
                         rows.size(), languages.size(), fmt::join(untranslated | std::views::take(named), ", "),
                         untranslated.size() > named ? " …" : ""));
}

// Stands for a word while the program works, which leaves foreign letters alone: U+E000 and the following.
std::string PlaceOf(size_t word)
{
    // Three bytes of UTF-8: word 65 gives EE 81 81, which is U+E041. The last two bytes carry six
    // bits each, so there is room for 4096 words.
    return {'\xee', static_cast<char>(0x80 + word / 64), static_cast<char>(0x80 + word % 64)};
}

void TakeOut(std::string& text, std::string_view letters, const std::string& place)
{
    // The letters must not be empty, or the search would match at the same place for ever.
    // MarkThaiWords leaves out empty cells for this.
    for (size_t at = 0; (at = text.find(letters, at)) != text.npos;)
        text.replace(at, letters.size(), place);
}

// A line may end on either side of it, but not before a mark.
void PutBack(std::string& text, std::string_view letters, const std::string& place)
{
    constexpr char thai = '\xe0', anotherPlace = '\xee'; // the first of three bytes
    for (size_t at = 0; (at = text.find(place, at)) != text.npos;) {
        const char next = at + place.size() < text.size() ? text[at + place.size()] : ' ';
        // Thai letters take three bytes, so the first byte of one before the place is at - 3. A
        // break already there starts with another byte and is not doubled. Of two places side by
        // side, the left one gets a break behind it if it is put back first; if the right one was
        // first, its Thai letters call for the same break.
        const std::string whole =
            fmt::format("{}{}{}", at >= place.size() && text[at - place.size()] == thai ? WordBreak : "", letters,
                        next == thai || next == anotherPlace ? WordBreak : "");
        text.replace(at, place.size(), whole);
        at += whole.size();
    }
}

// Thai is written without spaces between its words. Invisible ones tell the game where a line may end.
void MarkThaiWords(Job& job, std::vector<Row>& rows, const std::vector<Row>& unknown)
{
    std::vector<std::string_view> words;
    for (const Row& row : unknown)
        if (!row.texts[Thai].empty())
            words.push_back(row.texts[Thai]);
    // The longest come first. If "ab" went before "abc", it would take the beginning of it, and
    // "abc" would not be found any more.
    std::ranges::sort(words, std::greater(), &std::string_view::size); // some begin like others

    std::string all;
    for (const Row& row : rows)
        all += row.texts[Thai] + '\0';
    // Each row must be exactly one line for the program. The breaks inside texts are hidden first;
    // only then may the zeros between rows become line breaks, or the two could not be told apart.
    std::ranges::replace(all, '\n', '\1'); // the program works line by line
    std::ranges::replace(all, '\0', '\n');
    for (size_t i = 0; i < words.size(); ++i)
        TakeOut(all, words[i], PlaceOf(i));
    // The string given to Cached holds the whole input but not the program's options. The words
    // are put back outside, on the result.
    std::string marked = job.Cached("Thai words 1\n" + all, [&] {
        return RunProgram({"swath", "-u", "u,u", "-b", std::string(WordBreak)}, all);
    });
    // The same order as above, since a place is known only by its word's index after sorting.
    for (size_t i = 0; i < words.size(); ++i)
        PutBack(marked, words[i], PlaceOf(i));
    std::istringstream lines(marked);
    // Line n belongs to row n, so the rows must be neither moved nor removed since their texts
    // were joined.
    for (Row& row : rows) {
        std::getline(lines, row.texts[Thai]);
        std::ranges::replace(row.texts[Thai], '\1', '\n');
    }
}

// Chinese is written so, too. Names that the dictionary lacks fall into single characters; these stay where they are.
void MarkChineseWords(std::vector<Row>& rows)
{
    UErrorCode error = U_ZERO_ERROR;
    const std::unique_ptr<icu::BreakIterator> words(icu::BreakIterator::createWordInstance("zh", error));
    if (U_FAILURE(error))
        throw std::runtime_error(fmt::format("no Chinese dictionary: {}", u_errorName(error)));
    const auto mark = [&words](std::string& text) {
        const auto whole = icu::UnicodeString::fromUTF8(text);
        words->setText(whole);
        text.clear();
        constexpr char16_t belongsToTheWordBefore = u'的';
        bool followsWord = false;
        // The boundaries count UTF-16 units, as `whole` does. For an empty text the first next()
        // is already DONE, and the text stays empty.
        for (int begin = words->first(), end = words->next(); end != icu::BreakIterator::DONE;
             begin = end, end = words->next()) {
            // The status is that of the boundary just reached, so it describes begin to end.
            // Spaces, marks, numbers and Latin words have lower values.
            const bool isWord = words->getRuleStatus() >= UBRK_WORD_IDEO;
            // A break goes only between two Chinese words, and not before a single character.
            // Pieces AB, C and DE become "ABC", a break, "DE": AB follows no word, C is too short,
            // and DE meets all conditions.
            if (isWord && followsWord && end - begin > 1 && whole[begin] != belongsToTheWordBefore)
                text += WordBreak;
            whole.tempSubStringBetween(begin, end).toUTF8String(text);
            followsWord = isWord;
        }
    };
    for (Row& row : rows) {
        mark(row.texts[ChineseSimplified]);
        mark(row.texts[ChineseTraditional]);
    }
}

// Those of a sheet that is no part of the dictionary.
std::vector<Row> TakeSheet(std::vector<Row>& rows, std::string_view name)
{
    // Stable, so the rows that remain and those taken both keep the order of the sheets, which is
    // also the order in the written files. Only the file's name counts, not its folder.
    const auto sheet = std::stable_partition(rows.begin(), rows.end(),
                                             [name](const Row& row) { return row.file->filename() != name; });
    std::vector<Row> taken(sheet, rows.end());
    rows.erase(sheet, rows.end());
    return taken;
}

void AddDictionary(pugi::xml_node root, const std::vector<Row>& rows, size_t language)
{
    pugi::xml_node dictionary = root.append_child("Dictionary");
    // The string_view is copied because c_str() promises the closing zero. pugixml copies the
    // value in turn, so the temporary may go.
    dictionary.append_attribute("Language") = std::string(Languages[language]).c_str();
    for (const Row& row : rows) {
        pugi::xml_node string = dictionary.append_child("String");
        string.append_attribute("Key") = row.key.c_str();
        string.append_attribute("Value") = row.texts[language].c_str();
    }
}

std::string ToText(const pugi::xml_document& document)
{
    std::ostringstream text;
    document.save(text, " ");
    return text.str();
}

} // namespace

void CompileTexts(Job& job)
{
    std::vector<Row> rows;
    for (const fs::path& file : job.Sources())
        std::ranges::move(ReadSheet(job, file), std::back_inserter(rows));
    // The helper sheets are still among the rows here, so their keys must be unique across all
    // sheets, and their rows need an English text too.
    Check(job, rows);
    const std::vector<Row> unknownInThai = TakeSheet(rows, ThaiWordsSheet);
    // The sheet is taken out once, before the first round, so CheckTerm does not compare the terms
    // with themselves.
    for (const Row& term : TakeSheet(rows, TermsSheet))
        CheckTerm(job, term, rows);
    // Not before the helper sheets are out: an empty Thai cell would get the English word, which
    // would then count as a Thai one. The term check, too, should see translations and not English
    // in their place.
    FillGaps(job, rows);
    KeepMarks(rows);
    MarkThaiWords(job, rows, unknownInThai);
    MarkChineseWords(rows);
    // Taken only now, so that the built-in texts have been filled and marked like the others, yet
    // stay out of the files for single languages.
    const std::vector<Row> early = TakeSheet(rows, BuiltinSheet);

    pugi::xml_document all;
    pugi::xml_node root = all.append_child("Dictionaries");
    // `all` gathers the built-in texts of each language over the whole loop, while `one` begins
    // anew for each language and is written at once.
    for (size_t i = 0; i < Languages.size(); ++i) {
        AddDictionary(root, early, i);
        pugi::xml_document one;
        AddDictionary(one.append_child("Dictionaries"), rows, i);
        job.Write(fmt::format("Assets/GameMain/Localization/{}/Dictionaries/Default.xml", Languages[i]), ToText(one));
    }
    job.Write(BuiltinAsset, ToText(all));
}

} // namespace content
