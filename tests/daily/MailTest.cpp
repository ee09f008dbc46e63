// The mailbox: what comes, what is paid, and what its screens show.

#include "badges/RedPointManager.h"
#include "core/screens/UIExtension.h"
#include "daily/mail/MailForm.h"
#include "daily/mail/MailManager.h"
#include "daily/mail/MailTemplateManager.h"
#include "daily/mail/MailTriggerHelper.h"
#include "driver/MainScreen.h"
#include "engine/ui/Button.h"

#include <set>

namespace Corvane
{
namespace
{

class Mail : public MainScreen
{
protected:
    Mail() { Store().AddBattleIn(4); } // the mailbox is open

    static MailManager& Box() { return MailManager::Instance(); }
    static void Add(const std::string& id, std::vector<MailAttachment> attachments = {})
    {
        // Asked before the vector is moved away, as its content can't be relied on afterwards.
        const bool hasAttachment = !attachments.empty();
        Box().AddMail({.id = id,
                       .mailType = MailEnum::FirstLogin,
                       .hasAttachment = hasAttachment,
                       .attachmentItems = std::move(attachments)});
    }
    // The half second lets the form come in before anything on it is tapped or read. The list
    // needs no id, a single letter does.
    void Open(UIFormId form, const std::string& id = {})
    {
        UIExtension::OpenUIForm(form, id);
        game.Wait(0.5);
    }
    // The button has to be on the screen, as what Find returns is used without a check.
    bool CanTap(const char* button) const { return game.Find(button)->Get<engine::Button>()->IsInteractable(); }

