/*
 * Decides when the starter pack is offered and when its screen opens unasked. The state is three
 * saved values: the time it was taken, the day it was last offered, and IsKnown, which the screen
 * sets when it opens.
 */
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
    return (CurrencyManager::Instance().IsStarterPackOpen() || IsKnown) && !IsTaken(); // it once opened earlier
}

bool StarterPackManager::Introduce()
{
    // IsKnown is left to the screen, so a failed opening can be tried again.
    return IsOffered() && !IsKnown && UIExtension::OpenUIForm(UIFormId::StarterPackForm, 1);
}

bool StarterPackManager::OfferToday()
{
    const std::string today = Now(Dates::PlainDay);
    if (!CurrencyManager::Instance().IsDailyGuideOpen() || IsTaken() || s_DayOfOffer.Get() == today)
        return false;
    // Noted before the opening, so there is one try a day even if the screen fails to open.
    s_DayOfOffer = today;
    return UIExtension::OpenUIForm(UIFormId::StarterPackForm, 1);
}

} // namespace Corvane
