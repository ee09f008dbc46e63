#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/Toggle.h"
#include "framework/texts/LocalizationComponent.h"

#include <vector>

namespace Corvane
{

// A screen on which the player can choose another language. It takes effect with the apply button, which starts the
// game anew in it; without a choice that button only closes the screen.
class LanguageChoiceForm : public UGuiForm
{
public:
    void OnSubmitButtonClick();

    void Describe(engine::Fields& f) override;
    void OnInit(const framework::UserData& userData) override;
    void OnOpen(const framework::UserData& userData) override;
    void OnUpdate(float elapsed, float realElapsed) override;

protected:
    framework::Language m_SelectedLanguage = framework::Language::Unspecified;

private:
    void Select(framework::Language language);

    struct Choice
    {
        framework::Language language;
        engine::Ref<engine::Toggle> toggle;
    };
    std::vector<Choice> m_Choices; // those that this screen offers
    engine::Ref<engine::CanvasGroup> m_LanguageTipsCanvasGroup;
};

} // namespace Corvane
