/*
 * Runs the showroom around one live page. An update turns keys and pointer into the number of the
 * wanted page, passes the pointer to the current one, and then changes pages if the number differs
 * from the one shown. Drawing lays out the paper, the head and the tabs and lets the page draw
 * inside the paper. The scale and places worked out while drawing are kept, and the next update
 * uses them to tell what the pointer touches.
 */
#include "examples/showroom/showroom.h"

#include <algorithm>
#include <string>

#include "examples/showroom/palette.h"
#include "library/media/sound_player.h"

namespace showroom {

namespace {

// In dots. At 400 by 225 they leave the page 384 by 163.
constexpr float HEAD = 22, TABS = 24, MARGIN = 8;

// 16 letters wide and 14 rows high; OnDraw divides by these numbers, so they change together.
constexpr std::string_view PATTERN = R"(
rrrrrrrLrrrrrrrr
rrrrrrLrLrrrrrrr
rrrrrLrrrLrrrrrr
rrrrLrrLrrLrrrrr
rrrLrrLrLrrLrrrr
rrLrrLrrrLrrLrrr
rLrrLrrrrrLrrLrr
LrrLrrrrrrrLrrLr
rLrrLrrrrrLrrLrr
rrLrrLrrrLrrLrrr
rrrLrrLrLrrLrrrr
rrrrLrrLrrLrrrrr
rrrrrLrrrLrrrrrr
rrrrrrLrLrrrrrrr
)";

// Signed, so that steps and limits on page numbers can be worked out in int.
int PageCount() { return static_cast<int>(Pages().size()); }

}  // namespace

void Showroom::OnStart() {
    flower_ = MakePicture(FLOWER);
    pattern_ = MakePicture(PATTERN);
    engine::GetHost().gpu->SetSampling(pattern_, engine::TextureFilter::Point, engine::TextureWrap::Repeat);
}

void Showroom::OnQuit() {
    // The page goes first, while the sound player it may have used is still there.
    page_.reset();
    library::SoundPlayer::Dispose();
}

void Showroom::OnUpdate() {
    const engine::InputState& input = engine::GetHost().input.State();
    // A page that takes the keys gets Escape as well, so it does not quit from there. The pointer
    // is read in any case, which keeps the tabs working.
    if (!page_ || !page_->TakesKeys()) ReadKeys(input);
    ReadPointer(input);
    wanted_ = std::clamp(wanted_, 0, PageCount() - 1);
    if (wanted_ == shown_) return;
    shown_ = wanted_;
    // Lets go of the old page before making the new one. The assignment alone would make the new
    // one first, and both would hold their textures for a moment.
    page_.reset();
    page_ = Pages()[static_cast<std::size_t>(shown_)].make();
}

void Showroom::ReadKeys(const engine::InputState& input) {
    for (int digit = 1; digit <= 9; ++digit) {
        if (input.pressed[static_cast<std::size_t>(engine::KEY_0 + digit)] && digit <= PageCount()) wanted_ = digit - 1;
    }
    // Adding the count less one steps back without going below zero: of 27 pages, 0 goes to 26.
    if (input.pressed[engine::KEY_LEFT]) wanted_ = (wanted_ + PageCount() - 1) % PageCount();
    if (input.pressed[engine::KEY_RIGHT]) wanted_ = (wanted_ + 1) % PageCount();
    if (input.pressed[engine::KEY_ESCAPE]) engine::GetHost().quit_requested = true;
}

void Showroom::ReadPointer(const engine::InputState& input) {
    Pointer pointer = {input.mouse_x, input.mouse_y, input.mouse_pressed[0], input.mouse_held[0]};
    // A finger takes the place of the mouse, and only the first one counts.
    if (!input.touches.empty()) {
        const engine::Touch& touch = input.touches.front();
        pointer = {touch.x, touch.y, touch.phase == engine::TouchPhase::Began, true};
    }
    const float scale = static_cast<float>(scale_);
    pointer.x /= scale;
    // The input counts y from the bottom of the screen, in pixels. With a height of 720 and scale
    // 3, y = 690 becomes 10 dots from the top.
    pointer.y = (screen_bottom_ - pointer.y) / scale;
    const bool has_tabs = tab_width_ > 0 && !(page_ && page_->FillsWindow());
    // The paper's lower edge plus the margin is just where the tabs begin.
    if (pointer.pressed && has_tabs && pointer.y > paper_.y + paper_.height + MARGIN) {
        wanted_ = std::min(static_cast<int>(pointer.x / tab_width_), PageCount() - 1);
    }
    // The page gets positions from the corner of its paper, as when it draws. A press on a tab
    // reaches it too, with y past the paper's height.
    pointer.x -= paper_.x;
    pointer.y -= paper_.y;
    if (page_) page_->Update(pointer);
}

