#pragma once

#include "battle/entities/EntityData.h"
#include "engine/ui/Touch.h"
#include "guides/GuideArrow.h"

namespace Corvane
{

// A falling sun that carries a drumstick: tapped, it bursts, and the food flies to its counter.
class SunDrops : public Entity, public engine::TouchListener
{
public:
    static inline engine::Ref<engine::SceneObject> FoodBar; // it lands above this

    void ClickSun();

    void Describe(engine::Fields& f) override;
    void OnInit(const framework::UserData& userData) override;
    void OnShow(const framework::UserData& userData) override;
    void OnHide(bool isShutdown, const framework::UserData& userData) override;
    void OnUpdate(float elapsed, float realElapsed) override;
    void OnPointerDown(const engine::Pointer&) override { ClickSun(); }

private:
    enum class State
    {
        Falling,
        Landed,
        Flying,
        Hidden,
    };

    void SetOpen(bool isOpen);
    void Land();
    void FlyOn(float elapsed);
    static float LowestPlace();
    void HideSun();

    float dropSpeed = 4, moveSpeed = 30; // units a second
    float randomY = 0;                   // where it lands
    float m_Unit = 1;                    // in pixels, once it flies above the screens
    engine::Ref<engine::SceneObject> m_Sun, m_Food;
    State m_State = State::Hidden;
    GuideArrowLoan guideArrowUpgradle; // the first sun of a player says that it wants to be tapped
};

} // namespace Corvane
