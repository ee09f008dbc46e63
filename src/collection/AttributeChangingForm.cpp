#include "collection/AttributeChangingForm.h"

#include "boosts/BoostText.h"
#include "boosts/RevealForm.h"
#include "collection/PlayerAttributeManager.h"
#include "core/GameEntry.h"
#include "engine/scene/Fields.h"

namespace Corvane
{

REGISTER_COMPONENT(AttributeChangingForm);

namespace
{

constexpr double DelaySeconds = 0.1, ShownSeconds = 2.5;

bool ArePrizesShown()
{
    return std::ranges::any_of(GameEntry::UI->GetAllLoadedUIForms(),
                               [](const auto& form) { return dynamic_cast<const RevealForm*>(form.Get()); });
}

} // namespace

void AttributeChangingForm::Describe(engine::Fields& f)
{
    f("attributeList", attributeList);
}

void AttributeChangingForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    StartRoutine(ShowFor(userData.Or(AttributeChanges())));
}

engine::Routine AttributeChangingForm::ShowFor(AttributeChanges changes)
{
    co_await engine::Seconds(DelaySeconds); // the prizes that raised it open in the meantime
    co_await engine::Until([] { return !ArePrizesShown(); });

    const auto totals = PlayerAttributeManager::GetBoosts();
    for (const auto& row : attributeList) {
        const auto attribute = row->Attribute();
        const auto change = attribute ? changes.find(*attribute) : changes.end();
        if (change != changes.end())
            row->Show(BoostText(*attribute, totals.at(*attribute)), IncreaseText(*attribute, change->second.Increase));
    }
    co_await engine::Seconds(ShownSeconds);
    Close();
}

void AttributeChangingForm::OnClose(bool isShutdown, const framework::UserData& userData)
{
    for (const auto& row : attributeList)
        row->Object().SetActive(false);
    UGuiForm::OnClose(isShutdown, userData);
}

} // namespace Corvane
