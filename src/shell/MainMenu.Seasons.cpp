// The season and the winter feast among the entries of the main screen.

#include "shell/MainMenu.h"

#include "badges/RedPointManager.h"
#include "core/GameEntry.h"
#include "core/screens/UIExtension.h"
#include "engine/scene/Fields.h"
#include "events/holiday/ActivityManager.h"
#include "events/seasons/SeasonRewardManager.h"
#include "rewards/Counters.h"
#include "state/CurrencyManager.h"
#include "state/SavedValue.h"
#include "state/SeasonManager.h"
#include "state/ValidateManager.h"

namespace Corvane
{
namespace
{

SavedValue<bool> s_IsExplained{"seasonFirstOpenKey"};

} // namespace

void MainMenu::DescribeSeasons(engine::Fields& f)
{
    f("season", season);
    f("seasonTime", seasonTime);
    f("seasonDovelBottle", seasonDovelBottle);
    f("seasonDovelBottleIcon", seasonDovelBottleIcon);
    f("seasonNextTime", seasonNextTime);
    f("christmas", christmas);
    f("christmasOffer", christmasOffer);
    f("OpenSeason", &MainMenu::OpenSeason);
    f("OpenChristmas", &MainMenu::OpenChristmas);
    f("OpenChristmasOffer", &MainMenu::OpenChristmasOffer);
}

void MainMenu::FollowSeasons()
{
    Counters::Set(Counter::Season, &season->Object());
    m_Events += CurrencyManager::OnDovelBottle.Subscribe(this, &MainMenu::refreshSeasonIconInfo);
    m_Events +=
        ValidateManager::OnTimeTold.Subscribe(this, &MainMenu::RefreshSeason); // a new one may have waited for it
}

void MainMenu::RefreshSeasons()
{
    constexpr double BetweenLooks = 60;
    RefreshSeason();
    // Whoever has just begun has enough to discover.
    const bool isInvited = CurrencyManager::Instance().IsChristmasActOpen() && ActivityManager::IsActivityOpen();
    for (const auto& entry : {christmas, christmasOffer})
        entry->SetActive(isInvited);
    StopRoutine(m_SeasonClock);
    m_SeasonClock = CallAfter(BetweenLooks, [this] { RefreshSeasons(); });
}

// Before anything reads the season's quests: a new season draws them. It waits for whoever still has to take what the
// last one left him.
void MainMenu::RefreshSeason()
{
    const bool isOpen = CurrencyManager::Instance().IsSeasonOpen();
    season->Object().SetActive(isOpen);
    if (!isOpen)
        return;
    CurrencyManager::Instance().SaveSeasonStartTime();
    if (SeasonManager::SeasonOpen() && !UIExtension::HasUIForm(UIFormId::SeasonEndedForm))
        SeasonManager::CheckNeedInitData();
    refreshSeasonIconInfo();
}

// The time that is left and the bottles, or the time until the next one.
void MainMenu::refreshSeasonIconInfo()
{
    const bool isOpen = SeasonManager::SeasonOpen();
    seasonTime->Object().SetActive(isOpen);
    seasonDovelBottle->Object().SetActive(isOpen);
    seasonDovelBottleIcon->SetActive(isOpen);
    seasonNextTime->Object().SetActive(!isOpen);
    if (isOpen) {
        seasonTime->SetContent(SeasonManager::CalculateTimeDifference(SeasonManager::seasonTime).value_or(""));
        seasonDovelBottle->SetContent(SeasonRewardManager::Calculate4Icon());
    } else
        seasonNextTime->SetContent(GameEntry::Localization->GetString("Next Season in") + " " +
                                   SeasonManager::CalculateTimeNextSeason().value_or(""));
    season->SetInteractable(isOpen || !SeasonRewardManager::GetRemainRewardList().empty());
    RedPointManager::Refresh(RedPointId::Season_Reward);
    if (!isOpen)
        RedPointManager::Refresh(RedPointId::Season_Quest); // nobody can claim one any more
}

void MainMenu::OpenSeason()
{
    RefreshSeason();
    if (SeasonManager::SeasonOpen())
        UIExtension::OpenUIForm(UIFormId::SeasonForm, 1);
    else if (!SeasonRewardManager::GetRemainRewardList().empty())
        UIExtension::OpenUIForm(UIFormId::SeasonEndedForm);
}

// The first one explains itself, and each one that is over hands out what was left.
void MainMenu::ShowSeason()
{
    if (!season->Object().IsActiveSelf())
        return;
    if (!SeasonManager::SeasonOpen())
        OpenSeason();
    else if (!s_IsExplained) {
        s_IsExplained = true;
        UIExtension::OpenUIForm(UIFormId::SeasonDescForm, 1);
    }
}

// Whoever comes from the feast goes back there, as long as it lasts.
void MainMenu::CheckOldFormOpen()
{
    EnterPos& position = CurrencyManager::Instance().CurEnterPos;
    if (position != EnterPos::IsChristmasRush)
        return;
    position = EnterPos::None;
    if (ActivityManager::IsActivityOpen())
        OpenChristmas();
}

void MainMenu::OpenChristmas()
{
    if (ActivityManager::IsActivityOpen())
        UIExtension::OpenUIForm(UIFormId::ChristmasForm);
    else
        ActivityManager::ShowNotice("ended");
}

void MainMenu::OpenChristmasOffer()
{
    UIExtension::OpenUIForm(UIFormId::ChristmasOfferForm);
}

} // namespace Corvane
