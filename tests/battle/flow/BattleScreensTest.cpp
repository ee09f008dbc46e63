/*
 * Tests what the battle's screens show and pay: settlement, speed button, boss health, skipping an
 * age, the way home and the numbers above hit units. Many tests raise the game's own events or
 * open a form directly instead of playing up to that point, then read texts and bars from the
 * screen. The rest is compared with the player's store, where coins, bottles and chapters must
 * agree with what was shown. The first test needs no screen, as it only calls the settlement's
 * formulas.
 */
#include "battle/GameManager.h"
#include "battle/entities/EntityExtension.h"
#include "battle/screens/LevelCompleteForm.h"
#include "core/GameEntry.h"
#include "core/entities/Entity.h"
#include "core/screens/UIExtension.h"
#include "datatables/BattleTables.h"
#include "driver/MainScreen.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "films/AdsManager.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

// The kept part grows in steps with the share of fallen enemies, and the result is rounded up. Of
// 100 experience, a share of 0.6 keeps 50, and even a share of 1 keeps only 75, because the battle
// was lost all the same.
TEST(Settlement, PaysExperienceByTheShareOfFallenEnemies)
{
    const struct
    {
        float share, kept;
    } cases[] = {{0.1f, 0.1f}, {0.2f, 0.15f}, {0.3f, 0.25f}, {0.6f, 0.5f}, {1, 0.75f}};
    for (const auto& [share, kept] : cases)
        EXPECT_EQ(LevelCompleteForm::GetFailExp(share, 100), std::ceil(kept * 100)) << share;
    EXPECT_EQ(LevelCompleteForm::GetFailExp(0, 100), 0);
    EXPECT_EQ(LevelCompleteForm::GetDecayExp(12), 3);
}

using BattleScreen = MainScreen;

// A video doubles what was earned; one for something else leaves the settlement alone.
TEST_F(BattleScreen, OnlyItsOwnVideoDoublesTheSettlement)
{
    CurrencyManager& store = CurrencyManager::Instance();
    store.AddBattleIn(1);
    game.Tap("StartBtn");
    game.Until("exitButton", 2);
    store.AddBattleCoins(250);
    game.Tap("exitButton");
    game.Until("LevelExitForm/ConfirmButton", 1);
    game.Tap("LevelExitForm/ConfirmButton");
    game.Until("LevelCompleteForm/ConfirmButton", 2);

    // The event carries the name of what the video was watched for. A foreign name must leave both
    // the form and the 250 coins alone, even after a second.
    AdsManager::ActRewardedAdsSuc.Raise("BattleFoodRewarded");
    game.Wait(1);
    ASSERT_TRUE(game.Find("LevelCompleteForm"));
    EXPECT_EQ(store.GetBattleCoins(), 250);

    AdsManager::ActRewardedAdsSuc.Raise("DoubleCoinRewarded");
    // Checked without a frame in between, so the doubling from 250 to 500 has to happen while the
    // event is raised. The form then closes without a tap.
    EXPECT_EQ(store.GetBattleCoins(), 500);
    game.Gone("LevelCompleteForm", 1);
    game.Until("StartBtn", 5);
}

TEST_F(BattleScreen, ThreeSpeedsFollowEachOther)
{
    CurrencyManager& store = CurrencyManager::Instance();
    store.playerBuilding = 3;
    game.Tap("StartBtn");
    game.Until("speedObj", 2);
    const struct
    {
        const char* label;
        // The label is not the true factor: "x1.5" runs at 1.15 and "x1" at 0.85. The fourth row
        // repeats the first, which shows that three taps close the circle.
        float speed;
    } steps[] = {{"x1.25", 1}, {"x1.5", 1.15f}, {"x1", 0.85f}, {"x1.25", 1}};
    for (const auto& [label, speed] : steps) {
        game.Expect("speedText", label);
        EXPECT_EQ(GameEntry::Base->GameSpeed(), speed);
        game.Tap("speedObj");
    }
}

TEST_F(BattleScreen, ABossLosesHealthAtOnceAndShowsItSlowly)
{
    UIExtension::OpenUIForm(UIFormId::BossHealthForm, 5000.0);
    game.Wait(0.6);
    const auto fill = [&](const char* bar) { return game.Find(bar)->Get<engine::Image>()->FillAmount(); };
    // The event carries the health lost, not the health left: 5000 less 2000 gives "3k/5k". The
    // first bar jumps to 0.6 at once, while the second lags behind and is still above 0.9.
    BattleState::OnBossHpUpdate.Raise(2000);
    game.Expect("m_NumText", "3k/5k");
    EXPECT_FLOAT_EQ(fill("m_Bar1"), 0.6f);
    EXPECT_GT(fill("m_Bar2"), 0.9f);
    game.Wait(0.25);
    // More than the 3000 that are left, so the number must stop at 0 instead of turning negative.
    // The slow bar needs until after the next wait to get there.
    BattleState::OnBossHpUpdate.Raise(9000);
    game.Expect("m_NumText", "0/5k");
    EXPECT_GT(fill("m_Bar2"), 0.7f);
    game.Wait(0.6);
    EXPECT_EQ(fill("m_Bar2"), 0);
    BattleState::OnHideActivityMap.Raise();
    game.Gone("BossHealthForm", 1);
}

