// Buttons, lists and windows under a finger and keys.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <map>
#include <numeric>

#include "framework/ui/widgets/back_button_component.h"
#include "framework/ui/widgets/button_component.h"
#include "framework/ui/widgets/confetti_component.h"
#include "framework/ui/widgets/effect_component.h"
#include "framework/ui/widgets/event_dialog_component.h"
#include "framework/ui/widgets/label_component.h"
#include "framework/ui/widgets/message_dialog_component.h"
#include "framework/ui/widgets/news_dialog_component.h"
#include "framework/ui/widgets/popup_button_component.h"
#include "framework/ui/r.h"
#include "framework/ui/widgets/scroll_component.h"
#include "framework/ui/widgets/swipe_component.h"
#include "framework/ui/widgets/web_view_component.h"
#include "library/graphics/graphics.h"
#include "library/media/sound_base.h"
#include "library/types/scope_exit.h"
#include "tests/framework/ui/widget_screen.h"
#include "tests/swallowed.h"

namespace framework {
namespace {

using library::Canvas;
using library::Graphics;
using library::Rect;
using testing::ElementsAre;

// Checks the widgets through what a user would notice: what is drawn, where a touch lands and what
// a press brings about. A widget is either added to the form and held by the test, or drawn by
// name from the form's draw hook and asked for its result in the update hook. Each test sends
// touches and keys through the inherited screen, lets frames pass and compares the state. Expected
// places are in units of the view, while drawn texts are measured in screen pixels, two to a unit,
// hence the factor 2 in many checks. The list tests share a fixture of their own with a ready
// list.
class Widgets : public testing::Test, public WidgetScreen {
protected:
    static std::shared_ptr<library::Seb> Keys() { return R::Component::resource->GetSeb(R::Component::POPUP_BTN); }
    static int CountAreas(int32_t id) {
        // Counts the touch areas the view holds at this moment. Zero means that a finger cannot
        // reach that function at all.
        return static_cast<int>(std::ranges::count(View().GetComponents(), id, &library::TouchComponent::id));
    }
};

// --- Buttons ------------------------------------------------------------------------------------------------

TEST_F(Widgets, AButtonThatIsDrawnByNameTellsEachPressOnce) {
    bool enable = true;
    int left = 0, right = 0;
    // The name ties the drawing of every frame to one lasting component, which GetComponent finds
    // again under the same name.
    form->draw = [&](Graphics& g) {
        ButtonComponent::Draw(g, "left", {10, 10}, Keys(), {0, 1}, "左",
                              {.shortcutKey = Canvas::KEY_UP, .enable = enable});
        ButtonComponent::Draw(g, "right", {200, 10}, Keys(), {0, 1}, {}, {.anchor = Graphics::ANCHOR_RIGHT});
    };
    form->update = [&] {
        // Asking twice in a frame must still count one press: the tap and the key below make 2,
        // and would make 4 if both questions were answered with yes.
        left += ButtonComponent::CheckPressed("left") + ButtonComponent::CheckPressed("left");
        right += ButtonComponent::CheckPressed("right");
    };
    Frames();
    Hold({30, 30});
    EXPECT_TRUE(form->GetComponent<ButtonComponent>("left")->IsPushing);
    EXPECT_FALSE(form->GetComponent<ButtonComponent>("right")->IsPushing);
    Lift({30, 30});
    ASSERT_TRUE(form->GetComponent<EffectComponent>());
    // The flash has a place of its own, (35, 35), and does not follow the finger at (30, 30).
    EXPECT_EQ(form->GetComponent<EffectComponent>()->Position(), library::PointF(35, 35));
    Frames(10);
    EXPECT_EQ(form->Components().size(), 2u) << "the flash is over";
    Tap({160, 30});
    Press(Canvas::KEY_UP);
    EXPECT_EQ(left, 2);
    EXPECT_EQ(right, 1);

    enable = false;
    // The button learns of the new value when it is drawn again, so a frame has to pass before the
    // tap.
    Frames();
    Tap({30, 30});
    Press(Canvas::KEY_UP);
    EXPECT_EQ(left, 2);
}

TEST_F(Widgets, AButtonsCallbackMayTakeThePressOrEndTheButton) {
    const auto button = Add<ButtonComponent>("b", library::RenderContents(Keys()));
    button->Key = Canvas::KEY_DOWN;
    // Returning true takes the press: IsPressed stays false, although the tap still sends the
    // button's Key as one pulse.
    button->OnPressed = [](library::UIComponent&) { return true; };
    int keys = 0;
    form->update = [&] { keys += Canvas::GetInstance().CheckKeyPulse(Canvas::KEY_DOWN); };
    Frames();
    Tap({20, 20});
    EXPECT_FALSE(button->IsPressed);
    EXPECT_EQ(keys, 1);

    // Returning false from OnTouch stops the tap earlier, so that not even the key pulse follows
    // and the count stays at 1.
    button->OnTouch = [](const library::TouchEvent&) { return false; };
    Tap({20, 20});
    EXPECT_EQ(keys, 1);

    // OnTouch has to go first, or the tap would not get as far as OnPressed.
    button->OnTouch = nullptr;
    // The button is disposed of inside its own callback. The test's shared pointer keeps the
    // object alive for the check that follows.
    button->OnPressed = [](library::UIComponent& own) { return own.Dispose(), false; };
    Tap({20, 20});
    EXPECT_TRUE(button->IsDispose());
}

TEST_F(Widgets, ABackButtonIsPressedThroughTheDecideKey) {
    int presses = 0;
    form->draw = [](Graphics& g) { BackButtonComponent::Draw(g, "back", {100, 100}, Keys(), {0}); };
    form->update = [&] { presses += BackButtonComponent::CheckPressed("back"); };
    Frames();
    Tap({120, 120});
    // This tap misses the button. The count of 2 comes from the tap before it and from the key
    // after it.
    Tap({20, 20});
    Press(Canvas::KEY_SELECT);
    EXPECT_EQ(presses, 2);
}

TEST_F(Widgets, ALabelLiesAroundItsPlaceOrShrinksIntoItsWidth) {
    const auto label = Add<LabelComponent>("label", "都の大路");
    label->SetPosition(Point(100, 50));
    label->Anchor = Graphics::ANCHOR_RIGHT;
    Frames();
    ASSERT_TRUE(FindText("都の大路"));
    // Four characters of 12 units are 48 wide. Anchored at its right end, the text starts at 100 -
    // 48 = 52, which is pixel 104.
    EXPECT_EQ(FindText("都の大路")->x, 2 * (100 - 48));
    label->SetSize({32, 12});
    Frames();
    ASSERT_TRUE(FindText("都の大路"));
    // A width of 32 leaves 8 units for each of the four characters, so the text shrinks from 12 to
    // 8.
    EXPECT_EQ(FindText("都の大路")->size, 2 * 8);
}

class Shelf : public PopupButtonComponent {
public:
    Shelf() : PopupButtonComponent("shelf") {}
    // The value is recorded first and closes is returned after it. It is false here, so the shelf
    // still shows after a button was decided.
    bool OnDecided(Button& button) override { return decided.push_back(button.Value), closes; }
    std::vector<int32_t> decided;
    bool closes = false;
};

TEST_F(Widgets, PopupButtonsRiseAreTappedAndSink) {
    const auto shelf = Add<Shelf>();
    for (int32_t i = 0; i < 3; ++i) shelf->Add(0).Value = i;
    shelf->Open();
    Frames(15);
    EXPECT_EQ(shelf->State(), Shelf::States::Open);
    // The state is still Open after 15 frames and is Show after 17, so the rise ends in one of
    // these two frames. A change to its duration moves both checks.
    Frames(2);
    EXPECT_EQ(shelf->State(), Shelf::States::Show);

    const int32_t y = View().GetGameHeight() - 20;
    // Of the three taps only two leave a value, because the disabled button takes none. It does
    // not become the DecidedButton either.
    shelf->Buttons()[2].SetEnable(false);
    for (const int32_t x : {70, 170, 120}) Tap({x, y});
    EXPECT_THAT(shelf->decided, ElementsAre(0, 1));
    EXPECT_EQ(shelf->DecidedButton(), &shelf->Buttons()[1]);
    Tap({120, 50});
    EXPECT_EQ(shelf->State(), Shelf::States::Show);

    shelf->AutoClose = true;
    // The same tap beside the buttons did nothing a moment ago. With AutoClose it makes the shelf
    // sink, and its child components are gone once it is hidden.
    Tap({120, 50});
    EXPECT_EQ(shelf->State(), Shelf::States::Close);
    Frames(10);
    EXPECT_EQ(shelf->State(), Shelf::States::Hide);
    EXPECT_TRUE(shelf->Components().empty());
}

// --- Lists --------------------------------------------------------------------------------------------------

// Rows of 20 in a place of 200, from y = 50.
class Swipe : public Widgets {
protected:
    explicit Swipe(int32_t rows = 30) {
        list->AddItems(rows);
        list->SetPosition(0, 50, 240, 200);
        // The row under a finger is (y - 50 + scroll value) / 20, rounded down: y = 100 on an
        // unscrolled list is row 2. The tests choose their places by this.
        list->OnDecided = [this](SwipeComponent&, SwipeComponent::Item& item) {
            return decided.push_back(item.Index), false;
        };
        Frames();
    }
    std::vector<int32_t> Watch(int frames) {
        std::vector<int32_t> values;
        // The value is taken before the frame runs, so the first entry is the one that the
        // preceding touch left behind.
        for (int i = 0; i < frames; ++i, Frames()) values.push_back(list->ScrollValue());
        return values;
    }
    // The finger moves by step in two successive frames and lifts where it stopped, so it drags
    // the list by twice the step and leaves it with speed.
    void Flick(int32_t from, int32_t step) {
        Hold({120, from});
        MoveTo({120, from + step});
        MoveTo({120, from + 2 * step});
        Lift({120, from + 2 * step});
    }

