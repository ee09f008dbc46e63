/*
 * Shows the starter pack's menu entry while the pack is offered, and refreshes it once the pack's
 * screen reports it taken.
 */
#include "guides/MenuEntry.h"
#include "shop/packs/StarterPackForm.h"
#include "shop/packs/StarterPackManager.h"

namespace Corvane
{

class StarterPackEntry : public MenuEntry
{
    bool IsOpen() const override { return StarterPackManager::IsOffered(); }

    void Follow() override
    {
        m_Events += StarterPackForm::OnPaySuccess.Subscribe([this] { Refresh(); });
    }
};

REGISTER_COMPONENT(StarterPackEntry);

} // namespace Corvane
