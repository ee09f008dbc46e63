/*
 * Puts a message about a failed start on a canvas of its own, built from code under the world's
 * root. One message stands at a time.
 */
#include "core/start/StartTrouble.h"

#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// Made by hand: the content that would describe it may be what is missing.
void StartTrouble::Show(const std::string& asset, const std::string& reason)
{
    // Kept between calls: while the first message exists, later troubles return early and its text
    // stays.
    static engine::Ref<engine::SceneObject> message;
    if (message)
        return;
    engine::SceneObject& canvas = engine::SceneObject::Create("StartTrouble", &engine::World::Root());
    message = &canvas;
    canvas.AddRect();
    auto& surface = canvas.Add<engine::Canvas>();
    surface.SetScreen(true);
    surface.SetOrder(1'000'000);

    engine::SceneObject& label = engine::SceneObject::Create("Message", &canvas);
    label.AddRect().SetSize({920, 1200});
    auto& text = label.Add<engine::Text>();
    // This is a copy, so the changes take effect only through SetStyle.
    engine::TextStyle style = text.Style();
    style.size = 44;
    style.wrap = true;
    text.SetStyle(style);
    text.SetContent("The game can not start.\n\n" + asset + "\n" + reason +
                    "\n\nStart it again with ./run; it makes its content anew.");
}

} // namespace Corvane
