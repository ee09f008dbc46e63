#pragma once

#include "engine/ui/Text.h"

namespace Corvane
{

// Damage and health of all collections, always in sight.
class TopAttributeForm : public engine::Component
{
public:
    void CardBuyOrUpgradeSuccessBack();

    void Describe(engine::Fields& f) override;
    void OnEnabled() override { CardBuyOrUpgradeSuccessBack(); }
    void OnStarted() override;

private:
    engine::Ref<engine::Text> damageBoosts, healthBoosts;
};

} // namespace Corvane
