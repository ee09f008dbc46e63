// The king's profile: what his levels earned, and what he is called.

#include "core/screens/UIExtension.h"
#include "driver/MainScreen.h"
#include "engine/anim/Skeleton.h"
#include "engine/ui/InputField.h"
#include "events/rankings/RankingManager.h"
#include "king/KingName.h"
#include "shell/CurrencyUIForm.h"

namespace Corvane
{
namespace
{

// Lengths follow UTF-16 units: a crown takes two, so six crowns fill the limit of 12. After eleven
// characters one place is left, and the crown is dropped whole instead of being split.
TEST(KingNameTest, CountsAndCutsWholeLetters)
{
    const struct
    {
        std::string name;
        int length;
        std::string shortened;
    } cases[] = {
        {"", 0, ""},
        {"Twelve chars", 12, "Twelve chars"},
        {"Thirteen char", 13, "Thirteen cha"},
        {"الملك العظيم جدا", 16, "الملك العظيم"},
        {"王様万歳", 4, "王様万歳"},
        {"👑👑👑👑👑👑", 12, "👑👑👑👑👑👑"},
        {"Eleven char👑", 13, "Eleven char"}, // half of a crown would fit
    };
    for (const auto& [name, length, shortened] : cases) {
        EXPECT_EQ(KingName::Length(name), length) << name;
        EXPECT_EQ(KingName::Shorten(name), shortened) << name;
    }
}

TEST(KingNameTest, AcceptsWhatSomebodyCanBeCalled)
{
    // Blanks go before the cut: the trimmed name has 14 letters and keeps 12. Cutting first would
    // have left "Karl der G".
    EXPECT_EQ(KingName::Accept("  Karl der Große\t"), "Karl der Gro");
    EXPECT_EQ(KingName::Accept("\u3000राजा\u3000"), "राजा");
    for (const std::string typed :
         {"", "  ", "a<b", "a>b", "a&b", "a\\b", "a/b", "a;b", "a:b", "a#b", "a$b", "a%b", "a\"b", "a'b", "a@b"})
        EXPECT_EQ(KingName::Accept(typed), std::nullopt) << typed;
}

// Begins on the main screen. The store is changed directly, so the event is raised by hand for
// whoever listens, and two frames let the screens follow.
class KingTest : public MainScreen
{
protected:
    KingTest()
    {
        Store().AddBattleIn(4);
        CurrencyManager::OnUpgradeCivilization.Raise();
        game.Frames(2);
    }

