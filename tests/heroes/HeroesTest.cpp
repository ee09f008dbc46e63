// Heroes as the player gets, raises and sends them.

#include "driver/MainScreen.h"
#include "heroes/HeroManager.h"

namespace Corvane
{
namespace
{

class Heroes : public MainScreen
{
protected:
    // There is no check for null, so the hero must be owned by then.
    static const HeroBO& Owned(int id) { return *HeroShop::GetBuyHeroById(id); }

    // The heroes in the slots, in their order
    static std::vector<int> Equipped()
    {
        std::vector<int> ids;
        for (const HeroBO& hero : HeroManager::GetEquippedHeroes())
            ids.push_back(hero.id);
        return ids;
    }
};
using Ids = std::vector<int>;

// The copies trace through as 1 + 9 = 10, all spent on the fourth star, then 25 more, of which 20
// go into the fifth. That leaves the 5 unspent ones expected at the end.
TEST_F(Heroes, CopiesEarnStars)
{
    // 2 is rare: 10 copies for the fourth star, 20 for the fifth.
    HeroManager::HandleNewHero(2, false, false, 1);
    EXPECT_EQ(Owned(2).Level, 3);
    EXPECT_FALSE(HeroManager::UpgradeHero(2));
    HeroManager::HandleNewHero(2, false, false, 9);
    EXPECT_TRUE(HeroManager::UpgradeHero(2));
    EXPECT_FALSE(HeroManager::UpgradeHero(2));
    HeroManager::BuyHero4GM(2, 25);
    EXPECT_TRUE(HeroManager::UpgradeHero(2));
    EXPECT_FALSE(HeroManager::UpgradeHero(2)); // there is no sixth
    // An id that is no hero must leave no trace, hence the single owned hero after the reload.
    HeroManager::HandleNewHero(77, true, true, 1);
    EXPECT_FALSE(HeroManager::UpgradeHero(77));

    Store().Init(true); // all is read again
    EXPECT_EQ(Owned(2).Level, 5);
    EXPECT_EQ(Owned(2).remainBuyCount, 5);
    EXPECT_TRUE(Owned(2).bought);
    EXPECT_EQ(HeroShop::GetBuyHeros().size(), 1u);
}

TEST_F(Heroes, TheFirstOneStandsInTheFirstSlot)
{
    HeroManager::BuyHeroFree(3);
    HeroManager::BuyHero4GM(1, 1);
    Store().SaveHeroSlot3Buy(true);
    // Hero 3 came first, so he must hold slot 1 even though hero 1 is the first to be equipped by
    // a call. Slots count from 1.
    HeroManager::EquipHero(1); // before anybody has looked at the slots
    EXPECT_EQ(Equipped(), (Ids{3, 1}));
    EXPECT_EQ(Owned(3).equipSlotIndex, 1);
    EXPECT_EQ(Store().GetHeroInfo(3)->equipSlotIndex, 1);
}

TEST_F(Heroes, ANewOneTakesTheFirstSlotWhenAllAreTaken)
{
    for (const int id : {1, 2, 3})
        HeroManager::BuyHero4GM(id, 1);
    std::string heard;
    engine::Subscriptions listen;
    // The log gets the slot's number for equipping and a dash for taking off, so the order of both
    // can be compared as one string.
    listen += HeroManager::OnHeroEquipSuccess.Subscribe([&heard](int slot) { heard += std::to_string(slot); });
    listen += HeroManager::OnHeroUnequipSuccess.Subscribe([&heard] { heard += '-'; });

    // The second slot may be open or not at this point, and the test fills whatever is open, so
    // that hero 3 finds no free place.
    const int slots = HeroManager::IsSlotOpen(2) ? 2 : 1;
    HeroManager::EquipHero(1);
    HeroManager::EquipHero(1);
    EXPECT_EQ(heard, "1");
    if (slots == 2)
        HeroManager::EquipHero(2);
    heard.clear();
    // With no slot free, the hero in slot 1 goes first and the new one follows, which is heard as
    // "-1".
    HeroManager::EquipHero(3);
    EXPECT_EQ(heard, "-1");
    EXPECT_EQ(Equipped().front(), 3);
    EXPECT_EQ(Owned(1).equipSlotIndex, -1);

    EXPECT_FALSE(HeroManager::BuyHeroSlot(3)); // 1000 diamonds are too few
    // 1000 + 9000 pays for the slot exactly, as the balance of 0 shows.
    Store().AddDiamonds(9000, false);
    EXPECT_TRUE(HeroManager::BuyHeroSlot(3));
    EXPECT_FALSE(HeroManager::BuyHeroSlot(3));
    EXPECT_EQ(Store().GetDiamonds(), 0);
    // The bought slot is free now, so hero 1 goes there and hero 3 keeps his place.
    HeroManager::EquipHero(1);
    EXPECT_EQ(Equipped().front(), 3);

    Store().CleanData();
    EXPECT_TRUE(HeroShop::GetBuyHeros().empty());
}

TEST_F(Heroes, DamagedSavesGiveNothingAway)
{
    // id, bought, equipped, slot, copies, unspent ones
    Store().AddHeroInfo({1, true, true, 7, 2, 99});
    // Unspent copies are held between 0 and the copies owned: 99 of 2 becomes 2, and -30 becomes
    // 0, which leaves 10 spent and so level 4. Hero 3 claims a slot that hero 2 has, hero 1 one
    // that does not exist. Hero 4 has no copies and 55 is unknown, so both are dropped and three
    // remain.
    Store().AddHeroInfo({2, true, true, 1, 10, -30});
    Store().AddHeroInfo({3, true, true, 1, 1, 1});
    Store().AddHeroInfo({4, true, true, 2, 0, 0});
    Store().AddHeroInfo({55, true, true, 2, 5, 5});
    game.Allow("The save ");
    Store().Init(true);
    EXPECT_EQ(Equipped(), Ids{2});
    EXPECT_EQ(HeroShop::GetBuyHeros().size(), 3u);
    EXPECT_EQ(Owned(1).remainBuyCount, 2);
    EXPECT_EQ(Owned(2).Level, 4);
}

} // namespace
} // namespace Corvane
