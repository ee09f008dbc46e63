#include "battle/soak/RandomPlayer.h"

#include "battle/GameManager.h"
#include "battle/PlayerManager.h"
#include "datatables/BattleTables.h"
#include "engine/base/Clock.h"
#include "state/CurrencyManager.h"

#include <fmt/format.h>

namespace Corvane
{
namespace
{

constexpr double LongestBattle = 900;

int BattlesOver()
{
    return CurrencyManager::Instance().GetBattleWin() + CurrencyManager::Instance().GetBattleFail();
}

} // namespace

RandomPlayer::RandomPlayer(uint32_t seed) : game({.seed = seed}), m_Chance(seed)
{
    game.Until("StartBtn", 30);
}

void RandomPlayer::ChooseStage()
{
    CurrencyManager& store = CurrencyManager::Instance();
    store.playerChapter = store.enemyChapter = Between(1, 2);
    store.enemyBuilding = store.enemyBuildingCur = Between(1, 6);
    store.playerBuilding = std::clamp(store.enemyBuilding + Between(-1, 1), 1, 6);
    GameManager::OnReturnMain.Raise();
    game.Wait(1);
}

// Rush levels have no screen of their own yet.
void RandomPlayer::StartRush(LevelType level)
{
    GameManager::Instance()->CurLevelType = level;
    GameManager::Instance()->LevelStartNow();
}

void RandomPlayer::Send()
{
    const DRPlayer& unit = *CurrencyManager::Instance().GetPlayerIndex(Between(1, 3));
    PlayerManager::Instance()->SpawnPlayerPrefab(unit, 0);
}

void RandomPlayer::Fight(const std::function<void()>& watch)
{
    ChooseStage();
    const bool sendsNobody = Between(1, 8) == 1;
    const double pause = std::pow(2, Between(-2.0, 3.0));
    const CurrencyManager& store = CurrencyManager::Instance();
    const auto level = Between(1, 3) > 1 ? LevelType::MainLevel : static_cast<LevelType>(Between(2, 4));
    m_LastBattle = fmt::format("level kind {}, {}-{} from building {}-{}, a unit every {:.2f} s",
                               static_cast<int>(level), store.enemyChapter, store.enemyBuildingCur, store.playerChapter,
                               store.playerBuilding, sendsNobody ? LongestBattle : pause);

    const int before = BattlesOver();
    if (level == LevelType::MainLevel)
        game.Tap("StartBtn");
    else
        StartRush(level);
    const double start = engine::Clock::GameTime();
    double next = start;
    while (BattlesOver() == before) {
        if (engine::Clock::GameTime() - start > LongestBattle)
            throw std::runtime_error("the battle does not end: " + m_LastBattle);
        if (!sendsNobody && !GameManager::IsBattleEnd() && engine::Clock::GameTime() >= next) {
            Send();
            next += Between(0.0, 2 * pause);
        }
        if (GameManager::IsBattleEnd())
            game.TapIfPossible("LevelCompleteForm/ConfirmButton");
        game.Frames(1);
        watch();
    }
    game.Until("StartBtn", 10);
}

} // namespace Corvane
