#pragma once

#include "engine/draw/Drawable.h"
#include "engine/text/TextBlock.h"

#include <functional>
#include <string>
#include <string_view>

namespace engine
{

// A text over its object's rectangle.
//
//   Text: { key: Exit.Title, size: 50, color: "#ffffff", outline: "#3b2417", width: 9, align: right, wrap: true, fit:
//   true } Text: { content: x1, localize: false }    shown as written
//
// `align` is one or two of left, center, right, top, middle, bottom; in a language that reads from right to left, texts
// that do so too are mirrored.
// `width` is that of the pen which draws the outline. A text that fits grows smaller, to half its size, until its
// rectangle holds it.
//
// It knows three texts: the key that its template gives, the translated pattern, and the content that it shows. What
// code writes as content is never taken for a key, so translating twice is harmless.
class Text : public Drawable
{
public:
    // Gives the translation of a key.
    static void SetTranslator(std::function<std::string(const std::string& key)> translator);

    const std::string& Key() const { return m_Key; }
    void SetKey(std::string key); // and shows its translation

    // Looks up the translation of the key, if it has one that wants translating.
    void Localize();
    bool IsLocalized() const { return m_Localize && !m_Key.empty(); }

    // The translation. It shows unless code has written a content.
    const std::string& Pattern() const { return m_Pattern; }
    void SetPattern(std::string pattern);

    // Shows the pattern with a value in place of its placeholders, or of its numbers when it has none.
    void Fill(std::string_view value);

    const std::string& Content() const { return m_Block.Content(); }
    void SetContent(std::string_view content);

    Color GetColor() const { return m_Color; }
    void SetColor(Color color) { m_Color = color; }
    void SetOutline(Color color) { m_Outline = color; }

    const TextStyle& Style() const { return m_Block.Style(); }
    void SetStyle(const TextStyle& style) { m_Block.SetStyle(style); }

    // What the lines take up in the present rectangle: for bubbles and lists that grow with their texts.
    Vec2 TextSize();

    // Stories appear letter by letter, each with the marks that belong to it.
    int LetterCount();
    void ShowLetters(int count) { m_Shown = count; }

    void Draw(DrawList& list) override;
    void Describe(Fields& f) override;

private:
    void FitBox();

    TextBlock m_Block;
    std::string m_Key, m_Pattern;
    Color m_Color, m_Outline{0, 0, 0, 0};
    int m_Shown = INT32_MAX;
    bool m_Localize = true;
    bool m_Written = false; // by code
};

} // namespace engine
