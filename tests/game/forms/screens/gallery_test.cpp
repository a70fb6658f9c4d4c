// All sub-screens in both languages, wide and upright. To look at them, on contact sheets:
//
//     MIYAKO_SHOTS=/tmp/sheets build/dev/tests/test_game_forms_screens --gtest_filter='*Gallery*'
//
// MIYAKO_SCREEN=TYPE_SHOP beside it shows that screen alone, in a few seconds.
#include <cstdlib>
#include <set>

#include "engine/system/swallowed_errors.h"
#include "engine/text/utf8.h"
#include "framework/core/forms/form_manager.h"
#include "framework/ui/window.h"
#include "game/forms/screens/battle/shikigami.h"
#include "game/forms/screens/screen_table.h"
#include "game/forms/screens/shared/pen.h"
#include "library/app/canvas.h"
#include "library/graphics/graphics.h"
#include "library/io/config.h"
#include "library/language/language.h"
#include "tests/game/forms/screens/contact_sheet.h"
#include "tests/game/forms/screens/exhibits.h"
#include "tests/game/forms/screens/grown_town.h"
#include "tests/game/forms/screens/lost_taps.h"

namespace game {

// GoogleTest finds this by argument-dependent lookup when a device is printed, so it has to stand
// in namespace game itself; from the unnamed namespace below it would not be found.
void PrintTo(const RunningGame::Device& device, std::ostream* out) { *out << device.width << "x" << device.height; }

namespace {

using framework::Window;
using library::RectF;

// Lies between the town and a screen. What is written after its mark is the screen's.
class Divider : public framework::VfFormBase {
public:
    // GetLines() looks for this very text among the drawn ones, so a screen that writes a lone "|"
    // of its own would cut off what it wrote before it.
    static constexpr std::string_view MARK = "|";

    Divider() : VfFormBase(framework::FormStyles::Popup) {}

    bool Update() override { return Pop(); }  // it is on top, so the screen is gone
    bool IsFilledScreen() const override { return true; }
    void Draw(library::Graphics& g) override {
        // The divider is drawn before the screen above it, so a frame that is set afterwards
        // belongs to that screen. If it sets none, the value stays null and Inspect() measures
        // against the whole view.
        Window::LastFrame = library::Rect::Null;
        g.DrawString(MARK, 0, 0, library::Graphics::ANCHOR_DEFAULT, 0x01000000);
    }
};

struct Line {
    std::string text;
    RectF box;  // in units of the view
};

// Counts kana, ideographs and half-width katakana. The signs below 0x3041, such as the full stop
// 0x3002, do not count by themselves. The loop has no step of its own: NextCharacter() moves i on.
bool HasJapanese(std::string_view text) {
    for (std::size_t i = 0; i < text.size();) {
        const char32_t letter = engine::NextCharacter(text, i);
        if ((letter >= 0x3041 && letter < 0xA000) || (letter >= 0xFF66 && letter < 0xFFA0)) return true;
    }
    return false;
}

// Takes x off the left and the right and y off the top and the bottom, so the size falls by twice
// as much. Nothing is clamped: a box 1 wide that is shrunk by 0.6 gets a width of -0.2.
RectF Shrunk(const RectF& box, float x, float y) {
    return {box.X + x, box.Y + y, box.Width - 2 * x, box.Height - 2 * y};
}

// The comparisons are strict, so boxes that merely share an edge do not meet: one from 0 to 10 and
// one from 10 to 20 are apart.
bool Meet(const RectF& a, const RectF& b) {
    return a.X < b.X + b.Width && b.X < a.X + a.Width && a.Y < b.Y + b.Height && b.Y < a.Y + a.Height;
}

// Edges may coincide here, unlike in Meet(): a box holds itself.
bool Holds(const RectF& outer, const RectF& inner) {
    return outer.X <= inner.X && inner.X + inner.Width <= outer.X + outer.Width && outer.Y <= inner.Y &&
           inner.Y + inner.Height <= outer.Y + outer.Height;
}

std::string NameOf(const Exhibit& exhibit) { return std::string(ScreenEntry::Of(exhibit.type).name); }

// Serves as the name of the contact sheet and as the suffix of the parameterised tests. GoogleTest
// wants such a suffix to be of letters, digits and underscores and to be unique within its suite,
// so two devices that differ merely in size cannot stand in one suite.
std::string NameOf(const RunningGame::Device& device) {
    return device.language + (device.width > device.height ? "_wide" : "_upright");
}

bool IsMenu(ScreenType type) {
    using enum ScreenType;
    return type == TYPE_MAIN_MENU || type == TYPE_COMMAND_MENU || type == TYPE_SORT_MENU || type == TYPE_SAVE_MENU;
}

class Gallery : public GameTest, public testing::WithParamInterface<RunningGame::Device> {
protected:
    static constexpr float SMALLEST_LETTERS = 6;  // units

