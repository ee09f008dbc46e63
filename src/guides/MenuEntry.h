#pragma once

#include "guides/GuideStep.h"

#include <string>

namespace Corvane
{

// An entry of the main screen, which stands there once its feature is open:
//
//   wheelSpin: { use: Entry, tap: Open(117), components: { MenuEntry: { gate: 19, badge: WheelSpin } } }
//
// The gate is a row of the table SystemOpen. What the badge told is no news any more once somebody has looked, until
// the next battle or day, or with `daily: true` the next day; a feature that earns something lights it itself.
// `guide: Setting.WheelSpin` leads the player here once, and remembers it under that key. What a feature needs beyond
// that, it derives in its own room.
class MenuEntry : public engine::Component
{
public:
    // Once, also while it is closed: subscribes to what may open, close or change it.
    virtual void Follow() {}
    // With each visit to the main screen, and each minute.
    virtual void Refresh();

    // What waits is worth telling again.
    static void BeginVisit() { ++s_Visits; }
    static void BeginDay()
    {
        BeginVisit();
        ++s_Days;
    }

    void Describe(engine::Fields& f) override;
    void OnCreated() override;
    void OnEnabled() override;

protected:
    virtual bool IsOpen() const;
    bool IsShown() const { return Object().IsActiveSelf(); }

private:
    bool IsGuideDue() const;
    engine::Routine GuidePlayer();
    void EndGuide();
    void HandleClick();

    engine::Ref<engine::SceneObject> m_Button;
    int m_Gate = 0;
    std::string m_Badge, m_GuideKey;
    bool m_IsArrowBelow = false, m_IsDaily = false;
    static inline int s_Visits = 1, s_Days = 1;
    int m_Told = 0; // the visit or day of its last news
    GuideStep m_Guide;
};

} // namespace Corvane
