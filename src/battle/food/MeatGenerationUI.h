#pragma once

#include "engine/anim/TweenAnimation.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "guides/GuideArrow.h"
#include "state/BattleState.h"

#include <array>

namespace Corvane
{

struct DRPlayer;

// The food bar: produces the battle's food, and sends soldiers for it. It alone holds the count; whoever gives or takes
// food does so through BattleState::AddFood.
class MeatGenerationUI : public engine::Component
{
public:
    int GetPlayerMeat(int index) const; // what the soldier of slot 1, 2 or 3 costs
    void OnSpawnButtonClick2(int index);
    void LevelExitFormBtn();

    void Describe(engine::Fields& f) override;
    void OnEnabled() override;
    void OnStarted() override;
    void OnDisabled() override { guideArrow.Reset(); }
    void OnStep() override;

private:
    struct Slot
    {
        engine::Ref<engine::SceneObject> object;
        engine::Ref<engine::Button> button;
        engine::Ref<engine::Image> icon, nameBg, background;
        engine::Ref<engine::Text> name, cost;
        const DRPlayer* unit = nullptr; // of the battle that is going on
    };

    void SetPlayerData();
    void UpdateUI();
    void CheackGuide();
    engine::Routine GuideToFirstSoldier();
    void HideGuideArrow();
    void HandleFoodUpgrade(int addNum);

    engine::Ref<engine::Image> meatFillImage;
    engine::Ref<engine::Text> meatCountText;
    engine::Ref<engine::SceneObject> m_Board;
    engine::Ref<engine::TweenAnimation> m_Arrival; // food that was given hops into the bar
    engine::Ref<engine::Button> exitButton;
    std::array<Slot, 3> m_Slots;

    GuideArrowLoan guideArrow; // to the first soldier of a new player
    float m_GuideArrowWaitTime = 7.5f;

    float zrFoodSpeed = 0.8f; // food a second in the rush levels
    float curFoodSpeed = 0;
    float currentFillRate = 0; // the part of the next food that is there
    int meatCount = 0;
};

} // namespace Corvane
