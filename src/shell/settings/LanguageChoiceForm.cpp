/*
 * Offers the languages as toggles and keeps the chosen one apart from the one in use until it is
 * submitted. OnInit pairs each language with its toggle, OnOpen marks the current one, and Select
 * notes each later choice. Submitting saves the name of the language and restarts the game.
 */
#include "shell/settings/LanguageChoiceForm.h"

#include "core/GameEntry.h"
#include "core/UISoundManager.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Text.h"
#include "state/CurrencyManager.h"

#include <cmath>
#include <numbers>

namespace Corvane
{

using framework::Language;
using framework::LocalizationComponent;

void LanguageChoiceForm::Describe(engine::Fields& f)
{
    f("m_LanguageTipsCanvasGroup", m_LanguageTipsCanvasGroup);
    f("OnSubmitButtonClick", &LanguageChoiceForm::OnSubmitButtonClick);
}

void LanguageChoiceForm::OnInit(const framework::UserData& userData)
{
    UGuiForm::OnInit(userData);
    for (const LocalizationComponent::Spoken& spoken : LocalizationComponent::Languages()) {
        // The toggle for Hebrew goes by the name m_HindiToggle in the scene.
        const std::string_view name = spoken.language == Language::Hebrew ? "Hindi" : spoken.name;
        engine::SceneObject* object = Object().FindDeep("m_" + std::string(name) + "Toggle");
        // A screen may offer fewer languages; one without a toggle is left out of m_Choices.
        if (!object)
            continue;
        auto* toggle = object->Get<engine::Toggle>();
        object->GetBelow<engine::Text>()->SetContent(spoken.ownName);
        toggle->OnChanged.Add(this, [this, language = spoken.language](bool isOn) {
            if (isOn)
                Select(language);
        });
        m_Choices.push_back({spoken.language, toggle});
    }
}

void LanguageChoiceForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    const Language current = GameEntry::Localization->GetLanguage();
    for (const Choice& choice : m_Choices)
        choice.toggle->SetOn(choice.language == current);
    Select(current); // also when it has no toggle here
    UISoundManager::PlayButtonClickSound();
}

void LanguageChoiceForm::Select(Language language)
{
    m_SelectedLanguage = language;
    // The hint shows only while the choice differs from the language in use.
    m_LanguageTipsCanvasGroup->Object().SetActive(language != GameEntry::Localization->GetLanguage());
}

void LanguageChoiceForm::OnUpdate(float elapsed, float realElapsed)
{
    UGuiForm::OnUpdate(elapsed, realElapsed);
    // The sine swings between -1 and 1, so the alpha runs between 0 and 1: it is 1 at time 0.5 and
    // 0 at time 1.5.
    if (m_LanguageTipsCanvasGroup->Object().IsActive())
        m_LanguageTipsCanvasGroup->SetAlpha(
            static_cast<float>(0.5 + 0.5 * std::sin(std::numbers::pi * engine::Clock::GameTime())));
}

void LanguageChoiceForm::OnSubmitButtonClick()
{
    if (m_SelectedLanguage == GameEntry::Localization->GetLanguage())
        return Close();
    // Saved before the restart, as the choice is otherwise held only by this form.
    GameEntry::Setting->SetString("Setting.Language", LocalizationComponent::NameOf(m_SelectedLanguage));
    GameEntry::Setting->Save();
    CurrencyManager::Instance().ReStart();
}

} // namespace Corvane
