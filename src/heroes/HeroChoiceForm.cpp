#include "heroes/HeroChoiceForm.h"

#include "core/reports/SysEventLogger.h"
#include "core/screens/MapTabs.h"
#include "core/screens/UIExtension.h"
#include "engine/scene/Fields.h"
#include "engine/ui/SecondTap.h"
#include "heroes/HeroManager.h"
#include "state/CurrencyManager.h"

namespace Corvane
{

REGISTER_COMPONENT(HeroChoiceForm);

void HeroChoiceForm::Describe(engine::Fields& f)
{
    f("ChoiceHero", &HeroChoiceForm::ChoiceHero);
}

void HeroChoiceForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    engine::SecondTap::Ignore(); // one lies where battles are started, and the choice is for good
}

bool HeroChoiceForm::IsDue()
{
    return HeroShop::GetBuyHeros().empty() && CurrencyManager::Instance().IsBattleHeroOpen();
}

void HeroChoiceForm::TryOpenAfterStory2()
{
    if (IsDue())
        UIExtension::OpenUIForm(UIFormId::HeroChoiceForm);
}

void HeroChoiceForm::ChoiceHero(int num)
{
    if (!IsDue())
        return; // one is free, and not a second one for a second finger
    using Action = SysLogEnum::ActionType;
    const auto log = [](Action action) { SysEventLogger::LogEvent({SysLogEnum::FunctionNameFirst::Hints, action}); };
    log(Action::HeroChoice);
    log(num == 1 ? Action::HeroChoice1 : num == 6 ? Action::HeroChoice2 : Action::HeroChoice3);
    HeroManager::BuyHeroFree(num);
    MapTabs::OnBattlesWanted.Raise(); // the button that starts one listens only there
    HeroManager::FreeHeroChoiceSuccess();
}

} // namespace Corvane
