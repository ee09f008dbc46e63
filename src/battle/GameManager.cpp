/*
 * Takes a battle from its start to its result and back to the main screen. LevelStartNow opens the
 * battle, SetBattleType records and announces who won, and LevelComplete or LevelFail books the
 * result. These two and SkipTimeline go through ShowLoadingAndHideOtherUI, which waits behind the
 * loading screen before the battlefield is cleared and OnReturnMain raised. The shared s_Returning
 * is set for that whole stretch and turns away further results, so a battle is left once.
 */
#include "battle/GameManager.h"

#include "battle/bases/BaseManager.h"
#include "battle/buffs/BattleBuffRuntimeManager.h"
#include "battle/cleanup/BattleEntityCleanup.h"
#include "battle/cleanup/EntityUnspawnDiagnostic.h"
#include "battle/combat/BattleDamageReservation.h"
#include "battle/entities/BloodNum.h"
#include "battle/entities/Effect.h"
#include "battle/entities/EntityExtension.h"
#include "battle/skills/NecromancyBattleSkill.h"
#include "battle/skills/NewSkillsBattleSkill.h"
#include "battle/units/BaseCharacter.h"
#include "battle/units/BattleUnitHideHelper.h"
#include "core/GameEntry.h"
#include "core/SoundExtension.h"
#include "core/entities/EntityHideGuard.h"
#include "core/reports/FirebaseEventLogger.h"
#include "core/reports/SysEventLogger.h"
#include "core/screens/UGuiForm.h"
#include "core/screens/UIExtension.h"
#include "datatables/BattleTables.h"
#include "engine/anim/SkeletonFigure.h"
#include "engine/base/Delay.h"
#include "rewards/DropCoin.h"
#include "rewards/RewardEffectManager.h"
#include "state/CurrencyManager.h"

#include <cmath>

