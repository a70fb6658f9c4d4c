// What the game view and the pad bring of their own: soft keys, lists, controls, and numbers made of pictures.
#include <algorithm>
#include <array>
#include <string>

#include "framework/core/forms/vf_form_base.h"
#include "framework/ui/graphics_util.h"
#include "framework/ui/r.h"
#include "framework/ui/view/vf_game_pad.h"
#include "framework/ui/view/vf_game_view.h"
#include "framework/core/vf_util.h"
#include "framework/ui/window.h"
#include "library/app/canvas.h"
#include "library/graphics/graphics.h"
#include "library/types/geometry/dir.h"
#include "examples/showroom/forms/kit_page.h"
#include "examples/showroom/palette.h"

namespace showroom {

namespace {

using framework::GraphicsUtil;
using framework::R;
using framework::SoftButton;
using framework::VfGamePad;
using framework::VfUtil;
using framework::Window;
using framework::WindowInfo;
using framework::WindowShape;
using library::Canvas;
using library::Dir;
using library::Graphics;
using library::TouchOption;
using Label = framework::VfSoftLabel;
using View = framework::VfGameView;

constexpr int32_t CENTRED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
constexpr int32_t LEFT_MIDDLE = Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE;

void Write(Graphics& g, std::string_view text, int32_t x, int32_t y, int32_t anchor, uint32_t colour = INK) {
    g.DrawString(text, static_cast<float>(x), static_cast<float>(y), anchor, colour);
}

// A window that the back key closes.
class Exhibit : public framework::VfFormBase {
public:
    // The left key is unused and the right one is the back key, which Update waits for.
    static constexpr Setting TYPE_EXHIBIT{0, "TYPE_EXHIBIT", Label::NONE, Label::MODORU};

    Exhibit() : VfFormBase(framework::FormStyles::Dialog) { type_ = TYPE_EXHIBIT; }
    const char* ClassName() const override { return "Exhibit"; }

    // Final, so that each exhibit closes in the same way. A subclass puts its keys into Steer,
    // which is skipped in the update that pops the form.
    bool Update() final {
        if (Label::MODORU) return Pop();
        Steer(GetCanvas());
        return true;
    }
    // Reading and writing both go through FindValue, so a subclass has to map a type to a field in
    // one place only. A type without a field reads as 0, and writing to it does nothing.
    int32_t GetTouchValue(int32_t type, int32_t /*index*/) override {
        const int32_t* const value = FindValue(type);
        return value ? *value : 0;
    }
    void SetTouchValue(int32_t type, int32_t value) override {
        if (int32_t* const target = FindValue(type)) *target = value;
    }

protected:
    virtual void Steer(Canvas& /*canvas*/) {}
    // An override has to hand the types it does not know back to this one, or touching a row would
    // no longer move select_.
    virtual int32_t* FindValue(int32_t type) { return type == View::VALUE_SELECT ? &select_ : nullptr; }
    // Gives 1, -1 or 0, to be added to a choice. Right wins if both keys repeat in the same
    // update.
    static int32_t Sideways(Canvas& canvas) {
        return canvas.CheckKeyRepeat(Canvas::KEY_RIGHT) ? 1 : canvas.CheckKeyRepeat(Canvas::KEY_LEFT) ? -1 : 0;
    }

    int32_t select_ = 0;
};

// --- The pad ------------------------------------------------------------------------------------------------

class PadExhibit : public Exhibit {
public:
    void OnUpdateSoftLabel(SoftButton& left, SoftButton& /*right*/, SoftButton& middle) override {
        // The right button is left as it comes, so that no set of keys can take the back key away.
        left = Keys().left;
        middle = Keys().middle;
    }

