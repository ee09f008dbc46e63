#pragma once

#include "engine/ui/Control.h"

#include <string>
#include <vector>

namespace engine
{

// Is on or off, and shows some objects only while it is on, others only while it is off:
//
//   Toggle: { isOn: true, shows: [UpgradesPage], hides: [Cross] }
//
// Below a ToggleGroup exactly one toggle is on.
class Toggle : public Control
{
public:
    // Raised only when the value changes, by a tap or by code.
    Listeners<bool> OnChanged;

    bool IsOn() const { return m_IsOn; }
    void SetOn(bool on);

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnPointerClick(const Pointer&) override;

private:
    void Show() const;

    bool m_IsOn = false;
    std::vector<std::string> m_Shows, m_Hides;
};

} // namespace engine
