/*
 * Shows what a finished season still owes the player and pays it out at one press. OnOpen fills
 * the list from SeasonRewardManager; GetReward claims the remainder, lets a season that is already
 * open begin, and closes the screen.
 */
#include "core/UISoundManager.h"
#include "core/screens/UGuiForm.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Text.h"
#include "events/seasons/SeasonRewardManager.h"
#include "framework/settings/SettingComponent.h"
#include "rewards/SeasonPayRewardItem.h"
#include "state/CurrencyManager.h"
#include "state/SeasonManager.h"

namespace Corvane
{

// Hands out what was left on the track when the season ended. It is opened only while there is something.
class SeasonEndedForm : public UGuiForm
{
public:
    void Describe(engine::Fields& f) override
    {
        f("seasonTime", seasonTime);
        f("seasonPayRewardList", seasonPayRewardList);
        f("getRewardButton", getRewardButton);
        f("GetReward", &SeasonEndedForm::GetReward);
    }

    void OnOpen(const framework::UserData& userData) override
    {
        UGuiForm::OnOpen(userData);
        UISoundManager::PlayButtonClickSound();
        const auto season = SeasonManager::FindMaxSeasonInfo();
        // Without a season record the number shown is 1.
        seasonTime->Fill(std::to_string(season ? season->sessonCycleIndex : 1));
        SeasonPayRewardItem::ShowAmounts(*seasonPayRewardList, SeasonRewardManager::GetRemainRewardList());
    }

    void GetReward()
    {
        // Lives until the method returns, so it spans both the claim and the start of the next
        // season.
        const framework::HoldSaves together;
        SeasonRewardManager::GetRemainRewardAll(*getRewardButton);
        if (SeasonManager::SeasonOpen()) { // the next one, which has waited for this
            SeasonManager::CheckNeedInitData();
            // SeasonEntry listens to this signal and redraws its badge and texts, so the menu
            // shows the new season without waiting for its own Refresh.
            CurrencyManager::OnDovelBottle.Raise();
        }
        Close();
    }

private:
    engine::Ref<engine::Text> seasonTime;
    engine::Ref<engine::SceneObject> seasonPayRewardList, getRewardButton;
};

REGISTER_COMPONENT(SeasonEndedForm);

} // namespace Corvane
