/*
 * Connects the menu's ranking button with RankingManager. Changes of account, king level or
 * trophies lead to a submit, and the reply comes back as OnGetUserDataReady, which refreshes the
 * button. What it shows, and whether a click opens the boards, depends on two things: the ban, and
 * whether the client holds a reply.
 */
#include "core/screens/UIExtension.h"
#include "daily/DailyEntry.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Text.h"
#include "events/rankings/RankingManager.h"
#include "guides/DailyGuideManager.h"
#include "guides/MenuEntry.h"
#include "rewards/Counters.h"
#include "state/CurrencyManager.h"

namespace Corvane
{
namespace
{

// Tested before it is used: there may be no reply yet.
const auto& LastReply()
{
    return RankingsAPIClient::GetAPIClient().Last();
}

} // namespace

// The leaderboard on the main screen. Below it stands the time until the week's presents.
class RankingsEntry : public MenuEntry
{
public:
    void Describe(engine::Fields& f) override
    {
        MenuEntry::Describe(f);
        f("rangkingsText", rangkingsText);
        f("rangkingsTime", rangkingsTime);
        f("OpenRankings", &RankingsEntry::OpenRankings);
    }

    void Follow() override
    {
        const auto submit = [] { RankingManager::SubmitCurrentUserData(false, false); };
        m_Events += CurrencyManager::OnFirebaseUserIdSet.Subscribe(submit);
        // This event hands over the new level, which the submit doesn't need, as Snapshot reads it
        // itself.
        m_Events += CurrencyManager::OnKingLevelUp.Subscribe([submit](int) { submit(); });
        // Only a change of trophies passes true, so only its reply can set the new place that a
        // celebration needs.
        m_Events +=
            CurrencyManager::OnGoldenCupNumUpdate.Subscribe([] { RankingManager::SubmitCurrentUserData(false, true); });
        m_Events += RankingManager::OnGetUserDataReady.Subscribe([this](const auto&) { Refresh(); });
        m_Events += DailyGuideManager::OnRankingOpen.Subscribe(this, &RankingsEntry::OpenRankings);
    }

    void Refresh() override
    {
        MenuEntry::Refresh();
        // The counter gets this object only while it is shown, and null otherwise.
        Counters::Set(Counter::Trophies, IsShown() ? &Object() : nullptr);
        const bool isBarred = RankingManager::IsBlacklisted();
        // The ban goes before a reply that may still be held. With neither, the name is left
        // empty, and what DailyEntry makes of that is its own affair.
        DailyEntry::ShowName(*rangkingsText, isBarred ? "Ranking.Barred" : LastReply() ? "Leaderboard" : "");
        rangkingsTime->SetContent(LastReply() && !isBarred ? RankingManager::CalculateGetRewardTime().value_or("")
                                                           : "");
    }

private:
    void OpenRankings()
    {
        // Before the check for a ban, so that the guide ends even if the boards stay shut.
        if (DailyGuideManager::HasRankingGuide())
            DailyGuideManager::ResetDailyGuide();
        if (RankingManager::IsBlacklisted())
            return;
        // Handed over as the whole reply, the type that RankingsForm asks for when it opens.
        if (LastReply())
            UIExtension::OpenUIForm(UIFormId::RankingsForm, *LastReply());
        else
            DailyEntry::AskForTime(); // which brings the boards, too
    }

    engine::Ref<engine::Text> rangkingsText, rangkingsTime;
};

REGISTER_COMPONENT(RankingsEntry);

} // namespace Corvane