    // The mails in the list, from the top.
    std::vector<std::string> Rows() const
    {
        // Height grows upwards, so it is negated to have the topmost row first after sorting: rows
        // at -10 and -110 become 10 and 110.
        std::vector<std::pair<float, std::string>> rows;
        game.Find("MailForm")->ForEachBelow<MailItem>([&rows](const MailItem& row) {
            if (row.Object().IsActive())
                rows.emplace_back(-row.Object().Rect()->AnchoredPosition().y, row.Id());
        });
        std::ranges::sort(rows);
        std::vector<std::string> ids;
        for (const auto& [place, id] : rows)
            ids.push_back(id);
        return ids;
    }
};

TEST_F(Mail, WelcomesOnce)
{
    // The second call has to find that the letter was already sent, or there would be two.
    MailTriggerHelper::OnFirstLogin();
    MailTriggerHelper::OnFirstLogin();
    ASSERT_EQ(Box().GetActiveMailCount(), 1);
    game.Frames(1);
    EXPECT_TRUE(Store().IsMailFirstLoginSend());
    EXPECT_EQ(Store().GetMailList().size(), 1u);
    EXPECT_TRUE(RedPointManager::GetRedPointVisible(RedPointId::Mail));
}

TEST_F(Mail, WaitsForNobodyWhoHasEmptiedIt)
{
    MailTriggerHelper::OnFirstLogin();
    Open(UIFormId::MailForm);
    game.Expect("expireText", "This letter waits for you");
    game.Tap("claimAllButton"); // there is nothing to ask about a single one
    game.Wait(0.5);
    // The note about waiting goes away with the claim.
    game.Expect("expireText", "");
}

TEST_F(Mail, PaysEachLetterOnce)
{
    // A count of zero pays nothing, and the type is understood in capitals too, so this letter is
    // worth 50 diamonds.
    Add("torn", {{"Diamond", 0}, {"DIAMOND", 50}});
    Add("full", {{"bluebottle", 3}});
    Add("fuller", {{"bluebottle", 4}});
    Add("paid", {{"Diamond", 7}});
    // Claimed before the balance is read. If claiming all paid it again, the diamonds would be 57
    // above that balance instead of 50.
    Box().ClaimMail("paid");
    const auto diamonds = Store().GetDiamonds(), bottles = Store().GetBottles();

    Open(UIFormId::MailDetailForm, "torn");
    game.Tap("MailDetailForm/claimButton");
    EXPECT_FALSE(CanTap("MailDetailForm/claimButton"));
    EXPECT_EQ(Store().GetDiamonds(), diamonds + 50);
    game.Tap("MailDetailForm/closeButton");
    game.Gone("MailDetailForm", 2);

    Open(UIFormId::MailForm);
    game.Tap("claimAllButton");
    game.Wait(0.5);
    // This time there is a question, since two letters are left to claim. They bring 3 + 4 = 7
    // bottles, while the two that were claimed before add nothing.
    game.Tap("ConfirmCancel/ConfirmButton");
    game.Wait(0.5);
    EXPECT_EQ(Store().GetDiamonds(), diamonds + 50);
    EXPECT_EQ(Store().GetBottles(), bottles + 7);
    EXPECT_FALSE(CanTap("claimAllButton"));
    EXPECT_FALSE(RedPointManager::GetRedPointVisible(RedPointId::Mail));
}

TEST_F(Mail, HasAWindowAsHighAsItsLetters)
{
    Add("first");
    Open(UIFormId::MailForm);
    // Measured anew at each call, because the open window changes with its letters.
    const auto height = [this] { return game.Find("MailForm/Frame")->Rect()->Size().y; };
    const float lowest = height();
    for (int i = 0; i < 4; ++i)
        Add("m" + std::to_string(i));
    // The window is measured only after two frames, when it has taken in the new letters.
    game.Frames(2);
    const float higher = height();
    EXPECT_GT(higher, lowest);
    for (int i = 4; i < 20; ++i)
        Add("m" + std::to_string(i));
    game.Frames(2);
    // With 21 letters it is higher than with five, but it has a limit below 1920.
    EXPECT_GT(height(), higher);
    EXPECT_LT(height(), 1920);
}

TEST_F(Mail, ShowsEveryLetterOnceWhateverComesAndGoes)
{
    for (int i = 1; i <= 45; ++i)
        Add("m" + std::to_string(i));
    Open(UIFormId::MailForm);
    // A page holds 20 letters, the newest first: m45 down to m26.
    EXPECT_EQ(Rows().size(), 20u);

    // One comes, some go, and the player scrolls on.
    Add("new");
    // m40 and m41 are on the page already shown, m2 is on one still to come. With the new letter
    // on top, all places have shifted, so a next page counted by place alone would repeat or skip
    // letters.
    for (const char* id : {"m40", "m41", "m2"})
        Box().DeleteMail(id);
    auto* list = game.Find("MailForm/Frame/List")->Get<engine::ScrollView>();
    // Position 0 is the lower end, where the next page is fetched. There are 45 + 1 - 3 = 43
    // letters, so two more pages are needed, and four rounds are enough.
    for (int i = 0; i < 4; ++i) {
        list->SetPosition(0);
        game.Frames(2);
    }
    std::vector<std::string> expected = {"new"};
    for (int i = 45; i > 0; --i)
        if (i != 40 && i != 41 && i != 2)
            expected.push_back("m" + std::to_string(i));
    EXPECT_EQ(Rows(), expected);

    // What is left on the screen is less than it holds, so the next page follows.
    game.Tap("MailForm/Frame/closeButton");
    game.Gone("MailForm", 2);
    Open(UIFormId::MailForm);
    // The first page was "new" and 19 letters from m45 down to m25, of which only "new" stays. The
    // 19 others left, m20 to m1 without m2, have to come without any scrolling. Deleting m40 and
    // m41 a second time does nothing.
    for (int i = 45; i > 20; --i)
        Box().DeleteMail("m" + std::to_string(i));
    game.Frames(3);
    EXPECT_EQ(Rows().size(), 20u);
}

TEST_F(Mail, TellsWhatADeletedLetterTakesAlong)
{
    // The count of a medal tells which one it is, not how many: 32 is shown as a silver medal
    // without a number.
    Add("full", {{.type = "Diamond", .count = 500}, {.type = "Medal", .count = 32}});
    Open(UIFormId::MailDetailForm, "full");
    // Opens the question, reads it and cancels, so the letter is still there to be asked about
    // again.
    const auto ask = [this] {
        game.Tap("deleteButton");
        game.Until("DestroyCancel/CancelButton", 1);
        const std::string question = game.TextOf("m_MessageText");
        game.Tap("DestroyCancel/CancelButton");
        game.Gone("DialogForm", 1);
        return question;
    };
    EXPECT_EQ(ask(), "This is lost with it:\nDiamonds ×500, Silver medal");
    game.Tap("claimButton");
    game.Wait(3);
    EXPECT_EQ(ask(), "Nothing is left in it.");
}

TEST_F(Mail, KnowsNothingOfAnUnknownLetter)
{
    // A known letter is shown first, so that anything left over from it would be seen when the
    // unknown one opens.
    Add("known", {{"Coin", 5}});
    Open(UIFormId::MailDetailForm, "known");
    game.Tap("MailDetailForm/closeButton");
    game.Gone("MailDetailForm", 2);
    Open(UIFormId::MailDetailForm, "unknown");
    EXPECT_EQ(game.TextOf("contentText"), "");
    EXPECT_FALSE(CanTap("MailDetailForm/claimButton"));
    EXPECT_FALSE(CanTap("MailDetailForm/deleteButton"));
}

TEST_F(Mail, TellsWhatAWeekHasBrought)
{
    // The first letter of the first page is the latest one. It is returned as a copy, so it
    // doesn't depend on the page it was taken from.
    const auto newest = [] { return Box().LoadMailPage(1).Mails.at(0); };
    // Rank 0 is a player without a place: the gift is the smallest, and the title names no number.
    for (const auto& [rank, diamonds, title] : {std::tuple{1, 2000, "Place 1 this week!"},
                                                {5, 250, "Place 5 this week!"},
                                                {500, 30, "Place 500 this week!"},
                                                {0, 10, "The week is over"}})
    {
        MailTriggerHelper::OnRankSettled(rank);
        EXPECT_EQ(newest().attachmentItems.at(0).count, diamonds) << rank;
        EXPECT_EQ(MailTemplateManager::ResolveTitle(newest()), title);
    }
    MailTriggerHelper::OnActivityRankSettled(7, 2, "Ruins");
    // Here the count says activity 7 and place 2, and the text makes a silver medal of it, as with
    // the 32 above.
    EXPECT_EQ(newest().attachmentItems.at(0).count, 72);
    EXPECT_EQ(MailTemplateManager::ResolveTitle(newest()), "Ruins: place 2");
    EXPECT_NE(MailTemplateManager::ResolveContent(newest()).find("Silver medal"), std::string::npos);
    EXPECT_FALSE(MailTemplateManager::AddMailToUser("unknown"));

    // The clock isn't moved between these letters, so ids made of the time alone would be equal,
    // and the set would hold fewer than five. The unknown template has added none.
    std::set<std::string> ids;
    for (const MailData& mail : Box().LoadMailPage(1).Mails)
        ids.insert(mail.id);
    EXPECT_EQ(ids.size(), 5u) << "made in one second";
}

} // namespace
} // namespace Corvane
