/*
 * Plays battles through a driver that advances the game by frames or seconds, and checks what
 * becomes of the two bases, the waves, the coins and the units. The fixture waits until the start
 * screen has come and gone; a test then picks a stage, starts a battle and strikes a base directly
 * with made-up damage instead of waiting for units to fight. Stage, coins and battle result live
 * in shared singletons, so a stage has to be set before the battle starts. Many checks come in
 * pairs around a moment, one just before it and one just after.
 */
#include "battle/GameManager.h"
#include "battle/bases/BaseManager.h"
#include "battle/bases/EnemyBaseHealth.h"
#include "battle/bases/PlayerBaseHealth.h"
#include "battle/entities/Building.h"
#include "battle/entities/Map.h"
#include "battle/food/PlayerManager.h"
#include "battle/units/GFEnemy.h"
#include "battle/units/GFPlayer.h"
#include "core/GameEntry.h"
#include "core/screens/UIExtension.h"
#include "datatables/BattleTables.h"
#include "driver/Driver.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Canvas.h"
#include "rewards/DropCoin.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"
#include "state/Deeds.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

// Finds entities by the type of their logic and passes over the others. The pointers stay owned by
// the entities, so ask again after waiting rather than keep the list. The order is that of the
// loaded entities; the last test relies on the newest being at the back.
template <class Logic>
std::vector<Logic*> Shown()
{
    std::vector<Logic*> shown;
    for (const auto& entity : GameEntry::Entity->GetAllLoadedEntities())
        if (auto* logic = dynamic_cast<Logic*>(entity.Get()))
            shown.push_back(logic);
    return shown;
}

class Battlefield : public testing::Test
{
protected:
    Battlefield()
    {
        driver.Until([this] { return driver.Find("StartForm"); }, 10, "the start screen did not open");
        driver.Gone("StartForm", 20);
    }

    // The level type and the cleared kill count have to be in place before LevelStartNow, which
    // begins the battle.
    void Start(LevelType level = LevelType::MainLevel)
    {
        Game().SetCurLevelType(level);
        BattleState::ClearEnemyCurKillNum();
        Game().LevelStartNow();
    }

    // Sets the highest stage and the one on view alike, then raises the event of a return to the
    // main screen, which makes the battlefield be built anew for that stage. The frames give it
    // time to appear.
    void View(int stage)
    {
        Store().enemyBuilding = Store().enemyBuildingCur = stage;
        GameManager::OnReturnMain.Raise();
        driver.Frames(3);
    }

    static GameManager& Game() { return *GameManager::Instance(); }
    static CurrencyManager& Store() { return CurrencyManager::Instance(); }
    static PlayerBase& Home() { return *BaseManager::Instance()->PlayerBase; }
    static EnemyBase& Foe() { return *BaseManager::Instance()->EnemyBase; }
    static PlayerBaseHealth& HomeHealth() { return *Home().Object().Get<PlayerBaseHealth>(); }
    static EnemyBaseHealth& FoeHealth() { return *Foe().Object().Get<EnemyBaseHealth>(); }

    // Leaves the hit count and pauses at their defaults, so the damage lands at once; the combo
    // test fills them in itself.
    static DamageData Blow(double damage)
    {
        DamageData hit;
        hit.AttackerName = "[Entity 1]";
        hit.BaseDamage = damage;
        hit.PositionZ = -11.7f;
        return hit;
    }

    Driver driver;
};

TEST_F(Battlefield, IsThereWhenTheStartScreenGoes)
{
    ASSERT_EQ(Shown<Map>().size(), 1u);
    ASSERT_EQ(Shown<Building>().size(), 2u);
    ASSERT_TRUE(Home().ShownBuilding());
    ASSERT_TRUE(Foe().ShownBuilding());
    // The two houses face each other: the enemy's is mirrored by a negative x scale.
    EXPECT_GT(Home().ShownBuilding()->Object().LocalScale().x, 0);
    EXPECT_LT(Foe().ShownBuilding()->Object().LocalScale().x, 0);
}

