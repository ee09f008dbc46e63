#pragma once

#include "shop/FindOffer.h"
#include "shop/exchange/ShopCommodity.h"
#include "shop/medals/PayMoreTips.h"

namespace Corvane
{

// An offer of the table Shop: a pack of diamonds, or a bundle that multiplies coins.
class ShopOffer : public ShopCommodity
{
public:
    void Describe(engine::Fields& f) override;
    void OnEnabled() override;

protected:
    void Refresh() override;
    void Buy() override;

    void Sell(bool isForSale);
    const DRShop& Row() const { return *FindOffer(_shopIndex); }

    Shop _shopIndex = Shop::None;
    engine::Ref<PayMoreTips> payMoreTips;

private:
    engine::Ref<engine::SceneObject> m_IsBuyObj; // owned for good
};

} // namespace Corvane
