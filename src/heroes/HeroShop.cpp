/*
 * Builds the heroes from their table rows and from the player's saved records, and keeps two lists
 * for each player: all heroes and the owned ones. Whichever list is asked for first triggers the
 * loading, so callers need no set-up call. Each row becomes a hero without copies; a saved record
 * then overwrites the saved part and earns him a star and a place among the owned.
 */
#include "heroes/HeroShop.h"

#include "boosts/BoostText.h"
#include "boosts/Catalogue.h"
#include "datatables/ProgressionTables.h"
#include "heroes/HeroManager.h"
#include "state/CurrencyManager.h"
#include "state/PlayerRun.h"

#include <fmt/format.h>

namespace Corvane
{
namespace
{

PerPlayer<bool> s_IsInit;
PerPlayer<ByArrival<HeroBO>> s_AllHeroes, s_BuyHeroes;

// What is saved of a hero; nothing when the player doesn't own him, or when there is not a single copy in a damaged
// save.
std::optional<HeroDO> ReadSaved(int id)
{
    CurrencyManager& store = CurrencyManager::Instance();
    auto saved = store.GetHeroInfo(id);
    if (!saved)
        return {};
    const int left = SoundCopiesLeft("hero", id, saved->buyCount, saved->remainBuyCount);
    if (saved->buyCount <= 0)
        return {};
    // A record is written back only if its id or its unspent copies had to be changed, so loading
    // a sound one writes nothing.
    if (saved->id != id || saved->remainBuyCount != left) {
        saved->id = id;
        saved->remainBuyCount = left;
        store.AddHeroInfo(*saved);
    }
    return saved;
}

std::string ValueText(const char* name, float factor)
{
    return GameEntry::Localization->GetString(name) + " " + PercentText(factor);
}

} // namespace

std::string HeroBO::DamageText() const
{
    return ValueText("HeroDamage", Damage);
}

std::string HeroBO::HealthText() const
{
    return ValueText("HeroHealth", Health);
}

void HeroShop::InitializeHero()
{
    // Without the table the flag stays unset, so the next call tries again.
    const auto* table = s_IsInit ? nullptr : CatalogueTable<DRHeroInfo>();
    if (!table)
        return;
    s_IsInit = true;
    for (const DRHeroInfo& row : table->Rows()) {
        HeroBO hero = GetNewHeroBO(row);
        if (const auto saved = ReadSaved(row.Id)) {
            // Only the saved part is replaced; name, rarity and factors stay those of the row. The
            // star counts spent copies alone: 10 bought with 4 left passes 6 to GetCurrentLevel.
            static_cast<HeroDO&>(hero) = *saved;
            hero.Level = HeroManager::GetCurrentLevel(hero.Rarity, hero.buyCount - hero.remainBuyCount);
            AddNewHeroBO(hero);
        }
        s_AllHeroes.Put(row.Id, hero);
    }
}

const ByArrival<HeroBO>& HeroShop::GetAllHeros()
{
    InitializeHero();
    return s_AllHeroes;
}

ByArrival<HeroBO>& HeroShop::GetBuyHeros()
{
    InitializeHero();
    return s_BuyHeroes;
}

HeroBO* HeroShop::GetBuyHeroById(int id)
{
    return GetBuyHeros().Find(id);
}

HeroBO& HeroShop::AddNewHeroBO(const HeroBO& hero)
{
    return s_BuyHeroes.Put(hero.id, hero);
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
    hero.AssertsName = PortraitOf(row.Id);
    hero.Category = row.Category;
    hero.Rarity = row.Rarity;
    hero.AttackType = row.AttackType;
    hero.Damage = row.Damage;
    hero.Health = row.Health;
    return hero;
}

std::string HeroShop::PortraitOf(int heroId)
{
    // Hero 7 gives "Hero-avatar007".
    return heroId == 0 ? "silhouette" : fmt::format("Hero-avatar{:03}", heroId);
}

} // namespace Corvane