    Gallery() : GameTest(GetParam()) {}

    // The divider has to be pushed before the screen opens, or it would lie above it and hide
    // nothing of the town from GetLines(). A raid that is already running is used again for the
    // next exhibit that needs one.
    void Show(const Exhibit& exhibit) {
        if (exhibit.is_in_raid && !App().IsBattleScene()) StartRaid();
        framework::FormManager::GetInstance().Push(std::make_shared<Divider>());
        exhibit.open();
    }

    // The raid has a lead-in before its battle mode, so this ticks until that mode is reached and
    // fails after 1000 ticks without it.
    void StartRaid() {
        App().StartBattleMode(&ARequest(QuestData::Types::Battle), nullptr, false);
        ASSERT_TRUE(TickUntil([] { return Play().raid_.mode_ == GameForm::BattleModes::Battle; }, 1000));
    }

    // What the screen wrote in the last frame. The labels of the soft keys, which come last, are not its own.
    std::vector<Line> GetLines() {
        // Drawn texts are in pixels of the device, the view may be shifted and enlarged in it. The
        // origin gives the shift, and a span of 240 units gives the scale: if it covers 480
        // pixels, the scale is 2 and letters of 24 pixels are 12 units high.
        const GameView& view = GameView::GetInstance();
        const auto [left, top] = view.LocalTouchToScreen(0, 0);
        const float scale = static_cast<float>(view.LocalTouchToScreen(240, 0)[0] - left) / 240;
        std::vector<Line> lines;
        for (const engine::DrawnText& drawn : Texts()) {
            const float width = Host().host.fonts->Measure(drawn.face, drawn.text, drawn.size, drawn.style);
            lines.push_back(
                {drawn.text, {(drawn.x - left) / scale, (drawn.y - top) / scale, width / scale, drawn.size / scale}});
            // Clearing comes after the push, so the mark itself goes too, and what remains was
            // written after the last mark.
            if (drawn.text == Divider::MARK) lines.clear();
        }
        while (!lines.empty() && IsSoftLabel(lines.back().text)) lines.pop_back();
        return lines;
    }

    // Or the name of the key that presses it.
    static bool IsSoftLabel(const std::string& text) {
        // These are compared as they stand, whereas the labels below are translated first, because
        // the text that was drawn is in the player's language.
        for (const char* const name : {"Esc", "M", "Shift", "C", "F11"}) {
            if (text == name) return true;
        }
        for (int32_t key = 0; key < 4; ++key) {
            const auto& label = library::Canvas::GetInstance().GetSoftLabel(key);
            if (label && library::Language::TranslateSoftLabel(*label) == text) return true;
        }
        return false;
    }

    // What is wrong with the last frame, a line each.
    std::set<std::string> Inspect() {
        // A set, so that a text which is drawn several times, as outlines are, reports the same
        // fault once.
        std::set<std::string> faults;
        const GameView& view = GameView::GetInstance();
        const RectF whole(0, 0, view.GetGameWidth(), view.GetGameHeight());
        // A screen without a window of its own may write anywhere in the view.
        const RectF window = Window::LastFrame ? RectF(Window::LastFrame) : whole;
        if (!Holds(whole, window)) faults.insert("the window leaves the view");

        const std::vector<Line> lines = GetLines();
        for (const Line& line : lines) {
            const RectF ink = Shrunk(line.box, 0.6F, line.box.Height / 8 + 0.5F);
            if (!Holds(window, ink)) faults.insert("outside its window: " + line.text);
            if (line.box.Height < SMALLEST_LETTERS) faults.insert("too small to read: " + line.text);
            // Markup should have been resolved before drawing, so an angle bracket that reaches
            // the screen counts as a leftover of it.
            if (line.text.find_first_of("<>") != line.text.npos) faults.insert("a tag shows: " + line.text);
            if (GetParam().language != "ja" && HasJapanese(line.text)) faults.insert("not translated: " + line.text);
            // Looks at the earlier lines alone, so a pair is compared once and a line is not
            // compared with itself.
            for (const Line* other = lines.data(); other != &line; ++other) {
                // The same text less than 2.5 units away in both directions is taken for an
                // outline: copies at 10 and 11 pass, copies at 10 and 13 are held to be two texts.
                const bool is_outline = std::abs(other->box.Y - line.box.Y) < 2.5F && IsSameText(*other, line);
                if (!is_outline && Meet(ink, Shrunk(other->box, 0.6F, other->box.Height / 8 + 0.5F))) {
                    faults.insert("\"" + line.text + "\" lies on \"" + other->text + "\"");
                }
            }
        }
        for (const auto& area : view.GetComponents()) {
            // An area that reaches partly into the view passes; one that lies wholly outside, or
            // merely touches its edge, is a fault.
            if (!Meet(whole, RectF(area->x, area->y, area->width, area->height))) {
                faults.insert("touch area " + std::to_string(area->id) + " is off the screen");
            }
        }
        return faults;
    }