namespace Corvane
{

REGISTER_COMPONENT(GameManager);

namespace
{

constexpr int StartEffect = 70011, StartSound = 20005;
constexpr double ReturnSeconds = 1; // of real time, behind the loading screen

// What the analytics call the moments of a level.
constexpr int LevelEntered = 1, LevelLeft = 2, LevelWon = 3, LevelLost = 4;

// The people of another age take the field: the pictures of the last one's go.
void EnterAge(int age)
{
    if (age == engine::SkeletonFigure::Age())
        return;
    GameEntry::Entity->LeaveAge();
    engine::SkeletonFigure::SetAge(age);
}

void ResetBattleSkills()
{
    NecromancyBattleSkill::ResetBattle();
    NewSkillsBattleSkill::ResetBattle();
}

} // namespace

void GameManager::OnAwake()
{
    m_Events += OnAllDefeated.Subscribe([this] { SetBattleType(BattleType::BattleWin); });
    m_Events += OnNothingWon.Subscribe([this] { LevelFail(1000, false); });
}

// Without a manager there is no battle.
void GameManager::OnDestroyed()
{
    CurLevelType = LevelType::None;
    CurBattleType = BattleType::None;
    // The delayed return gives up when the manager is gone, before it would reset s_Returning, so
    // that has to happen here.
    s_Returning = s_IsAway = canDropBells = false;
    ClearEnemyCurKillNum();
}

void GameManager::OnStep()
{
    if (!IsBattleEnd())
        BattleDamageReservation::Tick();
}

void GameManager::LevelStart()
{
    CallAfter(1, [this] { LevelStartNow(); });
}

void GameManager::LevelStartNow()
{
    s_IsAway = true;
    CurrencyManager& store = CurrencyManager::Instance();
    // The age is taken from the thousands and hundreds digits: an AssetName of 10305 gives 103,
    // then 3. Without a soldier the age stays as it is.
    if (const DRPlayer* soldier = store.GetPlayerIndex(1))
        EnterAge(soldier->AssetName / 100 % 100);
    BaseCharacter::BeginBattle();
    // Listeners run before CurBattleType becomes BattleStart and before buffs and skills are
    // reset, so they shouldn't set up any of these.
    OnLevelStart.Raise();

    UIExtension::OpenUIForm(UIFormId::BattleCoinForm);
    if (store.IsSkillOpen())
        UIExtension::OpenUIForm(UIFormId::BattleSkillForm);
    if (store.IsBattleHeroOpen())
        UIExtension::OpenUIForm(UIFormId::BattleHeroForm);

    CurBattleType = BattleType::BattleStart;
    SetDefeatCur(0);
    BattleBuffRuntimeManager::BeginBattle();
    ResetBattleSkills();

    // The effect appears halfway between the bases along x, at the enemy base's y and z: bases at
    // -10 and 14 put it at 2.
    const engine::Vec3 player = BaseManager::Instance()->PlayerBase->Object().LocalPosition();
    const engine::Vec3 enemy = BaseManager::Instance()->EnemyBase->Object().LocalPosition();
    EntityExtension::ShowEffect(StartEffect, {(player.x + enemy.x) / 2, enemy.y, enemy.z}, 8);
    SoundExtension::PlaySound(StartSound);

    RecordLevelEnterTime();
    m_Entered = {store.GetLevelName(), store.GetSysLogBattleName(), store.GetSysLogBattleLevel()};
    if (FirebaseEventLogger* logger = FirebaseEventLogger::Instance())
        logger->LogLevelEvent(m_Entered.Name, LevelEntered, 0);
}

void GameManager::SetBattleType(BattleType type)
{
    const bool isResult = type == BattleType::BattleWin || type == BattleType::BattleFail;
    // The first result stands: after BattleWin a BattleFail is turned away, while BattleWin again
    // passes. Once the return has begun, no type is taken at all.
    if (s_Returning || (isResult && IsBattleDecided() && type != CurBattleType))
        return;
    // Set before the event is raised, so that its listeners already see the battle as decided.
    CurBattleType = type;
    if (!isResult)
        return;
    SoundExtension::HushMusic();
    BattleBuffRuntimeManager::EndBattle();
    BattleDamageReservation::Reset();
    (type == BattleType::BattleWin ? OnBattleWin : OnBattleFail).Raise();
}

void GameManager::LevelComplete()
{
    if (s_Returning)
        return;
    // Sets s_Returning, so a second LevelComplete or a late LevelFail stops at its first check and
    // the win is counted once.
    ShowLoadingAndHideOtherUI();
    CurBattleType = BattleType::None;
    BattleBuffRuntimeManager::EndBattle();
    ResetBattleSkills();
    CurrencyManager::Instance().AddBattleWin(1);
    CurrencyManager::Instance().AddAccountPopBattleCount();
    LogBattle(LevelWon, true, false);
}

// Leaving a battle counts as a defeat in the player's tally; isExit changes only what LogBattle
// reports.
void GameManager::LevelFail(int, bool isExit)
{
    if (s_Returning)
        return;
    OnLevelFail.Raise();
    ShowLoadingAndHideOtherUI();
    BattleBuffRuntimeManager::EndBattle();
    ResetBattleSkills();
    CurrencyManager::Instance().AddBattleFail(1);
    CurrencyManager::Instance().AddAccountPopBattleCount();
    LogBattle(isExit ? LevelLeft : LevelLost, false, isExit);
}

void GameManager::LogBattle(int levelState, bool won, bool isExit)
{
    using Action = SysLogEnum::ActionType;
    const double seconds = engine::Clock::LocalNow() - LevelInTime;
    // Seconds are rounded to tenths: 83.26 becomes 832.6, then 833, then 83.3.
    if (FirebaseEventLogger* logger = FirebaseEventLogger::Instance())
        logger->LogLevelEvent(m_Entered.Name, levelState, static_cast<float>(std::nearbyint(seconds * 10) / 10));
    SysEventLogger::LogEvent({.Function = SysLogEnum::FunctionNameFirst::Battle,
                              .Action = won      ? Action::Win
                                        : isExit ? Action::Exit
                                                 : Action::Fail,
                              .ActionObject = m_Entered.Kind,
                              .ActionObjectId = m_Entered.Level});
}

// Goes back without booking a win or a defeat and without a report.
void GameManager::SkipTimeline()
{
    if (!s_Returning)
        ShowLoadingAndHideOtherUI();
}

void GameManager::ShowLoadingAndHideOtherUI()
{
    s_Returning = true;
    GameEntry::Base->ResetNormalGameSpeed();
    SoundExtension::HushMusic();
    UIExtension::OpenUIForm(UIFormId::LoadingForm);
    engine::Delay::Call(ReturnSeconds, [self = engine::Ref<GameManager>(this)] {
        if (!self)
            return;
        // The destructor clears the flag however this function is left. It runs after
        // ReturnMainScene, so listeners of OnReturnMain still find s_Returning set.
        const struct Returned
        {
            bool& returning;
            ~Returned() { returning = false; }
        } returned{s_Returning};
        self->CloseBattleUIForms();
        self->ReturnMainScene();
    });
}

void GameManager::CloseBattleUIForms()
{
    for (const UIFormId id : {UIFormId::BattleCoinForm, UIFormId::BattleSkillForm, UIFormId::BattleHeroForm,
                              UIFormId::LevelExitForm})
        if (UGuiForm* form = UIExtension::GetUIForm(id))
            form->Close(true);
}

void GameManager::ReturnMainScene()
{
    // Sounds still loading are stopped as well, or they could start up on the main screen.
    GameEntry::Sound->StopAllLoadingSounds();
    for (const char* group : {"Music", "Sound"}) // the curtain and the news of a defeat ring out
        GameEntry::Sound->StopLoadedSounds(group, 0.3f);
    // The units go before EnterAge drops the pictures of their age.
    ClearBattlefield();
    CurBattleType = BattleType::None;                         // however it ended
    EnterAge(CurrencyManager::Instance().GetPlayerChapter()); // in dungeons others may have fought
    s_IsAway = false;
    OnReturnMain.Raise();
}

void GameManager::ClearBattlefield()
{
    // Keeps the exit batch open until the function returns, and closes it on every way out.
    const struct ExitBatch
    {
        ExitBatch() { EntityHideGuard::BeginExitBatch(); }
        ~ExitBatch() { EntityHideGuard::EndExitBatch(); }
    } exit;
    const int batch = EntityUnspawnDiagnostic::BeginBattleExitCleanup();
    EntityUnspawnDiagnostic::LogHideAllSnapshot();
    if (auto* rewards = RewardEffectManager::Instance())
        rewards->CancelAllPendingEffects();
    // SkipTimeline comes here without an earlier reset, and after the others the units stayed on
    // the field for ReturnSeconds more.
    ResetBattleSkills();
    EntityUnspawnDiagnostic::LogPrepareForHide(BattleUnitHideHelper::PrepareAllLoadedBattleUnitsForExit());
    const int drops = DropCoin::ForceCleanupAll(), effects = Effect::ForceCleanupAll(),
              numbers = BloodNum::ForceCleanupAll();
    // Entities still loading go first, so that none of them turns up after the battlefield has
    // been swept.
    GameEntry::Entity->HideAllLoadingEntities();
    const BattleEntityCleanup::CleanupStats stats = BattleEntityCleanup::HideBattleEntitiesOnly();
    EntityUnspawnDiagnostic::LogBattleExitCleanupSummary(batch, drops, effects, numbers, stats);
}

void GameManager::UpgradeCivilization()
{
    CurrencyManager::Instance().UpgradeCivilizationData();
    CurrencyManager::Instance().CurEnterPos = EnterPos::IsCivilization;
}

void GameManager::UpgradeCivilizationMax()
{
    CurrencyManager::Instance().UpgradeCivilizationData();
    // Read after UpgradeCivilizationData, so that the age matches the new chapter.
    // UpgradeCivilization leaves the age alone; the next ReturnMainScene brings it in line.
    EnterAge(CurrencyManager::Instance().GetPlayerChapter());
    CurrencyManager::Instance().CurEnterPos = EnterPos::IsCivilizationMax;
}

} // namespace Corvane
