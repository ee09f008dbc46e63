#include "shell/MainMenu.h"

#include "badges/RedPointManager.h"
#include "battle/GameManager.h"
#include "core/GameEntry.h"
#include "core/LocalStringUtils.h"
#include "core/SoundExtension.h"
#include "core/screens/UIExtension.h"
#include "core/visual/AnimationUtils.h"
#include "daily/idle/IdleManager.h"
#include "daily/mail/MailManager.h"
#include "daily/mail/MailTriggerHelper.h"
#include "daily/quests/QuestDaily.h"
#include "daily/quests/QuestManager.h"
#include "engine/platform/Reachability.h"
#include "engine/scene/Fields.h"
#include "guides/IntroComicComponent.h"
#include "rewards/Counters.h"
#include "state/CurrencyManager.h"
#include "state/Deeds.h"
#include "state/NetworkManager.h"
#include "state/ValidateManager.h"

namespace Corvane
{

REGISTER_COMPONENT(MainMenu);

namespace
{

constexpr float PulseScale = 1.06f, PulseSeconds = 0.8f;

} // namespace

void MainMenu::Describe(engine::Fields& f)
{
    for (const auto& [name, entry] : {std::pair("sigin", &m_DailyBonus), std::pair("wheelSpin", &m_WheelSpin)}) {
        const std::string stem = name;
        f(stem == "sigin" ? "siginIn" : stem, entry->button);
        f(stem + "Text", entry->name);
        f(stem + "Icon", entry->icon);
        f(stem + "RedPoint", entry->redPoint);
    }
    f("questButton", questButton);
    f("questRedPoint", questRedPoint);
    f("questQuickObject", questQuickObject);
    f("questQuickButton", questQuickButton);
    f("questQuickBackground", questQuickBackground);
    f("questText", questText);
    f("idleObject", idleObject);
    f("idleButton", idleButton);
    f("idleFull", idleFull);
    f("idleRedPoint", idleRedPoint);
    f("mailButton", mailButton);
    f("mailRedPoint", mailRedPoint);
    DescribeOffers(f);
    DescribeSeasons(f);
    DescribeRankings(f);
    f("OpenDailyBonus", &MainMenu::OpenDailyBonus);
    f("OpenWheelSpin", &MainMenu::OpenWheelSpin);
    f("OpenQuestForm", &MainMenu::OpenQuestForm);
    f("OpenIdleForm", &MainMenu::OpenIdleForm);
    f("OpenMail", &MainMenu::OpenMail);
    f("GetQuestReward", &MainMenu::GetQuestReward);
}

void MainMenu::OnStarted()
{
    Counters::Set(Counter::QuestMedals, &questButton->Object());
    m_Events += GameManager::OnLevelStart.Subscribe(this, &MainMenu::Hide);
    m_Events += GameManager::OnLoadingEnd.Subscribe(this, &MainMenu::HandleReturnMain);
    m_Events += CurrencyManager::OnUpgradeCivilization.Subscribe(this, &MainMenu::DataRefresh);
    // Before the quest screen, which shows the lists that this looks after.
    m_Events += QuestManager::OnTargetNumUpgradeSuccess.Subscribe(this, &MainMenu::RefreshQuestInfo);
    m_Events += QuestDaily::OnGetRewardUpgrade.Subscribe(this, &MainMenu::RefreshQuestInfo);
    m_Events += MailManager::Instance().OnMailRedPointChanged.Subscribe(
        [this](bool isVisible) { mailRedPoint->SetActive(isVisible); });
    FollowOffers();
    FollowSeasons();
    FollowRankings();
    LocalStringUtils::UpdateLocalization(Object());
    DataRefresh();
    Welcome();
}

void MainMenu::HandleReturnMain()
{
    Show();
    DataRefresh();
    CheckOldFormOpen();
    Welcome();
}

void MainMenu::Welcome()
{
    if (!GameEntry::IntroComic || !GameEntry::IntroComic->ShouldBlockGuide()) // the comic has music of its own
        SoundExtension::PlayMusic(MapMusic);
    m_IsVisitNew = CurrencyManager::Instance().IsQuestOpen();
    CountVisit();
}

// Yesterday's list would take the visit along. It turns as soon as somebody knows that the day is over.
void MainMenu::CountVisit()
{
    if (m_IsVisitNew && QuestManager::IsOfToday()) {
        m_IsVisitNew = false;
        Deeds::Tell(Deed::DayVisited);
    }
}

void MainMenu::DataRefresh()
{
    if (!Object().IsActive())
        return; // comes back with a refresh
    RefreshSeasons();
    RefreshQuestInfo();
    RefreshIdle();
    RefreshMail();
    RefreshWheelSpin();
    RefreshDailyBonus();
    RefreshOffers();
    RefreshRankings();
    StopRoutine(m_Greeting);
    m_Greeting = StartRoutine(GreetPlayer());
    BeginGuiding();
}

void MainMenu::RefreshQuestInfo()
{
    if (!IsActiveAndEnabled())
        return;
    const bool isReady = CurrencyManager::Instance().IsQuestOpen() && ValidateManager::IsTimeValidated();
    if (isReady)
        QuestManager::RefreshQuestByDate();
    const auto quest = isReady ? QuestManager::GetFirstClaimableQuestInfo() : std::nullopt;
    const bool isFinished = quest && quest->IsFinished();
    questId = quest ? quest->Id : 0;

    questButton->Object().SetActive(isReady);
    questRedPoint->SetActive(QuestManager::GetRedPointStatus4Daily(false) ||
                             QuestManager::GetRedPointStatus4Daily(true));
    questQuickObject->SetActive(quest.has_value());
    questQuickButton->SetInteractable(isFinished);
    questQuickBackground->SetActive(isFinished);
    if (quest) {
        questText->SetKey(quest->Type);
        questText->Fill(quest->Progress());
    }

    AnimationUtils& pulse = AnimationUtils::Instance();
    if (!isFinished)
        pulse.StopBreathingAnimation(questQuickBackground.Get());
    else if (!pulse.IsBreathing(questQuickBackground.Get()))
        pulse.StartBreathingAnimation(questQuickBackground.Get(), PulseScale, PulseSeconds);
}

void MainMenu::GetQuestReward()
{
    const int shown = questId;
    RefreshQuestInfo(); // a new day may have begun, or the clock may not be trusted any more
    if (questId == shown && QuestDaily::Pay(shown, questQuickButton->Object()))
        RefreshQuestInfo();
}

void MainMenu::RefreshIdle()
{
    const bool isReady = CurrencyManager::Instance().IsIdleOpen() && ValidateManager::IsTimeValidated();
    idleObject->SetActive(isReady);
    if (!isReady)
        return;
    idleFull->SetActive(IdleManager::IsMaxReward());
    RedPointManager::Refresh(RedPointId::Idle);
    idleRedPoint->SetActive(RedPointManager::GetRedPointVisible(RedPointId::Idle));
}

void MainMenu::RefreshMail()
{
    const bool isOpen = CurrencyManager::Instance().IsMailFirstLoginOpen();
    mailButton->Object().SetActive(isOpen);
    if (!isOpen)
        return;
    MailTriggerHelper::OnFirstLogin();
    RedPointManager::Refresh(RedPointId::Mail);
    mailRedPoint->SetActive(RedPointManager::GetRedPointVisible(RedPointId::Mail));
}

void MainMenu::RefreshWheelSpin()
{
    const bool isOpen = CurrencyManager::Instance().IsLuckSpinOpen();
    if (isOpen)
        RedPointManager::Refresh(RedPointId::WheelSpin);
    m_WheelSpin.Refresh(isOpen, "Lucky Wheel", RedPointManager::GetRedPointVisible(RedPointId::WheelSpin));
}

void MainMenu::RefreshDailyBonus()
{
    const bool isOpen = CurrencyManager::Instance().IsSignInOpen();
    if (isOpen)
        RedPointManager::Refresh(RedPointId::DailySign);
    m_DailyBonus.Refresh(isOpen, "Daily Bonus", RedPointManager::GetRedPointVisible(RedPointId::DailySign));
}

void MainMenu::DailyEntry::Refresh(bool isOpen, const char* label, bool isDue)
{
    const bool isReady = ValidateManager::IsTimeValidated();
    button->Object().SetActive(isOpen);
    button->SetInteractable(isReady);
    name->SetKey(isReady ? label : "Loading...");
    icon->SetActive(isReady);
    redPoint->SetActive(isReady && isDue);
}

void MainMenu::OpenDailyBonus()
{
    EndGuide(*m_DailyBonus.button);
    if (!CheckNetworkAndOpenUI(UIFormId::DailyBouns))
        RefreshDailyBonus();
}

void MainMenu::OpenWheelSpin()
{
    EndGuide(*m_WheelSpin.button);
    if (!CheckNetworkAndOpenUI(UIFormId::WheelSpinForm))
        RefreshWheelSpin();
}

void MainMenu::OpenQuestForm()
{
    EndGuide(*questButton);
    if (CheckNetworkAndOpenUI(UIFormId::QuestSystemForm))
        questRedPoint->SetActive(false);
    else
        RefreshQuestInfo();
}

void MainMenu::OpenIdleForm()
{
    if (!CheckNetworkAndOpenUI(UIFormId::IdleForm))
        return RefreshIdle();
    idleFull->SetActive(false);
    idleRedPoint->SetActive(false);
}

// Whether the screen opens. Offline a notice does; and while the clock can't be trusted, a refresh lets the entry say so.
bool MainMenu::CheckNetworkAndOpenUI(UIFormId form)
{
    const bool isOnline = engine::Reachability::IsReachable();
    if (NetworkManager* network = NetworkManager::Instance())
        network->ShowImage();
    if (isOnline && !ValidateManager::IsTimeValidated()) {
        AskServer();
        return false;
    }
    UIExtension::OpenUIForm(isOnline ? form : UIFormId::NetworkNoticeForm, 1);
    return isOnline;
}

void MainMenu::OpenMail()
{
    mailRedPoint->SetActive(false);
    UIExtension::OpenUIForm(UIFormId::MailForm);
}

} // namespace Corvane