    // An outline is the text itself, written several times a little apart.
    static bool IsSameText(const Line& a, const Line& b) {
        return a.text == b.text && std::abs(a.box.X - b.box.X) < 2.5F;
    }

    // Opens the exhibits one after another in the same town and feeds the attempts to the given
    // step until the screen is gone, 300 at most. A screen that closes by itself within the first
    // 8 frames needs no attempt. CloseScreens() clears what a step has opened besides, so that the
    // next exhibit starts from the town.
    void ExpectWayOut(const std::function<void(Attempt)>& step) {
        SetPainting(false);
        GrowTown(*this);
        for (const Exhibit& exhibit : GetExhibits()) {
            Show(exhibit);
            Frames(8);
            for (int32_t attempt = 0; SubForm::Find(exhibit.type) && attempt < 300; ++attempt)
                step(GetAttempt(attempt));
            // The name on top tells whether the screen itself refuses to go or something that lies
            // above it.
            EXPECT_EQ(SubForm::Find(exhibit.type), nullptr) << NameOf(exhibit) << " stays, under " << TopName();
            CloseScreens();
        }
    }
};

// The devices on which the ways out are tried.
class WayOut : public Gallery {
protected:
    // Searches from the end, so that of several equal texts the one drawn last is tapped, which is
    // where the soft labels are. The point is one letter size to the right and half a size down: a
    // text at 100, 50 of size 20 is tapped at 120, 60.
    void TapText(const std::string& text) {
        const auto last = std::ranges::find(Texts().rbegin(), Texts().rend(), text, &engine::DrawnText::text);
        // A screen without this label still gets its frames, so that one which closes by itself
        // goes on.
        if (last == Texts().rend()) return Frames();
        Do("tap " + Words(static_cast<int>(last->x) + last->size) + " " +
           Words(static_cast<int>(last->y) + last->size / 2));
    }
};

// Each rule is right alone, and two of them may change the same thing.
class TwoKeys : public Gallery {
protected:
    // The numbers matter: PutCursor() computes with them, from 0 for the first row to LAST for the
    // last one.
    enum Place : int32_t { FIRST, MIDDLE, LAST, PLACES };  // of the cursor

    // Both keys are clicked before a frame passes, so the screen meets them together. The exhibit
    // is opened anew when the try before has left it; otherwise the tries go on in the same
    // screen. Keys without a use and places that do not exist are passed over.
    void Try(const Exhibit& exhibit, int32_t place, library::Keys choice, library::Keys step) {
        if (TopName() != NameOf(exhibit)) Reopen(exhibit);
        if (!IsInUse(choice) || !PutCursor(place)) return;
        const auto state = Play().state_;
        library::Canvas::GetInstance().KeyClick(choice);
        library::Canvas::GetInstance().KeyClick(step);
        Frames(2);
        if (TopName() != NameOf(exhibit)) Frames(2);  // the next screen opens
        EXPECT_THAT(engine::SwallowedErrors::Take(), testing::IsEmpty());
        // Here the keys have led back to the map, and its state may well have changed, so the
        // checks below are for the case that a screen still lies above it.
        if (IsPlayOnTop()) return;
        EXPECT_FALSE(IsTopEmpty()) << TopName();
        EXPECT_TRUE(Play().state_ == state) << TopName() << " lies over the map, on which he is to do something";
    }

private:
    // No question gets an answer, so the town stays as it is.
    void Reopen(const Exhibit& exhibit) {
        const auto& forms = framework::FormManager::GetInstance();
        // Goes from the top down, so that the index stays valid as forms disappear, and leaves
        // form 0, the lowest.
        for (int32_t i = forms.GetFormsNum() - 1; i > 0; --i) forms.GetForm(i)->Pop();
        // The text entry belongs to the host and is not among the forms, so popping them does not
        // end it; a default result does.
        if (Host().dialogs.IsTextEntryOpen()) Host().dialogs.entry_result = engine::TextEntryResult();
        Play().ChangeBack();
        Show(exhibit);
        Frames(4);
    }

