#pragma once

#include "badges/RedPointId.h"
#include "engine/base/Event.h"

#include <functional>
#include <initializer_list>
#include <vector>

namespace Corvane
{

enum class Income;

// A feature lights its own badge. It says when something waits, and what income is news for that:
//
//     const Badge s_SkillBadge{RedPointId::Cards_Skills, &SkillShop::GetRedPointStatus4Skills, {Income::BlueBottles}};
struct Badge
{
    Badge(RedPointId id, std::function<bool()> isDue, std::initializer_list<Income> news = {});
};

// The red badges on buttons behind which something waits. What the features say is kept here, until the player has
// looked or a feature has news. Nothing of it is saved.
class RedPointManager
{
public:
    // The flag is no state: a parent is told whenever one of its children changes, and listeners read what is kept
    // here.
    static inline engine::Event<RedPointId, bool> OnRedPointChanged;

    static bool GetRedPointVisible(RedPointId id);
    static void SetRedPointVisible(RedPointId id, bool visible);
    static const std::vector<RedPointId>& GetSubRedPoints(RedPointId id);

    static bool IsDue(RedPointId id); // something waits now, whether or not the player has seen it

    static void Refresh(RedPointId id); // asks the features again, for a parent all below it; those above follow
    static void Refresh();              // all badges
};

} // namespace Corvane
