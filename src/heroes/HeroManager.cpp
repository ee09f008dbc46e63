#include "heroes/HeroManager.h"

#include "battle/PlayerManager.h"
#include "core/GameEntry.h"
#include "core/SoundExtension.h"
#include "datatables/ProgressionTables.h"
#include "state/CurrencyManager.h"

#include <algorithm>
#include <limits>

namespace Corvane
{
namespace
{

constexpr int FirstLevel = 3, LastLevel = 5;
constexpr int FirstHeroRow = 100000;                  // of the table Player, plus the hero's number
constexpr int HeroSound = 90200, HeroesWithVoice = 9; // likewise of the table Sound

} // namespace

int HeroManager::GetUpgradeCost(const std::string& rarity, int upGradeLevel)
{
    const auto* table = GameEntry::DataTable->GetDataTable<DRHeroLevelUp>();
    if (table && upGradeLevel <= LastLevel)
        for (const DRHeroLevelUp& row : table->Rows())
            if (row.Rarity == rarity)
                return upGradeLevel < LastLevel ? row.Star4 : row.Star5;
    return std::numeric_limits<int>::max();
}

int HeroManager::GetCurrentLevel(const std::string& rarity, int cardsUsed)
{
    int level = FirstLevel;
    for (int cost; level < LastLevel && cardsUsed >= (cost = GetUpgradeCost(rarity, level + 1)); ++level)
        cardsUsed -= cost;
    return level;
}

std::vector<HeroBO> HeroManager::GetEquippedHeroes()
{
    CurrencyManager& store = CurrencyManager::Instance();
    std::vector<HeroBO> equipped;
    for (auto& [id, hero] : HeroShop::GetBuyHeros()) {
        auto saved = store.GetHeroInfo(id);
        if (!saved || !saved->equipped)
            continue;
        if (saved->equipSlotIndex == 0) { // a first hero, who was chosen before he had a slot
            saved->equipSlotIndex = hero.equipSlotIndex = 1;
            store.AddHeroInfo(*saved);
        }
        equipped.push_back(hero);
    }
    std::ranges::stable_sort(equipped, {}, &HeroBO::equipSlotIndex);
    return equipped;
}

void HeroManager::UseBattleHero(int heroId)
{
    if (heroId >= 1 && heroId <= HeroesWithVoice)
        SoundExtension::PlaySound(HeroSound + heroId);
    if (const DRPlayer* row = CurrencyManager::Instance().GetPlayer(FirstHeroRow + heroId))
        PlayerManager::Instance()->SpawnPlayerPrefab(*row, 0);
}

} // namespace Corvane
