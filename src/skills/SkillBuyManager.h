#pragma once

#include "engine/base/Event.h"
#include "skills/SkillShop.h"

#include <vector>

namespace Corvane
{

// How skills come to the player. A batch is saved as a whole, its price included, or not at all.
class SkillBuyManager
{
public:
    static constexpr int buy1 = 8, buy10 = 76; // blue bottles
    static constexpr int PriceOf(int count) { return count == 1 ? buy1 : buy10; }
    static bool CanBuy(int count);
    static int GetCopiesLeft(); // that all skills together can still take

    static bool AreOthersToCome(); // the next draw brings only those that begin

    static engine::Event<int> OnSkillBuySuccess; // a skill was given, not bought

    // The owned skills that were drawn, a skill once for each copy. Id 0 leaves the choice to chance; the batch ends
    // early when no skill can take a copy.
    using Drawn = std::vector<const SkillBO*>;
    static Drawn BuySkill(int skillId, int count); // none without the bottles
    static Drawn GetSkillFree(int skillId, int count);
    static Drawn BuySkill4GM(int skillId, int count) { return GetSkillFree(skillId, count); }

private:
    static Drawn HandleNewSkill(int skillId, int count);
};

} // namespace Corvane
