/*
 * Takes the blows for a base and shows what they do. TakeDamage turns away what comes after the
 * fall and sends the rest, once or as a combo, to the derived class's ApplySingleDamage, which has
 * SetHealth, ShowDamage, Flash, Fall and Settle at hand for its answer. Combos, flashes and the
 * shake run as routines across frames, so they check again after a wait whether the base still
 * lives or the house or camera is still there.
 */
#include "battle/bases/BaseHealth.h"

#include "battle/entities/Building.h"
#include "battle/entities/EntityExtension.h"
#include "core/SoundExtension.h"
#include "core/screens/UIExtension.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Fields.h"

namespace Corvane
{

using engine::Clock;
using engine::Random;
using engine::Seconds;
using engine::Vec3;

namespace
{

constexpr int DamageNumber = 70015, BaseFalls = 70003, BaseFallsSound = 20002;
constexpr float RubbleTime = 600; // until the battlefield is cleared
constexpr float DustTime = 0.12f; // until the dust covers the house
constexpr double SettlementsApart = 5;

} // namespace

void BaseHealth::Describe(engine::Fields& f)
{
    f("_healthObj", _healthObj);
    f("flashCount", flashCount);
    f("flashColor", flashColor);
    f("degreeNum", degreeNum);
    f("intervalTime", intervalTime);
    f("shakeDuration", shakeDuration);
    f("shakeMagnitude", shakeMagnitude);
}

void BaseHealth::TakeDamage(const DamageData& damageData)
{
    if (isDead || !CanFall())
        return;
    if (damageData.IsCombo())
        StartRoutine(ApplyComboDamage(damageData));
    else
        ApplySingleDamage(damageData);
}

engine::Routine BaseHealth::ApplyComboDamage(DamageData hit)
{
    // The hit is a copy because the routine outlives the call. Three blows wait for intervals 0
    // and 1, so HitIntervals needs at least HitCount - 1 entries.
    for (int i = 0; i < hit.HitCount && !isDead; ++i) {
        ApplySingleDamage(hit);
        if (i + 1 < hit.HitCount)
            co_await Seconds(hit.HitIntervals[i]);
    }
}

void BaseHealth::SetHealth(double health)
{
    currentHealth = health;
    _healthObj->SetNumber(health);
}

void BaseHealth::ShowDamage(double damage, HitType type, int direction) const
{
    const auto number =
        std::make_shared<BloodNumData>(Entity::GenerateSerialId(), DamageNumber, direction, damage, type);
    const Vec3 place = _healthObj->Object().Position();
    number->Position = {place.x + Random::Range(-1.0f, 1.0f), place.y, -20};
    number->KeepTime = 2;
    number->OnHouse = true;
    EntityExtension::ShowBloodNum(number);
}

// In a crowd the blows come so fast that each would cut the last one's flash short, and leave the house white for good.
void BaseHealth::Flash()
{
    if (!m_Flash.IsRunning())
        m_Flash = StartRoutine(FlashRoutine());
}

// The house may fall or be exchanged meanwhile, so it is asked for anew each time.
engine::Routine BaseHealth::FlashRoutine()
{
    // Below zero counts as one flash, and zero gives none. With the defaults of 0.8 and 0.1 one
    // flash is 0.1 seconds of colour, then 0.1 seconds without.
    const int flashes = flashCount < 0 ? 1 : flashCount;
    for (int i = 0; i < flashes; ++i)
        for (const float phase : {degreeNum, 0.0f}) {
            Building* house = ShownBuilding();
            if (!house)
                co_return;
            house->SetFill(flashColor, phase);
            co_await Seconds(intervalTime);
        }
}

void BaseHealth::Fall()
{
    // Set before all else, so that a combo still running stops before its next blow.
    isDead = true;
    _healthObj->Object().SetActive(false);
    StartRoutine(ShakeScreen());

    const Building* house = ShownBuilding();
    EntityExtension::ShowEffect(BaseFalls, house ? house->Middle() : Object().LocalPosition(), RubbleTime);
    SoundExtension::PlaySound(BaseFallsSound);
    SoundExtension::HushMusic();
    CallAfter(DustTime, [this] { HideBuilding(); });
}

engine::Routine BaseHealth::ShakeScreen()
{
    const engine::Ref<engine::Camera> camera = engine::Camera::Main();
    if (!camera)
        co_return;
    const Vec3 place = camera->Object().Position();
    for (float elapsed = 0; elapsed < shakeDuration && camera; elapsed += Clock::UnscaledDelta()) {
        const float aside = Random::Range(-1.0f, 1.0f), up = Random::Range(-1.0f, 1.0f);
        // Counted from the remembered place and not from the last one, or the camera would drift
        // away.
        camera->Object().SetPosition(place + Vec3(aside, up) * shakeMagnitude);
        co_await engine::NextFrame();
    }
    if (camera)
        camera->Object().SetPosition(place);
}

void BaseHealth::Settle(bool isFail, float seconds)
{
    // The start value of -5 lets a settlement through even at time 0, since 0 + 5 is not below 5;
    // after one at 12 the next can come at 17.
    if (Clock::GameTime() - lastTriggerTime < SettlementsApart) {
        engine::Log::Info("The battle is being settled already.");
        return;
    }
    lastTriggerTime = Clock::GameTime();
    m_Settling = StartRoutine(OpenSettlement(isFail, seconds));
}

engine::Routine BaseHealth::OpenSettlement(bool isFail, float seconds)
{
    co_await Seconds(seconds);
    UIExtension::OpenUIForm(UIFormId::LevelCompleteForm, isFail);
}

} // namespace Corvane
