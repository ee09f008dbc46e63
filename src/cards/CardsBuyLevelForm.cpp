/*
 * Shows the odds of each rarity for one draw level and lets the player leaf through the levels. It
 * opens with the odds it is given; Turn then fetches those of the neighbouring level, and Show
 * remembers which one is on the screen.
 */
#include "cards/CardsBuyLevelForm.h"

#include "cards/CardBuyLevelManager.h"
#include "cards/CardShop.h"
#include "core/UISoundManager.h"
#include "engine/scene/Fields.h"

#include <fmt/format.h>

namespace Corvane
{

REGISTER_COMPONENT(CardsBuyLevelForm);

void CardsBuyLevelForm::Describe(engine::Fields& f)
{
    f("level", level);
    f("common", common);
    f("rare", rare);
    f("epic", epic);
    f("legendary", legendary);
    f("Hint", m_Hint);
    f("GetLowLevel", &CardsBuyLevelForm::GetLowLevel);
    f("GetHighLevel", &CardsBuyLevelForm::GetHighLevel);
}

void CardsBuyLevelForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    const auto own = userData.Or(CardBuyLevel());
    // Chosen once for the player's own level; leafing doesn't change it.
    m_Hint->SetKey(IsDrawnByOdds(CardShop::GetOwnedCards(), own.BuyLevel) ? "Cards.OddsHint" : "Cards.FirstCards");
    Show(own);
    UISoundManager::PlayButtonClickSound();
}

void CardsBuyLevelForm::Turn(int levels)
{
    UISoundManager::PlayButtonClickSound();
    const int wanted = currentBuyLevel + levels;
    // At either end the click is heard but the page stays. The lower bound also keeps 0 out, which
    // GetCardBuyLevel would take for the player's own level.
    if (wanted >= 1 && wanted <= CardBuyLevelManager::LastLevel)
        Show(CardBuyLevelManager::GetCardBuyLevel(wanted));
}

void CardsBuyLevelForm::Show(const CardBuyLevel& odds)
{
    currentBuyLevel = odds.BuyLevel;
    level->Fill(std::to_string(odds.BuyLevel));
    // Up to seven significant digits without trailing zeros: 12.5 stays 12.5 and 5 is written as
    // 5.
    const auto fill = [](engine::Text& text, float percent) { text.Fill(fmt::format("{:.7g}", percent)); };
    fill(*common, odds.Gray);
    fill(*rare, odds.Blue);
    fill(*epic, odds.Purple);
    fill(*legendary, odds.Orange);
}

} // namespace Corvane
