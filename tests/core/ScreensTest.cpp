// How screens open, lie above each other and close, and how dialogs ask.

#include "core/GameEntry.h"
#include "core/screens/DialogForm.h"
#include "core/screens/UIExtension.h"
#include "driver/Driver.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace Corvane
{
namespace
{

class Screens : public testing::Test
{
protected:
    // The driver is a member and so is ready before this body runs; each test of the fixture
    // begins with the start button in place.
    Screens() { driver.Until("StartBtn", 20); }

    void UntilOpen(UIFormId id)
    {
        driver.Until([id] { return UIExtension::HasUIForm(id); }, 1, "the screen is not open");
    }

    Driver driver;
};

TEST_F(Screens, OpenOnceAndAgainAfterTheirClose)
{
    EXPECT_NE(UIExtension::OpenUIForm(UIFormId::AboutForm), 0);
    // A request while the screen still loads is refused with 0, just as one for an open screen is,
    // so a double call can not open it twice. HasUIForm stays false until loading ends.
    EXPECT_EQ(UIExtension::OpenUIForm(UIFormId::AboutForm), 0) << "it is loading";
    EXPECT_FALSE(UIExtension::HasUIForm(UIFormId::AboutForm));
    UntilOpen(UIFormId::AboutForm);
    EXPECT_TRUE(UIExtension::HasUIForm(UIFormId::AboutForm, "Start"));
    EXPECT_FALSE(UIExtension::HasUIForm(UIFormId::AboutForm, "Popup"));
    EXPECT_FALSE(UIExtension::HasUIForm(UIFormId::AboutForm, "no such group"));
    EXPECT_EQ(UIExtension::OpenUIForm(UIFormId::AboutForm), 0) << "it is open";

    // With true the screen is gone within the call, without a fade, and may be opened again at
    // once.
    UIExtension::GetUIForm(UIFormId::AboutForm)->Close(true);
    EXPECT_FALSE(UIExtension::HasUIForm(UIFormId::AboutForm));
    EXPECT_NE(UIExtension::OpenUIForm(UIFormId::AboutForm), 0);
}

TEST_F(Screens, FadeAwayOnceAndTakeNoTapMeanwhile)
{
    UIExtension::OpenUIForm(UIFormId::AboutForm);
    driver.Until("AboutForm/CloseButton", 1);
    driver.Tap("AboutForm/CloseButton");
    // The first tap has begun the fade. The button is still there, as the check after 0.1 seconds
    // shows, but takes no second tap.
    EXPECT_FALSE(driver.TapIfPossible("AboutForm/CloseButton"));
    driver.Wait(0.1);
    EXPECT_TRUE(UIExtension::HasUIForm(UIFormId::AboutForm));
    // A second close in the middle of the fade must neither fail nor prolong it: 0.45 seconds
    // after the tap the screen has gone.
    UIExtension::GetUIForm(UIFormId::AboutForm)->Close();
    driver.Wait(0.35);
    EXPECT_FALSE(UIExtension::HasUIForm(UIFormId::AboutForm));
    // Opened again, the screen must take taps; a block left over from the fade would make the last
    // tap fail.
    UIExtension::OpenUIForm(UIFormId::AboutForm);
    driver.Until("AboutForm/CloseButton", 1);
    driver.Tap("AboutForm/CloseButton");
}

TEST_F(Screens, LieAboveEachOtherWithAllTheirCanvases)
{
    // Unlike the about screen, a dialog may be open more than once, so both calls count.
    UIExtension::OpenDialog({.Mode = 1});
    UIExtension::OpenDialog({.Mode = 1});
    UntilOpen(UIFormId::DialogForm);
    const auto forms = GameEntry::UI->GetAllLoadedUIForms();
    ASSERT_EQ(forms.size(), 2u);
    auto& lower = dynamic_cast<DialogForm&>(*forms[0]);
    auto& upper = dynamic_cast<DialogForm&>(*forms[1]);
    EXPECT_EQ(lower.Depth(), 30100);
    EXPECT_EQ(upper.Depth(), 30200);

    // The inner canvas lies 7 above its dialog, 30207 over 30200. When the lower dialog closes,
    // the upper one moves down by 100 and has to take its inner canvas along to 30107. No frame
    // passes between, so this happens within Close.
    auto& inner = engine::SceneObject::Create("inner", &upper.Object()).Add<engine::Canvas>();
    inner.SetOrder(30207);
    lower.Close();
    EXPECT_EQ(upper.Depth(), 30100);
    EXPECT_EQ(inner.Order(), 30107);
}

TEST_F(Screens, ADialogClosesBeforeItCallsBack)
{
    std::string told;
    DialogParams question;
    question.Mode = 2;
    question.Title = "Another battle?";
    question.PauseGame = true;
    question.CancelText = "Not now";
    question.UserData = 7;
    // The speed read here shows the order: the pause holds it at 0, so a 2 means that the dialog
    // had let go before it called back. Opening the next dialog from inside the callback must work
    // too.
    question.OnClickConfirm = [&](const framework::UserData& userData) {
        told = fmt::format("{} at speed {}", userData.Or(0), GameEntry::Base->GameSpeed());
        UIExtension::OpenDialog({.Mode = 1, .Title = "Then go!"});
    };
    GameEntry::Base->SetGameSpeed(2);
    UIExtension::OpenDialog(question);
    driver.Wait(0.5);
    EXPECT_EQ(GameEntry::Base->GameSpeed(), 0);
    driver.Expect("DialogForm/Frame/Ribbon/Title", "Another battle?");
    // No text was given for this button, so it shows its default.
    driver.Expect("ConfirmButton", "OK");
    driver.Expect("CancelButton", "Not now");
    driver.Tap("ConfirmButton");
    EXPECT_EQ(told, "7 at speed 2");

    driver.Wait(0.5);
    driver.Expect("DialogForm/Frame/Ribbon/Title", "Then go!");
    EXPECT_EQ(driver.Find("CancelButton"), nullptr);
    driver.Tap("ConfirmButton");
    EXPECT_FALSE(UIExtension::HasUIForm(UIFormId::DialogForm));
    // Had the first callback stayed, this tap would have called it again and opened a further
    // dialog.
    EXPECT_EQ(told, "7 at speed 2") << "the second dialog has kept nothing of the first";
}

TEST(Dialogs, AnswerThemselvesBeforeThereIsAScreen)
{
    Driver driver;
    driver.Frames(2);
    int answer = 0;
    DialogParams question;
    question.OnClickConfirm = [&](const framework::UserData& userData) { answer = userData.Or(0); };
    question.UserData = 7;
    UIExtension::OpenDialog(question);
    // No frame runs after the request, so the confirmation comes from within OpenDialog, with the
    // user data passed on.
    EXPECT_EQ(answer, 7);
}

} // namespace
} // namespace Corvane
