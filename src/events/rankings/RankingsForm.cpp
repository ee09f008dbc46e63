/*
 * Shows two boards from one server reply, with the player's own line for each. OnOpen copies the
 * entries, gives each list a callback that fills rows by index, and then calls UpdatePlayerInfo.
 * Later replies reach only UpdatePlayerInfo, so the player's own line can be newer than the
 * boards. The rows themselves are drawn by RankingInformationForm.
 */
#include "events/rankings/RankingsForm.h"

#include "core/GameEntry.h"
#include "core/UISoundManager.h"
#include "core/screens/UIExtension.h"
#include "engine/scene/Fields.h"
#include "events/rankings/RankingInformationForm.h"
#include "events/rankings/RankingsGoldCupRewards.h"
#include "king/KingName.h"

namespace Corvane
{

REGISTER_COMPONENT(RankingsForm);

namespace
{

// Adds no blank between word and number, so the translation has to bring its own if one is wanted.
std::string LevelText(int level)
{
    return GameEntry::Localization->GetString("Level") + std::to_string(level);
}

// A rank of 0 or below means no place and is shown in words.
std::string PlaceText(int rank)
{
    return rank > 0 ? std::to_string(rank) : GameEntry::Localization->GetString("Not Qualified");
}

} // namespace

void RankingsForm::Describe(engine::Fields& f)
{
    f("leaderboradToggle", leaderboradToggle);
    f("goldCupListView", goldCupListView);
    f("kingListView", kingListView);
    f("goldCupRanking", goldCupRanking);
    f("goldCupName", goldCupName);
    f("goldCupNum", goldCupNum);
    f("goldCupRewardNum", goldCupRewardNum);
    f("kingRanking", kingRanking);
    f("kingName", kingName);
    f("kingLevel", kingLevel);
    f("kingRewardNum", kingRewardNum);
    f("OpenGoldCupRewards", &RankingsForm::OpenGoldCupRewards);
    f("OpenKingRewards", &RankingsForm::OpenKingRewards);
}

void RankingsForm::OnInit(const framework::UserData& userData)
{
    UGuiForm::OnInit(userData);
    leaderboradToggle->OnChanged.Add(this, [](bool) { UISoundManager::PlayButtonClickSound(); });
    // Subscribed here and not in OnOpen, so that opening the form again doesn't add another
    // subscription.
    m_Events += RankingManager::OnGetUserDataReady.Subscribe(this, &RankingsForm::UpdatePlayerInfo);
}

void RankingsForm::OnOpen(const framework::UserData& userData)
{
    UGuiForm::OnOpen(userData);
    const auto* response = userData.As<RankingManager::Response>();
    // Without a reply there is nothing to show. It leaves before the lists are touched.
    if (!response)
        return Close(true);
    // Both copies have to be in place before Show, as the callbacks read them by index and the
    // lists are told their sizes.
    goldCupEntries = response->leaderboards.goldCup;
    kingEntries = response->leaderboards.king;
    goldCupListView->Show(goldCupEntries.size(),
                          [this](size_t index, engine::SceneObject& row) { OnGetGoldCupItemByIndex(index, row); });
    kingListView->Show(kingEntries.size(),
                       [this](size_t index, engine::SceneObject& row) { OnGetKingItemByIndex(index, row); });
    UpdatePlayerInfo(*response);
}

// Also for answers that come while it is open. The boards stay as they are, or they would jump below the finger.
void RankingsForm::UpdatePlayerInfo(const RankingManager::Response& response)
{
    const int cupRank = response.userRank.goldCupRank, kingRank = response.userRank.kingRank;
    goldCupRanking->SetContent(PlaceText(cupRank));
    goldCupName->SetContent(KingName::OnBoard(response.userData.userName));
    goldCupNum->SetContent(std::to_string(response.userData.goldCup));
    // The diamonds that this place would bring; a place of 0 stands for none.
    goldCupRewardNum->SetContent(std::to_string(RankingManager::GetGoldCupRewardNum(cupRank)));
    kingRanking->SetContent(PlaceText(kingRank));
    kingName->SetContent(KingName::OnBoard(response.userData.userName));
    kingLevel->SetContent(LevelText(response.userData.kingLv));
    kingRewardNum->SetContent(kingRank > 0 ? std::to_string(kingRank) : "");
}

// The place is the position in the list, not a field of the entry: index 0 is rank 1, index 9 is
// rank 10. So the server's order decides, and two players with equal trophies get different places
// and maybe different rewards.
void RankingsForm::OnGetGoldCupItemByIndex(size_t index, engine::SceneObject& row) const
{
    const auto& entry = goldCupEntries[index];
    const int rank = static_cast<int>(index) + 1;
    row.Get<RankingInformationForm>()->Show({index, rank, entry.userName, std::to_string(entry.goldCup),
                                             std::to_string(RankingManager::GetGoldCupRewardNum(rank))},
                                            RankingInformationForm::Cups);
}

// Leaves the reward of the Place out. It is then empty, and Show hides that text if the row has
// one.
void RankingsForm::OnGetKingItemByIndex(size_t index, engine::SceneObject& row) const
{
    const auto& entry = kingEntries[index];
    row.Get<RankingInformationForm>()->Show(
        {index, static_cast<int>(index) + 1, entry.userName, LevelText(entry.kingLv)}, RankingInformationForm::Medals);
}

void RankingsForm::OpenGoldCupRewards()
{
    // Has to be a std::string, because RankingsGoldCupRewards asks for that type and compares it
    // with its board names. With another type it would get an empty name and fill nothing.
    UIExtension::OpenUIForm(UIFormId::RankingsGoldCupRewards, std::string(RankingsGoldCupRewards::GoldCup));
}

void RankingsForm::OpenKingRewards()
{
    // The other form id, but the name of the board travels the same way and picks the damage
    // table.
    UIExtension::OpenUIForm(UIFormId::RankingsKingRewards, std::string(RankingsGoldCupRewards::King));
}

} // namespace Corvane
