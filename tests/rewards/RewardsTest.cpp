// Rewards that fly to their counters, and what is left of them when a battle is left.

#include "battle/GameManager.h"
#include "battle/cleanup/BattleEntityCleanup.h"
#include "battle/entities/EntityExtension.h"
#include "core/GameEntry.h"
#include "core/entities/EntityHideGuard.h"
#include "core/screens/UIExtension.h"
#include "driver/Driver.h"
#include "rewards/CommonAwardForm.h"
#include "rewards/DropCoin.h"
#include "rewards/FlyType.h"
#include "rewards/FoodUpgradeAwardManager.h"
#include "rewards/ItemIconHelper.h"
#include "rewards/PackRewards.h"
#include "rewards/RewardEffectManager.h"
#include "state/CurrencyManager.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

// Checks rewards from the icons that fly to the numbers on the screens. Fly sends icons from the
// start button, and Carried reads from the living entities what each of them holds, so tests can
// stop between frames and count. Other tests leave a battle while effects are still there, or ask
// the reward tables for names, icons and amounts. The main screen has to stand first, because the
// icons need its button as their origin.
class Rewards : public testing::Test
{
protected:
    Rewards() { driver.Until("StartBtn", 20); }

    void Fly(FlyType type, int64_t amount)
    {
        RewardEffectManager::Instance()->AddCoinsEffect(driver.Find("StartBtn"), amount, static_cast<int>(type));
    }

    // What the icons that fly now carry.
    static std::vector<int> Carried()
    {
        // Entities whose data is of another kind drop out at one of the two casts, so other
        // effects are not counted as icons.
        std::vector<int> carried;
        for (const auto& entity : GameEntry::Entity->GetAllLoadedEntities())
            if (const auto* data = entity->ShowData().As<std::shared_ptr<EntityData>>())
                if (const auto* drop = dynamic_cast<const DropCoinData*>(data->get()))
                    carried.push_back(drop->DropCoin);
        return carried;
    }

    Driver driver;
};

TEST_F(Rewards, SendOneIconAFrameAndThenLetTheCountersCount)
{
    int counted = 0;
    const auto listener = CurrencyManager::OnCoinUpgrade.Subscribe([&](auto&&...) { ++counted; });
    Fly(FlyType::CoinUi, 7);
    // The first frame brings no icon yet: three frames give two icons, and eight give all seven,
    // each worth 1.
    driver.Frames(3);
    EXPECT_EQ(Carried().size(), 2u);
    driver.Frames(5);
    EXPECT_EQ(Carried(), std::vector<int>(7, 1));
    // The counters hear nothing while the icons are on their way, and then once for all seven, not
    // once for each.
    driver.Wait(0.9);
    EXPECT_EQ(counted, 0);
    driver.Wait(0.2);
    EXPECT_EQ(counted, 1);
}

TEST_F(Rewards, ShareTheirAmountAmongFifteenIcons)
{
    struct Case
    {
        FlyType type;
        int64_t amount;
        std::vector<int> carried;
    };
    // 100 shared among 15 is 6 each, with 10 left over. The first ten icons take one more, and 10
    // * 7 + 5 * 6 = 100. Coins to the counter leave the remainder out, and their icons carry 90.
    std::vector<int> food(15, 6);
    std::fill_n(food.begin(), 10, 7);
    const Case cases[] = {
        {FlyType::CoinUi, 100, std::vector<int>(15, 6)},
        {FlyType::SunUi, 100, food}, // it is credited by its icons, so none of it may be lost
        {FlyType::Card3Ui, 5, {5}},
        {FlyType::CoinUi, 0, {}},
        {FlyType::TrophyUi, 3, {}},
    };
    for (const auto& [type, amount, carried] : cases) {
        Fly(type, amount);
        // Fifteen icons need sixteen frames, as the first one is empty; one more shows that no
        // sixteenth icon follows.
        driver.Frames(17);
        EXPECT_EQ(Carried(), carried) << static_cast<int>(type) << ": " << amount;
        // Clears the field, so that the next case does not count icons of this one.
        DropCoin::ForceCleanupAll();
        driver.Wait(1.2);
    }
}

TEST_F(Rewards, AreCalledByWhatTheyAreFor)
{
    // The last two show that a card without its number, and a kind without a name, give an empty
    // text and not the kind itself.
    constexpr std::pair<const char*, const char*> Names[] = {{"BlueBottle", "Skill bottles"},
                                                             {"AdsCard", "Film tickets"},
                                                             {"Card303", "Card: Plough Ox"},
                                                             {"Skill1", "Skill: Freeze"},
                                                             {"Hero3", "Nefra"},
                                                             {"HeroEquipment118", "King’s Crown"},
                                                             {"Card", ""},
                                                             {"Medal", ""}};
    for (const auto& [kind, name] : Names)
        EXPECT_EQ(PackRewards::NameOf(kind), name);
}

