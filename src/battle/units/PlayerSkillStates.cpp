// What skills do to a soldier or hero: stone, clones, and the show of a hero's own skills.

#include "battle/entities/EntityExtension.h"
#include "battle/entities/SpawnFlash.h"
#include "battle/units/GFPlayer.h"
#include "battle/units/PetrifyLook.h"
#include "battle/units/Player.h"
#include "battle/units/PlayerAnimation.h"
#include "battle/units/PlayerHealth.h"
#include "core/GameEntry.h"
#include "core/SoundExtension.h"
#include "datatables/BattleTables.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"

using namespace engine;

namespace Corvane
{
namespace
{

constexpr float OverlayTime = 3600; // longer than any battle
constexpr float CloneScale = 0.75f;
constexpr double BoostShowDelay = 1; // until a hero has made his entrance

enum // effects of heroes
{
    DoubleDamage = 110103,
    AttackBoost = 110104,
    Berserk = 110105,
    Knockback = 110403,
    LifeBoost = 110504,
    GodMode = 110505,
    StatBoost = 110604,
};

// Belongs to the battle and not to the hero: the clone leaves in time even if he falls before.
Routine HideCloneAfterSeconds(int entityId, float seconds)
{
    co_await Seconds(seconds);
    GameEntry::Entity->HideEntity(entityId);
}

} // namespace

// --- stone ----------------------------------------------------------------------------------------------------------

void Player::CancelCombatActionsForPetrify()
{
    // The order matters. The attack and its movement end first, then the figure leaves its
    // entrance for the walk, and only then does StopAnimation(true) freeze the pose. If it froze
    // earlier, the stone could be stuck in the middle of an entrance or a blow.
    StopAttack();
    playerAnimation->StopHitAnim();
    playerAnimation->SkipInitialAndPlayWalk();
    playerAnimation->StopAnimation(true);
    Stop();
    SetWeight(true);
}

// Turns him to stone by laying an effect over his own figure and greying it. The effect is given
// OverlayTime, so in practice it is ExitPetrifyState that ends it and not its own clock.
void Player::EnterPetrifyState(int overlayEffectId)
{
    m_IsPetrified = true;
    m_PetrifyOverlay.Show(*Object().Find("Renderer"), overlayEffectId, OverlayTime, {.templateScale = true});
    CancelCombatActionsForPetrify();
    playerAnimation->ApplyPetrifyGrayscale(true);
}

// The other way into stone: m_PetrifyLook changes his look, with neither overlay nor grey. Both
// ways set the same flag and share ExitPetrifyState as their way out.
void Player::EnterPetrifyBuffState()
{
    m_IsPetrified = true;
    CancelCombatActionsForPetrify();
    m_PetrifyLook->Wear(*playerHealth);
}

// Undoes either way in, so it takes off look, overlay and grey without asking which of them was
// used.
void Player::ExitPetrifyState(bool forEntityHide)
{
    // The exchange clears the flag and tells what it was, so a second call, or one for a unit that
    // was never stone, does nothing.
    if (!std::exchange(m_IsPetrified, false))
        return;
    m_PetrifyLook->TakeOff(*playerHealth);
    if (forEntityHide)
        m_PetrifyOverlay.Forget();
    else
        m_PetrifyOverlay.Hide();
    Stop();
    playerAnimation->ApplyPetrifyGrayscale(false);
    // A unit that is leaving or inactive gets no walk and stays frozen here;
    // UnitAnimation::OnEnabled lets the pose go on when it is next shown.
    if (forEntityHide || !Object().IsActive())
        return;
    playerAnimation->SkipInitialAndPlayWalk(); // his own figure may just have come back
    playerAnimation->StopAnimation(false);
}

// --- clones ---------------------------------------------------------------------------------------------------------

void Player::BeginAsBattleSplitClone()
{
    EndEntrance();
    playerAnimation->SkipInitialAndPlayWalk();
}

// Puts a weaker copy of him on the field for keepTime seconds. Attack and full health are his
// present ones times share: with share 0.5, a hero of 40 attack and 200 health gets a clone of 20
// and 100. The dead, and units without data, make none.
void Player::HeroSkill_Clone(float share, float keepTime)
{
    const auto data = gfPlayer->GetPlayerData();
    if (!data || playerHealth->isDead)
        return;

    const float y = Random::Range(-1.0f, 1.0f), x = Random::Range(-2.0f, 2.0f);
    // The id is drawn here because the routine that later hides the clone knows it by nothing
    // else.
    const int id = Entity::GenerateSerialId();
    auto clone = std::make_shared<GFPlayerData>(id, data->DrPlayer->AssetName, *data->DrPlayer, gfPlayer->atk * share,
                                                gfPlayer->maxHealth * share, 0);
    // This mark makes SkillSummonedUnitHelper::ShouldSkipRecover leave the clone alone.
    clone->IsSkillSummonedUnit = true;
    clone->Position = Object().LocalPosition() + Vec3(x, y);
    clone->ApplySplitClonePresentation(CloneScale, false);

    // The flash has to come before the next call, which moves the data away and leaves the pointer
    // empty.
    ShowSpawnFlash(clone->Position);
    EntityExtension::ShowGFPlayer(std::move(clone));
    GameEntry::Base->StartRoutine(HideCloneAfterSeconds(id, keepTime));
}

// --- a hero's own skills --------------------------------------------------------------------------------------------

void Player::ShowSkillEffect(int effectId, float keepTime)
{
    Stop();
    // No handle is kept, so nothing here can end the effect before its keepTime is over.
    AttachedEffect().Show(Object(), effectId, keepTime);
}

void Player::HeroSkill_DoubleDamage(float keepTime)
{
    ShowSkillEffect(DoubleDamage, keepTime);
}

void Player::HeroSkill_BerserkSkill(float keepTime)
{
    ShowSkillEffect(Berserk, keepTime);
}

void Player::HeroSkill_KnockbackArea(float keepTime)
{
    ShowSkillEffect(Knockback, keepTime);
}

// Sound and effect both wait for BoostShowDelay, so keepTime is handed over one second after the
// call. The values are captured by copy because the arguments are gone by then. A soundId of 0
// means silence.
void Player::ShowBoost(int effectId, float keepTime, int soundId)
{
    CallAfter(BoostShowDelay, [this, effectId, keepTime, soundId] {
        if (soundId != 0)
            SoundExtension::PlaySound(soundId);
        AttachedEffect boost;
        boost.Show(Object(), effectId, keepTime);
        // Only this boost can be ended early, by DecGodModeSkill, so only its handle is kept. It
        // is copied after Show, when it stands for the running effect.
        if (effectId == GodMode)
            m_GodMode = boost;
    });
}

void Player::HeroSkill_AddAtkSkill(float keepTime, int soundId)
{
    ShowBoost(AttackBoost, keepTime, soundId);
}

void Player::HeroSkill_AddHpSkill(float keepTime, int soundId)
{
    ShowBoost(LifeBoost, keepTime, soundId);
}

void Player::HeroSkill_AddAtkHpSkill(float keepTime, int soundId)
{
    ShowBoost(StatBoost, keepTime, soundId);
}

void Player::HeroSkill_GodModeSkill(float keepTime, int soundId)
{
    ShowBoost(GodMode, keepTime, soundId);
}

void Player::DecGodModeSkill()
{
    m_GodMode.Hide();
}

} // namespace Corvane
