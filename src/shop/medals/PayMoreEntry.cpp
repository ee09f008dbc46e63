#include "engine/scene/World.h"
#include "guides/MenuEntry.h"
#include "rewards/Counters.h"
#include "shop/medals/PayMoreItem.h"
#include "shop/medals/PayMoreManager.h"

namespace Corvane
{

class PayMoreEntry : public MenuEntry
{
public:
    void Follow() override
    {
        for (auto* changed : {&PayMoreManager::OnPayMoreMedalNumUpgrade, &PayMoreItem::OnGetRewardUpgrade})
            m_Events += changed->Subscribe([this] { Refresh(); });
    }

    // Medals fly to their entry; from another tab, to the one where it is.
    void Refresh() override
    {
        MenuEntry::Refresh();
        Counters::Set(Counter::OfferMedals, Object().IsActive() ? &Object() : engine::World::Find("_missionButton"));
    }

private:
    bool IsOpen() const override { return PayMoreManager::IsPayMoreOpen() && !PayMoreManager::HasAllRewardGet(); }
};

REGISTER_COMPONENT(PayMoreEntry);

} // namespace Corvane