TEST_F(Rewards, ABattleIsLeftWithAnEmptyFieldAndItsHouses)
{
    const auto count = [](const char* group) { return GameEntry::Entity->EntityCount(group); };
    bool returned = false;
    // The counts are taken inside the event, so the field has to be cleared before the return is
    // announced, not some time after it.
    const auto listener = GameManager::OnReturnMain.Subscribe([&] {
        returned = true;
        EXPECT_EQ(count("Effect"), 0);
        EXPECT_EQ(count("Building"), 2);
        EXPECT_EQ(count("Map"), 1);
    });
    GameManager::Instance()->SkipTimeline(); // back to the main screen in a second
    const auto effect = std::make_shared<EffectData>(Entity::GenerateSerialId(), 70011);
    // Far longer than the test lasts, so the effect cannot end by itself and only the exit can
    // remove it.
    effect->KeepTime = 60;
    EntityExtension::ShowEffect(effect);
    driver.Wait(0.9);
    // Sent just before the return, so that it falls between the first icons and the last of the
    // fifteen.
    Fly(FlyType::CoinUi, 100);
    driver.Frames(4);
    EXPECT_GT(count("Effect"), 1);
    driver.Wait(0.5);
    // Without this, a return that never came would also skip the checks in the listener unnoticed.
    EXPECT_TRUE(returned);
    EXPECT_EQ(count("Effect"), 0) << "the icons that were still to come stay away";
}

TEST_F(Rewards, AnExitHidesNobodyTwice)
{
    const auto data = std::make_shared<EffectData>(Entity::GenerateSerialId(), 70011);
    EntityExtension::ShowEffect(data);
    driver.Until([&] { return GameEntry::Entity->HasEntity(data->Id); }, 1, "the effect does not appear");
    // Fetched while the effect is still shown, because the sweep below hides it.
    Entity* effect = Entity::GetGameEntity(data->Id);
    EXPECT_EQ(BattleEntityCleanup::HideBattleEntitiesOnly().DedupSkipped, 1) << "effects are hidden before the sweep";
    // A new batch accepts the effect once more, although the sweep has just dealt with it. The
    // second attempt is refused, and it stays refused after the batch has ended.
    EntityHideGuard::BeginExitBatch();
    EXPECT_TRUE(EntityHideGuard::TryHideEntity(effect));
    EXPECT_FALSE(EntityHideGuard::TryHideEntity(effect));
    EntityHideGuard::EndExitBatch();
    EXPECT_FALSE(EntityHideGuard::TryHideEntity(effect));
    EXPECT_FALSE(EntityHideGuard::TryHideEntity(nullptr));
}

TEST_F(Rewards, CoinsFromOutsideABattleGrowWithTheCamp)
{
    using Amounts = std::vector<int>;
    CurrencyManager& store = CurrencyManager::Instance();
    store.SaveFoodAmount(3);
    // The parentheses around Amounts keep the macro from taking the commas in the braces for its
    // own.
    EXPECT_EQ(FoodUpgradeAwardManager::GetCoinAward4WheelSpinAndDailyBonus(1), (Amounts{28, 62, 123, 235}));
    EXPECT_EQ(FoodUpgradeAwardManager::GetCoinAward4Shop(1), (Amounts{98, 650}));
    // The food amount and the argument rise together here, so a difference in these numbers does
    // not tell which of the two caused it.
    store.SaveFoodAmount(5);
    EXPECT_EQ(FoodUpgradeAwardManager::GetCoinAward4WheelSpinAndDailyBonus(2), (Amounts{160, 345, 689, 1316}));
    EXPECT_EQ(FoodUpgradeAwardManager::GetCoinAward4Shop(2), (Amounts{540, 3600}));
}

TEST_F(Rewards, HaveIconsByTheirNumbers)
{
    const std::string currencies = ItemIconHelper::ICON_PATH_PREFIX, none = ItemIconHelper::DEFAULT_ICON_PATH;
    EXPECT_EQ(ItemIconHelper::GetIconPath(12), currencies + "trophy2.png");
    EXPECT_EQ(ItemIconHelper::GetIconPath(101), "Assets/GameMain/UI/UISprites/Sprites/equipment/101.png");
    // These lie right beside known numbers, such as 13 after 12 and 100 before 101, or at zero,
    // and fall back to the default icon.
    for (const int unknown : {0, 13, 100, 521})
        EXPECT_EQ(ItemIconHelper::GetIconPath(unknown), none) << unknown;
}

// Three beside each other, and further rows as long as there is room; the rest can be scrolled to.
TEST_F(Rewards, FitTheirScreenHoweverManyThereAre)
{
    // One cell, a full row, the first cell of a second row, three full rows, and more than fit at
    // once.
    for (const int count : {1, 3, 4, 9, 20}) {
        SCOPED_TRACE(count);
        const int64_t before = CurrencyManager::Instance().GetDiamonds();
        UIExtension::OpenUIForm(UIFormId::CommonAwardForm,
                                CommonAwardForm::Rewards(count, {.RewardId = 2, .Amount = 50}));
        driver.Until("CommonAwardForm/Frame/OK", 2);
        driver.Wait(0.5);
        // Credited before OK is tapped: twenty rewards of 50 bring 1000 diamonds.
        EXPECT_EQ(CurrencyManager::Instance().GetDiamonds(), before + 50 * count);
        const auto frame = driver.Find("CommonAwardForm/Frame")->Rect()->WorldCorners();
        const auto& cells = driver.Find("CommonAwardForm/Frame/m_List/Content")->Children();
        // Only the first nine have to lie within the frame. Corner 0 has the smallest x and y of a
        // rectangle and corner 2 the largest, so these two are enough.
        for (size_t cell = 1; cell < cells.size() && cell <= 9; ++cell) { // after the hidden one
            const auto corners = cells[cell]->Rect()->WorldCorners();
            EXPECT_GT(corners[0].x, frame[0].x);
            EXPECT_GT(corners[0].y, frame[0].y);
            EXPECT_LT(corners[2].x, frame[2].x);
            EXPECT_LT(corners[2].y, frame[2].y);
        }
        driver.Tap("CommonAwardForm/Frame/OK");
        driver.Gone("CommonAwardForm", 1);
    }
}

} // namespace
} // namespace Corvane
