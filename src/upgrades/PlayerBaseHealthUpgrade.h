/*
 * Binds the buying, holding and reporting of CoinUpgrade to the health steps; the button reaches
 * it through UpgradeHealth, the base class through the private overrides.
 */
#pragma once

#include "upgrades/CoinUpgrade.h"

namespace Corvane
{

// Raises the health of the player's base.
class PlayerBaseHealthUpgrade : public CoinUpgrade
{
public:
    PlayerBaseHealthUpgrade() : CoinUpgrade("building", SysLogEnum::ActionObject::Base) {}

    void UpgradeHealth() { OnTap(); }

    void Describe(engine::Fields& f) override;

private:
    int Count() const override;
    void SaveCount(int count) override;
    Step StepAt(int count) const override;
    std::string Format(double value) const override;
};

} // namespace Corvane
