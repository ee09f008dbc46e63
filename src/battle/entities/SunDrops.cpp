#include "battle/entities/SunDrops.h"

#include "battle/cleanup/EntityHideGuard.h"
#include "core/UISoundManager.h"
#include "engine/base/Random.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Fields.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(SunDrops);

void SunDrops::Describe(engine::Fields& f)
{
    f("dropSpeed", dropSpeed);
    f("moveSpeed", moveSpeed);
}

void SunDrops::OnShow(const framework::UserData& userData)
{
    Entity::OnShow(userData);
    m_State = State::Falling;
    randomY = engine::Random::Range(-7.0f, -6.0f);
    targetPosition = CounterInWorld();
}

engine::Vec3 SunDrops::CounterInWorld()
{
    const engine::SceneObject* counter = CurrencyManager::Instance().GetSunDropObject();
    const engine::Camera* camera = engine::Camera::Main();
    if (!counter || !camera)
        return {};
    const engine::Vec3 pixels = counter->Position();
    return camera->ScreenToWorld({pixels.x, pixels.y, 1});
}

void SunDrops::OnUpdate(float elapsed, float)
{
    const engine::Vec3 place = Object().Position();
    switch (m_State) {
    case State::Falling:
        if (place.y <= randomY)
            m_State = State::Landed;
        else
            Object().SetPosition(place - engine::Vec3(0, dropSpeed * elapsed));
        break;
    case State::Flying: {
        const engine::Vec2 way = targetPosition.XY() - place.XY();
        const float step = std::min(moveSpeed * elapsed, way.Length());
        if (way.Length() - step < 1) {
            HideSun();
            CurrencyManager::Instance().AddFood(1);
        }
        else
            Object().SetPosition(place + engine::Vec3(way / way.Length() * step));
        break;
    }
    default:
        break;
    }
}

void SunDrops::ClickSun()
{
    if (m_State != State::Falling && m_State != State::Landed)
        return;
    m_State = State::Flying;
    UISoundManager::PlaySunSound();
}

void SunDrops::HideSun()
{
    m_State = State::Hidden;
    EntityHideGuard::TryHideEntity(this);
}

} // namespace Corvane
