#pragma once

#include "datatables/EventTables.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// A kind of gift box of the feast: its price, how many are left, and for a moment what may be in it.
class GiftBoxUI : public engine::Component
{
public:
    static inline engine::Event<> OnBought;

    void Refresh();

    void OnGiftBoxBuyClick();
    void OnGiftBoxInfoClick();

    void Describe(engine::Fields& f) override;
    void OnCreated() override;
    void OnDisabled() override;

private:
    const DRActivityGiftBoxConfig& Box() const;
    void Open();

    int giftBoxId = 0;
    engine::Ref<engine::Text> priceText, purchaseCountText;
    engine::Ref<engine::Button> buyButton;
    engine::Ref<engine::SceneObject> infoPanel, m_Prizes;
    engine::RoutineHandle m_Info;
};

} // namespace Corvane
