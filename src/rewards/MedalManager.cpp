/*
 * Keeps the count of each medal a player owns as one JSON text in the settings, and works out
 * totals and bonuses from it. Nothing is cached: each question about owned medals parses the text
 * again through Owned, and ObtainMedal reads it, changes one count and writes the whole list back.
 * What a medal is called and worth comes from a table built in code on first use.
 */
#include "rewards/MedalManager.h"

#include "core/GameEntry.h"
#include "core/utils/JsonMembers.h"
#include "engine/base/Json.h"
#include "framework/settings/SettingComponent.h"

#include <algorithm>
#include <numeric>

namespace Corvane
{

using engine::Json;
using engine::Log;

namespace
{

constexpr const char* Key = "MedalData";

// The quoted names are the keys in the saved text; under other names, counts saved before would
// not be found.
struct MedalEntry
{
    int medalId = 0, count = 0;

    void Members(auto&& member)
    {
        member("medalId", medalId);
        member("count", count);
    }
};

struct MedalSaveData
{
    std::vector<MedalEntry> medalList;

    void Members(auto&& member) { member("medalList", medalList); }
};

} // namespace

const std::vector<MedalManager::MedalConfigData>& MedalManager::Configs()
{
    static const std::vector<MedalConfigData> configs = [] {
        constexpr const char* Themes[] = {"遗迹", "天空之城", "海底战争", "宇宙争霸"};
        constexpr std::pair<const char*, float> Tiers[] = {
            {"黄金", 2.f}, {"白银", 1.f}, {"青铜", 0.5f}, {"铁", 0.2f}, {"塑料", 0.01f}};
        std::vector<MedalConfigData> all;
        int activityId = 0;
        for (const char* theme : Themes) {
            ++activityId;
            int type = 0;
            for (const auto& [tier, bonus] : Tiers) {
                ++type;
                const std::string name = std::string(theme) + tier + "勋章";
                // Theme 3 and tier 2 give id 3 * 10 + 2 = 32, a silver medal worth 1 percent.
                // GetMedalId builds the same number from a rank, so both must change together.
                all.push_back({activityId * 10 + type, activityId, type, name, bonus, bonus});
            }
        }
        return all;
    }();
    return configs;
}

const MedalManager::MedalConfigData* MedalManager::GetMedalConfig(int medalId)
{
    const auto config = std::ranges::find(Configs(), medalId, &MedalConfigData::Id);
    // The table never changes once it is built, so the pointer stays valid while the game runs.
    return config == Configs().end() ? nullptr : &*config;
}

std::map<int, int> MedalManager::Owned()
{
    const std::string text = GameEntry::Setting->GetString(Key);
    std::map<int, int> counts;
    if (text.empty())
        return counts;
    try {
        // The whole list is parsed before the first count is stored, so unreadable text leaves the
        // map empty.
        for (const MedalEntry& entry : engine::ParseJson(text).get<MedalSaveData>().medalList)
            counts[entry.medalId] = entry.count;
    } catch (const Json::exception& error) {
        Log::Error("[MedalManager] 加载存档失败: {0}", error.what());
    }
    return counts;
}

int MedalManager::GetMedalTypeByRank(int rank)
{
    return rank <= 0 ? 5 : rank == 1 ? 1 : rank <= 3 ? 2 : rank <= 10 ? 3 : rank <= 50 ? 4 : 5;
}

void MedalManager::ObtainMedal(int medalId, int count)
{
    std::map<int, int> counts = Owned();
    counts[medalId] += count;
    if (const MedalConfigData* config = GetMedalConfig(medalId))
        Log::Info("[MedalManager] 获得 {0} x{1}，累计: {2} 枚", config->Name, count, counts[medalId]);

    MedalSaveData saved;
    // Counts of zero or less are not saved: with 2 owned, adding -2 drops the entry, and
    // GetOwnedCount gives 0 again.
    for (const auto& [id, owned] : counts)
        if (owned > 0)
            saved.medalList.push_back({id, owned});
    GameEntry::Setting->SetString(Key, engine::JsonText(saved));
    GameEntry::Setting->Save();
}

int MedalManager::GetOwnedCount(int medalId)
{
    const std::map<int, int> counts = Owned();
    const auto found = counts.find(medalId);
    return found == counts.end() ? 0 : found->second;
}

int MedalManager::GetTotalMedalCount()
{
    const std::map<int, int> counts = Owned();
    return std::accumulate(counts.begin(), counts.end(), 0, [](int sum, const auto& one) { return sum + one.second; });
}

float MedalManager::GetTotalAtkBonus()
{
    float sum = 0;
    // Three of medal 11 and two of 23 give 2 * 3 + 0.5 * 2 = 7 percent. An id without a config
    // adds nothing here, though GetTotalMedalCount counts it.
    for (const auto& [id, count] : Owned())
        if (const MedalConfigData* config = GetMedalConfig(id))
            sum += config->AtkBonus * static_cast<float>(count);
    return sum;
}

std::vector<MedalManager::MedalConfigData> MedalManager::GetMedalsByActivity(int activityId)
{
    std::vector<MedalConfigData> medals;
    std::ranges::copy_if(Configs(), std::back_inserter(medals),
                         [=](const MedalConfigData& config) { return config.ActivityId == activityId; });
    return medals;
}

} // namespace Corvane