void Showroom::OnDraw() {
    // Returns before a Sheet is made, since making one would begin the GUI for the showroom.
    if (page_ && page_->FillsWindow()) return page_->DrawWindow();
    Sheet sheet;
    scale_ = sheet.Scale();
    screen_bottom_ = static_cast<float>(engine::GetHost().screen->Height());
    const float width = static_cast<float>(sheet.Width()), height = static_cast<float>(sheet.Height());
    paper_ = {MARGIN, HEAD + MARGIN, width - 2 * MARGIN, height - HEAD - TABS - 2 * MARGIN};

    // The source counts in repeats, so one dot of the pattern covers one dot of the sheet at any
    // screen size.
    sheet.Picture(pattern_, {0, 0, width, height}, {0, 0, width / 16, height / 14});
    // The shadow is INK with its alpha replaced by 0x80, about half. It comes before the card,
    // which covers all but its lower and right edges.
    sheet.Fill({paper_.x + 2, paper_.y + 3, paper_.width, paper_.height}, 0x80000000 | (INK & 0xFFFFFF));
    sheet.Card(paper_, PAPER, WHITE, EARTH);
    if (!page_alone_) {
        DrawHead(sheet);
        DrawTabs(sheet);
    }
    if (!page_) return;
    sheet.Enter(paper_);
    page_->Draw(sheet, {0, 0, paper_.width, paper_.height});
    sheet.Leave();
}

void Showroom::DrawHead(Sheet& sheet) {
    const float width = static_cast<float>(sheet.Width());
    sheet.Fill({0, 0, width, HEAD}, RED);
    sheet.Fill({0, 0, width, 1}, VERMILION);
    sheet.Fill({0, HEAD - 4, width, 1}, RED_DARK);
    sheet.Fill({0, HEAD - 3, width, 1}, GOLD_LIGHT);
    sheet.Fill({0, HEAD - 2, width, 1}, GOLD_DARK);
    sheet.Fill({0, HEAD - 1, width, 1}, INK);
    sheet.Picture(flower_, {6, 3, 14, 13});
    // Keeps the index valid while shown_ is below zero.
    const PageEntry& entry = Pages()[static_cast<std::size_t>(std::max(shown_, 0))];
    const std::string number = std::to_string(shown_ + 1) + " / " + std::to_string(PageCount());
    // The dark copy, one dot right and down, goes first and becomes the shadow of the title.
    sheet.Label(entry.title, 27, 3, RED_DEEP, 14);
    sheet.Label(entry.title, 26, 2, WHITE, 14);
    sheet.Label(entry.subtitle, 36 + sheet.LabelWidth(entry.title, 14), 4, GOLD_PALE);
    sheet.Label(number, width - 8 - sheet.LabelWidth(number), 4, GOLD_PALE);
}

void Showroom::DrawTabs(Sheet& sheet) {
    const float width = static_cast<float>(sheet.Width()), top = static_cast<float>(sheet.Height()) - TABS;
    sheet.Fill({0, top, width, TABS}, RED_DEEP);
    sheet.Fill({0, top, width, 1}, INK);
    sheet.Fill({0, top + 1, width, 1}, GOLD_DARK);
    // Not rounded, because ReadPointer divides by the same width to find the tab.
    tab_width_ = width / static_cast<float>(PageCount());
    for (int i = 0; i < PageCount(); ++i) {
        // Edges are cut to whole dots one by one, so the error does not add up along the row. With
        // 400 dots and 27 pages, the second tab runs from 16 to 28.
        const float left = static_cast<float>(static_cast<int>(tab_width_ * static_cast<float>(i))) + 2;
        const float right = static_cast<float>(static_cast<int>(tab_width_ * static_cast<float>(i + 1))) - 1;
        const Box tab = {left, top + 3, right - left, TABS - 5};
        const bool chosen = i == shown_;
        sheet.Card(tab, chosen ? GOLD_LIGHT : WOOD_LIGHT, chosen ? GOLD_PALE : WOOD_PALE,
                   chosen ? GOLD_DARK : WOOD_DARK);
        sheet.LabelCentred(std::to_string(i + 1), tab, INK);
    }
}

}  // namespace showroom
