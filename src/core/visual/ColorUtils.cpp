/*
 * Gives buttons, images and texts an enabled or a disabled look. A button's state changes its tint
 * and the sprite of its face, while the colour methods go through Choose. None of them calls
 * SetInteractable, so whether a button can be clicked is left to the caller.
 */
#include "core/visual/ColorUtils.h"

#include "engine/base/Log.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Corvane
{
namespace
{

// The caller's colour comes first, then that of the source button, then the default: a disabled
// text with neither becomes {0.6, 0.2, 0.2, 1}.
engine::Color Choose(bool enabled, ColorUtils::Given enabledColor, ColorUtils::Given disabledColor,
                     const engine::Button* source)
{
    if (enabled)
        return enabledColor.value_or(source ? source->NormalColor() : ColorUtils::DefaultEnabledColor);
    return disabledColor.value_or(source ? source->DisabledColor() : ColorUtils::DefaultDisabledColor);
}

} // namespace

void ColorUtils::SetButtonColorState(engine::Button& button, bool enabled)
{
    button.SetHasTint(enabled);
    engine::Image* face = button.Face();
    if (!face)
        return;
    if (!enabled)
        face->SetSprite(button.DisabledSprite());
    else if (button.HighlightedSprite())
        face->SetSprite(button.HighlightedSprite());
}

void ColorUtils::SetButtonColorState(engine::Button& button, bool isFree, bool hasFilm)
{
    // Has to run first, as it sets the sprite that purple then replaces. Free gives the enabled
    // face, a film alone the purple one, and neither the disabled one.
    SetButtonColorState(button, isFree || hasFilm);
    if (engine::Image* face = button.Face(); face && !isFree && hasFilm)
        face->SetSprite(engine::Sprites::Find("ui/button-purple"));
}

void ColorUtils::SetButtonJustColorState(engine::Button& button, bool enabled, Given enabledColor, Given disabledColor)
{
    if (engine::Image* face = button.Face())
        face->SetColor(Choose(enabled, enabledColor, disabledColor, &button));
}

void ColorUtils::SetTextColorState(engine::Text& text, bool enabled, Given enabledColor, Given disabledColor)
{
    text.SetColor(Choose(enabled, enabledColor, disabledColor, nullptr));
}

void ColorUtils::SetImageColorState(engine::Image& image, bool enabled, Given enabledColor, Given disabledColor,
                                    const engine::Button* source)
{
    image.SetColor(Choose(enabled, enabledColor, disabledColor, source));
}

void ColorUtils::ShowPrice(engine::Button& button, engine::Text& text, const std::string& price, bool canPay)
{
    constexpr Color tooExpensive{1, 0.82f, 0.77f, 1};
    text.SetContent(price);
    // The empty braces leave the enabled colour to Choose, which ends at white because a text has
    // no source button.
    SetTextColorState(text, canPay, {}, tooExpensive);
    SetButtonColorState(button, canPay);
}

void ColorUtils::SetImageColor255(engine::Image& image, int r, int g, int b, int a)
{
    // The cast keeps this from being an integer division: 51 becomes 0.2 and not 0.
    const auto share = [](int value) { return static_cast<float>(value) / 255; };
    image.SetColor({share(r), share(g), share(b), share(a)});
}

void ColorUtils::SetImageColorHex(engine::Image& image, std::string_view hex)
{
    engine::Color color;
    // A string that can't be parsed is logged, and the image keeps its colour.
    if (engine::ParseColor(hex, color))
        image.SetColor(color);
    else
        engine::Log::Error("Invalid hex color: {0}", hex);
}

} // namespace Corvane
