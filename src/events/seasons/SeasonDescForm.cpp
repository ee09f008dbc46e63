#include "core/UISoundManager.h"
#include "core/screens/UGuiForm.h"

namespace Corvane
{

// Says what a season is.
class SeasonDescForm : public UGuiForm
{
public:
    void OnOpen(const framework::UserData& userData) override
    {
        UGuiForm::OnOpen(userData);
        UISoundManager::PlayButtonClickSound();
    }
};

REGISTER_COMPONENT(SeasonDescForm);

} // namespace Corvane
