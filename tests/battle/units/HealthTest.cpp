// What hits, shields, heals and battle skills do to a soldier, and what of it a later user of his object must not find.

#include "battle/bars/HPBarItem.h"
#include "battle/buffs/SkillCast.h"
#include "battle/entities/BloodNum.h"
#include "battle/entities/EntityExtension.h"
#include "battle/units/Battle.h"
#include "battle/units/GFPlayer.h"
#include "battle/units/PlayerHealth.h"
#include "core/GameEntry.h"
#include "engine/base/Clock.h"
#include "engine/draw/Camera.h"
#include "state/BattleState.h"
#include "state/CurrencyManager.h"

namespace Corvane
{
namespace
{

using Health = Battle;

// The kinds of the damage numbers that are loaded at this moment, read from the records they were
// shown with. One that has already gone is missing, so ask soon after the hits.
std::vector<HitType> Numbers()
{
    std::vector<HitType> types;
    for (const auto& entity : GameEntry::Entity->GetAllLoadedEntities())
        if (dynamic_cast<BloodNum*>(entity.Get()))
            types.push_back(
                std::dynamic_pointer_cast<BloodNumData>(*entity->ShowData().As<std::shared_ptr<EntityData>>())
                    ->HitType);
    return types;
}

TEST_F(Health, AComboHitsInItsRhythm)
{
    Dummy& target = Dummy::Place({8, 0}, 1000);
    const double begin = Now();
    // Three hits need two pauses. They fall at 0, 0.2 and 0.2 + 0.3 = 0.5 seconds, with 30 / 3 =
    // 10 each.
    target.TakeDamage({.BaseDamage = 30, .HitCount = 3, .HitIntervals = {0.2f, 0.3f}});
    target.TakeDamage({.BaseDamage = 30, .HitCount = 3, .HitIntervals = {0.2f}}); // too few pauses: one of the hits
    driver.Wait(1);
    // Three from the combo and one from the second attack, which still does only 10, because the
    // damage is divided by the HitCount of 3 all the same.
    ASSERT_EQ(target.hits.size(), 4u);
    for (const Dummy::Hit& hit : target.hits)
        EXPECT_EQ(hit.damage, 10);
    // The first two entries are the start of the combo and the single hit of the other attack,
    // both at once.
    EXPECT_EQ(target.hits[1].time, begin);
    EXPECT_NEAR(target.hits[2].time - begin, 0.2, 0.02);
    EXPECT_NEAR(target.hits[3].time - begin, 0.5, 0.04);
}

// Each hit of a combo looks as it turned out itself, and a hero's skill keeps its own look.
TEST_F(Health, BlocksSomeHitsAndNotOthers)
{
    // With a million health he survives all 40 hits, which take 4000 at most.
    PlayerHealth& health = *Send(Row(Clubman), {5, 0}, 10, 1e6).playerHealth;
    health.blockChance = 0.5f;
    // One pause fewer than hits. The last one falls after 39 * 0.02 = 0.78 seconds, well within
    // the wait below.
    const std::vector<float> pauses(39, 0.02f);
    health.TakeDamage({.BaseDamage = 4000, .HitCount = 40, .HitIntervals = pauses});
    driver.Wait(1.6);
    const std::vector<HitType> numbers = Numbers();
    const auto blocked = std::ranges::count(numbers, HitType::Block);
    // Each hit shows exactly one number, blocked or not.
    EXPECT_EQ(blocked + std::ranges::count(numbers, HitType::Common), 40);
    // About 20 are expected, with a deviation of about 3.2, so chance alone hardly ever leaves
    // these bounds. If the whole combo were decided by one draw, the result would be 0 or 40.
    EXPECT_GT(blocked, 8);
    EXPECT_LT(blocked, 32);
    // A blocked hit costs nothing and any other 4000 / 40 = 100: with 20 blocked he has 998000
    // left. Whole numbers of this size are exact in a double, so they can be compared directly.
    EXPECT_EQ(health.currentHealth, 1e6 - 100 * static_cast<double>(40 - blocked));

    // Otherwise the next hit could be blocked and show the wrong kind.
    health.blockChance = 0;
    health.TakeDamage({.BaseDamage = 100, .HitType = HitType::HeroSkill303});
    driver.Frames(2);
    EXPECT_EQ(std::ranges::count(Numbers(), HitType::HeroSkill303), 1);
}

TEST_F(Health, AShieldSwallowsAWholeAttackAndDoesNotOutliveItsWearer)
{
    PlayerHealth& health = *Send(Row(Clubman), {5, 0}, 10, 100).playerHealth;
    health.AddShield(1, 0);
    driver.Wait(1.2);
    EXPECT_EQ(health.Object().ChildCount(), 2u) << "his figure and the shield";
    // All three hits belong to one attack, so one shield takes them together and is used up by it.
    health.TakeDamage({.AttackerName = "somebody", .BaseDamage = 30, .HitCount = 3, .HitIntervals = {0.1f, 0.1f}});
    driver.Wait(0.5);
    EXPECT_EQ(health.currentHealth, 100);
    // An attack that was swallowed does not leave its attacker's name behind either.
    EXPECT_EQ(health.AtkName, "");
    EXPECT_EQ(health.Object().ChildCount(), 1u);

    health.AddShield(1, 0);
    // Hidden while he still wears the shield. The next soldier gets the same object, and the 30
    // must reach him in full.
    GameEntry::Entity->HideEntity(*health.Object().Get<GFPlayer>());
    PlayerHealth& next = *Send(Row(Clubman), {5, 0}, 10, 100).playerHealth;
    ASSERT_EQ(&next, &health) << "he should come from the pool";
    next.TakeDamage({.BaseDamage = 30});
    EXPECT_EQ(next.currentHealth, 70);
}

TEST_F(Health, HealsNoFurtherThanFull)
{
    PlayerHealth& health = *Send(Row(Clubman), {5, 0}, 10, 100).playerHealth;
    health.TakeDamage({.BaseDamage = 20});
    // 80 + 50 would be 130, but he stops at his maximum.
    health.LifeSteal(50);
    EXPECT_EQ(health.currentHealth, 100);
    health.TakeDamage({.BaseDamage = 60});
    // A quarter of the maximum of 100, so 40 + 25 = 65. A quarter of what he has would give 50,
    // and of what he lacks 55.
    health.ApplyBattleSkillHeal(0.25f, 90113, 1);
    EXPECT_EQ(health.currentHealth, 65);
}

TEST_F(Health, HeroesStandAboveBattleSkills)
{
    PlayerHealth& soldier = *Send(Row(Clubman), {5, 0}).playerHealth;
    // The record is filled by hand because the hero's number has to be in it before he is shown.
    PlayerHealth& hero = *Send([&] {
                              auto data = Data(Row(Hero), {5, 2});
                              data->HeroId = 1;
                              return data;
                          }())
                              .playerHealth;
    int food = 0;
    const engine::Subscription listener = BattleState::OnFoodUpgrade.Subscribe([&](int amount) { food += amount; });
    // Raised directly, without a button or a card. The skill takes the soldier off the field and
    // pays food for him, while the hero stays.
    SkillCast::OnBattleSkillRecover.Raise(SkillCast::ByPlayer(SkillType::Recover));
    EXPECT_TRUE(soldier.isDead);
    EXPECT_FALSE(hero.isDead);
    EXPECT_EQ(food, 2) << "half of what the soldier cost";
}

TEST_F(Health, TheBarShowsWhatWasLostAndWhatWasHealed)
{
    PlayerHealth& health = *Send(Row(Clubman), {5, 0}, 10, 100).playerHealth;
    const engine::SceneObject* object = health.Object().FindDeep("HPBarItemGreen");
    ASSERT_TRUE(object);
    const HPBarItem& bar = *object->Get<HPBarItem>();
    const auto& fill = *object->Get<engine::Slider>();
    const auto& bottom = *object->Find("m_HPBottom")->Get<engine::Image>();

    // He is unhurt, so the bar is hidden until the first hit.
    EXPECT_FALSE(object->IsActive());
    health.TakeDamage({.BaseDamage = 40});
    EXPECT_TRUE(bar.IsActiveAndEnabled());
    // The fill drops to 60 of 100 at once, and the image below it follows slowly: after 0.2
    // seconds it is still above 0.7, and after 0.5 it has arrived. The gap between them is what
    // was lost.
    EXPECT_NEAR(fill.Value(), 0.6, 1e-4);
    driver.Wait(0.2);
    EXPECT_GT(bottom.FillAmount(), 0.7f);
    driver.Wait(0.3);
    EXPECT_NEAR(bottom.FillAmount(), 0.6, 1e-4);

    health.HealPercentOfMax(0.2f);
    // Healing turns the roles round: the lower image jumps to 0.6 + 0.2 = 0.8, and the fill
    // catches up within half a second.
    EXPECT_NEAR(bottom.FillAmount(), 0.8, 1e-4);
    EXPECT_NEAR(fill.Value(), 0.6, 0.05);
    driver.Wait(0.5);
    EXPECT_NEAR(fill.Value(), 0.8, 1e-4);
    health.HealPercentOfMax(1);
    EXPECT_FALSE(object->IsActive()) << "a healthy soldier has no bar";
}

TEST_F(Health, NumbersOfOneMomentDoNotCoverEachOther)
{
    PlayerHealth& health = *Send(Row(Clubman), {5, 0}, 10, 1000).playerHealth;
    // All within one frame and at one place, which is the worst case for the numbers. The 160 in
    // total do not kill him.
    for (int i = 0; i < 8; ++i)
        health.TakeDamage({.BaseDamage = 20});
    driver.Wait(0.5);
    std::vector<engine::Vec3> places;
    for (const auto& entity : GameEntry::Entity->GetAllLoadedEntities())
        if (dynamic_cast<BloodNum*>(entity.Get()))
            places.push_back(entity->Object().Find("BloodNum/Canvas")->Position());
    // Checked first, as the pairs below would find nothing wrong with an empty list.
    ASSERT_EQ(places.size(), 8u);
    for (size_t i = 0; i < places.size(); ++i)
        for (size_t k = 0; k < i; ++k) {
            // Being apart in one direction is enough: more than 0.8 sideways or more than 0.7 in
            // height.
            const engine::Vec3 way = places[i] - places[k];
            EXPECT_TRUE(std::abs(way.x) > 0.8f || std::abs(way.y) > 0.7f) << i << " covers " << k;
        }
}

TEST_F(Health, NumbersAtTheEdgeStayInThePictureAndOffTheBarOfTheHouse)
{
    const engine::Rect sight = engine::Camera::Main()->Sight();
    for (int i = 0; i < 6; ++i) {
        // Made without a hit, which allows a long text right at the edge, where half of it would
        // stick out of the picture.
        const auto number =
            std::make_shared<BloodNumData>(Entity::GenerateSerialId(), 70015, -1, 2.68e6, HitType::Crit);
        number->Position = {sight.max.x - 0.5f, 1};
        // Long enough for the earlier numbers to be there still when the next ones look for a
        // place, since only two frames pass between them.
        number->KeepTime = 1;
        EntityExtension::ShowBloodNum(number);
        driver.Frames(2);
        const engine::SceneObject& canvas = *GameEntry::Entity->GetEntity(number->Id)->Object().Find("BloodNum/Canvas");
        const auto& text = *canvas.Find("TextRight");
        // Half the size of the text in the units of the world, so that its outer edges can be
        // worked out from its middle.
        const engine::Vec2 half = text.Get<engine::Text>()->TextSize() / 2 * canvas.LocalScale().x;
        // The first has nobody to avoid and must be seen. A later one may be left out, but if it
        // shows, it must keep within the bounds.
        ASSERT_TRUE(i > 0 || text.IsActive());
        if (text.IsActive()) {
            // The canvas is placed relative to the number's own position, so both are added. The
            // right edge of the text may reach the edge of the sight, and its top may reach 4.8.
            EXPECT_LE(canvas.LocalPosition().x + number->Position.x + half.x, sight.max.x + 0.01f);
            EXPECT_LE(canvas.LocalPosition().y + number->Position.y + half.y, 4.8f);
        }
    }
}

} // namespace
} // namespace Corvane
