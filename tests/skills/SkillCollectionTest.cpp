// Skills as the player gets, raises, ascends and equips them.

#include "driver/MainScreen.h"
#include "skills/SkillAttributeManager.h"
#include "skills/SkillBuyManager.h"
#include "skills/SkillUpgradeManager.h"

namespace Corvane
{
namespace
{

class SkillCollection : public MainScreen
{
protected:
    SkillCollection() { game.Allow("AttributeChangingForm"); }

    // Until is content with any skills, and those of the old run might still be there, so two
    // frames pass first.
    void Restart()
    {
        Store().ReStart();
        game.Frames(2);
        game.Until([] { return !SkillShop::GetAllSkills().empty(); }, 30, "the next run has no skills");
    }
    // The id must be among the skills owned, since the result of find is not checked.
    static const SkillBO& Owned(int id) { return SkillShop::GetBuyAllSkills().find(id)->second; }
};

TEST_F(SkillCollection, ABatchFollowsItsOwnCopies)
{
    EXPECT_TRUE(SkillBuyManager::BuySkill(0, 10).empty()); // no bottles yet
    SkillBuyManager::GetSkillFree(1, 3);
    Store().AddBottles(80);
    const auto drawn = SkillBuyManager::BuySkill(0, 10);
    ASSERT_EQ(drawn.size(), 10u);
    // Ten skills together cost 76 bottles: 80 - 76 = 4.
    EXPECT_EQ(Store().GetBottles(), 4);
    // What can be drawn depends on the copies owned, and those of the same batch count at once.
    // Three copies allow skill 1 alone, 3 + 2 = 5 let skill 2 in, and 5 + 5 = 10 open the skills
    // up to 4.
    for (size_t i = 0; i < drawn.size(); ++i)
        EXPECT_LE(drawn[i]->Id, i < 2 ? 1 : i < 7 ? 2 : 4) << i;
    int copies = 0;
    for (const auto& [id, skill] : SkillShop::GetBuyAllSkills())
        copies += Store().GetSkillBuyCount(id);
    // The 3 given copies and the 10 drawn ones.
    EXPECT_EQ(copies, 13);
}

TEST_F(SkillCollection, AShortBatchCostsWhatCame)
{
    Store().AddBottles(100);
    // Leaves room for three more copies in the whole collection, all of skill 7.
    for (const auto& [id, skill] : SkillShop::GetAllSkills())
        Store().SaveSkillBuyCount(id, id == 7 ? 97 : 100);
    Store().Init(true);
    EXPECT_EQ(SkillBuyManager::BuySkill(0, 10).size(), 3u);
    // Three single skills at 8 bottles: 100 - 24 = 76. The price of a full ten is not charged.
    EXPECT_EQ(Store().GetBottles(), 76);
    // With everything full nothing is drawn, and nothing is paid either.
    EXPECT_TRUE(SkillBuyManager::BuySkill(0, 10).empty());
    EXPECT_EQ(Store().GetBottles(), 76);

    game.Allow("There is no skill 99");
    EXPECT_TRUE(SkillBuyManager::GetSkillFree(99, 1).empty());
}

TEST_F(SkillCollection, AFullSkillAscendsAndRaisesTheSoldiers)
{
    SkillBuyManager::GetSkillFree(1, 50);
    SkillBuyManager::GetSkillFree(1, 51); // a named one may have more than it can use
    EXPECT_FALSE(SkillUpgradeManager::AscendSkillById(1));
    // 19 raises lead from level 1 to 20, the last one. They use up 100 of the 101 copies.
    for (int level = 1; level < 20; ++level)
        ASSERT_TRUE(SkillUpgradeManager::UpgradeSkillById(1)) << level;
    EXPECT_FALSE(SkillUpgradeManager::UpgradeSkillById(1));
    EXPECT_EQ(Owned(1).RemainBuyCount, 1);
    SkillAttributeManager::refreshCalculateAttribute();
    // Being at the last level gives the soldiers nothing yet. The boost comes with the ascent.
    EXPECT_EQ(SkillAttributeManager::GetBoostsBySkill().at(CardAttribute::damage), 1);

    ASSERT_TRUE(SkillUpgradeManager::AscendSkillById(1));
    SkillAttributeManager::refreshCalculateAttribute();
    const Boosts expected = {{CardAttribute::damage, 1.005f},
                             {CardAttribute::health, 1},
                             {CardAttribute::food, 1},
                             {CardAttribute::coin, 1},
                             {CardAttribute::house, 1}};
    EXPECT_EQ(SkillAttributeManager::GetBoostsBySkill(), expected);
    // The first round looks at the state in memory, the second at what was kept across a restart.
    for (const char* run : {"this run", "the next run"}) {
        EXPECT_EQ(Owned(1).Level, 1) << run;
        // The spare copy is gone as well, so a skill that ascends begins with none.
        EXPECT_EQ(Owned(1).BuyCount, 0) << run;
        EXPECT_EQ(Owned(1).AscendCount, 1) << run;
        EXPECT_EQ(SkillAttributeManager::GetBoostsBySkill(), expected) << run;
        Restart();
    }
    Store().CleanData();
    EXPECT_TRUE(SkillShop::GetBuyAllSkills().empty());
}

TEST_F(SkillCollection, GroupsFillTheSlotsThatAreOpen)
{
    for (int id = 1; id <= 5; ++id)
        SkillBuyManager::GetSkillFree(id, 1);
    // The ids of a group by slot, with 0 for a slot that is empty.
    const auto group = [](int number) {
        std::vector<int> ids;
        for (const auto& [slot, id] : Store().GetSkillEquipGroupIds(number))
            ids.push_back(id);
        return ids;
    };
    using Ids = std::vector<int>;
    SkillUpgradeManager::EquipSkill(1, 1);
    SkillUpgradeManager::EquipSkill(2, 1); // the others are locked
    // One slot is open, so the second skill replaced the first.
    EXPECT_EQ(group(1), (Ids{2, 0, 0}));
    Store().RestoreEnemyChapter(10);
    for (const int id : {1, 2, 3, 4})
        SkillUpgradeManager::EquipSkill(id, 0);
    // Three skills fill the three open slots, and the fourth takes the place of the first.
    EXPECT_EQ(group(0), (Ids{4, 2, 3}));
    EXPECT_TRUE(SkillUpgradeManager::RemoveSkill(2, 0));
    EXPECT_FALSE(SkillUpgradeManager::RemoveSkill(2, 0));
    // 0 stands for an empty slot, and there is one now. It must not pass for a skill that can be
    // removed.
    EXPECT_FALSE(SkillUpgradeManager::RemoveSkill(0, 0));
    // Removing leaves a gap, and the others keep their slots.
    EXPECT_EQ(group(0), (Ids{4, 0, 3}));
    EXPECT_EQ(group(1), (Ids{2, 0, 0}));
}

} // namespace
} // namespace Corvane
