#pragma once

#include "shop/exchange/ShopCommodity.h"

#include <string>

namespace Corvane
{

// Exchanges diamonds for coins, bottles or the king's experience, and yellow bottles for heroes.
class ShopExchange : public ShopCommodity
{
public:
    void Describe(engine::Fields& f) override;
    void OnCreated() override;
    void OnEnabled() override;

protected:
    void Refresh() override;
    void Buy() override;

private:
    bool IsHero() const { return _commodityId == "hero"; }
    bool CanPay() const;

    std::string _commodityId; // "coin1", "hero3", "blueBottle" …
    int m_Number = 0;         // its last part
    int m_Amount = 0;
};

} // namespace Corvane
