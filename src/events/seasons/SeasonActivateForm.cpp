/*
 * Shows what an activated season brings and activates it on a press. Opening fills in the season's
 * number, the time left and the rewards; Activate saves the new state, tells the listeners and
 * closes. The second form adds the reward level and otherwise uses the same path.
 */
#include "events/seasons/SeasonActivateForm.h"

#include "core/UISoundManager.h"
#include "engine/scene/Fields.h"
#include "framework/settings/SettingComponent.h"
#include "rewards/SeasonPayRewardItem.h"
#include "shop/medals/PayMoreManager.h"
#include "state/SeasonManager.h"

namespace Corvane
{

REGISTER_COMPONENT(SeasonActivateForm);
REGISTER_COMPONENT(SeasonUpActivateForm);

void SeasonActivateForm::Describe(engine::Fields& f)
{
    f("seasonTime1", seasonTime1);
    f("seasonTime2", seasonTime2);
    f("seasonPayRewardList", seasonPayRewardList);
    f("activateButton", activateButton);
    f("Activate", &SeasonActivateForm::Activate);
}

void SeasonActivateForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    UISoundManager::PlayButtonClickSound();
    seasonTime1->Fill(std::to_string(SeasonManager::CaculateCycleNum()));
    // When no time can be given, the text is left empty.
    seasonTime2->SetContent(SeasonManager::CalculateTimeDifference(SeasonManager::seasonTime).value_or(""));
    SeasonPayRewardItem::ShowAmounts(*seasonPayRewardList, GetRewards());
}

void SeasonActivateForm::Activate()
{
    // The season may have ended while the form was open, and a second press must not count the
    // offer again.
    if (!SeasonManager::SeasonOpen() || SeasonManager::GetSeasonActivate())
        return;
    {
        // The inner block ends the hold before the event is raised, so listeners run after both
        // changes are made and no longer under it.
        const framework::HoldSaves together;
        SeasonManager::SaveSeasonActivate();
        PayMoreManager::CountOffer(Shop::Season, activateButton->Object());
    }
    OnSeasonPayInSuccess.Raise();
    Close();
}

void SeasonUpActivateForm::Describe(engine::Fields& f)
{
    // Binds the base's fields as well, and with them the button's call to Activate.
    SeasonActivateForm::Describe(f);
    f("seasonRewardLevel", seasonRewardLevel);
}

void SeasonUpActivateForm::OnOpen(const framework::UserData& userData)
{
    SeasonActivateForm::OnOpen(userData);
    seasonRewardLevel->SetContent(std::to_string(SeasonRewardManager::GetLevel()));
}

} // namespace Corvane
