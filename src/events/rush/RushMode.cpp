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

bool CanEnterAny()
{
    constexpr RushKind all[] = {RushKind::Zombie, RushKind::Rome, RushKind::Boss};
    return std::ranges::any_of(all, [](RushKind kind) { return CurrencyManager::Instance().CanEnterRush(kind); });
}

const Badge s_Badge{RedPointId::Dungeons, CanEnterAny, {Income::ZombieKeys, Income::RomeKeys, Income::BossKeys}};
const auto s_NewDay =
    DailyRefreshManager::OnDayRefreshed.Subscribe([] { RedPointManager::Refresh(RedPointId::Dungeons); });

} // namespace

using Store = CurrencyManager;
using Film = AdsManager::RewardType;

const RushMode RushMode::Zombie = {"ZombieRush",           RushKind::Zombie,         EnterPos::IsZombieRush,
                                   LevelType::ZombieLevel, UIFormId::ZombieRushForm, Film::KeysRewarded,
                                   Store::OnKeysUpgrade};
const RushMode RushMode::Rome = {"RomeRush",
                                 RushKind::Rome,
                                 EnterPos::IsRomeRush,
                                 LevelType::RomeLevel,
                                 UIFormId::RomeRushForm,
                                 Film::KeysRomeRewarded,
                                 Store::OnKeysRomeUpgrade};
const RushMode RushMode::Boss = {"BossRush",
                                 RushKind::Boss,
                                 EnterPos::IsBossRush,
                                 LevelType::BossLevel,
                                 UIFormId::BossRushForm,
                                 Film::KeysBossRewarded,
                                 Store::OnKeysBossUpgrade};

int RushMode::Existing(int level) const
{
    return VisitRushLevel(kind, level, [](const auto* row) { return row ? row->Id : 1; });
}

int RushMode::Prizes() const
{
    return VisitRushLevel(kind, Selected(), []<class Row>(const Row* row) {
        if constexpr (std::is_same_v<Row, DRBossRush>)
            return row ? row->AwardEquip : 0;
        else
            return row ? row->Award : 0;
    });
}

void RushMode::Select(int level) const
{
    CurrencyManager::Instance().RestoreRushLevelCur(kind, level);
    OnSelected.Raise();
}

} // namespace Corvane