    // Every drawn row is appended, frame after frame. A test that wants the rows of one frame must
    // clear the list first.
    std::vector<int32_t> drawn, decided;
    std::shared_ptr<SwipeComponent> list = Add<SwipeComponent>(
        "list", SwipeComponent::Layout{.item = {200, 20}, .direction = SwipeComponent::Directions::Vertical},
        [this](Graphics&, int32_t, int32_t, int32_t, int32_t, SwipeComponent::Item& item) {
            drawn.push_back(item.Index);
        });
};

TEST_F(Swipe, ATapMayTrembleButADragDecidesNothing) {
    Hold({120, 100});
    // Four units are still a tap, and row 2 is decided. The five units further down are a drag,
    // which scrolls by 5 and decides nothing.
    MoveTo({120, 96});
    Lift({120, 96});
    Frames(2);
    EXPECT_THAT(decided, ElementsAre(2));
    Hold({120, 100});
    MoveTo({120, 95});
    // The finger rests for some frames, so that the list has no speed left and stays at 5 when it
    // is released.
    Frames(5);
    Lift({120, 95});
    Frames(2);
    EXPECT_THAT(decided, ElementsAre(2));
    EXPECT_EQ(list->ScrollValue(), 5);
}

TEST_F(Swipe, AFlickCoastsAndBouncesAtTheEnd) {
    Flick(200, -35);
    // The finger itself moved the list by 70. What goes beyond that is coasting, with steps that
    // shrink from 20 to 11, 6 and 3 until it stands at 148.
    EXPECT_THAT(Watch(8), ElementsAre(105, 125, 136, 142, 145, 147, 148, 148));
    // The drag of 140 takes the list from 148 back to 8, and the remaining speed carries it past
    // the start. It turns at -18 and comes to rest at 0.
    Flick(60, 70);
    EXPECT_THAT(Watch(10), ElementsAre(-12, -18, -18, -15, -12, -9, -6, -4, -3, -2));
    Frames(2);
    EXPECT_EQ(list->ScrollValue(), 0);
}

TEST_F(Swipe, BeyondAnEndItFollowsHalfAsFastAndSpringsBack) {
    Hold({120, 60});
    MoveTo({120, 140});
    Frames(5);
    // The finger went 80 down from the very start of the list, and half of that is 40. After the
    // release each frame takes away about half of what is left.
    EXPECT_EQ(list->ScrollValue(), -40);
    Lift({120, 140});
    EXPECT_THAT(Watch(7), ElementsAre(-20, -10, -5, -3, -2, -1, 0));
}

TEST_F(Swipe, ItSpringsBackWhenAnotherFormTakesTheFingerAway) {
    Hold({120, 60});
    MoveTo({120, 140});
    const auto popup = std::make_shared<WidgetForm>(FormStyles::Popup);
    form->Push(popup);
    Frames(3);
    // The finger lifts while the popup is on top. The list has to get back to 0 without having
    // seen the end of its touch.
    Lift({120, 140});
    popup->Pop();
    Frames(10);
    EXPECT_EQ(list->ScrollValue(), 0);
}

TEST_F(Swipe, RowsThatHaveLeftAreNeitherDrawnNorHit) {
    Hold({120, 245});
    MoveTo({120, 55});  // in one frame
    Frames(5);
    Lift({120, 55});
    drawn.clear();
    Frames();
    // The drag of 190 puts rows 9 to 19 in view, since 190 / 20 = 9.5 and 390 / 20 = 19.5. Three
    // more rows are drawn on either side, which gives 6 and 22.
    EXPECT_EQ(drawn.front(), 6);
    EXPECT_EQ(drawn.back(), 22);
    Tap({120, 55});
    // The touch goes by the scrolled place: (55 - 50 + 190) / 20 is row 9.
    EXPECT_THAT(decided, ElementsAre(9));
}

TEST_F(Swipe, MarkersSingleTouchesAndOwnersThatAsk) {
    list->UserMarker = true;
    // These taps hit rows 0, 1 and 1. With a marker the first tap on a row marks it, and a tap on
    // the marked row decides it.
    for (const int32_t y : {60, 80, 80}) Tap({120, y});
    EXPECT_THAT(decided, ElementsAre(1));

    list->UserMarker = false;
    list->SingleTouch = true;
    Hold({120, 100});
    // The finger is still down: with SingleTouch the row is decided without waiting for the lift.
    Frames(2);
    EXPECT_THAT(decided, ElementsAre(1, 2));
    Lift({120, 100});

    list->SingleTouch = false;
    list->OnDecided = nullptr;
    for (const int32_t y : {120, 140}) Tap({120, y});
    // With no callback the decision waits for its owner to ask. Row 3 came first, and the later
    // tap on row 4 does not replace it.
    EXPECT_EQ(list->DecidedIndex(), 3);
    EXPECT_THAT(decided, ElementsAre(1, 2));
    list->OnDecided = [](SwipeComponent& own, SwipeComponent::Item&) { return own.Clear(), true; };
    // No new tap is needed, as the waiting decision goes to the new callback. That one clears the
    // items while one of them is still being handed to it.
    Frames();
    EXPECT_TRUE(list->IsDispose());
}

TEST_F(Widgets, ARowShowsItsFirstSelectionInTheMiddleAndSurvivesItsRenderer) {
    std::map<int32_t, int32_t> places;
    const auto render = [&](Graphics&, int32_t x, int32_t, int32_t, int32_t, SwipeComponent::Item& item) {
        EXPECT_EQ(VfGameView::Get(VfGameView::VALUE_SELECT), -1) << "the form's";
        // One item that cannot be drawn must not stop the others. The exception is swallowed,
        // which the last check confirms, and item 10 beside it still appears.
        if (item.Index == 9) throw library::StateError("no picture");
        places[std::any_cast<int32_t>(item.Data)] = x;
    };
    std::vector<int32_t> numbers(20);
    std::iota(numbers.begin(), numbers.end(), 100);
    form->draw = [&](Graphics& g) {
        const SwipeComponent::Layout layout{.item = {40, 40}, .margin = 2};
        SwipeComponent::Draw(g, "row", {0, 0, 240, 50}, layout, numbers, render,
                             [](SwipeComponent& row) { row.SetSelectedIndex(10); });
        SwipeComponent::Draw(g, "short", {0, 60, 240, 50}, layout, std::vector{7}, render);
    };
    Frames(2);
    // An item 40 wide in the middle of 240 starts at (240 - 40) / 2 = 100. Index 10 holds the
    // number 110. A single item is centred in the same way.
    EXPECT_EQ(places[110], 100);
    EXPECT_EQ(places[7], 100);
    EXPECT_SWALLOWED("no picture");
}

TEST_F(Widgets, AScrollFollowsTheFingerAndCoastsToItsEnd) {
    const auto scroll = Add<ScrollComponent>("s", ScrollComponent::Orientations::Vertical,
                                             ScrollComponent::ScrollStyles::Swipe, 10, 210, 100);
    scroll->SetPosition(0, 150, 240, 60);
    Frames();
    Hold({120, 200});
    MoveTo({120, 197});
    Frames();
    // Three units do not start a scroll yet, so the value stays at its minimum of 10.
    EXPECT_EQ(scroll->Value(), 10);
    EXPECT_FALSE(scroll->IsScrolling);
    MoveTo({120, 170});
    MoveTo({120, 140});  // beyond its rectangle
    Frames();
    // Scrolling counts from 197, where the finger had got to before it began: 10 + (197 - 140) =
    // 67. Leaving the rectangle does not end it.
    EXPECT_EQ(scroll->Value(), 67);
    EXPECT_TRUE(scroll->IsScrolling);
    Lift({120, 140});
    Frames(20);
    // The end is the maximum less one page, 210 - 100 = 110.
    EXPECT_EQ(scroll->Value(), 110);
    EXPECT_FALSE(scroll->IsScrolling);

    scroll->SetMaximum(50);
    EXPECT_EQ(scroll->Value(), 10);
    // A maximum of 50 would leave less than a page of 100 above the minimum of 10. It is raised to
    // 10 + 100, and the value has nowhere to go but 10.
    EXPECT_EQ(scroll->Maximum(), 110);
}

// --- Windows ------------------------------------------------------------------------------------------------

TEST_F(Widgets, AWindowIsLaidOutAroundTheMiddleOfTheView) {
    const int32_t middle = View().GetGameHeight() / 2;
    WindowInfo usual, bare, low;
    form->draw = [&](Graphics& g) {
        usual = Window::Draw2(g, "題", {});
        g.PushOrigin(7, 9);
        bare = Window::Draw2(g, std::nullopt, {.header = WindowShape::NARROW, .footer = WindowShape::NARROW});
        g.PopOrigin();
        low = Window::Draw(g, "題",
                           {.width = 100, .height = 50, .side = 8, .header = 8, .footer = 8, .offset = {0, 500}});
    };
    Frames();
    EXPECT_EQ(Rect(usual.Left, usual.Top, usual.Width(), usual.Height()), Rect(11, middle - 103, 218, 206));
    EXPECT_EQ(Rect(usual.Box), Rect(19, usual.Top + 44, 202, 138));
    EXPECT_EQ(usual.Area, Rect(29, usual.Top + 54, 182, 118));
    EXPECT_EQ(usual.Header, Point(120, usual.Top + 28));
    EXPECT_EQ(usual.Footer, Point(120, usual.Bottom - 20));
    // The result is relative to the pushed origin, so 7 and 9 come off the coordinates while the
    // size is unaffected.
    EXPECT_EQ(Rect(bare.Box), Rect(19 - 7, middle - 93 + 28 - 9, 202, 147));
    EXPECT_TRUE(bare.Title.IsEmpty());
    // An offset of 500 would push the window out of the view. It is held 5 units above the lower
    // edge.
    EXPECT_EQ(low.Bottom, View().GetGameHeight() - 5);
    EXPECT_EQ(Window::Measure("題", {.side = 8, .header = 24, .footer = 21}).Area, usual.Area);
}

TEST_F(Widgets, AWindowTurnsPagesScrollsAndLeadsBack) {
    WindowInfo window;
    int32_t page = 0, first = 0, backs = 0, clicks = 0;
    Window::Flags flag = Window::Default;
    form->draw = [&](Graphics& g) {
        window = Window::Draw2(g, "題", {.wider = -60, .page = page, .pages = 3, .flags = flag});
        // With 5 of 50 rows in sight, the first visible row can be at most 45, which dragging the
        // bar to its lower end must reach.
        first = window.DrawScrollBar(0, 50, 5).Value();
        g.SetColor(Graphics::RED);
        // The touch value joins a type and a number: the form gets VALUE_SELECT as the type and
        // keeps 4 as its selection.
        window.DrawSelectBox("赤", {window.Area.X, window.Area.Y}, 60, {.touch = VfGameView::VALUE_SELECT | 4});
        g.SetColor(Graphics::BLUE);
        window.DrawSelectBox("墨", {window.Area.X, window.Area.Y + 40}, 60, {.active = false});
    };
    form->update = [&] {
        // The page belongs to the caller: PageChange gives the step, and the next drawing is told
        // the new page.
        page += Window::PageChange();
        backs += VfSoftLabel::MODORU.IsPush();
        clicks += Canvas::GetInstance().CheckKeyPulse(Canvas::KEY_SELECT);
    };
    Frames(2);
    EXPECT_EQ(FindText("赤")->argb, Graphics::RED);
    EXPECT_EQ(FindText("墨")->argb, Window::TextColor());
    Tap({window.Right - 18, window.Top + 10});
    EXPECT_TRUE(FindText("題 2/3"));
    Tap({window.Area.X + 5, window.Area.Y + 5});
    Tap({window.Area.X + 5, window.Area.Y + 45});
    // Both boxes were tapped, but the inactive one sends no click. It also ignores the blue and is
    // written in the window's own text colour.
    EXPECT_EQ(clicks, 1);

    Hold({window.Box.Right, window.Box.Top + 5});
    MoveTo({window.Box.Right, window.Box.Bottom + 5});
    Lift({window.Box.Right, window.Box.Bottom + 5});
    EXPECT_EQ(first, 45);
    EXPECT_EQ(form->select, 4);

    EXPECT_EQ(backs, 0);
    Tap({10, window.Bottom - 5});
    Tap({120, window.Bottom + 30});
    Tap({120, window.Top - 30});
    EXPECT_EQ(backs, 2) << "it lies above";
    Tap({10, window.Top - 30});
    EXPECT_TRUE(FindText("題 1/3")) << "an arrow takes a quarter of the view";
    flag = Window::InvalidTouchClose | Window::HidePage;
    // The flags reach the window with the next drawing, after which neither the back area nor the
    // right page arrow is left to touch.
    Frames();
    EXPECT_EQ(CountAreas(VfGameView::ID_BACK) + CountAreas(VfGameView::ID_PAGE_R), 0);
}

TEST_F(Widgets, TheTailOfATalkPointsAtTheSpeaker) {
    // The box covers x from 50 to 150 and y from 100 to 140. The greater distance picks the side,
    // and a tie goes to left or right: (40, 90) is 10 away both ways and gives left, (41, 90) is 9
    // and 10 away and gives up. A speaker inside gets no tail.
    const struct {
        Point speaker;
        std::string_view side;
    } cases[] = {{{100, 110}, ""},    {{100, 90}, "up"},     {{100, 140}, "down"},
                 {{40, 100}, "left"}, {{150, 139}, "right"}, {{40, 90}, "left"},
                 {{41, 90}, "up"},    {{160, 150}, "right"}, {{159, 150}, "down"}};
    for (const auto& [speaker, side] : cases) {
        std::string found;
        form->draw = [&, at = speaker](Graphics& g) {
            host.gpu.calls.clear();
            Window::DrawTalk(g, 50, 100, 100, 40, at);
            const engine::RecordingGpu::Call& last = host.gpu.calls.back();
            for (std::size_t i = 0; i < last.vertices.size(); ++i) {
                // The target counts pixels from the bottom, so y is turned over and both are
                // halved into units. A vertex more than one unit outside the box belongs to the
                // tail.
                const float x = last.OnTarget(i).x / 2, y = (800 - last.OnTarget(i).y - View().GetY()) / 2;
                if (x < 49 || x > 151) found = x < 49 ? "left" : "right";
                if (y < 99 || y > 141) found = y < 99 ? "up" : "down";
            }
        };
        Frames();
        EXPECT_EQ(found, side) << speaker.X << ", " << speaker.Y;
    }
}

// --- Dialogs ------------------------------------------------------------------------------------------------

TEST_F(Widgets, AQuestionIsAnsweredByKeysOrByItsButtons) {
    const auto dialog = Add<MessageDialogComponent>("dialog");
    Frames();
    Press(Canvas::KEY_LEFT);  // it has no buttons yet
    dialog->SetText("よいか", {{"はい", "いいえ", "しばらく考えさせてください"}}, 2);
    EXPECT_EQ(dialog->Size(), library::SizeF(217, 104));
    Press(Canvas::KEY_LEFT);
    EXPECT_EQ(dialog->SelectionIndex, 2);
    const engine::DrawnText& longest = *FindText("しばらく考えさせてください");
    // The label has 13 characters, so its right end is its start plus 13 times the size. It must
    // stay 8 units inside the window.
    EXPECT_LE(longest.x + 13 * longest.size, 2 * (dialog->WindowInfo.Right - 8)) << "clear of the frame";
    // A question with choices offers no back area, so it cannot be dismissed by a tap beside it.
    EXPECT_EQ(CountAreas(VfGameView::ID_BACK), 0);
    Tap({120, dialog->WindowInfo.Top + 40});
    EXPECT_EQ(dialog->DecidedIndex, -1);
    Tap(dialog->WindowInfo.Footer + Point(0, 8));
    EXPECT_EQ(dialog->DecidedIndex, 1);
    // The answer stays in the dialog and does not touch the form's own selection.
    EXPECT_EQ(form->select, -1);
}

TEST_F(Widgets, AMessageGrowsUntilItCanBeReadAndAnyTapAnswersIt) {
    const auto dialog = Add<MessageDialogComponent>("dialog");
    std::string text;
    for (int i = 0; i < 15; ++i) text += "都大路は人でにぎわった。";
    dialog->SetText(text);
    Frames();
    EXPECT_GT(dialog->Size().Height, 104);
    EXPECT_LT(dialog->Size().Height, View().GetGameHeight() - 30);
    // The message is broken into lines, so the whole text is never drawn as one piece and a line
    // is found by its beginning.
    const auto line =
        std::ranges::find_if(host.fonts.texts, [](const auto& t) { return t.text.starts_with("都大路"); });
    ASSERT_NE(line, host.fonts.texts.end());
    EXPECT_GE(line->size, 2 * 8);
    EXPECT_TRUE(FindText("了解"));

    dialog->ShowButtons = false;
    // While the buttons are hidden the message cannot be answered. Once they show, a tap far from
    // them counts as answer 0.
    Press(Canvas::KEY_SELECT);
    EXPECT_EQ(dialog->DecidedIndex, -1);
    dialog->ShowButtons = true;
    Frames();
    Tap({120, 20});
    EXPECT_EQ(dialog->DecidedIndex, 0);
}

TEST_F(Widgets, TheBackKeyClosesTheFormOfAMessage) {
    const auto asking = std::make_shared<WidgetForm>(FormStyles::Dialog);
    asking->AddComponent(std::make_shared<MessageDialogComponent>("dialog"))->SetText("よいか");
    form->Push(asking);
    Frames(2);
    Press(Canvas::KEY_SOFT2);
    EXPECT_TRUE(form->IsTop());
}

TEST_F(Widgets, NewsAreReadInPagesOfSixLines) {
    const auto news = Add<NewsDialogComponent>("news");
    news->SetText("一\n二\n三\n四\n五\n六\n七");
    Frames();
    // Seven lines at six to a page make two pages, and the seventh line stands alone on the
    // second.
    EXPECT_TRUE(FindText("メッセージ 1/2") && FindText("六") && !FindText("七"));
    // The left key turns forward and the right key back.
    Press(Canvas::KEY_LEFT);
    EXPECT_TRUE(FindText("七") && !FindText("六"));
    Press(Canvas::KEY_RIGHT);
    // A tap on the first page just turns to the second. Confirming there finishes the news, and
    // the last page remains drawn.
    Tap(news->WindowInfo.Area.Center());
    EXPECT_FALSE(news->IsFinished());
    Press(Canvas::KEY_SELECT);
    EXPECT_TRUE(news->IsFinished());
    EXPECT_TRUE(FindText("メッセージ 2/2"));

    news->Dispose();
    const auto empty = Add<NewsDialogComponent>("empty");
    Frames();
    Press(Canvas::KEY_RIGHT);
    // Without any text there is nothing to turn, and the first confirmation finishes.
    Press(Canvas::KEY_SELECT);
    EXPECT_TRUE(empty->IsFinished());
}

TEST_F(Widgets, AnEventUncoversItsPageBeforeItGoesOn) {
    const auto picture = R::Component::resource->GetSeb(R::Component::NOTICE_BG);
    const auto event = Add<EventDialogComponent>("event", picture, 0, nullptr);
    EXPECT_FALSE(event->IsFinished());
    event->SetText(std::vector<std::string>{"一", "二"});
    Frames();
    EXPECT_EQ(event->BackGroundArea.Width, picture->GetBRect(0).Width - 2) << "within its border";
    EXPECT_EQ(CountAreas(VfGameView::ID_DLGCMD), 0);
    Press(Canvas::KEY_SELECT);
    // The first press uncovers the rest of the page, so the text is still the first one. It takes
    // another press to go on.
    EXPECT_EQ(event->Text, "一");
    // Repeating Init with the same arguments must not start the event over, or the tap below would
    // merely uncover the first page again.
    event->Init(picture, 0, nullptr);  // the same again
    Tap({120, 20});
    EXPECT_EQ(event->Text, "二");

    event->PushOffset = Point::Null;
    Press(Canvas::KEY_SELECT);
    // The last page takes two presses as well: this one leaves the event unfinished and the next
    // one ends it, with the text left in place.
    EXPECT_FALSE(event->IsFinished());
    event->PushOffset = {0, 0};
    Press(Canvas::KEY_SELECT);
    EXPECT_TRUE(event->IsFinished());
    EXPECT_EQ(event->Text, "二");
}

class CountedSound : public library::SoundBase {
public:
    CountedSound() : SoundBase(nullptr, TYPE_SE, LOOP_NONE) {}
    void Play(int32_t /*volume*/, bool /*mute*/) override { ++plays; }
    void SetVolume(int32_t /*volume*/, bool /*mute*/) override {}
    void Stop() override {}
    // It reports READY even after Play, so nothing but the widget's own bookkeeping can prevent a
    // second start.
    int32_t GetState() override { return READY; }

