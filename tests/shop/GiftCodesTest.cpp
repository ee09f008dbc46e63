// Gift codes against a server that answers as a test wants.

#include "core/screens/UIExtension.h"
#include "driver/Cloud.h"
#include "driver/Given.h"
#include "driver/MainScreen.h"
#include "engine/base/Clock.h"
#include "engine/base/Json.h"
#include "engine/ui/InputField.h"
#include "online/backend/RankingsAPIClient.h"
#include "online/device/AccountScreens.h"
#include "server/Database.h"
#include "server/Server.h"

#include <SDL_clipboard.h>
#include <filesystem>
#include <unistd.h>

namespace Corvane
{
namespace
{

// Puts itself in the place of the rankings client and holds each request until the test calls
// answer or fail. The codes pile up in asked, each followed by a blank, so one string shows what
// was sent, in which order and how often.
class Server : public RankingsAPIClient
{
public:
    Server() { Use(this); }
    ~Server() override { Use(nullptr); }

    // Answered within the call, so the redeeming request is the only one a test has to answer.
    void RequestToken(const std::string&, OnToken onSuccess, OnError) override { onSuccess("token"); }
    void ExecuteRequest(const std::string&, const std::string&, const Json& body, OnReply onSuccess, OnError onError,
                        const std::string&, const std::string&, const std::vector<std::string>& headers) override
    {
        asked += body.value("code", "") + " ";
        // Relies on the attempt header being the last one in the list.
        attempts.push_back(headers.back());
        // A new request replaces the callbacks of the one before, so a test always answers the
        // latest; they can be called more than once.
        answer = std::move(onSuccess);
        fail = std::move(onError);
    }

    std::string asked;
    std::vector<std::string> attempts;
    OnReply answer;
    OnError fail;
};

class GiftCodes : public MainScreen
{
protected:
    // The server is a member and thus already in place when this body opens the form.
    GiftCodes()
    {
        game.Allow("请求失败");
        UIExtension::OpenUIForm(UIFormId::GiftRedemptionForm);
        game.Until("GiftRedemptionForm/confirmButton", 3);
    }

    void Enter(const std::string& code)
    {
        // Presses that follow each other too quickly are refused, as WaitForHastyFingers shows;
        // the pause keeps that out of the other tests.
        game.Wait(2.1); // calmly
        game.Find("giftCodeInput")->Get<engine::InputField>()->SetContent(code);
        game.Tap("GiftRedemptionForm/confirmButton");
    }
    // What the dialog says, which then goes.
    std::string Hint()
    {
        // The text is read before the tap that closes the dialog, and the dialog has to be gone
        // before returning, or the next call could read the old text again.
        game.Until("Confirm/ConfirmButton", 3);
        const std::string text = game.TextOf("DialogForm/m_MessageText");
        game.Tap("Confirm/ConfirmButton");
        game.Gone("DialogForm", 2);
        return text;
    }

