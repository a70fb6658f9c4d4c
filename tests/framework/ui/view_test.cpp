// The game view: where its areas come to lie, and what fingers do on them.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <map>

#include "framework/ui/graphics_util.h"
#include "framework/ui/r.h"
#include "framework/ui/view/touch_effect_manager.h"
#include "framework/core/vf_util.h"
#include "library/app/forms/ui_component.h"
#include "library/types/geometry/dir.h"
#include "tests/framework/ui/widget_screen.h"
#include "tests/library/graphics/drawn.h"
#include "tests/library/io/kept_config.h"
#include "tests/swallowed.h"

namespace framework {
namespace {

using library::Canvas;
using library::Dir;
using library::Graphics;
using library::Point;
using library::Rect;
using library::TouchEvent;
using library::TouchOption;
using testing::ElementsAre;
using V = VfGameView;

// Keeps every touch value, and counts the keys that were new.
class ValueForm : public VfFormBase {
public:
    explicit ValueForm(FormStyles style = FormStyles::Action) : VfFormBase(style) {}
    // The update function runs inside the form's own Update, so that code under test, such as
    // ControlTable, meets the key in the frame in which it is pressed.
    bool Update() override {
        for (int32_t bit = 0; bit < 25; ++bit) {
            if (GetCanvas().GetKeyPulse(1 << bit)) keys.push_back(1 << bit);
        }
        if (update) update();
        return true;
    }
    void Draw(Graphics& g) override {
        if (draw) draw(g);
        DrawComponents(g);
    }
    // False ends the handling of the touch here; with takes_all set, a handler registered for the
    // area hears nothing.
    bool OnTouchEvent(const TouchEvent&) override { return !takes_all; }
    int32_t GetTouchValue(int32_t type, int32_t) override { return values[type]; }
    void SetTouchValue(int32_t type, int32_t value) override { values[type] = value, ++sets; }

    std::function<void()> update;
    std::function<void(Graphics&)> draw;
    std::map<int32_t, int32_t> values;
    std::vector<int32_t> keys;
    int32_t sets = 0;
    bool takes_all = false;
};

// The view is 240 by 342, at 200 %.
class GameView : public testing::Test, library::KeptConfig, public WidgetScreen {
protected:
    GameView() {
        library::Config::DEBUG = library::Config::SHOW_FPS = false;
        FormManager::GetInstance().ChangeCurrentForm(sheet);
        Frames(12);
    }
    ~GameView() override { sheet.reset(); }

    // The function stays and runs again in later frames until the next Show replaces it, so what
    // it captures by reference must live that long. Two frames are run so that the areas can be
    // looked up and touched on return.
    void Show(std::function<void(Graphics&)> draw) {
        sheet->draw = std::move(draw);
        Frames(2);
    }
    static Rect Box(int32_t id, int32_t value) {
        const library::TouchComponent* const area = View().GetComponent(id, value);
        return area ? Rect(area->x, area->y, area->width, area->height) : Rect::Null;
    }
    int32_t& Value(int32_t kind) { return sheet->values[kind]; }
    static bool IsHeld(int32_t key) { return Canvas::GetInstance().CheckKeyState(key); }

    // Five rows of 20 from y = 100, and a bar beside them.
    void ShowList(int32_t rows, int32_t flag = 0, int32_t bar = V::ID_VSCROLLBAR, int32_t step = 1) {
        // The arguments are copied because the function outlives this call, while the scroll value
        // is read anew in each frame: scrolled by 6, the top row stands for entry 6.
        Show([=, this](Graphics& g) {
            for (int32_t i = 0; i < std::min(rows, 5); ++i) {
                V::AddTouch(g, V::ID_SLIST, 100, 100 + 20 * i, 100, 20, V::VALUE_SELECT | (Value(V::VALUE_SCROLL) + i),
                            TouchOption::Create(flag));
            }
            V::AddTouch(g, bar, 210, 100, 5, 100, V::VALUE_SCROLL,
                        TouchOption::Create({rows, 5, V::VALUE_SELECT, step}));
        });
    }

