#pragma once

#include <string_view>

namespace engine
{

// Whether a line may end between two characters: after spaces and hyphens, and between Chinese and Japanese characters
// unless a sign or a number there belongs to its neighbour. Thai and Chinese carry invisible spaces between their
// words. Korean breaks at spaces only, as its readers are used to from screens.
bool MayBreak(char32_t before, char32_t after);

// Whether what stands beside a space belongs to the word on its other side: a short number, as in "7 days" and "at
// level 1.", or a word of a single letter before it, in Russian also one of two: "за тебя". Behind a hyphen short
// endings do: "vence-se".
bool HoldsTogether(std::u32string_view text, size_t space);

// In Japanese a line ends between words: a word is some kanji, katakana or figures with its endings in hiragana.
bool MayBreakJapanese(char32_t before, char32_t after);
bool MayBreakHiragana(char32_t before, char32_t after); // where a word is longer than a line

// In Chinese, too, as long as words fit; a line may end within one.
bool MayBreakChinese(char32_t before, char32_t after);

} // namespace engine
