// Gift codes against a server that answers as a test wants.

#include "core/screens/UIExtension.h"
#include "driver/MainScreen.h"
#include "engine/ui/InputField.h"
#include "online/backend/RankingsAPIClient.h"

namespace Corvane
{
namespace
{

class Server : public RankingsAPIClient
{
public:
    Server() { Use(this); }
    ~Server() override { Use(nullptr); }

    void RequestToken(const std::string&, OnToken onSuccess, OnError) override { onSuccess("token"); }
    void ExecuteRequest(const std::string&, const std::string&, const Json& body, OnReply onSuccess, OnError onError,
                        const std::string&, const std::string&) override
    {
        asked += body.value("code", "") + " ";
        answer = std::move(onSuccess);
        fail = std::move(onError);
    }

    std::string asked;
    OnReply answer;
    OnError fail;
};

class GiftCodes : public MainScreen
{
protected:
    GiftCodes()
    {
        game.Allow("请求失败");
        UIExtension::OpenUIForm(UIFormId::GiftRedemptionForm);
        game.Until("GiftRedemptionForm/confirmButton", 3);
    }

    void Enter(const std::string& code)
    {
        game.Wait(2.1); // calmly
        game.Find("giftCodeInput")->Get<engine::InputField>()->SetContent(code);
        game.Tap("GiftRedemptionForm/confirmButton");
    }
    // What the dialog says, which then goes.
    std::string Hint()
    {
        game.Until("Confirm/ConfirmButton", 3);
        const std::string text = game.TextOf("DialogForm/m_MessageText");
        game.Tap("Confirm/ConfirmButton");
        game.Gone("DialogForm", 2);
        return text;
    }

    Server server;
};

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

TEST_F(GiftCodes, PayOnce)
{
    const int64_t diamonds = Store().GetDiamonds();
    Enter(" AbC123 ");
    game.Wait(11);
    EXPECT_TRUE(game.Find("PayLoadForm")) << "another code would stop the answer";
    server.answer({{"success", true}, {"rewardType", 50}});
    EXPECT_EQ(Hint(), "The gift is yours. Enjoy!");
    EXPECT_EQ(Store().GetDiamonds(), diamonds + 5000);
    Enter("AbC123");
    EXPECT_EQ(Hint(), "You have opened this gift already.");
    EXPECT_EQ(server.asked, "AbC123 ");
}

TEST_F(GiftCodes, LetThePlayerGoWhenNobodyAnswers)
{
    Enter("AbC123");
    game.Wait(0.5);
    game.Gone("PayLoadForm", 13);
    Enter("XYZ789");
    EXPECT_EQ(server.asked, "AbC123 XYZ789 ");
}

TEST_F(GiftCodes, SayWhyTheyDoNotPay)
{
    const int64_t diamonds = Store().GetDiamonds();
    Enter("AAAAAA");
    server.answer({{"success", false}, {"error", "GiftTheAlreadyUsed"}});
    EXPECT_EQ(Hint(), "Somebody else has opened this gift already.");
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
    for (int press = 1; press <= 3; ++press) {
        game.Tap("GiftRedemptionForm/confirmButton");
        EXPECT_EQ(Hint(), press < 3 ? "Type a code first." : "That was quick! Please wait a little.");
    }
    EXPECT_TRUE(game.Find("GiftRedemptionForm/tips"));
    game.Find("giftCodeInput")->Get<engine::InputField>()->Submit();
    EXPECT_EQ(Hint(), "That was quick! Please wait a little.");
    game.Tap("GiftRedemptionForm/cancelBtn");
    game.Gone("GiftRedemptionForm", 2);
    UIExtension::OpenUIForm(UIFormId::GiftRedemptionForm);
    game.Until("GiftRedemptionForm/confirmButton", 3);
    EXPECT_FALSE(game.Find("GiftRedemptionForm/tips"));
}

} // namespace
} // namespace Corvane
