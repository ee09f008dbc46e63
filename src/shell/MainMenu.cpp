#include "shell/MainMenu.h"

#include "battle/GameManager.h"
#include "core/GameEntry.h"
#include "core/LocalStringUtils.h"
#include "core/SoundExtension.h"
#include "daily/DailyRefreshManager.h"
#include "daily/quests/QuestManager.h"
#include "events/rankings/RankingManager.h"
#include "guides/IntroComicComponent.h"
#include "guides/NewThing.h"
#include "shell/Greetings.h"
#include "state/CurrencyManager.h"
#include "state/Deeds.h"
#include "state/NetworkManager.h"
#include "state/ValidateManager.h"

namespace Corvane
{

REGISTER_COMPONENT(MainMenu);

void MainMenu::OnStarted()
{
    m_Events += GameManager::OnLevelStart.Subscribe(this, &MainMenu::Hide);
    m_Events += GameManager::OnLoadingEnd.Subscribe(this, &MainMenu::HandleReturnMain);
    m_Events += CurrencyManager::OnUpgradeCivilization.Subscribe(this, &MainMenu::DataRefresh);
    m_Events += ValidateManager::OnTimeWanted.Subscribe(&RankingManager::AskServer);
    m_Events += ValidateManager::OnTimeTold.Subscribe(this, &MainMenu::RefreshEntries);
    m_Events += DailyRefreshManager::OnDayRefreshed.Subscribe([this] {
        MenuEntry::BeginDay();
        RefreshEntries();
    });
    Object().ForEachBelow<MenuEntry>([this](MenuEntry& entry) {
        entry.Follow();
        m_Entries.emplace_back(&entry);
    });
    LocalStringUtils::UpdateLocalization(Object());
    DataRefresh();
    Welcome();
}

void MainMenu::HandleReturnMain()
{
    Show();
    DataRefresh();
    Welcome();
}

void MainMenu::Welcome()
{
    if (!GameEntry::IntroComic || !GameEntry::IntroComic->ShouldBlockGuide()) // the comic has music of its own
        SoundExtension::ContinueMusic(MapMusic);
    m_IsVisitNew = true;
    CountVisit();
}

// Yesterday's list would take the visit along. It turns as soon as somebody knows that the day is over. Who finds his
// first quests during a visit has done the one that asks for it.
void MainMenu::CountVisit()
{
    if (m_IsVisitNew && CurrencyManager::Instance().IsQuestOpen() && QuestManager::IsOfToday()) {
        m_IsVisitNew = false;
        Deeds::Tell(Deed::DayVisited);
    }
}

void MainMenu::DataRefresh()
{
    if (!Object().IsActive())
        return; // comes back with a refresh
    NewThing::BeginVisit();
    MenuEntry::BeginVisit();
    RefreshEntries();
    StopRoutine(m_Server);
    m_Server = StartRoutine(FollowServer());
    Object().Get<Greetings>()->Begin();
}

void MainMenu::RefreshEntries()
{
    if (!IsActiveAndEnabled())
        return;
    for (const auto& entry : m_Entries)
        entry->Refresh();
    CountVisit();
}

// A server that was silent may answer now, the week of the rankings may have turned, and the device's clock may have
// been put right.
engine::Routine MainMenu::FollowServer()
{
    constexpr double ForAnswer = 10, BetweenQuestions = 60;
    while (true) {
        RankingManager::AskServer();
        co_await engine::Seconds(ForAnswer);
        if (NetworkManager* network = NetworkManager::Instance())
            network->ShowImage();
        co_await engine::Seconds(BetweenQuestions - ForAnswer);
        RefreshEntries();
    }
}

} // namespace Corvane
