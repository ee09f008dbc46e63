#pragma once

#include <map>
#include <string>

namespace framework
{
class DataTableComponent;
}

namespace Corvane
{

// What a battle skill is. A copy of its row, since the tables do not outlive a change of language.
struct SkillDO
{
    int Id = 0;
    std::string Name;                     // of its SkillType
    std::map<int, float> LevelUpgradeMap; // its strength at each level

    float StrengthAt(int level) const; // of the last level, beyond it
};

// A skill that the player owns.
struct SkillBO
{
    int Id = 0;
    int Level = 1;
    int BuyCount = 0, RemainBuyCount = 0; // copies since the last ascension, and those not yet spent on levels
    int AscendCount = 0;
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
    // Once a run, whoever asks first.
    static void InitializeSkill();

    static const std::map<int, SkillDO>& GetAllSkills();
    static const SkillDO* GetSkillDO(int id); // none for an unknown one
    static std::map<int, SkillBO>& GetBuyAllSkills();
    static const std::map<int, SkillEquipped>& GetEquippedSkills() { return s_EquippedSkills; } // by slot, 0 to 2

    // The saved slots of a group become those of the coming battle. What is unknown or not owned is left out.
    static void PrepareForBattle(int group);

private:
    static void RefreshOwnedSkillLevelsFromSave();
    static void SyncEquippedSkillsFromSave(int group);

    static inline std::map<int, SkillDO> s_AllSkills;
    static inline std::map<int, SkillBO> s_BuyAllSkills;
    static inline std::map<int, SkillEquipped> s_EquippedSkills;
};

} // namespace Corvane
