#pragma once

#include "boosts/CardDraw.h"
#include "core/screens/UGuiForm.h"
#include "engine/ui/Text.h"

namespace Corvane
{

// How likely each rarity is, level by level. It is opened with the player's own CardBuyLevel.
class CardsBuyLevelForm : public UGuiForm
{
public:
    void GetLowLevel() { Turn(-1); }
    void GetHighLevel() { Turn(1); }

    void Describe(engine::Fields& f) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    void Turn(int levels);
    void Show(const CardBuyLevel& odds);

    int currentBuyLevel = 1;
    engine::Ref<engine::Text> level, common, rare, epic, legendary, m_Hint;
};

} // namespace Corvane
