/*
 * Finds for each character the first font that has a glyph for it, and gives the drawing code the
 * matching FreeType face. The list is read at the first question, and the order of search is built
 * anew after a change of language. Each file is opened only when a character gets as far as it;
 * its FreeType face comes later still. Entries are not removed or moved once they are read, so
 * pointers to their fonts stay valid, and a font's number is its index in s_Fonts.
 */
#include "engine/text/Fonts.h"

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/platform/Assets.h"
#include "engine/text/Utf8.h"

#include <algorithm>
#include <ft2build.h>
#include <hb.h>
#include <memory>
#include <string>
#include <vector>

#include FT_FREETYPE_H

namespace engine
{
namespace
{

constexpr std::string_view Folder = "Assets/GameMain/Fonts/", List = "Assets/GameMain/Fonts/fonts.json";

struct Entry
{
    std::string file;
    unsigned face = 0;
    std::vector<std::string> languages;
    Font font;
    bool opened = false;
    FT_Face drawn = nullptr; // opened when the first letter is drawn; many are only asked whether they know one

    // The FreeType face reads straight from the bytes that the HarfBuzz font holds, so it has to
    // go first.
    ~Entry()
    {
        if (drawn)
            FT_Done_Face(drawn);
        hb_font_destroy(font.shape);
    }
};

std::vector<std::unique_ptr<Entry>> s_Fonts; // as the compiler lists them: the first one sets the figures everywhere
std::vector<Entry*> s_Order;                 // in which characters look for a glyph
bool s_Read = false;
int s_FontsGeneration = 1;
std::string s_Name = "English";
hb_language_t s_Language = nullptr;

// Names must match exactly. Whatever is not in the table, English included, becomes "en".
const char* Tag(std::string_view name)
{
    static constexpr std::pair<std::string_view, const char*> tags[] = {
        {"Arabic", "ar"},
        {"ChineseSimplified", "zh-Hans"},
        {"ChineseTraditional", "zh-Hant"},
        {"French", "fr"},
        {"German", "de"},
        {"Hebrew", "hi"}, // the game's Hindi bears this name
        {"Indonesian", "id"},
        {"Italian", "it"},
        {"Japanese", "ja"},
        {"Korean", "ko"},
        {"Polish", "pl"},
        {"PortuguesePortugal", "pt"},
        {"Russian", "ru"},
        {"Spanish", "es"},
        {"Thai", "th"},
        {"Turkish", "tr"},
        {"Vietnamese", "vi"},
    };
    const auto found = std::ranges::find(tags, name, &std::pair<std::string_view, const char*>::first);
    return found == std::end(tags) ? "en" : found->second;
}

void ReadList()
{
    // Set before the attempt, so a list that fails is reported once and not read again for each
    // character. Fonts read before the error remain in use.
    s_Read = true;
    try {
        const auto list = ParseJson(Assets::Read(List));
        for (const auto& values : list.at("fonts")) {
            auto entry = std::make_unique<Entry>();
            entry->file = values.at("file");
            entry->face = values.value("face", 0u);
            entry->languages = values.at("languages");
            entry->font.number = static_cast<int>(s_Fonts.size());
            s_Fonts.push_back(std::move(entry));
        }
    } catch (const std::exception& error) {
        Assets::Report(List, error.what());
    }
}

void Sort()
{
    if (!s_Read)
        ReadList();
    s_Order.clear();
    for (const auto& entry : s_Fonts)
        s_Order.push_back(entry.get());
    // The first font stays in front in any language. Behind it the language's fonts move forward
    // and both parts keep their order: A, B (Japanese), C (Korean), D (Japanese) become A, C, B, D
    // for Korean.
    if (!s_Order.empty())
        std::stable_partition(s_Order.begin() + 1, s_Order.end(),
                              [](const Entry* entry) { return std::ranges::count(entry->languages, s_Name) > 0; });
}

void Open(Entry& entry)
{
    // Set before the attempt, so a missing file is reported once. Its `shape` stays null, and
    // Knows then answers no.
    entry.opened = true;
    const std::string path = Assets::Path(std::string(Folder) + entry.file);
    hb_blob_t* bytes = hb_blob_create_from_file_or_fail(path.c_str()); // mapped, so only what is used takes memory
    if (!bytes) {
        Assets::Report(std::string(Folder) + entry.file, "the file is missing");
        return;
    }
    hb_face_t* face = hb_face_create(bytes, entry.face);
    if (hb_face_get_glyph_count(face) == 0)
        Assets::Report(std::string(Folder) + entry.file, "the font is damaged");
    hb_font_t* font = hb_font_create(face);
    hb_font_set_scale(font, Font::UnitsPerEm, Font::UnitsPerEm);
    hb_face_destroy(face); // kept by what was made from it
    hb_blob_destroy(bytes);

    hb_font_extents_t lines;
    hb_font_get_h_extents(font, &lines);
    // The descender lies below the line and is negative, so this adds the two. 17000 and -5000
    // give 22000 / 16384 = 1.34, and with the factor below 1.24; a font of height 1 would be
    // raised to 1.2.
    const float height = static_cast<float>(lines.ascender - lines.descender) / Font::UnitsPerEm;
    entry.font.shape = font;
    entry.font.lineHeight = std::clamp(height * 0.92f, 1.2f, 1.4f); // Noto leaves room for books
}

bool Knows(Entry& entry, char32_t character)
{
    if (!entry.opened)
        Open(entry);
    hb_codepoint_t glyph = 0;
    return entry.font.shape && hb_font_get_nominal_glyph(entry.font.shape, character, &glyph);
}

// Marks, joiners and the signs between words take the look of the letters that they follow.
bool FollowsLetters(char32_t character)
{
    // Settles plain ASCII without asking for the Unicode category: among these only the space
    // follows its letters.
    if (character < 0x80)
        return character == ' ';
    if (character >= 0x2000 && character < 0x2070)
        return true;
    const auto kind = hb_unicode_general_category(hb_unicode_funcs_get_default(), character);
    return kind == HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK || kind == HB_UNICODE_GENERAL_CATEGORY_SPACING_MARK ||
           kind == HB_UNICODE_GENERAL_CATEGORY_ENCLOSING_MARK || kind == HB_UNICODE_GENERAL_CATEGORY_FORMAT;
}

} // namespace

// Setting the same name again costs nothing. Otherwise the empty order makes For() sort again, and
// the new generation tells that texts set before are out of date.
void Fonts::SetLanguage(std::string_view name)
{
    if (name == s_Name)
        return;
    s_Name = name;
    s_Language = nullptr;
    s_Order.clear();
    ++s_FontsGeneration;
}

hb_language_t Fonts::Language()
{
    if (!s_Language)
        s_Language = hb_language_from_string(Tag(s_Name), -1);
    return s_Language;
}

// "Hebrew" is left out because the game uses that name for Hindi, which runs from left to right.
bool Fonts::IsRightToLeft()
{
    return s_Name == "Arabic";
}

int Fonts::Generation()
{
    return s_FontsGeneration;
}

const Font* Fonts::For(char32_t character, const Font* previous)
{
    if (s_Order.empty())
        Sort();
    // Staying with the previous font keeps a run of text whole: a space between two Thai words
    // would otherwise be taken from the first font and cut the run in three.
    if (previous && FollowsLetters(character)) {
        // Zero-width spaces, joiners and direction marks show nothing, so the font need not have a
        // glyph for them. Changing the font at a joiner would tear apart the letters that it
        // joins.
        const bool invisible = character >= 0x200b && character <= 0x200f;
        if (invisible || Knows(*s_Fonts[static_cast<size_t>(previous->number)], character))
            return previous;
    }
    for (Entry* entry : s_Order)
        if (Knows(*entry, character))
            return &entry->font;
    // Nobody knows it: the first font shows its empty box.
    return !s_Order.empty() && s_Order.front()->font.shape ? &s_Order.front()->font : nullptr;
}

FT_Face Fonts::Drawn(const Font& font)
{
    // Made at the first call and shared by all faces.
    static FT_Library s_Library = [] {
        FT_Library library = nullptr;
        FT_Init_FreeType(&library);
        return library;
    }();
    // Expects a font that came from For(): its number is the index here, and its `shape` is
    // already open.
    Entry& entry = *s_Fonts[static_cast<size_t>(font.number)];
    if (!entry.drawn) {
        hb_blob_t* bytes = hb_face_reference_blob(hb_font_get_face(font.shape));
        unsigned length = 0;
        const char* data = hb_blob_get_data(bytes, &length);
        // FreeType does not copy the bytes. They outlast the release below because the HarfBuzz
        // font still holds them. If this fails, `drawn` stays null and the next call tries again.
        FT_New_Memory_Face(s_Library, reinterpret_cast<const FT_Byte*>(data), length, entry.face, &entry.drawn);
        hb_blob_destroy(bytes);
    }
    return entry.drawn;
}

} // namespace engine
