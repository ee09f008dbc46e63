/*
 * Keeps which badges are lit and passes changes up the tree of badges. Features register rules
 * through Badge; the first question about a badge, once tables are loaded, asks all rules. Refresh
 * works from the children up to the topmost parent, and SetRedPointVisible stores the answer and
 * raises the event. Income that a rule lists as news refreshes its badge.
 */
#include "badges/RedPointManager.h"

#include "core/GameEntry.h"
#include "datatables/BattleTables.h"
#include "engine/base/Log.h"
#include "framework/run/Service.h"
#include "state/CurrencyManager.h"
#include "state/PlayerRun.h"

#include <algorithm>
#include <map>
#include <optional>

namespace Corvane
{
namespace
{

using enum RedPointId;

struct Rule
{
    std::function<bool()> isDue;
    std::vector<Income> news;
};

// A local static is built at first use, so a Badge that is a global in another source file can
// register whatever the order of initialization.
std::map<RedPointId, Rule>& Rules()
{
    static std::map<RedPointId, Rule> rules;
    return rules;
}

PerPlayer<std::map<RedPointId, bool>> s_IsVisible; // those that were never asked are hidden
PerPlayer<bool> s_IsInit;

const std::map<RedPointId, std::vector<RedPointId>> Children = {
    {Evolution, {Evolution_Upgrades, Evolution_Evolution}},
    {Cards, {Cards_Cards, Cards_Skills, Cards_Runes, Cards_Hero}},
    {Season, {Season_Reward, Season_Quest}},
    {Quest, {Quest_Daily, Quest_Weekly}},
    {Cards_Hero,
     {Cards_Hero_Ring, Cards_Hero_Cloth, Cards_Hero_Helmet, Cards_Hero_Necklace, Cards_Hero_ArmLeft,
      Cards_Hero_ArmRight, Cards_Hero_List, Cards_Hero_Buy}},
};

std::optional<RedPointId> ParentOf(RedPointId id)
{
    for (const auto& [parent, children] : Children)
        if (std::ranges::count(children, id))
            return parent;
    return {};
}

bool AnyChildVisible(RedPointId id)
{
    return std::ranges::any_of(RedPointManager::GetSubRedPoints(id), &RedPointManager::GetRedPointVisible);
}

// Most parents follow what the player has not seen yet of their children. The card tab follows what waits there.
void Ask(RedPointId id)
{
    // A following parent reads the stored state of its children, so they have to be asked before
    // it. For Cards the question goes to IsDue instead, and seen badges still count there.
    const bool isFollowing = id != Cards && Children.contains(id);
    RedPointManager::SetRedPointVisible(id, isFollowing ? AnyChildVisible(id) : RedPointManager::IsDue(id));
}

void AskFromBelow(RedPointId id)
{
    std::ranges::for_each(RedPointManager::GetSubRedPoints(id), AskFromBelow);
    Ask(id);
}

// The tables and the player have to be there. The mark comes first: a feature that is asked may ask back.
bool IsReady()
{
    if (!s_IsInit && GameEntry::DataTable && !framework::Service::IsShuttingDown() &&
        GameEntry::DataTable->GetDataTable<DRBuilding>())
    {
        s_IsInit = true;
        RedPointManager::Refresh();
    }
    return s_IsInit;
}

const auto s_Earned = CurrencyManager::OnEarned.Subscribe([](Income what, double, bool isShownNow) {
    if (what == Income::RedBottles && !isShownNow) // those of a rune that was taken back are no news
        return;
    for (const auto& [id, rule] : Rules())
        if (std::ranges::count(rule.news, what))
            RedPointManager::Refresh(id);
});

} // namespace

Badge::Badge(RedPointId id, std::function<bool()> isDue, std::initializer_list<Income> news)
{
    Rules()[id] = {std::move(isDue), news};
}

bool RedPointManager::GetRedPointVisible(RedPointId id)
{
    IsReady();
    const auto known = s_IsVisible.find(id);
    return known != s_IsVisible.end() && known->second;
}

void RedPointManager::SetRedPointVisible(RedPointId id, bool visible)
{
    // IsReady may run a whole Refresh here, before the new value is stored; the value given by the
    // caller therefore wins.
    if (!IsReady() || id == Cards_Hero) // that one only follows its children
        return;
    s_IsVisible[id] = visible;
    OnRedPointChanged.Raise(id, visible);

    const auto parent = ParentOf(id);
    if (parent == Cards_Hero) {
        if (id == Cards_Hero_ArmLeft || id == Cards_Hero_ArmRight) { // any weapon fits either arm
            const RedPointId other = id == Cards_Hero_ArmLeft ? Cards_Hero_ArmRight : Cards_Hero_ArmLeft;
            // Written directly and not through SetRedPointVisible, which would mirror it back
            // without end.
            s_IsVisible[other] = visible;
            OnRedPointChanged.Raise(other, visible);
        }
        // Stored before the events, because listeners read the state here and ignore the flag.
        s_IsVisible[Cards_Hero] = AnyChildVisible(Cards_Hero);
        OnRedPointChanged.Raise(Cards_Hero, false);
        OnRedPointChanged.Raise(Cards, false);
    } else if (parent && parent != Season) // that one is refreshed with its pages
        OnRedPointChanged.Raise(*parent, parent == Quest && visible);
}

const std::vector<RedPointId>& RedPointManager::GetSubRedPoints(RedPointId id)
{
    static const std::vector<RedPointId> none;
    const auto children = Children.find(id);
    return children == Children.end() ? none : children->second;
}

bool RedPointManager::IsDue(RedPointId id)
{
    const auto rule = Rules().find(id);
    // A rule decides alone, even for a parent. Without a rule any due child is enough, and a badge
    // with neither is not due.
    return rule == Rules().end() ? std::ranges::any_of(GetSubRedPoints(id), IsDue) : rule->second.isDue();
}

void RedPointManager::Refresh(RedPointId id)
{
    if (!IsReady())
        return;
    AskFromBelow(id);
    // For Season_Quest this asks Season; for Cards_Hero_Ring it asks Cards_Hero, whose answer is
    // ignored since the ring has already updated it, and then Cards.
    for (auto parent = ParentOf(id); parent; parent = ParentOf(*parent))
        Ask(*parent);
}

void RedPointManager::Refresh()
{
    try {
        for (const auto& [id, rule] : Rules())
            Refresh(id);
    } catch (const std::exception& error) {
        // A rule that throws ends this round, and badges not yet asked keep their state.
        engine::Log::Warning("[RedPointManager] Refresh exception: {0}", error.what());
    }
}

} // namespace Corvane
