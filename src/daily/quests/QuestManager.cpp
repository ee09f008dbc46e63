#include "daily/quests/QuestManager.h"

#include "state/CurrencyManager.h"

namespace Corvane
{
namespace
{

const auto s_Earned = CurrencyManager::OnEarned.Subscribe([](Income what, double amount, bool notify) {
    if (what == Income::KingExp)
        QuestManager::ProcessQuest(QuestType::kingexp, amount, notify);
});

} // namespace
} // namespace Corvane
