// What buttons, toggles, sliders, input fields and scroll views do for the screens that use them.

#include "engine/UiTest.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/ToggleGroup.h"

namespace engine
{
namespace
{

// Shared by the tests below, so each reads it through Done(), which also empties it.
std::string s_Done;

std::string Done()
{
    return std::exchange(s_Done, "");
}

// A form whose methods buttons call by name. Buy writes its object's name too, which shows which
// of several forms was chosen.
struct ShopForm : Component
{
    void Describe(Fields& f) override
    {
        // The text given here is what a template writes after the dot, as in "ShopForm.Buy(-3)".
        // The number in brackets becomes the int argument.
        f("Buy", &ShopForm::Buy);
        f("Leave", &ShopForm::Leave);
    }
    void Buy(int what) { s_Done += Object().Name() + " buys " + std::to_string(what) + ", "; }
    void Leave() { s_Done += "leave, "; }
};
REGISTER_COMPONENT(ShopForm);

TEST_F(UiTest, ButtonsDoWhatTheirTemplateSaysAndThenWhatCodeAdded)
{
    // Common actions belong to Button itself, not to one button, so this one captures nothing that
    // ends with the test.
    Button::SetCommonAction("Sound", [](Button&, int id) { s_Done += "sound " + std::to_string(id) + ", "; });
    SceneObject& shop = Make(R"~({"name": "shop", "components": [["ShopForm", {}]], "children": [
        {"name": "Page", "active": false},
        {"name": "inner", "components": [["ShopForm", {}]], "children": [
            {"name": "buy", "rect": {"size": [100, 100]},
             "components": [["Button", {"tap": ["Sound(10001)", "ShopForm.Buy(-3)", "ShopForm.Leave", "Show(Page)"]}]]}]}]})~");
    SceneObject& buy = *shop.FindDeep("buy");
    // Added by code, so it runs after the four actions of the template, though it was there before
    // the tap.
    buy.Get<Button>()->OnClick.Add(buy.Get<Button>(), [] { s_Done += "code, "; });
    Frame();
    Tap(buy);
    // Both shop and inner have a ShopForm above the button, and the nearer one buys.
    EXPECT_EQ(Done(), "sound 10001, inner buys -3, leave, code, ");
    EXPECT_TRUE(shop.Find("Page")->IsActive());

    // This button has no ShopForm above it, so an open one elsewhere on the canvas is used, here
    // the outer shop.
    SceneObject& other = Make(R"~({"name": "other", "components": [["Button", {"tap": ["ShopForm.Buy(1)"]}]]})~");
    Tap(other);
    EXPECT_EQ(Done(), "shop buys 1, ");
    // Inner is hidden along with shop, so no form is left. The tap does nothing but warn, and the
    // warning is taken out here so that TearDown does not count it.
    shop.SetActive(false);
    Tap(other);
    EXPECT_EQ(Done(), "");
    EXPECT_EQ(std::exchange(warnings, ""), "Nothing is open that could do 'ShopForm.Buy(1)'.\n");

    Make(
        R"~({"name": "wrong", "components": [["ShopForm", {}], ["Button", {"tap": ["ShopForm.By", "Shop.Buy", "Close"]}]]})~");
    // The first is a method that the form does not describe, the second a component that does not
    // exist. "Close" brings no complaint.
    Frame(); // says so before anybody taps
    EXPECT_EQ(std::exchange(warnings, ""), "The button 'Canvas/wrong' can not do 'ShopForm.By'.\n"
                                           "The button 'Canvas/wrong' can not do 'Shop.Buy'.\n");
}

// Changes the button's list from inside one of its own calls, in the ways that could upset a loop
// over it: it removes a listener still to come, removes and adds itself, and adds one that
// destroys its owner.
struct Form : Component
{
    Button* button = nullptr;
    void First()
    {
        s_Done += "first ";
        button->OnClick.Remove(this, &Form::Second);
        button->OnClick.Remove(this, &Form::First);
        button->OnClick.Add(this, &Form::First);
        // Added with this as its owner, like the others, so it goes when the form goes.
        button->OnClick.Add(this, [this] { Object().Destroy(); });
    }
    void Second() { s_Done += "second "; }
    void Third() { s_Done += "third "; }
};

