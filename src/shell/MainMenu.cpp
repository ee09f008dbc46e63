#include "shell/MainMenu.h"

#include "battle/GameManager.h"
#include "core/GameEntry.h"
#include "core/LocalStringUtils.h"
#include "core/SoundExtension.h"
#include "core/screens/UIExtension.h"
#include "core/start/BuiltinDataComponent.h"
#include "daily/quests/QuestManager.h"
#include "shell/comic/IntroComicComponent.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(MainMenu);

void MainMenu::OnStarted()
{
    m_Events += GameManager::OnLevelStart.Subscribe(this, &MainMenu::Hide);
    m_Events += GameManager::OnLoadingEnd.Subscribe(this, &MainMenu::HandleReturnMain);
    m_Events += CurrencyManager::OnUpgradeCivilization.Subscribe(this, &MainMenu::DataRefresh);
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

void MainMenu::DataRefresh()
{
    if (!Object().IsActive())
        return; // comes back with a refresh
    CurrencyManager& store = CurrencyManager::Instance();
    if (store.IsScoreFormOpen() && !store.GetScoreFirstOpen() && !GameEntry::BuiltinData->Build().RateUrl.empty()) {
        store.SaveScoreFirstOpen();
        UIExtension::OpenUIForm(UIFormId::ScoreForm, 1);
    }
    if (store.IsBuyCardOpen() && store.IsBuyCardGuide()) {
        store.IsBuyCardGuide(true);
        UIExtension::OpenUIForm(UIFormId::BuyCardForm);
    }
}

void MainMenu::Welcome()
{
    if (!GameEntry::IntroComic || !GameEntry::IntroComic->ShouldBlockGuide()) // the comic has music of its own
        SoundExtension::PlayMusic(MapMusic);
    QuestManager::ProcessQuest(QuestType::login, 1, true);
}

} // namespace Corvane
