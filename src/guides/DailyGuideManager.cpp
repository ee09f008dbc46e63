/*
 * Counts the battles of a day and decides when to suggest a feature or offer coins.
 * OpenDailyGuideForm picks a random suggestion that is possible and has not been made today, then
 * opens the dialog for it. The count and the names already suggested are saved; the pending
 * suggestions live in memory, where other screens look them up until ResetDailyGuide clears them.
 * Battle counts go through TheDay, which holds the cached state of the player.
 */
#include "guides/DailyGuideManager.h"

#include "badges/RedPointManager.h"
#include "core/GameEntry.h"
#include "core/screens/MapTabs.h"
#include "core/screens/UIExtension.h"
#include "datatables/DailyTables.h"
#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "state/CurrencyManager.h"
#include "state/PlayerRun.h"

#include <algorithm>

namespace Corvane
{
namespace
{

using enum DailyGuideEnum;

constexpr int FirstSuggestion = 3, BetweenSuggestions = 6, BetweenCoinOffers = 8; // battles

struct TodaysBattles
{
    int battles = 0;
    std::vector<DailyGuideEnum> pending; // as they were shown
};
PerPlayer<std::optional<TodaysBattles>> s_Today; // read from the save by whoever asks first

SavedValue<std::string> s_CoinOfferDay{"Setting.BuyCoinTodayOpen"};

// Subscribed during static initialization, so entered battles count without any screen having to
// ask.
const auto s_BattleEntered = CurrencyManager::OnBattleEntered.Subscribe(DailyGuideManager::SetBattleCountToday);

std::string Date()
{
    return engine::Dates::Format(engine::Clock::LocalNow(), engine::Dates::PlainDay);
}

TodaysBattles& TheDay()
{
    // The save is read just once, while the cache is empty. One from another day is replaced by a
    // new one that has only its date set, which also drops the names suggested then.
    if (!s_Today) {
        DailyGuideDO saved = DailyGuideManager::Today;
        if (saved.guideDateStr != Date())
            DailyGuideManager::Today = saved = {.guideDateStr = Date()};
        s_Today = TodaysBattles{.battles = saved.battleCount};
    }
    return *s_Today;
}

bool IsPending(DailyGuideEnum suggestion)
{
    return std::ranges::count(TheDay().pending, suggestion) > 0;
}

bool HasNews(std::initializer_list<RedPointId> badges)
{
    return std::ranges::any_of(badges, &RedPointManager::IsDue);
}

void OpenRush(UIFormId form)
{
    MapTabs::OnWanted.Raise(MapTabs::Dungeons);
    UIExtension::OpenUIForm(form);
    DailyGuideManager::ResetDailyGuide();
}

// The rushes clear the pending suggestions as they open. The ranking and the card tab leave them,
// so that HasRankingGuide and GetDailyGuideShowInCard can still find where to point.
void Follow(DailyGuideEnum suggestion)
{
    switch (suggestion) {
    case ZombieRush:
        return OpenRush(UIFormId::ZombieRushForm);
    case Bosses:
        return OpenRush(UIFormId::BossRushForm);
    case Legends:
        return OpenRush(UIFormId::RomeRushForm);
    case Leaderboard:
        return DailyGuideManager::OnRankingOpen.Raise();
    default:
        MapTabs::OnWanted.Raise(MapTabs::Card);
    }
}

} // namespace

void DailyGuideManager::SetBattleCountToday()
{
    // TheDay must come before the save is read, since it may replace a save of another day. The
    // save is then copied, changed and assigned back whole, which keeps the names in it.
    const int battles = ++TheDay().battles;
    DailyGuideDO saved = Today;
    saved.battleCount = battles;
    Today = saved;
}

bool DailyGuideManager::CheckBattleCountNum()
{
    // True at 3, 6, 12, 18 and so on. It is also true at 0, which OpenDailyGuideForm rules out
    // beforehand.
    return TheDay().battles == FirstSuggestion || TheDay().battles % BetweenSuggestions == 0;
}

bool DailyGuideManager::OpenDailyGuideForm()
{
    if (!Store().IsDailyGuideOpen() || TheDay().battles == 0)
        return false;
    if (CheckBattleCountNum()) {
        // When nothing is left to suggest, None is looked up like the others; without a row for it
        // there is no dialog. The coin offer is not tried in its place.
        auto dialog = OpenGuideForm(GetRandomGuideEnum());
        return dialog && UIExtension::OpenUIForm(UIFormId::DailyGuideForm, *std::move(dialog));
    }
    // Reached at 8, 16 or 32 battles, but not at 24, where the suggestion goes first. The saved
    // day limits the offer to one a day.
    if (Store().IsBuyCoinOpen() && TheDay().battles % BetweenCoinOffers == 0 && s_CoinOfferDay.Get() != Date() &&
        Store().GetBattleCoinMultiply3() != 3)
    {
        // Noted before the form opens, so the offer counts as made even if the form does not come
        // up.
        s_CoinOfferDay = Date();
        return UIExtension::OpenUIForm(UIFormId::BuyCoinForm);
    }
    return false;
}

DailyGuideEnum DailyGuideManager::GetRandomGuideEnum()
{
    using engine::EnumNames;
    DailyGuideDO saved = Today;
    // TheDay compares dates only when it fills its cache, so the names are held against the
    // current day again here. The changed copy is saved only if a suggestion is chosen.
    if (saved.guideDateStr != Date()) {
        saved.guideDateStr = Date();
        saved.guideName.clear();
    }
    std::vector<DailyGuideEnum> candidates;
    // The cast needs enum values that run from 0 without gaps. None passes through here as well
    // and is turned down by CheckDailyGuideCondition.
    for (size_t i = 0; i < EnumNames::Count<DailyGuideEnum>(); ++i) {
        const auto suggestion = static_cast<DailyGuideEnum>(i);
        if (!std::ranges::count(saved.guideName, EnumNames::Of(suggestion)) && CheckDailyGuideCondition(suggestion))
            candidates.push_back(suggestion);
    }
    if (candidates.empty()) {
        engine::Log::Debug("DailyGuide all options exhausted for today.");
        return None;
    }
    const DailyGuideEnum chosen = candidates[engine::Random::Range(0, static_cast<int>(candidates.size()) - 1)];
    // Saved before any dialog opens, so a suggestion is used up for the day even if its form fails
    // to appear.
    saved.guideName.emplace_back(EnumNames::Of(chosen));
    Today = saved;
    return chosen;
}

bool DailyGuideManager::CheckDailyGuideCondition(DailyGuideEnum enumValue)
{
    using enum RedPointId;
    const CurrencyManager& store = Store();
    switch (enumValue) {
    case ZombieRush:
        return store.CanEnterRush(RushKind::Zombie);
    case Bosses:
        return store.CanEnterRush(RushKind::Boss);
    case Legends:
        return store.CanEnterRush(RushKind::Rome);
    case DailyGuideEnum::Cards:
        return HasNews({Cards_Cards});
    case Skills:
        return HasNews({Cards_Skills});
    case Equipment:
        // One due badge among these pieces of equipment is enough.
        return HasNews({Cards_Hero_ArmLeft, Cards_Hero_ArmRight, Cards_Hero_Cloth, Cards_Hero_Helmet,
                        Cards_Hero_Necklace, Cards_Hero_Ring});
    case Hero:
        return HasNews({Cards_Hero});
    case Leaderboard:
        return store.IsRankingOpen();
    case None:
        return false;
    }
    return false;
}

// It counts as a battle, so that the next refresh does not show another one.
std::optional<DailyGuideForm::DailyGuideDialogParams> DailyGuideManager::OpenGuideForm(DailyGuideEnum enumValue)
{
    // The table must be loaded by now, as the pointer is not checked. Rows are found by the name
    // of the enum value, so the two have to be renamed together.
    const auto& rows = GameEntry::DataTable->GetDataTable<DRDailyGuide>()->Rows();
    const auto row = std::ranges::find(rows, engine::EnumNames::Of(enumValue), &DRDailyGuide::FormName);
    if (row == rows.end())
        return {};
    // Each suggestion is pending at most once, at the position where it was first shown.
    if (!IsPending(enumValue))
        TheDay().pending.push_back(enumValue);
    // A dialog at 3 battles moves the count to 4, where CheckBattleCountNum is false; the next one
    // is due at 6, two battles later.
    SetBattleCountToday();
    const auto& texts = *GameEntry::Localization;
    // The texts are translated here, once. The callback copies the enum value because it runs
    // later, from the form.
    return DailyGuideForm::DailyGuideDialogParams{.Title = texts.GetString(row->Title),
                                                  .Desc = texts.GetString(row->Desc),
                                                  .DescImagePath = row->DescImagePath,
                                                  .RewardImagePath = row->RewardImage,
                                                  .OnConfirm = [enumValue] { Follow(enumValue); }};
}

DailyGuideEnum DailyGuideManager::GetDailyGuideShowInCard()
{
    const auto isOfCardTab = [](DailyGuideEnum suggestion) {
        // Relies on the order of the enum: Cards, Skills, Equipment and Hero stand side by side,
        // and a value put between them would count as part of the card tab.
        return suggestion >= DailyGuideEnum::Cards && suggestion <= Hero;
    };
    // The list is in order of showing, so the oldest suggestion for the tab wins.
    const auto first = std::ranges::find_if(TheDay().pending, isOfCardTab);
    return first == TheDay().pending.end() ? None : *first;
}

bool DailyGuideManager::HasRankingGuide()
{
    return IsPending(Leaderboard);
}

void DailyGuideManager::ResetDailyGuide()
{
    // The saved names stay, so what was suggested today does not come again.
    TheDay().pending.clear();
}

} // namespace Corvane
