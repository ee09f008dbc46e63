#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "events/rush/RushMode.h"

namespace Corvane
{

// A rush mode on the dungeons' tab. Who comes back from one of its battles is led on to its screen, which credits what
// he has won.
class RushEntry : public engine::Component
{
public:
    void Open();

    void Describe(engine::Fields& f) override;
    void OnEnabled() override;
    void OnDisabled() override;

protected:
    // A mode without a gate is always open.
    explicit RushEntry(const RushMode& mode, bool (PlayerGates::*isOpen)() const = nullptr)
        : m_Mode(mode), m_IsOpen(isOpen)
    {
    }

private:
    void UpdateTimes();

    const RushMode& m_Mode;
    bool (PlayerGates::*const m_IsOpen)() const;
    engine::Ref<engine::SceneObject> m_Content, m_Closed; // one of them is shown
    engine::Ref<engine::SceneObject> m_KeysObj, m_VideoObj;
    engine::Ref<engine::Text> m_KeysText, m_VideoText, m_Prizes;
    engine::Ref<engine::Button> m_EnterButton;
};

class ZombieRush : public RushEntry
{
public:
    ZombieRush() : RushEntry(RushMode::Zombie) {}
};

class RomeRush : public RushEntry
{
public:
    RomeRush() : RushEntry(RushMode::Rome, &PlayerGates::IsRomeOpen) {}
};

class BossRush : public RushEntry
{
public:
    BossRush() : RushEntry(RushMode::Boss, &PlayerGates::IsBossOpen) {}
};

} // namespace Corvane