    void Open()
    {
        game.Tap("m_KingHeadObj");
        game.Wait(0.6);
    }
    void Type(const std::string& field, const std::string& name)
    {
        game.Tap(field);
        // Typing adds to what the field holds, so the old name is erased first. The tap must have
        // given the field the focus, or there is nothing to erase from.
        while (!engine::InputField::Focused()->Content().empty())
            engine::InputField::Erase();
        engine::InputField::Type(name);
    }
    void LookAway() { game.TapAt({540, 480}); } // the upper end of both screens
    std::string TypedName(const std::string& screen) const
    {
        // The profile and the NameForm both have a field of this name, so the screen is part of
        // the path.
        return game.Find(screen + "/m_KingNameInput")->Get<engine::InputField>()->Content();
    }
};

// What has been paid is not paid again.
TEST_F(KingTest, LevelsPayOnce)
{
    // Level 10 reached and level 7 paid leave levels 8, 9 and 10 to pay for.
    Store().RestoreKingLev(10);
    Store().SetKingLevAwarded(7);
    const int64_t before = Store().GetDiamonds();
    EXPECT_TRUE(game.Find("kingLevAwardRedObj"));
    Open();
    game.Expect("m_AwardNumText", "140"); // 20, 20, and 100 for the tenth
    game.Tap("m_LevelGiftBox1");
    EXPECT_FALSE(game.TapIfPossible("m_LevelGiftBox1"));
    game.Wait(3);
    EXPECT_EQ(Store().GetDiamonds(), before + 140);
    EXPECT_EQ(Store().GetKingLevAwarded(), 10);
    game.Expect("m_AwardNumText", "0");
    EXPECT_FALSE(game.Find("kingLevAwardRedObj"));
}

TEST_F(KingTest, ANewNameIsConfirmed)
{
    Open();
    game.Expect("m_NameLengthHintText", "4/12");
    game.Tap("m_EditNameButton");
    game.Wait(0.6);
    // No good name has been typed in this form yet, so leaving the field empties it; further down,
    // after "Karl", a bad one falls back to that.
    Type("NameForm/m_KingNameInput", "a;b");
    LookAway();
    EXPECT_EQ(TypedName("NameForm"), "");
    game.Expect("NameForm/NameAdvice", "Not allowed in a name: ;");
    Type("NameForm/m_KingNameInput", "Karl");
    EXPECT_FALSE(game.Find("NameForm/NameAdvice"));
    LookAway();
    Type("NameForm/m_KingNameInput", "  ");
    LookAway();
    EXPECT_EQ(TypedName("NameForm"), "Karl"); // the last good one
    // The form keeps its own draft: the store changes with the confirm button.
    EXPECT_EQ(Store().GetPlayerName(), "King");

    // The field cuts before the blanks go: the leading one takes a place, " Otto der Gr" fills the
    // 12, and 11 characters remain.
    Type("NameForm/m_KingNameInput", " Otto der Große ");
    game.Tap("m_ConfirmBtn"); // with the field still in use
    game.Wait(0.6);
    EXPECT_EQ(Store().GetPlayerName(), "Otto der Gr");
    game.Expect("Ribbon/Title", "Otto der Gr");
    EXPECT_EQ(TypedName("KingAttributeForm"), "Otto der Gr");
}

// In the profile a name counts as soon as the field is left, but for a week no other one does.
TEST_F(KingTest, ANameStaysForAWeek)
{
    game.SetLocalClock("2027-01-04 12:00:00");
    Open();
    // Whether the name was taken or refused, field and ribbon must show what the store holds.
    const auto rename = [&](const std::string& name) {
        Type("KingAttributeForm/m_KingNameInput", name);
        LookAway();
        EXPECT_EQ(TypedName("KingAttributeForm"), Store().GetPlayerName());
        game.Expect("Ribbon/Title", Store().GetPlayerName());
        return Store().GetPlayerName();
    };
    // A refused name does not start the week, or "Anna" could not follow at once.
    EXPECT_EQ(rename("An#na"), "King");
    EXPECT_EQ(rename("Anna"), "Anna");
    // Anna came at 12:00 on the 4th, so her seven days end on the 11th at 12:00; this is a minute
    // short, and the later try a second past.
    game.SetLocalClock("2027-01-11 11:59:00");
    EXPECT_EQ(rename("Berta"), "Anna");

    game.Tap("m_EditNameButton");
    game.Wait(0.6);
    game.Expect("lastModifiedText", "Last changed: 2027-01-04");
    game.Tap("NameForm/m_KingNameInput");
    EXPECT_EQ(engine::InputField::Focused(), nullptr);
    EXPECT_FALSE(game.TapIfPossible("m_ConfirmBtn"));
    game.Tap("m_CancelBtn");
    game.Wait(0.6);

    game.SetLocalClock("2027-01-11 12:00:01");
    EXPECT_EQ(rename("Berta"), "Berta");
}

TEST_F(KingTest, AGameThatEndsKeepsNoHalfName)
{
    Open();
    // The field is still in use at the restart, so what stands in it has not counted yet.
    Type("KingAttributeForm/m_KingNameInput", "Kar");
    Store().ReStart();
    game.Wait(1);
    game.Until("StartBtn", 30);
    EXPECT_EQ(Store().GetPlayerName(), "King");
}

TEST(KingNameTest, IsAWordOfTheReadersLanguageWhileNothingIsSaved)
{
    Driver game{{.language = "de_DE.UTF-8"}};
    game.Until("StartBtn", 30);
    UIExtension::OpenUIForm(UIFormId::KingAttributeForm);
    game.Until("KingAttributeForm/m_KingNameInput", 3);
    game.Tap("KingAttributeForm/m_KingNameInput");
    // Leaving the field untouched must save nothing; otherwise the German word would be kept as a
    // chosen name, with a time of change.
    game.TapAt({540, 480}); // that is no new name
    game.Expect("Ribbon/Title", "König");
    const CurrencyManager& store = CurrencyManager::Instance();
    EXPECT_EQ(store.GetPlayerNameModifiedTime(), "");
    game.Tap("KingAttributeForm/CloseButton");
    game.Gone("KingAttributeForm", 3);

    RankingManager::Response board;
    board.userData.userName = store.GetPlayerName(); // everybody's server knows this one
    board.leaderboards.goldCup = {board.userData};
    UIExtension::OpenUIForm(UIFormId::RankingsForm, board);
    game.Until("RankingsForm/closeButton", 3);
    game.Expect("goldCupName", "König");
    game.Expect("playerName", "König");
}

TEST_F(KingTest, HeNeverStandsStill)
{
    const auto plays = [&](const std::string& figure) {
        return game.Find(figure)->Get<engine::Skeleton>()->Track()->Name();
    };
    Open();
    game.Until([&] { return plays("m_KingController") == "Standrandom"; }, 300, "he does nothing else");
    game.Until([&] { return plays("m_KingController") == "Standstandby"; }, 3, "he does not stop");

    EXPECT_EQ(plays("m_HeadController"), "sleep") << "nobody has touched the screen for minutes";
    // The like is handed straight to the form that holds the head. It must break the sleep and end
    // in standby, not in sleep again.
    game.Find("m_HeadController")->GetAbove<CurrencyUIForm>()->OnReceiveLike();
    EXPECT_EQ(plays("m_HeadController"), "like");
    game.Wait(1.6);
    EXPECT_EQ(plays("m_HeadController"), "standby");
}

} // namespace
} // namespace Corvane
