#include "events/rush/RushMode.h"

#include "badges/RedPointManager.h"
#include "daily/DailyRefreshManager.h"
#include "datatables/EventTables.h"
#include "state/RushLevels.h"

namespace Corvane
{
namespace
{

template <class Row>
int IdOf(int level)
{
    const Row* row = FindRushLevel<Row>(level);
    return row ? row->Id : 1;
}

template <class Row, int Row::*Prizes>
int PrizesOf(int level)
{
    const Row* row = FindRushLevel<Row>(level);
    return row ? row->*Prizes : 0;
}

bool CanEnterAny()
{
    const CurrencyManager& store = CurrencyManager::Instance();
    return store.CanEnterZombieRush() || store.CanEnterRomeRush() || store.CanEnterBossRush();
}

const Badge s_Badge{RedPointId::Dungeons, CanEnterAny, {Income::ZombieKeys, Income::RomeKeys, Income::BossKeys}};
const auto s_NewDay =
    DailyRefreshManager::OnDayRefreshed.Subscribe([] { RedPointManager::Refresh(RedPointId::Dungeons); });

} // namespace

using Store = CurrencyManager;

const RushMode RushMode::Zombie = {"ZombieRush",
                                   EnterPos::IsZombieRush,
                                   LevelType::ZombieLevel,
                                   UIFormId::ZombieRushForm,
                                   AdsManager::RewardType::KeysRewarded,
                                   Store::OnKeysUpgrade,
                                   &Store::zombieRushKeys,
                                   &Store::zombieRushVideo,
                                   &Store::zombieRushLevel,
                                   &Store::zombieRushLevelCur,
                                   &Store::AddZombieRushLevelCur,
                                   &IdOf<DRZombieRush>,
                                   &PrizesOf<DRZombieRush, &DRZombieRush::Award>};
const RushMode RushMode::Rome = {"RomeRush",
                                 EnterPos::IsRomeRush,
                                 LevelType::RomeLevel,
                                 UIFormId::RomeRushForm,
                                 AdsManager::RewardType::KeysRomeRewarded,
                                 Store::OnKeysRomeUpgrade,
                                 &Store::romeRushKeys,
                                 &Store::romeRushVideo,
                                 &Store::romeRushLevel,
                                 &Store::romeRushLevelCur,
                                 &Store::AddRomeRushLevelCur,
                                 &IdOf<DRRomeRush>,
                                 &PrizesOf<DRRomeRush, &DRRomeRush::Award>};
const RushMode RushMode::Boss = {"BossRush",
                                 EnterPos::IsBossRush,
                                 LevelType::BossLevel,
                                 UIFormId::BossRushForm,
                                 AdsManager::RewardType::KeysBossRewarded,
                                 Store::OnKeysBossUpgrade,
                                 &Store::bossRushKeys,
                                 &Store::bossRushVideo,
                                 &Store::bossRushLevel,
                                 &Store::bossRushLevelCur,
                                 &Store::AddBossRushLevelCur,
                                 &IdOf<DRBossRush>,
                                 &PrizesOf<DRBossRush, &DRBossRush::AwardEquip>};

} // namespace Corvane
