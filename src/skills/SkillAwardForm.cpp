#include "boosts/RevealForm.h"
#include "skills/SkillAward.h"

namespace Corvane
{

// The skills of a draw. It is opened with a list of SkillBuy in the order of the draws.
class SkillAwardForm : public RevealForm
{
public:
    void OnOpen(const framework::UserData& userData) override
    {
        RevealForm::OnOpen(userData);
        Reveal<SkillAward>(userData.Or(std::vector<SkillBuy>()));
    }
};

REGISTER_COMPONENT(SkillAwardForm);

} // namespace Corvane