    void Draw(Graphics& g) override {
        const WindowInfo window = Window::Draw2(
            g, "ソフトキー", {.taller = -40, .header = WindowShape::NARROW, .flags = Window::InvalidTouchClose});
        // The order has to be that of Row, because the loop compares these positions with select_,
        // and Steer uses select_ as an index into choices_.
        const std::array<std::array<const char*, 2>, ROWS> rows = {
            {{"キー", Keys().name}, {"縦の形", library::At(STYLES, choices_[STYLE]).name}}};
        for (int32_t row = 0; row < ROWS; ++row) {
            const auto& [name, choice] = library::At(rows, row);
            // One number carries both the kind of value and the row, so that touching an arrow
            // also selects the row it stands in. FindValue compares with the bare VALUE_SELECT, so
            // the row is split off before a type gets there.
            const int32_t y = window.Area.Y + 16 + row * 34, value = View::VALUE_SELECT | row;
            if (row == select_) R::Component::DrawFinger(g, window.Area.X + 2, y, Dir::RIGHT);
            Write(g, name, window.Area.X + 12, y, LEFT_MIDDLE);
            Write(g, choice, window.Area.Right() - 58, y, CENTRED);
            View::DrawArrow(g, window.Area.Right() - 108, y, Dir::LEFT, value, row == select_, CENTRED);
            View::DrawArrow(g, window.Area.Right() - 8, y, Dir::RIGHT, value, row == select_, CENTRED);
        }
        const View& view = View::GetInstance();
        Write(g,
              std::to_string(view.GetGameWidth()) + " × " + std::to_string(view.GetGameHeight()) + "   " +
                  std::to_string(library::ToInt(view.GetScaleRatio())) + "%",
              window.Center(), window.Area.Bottom() - 6, CENTRED, WOOD);
        Write(g, "押したキー: " + pressed_, window.Footer.X, window.Footer.Y, Graphics::ANCHOR_CENTER,
              Window::WindowTextColor());
    }

private:
    // ROWS stands last and so counts the rows. It also gives choices_ its size, so a new row
    // belongs before it.
    enum Row : int32_t { KEYS, STYLE, ROWS };
    struct KeySet {
        const char* name;
        SoftButton left, middle;
    };
    static constexpr std::array<KeySet, 5> KEY_SETS = {{{"ふたつ", Label::MENU, Label::EMPTY},
                                                        {"みっつ", Label::ROTATE, Label::HELP},
                                                        {"サイト", Label::SITE, Label::EMPTY},
                                                        {"左は休み", Label::NONE, Label::EMPTY},
                                                        {"ひとつ", Label::EMPTY, Label::EMPTY}}};
    struct Style {
        const char* name;
        VfGamePad::Styles style;
    };
    static constexpr std::array<Style, 5> STYLES = {{{"下に置く", VfGamePad::Styles::Plain},
                                                     {"十字キー", VfGamePad::Styles::Full},
                                                     {"重ねる", VfGamePad::Styles::Overlap},
                                                     {"細く重ねる", VfGamePad::Styles::Tiny},
                                                     {"隠す", VfGamePad::Styles::Hide}}};

    // The index stays within KEY_SETS, since choices_ starts at 0 and is changed only by the wrap
    // in Steer.
    const KeySet& Keys() const { return library::At(KEY_SETS, choices_[KEYS]); }

    void Steer(Canvas& canvas) override {
        // EMPTY and NONE are passed over before IsPush is asked, so only a real key changes the
        // text. If both keys are pushed at once, the middle one is shown, as it is looked at last.
        for (const SoftButton& button : {Keys().left, Keys().middle}) {
            if (button != Label::EMPTY && button != Label::NONE && button.IsPush()) pressed_ = *button.Name();
        }
        if (canvas.CheckKeyPulse(Canvas::KEY_SELECT)) pressed_ = "決定";
        // With two rows, up and down both come to the other row: 1 - 0 is 1 and 1 - 1 is 0. A
        // third row would need the wrap that ControlsExhibit uses.
        if (canvas.CheckKeyPulse(Canvas::KEY_UP) || canvas.CheckKeyPulse(Canvas::KEY_DOWN)) select_ = 1 - select_;
        // Taken after select_ may have moved, so a sideways key in the same update already acts on
        // the new row.
        int32_t& choice = library::At(choices_, select_);
        const auto count = static_cast<int32_t>(select_ == KEYS ? KEY_SETS.size() : STYLES.size());
        // Adding count keeps a step left of the first choice from going negative: with five
        // choices (0 - 1 + 5) % 5 is 4, and a step right of the last, (4 + 1 + 5) % 5, is 0.
        choice = (choice + Sideways(canvas) + count) % count;
        // The style is a static of VfGamePad and not a part of this form, so the choice is written
        // there on each update, after the wrap has made the index valid.
        VfGamePad::DefaultStyle = library::At(STYLES, choices_[STYLE]).style;
    }