TEST_F(UiTest, ListenersMayChangeTheListWhileItRuns)
{
    Form& form = SceneObject::Create("form", &canvas).Add<Form>();
    Form& other = SceneObject::Create("other", &canvas).Add<Form>();
    Button& button = SceneObject::Create("button", &canvas).Add<Button>();
    form.button = &button;
    button.OnClick.Add(&form, &Form::First);
    button.OnClick.Add(&form, &Form::Second);
    const int third = button.OnClick.Add(&other, &Form::Third);
    button.Click();
    // Second was removed before its turn and stays silent. The two listeners added during the
    // click wait for the next one, which leaves Third, First and the destroying one in that order.
    EXPECT_EQ(Done(), "first third ");
    button.Click(); // the form is destroyed at the end
    // First runs in its new place behind Third, then the listener added by the first click
    // destroys the form.
    EXPECT_EQ(Done(), "third first ");
    button.Click();
    // No frame has passed since, and still nothing of the form is called, not even what First
    // added in its last run. Only the listener owned by other is left.
    EXPECT_EQ(Done(), "third ");
    button.OnClick.Remove(third);
    button.Click();
    EXPECT_EQ(Done(), "");
}

TEST_F(UiTest, LockedButtonsTakeTouchesAndLookLikeIt)
{
    SceneObject& object =
        Make(R"~({"name": "b", "rect": {"size": [400, 100]}, "components": [["Image", {}], ["Button", {}]]})~");
    Button& button = *object.Get<Button>();
    button.OnClick.Add(&button, [] { s_Done += "click "; });
    button.OnPress.Add(&button, [] { s_Done += "press "; });
    button.OnRelease.Add(&button, [] { s_Done += "release "; });

    Touch::Press(1, Touch::MiddleOf(object));
    Clock::Pause();
    Frames(10);
    // Ten frames are 0.2 seconds. The pressed button ends 16 pixels narrower than its 400, a zoom
    // of 0.96.
    EXPECT_FLOAT_EQ(button.Zoom(), 1 - 16.0f / 400); // also while the game is paused
    object.SetActive(false);                         // counts as letting go
    EXPECT_EQ(Done(), "press release ");
    object.SetActive(true);
    // The zoom is back at once, with no frame in between.
    EXPECT_EQ(button.Zoom(), 1);

    button.SetInteractable(false);
    Tap(object);
    // Neither a finger nor a call from code gets through a locked button, and a tap does not bring
    // the press or release either.
    button.Click();
    EXPECT_EQ(Done(), "");
    // A locked button still catches the touch, so the tap can not reach something behind it.
    EXPECT_EQ(NameAt(Touch::MiddleOf(object)), "b");
    button.SetInteractable(true);
    // A group further up locks the button just as well, though the button itself is interactable
    // again.
    canvas.Add<CanvasGroup>().SetInteractable(false);
    Tap(object);
    EXPECT_EQ(Done(), "");
}

TEST_F(UiTest, OneToggleOfAGroupIsOn)
{
    SceneObject& tabs = Make(R"~({"name": "tabs", "components": [["ToggleGroup", {}]], "children": [
        {"name": "a", "components": [["Toggle", {"shows": ["PageA"]}]]},
        {"name": "b", "components": [["Toggle", {"shows": ["PageB"], "hides": ["Lock"]}]], "children": [{"name": "Lock"}]},
        {"name": "PageA"}, {"name": "PageB"}]})~");
    Toggle &a = *tabs.Find("a")->Get<Toggle>(), &b = *tabs.Find("b")->Get<Toggle>();
    a.OnChanged.Add(&a, [](bool on) { s_Done += on ? "a " : "!a "; });
    b.OnChanged.Add(&b, [](bool on) { s_Done += on ? "b " : "!b "; });
    const auto shown = [&] {
        std::string names;
        for (const char* name : {"PageA", "PageB", "Lock"})
            names += canvas.FindDeep(name)->IsActive() ? std::string(name) + " " : "";
        return names;
    };
    // No toggle is on in the template, so the group turns on its first one here. B was off already
    // and reports nothing. Lock is visible because b, which hides it, is off.
    Frame();
    EXPECT_EQ(Done(), "a ");
    EXPECT_EQ(shown(), "PageA Lock ");
    // The old toggle reports its end before the new one its start. The second call changes nothing
    // and is silent, and turning off the selected toggle is refused, because the group would be
    // left with none.
    b.SetOn(true);
    b.SetOn(true);
    b.SetOn(false);
    EXPECT_EQ(Done(), "!a b ");
    EXPECT_EQ(shown(), "PageB ");
    EXPECT_EQ(tabs.Get<ToggleGroup>()->Selected(), &b);
}

