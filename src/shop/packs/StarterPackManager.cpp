#include "shop/packs/StarterPackManager.h"

#include "core/screens/UIExtension.h"
#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "state/CurrencyManager.h"
#include "state/SavedValue.h"

namespace Corvane
{

using engine::Dates;

namespace
{

SavedValue<bool> s_IsIntroduced{"Setting.StarterPackFirstOpen"};
SavedValue<std::string> s_DayOfOffer{"Setting.StarterPackTodayOpen"}; // "yyyyMMdd"
SavedValue<std::string> s_Taken{"Setting.StarterPackBuy"};            // "yyyy-MM-dd HH:mm:ss"

std::string Now(const char* form)
{
    return Dates::Format(engine::Clock::LocalNow(), form);
}

} // namespace

std::string StarterPackManager::GetStarterPackActivateStatus()
{
    return s_Taken;
}

void StarterPackManager::SaveStarterPackActivate()
{
    if (!IsTaken())
        s_Taken = Now(Dates::Second);
}

bool StarterPackManager::IsOffered()
{
    return CurrencyManager::Instance().IsStarterPackOpen() && !IsTaken();
}

void StarterPackManager::Introduce()
{
    if (!IsOffered() || s_IsIntroduced)
        return;
    s_IsIntroduced = true;
    UIExtension::OpenUIForm(UIFormId::StarterPackForm, 1);
}

void StarterPackManager::OfferToday()
{
    const std::string today = Now(Dates::PlainDay);
    if (!CurrencyManager::Instance().IsDailyGuideOpen() || IsTaken() || s_DayOfOffer.Get() == today)
        return;
    s_DayOfOffer = today;
    UIExtension::OpenUIForm(UIFormId::StarterPackForm, 1);
}

} // namespace Corvane
