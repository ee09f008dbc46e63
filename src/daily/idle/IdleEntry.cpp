/*
 * Adds a sign to a daily entry that shows while the idle reward is at its maximum, and keeps the
 * badge in step.
 */
#include "badges/RedPointManager.h"
#include "daily/DailyEntry.h"
#include "daily/idle/IdleManager.h"
#include "engine/scene/Fields.h"

namespace Corvane
{

// The chest on the main screen says when it is full.
class IdleEntry : public DailyEntry
{
public:
    void Describe(engine::Fields& f) override
    {
        DailyEntry::Describe(f);
        f("idleFull", idleFull);
    }

    void Refresh() override
    {
        DailyEntry::Refresh();
        idleFull->SetActive(IdleManager::IsMaxReward());
        // The exchange stores the new answer and returns the old one, so the badge is refreshed
        // only when the answer changes.
        if (const bool isWorth = IdleManager::IsWorthAVisit(); isWorth != std::exchange(m_WasWorth, isWorth))
            RedPointManager::Refresh(RedPointId::Idle);
    }

private:
    // Hides the sign at once, without waiting for the next Refresh.
    void OnOpened() override { idleFull->SetActive(false); }

    engine::Ref<engine::SceneObject> idleFull;
    bool m_WasWorth = false;
};

REGISTER_COMPONENT(IdleEntry);

} // namespace Corvane