    // Soft keys without a label are the triggers, which only turn tabs.
    static bool IsInUse(library::Keys key) {
        using enum library::Keys;
        if (key == Select || GameView::GetInstance().GetComponentId(GameView::ID_BUILDTAB)) return true;
        // Whatever is not one of the first three counts as the fourth, so this is meant for soft
        // keys; Select has been dealt with above.
        const int32_t slot = key == Soft1 ? 0 : key == Soft2 ? 1 : key == Soft3 ? 2 : 3;
        return !library::Canvas::GetInstance().GetSoftLabel(slot).value_or("").empty();
    }

    // As a drag of its bar leaves it: the middle row is the uppermost that is seen. False: there is only one place.
    static bool PutCursor(int32_t place) {
        // The arguments of the scroll bar tell how many rows there are, so no screen has to be
        // known here. Without a bar the first place stands for the whole screen, and the other two
        // are skipped.
        const library::TouchComponent* const bar = GameView::GetInstance().GetScrollBarComponent();
        if (!bar) return place == FIRST;
        const auto& args = bar->option->args;  // all rows, the visible ones, the cursor's value and how it counts
        // With 10 rows the places give 0, 1 * 9 / 2 = 4 and 2 * 9 / 2 = 9. The maximum keeps an
        // empty list at row 0 instead of -1.
        const int32_t row = place * std::max(args[0] - 1, 0) / LAST;
        // The uppermost row cannot go beyond the last full page: with 10 rows of which 4 are
        // visible it is 6 at most, so row 9 is then the lowest one seen.
        GameView::Set(bar->value | std::min(row, std::max(args[0] - args[1], 0)));
        // -1 stands for a list without a cursor value. The fourth argument, if there is one, is
        // what a row counts for: with 3, row 4 becomes 12.
        if (args[2] != -1) GameView::Set(args[2] | row * (args.size() > 3 ? args[3] : 1));
        return true;
    }

