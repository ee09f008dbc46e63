#include "battle/entities/SunDrops.h"

#include "battle/entities/EntityExtension.h"
#include "core/GameEntry.h"
#include "core/UISoundManager.h"
#include "core/entities/EntityHideGuard.h"
#include "engine/base/Random.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Fields.h"
#include "guides/CommonItemComponent.h"
#include "rewards/Counters.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(SunDrops);

namespace
{

constexpr int FoodInSun = 1;

} // namespace

void SunDrops::Describe(engine::Fields& f)
{
    f("dropSpeed", dropSpeed);
    f("moveSpeed", moveSpeed);
    f("Sun", m_Sun);
    f("Food", m_Food);
}

void SunDrops::OnShow(const framework::UserData& userData)
{
    Entity::OnShow(userData);
    m_State = State::Falling;
    SetOpen(false);
    randomY = engine::Random::Range(-7.0f, -6.0f);
    targetPosition = CounterInWorld();
}

void SunDrops::SetOpen(bool isOpen)
{
    m_Sun->SetActive(!isOpen);
    m_Food->SetActive(isOpen);
}

engine::Vec3 SunDrops::CounterInWorld()
{
    const engine::SceneObject* counter = Counters::Get(Counter::BattleFood);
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
            Land();
        else
            Object().SetPosition(place - engine::Vec3(0, dropSpeed * elapsed));
        break;
    case State::Flying: {
        const engine::Vec2 way = targetPosition.XY() - place.XY();
        const float step = std::min(moveSpeed * elapsed, way.Length());
        if (way.Length() - step < 1) {
            HideSun();
            CurrencyManager::Instance().AddFood(FoodInSun);
        }
        else
            Object().SetPosition(place + engine::Vec3(way / way.Length() * step));
        break;
    }
    default:
        break;
    }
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
        arrow->Object().SetLocalPosition({0, 1.8f, 0}); // in units of the field
        arrow->Object().SetLocalScale({0.04f, -0.04f, 1});
    }
}

void SunDrops::ClickSun()
{
    if (m_State != State::Falling && m_State != State::Landed)
        return;
    m_State = State::Flying;
    SetOpen(true);
    EntityExtension::ShowFoodGain(Object().Position(), FoodInSun);
    guideArrowUpgradle.Reset();
    if (CurrencyManager& store = CurrencyManager::Instance(); store.IsSunGuide(false))
        store.IsSunGuide(true);
    UISoundManager::PlaySunSound();
}

void SunDrops::OnHide(bool isShutdown, const framework::UserData& userData)
{
    CurrencyManager& store = CurrencyManager::Instance();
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
