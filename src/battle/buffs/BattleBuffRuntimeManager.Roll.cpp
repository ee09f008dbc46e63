/*
 * Turns the table rows into offers of cards. RebuildBuffTypeCaches groups the rows into one
 * weighted kind per type; a roll draws kinds by weight, draws a quality for each card separately,
 * and then builds a runtime copy with its own id and a value that follows the player's skill
 * level. BuildBattleBuffOptions picks the rules for the occasion and remembers in the settings
 * which one-time favours are spent. The catalogue must be loaded first, since an empty one yields
 * an empty offer.
 */
#include "battle/buffs/BattleBuffRuntimeManager.h"

#include "battle/buffs/BattleBuffQualityPower.h"
#include "core/GameEntry.h"
#include "engine/base/Clock.h"
#include "engine/base/Dates.h"
#include "engine/base/Log.h"
#include "skills/SkillShop.h"
#include "skills/SkillUpgradeManager.h"
#include "state/CurrencyManager.h"

#include <algorithm>
#include <array>

namespace Corvane
{
namespace
{

constexpr int MinimumLevelOfCards = 10;

// Stored on the player's device under these names, so a renamed key loses what is already saved
// there.
constexpr const char* SettingNewbieFirstDone = "BattleBuff.NewbieFirstPopupDone";
constexpr const char* SettingDailyFreePurpleDate = "BattleBuff.DailyFreePurpleDate";
constexpr const char* SettingNewbieSkillMin = "BattleBuff.NewbiePoolMinSkillId";
constexpr const char* SettingNewbieSkillMax = "BattleBuff.NewbiePoolMaxSkillId";

// The very first cards of a player stay with the skills that he will meet first.
bool IsForNewbies(BattleBuffType type)
{
    const int min = GameEntry::Setting->GetInt(SettingNewbieSkillMin, 1);
    const int max = GameEntry::Setting->GetInt(SettingNewbieSkillMax, 8);
    const int skill = GetLinkedSkillId(type);
    // Both ends count, and swapped settings are put in order: 8 and 1 mean the same range as 1 and
    // 8.
    return skill >= std::min(min, max) && skill <= std::max(min, max);
}

std::string Today()
{
    // Local time, so the day of the free purple card changes at the player's own midnight.
    return engine::Dates::Format(engine::Clock::LocalNow(), engine::Dates::PlainDay);
}

} // namespace

// --- catalogue ------------------------------------------------------------------------------------------------------

void BattleBuffRuntimeManager::RebuildBuffTypeCaches(Options rows)
{
    s_AllOptions = std::move(rows);
    std::erase_if(s_AllOptions, [](const BattleBuffOption& row) { return row.BuffType == BattleBuffType::None; });
    s_Kinds.clear();
    for (const BattleBuffOption& row : s_AllOptions) {
        // Rows of one type merge into one kind, and their weights add up: a Green row of 10 and a
        // Blue row of 5 make one kind of weight 15 with the Green row as its template. The quality
        // is rolled later and does not depend on these weights.
        const auto known =
            std::ranges::find(s_Kinds, row.BuffType, [](const BuffKind& kind) { return kind.Template.BuffType; });
        if (known == s_Kinds.end()) {
            s_Kinds.push_back({row, row.Weight});
            continue;
        }
        known->Weight += row.Weight;
        // On equal quality the earlier row stays.
        if (row.Quality < known->Template.Quality)
            known->Template = row;
    }
}

// --- strength -------------------------------------------------------------------------------------------------------

bool BattleBuffRuntimeManager::TryGetSkillCurrentEffectNum(int skillId, float& effectNum, bool useBuffMinimumLevel)
{
    // Set first, so a caller that gets false finds 0 here and not an old number.
    effectNum = 0;
    const SkillDO* skill = skillId > 0 ? SkillShop::GetSkillDO(skillId) : nullptr;
    if (!skill || skill->LevelUpgradeMap.empty())
        return false;
    const int level =
        std::max(1, SkillUpgradeManager::GetCurrentLevel(CurrencyManager::Instance().GetSkillUsedCount(skillId)));
    // A side effect besides the answer: an owned skill gets its level brought up to date. It is
    // the real level, without the minimum for cards.
    auto& owned = SkillShop::GetBuyAllSkills();
    if (const auto found = owned.find(skillId); found != owned.end())
        found->second.Level = level;

    // With the minimum, level 3 reads the strength of level 10, and level 14 stays 14.
    effectNum = skill->StrengthAt(useBuffMinimumLevel ? std::max(level, MinimumLevelOfCards) : level);
    return true;
}

// Straw soldiers get their quality when they are called.
float BattleBuffRuntimeManager::ResolveRuntimeBuffValue(const BattleBuffOption& row, float qualityMult)
{
    const int skill = GetLinkedSkillId(row.BuffType);
    float value = 0;
    const bool isTrained = TryGetSkillCurrentEffectNum(skill, value, true);
    if (!isTrained)
        value = row.Value;
    // A skill strength of 20 with a multiplier of 1.5 gives 30, but stays 20 for a decoy: GetDecoy
    // brings in the multiplier there, and it would otherwise count twice.
    return skill == RowOf(SkillType::Decoy) ? value : qualityMult * value;
}

// --- roll -----------------------------------------------------------------------------------------------------------

const BattleBuffRuntimeManager::BuffKind*
BattleBuffRuntimeManager::PickWeightedBuffType(const std::vector<const BuffKind*>& kinds,
                                               const std::vector<const BuffKind*>& exclude)
{
    // Compares addresses, so both lists must point into the same s_Kinds, and that must not be
    // rebuilt during a roll.
    const auto isExcluded = [&](const BuffKind* kind) { return std::ranges::find(exclude, kind) != exclude.end(); };
    int total = 0;
    for (const BuffKind* kind : kinds)
        total += isExcluded(kind) ? 0 : kind->Weight;
    int roll = s_Random.Below(total);
    for (const BuffKind* kind : kinds) {
        if (isExcluded(kind))
            continue;
        // Walks the weights until the roll is used up. With weights 5, 3 and 2, a roll of 6 leaves
        // 1 after the first kind and -2 after the second, which is picked. A kind of weight 0
        // can't come up. The sum above must skip the same kinds as this loop, or the chances
        // shift.
        roll -= kind->Weight;
        if (roll < 0)
            return kind;
    }
    return nullptr;
}

BattleBuffOption BattleBuffRuntimeManager::ResolveOptionByTypeAndQuality(const BattleBuffOption& row,
                                                                         BattleBuffQuality quality)
{
    // The table need not list each quality of a type. Without an exact row the given one is
    // copied, with the default multiplier of the wanted quality.
    const auto exact = std::ranges::find_if(s_AllOptions, [&](const BattleBuffOption& other) {
        return other.BuffType == row.BuffType && other.Quality == quality;
    });
    const bool isListed = exact != s_AllOptions.end();
    const float mult =
        isListed ? BattleBuffQualityPower::GetMult(*exact) : BattleBuffQualityPower::GetDefaultMult(quality);
    // The value starts from `row`, even when another row is copied, and the multiplier lifts it to
    // the quality. The id counter is not reset between offers, so a card of a replaced offer can't
    // be mistaken for a new one.
    return BattleBuffOption::CreateRuntimeClone(isListed ? *exact : row, quality, ResolveRuntimeBuffValue(row, mult),
                                                s_NextUniqueSelectId++, mult);
}

BattleBuffRuntimeManager::Options
BattleBuffRuntimeManager::PickRandomBuffOptions(int count, const std::function<bool(BattleBuffType)>& restrictTypes,
                                                bool forceOnePurple)
{
    std::vector<const BuffKind*> kinds;
    for (const BuffKind& kind : s_Kinds)
        if (!restrictTypes || restrictTypes(kind.Template.BuffType))
            kinds.push_back(&kind);
    // The restriction left nothing, so all kinds are allowed again.
    if (kinds.empty())
        for (const BuffKind& kind : s_Kinds)
            kinds.push_back(&kind);
    if (kinds.empty())
        return {};

    const auto wanted = static_cast<size_t>(count);
    std::vector<const BuffKind*> picked;
    // Cards of one offer differ in type as long as there are enough kinds. With two kinds for
    // three cards the exclusion is off from the first draw, since it would run out of candidates
    // at the third.
    while (picked.size() < wanted)
        picked.push_back(PickWeightedBuffType(kinds, kinds.size() < wanted ? std::vector<const BuffKind*>() : picked));

    std::vector<BattleBuffQuality> qualities;
    for (int i = 0; i < count; ++i)
        qualities.push_back(BattleBuffQualityPower::RollQuality(s_Random));
    // Overwrites whatever was rolled for that card, even Gold.
    if (forceOnePurple)
        qualities[static_cast<size_t>(s_Random.Below(count))] = BattleBuffQuality::Purple;

    Options options;
    for (size_t i = 0; i < wanted; ++i)
        options.push_back(ResolveOptionByTypeAndQuality(picked[i]->Template, qualities[i]));
    return options;
}

BattleBuffRuntimeManager::Options BattleBuffRuntimeManager::BuildBattleBuffOptions(int count, BuffRollContext context)
{
    // Marks a favour as spent only when cards really came out, so an empty catalogue doesn't cost
    // the player his first offer or the purple card of the day.
    const auto remember = [](const Options& options, const auto& write) {
        if (options.empty())
            return;
        write();
        GameEntry::Setting->Save();
    };
    switch (context) {
    case BuffRollContext::InitialOpen: {
        // Later openings leave the switch and get the plain roll at the end.
        if (GameEntry::Setting->GetInt(SettingNewbieFirstDone) != 0)
            break;
        Options options = PickRandomBuffOptions(count, IsForNewbies, false);
        remember(options, [] { GameEntry::Setting->SetInt(SettingNewbieFirstDone, 1); });
        return options;
    }
    case BuffRollContext::FreeRefresh: {
        const std::string today = Today();
        // Only the first free refresh of a day brings the sure purple card.
        if (GameEntry::Setting->GetString(SettingDailyFreePurpleDate) == today)
            break;
        Options options = PickRandomBuffOptions(count, nullptr, true);
        remember(options, [&] { GameEntry::Setting->SetString(SettingDailyFreePurpleDate, today); });
        return options;
    }
    case BuffRollContext::AdRefresh: {
        Options options = PickRandomBuffOptions(count, nullptr, true);
        // A Fisher-Yates shuffle from the back: for three cards, the last swaps with one of places
        // 0 to 2, then the middle one with 0 or 1. An empty offer skips the loop.
        for (int i = static_cast<int>(options.size()) - 1; i > 0; --i)
            std::swap(options[static_cast<size_t>(i)], options[static_cast<size_t>(s_Random.Below(i + 1))]);
        return options;
    }
    case BuffRollContext::DebugGm:
        break;
    }
    return PickRandomBuffOptions(count, nullptr, false);
}

bool BattleBuffRuntimeManager::TryApplyForcedBuffOptions(const std::array<int, DefaultOptionCount>& ids)
{
    // Without a single positive id there is nothing to force, and the caller can fall back to a
    // normal roll.
    if (std::ranges::none_of(ids, [](int id) { return id > 0; }))
        return false;
    EnsureInitialized();
    Options options = PickRandomBuffOptions(DefaultOptionCount, nullptr, false);
    if (options.empty())
        return false;
    for (size_t i = 0; i < ids.size(); ++i) {
        // Each id stands for the card at its place. {0, 12, 0} replaces just the middle card, and
        // the rolled ones stay around it; an unknown id also leaves the rolled card.
        if (ids[i] <= 0)
            continue;
        const auto row = std::ranges::find(s_AllOptions, ids[i], &BattleBuffOption::Id);
        if (row != s_AllOptions.end())
            options[i] = ResolveOptionByTypeAndQuality(*row, row->Quality);
        else
            engine::Log::Warning("BattleBuff: there is no buff {0} for card {1}.", ids[i], i + 1);
    }
    Offer(std::move(options));
    return true;
}

} // namespace Corvane
