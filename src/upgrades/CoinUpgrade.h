#pragma once

#include "core/reports/SysLogEnum.h"
#include "engine/anim/Skeleton.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// Buys steps of something with coins: one with each tap, and one after the other while the button is held. The steps
// count for the building that the player lives in.
class CoinUpgrade : public engine::Component
{
public:
    void LoadData(); // reads how far the player is, and shows it

    // Whoever has drawn some cards already is shown where to get more coins. False for the others.
    static bool ShowCoinTips();
    // What happens where somebody wants to buy and has too few coins.
    static void AnswerShortage();

    void Describe(engine::Fields& f) override;
    void OnEnabled() override;
    void OnStarted() override;

protected:
    struct Step
    {
        int64_t price = 0;  // of the next one
        bool isMax = false; // there is no next one
        double value = 0;
        double boost = 1; // what the battle makes of the value
    };

    CoinUpgrade(std::string animation, SysLogEnum::ActionObject logged)
        : m_Animation(std::move(animation)), m_Logged(logged)
    {
    }

    virtual int Count() const = 0; // of the bought steps
    virtual void SaveCount(int count) = 0;
    virtual Step StepAt(int count) const = 0;
    virtual std::string Format(double value) const = 0;

    void OnTap(); // for the button's `tap`
    virtual void OnPointerDown();
    virtual void OnPointerUp();

    engine::Ref<engine::Text> m_ValueText, m_BoostText;
    engine::Ref<engine::Button> upgradeButton;

private:
    engine::Routine Repeat();
    void Upgrade();
    void Celebrate();
    void LogUpgrades();

    const std::string m_Animation;
    const SysLogEnum::ActionObject m_Logged;

    engine::Ref<engine::Text> priceText;
    engine::Ref<engine::SceneObject> m_Coin; // beside the price
    engine::Ref<engine::Skeleton> levelUpSkeleton;
    float longPressDuration = 0.5f, longPressInterval = 0.08f;

    Step m_Step;
    engine::RoutineHandle m_Repeat;
    bool m_HasRepeated = false; // in the present press, so that its end buys nothing more
    bool m_IsLogDue = false;
};

} // namespace Corvane
