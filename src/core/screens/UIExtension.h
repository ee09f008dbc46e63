#pragma once

#include <string>

#include "core/screens/DialogParams.h"
#include "core/screens/UIFormId.h"
#include "engine/scene/Routine.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Slider.h"

namespace Corvane
{

class UGuiForm;

// Opens, finds and closes screens by their ids.
class UIExtension
{
public:
    // Answers with the serial id, or 0 when nothing opens: a screen that may be open only once is asked for again.
    static int OpenUIForm(UIFormId id, framework::UserData userData = {});
    static UGuiForm* GetUIForm(UIFormId id, const std::string& uiGroupName = {});
    static bool HasUIForm(UIFormId id, const std::string& uiGroupName = {});
    static void CloseUIForm(UGuiForm& form); // at once; fading is the screen's own business

    static void OpenDialog(DialogParams params);
    static void AskQuitGame(); // a dialog whose confirm button ends the program

    // Routines for the caller to run. They move while the game is paused.
    static engine::Routine FadeToAlpha(engine::Ref<engine::CanvasGroup> group, float alpha, float duration);
    static engine::Routine SmoothValue(engine::Ref<engine::Slider> slider, float value, float duration);
};

} // namespace Corvane