// Stage 1-1: each entry waits its group's seconds after the one before, and no wave waits for the last.
TEST_F(Battlefield, EnemiesComeInWavesWithTheirBanner)
{
    Start();
    // Nobody defends the house here, and the battle has to last for almost a minute.
    HomeHealth().SetHp(1e9);
    // The numbers are running totals of enemies on the field, not the size of each group: 2 at 16
    // s and 4 at 26 s means that two more came.
    const struct
    {
        double time;
        int enemies;
    } arrivals[] = {{6, 1}, {16, 2}, {26, 4}, {34, 6}, {44, 8}, {52, 11}, {58, 12}};
    double now = 0;
    for (const auto& [time, enemies] : arrivals) {
        // Looks 0.1 s before each arrival and about 0.2 s after it. For 16 s, now is 6.2, so the
        // wait is 9.7 s and the first look falls at 15.9 s.
        driver.Wait(time - 0.1 - now);
        EXPECT_LT(static_cast<int>(Shown<GFEnemy>().size()), enemies) << "before " << time << " s";
        driver.Wait(0.3); // each wait ends with a frame
        EXPECT_EQ(static_cast<int>(Shown<GFEnemy>().size()), enemies) << "after " << time << " s";
        now = time + 0.2;
        if (time == 16)
            driver.Expect("m_WaveText", "Wave 2");
        if (time == 34)
            driver.Expect("m_WaveText", "Final wave");
    }
    EXPECT_EQ(BattleState::enemyNum, 12);
    driver.Gone("WaveForm", 3);
}

TEST_F(Battlefield, TheFallOfTheEnemysBaseWinsOnce)
{
    Start();
    driver.Wait(1);
    FoeHealth().TakeDamage(Blow(FoeHealth().maxHealth / 2));
    EXPECT_FALSE(FoeHealth().IsDead());
    // Taken before the deadly blow, to tell the shaking from rest and to see that the camera comes
    // back to the same place.
    const engine::Vec3 place = engine::Camera::Main()->Object().Position();
    FoeHealth().TakeDamage(Blow(FoeHealth().maxHealth));
    EXPECT_TRUE(FoeHealth().IsDead());
    EXPECT_EQ(Game().CurBattleType, BattleType::BattleWin);
    driver.Frames(2);
    EXPECT_NE(engine::Camera::Main()->Object().Position(), place) << "the ground does not shake";

    // What is under way still strikes, and decides nothing any more.
    HomeHealth().TakeDamage(Blow(1e9));
    driver.Wait(1);
    EXPECT_EQ(Game().CurBattleType, BattleType::BattleWin);
    EXPECT_TRUE(Home().ShownBuilding());
    EXPECT_FALSE(Foe().ShownBuilding());
    EXPECT_EQ(engine::Camera::Main()->Object().Position(), place);

    // With the second waited above, this is 2.8 s after the fall, and the next look is at 3.1 s:
    // the form has to open in between.
    driver.Wait(1.8);
    EXPECT_FALSE(UIExtension::HasUIForm(UIFormId::LevelCompleteForm));
    driver.Wait(0.3);
    EXPECT_TRUE(UIExtension::HasUIForm(UIFormId::LevelCompleteForm));
    // The first enemy of this stage is due 6 s after the start, so by now it would long have come.
    driver.Wait(10);
    EXPECT_TRUE(Shown<GFEnemy>().empty()) << "waves go on after the end";
}

TEST_F(Battlefield, TheFallOfThePlayersBaseSettlesWhatWasEarned)
{
    Start();
    driver.Wait(1);
    Store().AddBattleCoins(50);
    // The order decides: the player's base falls first, so the blow that follows can neither turn
    // the defeat into a win nor take the enemy's house away.
    HomeHealth().TakeDamage(Blow(1e9));
    FoeHealth().TakeDamage(Blow(1e9));
    EXPECT_EQ(Game().CurBattleType, BattleType::BattleFail);
    driver.Wait(0.9);
    EXPECT_FALSE(UIExtension::HasUIForm(UIFormId::LevelCompleteForm));
    EXPECT_TRUE(Foe().ShownBuilding());
    EXPECT_FALSE(Home().ShownBuilding());
    driver.Wait(0.2);
    EXPECT_TRUE(UIExtension::HasUIForm(UIFormId::LevelCompleteForm));
}

