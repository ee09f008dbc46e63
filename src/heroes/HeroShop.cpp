#include "heroes/HeroShop.h"

#include "core/GameEntry.h"
#include "datatables/ProgressionTables.h"
#include "heroes/HeroManager.h"
#include "state/CurrencyManager.h"

#include <fmt/format.h>

namespace Corvane
{

void HeroShop::InitializeHero()
{
    static engine::Ref<framework::DataTableComponent> s_Run; // whose tables have been read
    const auto* table = GameEntry::DataTable ? GameEntry::DataTable->GetDataTable<DRHeroInfo>() : nullptr;
    if (!table || (s_Run && s_Run == GameEntry::DataTable))
        return;
    s_Run = GameEntry::DataTable;
    AllHeroes.clear();
    buyHeroes.clear();
    for (const DRHeroInfo& row : table->Rows()) {
        HeroBO hero = GetNewHeroBO(row);
        if (const auto saved = CurrencyManager::Instance().GetHeroInfo(row.Id)) {
            static_cast<HeroDO&>(hero) = *saved;
            hero.Level = HeroManager::GetCurrentLevel(hero.Rarity, hero.buyCount - hero.remainBuyCount);
            buyHeroes[row.Id] = hero;
        }
        AllHeroes[row.Id] = std::move(hero);
    }
}

const std::map<int, HeroBO>& HeroShop::GetAllHeros()
{
    InitializeHero();
    return AllHeroes;
}

std::map<int, HeroBO>& HeroShop::GetBuyHeros()
{
    InitializeHero();
    return buyHeroes;
}

HeroBO* HeroShop::GetBuyHeroById(int id)
{
    const auto hero = GetBuyHeros().find(id);
    return hero == buyHeroes.end() ? nullptr : &hero->second;
}

const DRHeroInfo* HeroShop::GetHeroConfigById(int id)
{
    return GameEntry::DataTable->GetDataRow<DRHeroInfo>(id);
}

HeroBO HeroShop::GetNewHeroBO(const DRHeroInfo& row)
{
    HeroBO hero;
    hero.id = row.Id;
    hero.Name = row.Name;
    hero.AssertsName = fmt::format("Hero-avatar{:03}", row.Id);
    hero.Category = row.Category;
    hero.Rarity = row.Rarity;
    hero.AttackType = row.AttackType;
    hero.Damage = row.Damage;
    hero.Health = row.Health;
    return hero;
}

} // namespace Corvane
