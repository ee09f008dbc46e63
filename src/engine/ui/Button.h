#pragma once

#include "engine/ui/Control.h"

#include <functional>
#include <string>
#include <vector>

namespace engine
{

// Does something when it is tapped: what its template says, then what code has added.
//
//   Button: { tap: [LevelExitForm.LevelExitBtn, UpgradePanel.Choose(2), Close, Sound(10001)] }
//
// `Component.Operation` looks for the component on the button and above it, nearest first, and then on anything else
// that is open. The other actions are common ones: `Show(Page)` and `Hide(Page)` for an object near the button, and
// those that the framework adds, such as `Close` and `Sound`.
class Button : public Control
{
public:
    Listeners<> OnClick;
    Listeners<> OnPress, OnRelease; // for what goes on while a finger rests on it

    // The same as a tap; nothing while it is locked.
    void Click();

    using CommonAction = std::function<void(Button& button, int argument)>;
    static void SetCommonAction(const std::string& name, CommonAction action);

    void Describe(Fields& f) override;
    void OnStarted() override;
    void OnDisabled() override;
    void OnPointerDown(const Pointer& pointer) override;
    void OnPointerUp(const Pointer& pointer) override;
    void OnPointerClick(const Pointer&) override { Click(); }

private:
    struct Action
    {
        std::string text;
        std::string component; // none for a common one
        std::string operation;
        std::string argument;
    };
    static Action Read(const std::string& text);
    Component* FindAbove(const std::string& type) const;
    void Run(const Action& action);

    std::vector<Action> m_Actions;
    bool m_IsDown = false; // and OnPress has been called
};

} // namespace engine