    // The first time there may be more to draw below.
    bool IsTopEmpty() { return CountDrawn() <= CountDrawnBelow() && CountDrawn() <= CountDrawnBelow(); }
    // Draws once with the top screen left out, so that the difference to a full drawing is what
    // the screen itself adds. Its mode has to be put back, or it would stay hidden for the tries
    // that follow.
    int32_t CountDrawnBelow() {
        const int32_t mode = Top()->GetProcessMode();
        Top()->SetProcessMode(library::FormManagerBase::MODE_INIT);  // in which it is not drawn
        const int32_t count = CountDrawn();
        Top()->SetProcessMode(mode);
        return count;
    }
    // Relies on Config::COUNT_ENABLE, which the test switches on before its first try.
    int32_t CountDrawn() {
        using library::Config;
        Draw();
        return Config::drawImageCount_ + Config::drawStringCount_ + Config::drawShapeCount_;
    }
};

// A screen type that is added without an exhibit fails here, because the tests below go by the
// exhibits and would pass it over in silence.
TEST(Exhibits, ShowEveryKindOfScreen) {
    for (int32_t type = 0; type < SCREEN_TYPES; ++type) {
        EXPECT_GT(std::ranges::count(GetExhibits(), ScreenType{type}, &Exhibit::type), 0)
            << ScreenEntry::Of(ScreenType{type}).name << " has no exhibit in exhibits.cpp";
    }
}

// The steps of a view run unpainted, and painting is switched on just for the frame that is
// inspected and put on the sheet. The views of an exhibit build upon one another, as the screen is
// not closed between them.
TEST_P(Gallery, EveryScreenReadsWellAndTakesTheTapsOnWhatItShows) {
    ContactSheet sheet(NameOf(GetParam()));
    SetPainting(false);
    GrowTown(*this);
    const char* const only = std::getenv("MIYAKO_SCREEN");
    const auto is_wanted = [&](const Exhibit& exhibit) { return !only || NameOf(exhibit) == only; };
    // Without this a misspelt name would match no exhibit, and the test would pass without having
    // looked at anything.
    ASSERT_TRUE(std::ranges::any_of(GetExhibits(), is_wanted)) << only << " has no exhibit in exhibits.cpp";
    for (const Exhibit& exhibit : GetExhibits()) {
        if (!is_wanted(exhibit)) continue;
        Show(exhibit);
        for (const std::string& steps : exhibit.views) {
            Do(steps);
            SetPainting(true);
            Map().Redraw();
            Frames();
            SetPainting(false);
            EXPECT_EQ(TopName(), NameOf(exhibit));
            for (const std::string& fault : Inspect()) ADD_FAILURE() << NameOf(exhibit) << ": " << fault;
            sheet.Add(Host().host, /*isAtLeft=*/IsMenu(exhibit.type));
            // Comes after the inspection and the sheet, so this screen is excused from the search
            // for lost taps alone.
            if (exhibit.type == ScreenType::TYPE_BATTLE_TEST) continue;  // the makers' own: arrows lie upon the bar
            for (const std::string& fault : FindLostTaps(*this)) ADD_FAILURE() << NameOf(exhibit) << ": " << fault;
        }
        CloseScreens();
    }
}

TEST_P(WayOut, KeysLeadOutOfEveryScreen) {
    ExpectWayOut([this](Attempt attempt) {
        Do(attempt == Attempt::Back ? "key escape" : attempt == Attempt::Next ? "key right" : "key return");
    });
}

TEST_P(WayOut, AControllerLeadsOutOfEveryScreen) {
    ExpectWayOut([this](Attempt attempt) {
        Do(attempt == Attempt::Back ? "pad b" : attempt == Attempt::Next ? "pad right" : "pad a");
    });
}

// The areas are read afresh for each attempt, since a tap may have changed the screen. Going back
// taps the label, going on takes the button listed last, and deciding takes the first one, so a
// dialog with several buttons gets different answers.
TEST_P(WayOut, TapsLeadOutOfEveryScreen) {
    ExpectWayOut([this](Attempt attempt) {
        const auto& areas = GameView::GetInstance().GetComponents();
        const auto is_button = [](const auto& area) { return area->id == GameView::ID_DLGCMD; };
        const auto button = std::ranges::find_if(areas.rbegin(), areas.rend(), is_button);
        const auto first = std::ranges::find_if(areas, is_button);
        if (attempt == Attempt::Back) {
            TapText(library::Language::TranslateSoftLabel(*Soft::MODORU.Name()));
        } else if (button != areas.rend()) {
            TapArea(GameView::ID_DLGCMD, attempt == Attempt::Next ? (*button)->value : (*first)->value);
        } else {
            Frames(2);
        }
    });
}

TEST_P(TwoKeys, InOneFrameLeaveAWholeScreen) {
    using enum library::Keys;
    GrowTown(*this);
    library::Config::COUNT_ENABLE = true;
    for (const Exhibit& exhibit : GetExhibits()) {
        // They would fail the check that the screen on top draws something.
        if (exhibit.type == ScreenType::TYPE_WAIT || exhibit.type == ScreenType::TYPE_METHOD_LOADER) continue;  // blank
        for (int32_t place = FIRST; place < PLACES; ++place) {
            for (const auto choice : {Select, Soft1, Soft2, Soft3, Soft4}) {
                for (const auto step : {Left, Up, Right, Down, Select, Soft1, Soft2, Soft3}) {
                    SCOPED_TRACE(testing::Message()
                                 << NameOf(exhibit) << " at place " << place << ", keys " << std::hex
                                 << static_cast<int32_t>(choice) << " and " << static_cast<int32_t>(step));
                    // Of two keys that stand in both lists one order is tried, and no key is
                    // paired with itself. Which pairs remain depends on the order of the values in
                    // Keys.
                    if (step < choice) Try(exhibit, place, choice, step);
                }
            }
        }
    }
}

INSTANTIATE_TEST_SUITE_P(, Gallery,
                         testing::Values(RunningGame::Device{854, 480, "ja"}, RunningGame::Device{854, 480, "en"},
                                         RunningGame::Device{480, 854, "ja"}, RunningGame::Device{480, 854, "en"}),
                         [](const auto& info) { return NameOf(info.param); });
INSTANTIATE_TEST_SUITE_P(, TwoKeys, testing::Values(RunningGame::Device{854, 480, "ja", "", false}),
                         [](const auto& info) { return NameOf(info.param); });
INSTANTIATE_TEST_SUITE_P(, WayOut,
                         testing::Values(RunningGame::Device{854, 480, "ja"}, RunningGame::Device{480, 854, "en"}),
                         [](const auto& info) { return NameOf(info.param); });

}  // namespace
}  // namespace game