    // The braces set both choices to 0, the first set of keys and the first style.
    std::array<int32_t, ROWS> choices_{};
    std::string pressed_ = "まだ";
};

// --- A list -------------------------------------------------------------------------------------------------

class ListExhibit : public Exhibit {
public:
    void Draw(Graphics& g) override {
        // Eight wards of five shops give just the 40 rows of COUNT, so COUNT and these tables have
        // to change together. Row 17 is ward 3 and shop 2, which reads 四条の旅籠.
        constexpr std::array WARDS = {"一条", "二条", "三条", "四条", "五条", "六条", "七条", "八条"};
        constexpr std::array SHOPS = {"茶屋", "湯屋", "旅籠", "米屋", "扇屋"};
        const WindowInfo window = Window::Draw2(g, "都の店", {.header = WindowShape::NARROW});
        const library::Rect box = window.Box;
        for (int32_t row = scroll_; row < scroll_ + VISIBLE; ++row) {
            // A row's place counts from the first one in view: with scroll_ at 10, row 12 lies two
            // steps, 36, below the top line.
            const int32_t x = box.X + 8, y = box.Y + 6 + (row - scroll_) * STEP, width = box.Width - 24;
            // Three less than the step, which leaves a gap between the bars of neighbouring rows.
            const library::RectF line = library::Rect(x, y, width, STEP - 3);
            if (row == select_) g.FillRect(line.X, line.Y, line.Width, line.Height, GOLD_PALE);
            const std::string name = std::string(library::At(WARDS, row / 5)) + "の" + library::At(SHOPS, row % 5);
            Write(g, name, x + 4, y + STEP / 2 - 1, LEFT_MIDDLE);
            Write(g, VfUtil::Comma(VfUtil::GetRiseValue(120, 85, 9, row, true)) + "文", x + width - 4, y + STEP / 2 - 1,
                  Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE, WOOD_DARK);
            // The touch area is the same rectangle as the highlight, and its value carries the
            // row, which ends up in select_ through SetTouchValue.
            View::AddTouch(g, View::ID_SLIST, line.X, line.Y, line.Width, line.Height, View::VALUE_SELECT | row,
                           TouchOption::Create(TouchOption::FLAG_MARKER));
            if (row == bought_) Write(g, "済", x + 84, y + STEP / 2 - 1, LEFT_MIDDLE, RED);
        }
        const library::RectF bar = library::Rect(box.Right() - 10, box.Y + 4, 5, box.Height - 8);
        // The bar works on VALUE_SCROLL, which FindValue maps to scroll_. VALUE_SELECT goes along
        // with it, because Steer pulls scroll_ back to the selected row, and a scroll that left
        // select_ behind would not last.
        View::AddTouch(g, View::ID_VSCROLLBAR, bar.X, bar.Y, bar.Width, bar.Height, View::VALUE_SCROLL,
                       TouchOption::Create({COUNT, VISIBLE, View::VALUE_SELECT}));
        View::AddTouch(g, View::ID_SCROLLBG, bar.X, bar.Y, bar.Width, bar.Height, 0);
        Write(g, "二度タッチで 買います", window.Footer.X, window.Footer.Y, Graphics::ANCHOR_CENTER,
              Window::WindowTextColor());
    }

private:
    static constexpr int32_t COUNT = 40, VISIBLE = 8, STEP = 18;

    // Adds the scroll position to what the base knows; the selection is still found there.
    int32_t* FindValue(int32_t type) override {
        return type == View::VALUE_SCROLL ? &scroll_ : Exhibit::FindValue(type);
    }
    void Steer(Canvas& canvas) override {
        // The selection moves first, so that the clamp below works with the new row and the list
        // follows in the same update.
        VfUtil::ControlTable(select_, COUNT, 1);
        // Keeps the selected row in view and moves the list no further than that takes. With
        // select_ at 20 the first row may be 13 to 20: a list at 5 goes to 13, which shows rows 13
        // to 20, and a list at 15 stays.
        scroll_ = std::clamp(scroll_, select_ - VISIBLE + 1, select_);
        if (canvas.CheckKeyPulse(Canvas::KEY_SELECT)) bought_ = select_;
    }

