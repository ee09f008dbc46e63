#pragma once

#include <string_view>

struct hb_font_t;
struct hb_language_impl_t;
struct FT_FaceRec_;

namespace engine
{

// One face of the game's type: HarfBuzz sets it and FreeType draws it, both from the same mapped file.
struct Font
{
    int number = 0;
    hb_font_t* shape = nullptr;
    float lineHeight = 0; // as a share of the size

    static constexpr int UnitsPerEm = 1 << 14; // in which HarfBuzz answers
};

// The fonts that the content compiler has gathered. None of them holds every script, so each character looks for the
// first that knows it; Chinese, Japanese and Korean draw the same characters differently, so the language has a say.
class Fonts
{
public:
    // By the language's name in the dictionaries.
    static void SetLanguage(std::string_view name);
    static const hb_language_impl_t* Language();
    static bool IsRightToLeft();

    // Grows whenever texts have to be set anew.
    static int Generation();

    // The font for a character that follows one in `previous` (or nothing). None when there are no fonts at all.
    static const Font* For(char32_t character, const Font* previous);

    // None when the file is damaged.
    static FT_FaceRec_* Drawn(const Font& font);
};

} // namespace engine
