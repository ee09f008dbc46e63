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
    }

private:
    void OnOpened() override { idleFull->SetActive(false); }

    engine::Ref<engine::SceneObject> idleFull;
};

REGISTER_COMPONENT(IdleEntry);

} // namespace Corvane