TEST_F(UiTest, SlidersFollowTheFingerAndBarsDoNot)
{
    SceneObject& object =
        Make(R"~({"name": "volume", "rect": {"size": [400, 60]}, "components": [["Slider", {"value": 0.5}]],
        "children": [{"name": "Fill", "components": [["Image", {}]]}, {"name": "Handle", "rect": {"size": [60, 60]}}]})~");
    Slider& slider = *object.Get<Slider>();
    slider.OnChanged.Add(&slider, [](float value) { s_Done += std::to_string(std::lround(value * 100)) + " "; });
    EXPECT_EQ(object.Find("Handle")->LocalPosition().x, 0);

    // The slider covers x 340 to 740, so 440 is (440 - 340) / 400 = 0.25. The next move leaves it
    // both sideways and downwards: the finger keeps hold, and the value stops at 1.
    Touch::Press(1, {440, 960});
    Touch::Move(1, {2000, 900});
    Frame();
    Touch::Release(1);
    // The value is 1 already, so the listener is not called. That is why "100" appears once.
    slider.SetValue(1);
    slider.SetValue(0.1f);
    EXPECT_EQ(Done(), "25 100 10 ");
    // The handle is placed from the middle: (0.1 - 0.5) * 400 = -160.
    EXPECT_FLOAT_EQ(object.Find("Handle")->LocalPosition().x, -160);
    EXPECT_FLOAT_EQ(object.Find("Fill")->Get<Image>()->FillAmount(), 0.1f);

    // A card shows how many copies are missing; a tap there opens the card.
    SceneObject& card =
        Make(R"~({"name": "card", "rect": {"size": [400, 400]}, "components": [["Button", {}]], "children": [
        {"name": "bar", "rect": {"size": [300, 100]}, "components": [["Slider", {}]],
         "children": [{"name": "Fill", "rect": {"size": [300, 100]}, "components": [["Image", {}]]}]}]})~");
    card.Get<Button>()->OnClick.Add(&card, [] { s_Done += "card "; });
    // The middle of the card is also the middle of the bar. This slider has no Handle, and the tap
    // goes through it to the card's button.
    Tap(card);
    EXPECT_EQ(Done(), "card ");
}

TEST_F(UiTest, TypingGoesToTheFieldThatWasTapped)
{
    SceneObject& object =
        Make(R"~({"name": "name", "rect": {"size": [400, 100]}, "components": [["InputField", {"limit": 4}]],
        "children": [{"name": "Label", "components": [["Text", {"content": ""}]]}]})~");
    InputField& field = *object.Get<InputField>();
    // No field has the focus yet, so this letter is lost.
    InputField::Type("x");
    Tap(object);
    InputField::Type("aß");
    InputField::Type("漢");
    InputField::Type("déf"); // the rest is too long
    // The limit counts characters, not bytes: these four take seven bytes in UTF-8. Of the last
    // piece only the "d" still fits.
    EXPECT_EQ(field.Content(), "aß漢d");
    InputField::Erase();
    // The second call removes the three bytes of one character together. Cutting single bytes
    // would leave broken text.
    InputField::Erase();
    EXPECT_EQ(field.Content(), "aß");
    Frame();
    // The bar at the end is the cursor. It belongs to the label only, and Content() never holds
    // it.
    EXPECT_EQ(object.Find("Label")->Get<Text>()->Content(), "aß|");
    // A tap beside the field takes the focus away. The label loses its cursor at once, without a
    // frame.
    Tap({540, 1500});
    InputField::Type("x");
    EXPECT_EQ(object.Find("Label")->Get<Text>()->Content(), "aß");

    field.SetReadOnly(true);
    Tap(object);
    EXPECT_EQ(InputField::Focused(), nullptr);
}

