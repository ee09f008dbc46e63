#pragma once

#include "engine/base/Math.h"

#include <optional>
#include <string>
#include <string_view>

namespace engine
{
class Button;
class Image;
class Text;
} // namespace engine

namespace Corvane
{

// How things look when they can be used, and when they can not.
class ColorUtils
{
public:
    using Color = engine::Color;
    using Given = const std::optional<Color>&;

    static constexpr Color DefaultEnabledColor{1, 1, 1, 1};
    static constexpr Color DefaultDisabledColor{0.6f, 0.2f, 0.2f, 1};
    static constexpr Color PlayerDisabledColor{1, 1, 1, 0.4f};
    static constexpr Color BgDisabledColor{1, 1, 1, 0};
    static constexpr Color NameBgDisabledColor{1, 1, 1, 0.5f};
    static constexpr Color BattleDisabledColor{175 / 255.0f, 175 / 255.0f, 175 / 255.0f, 1};

    // The button stays clickable in both looks.
    static void SetButtonColorState(engine::Button& button, bool enabled);
    // What is free for some times and then costs a film wears the colour of films from then on.
    static void SetButtonColorState(engine::Button& button, bool isFree, bool hasFilm);
    static void SetButtonJustColorState(engine::Button& button, bool enabled, Given enabledColor = {},
                                        Given disabledColor = {});
    static void SetTextColorState(engine::Text& text, bool enabled, Given enabledColor = {}, Given disabledColor = {});
    static void SetImageColorState(engine::Image& image, bool enabled, Given enabledColor = {},
                                   Given disabledColor = {}, const engine::Button* source = nullptr);

    // A price on its button, in the look of what can be paid for or not. Both can be tapped all the same.
    static void ShowPrice(engine::Button& button, engine::Text& text, const std::string& price, bool canPay);

    static void SetImageColor255(engine::Image& image, int r, int g, int b, int a);
    static void SetImageColorRGBA255(engine::Image& image, int r, int g, int b, int a)
    {
        SetImageColor255(image, r, g, b, a);
    }
    static void SetImageColorHex(engine::Image& image, std::string_view hex);
};

} // namespace Corvane