    Server server;
};

// Three ways to be wrong: only blanks, six characters of which one is neither letter nor digit,
// and seven good characters. None of them may reach the server.
TEST_F(GiftCodes, AreCheckedBeforeTheServerIsAsked)
{
    for (const auto& [code, hint] : {std::pair("  ", "Type a code first."),
                                     {"ABC-12", "No gift has this code. Check its six letters and digits."},
                                     {"ABC1234", "No gift has this code. Check its six letters and digits."}})
    {
        Enter(code);
        EXPECT_EQ(Hint(), hint) << code;
    }
    EXPECT_EQ(server.asked, "");
}

// The blanks around the code are cut off before it is sent. A reward type of 50 pays 5000
// diamonds, and neither a second answer nor entering the code again pays more; the last entry is
// not even sent.
TEST_F(GiftCodes, PayOnce)
{
    const int64_t diamonds = Store().GetDiamonds();
    Enter(" AbC123 ");
    game.Wait(11);
    EXPECT_TRUE(game.Find("PayLoadForm")) << "another code would stop the answer";
    server.answer({{"success", true}, {"rewardType", 50}});
    EXPECT_EQ(Hint(), "The gift is yours. Enjoy!");
    server.answer({{"success", true}, {"rewardType", 50}}); // to whoever else has asked with the same attempt
    EXPECT_EQ(Hint(), "You have opened this gift already.");
    EXPECT_EQ(Store().GetDiamonds(), diamonds + 5000);
    Enter("AbC123");
    EXPECT_EQ(Hint(), "You have opened this gift already.");
    EXPECT_EQ(server.asked, "AbC123 ");
}

// Keys typed into the field become capitals, unlike the content that Enter sets directly, which
// keeps its small letters.
TEST_F(GiftCodes, AreTypedInCapitals)
{
    AccountScreens::Type(game, "giftCodeInput", "gift22");
    game.Tap("GiftRedemptionForm/confirmButton");
    EXPECT_EQ(server.asked, "GIFT22 ");
}

TEST_F(GiftCodes, ComeFromTheClipboard)
{
    SDL_SetClipboardText(" gift22\r\n");
    // The tap chooses the field, since Paste is not told where to put the text.
    game.Tap("giftCodeInput");
    engine::InputField::Paste();
    game.Tap("GiftRedemptionForm/confirmButton");
    EXPECT_EQ(server.asked, "GIFT22 ");
}

// Without an answer the loading form goes by itself, at the latest 13.5 seconds after the code was
// entered, and another code can be sent.
TEST_F(GiftCodes, LetThePlayerGoWhenNobodyAnswers)
{
    Enter("AbC123");
    game.Wait(0.5);
    game.Gone("PayLoadForm", 13);
    Enter("XYZ789");
    EXPECT_EQ(server.asked, "AbC123 XYZ789 ");
}

// A request that failed leaves open whether the server has booked the code, so the next try with
// this code carries the same attempt, even with another code in between. A refusal is an answer
// and ends the attempt. The four requests are AbC123, XYZ789, AbC123 again with the first header,
// and XYZ789 with a new one.
TEST_F(GiftCodes, AreOneAttemptUntilSomebodyAnswers)
{
    const int64_t diamonds = Store().GetDiamonds();
    Enter("AbC123");
    server.fail("请求超时");
    EXPECT_EQ(Hint(), "Nobody answers. Are you online?");
    Enter("XYZ789");
    server.answer({{"success", false}, {"error", "GiftTheAlreadyUsed"}});
    Hint();
    Enter("AbC123");
    server.answer({{"success", true}, {"rewardType", 2}});
    Hint();
    Enter("XYZ789");
    ASSERT_EQ(server.attempts.size(), 4u);
    EXPECT_TRUE(server.attempts[0].starts_with("X-Gift-Attempt: "));
    EXPECT_EQ(server.attempts[2], server.attempts[0]);
    EXPECT_NE(server.attempts[1], server.attempts[0]);
    EXPECT_NE(server.attempts[3], server.attempts[1]) << "it was refused, so this is another one";
    EXPECT_EQ(Store().GetDiamonds(), diamonds + 200);
}

// An error the game does not know, such as database, is told like a missing answer. After each
// refusal or failure the same code may be sent again, and only the success at the end puts it on
// the list of redeemed codes, although its reward type pays nothing here.
TEST_F(GiftCodes, SayWhyTheyDoNotPay)
{
    const int64_t diamonds = Store().GetDiamonds();
    Enter("AAAAAA");
    server.answer({{"success", false}, {"error", "GiftTheAlreadyUsed"}});
    EXPECT_EQ(Hint(), "Somebody else has opened this gift already.");
    Enter("AAAAAA");
    server.answer({{"success", false}, {"error", "GiftTooManyHere"}});
    EXPECT_EQ(Hint(), "Many around you have opened this gift today. Try again tomorrow!");
    Enter("AAAAAA");
    server.answer({{"success", false}, {"error", "database"}});
    EXPECT_EQ(Hint(), "Nobody answers. Are you online?");
    Enter("AAAAAA");
    server.fail("请求超时");
    EXPECT_EQ(Hint(), "Nobody answers. Are you online?");
    Enter("AAAAAA");
    server.answer({{"success", true}, {"rewardType", 3}});
    EXPECT_EQ(Hint(), "No gift has this code. Check its six letters and digits.");
    EXPECT_EQ(Store().GetGiftRedemptionList().size(), 1u) << "the server has used it up";
    EXPECT_EQ(Store().GetDiamonds(), diamonds);
}

TEST_F(GiftCodes, WaitForHastyFingers)
{
    game.Wait(2.1);
    // The first two presses get the usual hint and the third is too quick. Submitting from the
    // field falls under the same limit, so it is no way around the button.
    for (int press = 1; press <= 3; ++press) {
        game.Tap("GiftRedemptionForm/confirmButton");
        EXPECT_EQ(Hint(), press < 3 ? "Type a code first." : "That was quick! Please wait a little.");
    }
    EXPECT_TRUE(game.Find("GiftRedemptionForm/tips"));
    game.Find("giftCodeInput")->Get<engine::InputField>()->Submit();
    EXPECT_EQ(Hint(), "That was quick! Please wait a little.");
    game.Tap("GiftRedemptionForm/cancelBtn");
    game.Gone("GiftRedemptionForm", 2);
    // The tips shown after the hasty presses must not come back with a newly opened form.
    UIExtension::OpenUIForm(UIFormId::GiftRedemptionForm);
    game.Until("GiftRedemptionForm/confirmButton", 3);
    EXPECT_FALSE(game.Find("GiftRedemptionForm/tips"));
}

// Uses a real server whose answer gets lost on the way: the code is booked there, but the player
// sees nothing of it. The next start has to ask again and pay the 5000 diamonds, and the start
// after that must neither pay nor show a dialog.
TEST(LostGiftCodes, PayWithTheNextStart)
{
    // mkdtemp writes the final name over the six X, so it needs a string it may change.
    std::string folder = (std::filesystem::temp_directory_path() / "lost-gifts-XXXXXX").string();
    folder = mkdtemp(folder.data());
    Cloud cloud(folder);
    const std::string database = "sqlite3://" + folder + "/server.db";
    server::AddGiftCode({database}, "GIFT42", 50, 2);
    const auto start = [&] {
        // Each start uses the same data folder; that is how an unanswered code outlives the game.
        auto game = std::make_unique<Driver>(Driver::Options{.data = folder + "/device", .services = cloud.Address()});
        // Keeps the server's time equal to the game's, frame by frame.
        game->OnFrame = [&cloud] { cloud.SetTime(engine::Clock::UtcNow()); };
        Given(*game).Camp(1, 2);
        AccountScreens::WaitForMainScreen(*game);
        return game;
    };

    auto game = start();
    AccountScreens::SignInAnew(*game);
    const int64_t diamonds = CurrencyManager::Instance().GetDiamonds();
    cloud.SetLine("lost");
    game->Allow("请求失败");
    AccountScreens::Redeem(*game, "GIFT42");
    game->Expect("m_MessageText", "Nobody answers. Are you online?");
    // The old game has to be gone before another one opens the same folder.
    game.reset();

    cloud.SetLine("sound");
    game = start();
    game->Until("DialogForm/Confirm/ConfirmButton", 10);
    game->Expect("m_MessageText", "The gift is yours. Enjoy!");
    EXPECT_EQ(CurrencyManager::Instance().GetDiamonds(), diamonds + 5000);
    game.reset();
    game = start();
    game->Wait(3);
    EXPECT_FALSE(game->Find("DialogForm"));
    EXPECT_EQ(CurrencyManager::Instance().GetDiamonds(), diamonds + 5000);

    std::string account;
    long long left = 0;
    // The code was good for two uses. One is left although it was asked for twice, so the server
    // has counted both requests as one. With a single code and a single use in the tables the
    // query needs no join condition.
    server::Database(database, [](const std::string&) {}).Read("use", [&](server::Connection& db) {
        server::Find(db, "SELECT account, uses FROM codes, code_uses", std::tie(account, left));
    });
    EXPECT_EQ(account, AccountScreens::Address);
    EXPECT_EQ(left, 1);
    std::filesystem::remove_all(folder);
}

} // namespace
} // namespace Corvane
