/*
 * Drops a sun onto the field and turns a tap into food. The state runs from Falling through Landed
 * and Flying to Hidden, and a tap may cut the fall short. OnUpdate moves the sun in the two moving
 * states; ClickSun opens it and lifts it above the screens, and FlyOn adds the food on arrival.
 * The first sun may carry a guide arrow, which sunClick in CurrencyManager limits.
 */
#include "battle/entities/SunDrops.h"

#include "core/GameEntry.h"
#include "core/UISoundManager.h"
#include "core/entities/EntityHideGuard.h"
#include "engine/base/Random.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Text.h"
#include "guides/CommonItemComponent.h"
#include "rewards/AboveScreens.h"
#include "rewards/Counters.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"

#include <algorithm>
#include <fmt/format.h>
#include <limits>

namespace Corvane
{

REGISTER_COMPONENT(SunDrops);

namespace
{

constexpr int FoodInSun = 1;
constexpr float Radius = 1.2f;

} // namespace

void SunDrops::Describe(engine::Fields& f)
{
    f("dropSpeed", dropSpeed);
    f("moveSpeed", moveSpeed);
    f("Sun", m_Sun);
    f("Food", m_Food);
}

void SunDrops::OnInit(const framework::UserData& userData)
{
    Entity::OnInit(userData);
    m_Food->GetBelow<engine::Text>()->SetContent(fmt::format("+{}", FoodInSun));
}

void SunDrops::OnShow(const framework::UserData& userData)
{
    Entity::OnShow(userData);
    m_State = State::Falling;
    SetOpen(false);
    // The higher of the two wins. If the bar's edge lies at -6.9, LowestPlace gives -6.9 + 1.2 =
    // -5.7, and the sun lands there whatever was drawn.
    randomY = std::max(engine::Random::Range(-7.0f, -6.0f), LowestPlace());
}

// On a wide screen the food bar reaches up to the field.
float SunDrops::LowestPlace()
{
    const engine::Camera* camera = engine::Camera::Main();
    if (!FoodBar || !camera)
        return std::numeric_limits<float>::lowest();
    return camera->ScreenToWorld(FoodBar->Rect()->WorldCorners()[1]).y + Radius;
}

void SunDrops::SetOpen(bool isOpen)
{
    m_Sun->SetActive(!isOpen);
    m_Food->SetActive(isOpen);
}

void SunDrops::OnUpdate(float elapsed, float)
{
    const engine::Vec3 place = Object().Position();
    switch (m_State) {
    case State::Falling:
        if (place.y <= randomY)
            Land();
        else
            Object().SetPosition(place - engine::Vec3(0, dropSpeed * elapsed));
        break;
    case State::Flying:
        FlyOn(elapsed);
        break;
    default:
        break;
    }
}

// Above the screens, by their pixels.
void SunDrops::FlyOn(float elapsed)
{
    const engine::SceneObject* counter = Counters::Get(Counter::BattleFood);
    const engine::Vec3 place = Object().Position();
    // Without a counter the way is zero, so the flight ends in this update and the food still
    // counts.
    const engine::Vec2 way = counter ? counter->Position().XY() - place.XY() : engine::Vec2();
    // Capped at the distance left, so it can't overshoot. With m_Unit 50, speed 30 and 0.02 s the
    // step is 30 pixels; from 70 pixels away 40 remain, less than one unit, and the sun has
    // arrived.
    const float step = std::min(moveSpeed * m_Unit * elapsed, way.Length());
    if (way.Length() - step < m_Unit) {
        // The state turns Hidden here, so a further update can't add the same food again.
        HideSun();
        BattleState::AddFood(FoodInSun);
    } else
        Object().SetPosition(place + engine::Vec3(way / way.Length() * step));
}

void SunDrops::Land()
{
    m_State = State::Landed;
    CurrencyManager& store = CurrencyManager::Instance();
    if (store.sunClick)
        return;
    guideArrowUpgradle = GameEntry::CommonItem->ShowGuideArrow(Object(), 0, 0, -1);
    if (GuideArrow* arrow = guideArrowUpgradle.Get()) {
        store.sunClick = 1; // one arrow a battle
        arrow->Object().SetLocalPosition({0, 2.5f, 0}); // in units of the field, above the rays
        arrow->Object().SetLocalScale({0.04f, -0.04f, 1});
    }
}

void SunDrops::ClickSun()
{
    // Further taps during the flight are ignored, so the sun is lifted and its sound played once.
    if (m_State != State::Falling && m_State != State::Landed)
        return;
    m_State = State::Flying;
    SetOpen(true);
    guideArrowUpgradle.Reset();
    m_Unit = AboveScreens::Lift(Object());
    if (CurrencyManager& store = CurrencyManager::Instance(); store.IsSunGuide(false))
        store.IsSunGuide(true);
    UISoundManager::PlaySunSound();
}

void SunDrops::OnHide(bool isShutdown, const framework::UserData& userData)
{
    CurrencyManager& store = CurrencyManager::Instance();
    // Reset tells whether an arrow was still out. ClickSun has already returned it for a tapped
    // sun, so only an untapped one can clear sunClick.
    if (guideArrowUpgradle.Reset() && store.IsSunGuide(false))
        store.sunClick = 0; // he has taken none yet: the next battle shows it again
    Entity::OnHide(isShutdown, userData);
}

void SunDrops::HideSun()
{
    m_State = State::Hidden;
    EntityHideGuard::TryHideEntity(this);
}

} // namespace Corvane
