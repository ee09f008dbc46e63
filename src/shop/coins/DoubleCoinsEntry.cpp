/*
 * Puts the double coins into the menu with their time left, and opens their screen. The clock
 * routine, a changed coin multiplier and a press all go through Refresh. IsOpen adds to the base's
 * condition that the time is not over.
 */
#include "core/screens/UIExtension.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Text.h"
#include "guides/MenuEntry.h"
#include "shop/coins/DoubleCoinManager.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

class DoubleCoinsEntry : public MenuEntry
{
public:
    void Describe(engine::Fields& f) override
    {
        MenuEntry::Describe(f);
        f("doubleCoinsText", m_TimeLeft);
        f("Open", &DoubleCoinsEntry::Open);
    }

    void Refresh() override
    {
        MenuEntry::Refresh();
        // Before the time has begun there is no text, and the label keeps the one it has.
        if (const auto left = DoubleCoinManager::CalculateTimeDifference())
            m_TimeLeft->SetContent(*left);
    }

    void Open()
    {
        // The last tick may be ten seconds old, so the state is brought up to date before IsShown
        // is asked.
        Refresh();
        if (IsShown())
            UIExtension::OpenUIForm(UIFormId::DoubleCoinsForm);
    }

    void OnEnabled() override
    {
        MenuEntry::OnEnabled();
        StartRoutine(FollowClock());
    }

    void Follow() override
    {
        m_Events += CurrencyManager::OnBattleCoinMultiply.Subscribe([this] { Refresh(); });
    }

private:
    bool IsOpen() const override { return MenuEntry::IsOpen() && !DoubleCoinManager::IsOver(); }

    engine::Routine FollowClock()
    {
        while (true) {
            co_await engine::NextFrame();
            Refresh();
            co_await engine::Seconds(10);
        }
    }

    engine::Ref<engine::Text> m_TimeLeft;
};

REGISTER_COMPONENT(DoubleCoinsEntry);

} // namespace Corvane
