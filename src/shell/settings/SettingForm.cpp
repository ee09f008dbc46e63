/*
 * Runs the settings screen on top of the language choice that it inherits. OnInit connects the
 * sound controls and the events, and OnOpen fills the controls from the current values and lets
 * ShowEntries decide which entries are offered. The entries lead to other forms, to web pages or
 * to a mail. The account entry can first sync with the cloud behind a waiting screen, and the
 * reset wipes the state only after the player has confirmed it.
 */
#include "shell/settings/SettingForm.h"

#include "core/GameEntry.h"
#include "core/SoundExtension.h"
#include "core/reports/SysEventLogger.h"
#include "core/screens/PayLoadForm.h"
#include "core/screens/UIExtension.h"
#include "core/start/BuiltinDataComponent.h"
#include "engine/base/Log.h"
#include "engine/platform/Reachability.h"
#include "engine/platform/Window.h"
#include "engine/scene/Fields.h"
#include "online/cloud/FirebaseDatabaseManager.h"
#include "services/AccountService.h"
#include "services/GameServer.h"
#include "shell/account/AccountLoginForm.h"
#include "shell/account/AccountWait.h"
#include "shell/account/CopyChoice.h"
#include "shell/settings/SupportMail.h"
#include "state/CurrencyManager.h"
#include "state/ValidateManager.h"

namespace Corvane
{

REGISTER_COMPONENT(SettingForm);

using engine::Window;
using framework::LocalizationComponent;

namespace
{

void LogEntry(SysLogEnum::FunctionNameSecond entry)
{
    SysEventLogger::LogEvent({.Function = SysLogEnum::FunctionNameFirst::Setting,
                              .Action = SysLogEnum::ActionType::Enter,
                              .FunctionSecond = entry});
}

void StartOver(framework::Language language)
{
    {
        const framework::HoldSaves together; // nobody is left with an empty state in a foreign language
        CurrencyManager::Instance().CleanData();
        GameEntry::Setting->SetString("Setting.Language", LocalizationComponent::NameOf(language));
        GameEntry::Setting->Save();
    }
    // Outside the block above, so that the saves held there are released before the game restarts.
    CurrencyManager::Instance().ReStart();
}

} // namespace

void SettingForm::Describe(engine::Fields& f)
{
    // The base class names its own fields and the submit handler; without this call they would be
    // left out.
    LanguageChoiceForm::Describe(f);
    // The index ties a toggle and a slider to the sound group of the same place: 0 is music, 1
    // sound and 2 UI sound. Both have to use the same index, since the handlers take the name from
    // there.
    f("m_MusicMuteToggle", m_SoundGroups[0].muteToggle);
    f("m_MusicVolumeSlider", m_SoundGroups[0].volumeSlider);
    f("m_SoundMuteToggle", m_SoundGroups[1].muteToggle);
    f("m_SoundVolumeSlider", m_SoundGroups[1].volumeSlider);
    f("m_UISoundMuteToggle", m_SoundGroups[2].muteToggle);
    f("m_UISoundVolumeSlider", m_SoundGroups[2].volumeSlider);
    f("RateUs", RateUs);
    f("WriteUs", WriteUs);
    f("Privacy", Privacy);
    f("Terms", Terms);
    f("ConnectAccount", ConnectAccount);
    f("Redeem", Redeem);
    f("reward", reward);
    f("m_VersionText", m_VersionText);
    f("OpenLanguage", &SettingForm::OpenLanguage);
    f("OpenRate", &SettingForm::OpenRate);
    f("OpenPrivacy", &SettingForm::OpenPrivacy);
    f("OpenTermsOfService", &SettingForm::OpenTermsOfService);
    f("OpenWriteUs", &SettingForm::OpenWriteUs);
    f("OpenAbout", &SettingForm::OpenAbout);
    f("OpenLogin", &SettingForm::OpenLogin);
    f("OpenRedeem", &SettingForm::OpenRedeem);
    f("CleanData", &SettingForm::CleanData);
    f("OpenGm", &SettingForm::OpenGm);
}

void SettingForm::OnInit(const framework::UserData& userData)
{
    LanguageChoiceForm::OnInit(userData);
    // The handlers keep references to the groups, which are part of the form and stay where they
    // are. An entry that is on means sound, so the toggle's value is turned round for Mute, and
    // the slider hides while the group is muted.
    for (const SoundGroup& group : m_SoundGroups) {
        group.muteToggle->OnChanged.Add(this, [&group](bool isOn) {
            SoundExtension::Mute(group.name, !isOn);
            group.volumeSlider->Object().SetActive(isOn);
        });
        group.volumeSlider->OnChanged.Add(this,
                                          [&group](float volume) { SoundExtension::SetVolume(group.name, volume); });
    }
    // Both events are static and don't belong to this form, so the subscriptions are kept in
    // m_Events.
    m_Events += CurrencyManager::OnLoginRewardClaimed.Subscribe([this] { reward->SetActive(false); });
    // The time may be validated while the screen is open; the entries are then worked out again,
    // and Redeem can appear.
    m_Events += ValidateManager::OnTimeTold.Subscribe(this, &SettingForm::ShowEntries);
}

void SettingForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    LanguageChoiceForm::OnClose(isShutdown, userData);
    PayLoadForm::OnPayLoadClose.Raise();
}

void SettingForm::OnOpen(const framework::UserData& userData)
{
    LanguageChoiceForm::OnOpen(userData);
    for (const SoundGroup& group : m_SoundGroups) {
        // Turned round as in OnInit: a group that is not muted shows as on.
        group.muteToggle->SetOn(!SoundExtension::IsMuted(group.name));
        group.volumeSlider->SetValue(SoundExtension::GetVolume(group.name));
    }
    ShowEntries();
}

