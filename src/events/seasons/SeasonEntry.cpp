/*
 * Keeps the season's menu entry up to date and decides which season screen opens. Refresh begins a
 * due season before it redraws, and the subscription made in Follow redraws the icon when the
 * bottles change. A press goes to OpenSeason, which refreshes first and then opens the season,
 * asks for the time or leaves the choice to Introduce.
 */
#include "events/seasons/SeasonEntry.h"

#include "badges/RedPointManager.h"
#include "core/GameEntry.h"
#include "core/screens/UIExtension.h"
#include "daily/DailyEntry.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Button.h"
#include "events/seasons/SeasonRewardManager.h"
#include "rewards/Counters.h"
#include "state/CurrencyManager.h"
#include "state/SavedValue.h"
#include "state/SeasonManager.h"

namespace Corvane
{

REGISTER_COMPONENT(SeasonEntry);

namespace
{

SavedValue<bool> s_IsExplained{"seasonFirstOpenKey"};

// Before anything reads the season's quests: a new season draws them. It waits for whoever still has to take what the
// last one left him.
void BeginIfDue()
{
    // The order of the tests matters: CheckNeedInitData is reached only when a season is open and
    // the screen with the leftovers is not up. The badge is refreshed only if that call answers
    // true.
    if (SeasonManager::SeasonOpen() && !UIExtension::HasUIForm(UIFormId::SeasonEndedForm) &&
        SeasonManager::CheckNeedInitData())
        RedPointManager::Refresh(RedPointId::Season);
}

} // namespace

void SeasonEntry::Describe(engine::Fields& f)
{
    MenuEntry::Describe(f);
    f("seasonTime", seasonTime);
    f("seasonDovelBottle", seasonDovelBottle);
    f("seasonDovelBottleIcon", seasonDovelBottleIcon);
    f("seasonNextTime", seasonNextTime);
    f("OpenSeason", &SeasonEntry::OpenSeason);
}

void SeasonEntry::Follow()
{
    Counters::Set(Counter::Season, &Object());
    m_Events += CurrencyManager::OnDovelBottle.Subscribe([this] {
        RedPointManager::Refresh(RedPointId::Season_Reward);
        refreshSeasonIconInfo();
    });
}

void SeasonEntry::Refresh()
{
    MenuEntry::Refresh();
    if (!IsShown())
        return;
    CurrencyManager::Instance().SaveSeasonStartTime();
    BeginIfDue();
    refreshSeasonIconInfo();
}

void SeasonEntry::refreshSeasonIconInfo()
{
    const bool isOpen = SeasonManager::SeasonOpen(), isWaiting = SeasonManager::IsWaitingForTime();
    seasonTime->Object().SetActive(isOpen);
    seasonDovelBottle->Object().SetActive(isOpen);
    seasonDovelBottleIcon->SetActive(isOpen);
    seasonNextTime->Object().SetActive(!isOpen);
    if (isOpen) {
        seasonTime->SetContent(SeasonManager::CalculateTimeDifference(SeasonManager::seasonTime).value_or(""));
        seasonDovelBottle->SetContent(SeasonRewardManager::Calculate4Icon());
    } else if (isWaiting) {
        seasonNextTime->SetKey(DailyEntry::WhyItWaits());
    } else {
        seasonNextTime->SetContent(GameEntry::Localization->GetString("Next Season in") + " " +
                                   SeasonManager::CalculateTimeNextSeason().value_or(""));
    }
    // With no season open and no wait for the time, a press can only lead to Introduce, so the
    // button works only while rewards are left.
    Object().Get<engine::Button>()->SetInteractable(isOpen || isWaiting ||
                                                    !SeasonRewardManager::GetRemainRewardList().empty());
    if (!isOpen && RedPointManager::GetRedPointVisible(RedPointId::Season_Quest))
        RedPointManager::Refresh(RedPointId::Season_Quest); // nobody can claim one any more
}

void SeasonEntry::OpenSeason()
{
    // This may begin the new season, so it has to come before SeasonForm opens and reads the
    // quests.
    Refresh();
    if (SeasonManager::SeasonOpen()) {
        UIExtension::OpenUIForm(UIFormId::SeasonForm);
        Introduce();
    } else if (SeasonManager::IsWaitingForTime())
        DailyEntry::AskForTime();
    else
        Introduce();
}

bool SeasonEntry::Introduce()
{
    if (!CurrencyManager::Instance().IsSeasonOpen())
        return false;
    // Between seasons the answer is true only if something is left and the form did open; an empty
    // list never opens it.
    if (!SeasonManager::SeasonOpen())
        return !SeasonRewardManager::GetRemainRewardList().empty() &&
               UIExtension::OpenUIForm(UIFormId::SeasonEndedForm);
    if (s_IsExplained)
        return false;
    // Set before the form is opened, so it stays set whatever OpenUIForm answers.
    s_IsExplained = true;
    return UIExtension::OpenUIForm(UIFormId::SeasonDescForm);
}

} // namespace Corvane
