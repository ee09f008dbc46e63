#include "guides/MenuEntry.h"

#include "badges/RedPointManager.h"
#include "engine/base/EnumNames.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/SecondTap.h"
#include "engine/ui/Touch.h"
#include "guides/NewThing.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(MenuEntry);

void MenuEntry::Describe(engine::Fields& f)
{
    f("gate", m_Gate);
    f("badge", m_Badge);
    f("guide", m_GuideKey);
    f("arrowBelow", m_IsArrowBelow);
    f("daily", m_IsDaily);
}

bool MenuEntry::IsOpen() const
{
    return CurrencyManager::Instance().IsCommonOpen(m_Gate);
}

void MenuEntry::Refresh()
{
    Object().SetActive(IsOpen());
    const auto badge = engine::EnumNames::Find<RedPointId>(m_Badge);
    if (!badge || !IsShown())
        return;
    const int now = m_IsDaily ? s_Days : s_Visits;
    const bool isNews = std::exchange(m_Told, now) != now;
    if (isNews || !RedPointManager::IsDue(*badge))
        RedPointManager::Refresh(*badge);
}

void MenuEntry::OnEnabled()
{
    StartRoutine(GuidePlayer());
}

void MenuEntry::OnCreated()
{
    auto* button = Object().GetBelow<engine::Button>();
    button->OnClick.Add(this, &MenuEntry::HandleClick);
    m_Button = &button->Object();
}

bool MenuEntry::IsGuideDue() const
{
    return !m_GuideKey.empty() && SavedState::LoadKey(m_GuideKey, 0) == 0;
}

// One that stays free for a moment has nothing above it, no other guide either.
engine::Routine MenuEntry::GuidePlayer()
{
    constexpr double FreeSeconds = 0.5;
    bool wasFree = false;
    while (IsGuideDue()) {
        const bool isFree = engine::Touch::CanTap(*m_Button);
        if (isFree && wasFree && NewThing::IsFor(this) &&
            m_Guide.Show({.Target = m_Button.Get(),
                          .ArrowOffsetY = m_IsArrowBelow ? -150.0f : 150.0f,
                          .ArrowScaleY = m_IsArrowBelow ? 1.0f : -1.0f}))
            NewThing::Take(this);
        wasFree = isFree;
        co_await engine::Seconds(FreeSeconds);
    }
}

// What it opens takes a moment to appear: until then another thumb could open a second screen.
void MenuEntry::HandleClick()
{
    engine::Touch::ReleaseAll();
    engine::SecondTap::Ignore();
    EndGuide();
}

// Whoever has found an entry needs no guide to it, whether or not one was shown.
void MenuEntry::EndGuide()
{
    m_Guide.Hide();
    if (IsGuideDue())
        SavedState::SaveKey(m_GuideKey, 1, false);
}

} // namespace Corvane
