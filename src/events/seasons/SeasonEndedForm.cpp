#include "core/UISoundManager.h"
#include "core/screens/UGuiForm.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Text.h"
#include "events/seasons/SeasonManager.h"
#include "events/seasons/SeasonRewardManager.h"
#include "rewards/SeasonPayRewardItem.h"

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
        seasonTime->Fill(std::to_string(SeasonManager::CaculateCycleNum()));
        SeasonPayRewardItem::ShowAmounts(*seasonPayRewardList, SeasonRewardManager::GetRemainRewardList());
    }

    void GetReward()
    {
        SeasonRewardManager::GetRemainRewardAll(*getRewardButton);
        Close();
    }

private:
    engine::Ref<engine::Text> seasonTime;
    engine::Ref<engine::SceneObject> seasonPayRewardList, getRewardButton;
};

REGISTER_COMPONENT(SeasonEndedForm);

} // namespace Corvane