TEST_F(BattleScreen, SkippingAnAgePaysTheBottlesOfItsBuildings)
{
    CurrencyManager& store = CurrencyManager::Instance();
    store.playerBuilding = 3;
    int bottles = 0;
    // The building he stands on counts as well, so the rows 40103 to 40106 are added up. The sum
    // comes from the table, so new rewards there do not break the test.
    for (int building = 3; building <= 6; ++building)
        bottles += GameEntry::DataTable->GetDataRow<DRBuilding>(40100 + building)->BottomRewards;
    ASSERT_GT(bottles, 0);

    UIExtension::OpenUIForm(UIFormId::SkipTimelineForm);
    game.Until("SkipTimelineForm/ConfirmButton", 2);
    game.Expect("blueBottlesTxt", std::to_string(bottles));
    game.Tap("SkipTimelineForm/ConfirmButton");
    // If this tap were honoured too, the bottles would be paid twice or another age skipped; the
    // exact sums below rule out both.
    game.TapIfPossible("SkipTimelineForm/ConfirmButton"); // the second tap of a hasty finger
    game.Until("StartBtn", 5);
    EXPECT_EQ(store.GetBottles(), bottles);
    EXPECT_EQ(store.GetRedBottles(), 1);
    // Chapter and building are packed into one number: 201 is building 1 of chapter 2. Player and
    // enemy must arrive there together.
    EXPECT_EQ(store.GetPlayerChapter() * 100 + store.GetPlayerBuild(), 201);
    EXPECT_EQ(store.GetEnemyChapter() * 100 + store.GetEnemyBuild(), 201);
    game.Expect("chapterBuildingText", "Battle 2-1");
}

TEST_F(BattleScreen, ADefeatWithoutEarningsIsToldOnce)
{
    CurrencyManager::Instance().AddBattleIn(1);
    game.Tap("StartBtn");
    game.Until("exitButton", 2);
    // Sets the result and raises the event by hand, so no base has to fall.
    GameManager::Instance()->SetBattleType(BattleType::BattleFail);
    BattleState::OnNothingWon.Raise();
    game.Wait(0.5);
    EXPECT_TRUE(game.Find("LoadingForm/Defeat"));
    game.Until("StartBtn", 5);
    EXPECT_EQ(BattleState::CurBattleType, BattleType::None);

    // Skipping goes through the same loading screen. The defeat shown on the last trip must not
    // appear on this one.
    GameManager::Instance()->SkipTimeline();
    game.Wait(0.5);
    EXPECT_TRUE(game.Find("LoadingForm"));
    EXPECT_FALSE(game.Find("LoadingForm/Defeat"));
}

TEST_F(BattleScreen, HitsShowWhatTheyWere)
{
    const struct
    {
        HitType type;
        double amount;
        const char* text;
        // Fractions are cut, so 3.7 shows as 3, but 1.15f is slightly less than 1.15 and 400 times
        // it falls just short of 460; a plain cut would give 459. A block shows its word instead
        // of the amount, and stolen life of 0.4 still shows as 1.
        float size;
    } hits[] = {{HitType::Common, 12, "12", 20},
                {HitType::Common, 3.7, "3", 20},
                {HitType::Common, 1.15f * 400.0, "460", 20},
                {HitType::Crit, 1234, "1.23k", 32},
                {HitType::Block, 50, "Block", 20},
                {HitType::LifeSteal, 0.4, "1", 32}};
    for (const auto& hit : hits)
        for (const int side : {-1, 1}) {
            const auto data =
                std::make_shared<BloodNumData>(Entity::GenerateSerialId(), 70015, side, hit.amount, hit.type);
            // Kept shorter than the wait at the end of the loop, so each number is gone before the
            // next is looked up by the same names.
            data->KeepTime = 0.1f;
            EntityExtension::ShowBloodNum(data);
            game.Frames(2);
            const engine::SceneObject& text = *game.Find(side < 0 ? "TextRight" : "TextLeft");
            EXPECT_EQ(text.Get<engine::Text>()->Content(), hit.text);
            EXPECT_EQ(text.Get<engine::Text>()->Style().size, hit.size);
            EXPECT_FALSE(game.Find(side < 0 ? "TextLeft" : "TextRight"));
            game.Wait(0.2);
        }
}

TEST_F(BattleScreen, UnitsStandBelowTheObjectThatShowsThem)
{
    auto& place = engine::SceneObject::Create("Place");
    place.SetLocalPosition({5, 2});
    EntityExtension::AddPlayerEntity(place, 1);
    EntityExtension::AddEnemyEntity(place, 1);
    game.Frames(2);
    int units = 0;
    // Visits only what hangs below the place. The count of two therefore proves the parentage, and
    // the distance shows that neither unit was moved away from it.
    place.ForEachBelow<Entity>([&](const Entity& unit) {
        ++units;
        EXPECT_NEAR((unit.Object().Position().XY() - engine::Vec2(5, 2)).Length(), 0, 0.1f);
    });
    EXPECT_EQ(units, 2);
}

} // namespace
} // namespace Corvane
