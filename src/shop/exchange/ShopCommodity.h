#pragma once

#include "engine/scene/Routine.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "guides/ShopTips.h"

#include <string_view>

namespace Corvane
{

// A card of the shop: what it gives, what that costs, and a button. Its template writes both numbers as the player reads
// them.
class ShopCommodity : public engine::Component
{
public:
    void BuyButton() { Buy(); }
    void OnTipsButtonClicked(); // what there is to know about it, for a moment

    // "×1,200" is 1200, "$4.99" is 4. A text without a number is reported, and is 0.
    static int ParsePriceToInt(std::string_view text);

    void Describe(engine::Fields& f) override;
    void OnEnabled() override;
    void OnDisabled() override; // only what is seen follows the wallet

protected:
    virtual void Refresh() = 0; // what can be paid for now
    virtual void Buy() = 0;

    int Amount() const { return ParsePriceToInt(_diamondsText->Content()); }
    int Price() const { return ParsePriceToInt(_moneysText->Content()); }

    engine::Ref<engine::Button> _buyButton;
    engine::Ref<engine::Text> _diamondsText, _moneysText;

private:
    void HideTips();

    engine::Ref<engine::SceneObject> tipsButton;
    engine::Ref<ShopTips> m_ShopTips;
    engine::RoutineHandle hideCoroutine;
};

} // namespace Corvane
