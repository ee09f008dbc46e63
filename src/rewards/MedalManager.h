#pragma once

#include <map>
#include <string>
#include <vector>

namespace Corvane
{

// The medals of weekly contests: 11 is the first contest's golden one, 45 the last one's plastic one. A player keeps
// them all; they change nothing in battle.
class MedalManager
{
public:
    struct MedalConfigData
    {
        int Id, ActivityId, MedalType;
        std::string Name;
        float AtkBonus, HpBonus; // percent
    };

    // 1 gold, 2 silver, 3 bronze, 4 iron, 5 plastic: also for those who have no rank
    static int GetMedalTypeByRank(int rank);
    static int GetMedalId(int activityId, int rank) { return activityId * 10 + GetMedalTypeByRank(rank); }

    static void ObtainMedal(int medalId, int count);

    static int GetOwnedCount(int medalId);
    static int GetTotalMedalCount();
    static float GetTotalAtkBonus();
    static float GetTotalHpBonus() { return GetTotalAtkBonus(); } // they are the same for every medal
    static const MedalConfigData* GetMedalConfig(int medalId);
    static std::vector<MedalConfigData> GetMedalsByActivity(int activityId); // the best first

private:
    static const std::vector<MedalConfigData>& Configs();
    static std::map<int, int> Owned(); // counts by id
};

} // namespace Corvane
