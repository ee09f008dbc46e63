#include "collection/AttributeChangingForm.h"

#include "boosts/BoostText.h"
#include "boosts/RevealForm.h"
#include "collection/PlayerAttributeManager.h"
#include "core/GameEntry.h"
#include "core/screens/UIExtension.h"
#include "engine/base/Clock.h"
#include "engine/scene/Fields.h"

namespace Corvane
{

REGISTER_COMPONENT(AttributeChangingForm);

namespace
{

constexpr double DelaySeconds = 0.1, ShownSeconds = 2.5;
constexpr float HighestTop = 246, LowestBottom = 8, ButtonsBegin = 276, AboveButtons = 656;

bool ArePrizesShown()
{
    return std::ranges::any_of(GameEntry::UI->GetAllLoadedUIForms(),
                               [](const auto& form) { return dynamic_cast<const RevealForm*>(form.Get()); });
}

} // namespace

void AttributeChangingForm::Describe(engine::Fields& f)
{
    f("attributeList", attributeList);
    f("Rows", m_Rows);
}

void AttributeChangingForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    StartRoutine(TellAll());
}

// Whatever rises in the meantime takes the place of what is told already.
engine::Routine AttributeChangingForm::TellAll()
{
    while (AreIncreasesUntold()) {
        Tell({});
        co_await engine::Seconds(DelaySeconds); // the prizes that raised it open in the meantime
        co_await engine::Until([] { return !ArePrizesShown(); });
        Tell(TakeIncreases());
        m_CanvasGroup->SetAlpha(1);
        const double end = engine::Clock::GameTime() + ShownSeconds;
        co_await engine::Until([end] {
            return AreIncreasesUntold() || ArePrizesShown() || engine::Clock::GameTime() >= end; // the next prizes
        });
        if (!AreIncreasesUntold())
            co_await UIExtension::FadeToAlpha(m_CanvasGroup, 0, FadeTime);
    }
    Close(true);
}

void AttributeChangingForm::Tell(const Boosts& increases)
{
    const auto totals = PlayerAttributeManager::GetBoosts();
    for (const auto& row : attributeList) {
        row->Object().SetActive(false); // so that it fades in
        const auto attribute = row->Attribute();
        if (const auto risen = attribute ? increases.find(*attribute) : increases.end(); risen != increases.end())
            row->Show(BoostText(*attribute, totals.at(*attribute)), IncreaseText(risen->second));
    }
    // One leaves the tabs free. Several grow down over them first, for the buttons of the next draw stand above. When
    // even that is not enough, they lie above the buttons.
    const float length = m_Rows->ContentLength();
    engine::RectTransform& place = *m_Rows->Object().Rect();
    place.SetSize({place.Size().x, length});
    const bool fitsBelow = LowestBottom + length <= ButtonsBegin;
    place.SetAnchoredPosition({0, fitsBelow ? std::max(LowestBottom, HighestTop - length) : AboveButtons});
}

} // namespace Corvane
