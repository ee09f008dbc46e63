#pragma once

namespace engine
{

// Whether a line may end between two characters: after spaces and hyphens, and between Chinese and Japanese characters
// unless a sign there belongs to its neighbour. Thai carries invisible spaces between its words. Korean breaks at
// spaces only, as its readers are used to from screens.
bool MayBreak(char32_t before, char32_t after);

// In Japanese a line ends between words: a word is some kanji, katakana or figures with its endings in hiragana.
bool MayBreakJapanese(char32_t before, char32_t after);

} // namespace engine
