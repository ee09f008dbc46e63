#include "badges/RedPointManager.h"

#include "boosts/Catalogue.h"
#include "cards/CardShop.h"
#include "daily/DailyRefreshManager.h"
#include "daily/idle/IdleManager.h"
#include "daily/mail/MailManager.h"
#include "daily/quests/QuestManager.h"
#include "daily/signin/DailyBonusManager.h"
#include "daily/wheel/WheelSpinManager.h"
#include "datatables/BattleTables.h"
#include "engine/base/Log.h"
#include "events/seasons/SeasonQuestManager.h"
#include "shop/fund/FundManager.h"
#include "shop/medals/PayMoreManager.h"
#include "state/CivilizationManager.h"
#include "state/CurrencyManager.h"
#include "state/PlayerRun.h"
#include "state/SeasonManager.h"

#include <algorithm>
#include <array>
#include <map>

namespace Corvane
{
namespace
{

using enum RedPointId;

std::map<RedPointId, bool> s_IsVisible; // those that were never asked are hidden
bool s_IsInit = false;

void Forget()
{
    s_IsVisible.clear();
    s_IsInit = false;
}

const auto s_ForgetWithPlayer = PlayerRun::AtEnd(Forget);

const std::map<RedPointId, std::vector<RedPointId>> Children = {
    {Evolution, {Evolution_Upgrades, Evolution_Evolution}},
    {Cards, {Cards_Cards, Cards_Skills, Cards_Runes, Cards_Hero}},
    {Season, {Season_Reward, Season_Quest}},
    {Quest, {Quest_Daily, Quest_Weekly}},
    {Cards_Hero,
     {Cards_Hero_Ring, Cards_Hero_Cloth, Cards_Hero_Helmet, Cards_Hero_Necklace, Cards_Hero_ArmLeft,
      Cards_Hero_ArmRight, Cards_Hero_List, Cards_Hero_Buy}},
};

bool AnyChildVisible(RedPointId id)
{
    return std::ranges::any_of(RedPointManager::GetSubRedPoints(id), &RedPointManager::GetRedPointVisible);
}

bool IsChild(RedPointId id, RedPointId parent)
{
    const auto& children = RedPointManager::GetSubRedPoints(parent);
    return std::ranges::find(children, id) != children.end();
}

// A key or a video opens a battle of any of the three modes.
bool CanRush()
{
    const CurrencyManager& store = CurrencyManager::Instance();
    const auto canEnter = [](int keys, int videos) { return keys > 0 || videos != 0; };
    return (store.IsActivityOpen() && canEnter(store.GetZombieRushKeys(), store.GetZombieRushVideo())) ||
           (store.IsRomeOpen() && canEnter(store.GetRomeRushKeys(), store.GetRomeRushVideo())) ||
           (store.IsBossOpen() && canEnter(store.GetBossRushKeys(), store.GetBossRushVideo()));
}

bool CanWatchInShop()
{
    CurrencyManager& store = CurrencyManager::Instance();
    return store.IsShopOpen() && store.GetShopVideoTimes() > 0;
}

struct Badge
{
    RedPointId id;
    bool (*isDue)(); // none for a parent that only follows its children, which stand before it
};

template <RedPointId Id>
Badge OfCards()
{
    return {Id, [] { return CardShop::GetRedPointStatus(Id); }};
}

const Badge Badges[] = {
    {Quest_Daily, [] { return QuestManager::GetRedPointStatus4Daily(false); }},
    {Quest_Weekly, [] { return QuestManager::GetRedPointStatus4Daily(true); }},
    {Quest},
    {Idle, &IdleManager::GetRedPointStatus},
    {PayMore, &PayMoreManager::GetRedPointStatus},
    {Mail, &MailManager::GetRedPointStatus},
    {WheelSpin, &WheelSpinManager::GetRedPointStatus},
    {Evolution_Evolution, &RedPointManager::EvolutionEvolution},
    {Evolution_Upgrades, &RedPointManager::EvolutionUpgrade},
    {Evolution},
    OfCards<Cards>(),
    OfCards<Cards_Cards>(),
    OfCards<Cards_Skills>(),
    OfCards<Cards_Runes>(),
    OfCards<Cards_Hero>(),
    {DailySign, &DailyBonusManager::GetRedPointStatus},
    {Dungeons, CanRush},
    {Shop, CanWatchInShop},
    {Fund, &FundManager::GetRedPointStatus4Fund},
    {Season_Reward, &SeasonManager::GetRedPointStatus4SeasonReward},
    {Season_Quest, &SeasonQuestManager::GetRedPointStatus4SeasonQuest},
    {Season},
    OfCards<Cards_Hero_ArmLeft>(),
    OfCards<Cards_Hero_ArmRight>(),
    OfCards<Cards_Hero_Cloth>(),
    OfCards<Cards_Hero_Helmet>(),
    OfCards<Cards_Hero_Necklace>(),
    OfCards<Cards_Hero_Ring>(),
    OfCards<Cards_Hero_List>(),
    OfCards<Cards_Hero_Buy>(),
};

void Ask(const Badge& badge)
{
    s_IsVisible[badge.id] = badge.isDue ? badge.isDue() : AnyChildVisible(badge.id);
}

// The tables and the player have to be there. The mark comes first: a feature that is asked may ask back.
bool IsReady()
{
    if (!s_IsInit && CatalogueTable<DRBuilding>()) {
        s_IsInit = true;
        RedPointManager::Refresh();
    }
    return s_IsInit;
}

// Who has earned something may find that he can buy with it.
void OnEarned(Income what, double, bool isShownNow)
{
    switch (what) {
    case Income::Coins:
        return RedPointManager::RefreshCoin();
    case Income::Diamonds:
        return RedPointManager::RefreshByDiamond();
    case Income::BlueBottles:
        return RedPointManager::RefreshSkill();
    case Income::RedBottles:
        return isShownNow ? RedPointManager::RefreshRedBottle() : void();
    case Income::ZombieKeys:
        return RedPointManager::RefreshKey();
    case Income::RomeKeys:
        return RedPointManager::RefreshKeyRome();
    case Income::BossKeys:
        return RedPointManager::RefreshKeyBoss();
    case Income::KingExp:
        return;
    }
}

const auto s_Earned = CurrencyManager::OnEarned.Subscribe(OnEarned);
const auto s_NewDay = DailyRefreshManager::OnDayRefreshed.Subscribe(&RedPointManager::RefreshDay);

} // namespace

bool RedPointManager::GetRedPointVisible(RedPointId id)
{
    IsReady();
    const auto known = s_IsVisible.find(id);
    return known != s_IsVisible.end() && known->second;
}

void RedPointManager::SetRedPointVisible(RedPointId id, bool visible)
{
    if (!IsReady() || id == Cards_Hero) // that one only follows its children
        return;
    s_IsVisible[id] = visible;
    OnRedPointChanged.Raise(id, visible);

    if (IsChild(id, Evolution))
        OnRedPointChanged.Raise(Evolution, false);
    else if (IsChild(id, Cards))
        OnRedPointChanged.Raise(Cards, false);
    else if (IsChild(id, Quest))
        OnRedPointChanged.Raise(Quest, visible);
    else if (IsChild(id, Cards_Hero)) {
        if (id == Cards_Hero_ArmLeft || id == Cards_Hero_ArmRight) { // any weapon fits either arm
            const RedPointId other = id == Cards_Hero_ArmLeft ? Cards_Hero_ArmRight : Cards_Hero_ArmLeft;
            s_IsVisible[other] = visible;
            OnRedPointChanged.Raise(other, visible);
        }
        s_IsVisible[Cards_Hero] = AnyChildVisible(Cards_Hero);
        OnRedPointChanged.Raise(Cards_Hero, false);
        OnRedPointChanged.Raise(Cards, false);
    }
}

const std::vector<RedPointId>& RedPointManager::GetSubRedPoints(RedPointId id)
{
    static const std::vector<RedPointId> none;
    const auto children = Children.find(id);
    return children == Children.end() ? none : children->second;
}

void RedPointManager::InitRedPoint()
{
    try {
        std::ranges::for_each(Badges, Ask);
    } catch (const std::exception& error) {
        engine::Log::Warning("[RedPointManager] InitRedPoint exception: {0}", error.what());
    }
}

void RedPointManager::Refresh()
{
    InitRedPoint();
    for (const Badge& badge : Badges)
        if (const auto known = s_IsVisible.find(badge.id); known != s_IsVisible.end())
            SetRedPointVisible(badge.id, known->second);
}

// Asks these again, and tells of them when all are known.
void RedPointManager::Look(std::initializer_list<RedPointId> ids)
{
    if (!IsReady())
        return;
    for (const RedPointId id : ids)
        if (const auto badge = std::ranges::find(Badges, id, &Badge::id); badge != std::end(Badges))
            Ask(*badge);
    for (const RedPointId id : ids)
        SetRedPointVisible(id, s_IsVisible[id]);
}

bool RedPointManager::EvolutionEvolution()
{
    const CurrencyManager& store = CurrencyManager::Instance();
    const bool isLastHome = store.GetPlayerBuild() == CurrencyManager::BuildingsInChapter && !store.HasNextChapter();
    if (!store.IsEvolutionOpen() || isLastHome)
        return false;
    if (store.GetPlayerBuild() < store.GetEnemyBuild() || (store.GetEnemyBuild() == 6 && store.IsLastPassed()))
        return true;
    const auto* camp = GameEntry::DataTable->GetDataRow<DRBuilding>(store.GetPlayerBuildingDRID());
    return camp && camp->OpenCost != 0 && store.GetCoins() >= camp->OpenCost;
}

bool RedPointManager::EvolutionUpgrade()
{
    CurrencyManager& store = CurrencyManager::Instance();
    if (!store.IsUpgradleOpen())
        return false;
    const auto health = CivilizationManager::GetBuildingPrice(store.GetPlayerBuild(), store.GetHealthAmount());
    const auto food = CivilizationManager::GetFoodProduce(store.GetFoodAmount());
    return (!health.IsMax && store.GetCoins() >= health.BuildingBloodPrice) ||
           (!food.IsMax && store.GetCoins() >= food.FoodPrice);
}

void RedPointManager::RefreshCoin()
{
    Look({Evolution_Evolution, Evolution_Upgrades, Evolution});
}

void RedPointManager::RefreshByDiamond()
{
    RefreshCard();
    RefreshHeroBuy();
}

void RedPointManager::RefreshCard()
{
    Look({Cards, Cards_Cards});
}

void RedPointManager::RefreshHeroBuy()
{
    Look({Cards, Cards_Hero, Cards_Hero_Buy});
}

void RedPointManager::RefreshSkill()
{
    Look({Cards, Cards_Skills});
}

void RedPointManager::RefreshRedBottle()
{
    Look({Cards, Cards_Runes});
}

void RedPointManager::RefreshHero()
{
    Look({Cards, Cards_Hero, Cards_Hero_List});
}

void RedPointManager::RefreshHeroEquipment()
{
    Look({Cards, Cards_Hero, Cards_Hero_ArmLeft, Cards_Hero_ArmRight, Cards_Hero_Cloth, Cards_Hero_Helmet,
          Cards_Hero_Necklace, Cards_Hero_Ring});
}

void RedPointManager::RefreshDailyBonus()
{
    Look({DailySign});
}

void RedPointManager::RefreshWheelSpin()
{
    Look({WheelSpin});
}

void RedPointManager::RefreshIdle()
{
    Look({Idle});
}

void RedPointManager::RefreshPayMore()
{
    Look({PayMore});
}

void RedPointManager::RefreshFund()
{
    Look({Fund});
}

void RedPointManager::RefreshMail()
{
    Look({Mail});
}

void RedPointManager::RefreshQuest()
{
    Look({Quest_Daily, Quest_Weekly, Quest});
}

void RedPointManager::RefreshSeasonReward()
{
    Look({Season_Reward, Season});
}

void RedPointManager::RefreshSeasonQuest()
{
    Look({Season_Quest, Season});
}

void RedPointManager::RefreshKey()
{
    Look({Dungeons});
}

void RedPointManager::RefreshDay()
{
    Look({Dungeons, RedPointId::Shop});
}

} // namespace Corvane
