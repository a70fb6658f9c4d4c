// Where the pad's keys lie in each of its styles, and what is drawn around them.
#include <algorithm>

#include "framework/core/forms/form_manager.h"
#include "framework/core/screens/vf_boot_form_engine.h"
#include "framework/core/screens/vf_title_form_engine.h"
#include "framework/ui/r.h"
#include "framework/ui/view/vf_game_pad.h"
#include "framework/ui/view/vf_game_view.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/graphics/graphics.h"
#include "library/io/config.h"
#include "library/io/system/jsystem.h"
#include "library/io/string_util.h"
#include "library/language/language.h"
#include "library/types/graph.h"
#include "library/types/jcalendar.h"
#include "library/types/text/letters.h"
#include "library/types/scope_exit.h"

namespace framework {

using library::Canvas;
using library::Config;
using library::Graphics;
using library::Rect;
using library::RectF;
using library::ScopeExit;
using library::Seb;
using library::ToInt;
using Pad = VfGamePad;

namespace {

constexpr int32_t CENTRE = Graphics::ANCHOR_CENTER;

// Keys are shown unless a form says otherwise: no form, a form of another class or one without a
// current setting all count as yes.
bool ShowsKeys() {
    const auto* const form = dynamic_cast<const VfFormBase*>(FormManager::GetInstance().GetTopForm());
    return !form || !form->CurrentSetting() || form->CurrentSetting()->Show;
}

bool HasLabel(int32_t id) { return Pad::GetSoftLabel(id).has_value(); }

float KeyWidth() { return Pad::GetBRect(R::System::Button(), 0).Width; }
// Halved as a whole number, so that keys placed by it lie on whole units: a width of 75 gives 37.
float HalfKeyWidth() { return static_cast<float>(ToInt(KeyWidth()) / 2); }

void DrawCopyright(Graphics& g, float x, float y, float scale) {
    Pad::Draw(g, x, y, R::System::Copyright(), library::Language::Japanese() ? 0 : 1, CENTRE, scale);
}

// The lowest rows of a frame's first piece.
void Stretch(Graphics& g, const Seb& seb, int32_t frame, const RectF& box, int32_t rows = INT32_MAX) {
    const library::Sprite piece = seb.GetSprite(frame, 0);
    // Without this limit a tall request would read above the piece. For a piece at V 10 with
    // height 40, 16 rows are taken from 34 to 50; the default takes the whole piece.
    rows = std::min(rows, piece.H);
    g.DrawScaledImage(seb.GetImage(piece.TexId).get(), box, {piece.U, piece.V + piece.H - rows, piece.W, rows});
}

}  // namespace

// Asks the form at the bottom, so a dialog opened over the title does not change the answer. The
// engine is looked at only after the form is known to be alive.
bool VfGamePad::IsOnFirstScreens() {
    const auto* const form = dynamic_cast<const VfFormBase*>(FormManager::GetInstance().GetDownForm());
    return form && form->IsAlive() &&
           (form->IsBootForm() || dynamic_cast<const VfBootFormEngine*>(&form->Engine()) ||
            dynamic_cast<const VfTitleFormEngine*>(&form->Engine()));
}

bool VfGamePad::HasSiteKey() {
    const std::optional<std::string>& label = GetSoftLabel(ID_SOFT1);
    return label && IsSiteLabel(library::ToLowerCase(*label));
}

// --- A picture ----------------------------------------------------------------------------------------------

void VfGamePad::Draw(Graphics& g) {
    // Emptied before anything can return, so that a key not drawn this time, or a hidden pad,
    // leaves no old place behind.
    leftSoftRect_ = rightSoftRect_ = middleSoftRect_ = Rect::Null;
    if (!touch_) tapCursorKey_ = false;
    // Has to run before DrawGround, which draws the panel from the state settled here. It runs for
    // a hidden pad as well, so a slide still comes to its end.
    if (Config::DEBUG) UpdateDebugPanel();
    if (style_ == Styles::Hide) return;

    // Kept in a local, so that the end of the batch matches its beginning even if the member
    // changes while drawing.
    const bool is_batched = useGLRender_;
    if (is_batched) g.BeginGLRender(true);
    library::Font::PushLocalizeSetting(false);
    g.PushFont(font_);
    // Undoes the setup in reverse order however the function is left, then puts scale and clipping
    // back for whoever draws next.
    const ScopeExit end([&] {
        g.PopFont();
        library::Font::PopLocalizeSetting();
        if (is_batched) g.EndGLRender();
        g.Scale(100);
        g.ClearRenderRect();
    });
    g.SetRenderRect(x_, y_, width_, height_);
    // Must stay ahead of the change of scale, because the band is measured in pixels.
    DrawBand(g);
    g.Scale(scaleRatio_);
    const Rect rect = DrawGround(g);
    if (Config::DEBUG) DrawBuildStamp(g, rect);
    Draw(g, rect);
    if (infomation_) DrawInformation(g);
}

// What the view leaves free above itself, in pixels.
void VfGamePad::DrawBand(Graphics& g) const {
    const int32_t height = VfGameView::GetInstance().GetY() - y_;
    if (height < 1) return;
    // Takes as many of the lowest rows as the band is high, so the picture is stretched only
    // sideways, until the band is taller than the piece.
    Stretch(g, R::System::Keypad(), 0, Rect(0, 0, width_, height), height);
    if (Config::APPLI_TYPE != Config::APPLITYPE_IPHONE) return;
    // Painted over the band, so the strip behind the status bar is black.
    g.FillRect(0, 0, static_cast<float>(width_), static_cast<float>(Canvas::GetInstance().GetStatusBarHeight()),
               Graphics::BLACK);
}

// Draws what lies under the soft keys, and returns their place.
Rect VfGamePad::DrawGround(Graphics& g) {
    const VfGameView& view = VfGameView::GetInstance();
    const int32_t width = GetGameWidth(), bottom = GetGameHeight();
    // Pixels below the view, turned into units: 400 pixels at a ratio of 200 are 200 units.
    const int32_t below = ToInt(static_cast<float>(y_ + height_ - view.GetY() - view.GetHeight()) * 100 / scaleRatio_);
    // The area is all the room below the view, while rect is the pad itself. Plain and Full hang
    // from the top of the area; the other styles stand on the lower edge and may cover the view.
    const Rect area(Offset.X, bottom - below + Offset.Y, width, below);
    Rect rect = area;
    if (style_ == Styles::Plain) {
        rect.Height = padHeight_;
        if (area.Width >= 1 && area.Height >= 1) DrawBackground(g, area);
    } else if (style_ == Styles::Full) {
        rect.Height = SIZE_FULL;
        const RectF box = rect;
        R::System::FullPad().DrawRect(g, box.X, box.Y, box.Width, box.Height, 0, Seb::WrapModes::Scale,
                                      Seb::WrapModes::Scale);
    } else {
        // The overlapping pad grows with the side scale: 44 high at 100, 22 at 50.
        rect.Height = style_ == Styles::Tiny ? 37 : GetSideSoftScale() * 44 / 100;
        rect.Y = bottom - rect.Height;
    }
    // After the background, which would otherwise cover them, and before the soft keys, which Draw
    // adds later.
    if (Config::DEBUG) DrawDebugKeys(g, rect, area);
    return rect;
}

void VfGamePad::DrawBackground(Graphics& g, const Rect& rect) {
    constexpr float SEAM = 0.9f;  // under the view's edge, which seldom lies on a whole unit
    const RectF box = rect;
    // Starts higher by the seam and is taller by the same amount, so the lower edge stays where it
    // was.
    R::System::Keypad().DrawRect(g, box.X, box.Y - SEAM, box.Width, box.Height + SEAM, 1, Seb::WrapModes::Scale,
                                 Seb::WrapModes::Magnify);
}

void VfGamePad::Draw(Graphics& g, const Rect& rect) {
    const bool is_below = style_ == Styles::Plain || style_ == Styles::Full;
    // Plain and Full count from the corner of their rectangle, while Overlap and Tiny use the
    // coordinates of the whole screen. The empty push is there so that the pop below has its
    // partner in both cases.
    is_below ? g.PushOrigin(static_cast<float>(rect.X), static_cast<float>(rect.Y)) : g.PushOrigin();
    const ScopeExit end([&] { g.PopOrigin(); });
    switch (style_) {
    case Styles::Plain: return DrawPlain(g, rect);
    case Styles::Overlap: return DrawOverlap(g, rect);
    case Styles::Tiny: return DrawTiny(g, rect);
    case Styles::Full: return DrawFull(g, rect);
    case Styles::Hide: return;
    }
}

// --- The styles ---------------------------------------------------------------------------------------------

// With the middle of its upper edge there. Without a label there is no key.
void VfGamePad::AddSoftKey(Graphics& g, float x, float y, int32_t id) {
    constexpr std::array KEYS = {Canvas::KEY_SOFT1, Canvas::KEY_SOFT2, Canvas::KEY_SOFT3, Canvas::KEY_SOFT4};
    const std::optional<std::string>& label = GetSoftLabel(id);
    if (!label) return;
    // The middle key stands in for the third or fourth: with only ID_SOFT4 labelled it sends
    // KEY_SOFT4. The index below relies on the ids from ID_SOFT1 to ID_SOFT4 following one
    // another.
    const int32_t slot = id != ID_SOFTM ? id : HasLabel(ID_SOFT3) ? ID_SOFT3 : ID_SOFT4;
    // An empty label is not a missing one: the key is still added, but with false where other keys
    // have true. ID_WEB changes only the id; the key code remains that of the first soft key.
    AddTouch(g, x, y, id == ID_SOFT1 && HasSiteKey() ? ID_WEB : id, library::At(KEYS, slot - ID_SOFT1), !label->empty(),
             nullptr, CENTRE);
}

// Where the developer's keys lie, they have a small one of their own.
bool VfGamePad::CanPull() const {
    // While the developer's keys are in sight, DrawDebugStrip offers ID_PAD_MINI for the same
    // purpose, so this key waits until they are hidden.
    return (!Config::DEBUG || hide_) && plainSize_ != PlainSize::Mini && fullPadCapacity_ && FullPad;
}

// Without the offset this is the resting place, with it the place the key has been moved to. When
// there is nothing to pull, the result is Rect::Null.
Rect VfGamePad::GetPullPadRect(bool offset) const {
    if (!CanPull()) return Rect::Null;
    const auto key = static_cast<Rect>(GetBRect(R::System::Button(), 10));
    const library::Point moved = offset ? pullPadOffset_ : library::Point();
    return {GetGameWidth() / 2 - key.Width / 2 + moved.X, GetGameHeight() - 22 + moved.Y, key.Width, key.Height - 10};
}

void VfGamePad::DrawPlain(Graphics& g, const Rect& rect) {
    const int32_t centred = ToInt(static_cast<float>(rect.Height / 2) - GetBRect(R::System::Button(), 1).Height / 2);
    // A low pad centres its keys, a tall one keeps them near the view. With keys 36 high, a pad of
    // 40 gives 2, while a pad of 80 would give 22 and is held at 7, or at 4 in a debug build to
    // leave room for the strip below.
    const auto y = static_cast<float>(std::min(centred, Config::DEBUG ? 4 : 7));
    const auto width = static_cast<float>(rect.Width), middle = static_cast<float>(rect.Width / 2);
    const float left = HalfKeyWidth(), right = width - left;
    const bool is_mini = plainSize_ == PlainSize::Mini;
    const float below = y + (is_mini ? 30.0f : 32.0f);
    if (ShowsKeys()) {
        AddSoftKey(g, left, y, ID_SOFT1);
        AddSoftKey(g, right, y, ID_SOFT2);
        if (HasSiteKey()) DrawCopyright(g, left, below, is_mini ? ART_SCALE : 0.83f);
        // Only when both have labels do they share the middle, in the two inner quarters: at a
        // width of 410 they are centred on 155 and 255. With one or none, ID_SOFTM takes the
        // middle.
        if (HasLabel(ID_SOFT3) && HasLabel(ID_SOFT4)) {
            AddSoftKey(g, GetDivisionArea(5, width - 5, 0, 1, 4)[2], y, ID_SOFT3);
            AddSoftKey(g, GetDivisionArea(5, width - 5, 0, 2, 4)[2], y, ID_SOFT4);
        } else {
            AddSoftKey(g, middle, y, ID_SOFTM);
        }
    }
    if (IsOnFirstScreens()) DrawVersion(g, right, below, is_mini ? 8 : 10);
    if (!HasLabel(ID_SOFTM) && CanPull()) {
        AddTouch(g, middle, static_cast<float>(rect.Height + pullPadOffset_.Y - 27), ID_PAD, 0, CENTRE);
    }
}

void VfGamePad::DrawOverlap(Graphics& g, const Rect& rect) {
    const RectF box = rect;
    const float k = static_cast<float>(GetSideSoftScale()) / 100, offset = static_cast<float>(Offset.X);
    // The right key mirrors the left. box.Right() already contains the offset, so adding it once
    // more only cancels the one inside left: with offset 10, width 480 and half a key of 37, they
    // lie at 46 and 454, each 36 from its edge.
    const float left = offset + HalfKeyWidth() - 1, right = box.Right() + offset - left;
    const float y = box.Y + static_cast<float>(ToInt(10 * k));
    const bool shows_keys = ShowsKeys();
    if (shows_keys) {
        Seb& plates = R::System::Soft();
        if (HasLabel(ID_SOFT1))
            Draw(g, offset, box.Bottom(), plates, 0, Graphics::ANCHOR_LEFT | Graphics::ANCHOR_BOTTOM);
        if (HasLabel(ID_SOFT2)) {
            const RectF plate = plates.GetBRect(1, 0) * (k * ART_SCALE);
            // Ends on the right edge and is drawn one unit wider, so that no gap shows there.
            Stretch(g, plates, 1,
                    {box.Right() - plate.Width, box.Bottom() - plate.Height, plate.Width + 1, plate.Height});
        }
        isStacked_ = HasLabel(ID_SOFTM);
        // The flag holds only for the keys added in this block; left on, it would affect keys
        // drawn later.
        const ScopeExit end([this] { isStacked_ = false; });
        AddSoftKey(g, left, y, ID_SOFT1);
        AddSoftKey(g, right, y, ID_SOFT2);
        if (HasSiteKey()) DrawCopyright(g, left, y - 8 * k, ART_SCALE);
        AddSoftKey(g, right, y - 34 * k, ID_SOFTM);
    }
    if (!IsOnFirstScreens()) return;
    // The version sits above the second soft key when that is shown, else close to the lower edge.
    DrawVersion(g, right, shows_keys && HasLabel(ID_SOFT2) ? y - 14 * k : box.Bottom() - 9 * k, ToInt(8 * k + 0.1f));
}

void VfGamePad::DrawTiny(Graphics& g, const Rect& rect) {
    const RectF box = rect;
    if (ShowsKeys()) {
        const float width = KeyWidth(), half = width * TINY_SCALE * 0.5f, offset = static_cast<float>(Offset.X);
        const auto add = [&](int32_t place, int32_t id) {
            float x = static_cast<float>(place), y = box.Y;
            g.PushMatrix(library::Matrix::Scale(TINY_SCALE, 1));
            g.BeginLocalCoordination(x, y);
            // Closed in the reverse of the order in which they were opened, once for each key, so
            // that one key's narrowing does not carry over to the next.
            const ScopeExit end([&] {
                g.EndLocalCoordination();
                g.PopMatrix();
            });
            AddSoftKey(g, x, y, id);
        };
        add(ToInt(width - half - 1 + offset) - 20, ID_SOFT1);
        add(ToInt(half + box.Right() - width + offset) + 20, ID_SOFT2);
    }
    if (IsOnFirstScreens()) DrawVersion(g, static_cast<float>(rect.Center().X), box.Bottom() - 9, 8);
}

void VfGamePad::DrawFull(Graphics& g, const Rect& rect) {
    struct CursorKey {
        int32_t id, key;
        float x, y;  // in the picture of the whole pad
    };
    constexpr CursorKey CURSOR_KEYS[] = {{ID_UP, Canvas::KEY_UP, 117, 1},
                                         {ID_DOWN, Canvas::KEY_DOWN, 117, 118},
                                         {ID_LEFT, Canvas::KEY_LEFT, 88, 27},
                                         {ID_RIGHT, Canvas::KEY_RIGHT, 210, 27},
                                         {ID_SELECT, Canvas::KEY_SELECT, 130, 41}};
    DrawWatch(g, 218, 106);
    DrawBattery(g, 219, 106);
    // The table is in the picture's own units, so the places are scaled with the art and fit the
    // keys painted on it.
    for (const CursorKey& key : CURSOR_KEYS) AddTouch(g, key.x * ART_SCALE, key.y * ART_SCALE, key.id, key.key, 0);
    const float left = HalfKeyWidth(), right = static_cast<float>(rect.Width) - left;
    if (ShowsKeys()) {
        AddSoftKey(g, left, 2, ID_SOFT1);
        AddSoftKey(g, right, 2, ID_SOFT2);
        if (HasSiteKey()) DrawCopyright(g, left, 36.5f, 0.83f);
        // With both labels the second row has a key on each side. Otherwise ID_SOFTM takes the
        // right one and the left stays free.
        const bool has_both = HasLabel(ID_SOFT3) && HasLabel(ID_SOFT4);
        if (has_both) AddSoftKey(g, left, 50, ID_SOFT3);
        AddSoftKey(g, right, 50, has_both ? ID_SOFT4 : ID_SOFTM);
    }
    AddTouch(g, 0, static_cast<float>(rect.Height - 27), ID_PAD, 0, 0);
    if (IsOnFirstScreens()) DrawVersion(g, right, 37, 10);
}

// --- Small things on it -------------------------------------------------------------------------------------

std::array<float, 3> VfGamePad::GetDivisionArea(float left, float right, float padding, int32_t index, int32_t max) {
    // A single cell is the whole range. Otherwise four cells from 0 to 100 without padding give
    // {25, 50, 37.5} for index 1: left, right and middle. An index past the end gets the last
    // cell.
    if (max != 1) {
        const float width = (right - left - static_cast<float>(max - 1) * padding) / static_cast<float>(max);
        const float start = (width + padding) * static_cast<float>(std::min(index, max - 1));
        // right comes first, since it is measured from the old left, which the next line moves.
        right = left + static_cast<float>(ToInt(width + start + 0.1f));
        left += static_cast<float>(ToInt(start + 0.1f));
    }
    return {left, right, (left + right) / 2};
}

void VfGamePad::DrawNote(Graphics& g, std::string_view text, float x, float y, int32_t fontSize, int32_t anchor) {
    g.PushFont(fontSize);
    g.SetColor(Graphics::WHITE);
    g.DrawStringBold(text, x, y, DARK, anchor);
    g.PopFont();
}

void VfGamePad::DrawVersion(Graphics& g, float x, float y, int32_t fontSize) {
    // The last two digits are the minor part and keep their zero: 305 reads "ver 3.05".
    const std::string minor = library::StringUtil::FormatString(Config::APPLI_VERSION % 100, 2, U'0');
    DrawNote(g, "ver " + std::to_string(Config::APPLI_VERSION / 100) + "." + minor, x, y, fontSize, CENTRE);
}

void VfGamePad::DrawWatch(Graphics& g, float x, float y) {
    using library::JCalendar;
    constexpr int32_t COLON = 10;
    constexpr int64_t MINUTE = 60000;
    const int64_t now = library::JSystem::CurrentTimeMillis();
    // The calendar is asked only when the time leaves the minute kept in watch_. The first test
    // also catches a clock that was set back.
    if (now < watch_.begin || now >= watch_.end) {
        JCalendar calendar = JCalendar::GetInstance();
        calendar.SetTimeInMillis(now);
        // Goes back to the start of the minute: at 12:34:56.789 it takes off 56789 ms.
        const int64_t begin = now - calendar.Get(JCalendar::SECOND) * 1000 - calendar.Get(JCalendar::MILLISECOND);
        watch_ = {begin, begin + MINUTE, calendar.Get(JCalendar::HOUR_OF_DAY), calendar.Get(JCalendar::MINUTE)};
    }
    Seb& seb = R::System::Watch();
    const auto put = [&](int32_t digit) {
        Draw(g, x, y, seb, digit, Graphics::ANCHOR_RIGHT);
        // Moves left by the width of digit 0, less one, whatever the digit, so the figures do not
        // shift as the time changes. The time is therefore put down from right to left, minutes
        // first.
        x -= GetBRect(seb, 0).Width - 1;
    };
    put(watch_.minute % 10);
    put(watch_.minute / 10);
    const float colon = GetBRect(seb, COLON).Width - 1;
    Draw(g, x - colon / 2, y, seb, COLON, CENTRE);
    x -= colon;
    put(watch_.hour % 10);
    // The hour loses its leading zero, the minutes keep theirs: 9:05.
    if (watch_.hour >= 10) put(watch_.hour / 10);
}

void VfGamePad::DrawBattery(Graphics& g, float x, float y) {
    const library::IApplication& application = library::IApplication::GetCurrentApp();
    Seb& seb = R::System::Battery();
    // The last frame is the charging picture, and the ones before it are the levels. With five
    // frames, an empty battery shows 0, a full one 3 and a charging one 4.
    const int32_t charging = seb.Length() - 1;
    Draw(g, x, y, seb,
         application.IsBatteryCharging() ? charging
                                         : library::Graph::Easing(0, charging - 1, 100, application.GetBattery(), 0));
}

}  // namespace framework
