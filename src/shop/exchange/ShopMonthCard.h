#pragma once

#include "shop/exchange/ShopOffer.h"
#include "state/SavedValue.h"

namespace Corvane
{

// The month card in the shop. While it runs its place holds the button of the day.
class ShopMonthCard : public ShopOffer
{
public:
    static inline SavedValue<ShopBuyLimitDO> Record{"buyMonthInfoKey"};

    void GetMonthDailyReward();

    void Describe(engine::Fields& f) override;
    void OnEnabled() override;

protected:
    void Refresh() override;
    void Buy() override;

private:
    void Give(int diamonds, int blueBottles, int adsCards);

    engine::Ref<engine::SceneObject> monthRewardObject;
    engine::Ref<engine::Button> monthDailyButton;
    engine::Ref<engine::Text> monthDailyButtonText;
};

} // namespace Corvane
