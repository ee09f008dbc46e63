// Cards as the player gets, raises and keeps them.

#include "cards/CardAttributeManager.h"
#include "cards/CardBuyLevelManager.h"
#include "cards/CardBuyManager.h"
#include "cards/CardShop.h"
#include "cards/CardUpgradeManager.h"
#include "core/GameEntry.h"
#include "driver/MainScreen.h"
#include "framework/settings/SettingComponent.h"

namespace Corvane
{
namespace
{

// Follows cards through drawing, upgrading, restarting and wiping, and compares the cards in
// memory with the numbers in the save. A card's state comes from two saved counts, copies obtained
// and copies spent: the spent ones give the level, the difference is what is left. Restart is the
// means to prove that something was really saved, because the cards are then built anew from those
// counts.
class CardCollection : public MainScreen
{
protected:
    CardCollection() { game.Allow("AttributeChangingForm"); }

    void Restart()
    {
        // The catalogue is filled only some time after the restart, so a test that looked for its
        // cards at once could find none.
        Store().ReStart();
        game.Frames(2);
        game.Until([] { return !CardShop::GetAllCards().empty(); }, 30, "the next run has no cards");
    }
    static int CopiesInSave()
    {
        int copies = 0;
        // Goes through the catalogue, so copies saved under an id that it doesn't have, such as
        // 999, are not in the sum.
        for (const auto& [id, card] : CardShop::GetAllCards())
            copies += Store().GetCardBuyCount(id);
        return copies;
    }
};

TEST_F(CardCollection, TenCardsAreBoughtRaisedAndKept)
{
    int heard = 0;
    const auto listen = CardAttributeManager::OnCardBuyOrUpgradeSuccess.Subscribe([&heard] { ++heard; });
    const auto drawn = CardBuyManager::BuyCard(0, 10);
    ASSERT_EQ(drawn.size(), 10u);
    // Ten cards cost 950 of the 1000 diamonds that the player begins with.
    EXPECT_EQ(Store().GetDiamonds(), 50);
    EXPECT_EQ(CardBuyLevelManager::GetBuyLevel(), 2);
    // The whole draw is announced once, not once for each of its ten cards.
    EXPECT_EQ(heard, 1);
    int copies = 0;
    for (const auto& [id, card] : CardShop::GetBuyAllCards()) {
        EXPECT_TRUE(id >= 401 && id <= 403) << id;
        EXPECT_TRUE(card.FirstGet);
        copies += card.RemainBuyCount;
    }
    EXPECT_EQ(copies, 10);
    EXPECT_TRUE(CardBuyManager::BuyCard(0, 1).empty()); // 50 diamonds are too few
    EXPECT_EQ(CopiesInSave(), 10);

    const int id = drawn.front()->CardId;
    // The first upgrade takes two copies. The card was drawn at least once, so one more makes sure
    // that it can be raised, whatever the draw gave.
    CardBuyManager::GetFreeCardById(id, 1);
    const int had = drawn.front()->RemainBuyCount;
    EXPECT_FALSE(drawn.front()->FirstGet); // it is no news any more
    // A free copy is no paid draw: it must not bring the next draw level nearer.
    EXPECT_EQ(Store().GetCardTotalBuyCount(), 10);
    ASSERT_TRUE(CardUpgradeManager::UpgradeCardById(id));
    CardAttributeManager::refreshCalculateAttribute();
    EXPECT_EQ(drawn.front()->RemainBuyCount, had - 2);
    const Boosts boosts = CardAttributeManager::GetBoostsByCard();

    Restart();
    // Looked up again by its id, which was noted before the restart, and not through the pointers
    // of the old draw.
    const CardBO* kept = CardShop::GetBuyAllCards().Find(id);
    ASSERT_TRUE(kept);
    EXPECT_EQ(kept->Level(), 2);
    EXPECT_EQ(kept->RemainBuyCount, had - 2);
    EXPECT_EQ(CardAttributeManager::GetBoostsByCard(), boosts);
}

TEST_F(CardCollection, WithoutCopiesNothingRises)
{
    EXPECT_FALSE(CardUpgradeManager::UpgradeCardById(401));
    CardBuyManager::GetFreeCardById(401, 1);
    // One copy is still one too few, and the failed attempts must not be noted as spent copies.
    EXPECT_FALSE(CardUpgradeManager::UpgradeCardById(401));
    EXPECT_EQ(Store().GetCardUsedCount(401), 0);

    game.Allow("There is no card 999");
    EXPECT_TRUE(CardBuyManager::BuyCard(999, 1).empty());
    EXPECT_EQ(Store().GetDiamonds(), 1000);
    EXPECT_EQ(Store().GetCardBuyCount(999) + Store().GetCardTotalBuyCount(), 0);
}

TEST_F(CardCollection, TheNextPlayerBeginsWithoutCards)
{
    CardBuyManager::BuyCard4GM(101, 3);
    EXPECT_GT(CardAttributeManager::GetBoostsByCard().at(CardAttribute::damage), 1);
    Store().CleanData();
    // Asked twice: here for the cards in memory, and after the restart for what the save still
    // holds.
    EXPECT_TRUE(CardShop::GetBuyAllCards().empty());
    Restart();
    EXPECT_TRUE(CardShop::GetBuyAllCards().empty());
    EXPECT_EQ(CardAttributeManager::GetBoostsByCard().at(CardAttribute::damage), 1);
}

TEST_F(CardCollection, DamagedSavesGiveNothingAway)
{
    Store().SaveCardBuyCount(401, 10);
    Store().SaveCardUsedCount(401, 9);
    Store().SaveCardBuyCount(402, 3); // of which 50 were spent
    Store().SaveCardUsedCount(402, 50);
    Store().SaveCardUsedCount(403, 50); // and none obtained
    Store().SaveCardBuyCount(404, 2);
    Store().SaveCardUsedCount(404, -40);
    Store().SaveCardBuyCount(999, 5);
    GameEntry::Setting->SetString("cardBuyCount405", "many");
    game.Allow("unspent copies of card");
    Restart();

    struct Case
    {
        int id, level, left;
    };
    // Spent copies are held between 0 and those obtained. Card 401 has 10 and spent 9: level 4,
    // one left. Of 402 only 3 can be spent, which is level 2 with none left. The -40 of 404 counts
    // as 0; taken as it is, it would leave 42 copies instead of 2.
    for (const Case& c : {Case{401, 4, 1}, {402, 2, 0}, {404, 1, 2}}) {
        const CardBO* card = CardShop::GetBuyAllCards().Find(c.id);
        ASSERT_TRUE(card) << c.id;
        EXPECT_EQ(card->Level(), c.level) << c.id;
        EXPECT_EQ(card->RemainBuyCount, c.left) << c.id;
    }
    // Card 403 has no copies, the count of 405 is no number and 999 is not in the catalogue, so
    // none of them is owned.
    EXPECT_EQ(CardShop::GetBuyAllCards().size(), 3u);

    // The first copy of a card begins at the first level, whatever was said to be spent.
    CardBuyManager::GetFreeCardById(403, 1);
    EXPECT_EQ(CardShop::GetBuyAllCards().Find(403)->Level(), 1);
}

} // namespace
} // namespace Corvane
