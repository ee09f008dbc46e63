/*
 * Builds a message over the whole screen from scene objects made in code: a dark image, and on it
 * a text with the asset and the reason.
 */
#include "start/StartTrouble.h"

#include "core/GameEntry.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// Made by hand: the content that would describe it may be what is missing.
void StartTrouble::Show(const std::string& asset, const std::string& reason)
{
    // Kept from call to call: while it refers to a screen, later calls return at once, so of
    // several failed assets the first one stays to be read.
    static engine::Ref<engine::SceneObject> message;
    if (message)
        return;
    engine::SceneObject& screen = engine::SceneObject::Create("StartTrouble", &GameEntry::UI->Root());
    message = &screen;
    screen.AddRect().Stretch();
    auto& canvas = screen.Add<engine::Canvas>();
    // With its own sorting and so high an order, the message lies above canvases of a lower order.
    canvas.SetOverridesSorting(true);
    canvas.SetOrder(1'000'000);

    engine::SceneObject& dark = engine::SceneObject::Create("Dark", &screen);
    dark.AddRect().Stretch();
    auto& surface = dark.Add<engine::Image>();
    surface.SetSprite(engine::Sprites::Find("ui/white"));
    surface.SetColor({0.11f, 0.06f, 0.03f, 0.94f});

    engine::SceneObject& label = engine::SceneObject::Create("Message", &screen);
    label.AddRect().SetSize({920, 1200});
    auto& text = label.Add<engine::Text>();
    engine::TextStyle style = text.Style();
    style.size = 44;
    style.wrap = style.fit = true;
    text.SetStyle(style);
    text.SetContent("The game can not start.\n\n" + asset + "\n" + reason +
                    "\n\nStart it again with ./run; it makes its content anew.");
}

} // namespace Corvane
