// What all collections together are worth.

#include "boosts/AttributeChange.h"
#include "cards/CardBuyManager.h"
#include "collection/PlayerAttributeManager.h"
#include "collection/TotalBoosts.h"
#include "core/screens/MapTabs.h"
#include "driver/MainScreen.h"
#include "heroes/equipment/HeroEquipmentManager.h"
#include "runes/RuneUpgradeManager.h"

namespace Corvane
{
namespace
{

using enum CardAttribute;

// Checks how the boosts of cards, skills, runes, equipment and the coin factor come together. The
// first test feeds plain numbers to TotalBoost; the others change the state of a running game and
// read the result through PlayerAttributeManager or from the text on the card tab. The total has
// to follow by itself when a card arrives, the save is wiped or the clock moves on.
TEST(TotalBoost, MultipliesAllSources)
{
    struct Case
    {
        float cards, skills, runes, equipment;
        int coinFactor;
        float total;
    };
    // A source of 0 has nothing to give and is left out, so 1.2 with two zeros stays 1.2. The
    // second row multiplies to 2.0097 and is compared exactly with 2.01, so the total is rounded.
    // In the last row 0.55 is 0.5 × 1.1, without either 1.5.
    for (const Case& c : {Case{1, 1, 1, 1, 1, 1},
                          {1.45f, 1.1f, 1.2f, 1.05f, 1, 2.01f},
                          {1.15f, 1, 1, 1, 2, 2.3f},
                          {1.2f, 0, 1, 0, 1, 1.2f},
                          {0, 0, 0.05f, 0, 1, 0.05f},
                          {1.5f, 1.5f, 0.5f, 1.1f, 1, 0.55f}})
        EXPECT_EQ(TotalBoost(c.cards, c.skills, c.runes, c.equipment, c.coinFactor), c.total) << c.total;
}

class TotalAttributes : public MainScreen
{
};

TEST_F(TotalAttributes, AreNeutralUntilSomethingIsOwned)
{
    const Boosts neutral = PlayerAttributeManager::GetBoosts();
    ASSERT_EQ(neutral.size(), static_cast<size_t>(CardAttribute::Count));
    // Relies on the order of the enumeration: up to criticalDamage the neutral value is 1, a
    // factor, and after it 0. A new attribute has to stand on the right side.
    for (const auto& [attribute, total] : neutral)
        EXPECT_EQ(total, attribute <= criticalDamage ? 1 : 0) << static_cast<int>(attribute);

    game.Allow("AttributeChangingForm");
    int risen = 0;
    const auto listen = CurrencyManager::OnAttriuteUpgrade.Subscribe([&risen] { ++risen; });
    CardBuyManager::GetFreeCardById(401, 1); // 1.1
    HeroEquipmentManager::HandleNewHeroEquipment(101, 1);
    EXPECT_EQ(risen, 2);
    EXPECT_EQ(PlayerAttributeManager::GetBuffValue(damage), 1.1f);
    EXPECT_EQ(PlayerAttributeManager::GetBuffValue(health), 1.003f);
    // 1.1f widened to double is slightly more than 1.1, so the expected value is widened the same
    // way; a plain 11 would not be equal.
    EXPECT_EQ(PlayerAttributeManager::GetRealValue(damage, 10), 10 * static_cast<double>(1.1f));

    Store().SaveBattleCoinMultiply2(2);
    EXPECT_EQ(PlayerAttributeManager::GetBuffValue(coin), 2);
    EXPECT_EQ(PlayerAttributeManager::GetBuffValue(food), 1);
    Store().CleanData();
    EXPECT_EQ(PlayerAttributeManager::GetBoosts(), neutral);
}

TEST_F(TotalAttributes, AreInSightAsSoonAsAnythingRises)
{
    Store().RestorePlayerBuild(3);
    MapTabs::OnFeaturesChanged.Raise();
    game.Tap("_cardButton");
    game.Wait(1.1);
    game.Expect("damageBoosts", "×1");
    Store().AddRedBottles(1, true);
    RuneUpgradeManager::UpgradeRuneById(1);
    // The tab stays open during the upgrade, so the text has to change without being opened again.
    game.Expect("damageBoosts", "×1.05");
}

TEST_F(TotalAttributes, TheHourOfDoubleCoinsEndsByItself)
{
    Store().RestoreDoubleCoins("");
    Store().SaveDoubleCoins();
    EXPECT_EQ(PlayerAttributeManager::GetBuffValue(coin), 2);
    game.SetLocalClock("2027-02-01 08:00:00");
    EXPECT_EQ(PlayerAttributeManager::GetBuffValue(coin), 1);
}

} // namespace
} // namespace Corvane
