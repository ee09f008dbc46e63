/*
 * Edits one line of text and shows it on a label. At most one field has the focus, held in
 * s_Focused, and the static keyboard methods act on that one. Typing and erasing end in
 * SetContent, which stores the text, redraws it through Show and then tells the listeners.
 */
#include "engine/ui/InputField.h"

#include "engine/base/Clock.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Text.h"

#include <SDL_clipboard.h>
#include <SDL_keyboard.h>
#include <SDL_stdinc.h>
#include <algorithm>
#include <cmath>

namespace engine
{
namespace
{

Ref<InputField> s_Focused;

// In UTF-8 the bytes after a character's first look like 10xxxxxx. An é is C3 A9 and counts once.
bool BeginsCharacter(char byte)
{
    return (byte & 0xC0) != 0x80;
}

} // namespace

REGISTER_COMPONENT(InputField);

void InputField::Describe(Fields& f)
{
    Control::Describe(f);
    f("content", m_Content);
    f("readOnly", m_ReadOnly);
    f("limit", m_Limit);
    f("hidden", m_Hidden);
    f("capitals", m_Capitals);
    f("Label", m_Label);
}

void InputField::OnCreated()
{
    Control::OnCreated();
    Show();
}

void InputField::OnDisabled()
{
    Control::OnDisabled();
    Unfocus();
}

void InputField::SetContent(std::string content)
{
    // The same text again calls nobody, so a listener may set the content it was told.
    if (content == m_Content)
        return;
    m_Content = std::move(content);
    Show();
    OnChanged.Call(m_Content);
}

void InputField::SetHidden(bool hidden)
{
    m_Hidden = hidden;
    Show();
}

InputField* InputField::Focused()
{
    return s_Focused.Get();
}

void InputField::Focus()
{
    if (m_ReadOnly || s_Focused == this)
        return;
    // The old field lets go first; its SDL_StopTextInput would otherwise end the new field's
    // input.
    if (s_Focused)
        s_Focused->Unfocus();
    s_Focused = this;
    SDL_StartTextInput();
}

void InputField::Unfocus()
{
    if (s_Focused != this)
        return;
    // Cleared before Show, which then leaves out the caret, and before the listeners, who find no
    // field focused.
    s_Focused = nullptr;
    SDL_StopTextInput();
    Show();
    OnEndEdit.Call();
}

void InputField::Submit()
{
    Unfocus();
    OnSubmit.Call();
}

void InputField::Type(std::string_view text)
{
    InputField* field = Focused();
    if (!field || !field->MayAct())
        return;
    std::string typed(text);
    if (field->m_Capitals)
        std::ranges::transform(typed, typed.begin(), [](char c) { return c >= 'a' && c <= 'z' ? c - 'a' + 'A' : c; });
    if (field->m_Limit > 0) { // its beginning counts, when it is too long
        // With a limit of 5 and "abcd" there is room for 1, so of "xyz" only x stays. Later bytes
        // of a character don't count, so none is cut in half.
        auto room = field->m_Limit - std::ranges::count_if(field->m_Content, BeginsCharacter);
        typed.erase(std::ranges::find_if(typed, [&](char c) { return BeginsCharacter(c) && room-- <= 0; }),
                    typed.end());
    }
    field->SetContent(field->m_Content + typed);
}

void InputField::Erase()
{
    InputField* field = Focused();
    if (!field || !field->MayAct() || field->m_Content.empty())
        return;
    std::string content = field->m_Content;
    // Takes the last character's later bytes, then its first one below.
    while (!BeginsCharacter(content.back()))
        content.pop_back();
    content.pop_back();
    field->SetContent(std::move(content));
}

void InputField::Paste()
{
    char* const copied = SDL_GetClipboardText();
    std::string text(copied);
    SDL_free(copied);
    // Unsigned, because where char is signed the bytes of characters beyond ASCII would be
    // negative and go too.
    std::erase_if(text, [](unsigned char c) { return c < ' '; }); // the end of a line easily comes along
    Type(text);
}

void InputField::GoOn()
{
    // A next field that is read-only refuses, and the focus stays here.
    if (const InputField* field = Focused(); field && field->m_Next)
        field->m_Next->Focus();
}

void InputField::OnPointerClick(const Pointer&)
{
    if (MayAct())
        Focus();
}

// The caret blinks.
void InputField::OnLateStep()
{
    const bool caret = s_Focused == this && std::fmod(Clock::UnscaledTime(), 1) < 0.5;
    if (caret == m_Caret)
        return;
    // Show runs only when the caret changes, twice a second.
    m_Caret = caret;
    Show();
}

void InputField::Show()
{
    if (!m_Label)
        return;
    std::string shown = m_Content;
    // One dot for each character, not for each byte.
    if (m_Hidden) {
        shown.clear();
        for (auto letters = std::ranges::count_if(m_Content, BeginsCharacter); letters > 0; --letters)
            shown += "•";
    }
    m_Label->SetContent(m_Caret && s_Focused == this ? shown + "|" : shown);
}

} // namespace engine
