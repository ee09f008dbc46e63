// Equipment as the player gets, raises and wears it.

#include "core/screens/UIExtension.h"
#include "datatables/ProgressionTables.h"
#include "driver/MainScreen.h"
#include "heroes/equipment/EquipmentPlace.h"
#include "heroes/equipment/HeroAttributeHelper.h"
#include "heroes/equipment/HeroEquipmentAttributeManager.h"
#include "heroes/equipment/HeroEquipmentManager.h"
#include "heroes/equipment/HeroEquipmentShop.h"

namespace Corvane
{
namespace
{

using Quality = HeroEquipmentQuality;

TEST(EquipmentRules, LevelsAndBoosts)
{
    // The argument is the number of copies spent, not owned. The pairs 1 and 2 as well as 11 and
    // 12 lie on both sides of a step, so an off-by-one in the thresholds shows.
    for (const auto& [spent, level] : {std::pair{0, 1}, {1, 1}, {2, 2}, {5, 3}, {8, 4}, {11, 4}, {12, 5}, {17, 6}})
        EXPECT_EQ(EquipmentLevel(spent), level) << spent;

    struct Case
    {
        Quality quality;
        int level;
        float boost;
    };
    // A level is worth 1 % for legendary, 0.75 % for epic, 0.5 % for rare and 0.25 % for common,
    // rounded to three decimals with halves going up: epic at level 3 gives 1.0225 and so 1.023,
    // common at level 1 gives 1.0025 and so 1.003.
    for (const Case& c : {Case{Quality::legendary, 1, 1.01f},
                          {Quality::legendary, 5, 1.05f},
                          {Quality::epic, 2, 1.015f},
                          {Quality::epic, 3, 1.023f},
                          {Quality::rare, 3, 1.015f},
                          {Quality::common, 1, 1.003f},
                          {Quality::common, 2, 1.005f}})
        EXPECT_EQ(EquipmentBoost(c.quality, c.level), c.boost) << static_cast<int>(c.quality) << " at " << c.level;
    // This one cuts off instead of rounding, so a half goes down here.
    EXPECT_EQ(TruncateTo3Decimals(1.0075f), 1.007f);
    EXPECT_EQ(TruncateTo3Decimals(1.0125f), 1.012f);
}

class Equipment : public MainScreen
{
protected:
    Equipment() { game.Allow("AttributeChangingForm"); }

