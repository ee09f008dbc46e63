/*
 * Prepares language, asset variant, sound and player state in one go on entering, then hands over
 * to ProcedureSplash at the first update. Most steps read GameEntry::Setting or what an earlier
 * step has set, so their order in OnEnter matters. Nothing here waits for a callback, hence no
 * flag as in the other procedures.
 */
#include "start/ProcedureLaunch.h"

#include "core/GameEntry.h"
#include "core/SoundExtension.h"
#include "core/start/BuiltinDataComponent.h"
#include "core/start/GameExtension.h"
#include "engine/base/Log.h"
#include "engine/platform/Store.h"
#include "start/ProcedureSplash.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_PROCEDURE(ProcedureLaunch);

using engine::Log;
using framework::Language;
using framework::LocalizationComponent;

namespace
{

// The edition of pictures and sounds that belongs to a language.
std::string_view VariantOf(Language language)
{
    // The result goes to the resource component as the name of the variant, letter for letter.
    // English and every language without a case of its own share en-us.
    switch (language) {
    case Language::Arabic:
        return "ar-sa";
    case Language::ChineseSimplified:
        return "zh-cn";
    case Language::ChineseTraditional:
        return "zh-tw";
    case Language::French:
        return "fr-fr";
    case Language::German:
        return "de-de";
    case Language::Hebrew:
        return "he-he";
    case Language::Indonesian:
        return "id-id";
    case Language::Italian:
        return "it-it";
    case Language::Japanese:
        return "ja-jp";
    case Language::Korean:
        return "ko-kr";
    case Language::Polish:
        return "pl-pl";
    case Language::PortuguesePortugal:
        return "pt-pt";
    case Language::Russian:
        return "ru-ru";
    case Language::Spanish:
        return "sp-sp";
    case Language::Thai:
        return "th-th";
    case Language::Turkish:
        return "tr-tr";
    case Language::Vietnamese:
        return "vi-vi";
    default:
        return "en-us";
    }
}

} // namespace

void ProcedureLaunch::OnEnter()
{
    // Comes first, so that a frozen store is thawed and the old player forgotten before any
    // setting is read or CurrencyManager is initialised.
    TakeOverSaves();
    GameEntry::BuiltinData->InitBuildInfo();
    InitLanguageSettings();
    // Needs the language that the step before has set, since the variant is derived from it.
    InitCurrentVariant();
    InitSoundSettings();
    InitGameSettings();
    GameEntry::BuiltinData->InitDefaultDictionary();
}

void ProcedureLaunch::OnUpdate(float, float)
{
    ChangeState<ProcedureSplash>();
}

// The last run has ended because its player's newer copy had come.
void ProcedureLaunch::TakeOverSaves()
{
    engine::Store& settings = engine::Store::Settings();
    if (!settings.IsFrozen())
        return;
    settings.Thaw();
    CurrencyManager::Instance().ForgetPlayer();
}

void ProcedureLaunch::InitLanguageSettings()
{
    Language language = GameEntry::Localization->GetLanguage();
    const std::string stored = GameEntry::Setting->GetString("Setting.Language");
    // A stored choice wins over the language that the localization component reports. A text that
    // names no language leaves that one in place.
    if (const Language chosen = LocalizationComponent::LanguageOf(stored); chosen != Language::Unspecified)
        language = chosen;
    // Neither source knew a language. Only this fallback is saved; a language taken from the
    // component is not written, so it is asked for again at the next launch.
    if (language == Language::Unspecified) {
        language = Language::English;
        GameEntry::Setting->SetString("Setting.Language", LocalizationComponent::NameOf(language));
        GameEntry::Setting->Save();
    }
    GameEntry::Localization->SetLanguage(language);
    Log::Info("Init language settings complete, current language is '{0}'.", LocalizationComponent::NameOf(language));
}

void ProcedureLaunch::InitCurrentVariant()
{
    GameEntry::Resource->SetCurrentVariant(std::string(VariantOf(GameEntry::Localization->GetLanguage())));
    Log::Info("Init current variant complete.");
}

void ProcedureLaunch::InitSoundSettings()
{
    // The loop variable is a std::string so that the keys can be put together with +, such as
    // "Setting.UISoundVolume". Without a stored value a group is audible at volume 0.75.
    for (const std::string group : {"Music", "Sound", "UISound"}) {
        SoundExtension::Mute(group, GameEntry::Setting->GetBool("Setting." + group + "Muted", false));
        SoundExtension::SetVolume(group, GameEntry::Setting->GetFloat("Setting." + group + "Volume", 0.75f));
    }
    Log::Info("Init sound settings complete.");
}

void ProcedureLaunch::InitGameSettings()
{
    // The settings get their defaults before the player's state is initialised.
    GameExtension::GameSettingInit(*GameEntry::Setting);
    CurrencyManager::Instance().Init(false);
}

} // namespace Corvane
