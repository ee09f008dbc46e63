/*
 * Declares the form with both boards. It is opened with a RankingManager::Response as user data,
 * and keeps its own copies of the entries for as long as the lists may ask for rows.
 */
#pragma once

#include "core/screens/UGuiForm.h"
#include "engine/ui/ListView.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "events/rankings/RankingManager.h"

namespace Corvane
{

// The boards of the week's trophies and of the kings, with the player's own line below each.
class RankingsForm : public UGuiForm
{
public:
    void OpenGoldCupRewards();
    void OpenKingRewards();

    void Describe(engine::Fields& f) override;
    void OnInit(const framework::UserData& userData) override;
    void OnOpen(const framework::UserData& userData) override;

private:
    // Touches only the player's own texts, never the lists.
    void UpdatePlayerInfo(const RankingManager::Response& response);
    // The index must be below the size of the matching entries, as neither method checks it.
    void OnGetGoldCupItemByIndex(size_t index, engine::SceneObject& row) const;
    void OnGetKingItemByIndex(size_t index, engine::SceneObject& row) const;

    engine::Ref<engine::Toggle> leaderboradToggle;
    engine::Ref<engine::ListView> goldCupListView, kingListView;
    engine::Ref<engine::Text> goldCupRanking, goldCupName, goldCupNum, goldCupRewardNum;
    engine::Ref<engine::Text> kingRanking, kingName, kingLevel, kingRewardNum;

    // Replaced at each opening. Changing them without calling Show again would leave the lists
    // with a wrong number of rows.
    std::vector<RankingsAPIClient::LeaderboardEntry> goldCupEntries, kingEntries;
};

} // namespace Corvane
