/*
 * Opens the dialogue form with lines made here or with stories of the game and plays it through by
 * taps. Two counters tell its ends apart: completed grows with the story's own callback, closed
 * with the event of the story component. Finishing a story raises both, while closing the form
 * from outside raises just the second. The last test needs no game, for it asks how the name of a
 * picture becomes an asset.
 */
#include "core/GameEntry.h"
#include "core/screens/UGuiForm.h"
#include "core/screens/UIExtension.h"
#include "driver/MainScreen.h"
#include "engine/ui/Control.h"
#include "shell/story/DialogueItems.h"
#include "shell/story/StoryComponent.h"

#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

DRDialogLine Line(const std::string& type, const std::string& text = "Story.1.1")
{
    DRDialogLine line;
    line.DialogType = type;
    line.TextKey = text;
    line.Expression = "laugh";
    return line;
}

class StoryTest : public MainScreen
{
protected:
    void Open(std::vector<DRDialogLine> lines)
    {
        // The story gets pointers to these lines, so they are kept in the fixture, and the vector
        // must not change while the form is open.
        m_Lines = std::move(lines);
        StoryDialogData story{.StoryId = 1, .OnComplete = [this] { ++completed; }};
        for (const DRDialogLine& line : m_Lines)
            story.Dialogs.push_back(&line);
        UIExtension::OpenUIForm(UIFormId::StoryDialogForm, story);
        game.Until([&] { return game.Find("StoryDialogForm"); }, 1, "the story does not open");
        m_Finished = GameEntry::Story->OnStoryDialogFinished.Subscribe([this] { ++closed; });
    }

    size_t LinesShown() const { return game.Find("Lines/Content")->Children().size(); }
    // False for a button that is missing as well as for one that is there but locked.
    bool CanTap(const char* button) const
    {
        const engine::SceneObject* found = game.Find(button);
        return found && found->Get<engine::Control>()->IsInteractable();
    }

    int completed = 0, closed = 0;

private:
    std::vector<DRDialogLine> m_Lines;
    engine::Subscription m_Finished;
};

TEST_F(StoryTest, OneLineIsReadBeforeItIsFinished)
{
    Open({Line("Left")});
    // After half a second the line is still to be read, so neither button may answer.
    game.Wait(0.5);
    EXPECT_FALSE(game.Find("m_ContinueButton"));
    EXPECT_FALSE(CanTap("m_FinishButton"));
    game.Until("m_FinishButton", 3);
    game.Tap("m_FinishButton");
    game.Gone("StoryDialogForm", 1);
    EXPECT_EQ(completed, 1);
    EXPECT_EQ(closed, 1);
}

TEST_F(StoryTest, OneTapBringsALineAndADoubleTapAllOfThem)
{
    // The picture line names no picture; the complaint about that is allowed, and the line still
    // counts among the five shown.
    Open({Line("Left"), Line("Right"), Line("Pic"), Line("Left"), Line("Right")});
    game.Allow("has no PicPath");
    game.Until("m_ContinueButton", 5);
    game.Tap("m_ContinueButton");
    game.Wait(0.5);
    EXPECT_EQ(LinesShown(), 2);
    game.Until("m_ContinueButton", 5);
    // No wait lies between these two, which makes them a double tap. The single tap above brought
    // one more line, from 1 to 2.
    game.Tap("m_ContinueButton");
    game.Tap("m_ContinueButton");
    game.Wait(0.1);
    game.TapIfPossible("m_ContinueButton"); // a third one changes nothing
    game.Wait(0.6);
    EXPECT_EQ(LinesShown(), 5);
    EXPECT_TRUE(CanTap("m_FinishButton"));
}

TEST_F(StoryTest, TheEndIsWhollySeenAfterADoubleTap)
{
    for (const int story : {5, 14}) {
        ASSERT_TRUE(GameEntry::Story->OpenStoryDialog(story, 105, nullptr));
        game.Until("m_ContinueButton", 5);
        game.Tap("m_ContinueButton");
        game.Tap("m_ContinueButton");
        game.Until("m_FinishButton", 5);
        game.Wait(2);
        // The first corner of the last line may not lie below that of the window, or part of the
        // line would be out of sight.
        const engine::RectTransform &window = *game.Find("StoryDialogForm/Lines")->Rect(),
                                    &last = *game.Find("Lines/Content")->Children().back()->Rect();
        EXPECT_GE(last.WorldCorners()[0].y, window.WorldCorners()[0].y) << "story " << story;
        game.Tap("m_FinishButton");
        game.Gone("StoryDialogForm", 2);
    }
}

TEST_F(StoryTest, SkippingAsksFirst)
{
    Open({Line("Left"), Line("Right")});
    // The check at the top of the round runs again after Cancel, when completed must still be 0;
    // after Confirm the loop is over and it must be 1.
    for (const char* answer : {"CancelButton", "ConfirmButton"}) {
        EXPECT_EQ(completed, 0);
        game.Tap("m_SkipButton");
        game.Until(std::string("ConfirmCancel/") + answer, 2);
        game.Tap(std::string("ConfirmCancel/") + answer);
        game.Wait(1);
    }
    EXPECT_EQ(completed, 1);
    EXPECT_FALSE(game.Find("StoryDialogForm"));
}

TEST_F(StoryTest, MissingPiecesAreLeftOutAndTheStoryCanStillBeEnded)
{
    for (const char* complaint : {"DialogueNobody", "no key", "Story.None"})
        game.Allow(complaint);
    Open({Line("Left", "Story.None"), Line("Nobody")});
    game.Until("m_ContinueButton", 5);
    game.Tap("m_ContinueButton");
    game.Until("m_FinishButton", 3);
    // One of the two lines is left out, yet Finish has come as usual.
    EXPECT_EQ(LinesShown(), 1);
}

TEST_F(StoryTest, ClosedOtherwiseItIsNotCompleted)
{
    Open({Line("Left")});
    UIExtension::GetUIForm(UIFormId::StoryDialogForm)->Close(true);
    EXPECT_EQ(completed, 0);
    EXPECT_EQ(closed, 1);
}

TEST_F(StoryTest, AStoryIsToldOnlyOnceItsChapterIsWon)
{
    // The same story is refused for 106 and opens for 105, so the second number decides.
    EXPECT_FALSE(GameEntry::Story->OpenStoryDialog(1, 106, nullptr));
    EXPECT_TRUE(GameEntry::Story->OpenStoryDialog(1, 105, nullptr));
    game.Allow("has no dialogs");
    EXPECT_FALSE(GameEntry::Story->OpenStoryDialog(99, 105, nullptr));
}

TEST(StoryPictures, ArePathsOrNames)
{
    // A bare name gets the folder of inserts and .png, a path gets Assets/GameMain/ in front, and
    // one that starts with Assets/ stays as it is.
    const std::pair<const char*, const char*> cases[] = {
        {"House", "Assets/GameMain/UI/UISprites/Sprites/Insert/House.png"},
        {"UI/Pictures/House.jpg", "Assets/GameMain/UI/Pictures/House.jpg"},
        {"Assets/House.jpeg", "Assets/House.jpeg"}};
    for (const auto& [path, asset] : cases)
        EXPECT_EQ(DialoguePicItem::AssetOf(path), asset);
}

} // namespace
} // namespace Corvane