TEST_F(UiTest, TheTabKeyLeadsToTheNextField)
{
    const auto make = [this] {
        return Make(R"~({"name": "field", "components": [["InputField", {}]],
            "children": [{"name": "Label", "components": [["Text", {"content": ""}]]}]})~")
            .Get<InputField>();
    };
    InputField &address = *make(), &password = *make();
    address.SetNext(password);
    password.SetNext(address);
    // With no field focused there is nowhere to go on from, and nothing happens.
    InputField::GoOn();
    EXPECT_EQ(InputField::Focused(), nullptr);
    address.Focus();
    InputField::GoOn();
    InputField::Type("secret");
    EXPECT_EQ(address.Content() + "/" + password.Content(), "/secret");
    // The two fields point at each other. Address can no longer be typed into, so going on from
    // password passes over it and ends at password again.
    address.SetReadOnly(true); // the account is known
    InputField::GoOn();
    EXPECT_EQ(InputField::Focused(), &password);
}

TEST_F(UiTest, ScrollViewsRollBetweenTheirEnds)
{
    SceneObject& object =
        Make(R"~({"name": "list", "rect": {"size": [800, 600]}, "components": [["ScrollView", {}]], "children": [
        {"name": "Content", "rect": {"anchor": [0, 1, 1, 1], "pivot": [0.5, 1], "size": [0, 200]}, "children": [
            {"name": "row", "rect": {"at": [0, 600]}, "components": [["Button", {}]]}]}]})~");
    ScrollView& view = *object.Get<ScrollView>();
    Frame();
    // 1 is the top and 0 the bottom. Content that is shorter than the viewport, here 200 of 600,
    // rests at the top.
    EXPECT_EQ(view.Position(), 1);
    EXPECT_EQ(NameAt(Touch::MiddleOf(*object.FindDeep("row"))), "-"); // outside the viewport

    view.SetContentHeight(1600);
    Frame();
    EXPECT_EQ(view.Position(), 1);
    view.SetPosition(0);
    // At 0 the lower edge of the content meets the lower edge of the viewport, 300 pixels below
    // the window's middle.
    EXPECT_EQ(view.Content().WorldCorners()[0].y, 960 - 300);

    Touch::Press(1, {540, 1000});
    for (int i = 1; i <= 5; ++i) {
        Touch::Move(1, {540, 1000 - 40.0f * static_cast<float>(i)});
        Frame();
    }
    // 1600 pixels of content in a viewport of 600 leave 1000 to scroll, so a finger that goes 200
    // down moves the position by 0.2.
    EXPECT_FLOAT_EQ(view.Position(), 0.2f);
    Touch::Release(1);
    Frames(5);
    const float rolling = view.Position();
    // Released at speed, the list rolls on by itself: more than another 100 pixels within 0.1
    // seconds.
    EXPECT_GT(rolling, 0.3f);
    Frames(300);
    EXPECT_GT(view.Position(), rolling);
    EXPECT_LE(view.Position(), 1);

    // Pulled beyond its end, it comes back.
    view.SetPosition(1);
    Touch::Press(1, {540, 1000});
    Touch::Move(1, {540, 800});
    Frame();
    Touch::Move(1, {540, 600});
    Frame();
    // The content follows beyond its end while the finger holds it. Only the release lets it
    // return, and then to exactly 1.
    EXPECT_GT(view.Position(), 1.05f);
    Touch::Release(1);
    Frames(150);
    EXPECT_EQ(view.Position(), 1);

    // The wheel moves it by pieces, not beyond an end, and leaves it alone under a finger.
    Touch::Wheel({540, 960}, -1);
    Frames(100);
    const float piece = 1 - view.Position();
    EXPECT_GT(piece, 0.1f);
    Touch::Wheel({540, 960}, -1);
    Frame();
    // This turn comes while the last one is still moving the list. The steps must add up to three
    // pieces in all, so none may be lost to a movement under way.
    Touch::Wheel({540, 960}, -1);
    Frames(100);
    EXPECT_NEAR(1 - view.Position(), 3 * piece, 1e-3f);
    Touch::Press(Touch::Mouse, {540, 1000});
    // The mouse button is down, so this turn is dropped, not kept for after the release.
    Touch::Wheel({540, 960}, 1);
    Touch::Release(Touch::Mouse);
    Frames(100);
    EXPECT_NEAR(1 - view.Position(), 3 * piece, 1e-3f);
    // Nine pieces are more than the way back to the top, and the list stops at 1 without passing
    // it.
    Touch::Wheel({540, 960}, 9);
    Frames(100);
    EXPECT_EQ(view.Position(), 1);
}

