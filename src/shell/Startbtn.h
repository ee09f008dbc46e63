#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "guides/GuideArrow.h"

#include <array>
#include <optional>

namespace Corvane
{

// The start button of the main screen, with an arrow on each side that leads to the neighbouring stage.
//
// It also brings home what the last battle has earned. While that flies to its counters it still stands in the battle
// counters, which are saved, and changes over to the wallet in one piece: whatever comes between, it is credited once.
class Startbtn : public engine::Component
{
public:
    void StartGame();
    void LeftClick() { SwitchMap(-1); }
    void RightClick() { SwitchMap(1); }

    void Describe(engine::Fields& f) override;
    void OnEnabled() override { Init(); }
    void OnStarted() override { Init(); }
    void OnDisabled() override;

private:
    static constexpr size_t EarningCount = 4;

    void Init();
    engine::Routine AddBattleCoin(size_t earning);
    void ShowFlyingIcon(size_t earning, int ofIcons) const;
    void Credit(size_t earning);
    static void CheckSkipTimeline();

    engine::Routine StartInNewestCamp();
    void BeginBattle();

    void SwitchMap(int direction);
    void HandleRLMapLoaded();
    void ShowStage(); // and the ways on from it
    void PointToPurse();
    void ShowAdvice();
    void SetSwitching(bool switching);
    void SetBoxStatus();

    engine::Ref<engine::Button> LeftBtn, RightBtn;
    engine::Ref<engine::SceneObject> TopBarObj, LeftBoxIconObj, RightBoxIconObj, m_Advice;

    std::array<double, EarningCount> m_Flying{}; // and not credited yet
    std::optional<int> m_DefeatsBefore;          // the battle that has begun here
    int m_DefeatsInARow = 0;
    engine::RoutineHandle m_Asking;              // whether another device has gone on
    GuideArrowLoan m_Hand;
    bool InitOnce = false;
    bool isSwitching = false;
};

} // namespace Corvane