    // The -1 matches no row, so nothing is marked as bought until the select key has been pressed.
    // A later purchase replaces the mark.
    int32_t scroll_ = 0, bought_ = -1;
};

// --- Controls -----------------------------------------------------------------------------------------------

class ControlsExhibit : public Exhibit {
public:
    void Draw(Graphics& g) override {
        const WindowInfo window =
            Window::Draw2(g, "設定", {.header = WindowShape::NARROW, .footer = WindowShape::NARROW});
        for (int32_t row = 0; row < ROWS; ++row) {
            const Track& track = library::At(tracks_, row);
            const int32_t y = window.Area.Y + 8 + row * 52, left = window.Area.X, right = window.Area.Right();
            if (row == select_) R::Component::DrawFinger(g, left + 2, y, Dir::RIGHT);
            Write(g, track.name, left + 12, y, LEFT_MIDDLE);
            Write(g, std::to_string(track.value), right - 4, y, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE);
            // The buttons and the bar all carry their row. Steer changes the track that select_
            // points to, so the touched row has to become the selected one.
            const int32_t chosen = View::VALUE_SELECT | row;
            // A button stands for the left or the right key, so touch and keyboard share the same
            // path through Sideways and the clamp in Steer.
            const auto step = [](int32_t key) { return TouchOption::Create()->Keys(key)->Margin(10, 10, 10, 10); };
            View::DrawMinusButton(g, left + 12, y + 22, chosen, CENTRED, step(Canvas::KEY_LEFT));
            View::DrawPlusButton(g, right - 12, y + 22, chosen, CENTRED, step(Canvas::KEY_RIGHT));
            // The track's kind is the type under which the bar's value is read and written, so it
            // comes to this track by way of FindValue.
            View::DrawTrackBar(g, window.Center(), y + 22, window.Area.Width - 64, track.kind, track.max, CENTRED,
                               TouchOption::Create()->ExtendValues(chosen)->Margin(0, 0, 8, 8));
        }
    }

private:
    static constexpr int32_t ROWS = 3;
    // The kind ties a bar to its value and has to differ between tracks, since FindValue stops at
    // the first match. The value runs from 0 to max.
    struct Track {
        const char* name;
        int32_t kind, max, value;
    };

    // Gives the address of the value inside tracks_, so a write through SetTouchValue changes the
    // track itself. Other types, such as the selection, go to the base.
    int32_t* FindValue(int32_t type) override {
        const auto track = std::ranges::find(tracks_, type, &Track::kind);
        return track == tracks_.end() ? Exhibit::FindValue(type) : &track->value;
    }
    void Steer(Canvas& canvas) override {
        Track& track = library::At(tracks_, select_);
        // Stops at the ends instead of wrapping: at 5 of 5 a step right leaves 5. This comes
        // before the row changes, so a sideways key acts on the row that was selected when the
        // update began.
        track.value = std::clamp(track.value + Sideways(canvas), 0, track.max);
        if (canvas.CheckKeyRepeat(Canvas::KEY_DOWN)) select_ = (select_ + 1) % ROWS;
        // ROWS - 1 forward is one back without a negative number: from row 0, (0 + 2) % 3 is 2.
        if (canvas.CheckKeyRepeat(Canvas::KEY_UP)) select_ = (select_ + ROWS - 1) % ROWS;
    }

    // The kinds are the framework's, but the numbers shown and changed are the ones kept here.
    std::array<Track, ROWS> tracks_ = {{{"音楽", View::VALUE_BGM_VOLUME, 5, 3},
                                        {"効果音", View::VALUE_SE_VOLUME, 5, 5},
                                        {"時の速さ", View::VALUE_GAMESPEED, 100, 25}}};
};

// --- Numbers and cues ---------------------------------------------------------------------------------------

class NumbersExhibit : public Exhibit {
public:
    // numbers_ is created at its declaration, so it exists by the time the body loads into it.
    // Draw relies on sets 0 and 3 of what is loaded.
    NumbersExhibit() { numbers_->LoadEmbedded("num"); }

