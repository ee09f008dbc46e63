#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// Gives the king another name, once a week.
class NameForm : public UGuiForm
{
public:
    void Describe(engine::Fields& f) override;
    void OnInit(const framework::UserData& userData) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    void CheckName(); // what stands in the field, as soon as it is no longer being typed
    void Confirm();

    engine::Ref<engine::InputField> m_KingNameInput;
    engine::Ref<engine::Button> m_ConfirmBtn;
    engine::Ref<engine::Text> m_NameLengthHintText, m_NameAdvice, lastModifiedText;
    std::string m_OriginalKingName; // the last one that was good; he is not called so before it is confirmed
};

} // namespace Corvane
