/*
 * Ties a menu entry to the fund's open state and refreshes it after a claim, which may close the
 * fund.
 */
#include "guides/MenuEntry.h"
#include "shop/fund/FundItem.h"
#include "shop/fund/FundManager.h"

namespace Corvane
{

class FundEntry : public MenuEntry
{
    bool IsOpen() const override { return FundManager::isOpen(); }

    void Follow() override
    {
        m_Events += FundItem::OnFundGetInSuccess.Subscribe([this] { Refresh(); });
    }
};

REGISTER_COMPONENT(FundEntry);

} // namespace Corvane
