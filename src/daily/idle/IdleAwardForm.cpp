#include "boosts/RevealForm.h"
#include "rewards/SeasonPayRewardItem.h"

namespace Corvane
{

// What came out of the chest, one after the other. It is opened with a list of IdleReward.
class IdleAwardForm : public RevealForm
{
public:
    void OnOpen(const framework::UserData& userData) override
    {
        RevealForm::OnOpen(userData);
        Reveal<SeasonPayRewardItem>(userData.Or(std::vector<IdleReward>()));
    }
};

REGISTER_COMPONENT(IdleAwardForm);

} // namespace Corvane
