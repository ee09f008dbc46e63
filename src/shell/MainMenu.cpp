#include "shell/MainMenu.h"

#include "battle/GameManager.h"
#include "core/LocalStringUtils.h"
#include "core/SoundExtension.h"
#include "daily/quests/QuestManager.h"

namespace Corvane
{

REGISTER_COMPONENT(MainMenu);

void MainMenu::OnStarted()
{
    m_Events += GameManager::OnLevelStart.Subscribe(this, &MainMenu::Hide);
    m_Events += GameManager::OnLoadingEnd.Subscribe(this, &MainMenu::HandleReturnMain);
    LocalStringUtils::UpdateLocalization(Object());
    Welcome();
}

void MainMenu::HandleReturnMain()
{
    Show();
    Welcome();
}

void MainMenu::Welcome()
{
    SoundExtension::PlayMusic(MapMusic);
    QuestManager::ProcessQuest(QuestType::login, 1, true);
}

} // namespace Corvane