// Both stand again, at full health, for whatever stage comes next.
TEST_F(Battlefield, IsWholeAgainAfterTheReturn)
{
    Start();
    driver.Wait(1);
    // One base is only damaged and the other has fallen, so both ways back to full health are
    // tried.
    HomeHealth().TakeDamage(Blow(HomeHealth().maxHealth / 2));
    FoeHealth().TakeDamage(Blow(1e9));
    driver.Wait(1);
    View(2);
    EXPECT_EQ(Shown<Map>().size(), 1u);
    EXPECT_EQ(Shown<Building>().size(), 2u);
    EXPECT_FALSE(FoeHealth().IsDead());
    EXPECT_EQ(FoeHealth().currentHealth, FoeHealth().maxHealth);
    EXPECT_EQ(HomeHealth().currentHealth, HomeHealth().maxHealth);
}

TEST_F(Battlefield, BlowsAtTheEnemysBasePayItsWorthInShares)
{
    View(2); // worth 4000 coins
    Start();
    driver.Wait(1);
    // A tenth of the health pays a tenth of 4000. Even a scratch pays one coin, and no damage pays
    // none. The last blow is far too strong but pays only for the nine tenths that were left,
    // 3600.
    const struct
    {
        double damage;
        int coins;
    } blows[] = {{FoeHealth().maxHealth / 10, 400}, {0.1, 1}, {0, 0}, {FoeHealth().maxHealth * 100, 3600}};
    double counted = 0; // by quests and tasks
    const auto counting = Deeds::OnDone.Subscribe([&counted](Deed deed, double amount) {
        if (deed == Deed::CoinsCollected)
            counted += amount;
    });
    for (const auto& [damage, coins] : blows) {
        FoeHealth().TakeDamage(Blow(damage));
        driver.Frames(2);
        EXPECT_EQ(Shown<DropCoin>().empty(), coins == 0);
        // Read while the coins are still on their way, so that the difference after the wait is
        // what this one blow brought.
        const double before = Store().GetBattleCoins();
        driver.Wait(6);
        EXPECT_EQ(Store().GetBattleCoins() - before, coins) << "for " << damage;
    }
    // 400 + 1 + 0 + 3600: the coin for the scratch comes on top of the stage's worth.
    EXPECT_EQ(counted, 4001);
}

TEST_F(Battlefield, CoinsOnTheirWayFlyOverTheCounterButBelowWhatOpens)
{
    View(2);
    Start();
    driver.Wait(1);
    FoeHealth().TakeDamage(Blow(FoeHealth().maxHealth / 10));
    // Pairs compare by their first part, so the sorting decides and the order within it only
    // breaks ties.
    const auto order = [](const engine::SceneObject& object) {
        const engine::Canvas* canvas = engine::Canvas::Of(object);
        return std::pair(canvas->GetSorting(), canvas->Order());
    };
    driver.Frames(2);
    // A coin has no canvas while it lies on the ground; it gets one when it sets off for the
    // counter, and only then can its order be compared.
    driver.Until([] { return engine::Canvas::Of(Shown<DropCoin>().front()->Object()); }, 4, "they stay on the ground");
    const auto coins = order(Shown<DropCoin>().front()->Object());
    EXPECT_GT(coins, order(*driver.Find("BattleCoinForm")));
    UIExtension::OpenUIForm(UIFormId::LevelExitForm);
    driver.Frames(3);
    EXPECT_LT(coins, order(*driver.Find("LevelExitForm")));
}

