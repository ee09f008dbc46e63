#pragma once

#include <functional>
#include <string>

#include "framework/run/UserData.h"

namespace Corvane
{

// What a dialog shows and does. Texts are translated by the caller; an empty button text means the usual one.
struct DialogParams
{
    using Click = std::function<void(const framework::UserData&)>;

    int Mode = 0; // 1: confirm; 2: confirm and cancel; 3: and a third button; 4: as 2, for what destroys something
    std::string Title, Message;
    bool PauseGame = false;
    std::string ConfirmText;
    Click OnClickConfirm;
    std::string CancelText;
    Click OnClickCancel;
    std::string OtherText;
    Click OnClickOther;
    bool HasCross = false; // which closes it without an answer
    framework::UserData UserData;
};

} // namespace Corvane
