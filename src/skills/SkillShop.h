#pragma once

#include "boosts/ByArrival.h"
#include "boosts/CardAttribute.h"

#include <map>
#include <string>

namespace Corvane
{

// What a battle skill is. A copy of its row, since the tables do not outlive a change of language.
struct SkillDO
{
    int Id = 0;
    std::string Name;                             // of its SkillType
    std::string Description;                      // text key
    CardAttribute Ascend = CardAttribute::damage; // what its ascensions raise
    std::map<int, float> LevelUpgradeMap;         // its strength at each level

    float StrengthAt(int level) const; // of the last level, beyond it
};

// A skill that the player owns.
struct SkillBO
{
    int Id = 0;
    CardAttribute Ascend = CardAttribute::damage;
    int Level = 1;
    int BuyCount = 0, RemainBuyCount = 0; // copies since the last ascension, and those not yet spent on levels
    int AscendCount = 0;
    bool FirstGet = false; // it came with the last draw
};

struct SkillEquipped
{
    int Id = 0;
    float EffectNum = 0; // its strength at the player's level
};

// All battle skills, which of them the player owns, and what he has put into the slots of the battle bar.
class SkillShop
{
public:
    static void InitializeSkill(); // once a run and player, whoever asks first

    static const ByArrival<SkillDO>& GetAllSkills();
    static const SkillDO* GetSkillDO(int id); // none for an unknown one
    static ByArrival<SkillBO>& GetBuyAllSkills();
    static int GetConfiguredSkillCount() { return static_cast<int>(GetAllSkills().size()); }

    // What the last battle was prepared with, by slot from 0 to 2. Between battles only the saved groups count.
    static const std::map<int, SkillEquipped>& GetEquippedSkills();
    static void RefreshEquippedSkill(int id); // after a change of its level

    // The saved slots of a group become those of the coming battle. What is unknown or not owned is left out.
    static void PrepareForBattle(int group);
    static void RefreshOwnedSkillLevelsFromSave();

    static bool GetRedPointStatus4Skills(); // a skill can be drawn or raised
};

} // namespace Corvane