TEST_F(Battlefield, CombosLandOneByOneAndNumbersFollow)
{
    Start();
    driver.Wait(1);
    DamageData combo = Blow(90);
    combo.HitCount = 3;
    // Three hits need two pauses. The 90 is split into 30 each: the first at once, the second
    // after 0.1 s, the third 0.2 s later, at 0.3 s. The looks at 0.15 s and 0.35 s fall between
    // and after them.
    combo.HitIntervals = {0.1f, 0.2f};
    const double whole = HomeHealth().currentHealth;
    HomeHealth().TakeDamage(combo);
    EXPECT_EQ(HomeHealth().currentHealth, whole - 30);
    driver.Wait(0.15);
    EXPECT_EQ(HomeHealth().currentHealth, whole - 60);
    driver.Wait(0.2);
    EXPECT_EQ(HomeHealth().currentHealth, whole - 90);
    driver.Expect("PlayerBase/_healthObj/_healthText", std::to_string(static_cast<int>(whole - 90)));

    // Without its pauses it is a single hit.
    combo.HitIntervals = {0.1f};
    // One pause is too few for three hits, so a single share of 30 lands and the other two never
    // come: 120 in all, not 180.
    HomeHealth().TakeDamage(combo);
    driver.Wait(1);
    EXPECT_EQ(HomeHealth().currentHealth, whole - 120);
}

TEST_F(Battlefield, TheBarBeatsWhenAHouseIsAboutToFall)
{
    // Compares the bar's width now with that a quarter of a second later; more than a tenth wider
    // counts as a beat.
    const auto swells = [this] {
        const engine::SceneObject& bar = *driver.Find("PlayerBase/_healthObj");
        const float before = bar.LocalScale().x;
        driver.Wait(0.25);
        return bar.LocalScale().x > before * 1.1f;
    };
    Start();
    HomeHealth().TakeDamage(Blow(HomeHealth().maxHealth / 2));
    EXPECT_FALSE(swells());
    HomeHealth().TakeDamage(Blow(HomeHealth().maxHealth / 4));
    // One look may fall where the bar is shrinking again, so a second one is allowed. Below, after
    // the reset, both looks have to find it still.
    EXPECT_TRUE(swells() || swells());
    HomeHealth().RestHpBar();
    driver.Frames(1);
    EXPECT_FALSE(swells() || swells());
}

TEST_F(Battlefield, TheNeighbouringStageReplacesTheOldInOneStep)
{
    Store().enemyBuilding = 3;
    View(3);
    const int before = Foe().ShownBuilding()->Id();
    // The change takes time: the number of the stage moves only when the new battlefield is ready,
    // so the counts below hold in the very moment it changes.
    BattleState::RLBtnClick(-1);
    EXPECT_EQ(Store().enemyBuildingCur, 3) << "the stage moves before its battlefield is there";
    driver.Until([] { return Store().enemyBuildingCur == 2; }, 2, "the stage does not change");
    EXPECT_EQ(Shown<Map>().size(), 1u);
    EXPECT_EQ(Shown<Building>().size(), 2u);
    EXPECT_NE(Foe().ShownBuilding()->Id(), before);
    EXPECT_EQ(FoeHealth().currentHealth, FoeHealth().maxHealth);

    // A battle is for the stage that stands there when it starts.
    BattleState::RLBtnClick(+1);
    Start();
    driver.Wait(1);
    EXPECT_EQ(Store().enemyBuildingCur, 2);
    EXPECT_EQ(Shown<Map>().size(), 1u);
}

TEST_F(Battlefield, SoldiersComeFromTheDoorAndShootersFromBehind)
{
    Start();
    const engine::Vec3 door = Home().Object().Find("spawnPoint")->Position();
    // Each slot is used twice, so that a place must not depend on who came before.
    for (const int slot : {1, 2, 3, 1, 2, 3}) {
        const DRPlayer& row = *Store().GetPlayerIndex(slot);
        PlayerManager::Instance()->SpawnPlayerPrefab(row, slot - 1);
        driver.Frames(2);
        const GFPlayer& unit = *Shown<GFPlayer>().back();
        const engine::Vec3 place = unit.Object().LocalPosition();
        EXPECT_EQ(unit.GetPlayerData()->Atk, row.DamageAmount);
        // Reach tells the shooters: they start at a fixed x, while the others start on a circle of
        // 1.6 around the door.
        if (row.AttackRadius > 2)
            EXPECT_NEAR(place.x, 2.5f, 0.1f);
        else
            EXPECT_NEAR((place - door).XY().Length(), 1.6f, 0.1f);
    }
}

} // namespace
} // namespace Corvane
