/*
 * Describes the three modes as constant data and answers where the player stands in each. The
 * entries and screens hold references to these constants and ask them for keys, films and levels,
 * which are read from the store on each call, so nothing here can go stale. Saved level numbers
 * pass through the table before use. The badge of the dungeons is set up here too, with one test
 * over all modes.
 */
#include "events/rush/RushMode.h"

#include "badges/RedPointManager.h"
#include "daily/DailyRefreshManager.h"
#include "datatables/EventTables.h"
#include "state/RushLevels.h"

#include <algorithm>

namespace Corvane
{
namespace
{

// True as soon as one mode can be entered, since the three share a single badge.
bool CanEnterAny()
{
    constexpr RushKind all[] = {RushKind::Zombie, RushKind::Rome, RushKind::Boss};
    return std::ranges::any_of(all, [](RushKind kind) { return CurrencyManager::Instance().CanEnterRush(kind); });
}

const Badge s_RushBadge{RedPointId::Dungeons, CanEnterAny, {Income::ZombieKeys, Income::RomeKeys, Income::BossKeys}};
// A new day is not among the key incomes given to the badge, so it asks for the refresh
// separately.
const auto s_NewDay =
    DailyRefreshManager::OnDayRefreshed.Subscribe([] { RedPointManager::Refresh(RedPointId::Dungeons); });

} // namespace

// The name is also part of widget field names, so changing it breaks their binding. The entry is
// both written on entering a battle and compared on coming back, so it must differ between modes.
const RushMode RushMode::Zombie = {.name = "ZombieRush",
                                   .kind = RushKind::Zombie,
                                   .entry = EnterPos::IsZombieRush,
                                   .levelType = LevelType::ZombieLevel,
                                   .form = UIFormId::ZombieRushForm,
                                   .film = AdsManager::RewardType::KeysRewarded,
                                   .onKeysChanged = CurrencyManager::OnKeysUpgrade};
const RushMode RushMode::Rome = {.name = "RomeRush",
                                 .kind = RushKind::Rome,
                                 .entry = EnterPos::IsRomeRush,
                                 .levelType = LevelType::RomeLevel,
                                 .form = UIFormId::RomeRushForm,
                                 .film = AdsManager::RewardType::KeysRomeRewarded,
                                 .onKeysChanged = CurrencyManager::OnKeysRomeUpgrade};
const RushMode RushMode::Boss = {.name = "BossRush",
                                 .kind = RushKind::Boss,
                                 .entry = EnterPos::IsBossRush,
                                 .levelType = LevelType::BossLevel,
                                 .form = UIFormId::BossRushForm,
                                 .film = AdsManager::RewardType::KeysBossRewarded,
                                 .onKeysChanged = CurrencyManager::OnKeysBossUpgrade};

int RushMode::Existing(int level) const
{
    // The row found decides, and its Id may differ from the saved number. Without a row it is
    // level 1.
    return VisitRushLevel(kind, level, [](const auto* row) { return row ? row->Id : 1; });
}

int RushMode::Prizes() const
{
    return VisitRushLevel(kind, Selected(), []<class Row>(const Row* row) {
        // Decided at compile time for each row type: boss rows count boxes in AwardEquip, the
        // others use Award. Without a row there are no prizes.
        if constexpr (std::is_same_v<Row, DRBossRush>)
            return row ? row->AwardEquip : 0;
        else
            return row ? row->Award : 0;
    });
}

void RushMode::Select(int level) const
{
    // Saved before the event, because listeners read the selection back from the store. The range
    // is not checked here; Browse does that before calling.
    CurrencyManager::Instance().RestoreRushLevelCur(kind, level);
    OnSelected.Raise();
}

} // namespace Corvane
