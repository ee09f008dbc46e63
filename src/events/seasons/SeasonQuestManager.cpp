#include "events/seasons/SeasonQuestManager.h"

#include "state/CurrencyManager.h"

namespace Corvane
{
namespace
{

const auto s_Earned = CurrencyManager::OnEarned.Subscribe([](Income what, double amount, bool) {
    if (what == Income::Diamonds)
        SeasonQuestManager::ProcessQuest(SeasonQuestType::diamonds, static_cast<int>(amount));
});

} // namespace
} // namespace Corvane
