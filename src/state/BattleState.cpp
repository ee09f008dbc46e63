/*
 * Holds the longer methods of the shared battle state; they change its static fields and raise
 * events for whoever listens.
 */
#include "state/BattleState.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"

#include <algorithm>

namespace Corvane
{

using engine::Log;

void BattleState::RecordLevelEnterTime()
{
    LevelInTime = engine::Clock::LocalNow();
}

// The count is raised before the events, so listeners read the new one. With 10 needed, a step
// from 8 to 9 raises only OnActivityCountDefeat.
void BattleState::AddDefeatCur(int num)
{
    defeatCur += num;
    Log::Info("zrDefeatCur:{0}/{1}", defeatCur, defeatNeed);
    OnActivityCountDefeat.Raise();
    if (defeatCur >= defeatNeed)
        OnAllDefeated.Raise();
}

void BattleState::SetDefeatNeed(int num)
{
    if (!IsActivityLevel())
        return;
    defeatNeed = num;
    Log::Info("SetzrDefeatNeed:{0}", num);
}

// Share of enemies killed, from 0.01 to 1: 0 of 50 gives 0.01, 25 of 50 gives 0.5. Exactly 0 means
// there are no enemies to count.
float BattleState::GetBattleKillPer()
{
    if (enemyNum <= 0)
        return 0;
    return std::clamp(static_cast<float>(enemyCurKillNum) / static_cast<float>(enemyNum), 0.01f, 1.0f);
}

void BattleState::BattleMeatUpdate(int food)
{
    meatCount = food;
    OnBattleMeatUpdate.Raise(food);
}

void BattleState::HideSetting(bool hide)
{
    Log::Info("关闭加载界面！！");
    OnHideSetting.Raise(hide);
}

} // namespace Corvane