    std::shared_ptr<ValueForm> sheet = std::make_shared<ValueForm>();
};

// --- Where areas lie ----------------------------------------------------------------------------------------

TEST_F(GameView, AreasHaveMarginsAndEndAtTheEdge) {
    Show([](Graphics& g) {
        V::AddTouch(V::ID_CAMERA);
        g.PushOrigin(10, 20);
        V::AddTouch(g, V::ID_DLGSEL, 0, 30, 50, 10, 1);
        V::AddTouch(g, V::ID_KEYCLICK, 220, 0, 50, 10, 1, TouchOption::Create()->Margin(1, 2, 3, 4));
        V::AddTouch(g, V::ID_KEYCLICK, 220, 0, 50, 10, 2, TouchOption::Create(TouchOption::FLAG_CANCEL_SCREEN_LIMIT));
        EXPECT_FALSE(
            V::AddTouch(g, V::ID_KEYCLICK, 0, 0, 5, 5, 3, TouchOption::Create(TouchOption::FLAG_CANCEL_COMPONENT)));
        g.Scale(100);
        V::AddTouch(g, V::ID_KEYCLICK, 30, 40, 50, 10, 4);
        g.Scale(200);
        g.PopOrigin();
    });
    EXPECT_EQ(Box(V::ID_CAMERA, 0), Rect(5, 5, 230, 333));
    // The origin puts it at (10, 50). Margins of 16 to the sides and 8 above and below are added,
    // and the left side is cut from -6 to 0.
    EXPECT_EQ(Box(V::ID_DLGSEL, 1), Rect(0, 42, 76, 26));
    // The margins are left, right, top and bottom: 1, 2, 3 and 4 around (230, 20, 50, 10). The
    // right side ends at the screen's 240.
    EXPECT_EQ(Box(V::ID_KEYCLICK, 1), Rect(229, 17, 11, 17));
    EXPECT_EQ(Box(V::ID_KEYCLICK, 2), Rect(230, 20, 50, 10));
    EXPECT_EQ(Box(V::ID_KEYCLICK, 4), Rect(20, 30, 25, 5));  // where it is seen
    EXPECT_FALSE(V::AddTouch(V::ID_CAMERA));
    EXPECT_THROW(V::AddTouch(9999), library::ArgumentError);
}

TEST_F(GameView, AreasShareWhatTheyOverlap) {
    struct Case {
        Rect first, second, first_then, second_then;
        int32_t id = V::ID_TAB, flag = 0;
    };
    // In the first five cases the overlap is halved along the axis on which the two areas lie
    // further apart: 45 to 50 is cut at 48, 24 to 30 at 27. Areas in the same place are cut
    // sideways, the odd unit going to the first. In the last two cases nothing is shared.
    const Case cases[] = {
        {{10, 10, 40, 20}, {45, 12, 40, 20}, {10, 10, 38, 20}, {48, 12, 37, 20}},
        {{45, 12, 40, 20}, {10, 10, 40, 20}, {48, 12, 37, 20}, {10, 10, 38, 20}},
        {{10, 10, 40, 20}, {12, 24, 40, 20}, {10, 10, 40, 17}, {12, 27, 40, 17}},
        {{10, 10, 41, 20}, {10, 10, 41, 20}, {10, 10, 21, 20}, {31, 10, 20, 20}},
        {{10, 10, 4, 40}, {10, 20, 4, 40}, {10, 10, 4, 25}, {10, 35, 4, 25}},  // of one column
        {{10, 10, 40, 20}, {20, 10, 40, 20}, {10, 10, 40, 20}, {20, 10, 40, 20}, V::ID_OVER},
        {{10, 10, 40, 20},
         {20, 10, 40, 20},
         {10, 10, 40, 20},
         {20, 10, 40, 20},
         V::ID_TAB,
         TouchOption::FLAG_MAX_PRIORITY},
    };
    for (const Case& c : cases) {
        Show([c](Graphics& g) {
            V::AddTouch(g, V::ID_TAB, c.first.X, c.first.Y, c.first.Width, c.first.Height, 1);
            V::AddTouch(g, c.id, c.second.X, c.second.Y, c.second.Width, c.second.Height, 2,
                        TouchOption::Create(c.flag));
        });
        EXPECT_EQ(Box(V::ID_TAB, 1), c.first_then) << &c - cases;
        EXPECT_EQ(Box(c.id, 2), c.second_then) << &c - cases;
    }
}

TEST_F(GameView, ButtonsThatStandCloserThanTheirMarginsKeepTheirOrder) {
    // At a step of 20 just 2 units part the buttons, which are 18 wide. With -24 the later ones
    // lie further left, so the order of adding must not decide who gets the overlap.
    for (const Point& step : {Point(29, 0), Point(20, 0), Point(-24, 0), Point(0, 15), Point(0, 13)}) {
        const auto middle = [step](int32_t button) { return Point(120, 150) + step * (button - 3); };
        Show([&](Graphics& g) {
            for (int32_t i = 0; i < 7; ++i) {
                V::AddTouch(g, V::ID_DLGCMD, middle(i).X - 9, middle(i).Y - 6, 18, 12, V::VALUE_SELECT | i);
            }
        });
        for (int32_t i = 0; i < 7; ++i) {
            Tap(middle(i));
            EXPECT_EQ(Value(V::VALUE_SELECT), i) << step.X << ", " << step.Y;
        }
    }
}

TEST_F(GameView, NewKindsFillTheGapsAndHaveTheirOwnHandlers) {
    // Static, so that the handler can reach it without a capture and it outlives the test.
    static std::vector<int32_t> heard;
    const int32_t first = V::CreateTouchComponent(0, 0, 0, 0, false, true);
    V::RegistTouchComponent(first + 2, 0, 0, 0, 0, false, true);
    EXPECT_EQ(V::CreateTouchComponent(0, 0, 0, 0, false, true), first + 1);
    EXPECT_THROW(V::RegistTouchComponent(first, 0, 0, 0, 0, false, true), library::ArgumentError);
    EXPECT_EQ(V::GetTouchValueName(V::VALUE_DUMMY), "VALUE_DUMMY");
    EXPECT_GT(V::CreateTouchValue(), V::VALUE_DUMMY);
    // The kind goes into the upper 16 bits and the value into the lower. A kind that is already
    // shifted is taken as it is, and -1 is cut to 16 bits so that it does not spill into the kind.
    EXPECT_EQ(V::Join(3, 7), 0x30007);
    EXPECT_EQ(V::Join(0x30000, -1), 0x3FFFF);

    V::RegistTouchMethod(first,
                         [](library::IComponentContainer* sender, auto&, int32_t, int32_t type, int32_t v, auto&) {
                             if (type == TouchEvent::TYPE_CLICK && dynamic_cast<ValueForm*>(sender)) heard.push_back(v);
                         });
    Show([=](Graphics&) { V::AddTouch(first, 42); });
    Tap({50, 50});
    sheet->takes_all = true;
    Tap({50, 50});
    EXPECT_THAT(heard, ElementsAre(42));
}

// --- Values and keys ----------------------------------------------------------------------------------------

TEST_F(GameView, ARowIsChosenUnderTheFingerAndActsWhenItIsLifted) {
    Show([](Graphics& g) {
        V::AddTouch(g, V::ID_DLGSEL, 50, 50, 100, 20, V::VALUE_SELECT | 1);
        // Join is used instead of | because the upper bits of -2 would overwrite the kind.
        // ExtendValues sets a second value along with the first, and Keys takes the place of the
        // usual KEY_SELECT.
        V::AddTouch(g, V::ID_DLGSEL, 50, 70, 100, 20, V::Join(V::VALUE_SELECT, -2),
                    TouchOption::Create()->ExtendValues(V::VALUE_PAGE | 4)->Keys(Canvas::KEY_UP));
    });
    Hold({60, 60});
    EXPECT_EQ(Value(V::VALUE_SELECT), 1);
    MoveTo({60, 80});
    Frames(2);
    EXPECT_EQ(Value(V::VALUE_SELECT), -2);
    EXPECT_EQ(Value(V::VALUE_PAGE), 4);
    EXPECT_THAT(sheet->keys, ElementsAre());
    Lift({60, 80});
    Tap({60, 60});
    EXPECT_THAT(sheet->keys, ElementsAre(Canvas::KEY_UP, Canvas::KEY_SELECT));
}

TEST_F(GameView, NoAreaLeavesItsKeyHeld) {
    struct Case {
        int32_t id, value, key;
        // The first tells whether the key is down while the finger rests, the second whether the
        // form gets a pulse of it, be it at the touch or at the lift.
        bool is_held, is_new;
    };
    const Case cases[] = {
        {V::ID_KEYCLICK, 0, Canvas::KEY_SELECT, false, true},
        {V::ID_KEYPRESS, 5, Canvas::KEY_5, true, false},
        {V::ID_KEYDOWN, 5, Canvas::KEY_5, true, true},
        {V::ID_KEYUP, 5, Canvas::KEY_5, false, true},
        {V::ID_ARROW, V::KEYID_LEFT, Canvas::KEY_LEFT, true, true},
        {V::ID_ARROWPRESS, V::KEYID_UP, Canvas::KEY_UP, true, true},
        {V::ID_ARROWPRESS_R, V::VALUE_SELECT | 1, Canvas::KEY_RIGHT, true, true},
        {V::ID_PAGE_L, V::VALUE_PAGE, Canvas::KEY_LEFT, true, true},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.id);
        sheet->keys.clear();
        Show([c](Graphics& g) { V::AddTouch(g, c.id, 50, 50, 20, 20, c.value); });
        Hold({60, 60});
        Frames();
        EXPECT_EQ(IsHeld(c.key), c.is_held);
        Lift({60, 60});
        Frames(3);
        EXPECT_FALSE(IsHeld(c.key));
        EXPECT_EQ(sheet->keys, std::vector<int32_t>(c.is_new ? 1 : 0, c.key));

        // The second half takes the area away while the finger is still on it, so the key must be
        // let go without a lift. The lift that follows readies the next case.
        Hold({60, 60});
        Show({});  // it goes from under the finger
        Frames(2);
        EXPECT_FALSE(IsHeld(c.key));
        Lift({60, 60});
    }
}

TEST_F(GameView, AComponentAnswersBeforeItsForm) {
    struct Pager : library::UIComponent {
        Pager() : UIComponent("pager") { SetEnable(true); }
        const char* ClassName() const override { return "Pager"; }
        void OnDraw(Graphics& g, float, float, float, float) override {
            V::AddTouch(g, V::ID_TAB, 0, 0, 50, 50, V::VALUE_PAGE | 3);
            V::AddTouch(g, V::ID_TAB, 100, 0, 50, 50, V::VALUE_TAB | 2);
        }
        // True means that the component has taken the value, as for page 3. VALUE_TAB answers
        // false and goes on to the form.
        bool SetTouchValue(int32_t type, int32_t value) override { return type == V::VALUE_PAGE && (page = value); }
        int32_t page = 0;
    };
    const auto pager = sheet->AddComponent(std::make_shared<Pager>());
    Frames(2);
    Tap({20, 20});
    Tap({120, 20});
    EXPECT_EQ(pager->page, 3);
    EXPECT_EQ(Value(V::VALUE_PAGE), 0);
    EXPECT_EQ(Value(V::VALUE_TAB), 2);
    EXPECT_FALSE(library::UIComponent::Current());
}

TEST_F(GameView, TheFirstTapMarksAndTheSecondActs) {
    // A touch at y 130 lies in row (130 - 100) / 20 = 1, one at 150 in row 2. The mark moves along
    // to another row, and a touch outside or a key removes it; acting takes a tap on the row
    // already marked.
    ShowList(20, TouchOption::FLAG_MARKER);
    const auto is_marked = [](int32_t row) { return V::CheckMarker(V::ID_SLIST, V::VALUE_SELECT | row); };
    Tap({120, 130});
    EXPECT_TRUE(is_marked(1));
    Tap({120, 150});
    EXPECT_TRUE(is_marked(2));
    Tap({120, 20});
    EXPECT_FALSE(is_marked(2));
    Tap({120, 150});
    Press(Canvas::KEY_1);
    EXPECT_FALSE(is_marked(2));
    Tap({120, 150});
    EXPECT_THAT(sheet->keys, ElementsAre(Canvas::KEY_1));
    Tap({120, 150});
    EXPECT_THAT(sheet->keys, ElementsAre(Canvas::KEY_1, Canvas::KEY_SELECT));
}

// --- Controls -----------------------------------------------------------------------------------------------

TEST_F(GameView, TheThumbTakesListAndCursorAlong) {
    struct Case {
        int32_t bar, step, cursor;
    };
    // The cursor starts at 1 and moves with the six rows scrolled: by one for each to 7, by two
    // with the second bar to 13, by three with a step of 3 to 19.
    for (const auto& [bar, step, cursor] :
         {Case{V::ID_VSCROLLBAR, 1, 7}, Case{V::ID_VSCROLLBAR2, 1, 13}, Case{V::ID_VSCROLLBAR, 3, 19}}) {
        Value(V::VALUE_SELECT) = 1;
        ShowList(20, 0, bar, step);
        // Five of 20 rows make a thumb 25 high from y = 100; margins of 20 above and below give 80
        // to 145.
        EXPECT_EQ(Box(bar, V::VALUE_SCROLL), Rect(190, 80, 50, 65));
        Hold({212, 110});
        MoveTo({190, 141});  // a row for every five
        Frames();
        EXPECT_EQ(Value(V::VALUE_SCROLL), 6);
        EXPECT_EQ(Value(V::VALUE_SELECT), cursor);
        // Past the ends the value stops at 20 - 5 = 15 and at 0, where the next case starts.
        MoveTo({212, 320});
        Frames();
        EXPECT_EQ(Value(V::VALUE_SCROLL), 15);
        MoveTo({212, 2});
        Lift({212, 2});
        EXPECT_EQ(Value(V::VALUE_SCROLL), 0);
    }
}

TEST_F(GameView, TheBarOfAListUnderAWindowKeepsItsPlace) {
    ShowList(20);
    FormManager::GetInstance().Push(std::make_shared<ValueForm>(FormStyles::Popup));
    // The sum of the y values tells whether anything moved: scrolling by 6 has to change it, and
    // scrolling back has to give exactly the first sum again.
    const auto measure = [&](int32_t scrolled) {  // where all that is drawn lies
        Value(V::VALUE_SCROLL) = scrolled;
        Frames(2);
        float sum = 0;
        for (const auto& call : host.gpu.calls)
            for (const auto& vertex : call.vertices) sum += vertex.y;
        return sum;
    };
    Frames(12);
    const float top = measure(0);
    EXPECT_NE(measure(6), top);
    EXPECT_EQ(measure(0), top);
}

TEST_F(GameView, AListThatFitsTakesTheRoomOfItsBar) {
    ShowList(3);
    // The rows reach as far as x = 210, where the bar stands. The first and the last also extend
    // by 13 upward and downward, and the middle one keeps its 20.
    EXPECT_EQ(Box(V::ID_SLIST, V::VALUE_SELECT | 0), Rect(20, 87, 190, 33));
    EXPECT_EQ(Box(V::ID_SLIST, V::VALUE_SELECT | 1), Rect(20, 120, 190, 20));
    EXPECT_EQ(Box(V::ID_SLIST, V::VALUE_SELECT | 2), Rect(20, 140, 190, 33));
    Hold({220, 110});
    MoveTo({220, 190});
    Lift({220, 190});
    EXPECT_EQ(Value(V::VALUE_SCROLL), 0);
}

TEST_F(GameView, AFingerThatLeavesAListMovesIt) {
    ShowList(12);
    // The touch starts on the last visible row, 4. Below the list, which ends at 200, the choice
    // moves on with the frames, and the list follows to keep it in the bottom row. It stops at
    // entry 11, with 12 - 5 = 7 scrolled.
    Hold({120, 190});
    MoveTo({120, 230});
    Frames(2);
    EXPECT_GT(Value(V::VALUE_SELECT), 4);
    EXPECT_EQ(Value(V::VALUE_SCROLL), Value(V::VALUE_SELECT) - 4);
    Frames(20);
    EXPECT_EQ(Value(V::VALUE_SELECT), 11);
    EXPECT_EQ(Value(V::VALUE_SCROLL), 7);
    MoveTo({120, 110});
    Frames();
    MoveTo({120, 50});
    Frames(20);
    Lift({120, 50});
    EXPECT_EQ(Value(V::VALUE_SELECT), 0);
    EXPECT_EQ(Value(V::VALUE_SCROLL), 0);
    EXPECT_THAT(sheet->keys, ElementsAre());
}

TEST_F(GameView, AKnobFollowsTheFingerAlsoOnACentredTrack) {
    // Centred on 120, the track runs from 70 to 170, with 25 for each of the four steps: 120 is 2
    // and 95 is 1. Beyond the ends the value stays at 4 or 0, and the finger's height does not
    // matter once it holds the knob.
    Show([](Graphics& g) { V::DrawTrackBar(g, 120, 100, 100, V::VALUE_BGM_VOLUME, 4, Graphics::ANCHOR_CENTER); });
    Hold({74, 104});
    for (const auto& [x, volume] : {std::pair(120, 2), std::pair(235, 4), std::pair(95, 1), std::pair(3, 0)}) {
        MoveTo({x, 200});
        Frames();
        EXPECT_EQ(Value(V::VALUE_BGM_VOLUME), volume) << x;
    }
}

TEST_F(GameView, AHeldArrowRepeatsAndATappedOneFliesOff) {
    Show([](Graphics& g) { V::DrawArrow(g, 100, 100, Dir::LEFT, V::VALUE_PAGE | 1, false, 34); });
    Hold({70, 100});
    // The first step comes at once and repeating waits: there is still one after seven frames, but
    // more than three after six frames more.
    Frames(7);
    EXPECT_EQ(sheet->sets, 1);
    Frames(6);
    EXPECT_GT(sheet->sets, 3);
    Lift({70, 100});
    Frames(10);

    Tap({100, 100});
    const auto& effects = TouchEffectManager::GetInstance().Effects();
    ASSERT_EQ(effects.size(), 1U);
    EXPECT_LT(effects[0]->x_, 100);
    EXPECT_EQ(effects[0]->y_, 100);
    Frames(8);
    EXPECT_TRUE(effects.empty());
}

TEST_F(GameView, EffectsBrakeAndAreUsedAgain) {
    TouchEffectManager& manager = TouchEffectManager::GetInstance();
    VfTouchEffect& effect = View().AddEffect(VfTouchEffect::ID_BUTTON, 0, 0, nullptr, 0, nullptr);  // cannot be drawn
    // The speed falls by 2.5 a step, so 10, 7.5, 5 and 2.5 move it by 0.5 + 0.375 + 0.25 + 0.125 =
    // 1.25. Then it stays at 0 instead of turning negative.
    effect.vx_ = 10, effect.ax_ = -50;
    Frames(6);
    EXPECT_EQ(effect.vx_, 0);
    EXPECT_FLOAT_EQ(effect.x_, 1.25f);
    library::TouchComponent area;
    area.id = 7;
    manager.AddEffect(View(), 1, 0, 0, &area);
    // The first effect has no area and counts as component 0, so it goes, and the one of area 7
    // stays. The next AddEffect hands out the freed object again, so a reference to a removed
    // effect may come to mean another one.
    manager.RemoveComponentId(View(), 0);
    ASSERT_EQ(manager.Effects().size(), 1U);
    EXPECT_EQ(&manager.AddEffect(View(), 2, 0, 0, nullptr), &effect);
    manager.RemoveId(1);
    EXPECT_EQ(manager.Effects().at(0)->id_, 2);
    EXPECT_SWALLOWED("TouchEffect");
}

TEST_F(GameView, TheCursorGoesRoundRowsAndPages) {
    struct Case {
        std::vector<int32_t> table;
        int32_t select, key, page_then, select_then;
    };
    // The table holds the number of entries per page, set three to a row. Seven fill rows 0-2, 3-5
    // and 6, so down from 4 finds no 7 and starts again at 1. With one page, sideways goes round
    // within the row; with two it enters the other page, from the left at 0, from the right at its
    // last entry. A sole empty page changes nothing.
    const Case cases[] = {
        {{7}, 2, Canvas::KEY_RIGHT, 0, 0},   {{7}, 6, Canvas::KEY_RIGHT, 0, 6},    {{8}, 6, Canvas::KEY_LEFT, 0, 7},
        {{7}, 4, Canvas::KEY_DOWN, 0, 1},    {{7}, 3, Canvas::KEY_DOWN, 0, 6},     {{7}, 1, Canvas::KEY_UP, 0, 4},
        {{7}, 0, Canvas::KEY_UP, 0, 6},      {{7, 2}, 5, Canvas::KEY_RIGHT, 1, 0}, {{7, 2}, 3, Canvas::KEY_LEFT, 1, 1},
        {{7, 0}, 3, Canvas::KEY_LEFT, 1, 0}, {{0}, 3, Canvas::KEY_LEFT, 0, 3},
    };
    for (const Case& c : cases) {
        int32_t page = 0, select = c.select;
        sheet->update = [&] { VfUtil::ControlTable(page, select, c.table, 3); };
        Press(c.key);
        // The function refers to the page and choice of this round, so it is taken out before they
        // go.
        sheet->update = {};
        EXPECT_EQ(std::pair(page, select), std::pair(c.page_then, c.select_then)) << &c - cases;
    }
}

// --- Numbers made of pictures -------------------------------------------------------------------------------

TEST_F(GameView, NumbersAreSetFrameByFrame) {
    // Frame n is a box n + 1 high, so that what is drawn tells its frame. The comma is narrow.
    library::SebData::Source source{46, {{}}, {}};
    for (int32_t n = 0; n < 46; ++n) {
        source.layers[0].push_back({.FrameNo = n, .TexId = library::TEXID_FRECT, .W = n == 10 ? 2 : 6, .H = n + 1});
    }
    library::Seb seb(library::SebData::Read(library::SebData::Write(source)));
    Graphics& g = Canvas::GetInstance().BeginPaint();
    using Glyphs = std::vector<std::pair<int, int>>;  // frame, x
    const auto glyphs = [&](const std::function<void()>& draw) {
        Glyphs drawn;
        for (const library::DrawnFigure& figure : library::FiguresOfBatch(host.gpu, g, draw)) {
            drawn.emplace_back(std::lround(figure.area.bottom - figure.area.top) - 1, std::lround(figure.area.left));
        }
        return drawn;
    };
    EXPECT_EQ(glyphs([&] { GraphicsUtil::DrawNumImage(g, seb, 0, 50, 0); }), (Glyphs{{0, 50}}));
    EXPECT_EQ(glyphs([&] {
                  // Letters follow the digits, b at 11 and x at 33; 45 is the minus. A digit
                  // advances by 6 + 1, the comma by 2 + 1, and the last box ends at 94 + 6 = 100
                  // without padding. The space in the header adds just 1.
                  GraphicsUtil::DrawNumImage(
                      g, seb, {.header = "x ", .value = -1234, .footer = "b", .padding = 1, .commaFrame = 10}, 100, 0,
                      Graphics::ANCHOR_RIGHT);
              }),
              (Glyphs{{33, 48}, {45, 56}, {1, 63}, {10, 70}, {2, 73}, {3, 80}, {4, 87}, {11, 94}}));
    EXPECT_EQ(
        glyphs([&] { EXPECT_EQ(GraphicsUtil::DrawNumImage(g, seb, "7 c", 50, 0, 0, Graphics::ANCHOR_CENTER), 18); }),
        (Glyphs{{7, 41}, {12, 53}}));
    // These are a minus and 19 digits at 6 each, six commas at 2, and 0.1 on top.
    EXPECT_FLOAT_EQ(GraphicsUtil::GetNumWidth(g, seb, {.value = INT64_MIN, .commaFrame = 10}), 20 * 6 + 6 * 2 + 0.1f);

    library::Seb& key = R::System::Button();
    const auto count = [&](int32_t interval, int32_t layers) {
        return glyphs([&] {
                   GraphicsUtil::DrawShine(g, 0, 0, key, 1,
                                           {.width = 2, .interval = interval, .step = 5, .layerBits = layers});
               })
            .size();
    };
    // What the button draws by itself is the measure: an interval of 1, or no chosen layer, adds
    // nothing to it, and layer bit 1 adds at least three figures.
    const std::size_t plain = glyphs([&] { key.Draw(g, 0, 0, 1, -1); }).size();
    EXPECT_EQ(count(1, -1), plain);
    EXPECT_EQ(count(40, 0), plain);
    EXPECT_GE(count(40, 1), plain + 3);
    Canvas::GetInstance().EndPaint();
}

}  // namespace
}  // namespace framework