// What leads nowhere in this build is not offered.
void SettingForm::ShowEntries()
{
    const BuildInfo& build = GameEntry::BuiltinData->Build();
    // Needs both, the player's progress in the store and an address in the build.
    RateUs->SetActive(CurrencyManager::Instance().IsScoreFormOpen() && !build.RateUrl.empty());
    WriteUs->SetActive(!build.SupportEmail.empty());
    Privacy->SetActive(!build.PrivacyUrl.empty());
    Terms->SetActive(!build.TermsOfServiceUrl.empty());
    const CurrencyManager& store = CurrencyManager::Instance();
    ConnectAccount->SetActive(!services::GameServer::Address().empty());
    // The reward is announced only while no account id is saved and the reward has not been used
    // up.
    reward->SetActive(store.GetFirebaseLoginUserId().empty() && AccountLoginForm::IsRewardLeft());
    // Redeeming takes a server as well as a validated time; either one missing hides it.
    Redeem->SetActive(!services::GameServer::Address().empty() && ValidateManager::IsTimeValidated());
    m_VersionText->SetContent("v" + build.GameVersion);
}

void SettingForm::OpenLanguage()
{
    UIExtension::OpenUIForm(UIFormId::LanguageForm);
}

void SettingForm::OpenRate()
{
    Close();
    UIExtension::OpenUIForm(UIFormId::ScoreForm, 1);
}

void SettingForm::OpenPrivacy()
{
    Window::OpenAddress(GameEntry::BuiltinData->Build().PrivacyUrl);
}

void SettingForm::OpenTermsOfService()
{
    Window::OpenAddress(GameEntry::BuiltinData->Build().TermsOfServiceUrl);
}

void SettingForm::OpenWriteUs()
{
    const BuildInfo& build = GameEntry::BuiltinData->Build();
    const CurrencyManager& store = CurrencyManager::Instance();
    // Null when no id has been saved yet; the mail then names the player as "Guest".
    const std::string* player = engine::Store::Preferences().Get<std::string>("player_id");
    const std::string link = SupportMail{.address = build.SupportEmail,
                                         .playerId = player ? *player : "Guest",
                                         .chapter = store.GetPlayerChapter(),
                                         .building = store.GetPlayerBuild(),
                                         .version = build.GameVersion}
                                 .Link();
    engine::Log::Info("{0}", link);
    Window::OpenAddress(link);
    LogEntry(SysLogEnum::FunctionNameSecond::SettingWriteUs);
}

void SettingForm::OpenAbout()
{
    UIExtension::OpenUIForm(UIFormId::AboutForm);
}

void SettingForm::OpenRedeem()
{
    UIExtension::OpenUIForm(UIFormId::GiftRedemptionForm);
    LogEntry(SysLogEnum::FunctionNameSecond::Redeem);
}

void SettingForm::OpenLogin()
{
    // Without a network neither way below could work, so the notice comes instead of both.
    if (!engine::Reachability::IsReachable()) {
        UIExtension::OpenUIForm(UIFormId::NetworkNoticeForm);
        return;
    }
    const CurrencyManager& store = CurrencyManager::Instance();
    // Both are needed, a signed-in user and a saved id. With only one of them the player is sent
    // to the login form.
    if (services::AccountService::Current->CurrentUser() && !store.GetFirebaseLoginUserId().empty()) {
        OpenAccount();
        return;
    }
    SysEventLogger::LogEvent(
        {SysLogEnum::FunctionNameFirst::Account, SysLogEnum::ActionType::AccountLoginSettingBefore});
    UIExtension::OpenUIForm(UIFormId::AccountLoginForm);
}

engine::Task<> SettingForm::OpenAccount()
{
    // Covers the screen during both waits below and is taken away at the end, whatever the
    // outcome.
    UIExtension::OpenUIForm(UIFormId::PayLoadForm);
    // What only this device has yet is no reason to ask; what another one has sent is.
    if (!CopyChoice::IsDue() && !CurrencyManager::Instance().IsCopyComplete())
        co_await FirebaseDatabaseManager::SyncFromLocalToFirebase();
    const CopyChoice::Outcome outcome = co_await CopyChoice::Settle();
    // When the player has been asked, that question is already on the screen, so the account form
    // is not opened as well.
    if (outcome != CopyChoice::Outcome::Asked)
        UIExtension::OpenUIForm(UIFormId::AccountLoginoutForm);
    ClosePayLoad();
}

void SettingForm::CleanData()
{
    const auto text = [](const char* key) { return GameEntry::Localization->GetString(key); };
    DialogParams question;
    question.Mode = 4;
    question.Title = text("Reset.Title");
    question.Message = text("Reset.Message");
    question.ConfirmText = text("Reset.Confirm");
    question.CancelText = text("Reset.Cancel");
    // Takes the language that is selected when the dialog opens, even if it has not been
    // submitted, and keeps it for the moment of confirming.
    question.OnClickConfirm = [language = m_SelectedLanguage](const framework::UserData&) { StartOver(language); };
    UIExtension::OpenDialog(std::move(question));
}

void SettingForm::OpenGm()
{
    const int pressCount = GameEntry::BuiltinData->Build().GmPressCount;
    // With a count of 0 or less the form never opens and presses are not even counted. With 5,
    // four presses only count and the fifth opens it, after which counting starts again.
    if (pressCount <= 0 || ++GmOpen < pressCount)
        return;
    GmOpen = 0;
    UIExtension::OpenUIForm(UIFormId::GmForm);
}

} // namespace Corvane