    // The piece must be owned, for the pointer is used unchecked.
    static const HeroEquipmentBO& Owned(int id) { return *HeroEquipmentShop::GetHeroEquipmentBO(id); }
    static float Worth(CardAttribute attribute)
    {
        // A missing attribute would throw here, so the boosts must hold an entry even when nothing
        // is owned. It is then 1, the neutral factor.
        return HeroEquipmentAttributeManager::GetBoostsByHeroEquipment().at(attribute);
    }
};

TEST_F(Equipment, CopiesRaiseItsLevelAndTheSoldiers)
{
    HeroEquipmentManager::HandleNewHeroEquipment(101, 1); // a common helmet, for health
    EXPECT_EQ(Worth(CardAttribute::health), 1.003f);
    // The screen gets a moment to take up the new boost, which it shows as a gain: 1.003 reads
    // "+0.3%".
    game.Wait(0.3);
    game.Expect("Rows/Health/upValue", "+0.3%");
    // Level 2 costs two copies and he has one. The next copy makes it possible and is used up with
    // the first, so none is left after the reload.
    EXPECT_FALSE(HeroEquipmentManager::UpgradeHeroEquipment(101));
    HeroEquipmentManager::HandleNewHeroEquipment(101, 1);
    ASSERT_TRUE(HeroEquipmentManager::UpgradeHeroEquipment(101));
    EXPECT_EQ(Worth(CardAttribute::health), 1.005f);
    // No such piece exists, so it must be neither kept nor upgradable. The size checked after the
    // reload counts 101 alone.
    HeroEquipmentManager::HandleNewHeroEquipment(999, 1);
    EXPECT_FALSE(HeroEquipmentManager::UpgradeHeroEquipment(999));

    Store().Init(true); // all is read again
    EXPECT_EQ(Owned(101).Level, 2);
    EXPECT_EQ(Owned(101).remainBuyCount, 0);
    EXPECT_EQ(HeroEquipmentShop::GetBuyAllEquipments().size(), 1u);
    Store().CleanData();
    EXPECT_TRUE(HeroEquipmentShop::GetBuyAllEquipments().empty());
    EXPECT_EQ(Worth(CardAttribute::health), 1);
}

TEST_F(Equipment, AHeroWearsOnePieceInASlot)
{
    for (const int id : {101, 102, 501})
        HeroEquipmentManager::HandleNewHeroEquipment(id, 1);
    std::string heard;
    engine::Subscriptions listen;
    listen += HeroEquipmentManager::OnEquipmentEquipSuccess.Subscribe([&heard] { heard += "on "; });
    listen += HeroEquipmentManager::OnEquipmentUnequipSuccess.Subscribe([&heard] { heard += "off "; });

    HeroEquipmentManager::EquipHeroEquipment(3, 1, 501); // a weapon is no hat
    HeroEquipmentManager::EquipHeroEquipment(3, 1, 103); // he has none
    EXPECT_EQ(heard, "");
    // The first two calls fit and find free slots. The third finds 101 on the head, which comes
    // off before 102 goes on, hence "on on off on".
    HeroEquipmentManager::EquipHeroEquipment(3, 6, 501);
    HeroEquipmentManager::EquipHeroEquipment(3, 1, 101);
    HeroEquipmentManager::EquipHeroEquipment(3, 1, 102);
    EXPECT_EQ(heard, "on on off on ");
    EXPECT_FALSE(Owned(101).equipped);
    const auto* helmet = HeroEquipmentShop::GetHeroEquipmentConfig(102);
    // The next check means something only if this helmet gives health in its first attribute, so
    // the test stops here if the table says otherwise.
    ASSERT_EQ(HeroAttributeHelper::TryGetAttribute(helmet->HeroAttribute1), HeroAttribute::heroHealth);
    // At least, not exactly, because the weapon he also wears may add to the same attribute.
    EXPECT_GE(HeroEquipmentManager::GetHeroEquipmentAttributeBoosts(3)[HeroAttribute::heroHealth],
              helmet->HeroAttribute1Value);

    heard.clear();
    // A piece has one wearer. Moving it is heard as a single "on" with no "off", hero 3 is left
    // with his weapon, and the save must name the new owner too.
    HeroEquipmentManager::EquipHeroEquipment(4, 1, 102); // the same helmet for another one
    EXPECT_EQ(heard, "on ");
    EXPECT_EQ(HeroEquipmentManager::GetEquipHeroEquipmentByHero(3).size(), 1u);
    EXPECT_EQ(Store().GetHeroEquipment(102)->heroId, 4);
    HeroEquipmentManager::UnequipHeroEquipment(102);
    // Hero 4 wore nothing else, so no entry may remain, not even one of zero.
    EXPECT_TRUE(HeroEquipmentManager::GetHeroEquipmentAttributeBoosts(4).empty());
}

TEST_F(Equipment, ALockedSlotSaysWhenItOpensAndHoldsNothing)
{
    constexpr int helmet = 101, helmets = 1, opensAt = 15;
    // The save says that hero 3 wears the helmet, while the king is one level short of opening the
    // slot.
    Store().AddHeroEquipment({helmet, 3, 1, 1, 3, helmets, true}); // older games allowed it
    Store().RestoreKingLev(opensAt - 1);
    // Reading the save takes the helmet off, and the correction must reach the store as well as
    // the piece in memory.
    Store().Init(true);
    EXPECT_FALSE(Owned(helmet).equipped);
    EXPECT_FALSE(Store().GetHeroEquipment(helmet)->equipped);

    // Tries to put the helmet on through the form and returns what the button said. The label is
    // read before the tap, since the tap may change it. A locked slot may refuse the tap, so that
    // is no failure in itself, and the form is closed again for the next call.
    const auto putOn = [this] {
        UIExtension::OpenUIForm(UIFormId::HeroEquipmentUpgradeForm,
                                EquipmentPlace{.heroId = 3, .slotNum = helmets, .equipmentId = helmet});
        game.Until([this] { return game.Find("HeroEquipmentUpgradeForm/equipButton"); }, 2, "it does not open");
        game.Wait(0.5);
        const std::string label = game.TextOf("HeroEquipmentUpgradeForm/equipButton");
        game.TapIfPossible("HeroEquipmentUpgradeForm/equipButton");
        game.Tap("HeroEquipmentUpgradeForm/closeButton");
        game.Gone("HeroEquipmentUpgradeForm", 1);
        return label;
    };
    constexpr int weapon = 501; // two places take it, and one is open from the beginning
    // 0 means that there is no slot to wait for, otherwise the answer is the number of the slot
    // that is still locked.
    EXPECT_EQ(HeroEquipmentManager::AwaitedSlot(weapon), 0);
    EXPECT_EQ(HeroEquipmentManager::AwaitedSlot(helmet), helmets);
    EXPECT_EQ(putOn(), "King Lv.15");
    EXPECT_FALSE(Owned(helmet).equipped);
    // The level itself is enough, so 14 is locked and 15 is open.
    Store().RestoreKingLev(opensAt);
    EXPECT_EQ(HeroEquipmentManager::AwaitedSlot(helmet), 0);
    EXPECT_EQ(putOn(), "Put on");
    EXPECT_TRUE(Owned(helmet).equipped);
    // The same reading that took the helmet off before must leave it on now that the slot is open.
    Store().Init(true);
    EXPECT_TRUE(Owned(helmet).equipped);
}

TEST_F(Equipment, DamagedSavesGiveNothingAway)
{
    // id, quality, copies, unspent ones, hero, slot, worn
    Store().AddHeroEquipment({101, 0, 3, 50, 3, 7, true});
    Store().AddHeroEquipment({102, 3, 3, -50, 3, 1, true});
    Store().AddHeroEquipment({103, 3, 0, 0, 3, 1, true});
    Store().AddHeroEquipment({999, 3, 5, 5, 0, 0, false});
    game.Allow("The save ");
    // 101 has 50 unspent of 3 copies, which is cut to 3, and slot 7 does not exist, so it is not
    // worn. Its quality comes out as common whatever the save claims. 103 has no copies and 999 is
    // unknown, so two pieces remain.
    Store().Init(true);
    EXPECT_EQ(HeroEquipmentShop::GetBuyAllEquipments().size(), 2u);
    EXPECT_EQ(Owned(101).remainBuyCount, 3);
    EXPECT_EQ(Owned(101).Quality(), Quality::common);
    EXPECT_FALSE(Owned(101).equipped);
    // -50 unspent becomes 0, so all three copies count as spent, which is enough for level 2 (two)
    // but not for level 3.
    EXPECT_EQ(Owned(102).Level, 2); // three copies reach no further
    // The mended number is written back, not just used in memory.
    EXPECT_EQ(Store().GetHeroEquipment(102)->remainBuyCount, 0);
}

} // namespace
} // namespace Corvane