    int plays = 0;
};

TEST_F(Widgets, AnEventPlaysItsJingleOnceWhenItBegins) {
    const auto jingle = std::make_shared<CountedSound>();
    const auto event = Add<EventDialogComponent>("event", nullptr, 0, jingle);
    event->IsPlaying = false;
    Frames(3);
    EXPECT_EQ(jingle->plays, 0);
    event->IsPlaying = true;
    Frames(3);
    // The same picture, index and sound are the same event and stay silent. The changed index
    // below makes it a new one, which plays again.
    event->Init(nullptr, 0, jingle);
    Frames(3);
    EXPECT_EQ(jingle->plays, 1);
    event->Init(nullptr, 1, jingle);
    Frames(3);
    EXPECT_EQ(jingle->plays, 2);
}

TEST_F(Widgets, ConfettiFallsInFromAboveAndOutAtTheBottom) {
    const auto confetti = Add<ConfettiComponent>("confetti");
    confetti->SetSize({10, 60});
    confetti->MakeConfettis();
    EXPECT_TRUE(confetti->Confettis().empty());
    confetti->SetSize({15, 60});
    confetti->MakeConfettis();
    // Two pieces in the lowest row and one in each of 22 others make 24. A width of 10 holds none
    // at all.
    EXPECT_EQ(confetti->Confettis().size(), 24u) << "two in the lowest row, one in each other";
    for (const auto& piece : confetti->Confettis()) EXPECT_LE(piece.Y, -12);
    Frames(30);
    // After 30 frames no piece has fallen out yet, and 200 frames later all have left.
    EXPECT_EQ(confetti->Confettis().size(), 24u);
    Frames(200);
    EXPECT_TRUE(confetti->Confettis().empty());
}

// --- Web pages ----------------------------------------------------------------------------------------------

struct SilentWebView : library::IWebView {
    // Loading does nothing by itself, so a page counts as loaded when the test calls OnLoaded.
    void LoadUrl(const std::string&) override {}
};

TEST_F(Widgets, AWebViewEndsAtOnceWhereThereIsNone) {
    const auto web = Add<WebViewComponent>("web", false);
    Frames();
    EXPECT_TRUE(web->IsDispose());
    web->LoadUrl("https://miyako.invalid/help");
    // With no web view to show it, the address is handed to the host to open, even though the
    // component has already ended.
    EXPECT_THAT(host.network.opened, ElementsAre(testing::StartsWith("https://miyako.invalid/help")));
}

TEST_F(Widgets, AWebViewShowsWhatIsLoadedUntilItIsCoveredOrClosed) {
    library::WebBox::PackageFactory = [](library::WebBox&) -> std::unique_ptr<library::IWebView> {
        return std::make_unique<SilentWebView>();
    };
    // The factory is static and would otherwise remain for the tests that follow. The guard resets
    // it however this test is left.
    const library::ScopeExit forget([] { library::WebBox::PackageFactory = nullptr; });
    const auto web = Add<WebViewComponent>("web", false);
    library::WebBox& box = *web->Box();
    box.InvisibleLoading = true;
    web->SetPosition(5, 6, 70, 80);
    web->LoadUrl("https://miyako.invalid");
    Frames();
    EXPECT_FALSE(box.Visible());
    box.OnLoaded(box.Url);
    Frames();
    EXPECT_TRUE(box.Visible());
    // The scale ratio is a percentage: at 200 a width of 70 would become 140 pixels.
    EXPECT_EQ(box.DisplayRect.Width, library::ToInt(VfGameView::GetInstance().GetScaleRatio() * 70 / 100 + 0.01f));
    for (const FormStyles style : {FormStyles::Popup, FormStyles::FullDialog}) {
        const auto above = std::make_shared<WidgetForm>(style);
        form->Push(above);
        Frames();
        EXPECT_FALSE(box.Visible());
        web->LoadUrl("https://miyako.invalid/news");
        // A page that finishes loading under another form must not appear over it. It shows when
        // that form is popped.
        box.OnLoaded(box.Url);
        Frames();
        EXPECT_FALSE(box.Visible());
        above->Pop();
        Frames();
        EXPECT_TRUE(box.Visible());
    }
    form->Push(std::make_shared<WidgetForm>(FormStyles::FullDialog));
    // Going back ends the component even while another form covers it.
    box.Back();
    Frames();
    EXPECT_TRUE(web->IsDispose());
}

}  // namespace
}  // namespace framework
