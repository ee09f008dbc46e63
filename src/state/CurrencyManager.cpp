/*
 * Creates the single store of the player's state, fills it from the saved entries and empties it
 * again. Instance makes the scene object on first use and loads it at once. After that an unforced
 * Init only drops the rows of the last run, until ForgetPlayer clears _isinit. CleanData therefore
 * erases the saves first and forgets the player second, and the next Init reads from empty
 * settings.
 */
#include "state/CurrencyManager.h"

#include "core/GameEntry.h"
#include "core/SoundExtension.h"
#include "core/reports/FirebaseEventLogger.h"
#include "engine/platform/Store.h"
#include "engine/scene/World.h"
#include "framework/Framework.h"
#include "state/PlayerRun.h"

namespace Corvane
{

CurrencyManager& CurrencyManager::Instance()
{
    static engine::Ref<CurrencyManager> instance;
    if (!instance) {
        instance = &engine::SceneObject::Create("CurrencyManager", &engine::World::Root()).Add<CurrencyManager>();
        instance->Init(false);
        FirebaseEventLogger::PlayerLevel = [] { return Instance().GetLevel(); };
    }
    return *instance;
}

void CurrencyManager::Init(bool force)
{
    // These are cleared before the early return, so a store that is already loaded also lets go of
    // them when a new run starts.
    drZombieRush = nullptr; // rows of the last run
    drRomeRush = nullptr;
    drBossRush = nullptr;
    drActivityRush = nullptr;
    if (_isinit && !force)
        return;
    _isinit = true;
    // Kept records drop their unsaved changes on this event without writing them. It comes before
    // the reads, so that nothing held for the former player outlives the load.
    PlayerRun::OnOtherPlayer.Raise();

    Read(Saved::PlayerChapter, playerChapter);
    Read(Saved::PlayerBuilding, playerBuilding);
    Read(Saved::Player2Enabled, player2Enabled);
    Read(Saved::Player3Enabled, player3Enabled);
    Read(Saved::EnemyChapter, enemyChapter);
    Read(Saved::EnemyBuilding, enemyBuilding);
    SetEnemyBuildCur();
    Read(Saved::LastPassed, lastPassed);

    Read(Saved::Coins, coins);
    Read(Saved::Diamonds, diamonds);
    Read(Saved::Exp, exp);
    Read(Saved::KingLev, kingLev);
    Read(Saved::KingLevAwarded, kingLevAwarded);
    Read(Saved::Bottles, bottles);
    Read(Saved::YellowBottles, yellowbottles);
    Read(Saved::RedBottles, redBottles);

    Read(Saved::CardTotalBuyCount, cardTotalBuyCount);
    GetDailyTasks();
    GetDailyTaskRefreshTime();
    dailyBouns7DaysSign = Load(Saved::DailyBonus7Days);
    dailyBouns30DaysSign = Load(Saved::DailyBonus30Days);
    wheelSpinTodayRecord = Load(Saved::WheelSpinToday);
    Read(Saved::AdsCard, adsCard);

    Read(Saved::BattleIn, battleIn);
    Read(Saved::BattleWin, battleWin);
    Read(Saved::BattleFail, battleFail);
    Read(Saved::DailTaskTimes, dailTaskTimes);
    // Who fought before there was free food has no claim to it.
    if (battleIn > 0 && !GameEntry::Setting->HasSetting(Saved::BattleFoodFirstFreeClaimed.key))
        Save(Saved::BattleFoodFirstFreeClaimed, 1);

    for (size_t i = 0; i < rushLadders.size(); ++i) {
        Read(Saved::RushLadders[i].level, rushLadders[i].level);
        Read(Saved::RushLadders[i].levelCur, rushLadders[i].levelCur);
        Read(Saved::RushLadders[i].keys, rushLadders[i].keys);
        Read(Saved::RushLadders[i].video, rushLadders[i].video);
    }

    Read(Saved::BattleCoinMultiply2, battleCoinMultiply2);
    Read(Saved::BattleCoinMultiply3, battleCoinMultiply3);
    Read(Saved::PassVip, passVip);
    Read(Saved::FoodVideoTimes, foodVideoTimes);
    Read(Saved::GameSpeed, gameSpeed);
    Read(Saved::SunGuide, sunClick);
    Read(Saved::DovelBottles, dovelBottles);
    Read(Saved::Trophy, trophy);
    Read(Saved::Bell, bell);

    // What a battle has earned before the game was ended is added to, and not forgotten.
    GetBattleCoins();
    // The results are ignored on purpose: each getter reads its entry into the field, and checks
    // such as IsDropTrophyMax look at the field alone.
    GetBattleDiamonds();
    GetBattleRedBottles();
    GetBattleExp();
    GetBattleDovelBottles();
    GetBattleTrophy();
    GetBattleBell();
    GetBattleEqBox();
}

void CurrencyManager::CleanData()
{
    // Nothing of this is pushed: the copy in the cloud stays whole for whoever signs in to it again.
    GameEntry::Setting->RemoveAllSettings();
    engine::Store::Preferences().RemoveAll();
    engine::Store::Save(); // both at once
    ForgetPlayer();        // the next Init loads the first-run values
}

void CurrencyManager::ForgetPlayer()
{
    // The cast limits the assignment to the PlayerState base, so the component keeps its place in
    // the scene. _isinit lies outside that base and is cleared separately, or Init(false) would
    // return before reading.
    static_cast<PlayerState&>(*this) = {};
    _isinit = false;
    PlayerRun::OnOtherPlayer.Raise();
}

void CurrencyManager::ReStart()
{
    SoundExtension::StopMusic();
    framework::Framework::Restart();
}

} // namespace Corvane