// In a window that is wider than a page, the first page stands in the middle all the same.
TEST_F(UiTest, PagesComeToRestInTheMiddle)
{
    // Three pages of 800 in a window of 1000. The content's x is 800, 0 or -800 when the first,
    // second or third page is in the middle.
    SceneObject& object = Make(
        R"~({"name": "way", "rect": {"size": [1000, 600]}, "components": [["ScrollView", {"horizontal": true, "page": 800}]],
        "children": [{"name": "Content", "rect": {"size": [2400, 600], "at": [800, 0]}}]})~");
    const ScrollView& view = *object.Get<ScrollView>();
    const auto x = [&] { return view.Content().AnchoredPosition().x; };
    // The number of frames sets the speed: 200 pixels take 2 seconds over 100 frames but 0.08
    // seconds over 4. The 100 frames after the release give the page time to come to rest.
    const auto drag = [&](float from, float distance, int frames) {
        Touch::Press(1, {from, 960});
        for (int i = 1; i <= frames; ++i) {
            Touch::Move(1, {from + distance * static_cast<float>(i) / static_cast<float>(frames), 960});
            Frame();
        }
        Touch::Release(1);
        Frames(100);
    };
    Frame();
    EXPECT_EQ(x(), 800);
    EXPECT_EQ(view.Position(), 1);

    // From 800 this leads to 300, past the 400 that lies halfway, so page two is nearer. The next
    // drag ends at -200 and falls back to 0.
    drag(900, -500, 100); // slowly, beyond the half
    EXPECT_EQ(x(), 0);
    drag(900, -200, 100); // not far enough
    EXPECT_EQ(x(), 0);
    // The same 200 pixels as before, but the speed carries it over to the next page.
    drag(900, -200, 4); // with a flick
    EXPECT_EQ(x(), -800);
    drag(900, -500, 4); // that was the last
    EXPECT_EQ(x(), -800);
    EXPECT_EQ(view.Position(), 0);
    Touch::Wheel({540, 960}, 1);
    Frames(100);
    // With pages, one turn of the wheel moves a whole page.
    EXPECT_EQ(x(), 0);

    // What code moves stays where code has put it.
    view.Content().SetAnchoredPosition({300, 0});
    Frames(10);
    EXPECT_EQ(x(), 300);
}

TEST_F(UiTest, RowsBeginWhereReadersDo)
{
    // Side is 1 where reading starts on the left and -1 where it starts on the right. The expected
    // x values are multiplied by it, and heights stay as they are.
    for (const auto& [language, side] : {std::pair("English", 1.0f), {"Arabic", -1.0f}}) {
        Fonts::SetLanguage(language);
        const SceneObject& row = Make(
            R"~({"name": "row", "rect": {"size": [800, 100]}, "components": [["ReadingRow", {"arrow": "Way"}]], "children": [
            {"name": "Icon", "rect": {"anchor": [0, 0.5, 0, 0.5], "size": [80, 80], "at": [60, 4]}},
            {"name": "Way", "rect": {"size": [40, 40]}},
            {"name": "Words", "rect": {"anchor": [0, 0, 1, 1], "size": [-300, -20], "at": [50, 0]},
             "components": [["Text", {"content": "x1"}]]}]})~");
        const auto middle = [&row](const char* name) {
            return row.Find(name)->Rect()->WorldCenter() - row.Rect()->WorldCenter();
        };
        // The icon is fixed 60 pixels from the row's left edge, which is 400 from the middle: -400
        // + 60 = -340. In Arabic it stands at 340.
        EXPECT_EQ(middle("Icon").x, -340 * side) << language;
        EXPECT_EQ(middle("Icon").y, 4);
        EXPECT_EQ(middle("Words").x, 50 * side) << language;
        // The arrow is also turned round by a negative scale, so that it points the other way.
        EXPECT_EQ(row.Find("Way")->LocalScale().x, side) << language;
        EXPECT_EQ(row.Find("Words")->Get<Text>()->Style().mirrored, side < 0) << "numbers, too";
    }
    // The language is shared by all tests and TearDown does not reset it.
    Fonts::SetLanguage("English");
}

} // namespace
} // namespace engine
