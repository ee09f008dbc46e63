#pragma once

#include "engine/ui/Control.h"

#include <string>
#include <string_view>

namespace engine
{

class Text;

// A line that the player types, shown by the text `Label`: `InputField: { readOnly: true, limit: 12 }`. With `capitals`
// it writes a to z as A to Z.
class InputField : public Control
{
public:
    Listeners<const std::string&> OnChanged; // at every keystroke, and when code sets another text
    Listeners<> OnEndEdit;                   // the focus has gone elsewhere
    Listeners<> OnSubmit;                    // after that, when it went with the Return key

    const std::string& Content() const { return m_Content; }
    void SetContent(std::string content);

    void SetReadOnly(bool readOnly) { m_ReadOnly = readOnly; }

    bool IsHidden() const { return m_Hidden; } // a password, which shows as dots
    void SetHidden(bool hidden);

    // The field that gets what is typed, if any. A tap gives the focus, and a tap elsewhere takes it.
    static InputField* Focused();
    void Focus();
    void Unfocus();
    void Submit();
    void SetNext(InputField& next) { m_Next = &next; } // where the Tab key leads

    // What the window hears from the keyboard.
    static void Type(std::string_view text);
    static void Erase();
    static void Paste();
    static void GoOn(); // to the next field

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnDisabled() override;
    void OnPointerClick(const Pointer&) override;
    void OnLateStep() override;

private:
    void Show();

    Ref<Text> m_Label;
    Ref<InputField> m_Next;
    std::string m_Content;
    int m_Limit = 0; // in characters; 0 for none
    bool m_ReadOnly = false, m_Hidden = false, m_Capitals = false, m_Caret = false;
};

} // namespace engine
