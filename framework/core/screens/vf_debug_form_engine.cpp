/*
 * Shows a developer menu whose rows are built anew for each frame. PreDraw empties records_, the
 * Add methods fill it while the form draws, and PostDraw works out the page, the selection and the
 * scroll position before it draws the rows. PreUpdate then applies keys to the rows of the last
 * draw. What has to outlast a frame is kept outside the rows: select_, the indices in indexTable_,
 * and the row and scroll position of each page in pageTable_. Rows and pages are known by their
 * names, so these should stay the same from frame to frame.
 */
#include "framework/core/screens/vf_debug_form_engine.h"

#include <algorithm>

#include "framework/core/forms/vf_form_base.h"
#include "framework/ui/widgets/scroll_component.h"
#include "framework/ui/view/vf_game_pad.h"
#include "framework/ui/view/vf_game_view.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/app/touch/touch_option.h"
#include "library/graphics/graphics.h"
#include "library/types/numbers.h"

namespace framework {

using library::Canvas;
using library::Graphics;
using library::Rect;
using library::TouchOption;

namespace {

constexpr int32_t STEP = 16, TOP = 10, FONT_HEIGHT = 10;
constexpr int32_t NAME_X = 20, NAME_WIDTH = 55;
constexpr const char* SCROLL = "debug_scroll";

void DrawString(Graphics& g, const std::string& text, int32_t x, int32_t y) {
    g.DrawString(text, static_cast<float>(x), static_cast<float>(y));
}

void DrawText(Graphics& g, const std::string& text, int32_t x, int32_t y, int32_t width) {
    g.DrawText(text, static_cast<float>(x), static_cast<float>(y), static_cast<float>(width), Graphics::ANCHOR_DEFAULT);
}

}  // namespace

// --- Rows ---------------------------------------------------------------------------------------------------

VfDebugFormEngine::Record& VfDebugFormEngine::Add(Record::Styles style, const std::string& name) {
    // The reference is for filling in the new row at once; the next PreDraw clears the rows and
    // ends it.
    Record& record = records_.emplace_back();
    record.Style = style;
    record.Name = name;
    return record;
}

void VfDebugFormEngine::AddLabel(std::vector<std::string> labels) {
    // std::move is just a cast here, so the name is copied from the first label before the
    // assignment empties the vector.
    Add(Record::Styles::Label, library::At(labels, 0)).Labels = std::move(labels);
}

void VfDebugFormEngine::AddButton(const std::string& name, OnClick onClick) {
    Record& record = Add(Record::Styles::Plain, name);
    record.Clickable = true;
    record.OnClick = std::move(onClick);
}

VfDebugFormEngine::Record& VfDebugFormEngine::AddIndex(const std::string& name, const std::string& indexName,
                                                       int64_t maximum) {
    // try_emplace leaves an existing entry alone. Rows are added again each frame, and a plain
    // assignment would set the player's choice back to 0 every time. Rows of the same name share
    // one index.
    indexTable_.try_emplace(name, 0);
    Record& record = Add(Record::Styles::Index, name);
    record.Value = indexName;
    // The number of choices, not the highest index: 3 allows 0, 1 and 2.
    record.Maximum = maximum;
    return record;
}

void VfDebugFormEngine::AddIndex(const std::string& name, const std::string& indexName, int64_t maximum,
                                 OnIndex onIndexChanged) {
    AddIndex(name, indexName, maximum).OnIndexChanged = std::move(onIndexChanged);
}

void VfDebugFormEngine::AddIndex(const std::string& name, const std::string& indexName, int64_t maximum,
                                 GetValue getter, SetValue setter) {
    // With a getter the index lives with the caller. GetIndexOf asks the getter first, and
    // ChangeIndex writes through the setter, not to indexTable_.
    Record& record = AddIndex(name, indexName, maximum);
    record.GetValue = std::move(getter);
    record.SetValue = std::move(setter);
}

void VfDebugFormEngine::AddIndexButton(const std::string& name, const std::string& indexName, int64_t maximum,
                                       GetValue getter, SetValue setter, OnIndex onClick) {
    AddIndex(name, indexName, maximum, std::move(getter), std::move(setter));
    // The row just added is the last one, so the button part is put on it afterwards.
    records_.back().Clickable = true;
    records_.back().OnClickIndex = std::move(onClick);
}

void VfDebugFormEngine::AddValue(const std::string& name, const std::string& valueName, int64_t minimum,
                                 int64_t maximum, int64_t increment, GetValue getter, SetValue setter) {
    Record& record = Add(Record::Styles::Value, name);
    record.Value = valueName;
    record.Minimum = minimum;
    record.Maximum = maximum;
    record.Increment = increment;
    record.GetValue = std::move(getter);
    record.SetValue = std::move(setter);
}

void VfDebugFormEngine::AddValueButton(const std::string& name, const std::string& valueName, int64_t minimum,
                                       int64_t maximum, int64_t increment, GetValue getter, SetValue setter,
                                       OnClick onClick) {
    AddValue(name, valueName, minimum, maximum, increment, std::move(getter), std::move(setter));
    records_.back().Clickable = true;
    records_.back().OnClick = std::move(onClick);
}

int32_t VfDebugFormEngine::GetIndex(const std::string& name) const {
    // A name that was never added gives 0, the same as a row that was not changed yet.
    const auto index = indexTable_.find(name);
    return index == indexTable_.end() ? 0 : index->second;
}

int64_t VfDebugFormEngine::GetIndexOf(const Record& record) const {
    return record.GetValue ? record.GetValue() : GetIndex(record.Name);
}

std::optional<std::string> VfDebugFormEngine::Current() const {
    // While the rows are being rebuilt, a selected row that was not added yet gives no name.
    if (select_ < 0 || select_ >= GetCount()) return std::nullopt;
    return records_[static_cast<std::size_t>(select_)].Name;
}

void VfDebugFormEngine::SetNotice(const std::string& text) {
    constexpr int32_t FRAMES = 20;
    noticeText_ = text;
    noticeWait_ = FRAMES;
}

// --- Places -------------------------------------------------------------------------------------------------

int32_t VfDebugFormEngine::GetBottom() const {
    // Leaves 20 free at the bottom, or the height of the soft keys and 10 more. With a game height
    // of 240 that is 220 without soft keys and 210 with keys of 20.
    const VfGameView& view = VfGameView::GetInstance();
    const int32_t soft = view.GetSideSoftHeight();
    return view.GetGameHeight() - (soft < 1 ? 20 : soft + 10);
}

int32_t VfDebugFormEngine::ShowNum() const {
    const VfGameView& view = VfGameView::GetInstance();
    const int32_t soft = view.GetSideSoftHeight();
    // Whole rows that fit below the column header. A game height of 240 without header and soft
    // keys gives (240 - 0 - 24) / 16 = 13.
    return (view.GetGameHeight() - GetColumnHeight() - (soft < 1 ? 24 : soft + 14)) / STEP;
}

Rect VfDebugFormEngine::SafeArea() const {
    // The room below the rows, for what a form draws itself. It depends on the rows added so far,
    // so ask after the last one. Five rows without a header put the top at 5 * 16 + 20 = 100.
    const int32_t top = GetColumnHeight() + STEP * std::min(GetCount(), ShowNum()) + 20;
    return {0, top, VfGameView::GetInstance().GetGameWidth(), GetBottom() - top};
}

// --- What the developer does --------------------------------------------------------------------------------

void VfDebugFormEngine::PostInit() {
    const auto bar = std::make_shared<ScrollComponent>(SCROLL, ScrollComponent::Orientations::Vertical,
                                                       ScrollComponent::ScrollStyles::ScrollBar, 0, 100, 10);
    Form()->AddComponent(bar, library::DisplayModes::Float);
    // Positions kept from an earlier opening of the form are dropped.
    pageTable_.clear();
    VfGamePad::GetInstance().CloseDebugPanel();
}

// The counterpart of the closing in PostInit: the panel of the game pad comes back when the menu
// goes.
void VfDebugFormEngine::PreFinish() { VfGamePad::GetInstance().ShowDebugPanel(); }

bool VfDebugFormEngine::PreUpdate() {
    // Comes first, so that a change or a click in the same update goes to the newly selected row.
    MoveSelection();
    if (select_ < 0 || select_ >= GetCount()) return true;
    const Record record = records_[static_cast<std::size_t>(select_)];  // what it calls may change the menu
    if (record.Style == Record::Styles::Index) ChangeIndex(record);
    if (record.Style == Record::Styles::Value) ChangeValue(record);
    // Comes after the change, so a callback that reads the value gets the new one.
    if (record.Clickable && Canvas::GetInstance().GetKeyPulse(Canvas::KEY_SELECT)) Click(record);
    return true;
}

void VfDebugFormEngine::MoveSelection() {
    Canvas& canvas = Canvas::GetInstance();
    const int32_t move = canvas.CheckKeyRepeat(Canvas::KEY_UP) ? -1 : canvas.CheckKeyRepeat(Canvas::KEY_DOWN) ? 1 : 0;
    const int32_t count = GetCount();
    constexpr int32_t MOST_TRIES = 100;  // there may be nothing but labels
    for (int32_t i = 0; i < MOST_TRIES && count > 0; ++i) {
        // Adding count keeps the sum from going negative: up from row 0 of 5 gives (0 - 1 + 5) % 5
        // = 4, and down from row 4 gives 0. Labels are passed over in the direction of the key.
        // Without a key move is 0, and a selected label stays selected.
        select_ = (select_ + move + count) % count;
        if (records_[static_cast<std::size_t>(select_)].Style != Record::Styles::Label) break;
    }
}

void VfDebugFormEngine::ChangeIndex(const Record& record) {
    Canvas& canvas = Canvas::GetInstance();
    const int64_t before = GetIndexOf(record), maximum = record.Maximum;
    int64_t index = before;
    // Wraps at both ends: with a maximum of 3, left from 0 gives 2 and right from 2 gives 0. With
    // a maximum of 1 the index stays the same and no callback is called.
    if (canvas.CheckKeyRepeat(Canvas::KEY_LEFT)) index = library::Mod(index + maximum - 1, maximum);
    if (canvas.CheckKeyRepeat(Canvas::KEY_RIGHT)) index = library::Mod(index + maximum + 1, maximum);
    if (index == before) return;
    // Rows with a setter end here: neither the index by name nor OnIndexChanged is used for them.
    if (record.SetValue) return record.SetValue(index);
    // Stored before the callback, which may ask for the index by name.
    SetIndex(record.Name, static_cast<int32_t>(index));
    if (record.OnIndexChanged) record.OnIndexChanged(static_cast<int32_t>(index));
}

void VfDebugFormEngine::ChangeValue(const Record& record) {
    if (!record.GetValue || !record.SetValue) return;
    Canvas& canvas = Canvas::GetInstance();
    int64_t value = record.GetValue();
    if (canvas.CheckKeyRepeat(Canvas::KEY_LEFT)) value -= record.Increment;
    if (canvas.CheckKeyRepeat(Canvas::KEY_RIGHT)) value += record.Increment;
    // A step beyond the range stops at its end: from 90 with an increment of 30 and a maximum of
    // 100 it goes to 100, and the next step left gives 70. This also runs without a key, so a
    // value outside the range is pulled in as soon as its row is selected. If the limits are
    // crossed, the minimum wins.
    value = std::max(std::min(value, record.Maximum), record.Minimum);
    if (value != record.GetValue()) record.SetValue(value);
}

void VfDebugFormEngine::Click(const Record& record) {
    // Set before the callback, so a notice that the callback sets replaces this one.
    SetNotice(record.Name);
    if (record.OnClick) {
        record.OnClick();
    } else if (record.OnClickIndex) {
        record.OnClickIndex(GetIndex(record.Name));
    }
}

library::TouchValue VfDebugFormEngine::GetTouchValue(int32_t type, int32_t /*index*/) {
    if (type != VfGameView::VALUE_SELECT) return {};
    return select_;
}

bool VfDebugFormEngine::SetTouchValue(int32_t type, int32_t value) {
    if (type != VfGameView::VALUE_SELECT) return false;
    // The row comes from the touch areas that AddTouches laid out. PostDraw clamps it in case the
    // page has become shorter.
    select_ = value;
    return true;
}

// --- What the developer sees --------------------------------------------------------------------------------

bool VfDebugFormEngine::PreDraw(Graphics& g) {
    // The rows of the last frame served PreUpdate until now. From here to PostDraw the form has to
    // add all of its rows again.
    records_.clear();
    const VfGameView& view = VfGameView::GetInstance();
    g.FillRect(0, 0, static_cast<float>(view.GetGameWidth()), static_cast<float>(view.GetGameHeight()), BackColor);
    return true;
}

void VfDebugFormEngine::PostDraw(Graphics& g) {
    std::string key;
    // The names of all rows in order make the key of a page, such as "a,b,". Adding, removing or
    // renaming a row therefore makes another page.
    for (const Record& record : records_) key += record.Name + ",";
    // Has to come before the clamp below, as select_ still belongs to the old page and is stored
    // for it.
    if (key != pageKey_) TurnToPage(key);

    // The inner max keeps the upper limit at 0 for an empty page; std::clamp must not get an upper
    // limit below the lower one.
    select_ = std::clamp(select_, 0, std::max(GetCount() - 1, 0));
    const int32_t first = PlaceScrollBar().Value(), end = std::min(first + ShowNum(), GetCount());
    g.PushFont(FONT_HEIGHT);
    const std::vector<Rect> columns = PlaceColumns();
    for (std::size_t i = 0; i < columns.size(); ++i) {
        g.SetColor(78, 130, 255);
        DrawText(g, columns_[i].label_, columns[i].X, TOP, columns[i].Width);
    }
    for (int32_t row = first; row < end; ++row) {
        // Without a header the first visible row is at 10, the next at 26, whichever row the
        // scroll bar starts with.
        DrawRow(g, row, GetColumnHeight() + TOP + (row - first) * STEP, columns);
    }
    DrawNotice(g);
    g.PopFont();
}

void VfDebugFormEngine::TurnToPage(const std::string& key) {
    auto& bar = library::Deref(Form()->GetComponent<ScrollComponent>(SCROLL));
    // Stored under the old key before that is replaced, so coming back to the page finds the same
    // row and scroll position.
    if (!pageKey_.empty()) pageTable_[pageKey_] = {select_, bar.Value()};
    pageKey_ = key;
    if (key.empty()) {
        bar.Reset();
        select_ = 0;
    } else if (const auto page = pageTable_.find(key); page != pageTable_.end()) {
        // The range of this page goes in before its scroll value, so that the value is not set
        // against the range of the page just left.
        bar.SetRange(0, GetCount(), ShowNum());
        bar.SetValue(page->second.scroll_);
        // A page that is not in the table skips this and keeps the current row, which PostDraw
        // then fits to its length.
        select_ = page->second.select_;
    }
    // A notice belongs to the page where it came up.
    noticeText_.clear();
}

ScrollComponent& VfDebugFormEngine::PlaceScrollBar() {
    auto& bar = library::Deref(Form()->GetComponent<ScrollComponent>(SCROLL));
    const int32_t top = GetColumnHeight() + 1, shown = ShowNum();
    // Set for each draw, since the number of rows and the size of the view can change between
    // frames.
    bar.SetRange(0, GetCount(), shown);
    bar.SetPosition(1, static_cast<float>(top), static_cast<float>(VfGameView::GetInstance().GetGameWidth() - 5),
                    static_cast<float>(GetBottom() - top - 1));
    if (select_ < bar.Value()) bar.SetValue(select_);
    // Scrolls just far enough to show the selected row. With 13 rows shown and the bar at 0,
    // selecting row 13 sets it to 1, and rows 1 to 13 are visible. As this runs for each draw, the
    // bar cannot leave the selected row behind.
    if (select_ >= bar.Value() + shown) bar.SetValue(select_ - shown + 1);
    return bar;
}

std::vector<Rect> VfDebugFormEngine::PlaceColumns() const {
    int32_t free = VfGameView::GetInstance().GetGameWidth() - 35, shares = 0;
    // Columns of width -1 share what the fixed ones leave. In a game width of 240 there are 205 to
    // give out; widths 50, -1 and -1 leave 155, so the two get 77 each and the columns start at
    // 20, 70 and 147.
    for (const Column& column : columns_) column.width_ == -1 ? ++shares : free -= column.width_;
    std::vector<Rect> places;
    int32_t x = NAME_X;
    for (const Column& column : columns_) {
        // The division is reached just for a column of width -1, so shares is at least 1 here.
        const int32_t width = column.width_ == -1 ? free / shares : column.width_;
        places.emplace_back(x, 0, width, 0);
        x += width;
    }
    return places;
}

void VfDebugFormEngine::DrawRow(Graphics& g, int32_t index, int32_t y, const std::vector<Rect>& columns) const {
    constexpr int32_t INDEX_X = 101, VALUE_X = 103, VALUE_END = 179;
    const Record& record = records_[static_cast<std::size_t>(index)];
    std::optional<std::string> value = record.Value;
    // Without columns a label row still shows two texts, the first as its name and the second in
    // the place of the value.
    if (!value && columns.empty() && record.Labels.size() >= 2) value = record.Labels[1];
    std::string number;
    if (record.Style == Record::Styles::Index) {
        const std::string maximum = std::to_string(record.Maximum);
        number = std::to_string(GetIndexOf(record) + 1);
        // Pads the number to the width of the maximum, so the brackets do not jump: index 4 of 12
        // shows as "[ 5/12]". The min keeps the unsigned difference from wrapping if a getter
        // returns a number longer than the maximum.
        number.insert(0, maximum.size() - std::min(maximum.size(), number.size()), ' ');
        number = "[" + number + "/" + maximum + "]";
    }
    const bool is_alone = record.Style == Record::Styles::Plain || record.Style == Record::Styles::Label;
    const int32_t width = VfGameView::GetInstance().GetGameWidth();
    // A row with nothing beside its name may use the full width; otherwise the name has to end
    // before the arrow and the number.
    const int32_t name_width = is_alone && !value && number.empty() ? width - 35 : NAME_WIDTH;

    g.SetColor(FontColor);
    if (index == select_) DrawString(g, "○", 5, y + 1);
    if (!columns.empty() && !record.Labels.empty()) {
        // Stops at the shorter of the two lists: surplus labels are left out and surplus columns
        // stay empty.
        for (std::size_t i = 0; i < std::min(columns.size(), record.Labels.size()); ++i) {
            DrawText(g, record.Labels[i], columns[i].X, y + 1, columns[i].Width);
        }
    } else {
        DrawText(g, record.Name, NAME_X, y + 1, name_width);
    }
    DrawString(g, number, INDEX_X, y + 1);
    // The value starts behind the number, however wide that is, and still ends at VALUE_END.
    const int32_t value_x = VALUE_X + g.StringWidth(number);
    if (value) DrawText(g, *value, value_x, y + 1, VALUE_END - value_x);
    AddTouches(g, index, y, name_width);
    // Takes the colour of the text but puts 32 in the top byte, whatever FontColor has there.
    g.FillRect(0, static_cast<float>(y + 14), static_cast<float>(width - 15), 0.5F, (FontColor & 0xFFFFFF) | 32U << 24);
}

void VfDebugFormEngine::AddTouches(Graphics& g, int32_t index, int32_t y, int32_t width) const {
    const Record& record = records_[static_cast<std::size_t>(index)];
    if (record.Style == Record::Styles::Label) return;
    // Type and row travel in one number, which SetTouchValue gets back as two, so row numbers must
    // not reach into the bits of VALUE_SELECT.
    const int32_t value = VfGameView::VALUE_SELECT | index;
    VfGameView::AddTouch(
        g, VfGameView::ID_DLGSEL, NAME_X, y, width, 12, value,
        TouchOption::Create(record.Clickable ? TouchOption::FLAG_MARKER | TouchOption::FLAG_TOUCH_LIGHT : 0));
    if (record.Style == Record::Styles::Plain) return;
    constexpr int32_t NARROWER = -25;  // the arrows leave the name and the scroll bar their room
    // Changes between 0 and 1 every five frames. The left arrow subtracts it and the right one
    // adds it, so both move outward together.
    const auto step = static_cast<float>(library::IApplication::TotalFrames() / 5 % 2),
               middle = static_cast<float>(y + 6);
    VfGameView::AddTouch(g, VfGameView::ID_ARROWPRESS_L, 86 - step, middle, value,
                         TouchOption::Create()->Margin(NARROWER, 0, 0, 0));
    VfGameView::AddTouch(g, VfGameView::ID_ARROWPRESS_R, 194 + step, middle, value,
                         TouchOption::Create()->Margin(0, NARROWER, 0, 0));
}

void VfDebugFormEngine::DrawNotice(Graphics& g) {
    if (noticeText_.empty()) return;
    const VfGameView& view = VfGameView::GetInstance();
    const int32_t side = view.GetSideSoftWidth(),
                  bottom = view.GetGameHeight() - (view.GetSideSoftHeight() < 1 ? 1 : 6);
    g.SetColor(FontColor);
    g.DrawText(noticeText_, static_cast<float>(side), static_cast<float>(bottom),
               static_cast<float>(view.GetGameWidth() - 2 * side), Graphics::ANCHOR_CENTER | Graphics::ANCHOR_BOTTOM);
    // Compares the count before lowering it: set to 20, the notice is drawn 20 times and cleared
    // after the last. Time is counted in draws, not updates.
    if (noticeWait_-- <= 1) noticeText_.clear();
}

}  // namespace framework
