// What any button may do by name, whatever screen it stands on: `tap: [Sound(10001), Open(109), Close]`.

#include "core/SoundExtension.h"
#include "core/screens/UGuiForm.h"
#include "core/screens/UIExtension.h"
#include "engine/ui/Button.h"

namespace Corvane
{
namespace
{

const bool s_Registered = [] {
    engine::Button::SetCommonAction("Close", [](engine::Button& button, int) {
        if (auto* form = button.Object().GetAbove<UGuiForm>())
            form->Close();
    });
    engine::Button::SetCommonAction(
        "Open", [](engine::Button&, int id) { UIExtension::OpenUIForm(static_cast<UIFormId>(id)); });
    engine::Button::SetCommonAction("Sound", [](engine::Button&, int id) { SoundExtension::PlayUISound(id); });
    return true;
}();

} // namespace
} // namespace Corvane