    void Draw(Graphics& g) override {
        constexpr int32_t COMMA = 10;
        const WindowInfo window =
            Window::Draw2(g, "数と光", {.header = WindowShape::NARROW, .footer = WindowShape::NARROW});
        const library::Rect area = window.Area;
        const library::RectF box = area;
        GraphicsUtil::FillGradientRect(g, {area.X, area.Y, area.Width, 66}, {NIGHT, TILE_DEEP, RED, RED_DEEP});
        library::Seb &digits = *numbers_->GetSeb(0), &red = *numbers_->GetSeb(3);
        const float middle = box.Center().X;
        // A thin line at the x that the numbers below are given, so that one can see how each
        // anchor places its number against it.
        g.FillRect(middle, box.Y + 3, 0.5f, 60, GOLD);
        // Rises by 37 with each step of draw_, so the number grows in length while its right end
        // stays at the line.
        GraphicsUtil::DrawNumImage(g, digits, draw_ * 37, middle, box.Y + 5, Graphics::ANCHOR_RIGHT);
        GraphicsUtil::DrawNumImage(g, digits, {.value = 1234567, .footer = "c", .commaFrame = COMMA}, middle,
                                   box.Y + 33, CENTRED);
        // Given as text and not as a number, which allows the space between the two figures.
        GraphicsUtil::DrawNumImage(g, red, "794 1192", middle, box.Y + 61, 0, Graphics::ANCHOR_BOTTOM);

        GraphicsUtil::DrawShine(g, box.X + 2, box.Y + 74, R::System::Button(), 1,
                                {.width = 3, .interval = 30, .speed = 2, .step = draw_ + 6});
        const std::array<std::pair<const char*, int32_t>, 3> cues = {{{"脈", TouchOption::FLAG_TOUCH_F_RECT},
                                                                      {"枠", TouchOption::FLAG_TOUCH_RECT},
                                                                      {"灯", TouchOption::FLAG_TOUCH_LIGHT}}};
        for (int32_t i = 0; i < 3; ++i) {
            const VfUtil::DivisionArea column = VfUtil::GetDivisionArea(area.X, area.Right(), 6, i, 3, true);
            const library::RectF cell = library::Rect(column.Left, area.Bottom() - 26, column.Width(), 26);
            g.FillRect(cell.X, cell.Y, cell.Width, cell.Height, WOOD_PALE);
            Write(g, library::At(cues, i).first, column.Center(), area.Bottom() - 13, CENTRED);
            // FindValue knows no such type, so touching a cell changes nothing in the form and
            // shows just the cue. Adding i + 1 keeps the three areas apart.
            View::AddTouch(g, View::ID_TAB, cell.X, cell.Y, cell.Width, cell.Height, View::VALUE_DUMMY | (i + 1),
                           TouchOption::Create(library::At(cues, i).second));
        }
        // The origin is added by hand, unlike in the calls above, because the marker is painted
        // later, when g may have another origin.
        View::AddDelayPaintBuffer(g, View::MarkerKinds::Corners,
                                  {g.GetOriginX() + area.Right() - 66, g.GetOriginY() + area.Y + 76, 60, 36});
        // The middle of the marked area: it starts at 66 from the right and 76 down and is 60 by
        // 36, so its centre is 36 from the right and 94 down.
        Write(g, "印", area.Right() - 36, area.Y + 94, CENTRED);
    }

private:
    const std::shared_ptr<library::ResourceManager> numbers_ = library::ResourceManager::Create();
};

}  // namespace

// The page gets a maker and not a form, because it calls it again each time the exhibit is
// reopened; each opening then starts with the exhibit's first values.
std::unique_ptr<Page> MakePadPage() {
    return MakeKitPage([] { return std::make_shared<PadExhibit>(); });
}
std::unique_ptr<Page> MakeDebugPadPage() {
    return MakeKitPage([] { return std::make_shared<PadExhibit>(); }, true);
}
std::unique_ptr<Page> MakeMarkedListPage() {
    return MakeKitPage([] { return std::make_shared<ListExhibit>(); });
}
std::unique_ptr<Page> MakeControlsPage() {
    return MakeKitPage([] { return std::make_shared<ControlsExhibit>(); });
}
std::unique_ptr<Page> MakeNumbersPage() {
    return MakeKitPage([] { return std::make_shared<NumbersExhibit>(); });
}

}  // namespace showroom
