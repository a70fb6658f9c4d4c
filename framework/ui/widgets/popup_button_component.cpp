/*
 * Runs a row of buttons from a single clock, openTime_, which counts up while the row is open and
 * down to zero while it closes. OnDraw advances the clock, derives state and button heights from
 * it, creates the swipe row when it is first needed and drops it once hidden. The row's items
 * refer to buttons by index, so the two lists must keep the same order. Models are shared by all
 * instances and are looked up by id.
 */
#include "framework/ui/widgets/popup_button_component.h"

#include <algorithm>
#include <utility>

#include "framework/ui/r.h"
#include "framework/ui/widgets/swipe_component.h"
#include "framework/ui/view/vf_game_view.h"
#include "framework/core/vf_util.h"
#include "library/graphics/graphics.h"
#include "library/io/system/jsystem.h"
#include "library/types/graph.h"
#include "library/types/scope_exit.h"

namespace framework {

using library::Graph;
using library::Graphics;
using library::JSystem;
using library::Rect;
using library::TextContents;

namespace {

constexpr int32_t CELL = 50;                  // of the row
constexpr int64_t RISE = 325, SETTLED = 425;  // ms of a button: it is at the top; it has sunk back a little

// A deque keeps its elements in place when one is added at the end, so pointers from Model()
// outlast further Regist calls, though not InitClass.
std::deque<PopupButtonComponent::ButtonModel>& Models() {
    static std::deque<PopupButtonComponent::ButtonModel> models;
    return models;
}

Rect GetBounds(const PopupButtonComponent::Button& button) { return R::Component::PopupBtn().GetBRect(button.Image()); }

}  // namespace

void PopupButtonComponent::InitClass() {
    Models().clear();
    CreateTouchArea(TOUCH_BACK, &PopupButtonComponent::OnTouchBack);
}

int32_t PopupButtonComponent::Regist(TextContents text, int32_t image) {
    // The id is the count before the insertion and thus the index, which Model() relies on.
    Models().push_back({static_cast<int32_t>(Models().size()), std::move(text), image});
    return Models().back().Id;
}

PopupButtonComponent::PopupButtonComponent(std::string name, std::any option) : ComponentBase(std::move(name)) {
    Option = std::move(option);
}

// --- Buttons ------------------------------------------------------------------------------------------------

const PopupButtonComponent::ButtonModel* PopupButtonComponent::Button::Model() const {
    return Id >= 0 && Id < std::ssize(Models()) ? &library::At(Models(), Id) : nullptr;
}

void PopupButtonComponent::Button::SetEnable(bool enable) {
    enable_ = enable;
    if (!parent_->swipeBox_) return;
    // Copies the flags of all buttons to the row. Without a row nothing is lost, since AddToRow
    // takes the flag over later.
    for (const auto& item : parent_->swipeBox_->Items()) {
        item->Enable = library::At(parent_->buttons_, item->Index).enable_;
    }
}

PopupButtonComponent::Button& PopupButtonComponent::Add(int32_t id) {
    // References handed out earlier stay valid when the deque grows at its end; Clear ends them.
    Button& button = buttons_.emplace_back(*this, id);
    if (swipeBox_) AddToRow(button);
    return button;
}

void PopupButtonComponent::Clear() {
    // The row goes first, because its items point into buttons_ by index.
    DropRow();
    buttons_.clear();
    CancelDecide();
}

PopupButtonComponent::Button* PopupButtonComponent::DecidedButton() {
    return DecidedIndex >= 0 && DecidedIndex < Count() ? &library::At(buttons_, DecidedIndex) : nullptr;
}

// --- Opening and closing ------------------------------------------------------------------------------------

void PopupButtonComponent::SetOpen(bool open) {
    open_ = open;
    // Restarts the clock, so that time spent undrawn does not count as movement.
    lastTime_ = JSystem::CurrentTimeMillis();
    CancelDecide();
    if (swipeBox_) swipeBox_->Selectable = open;
}

void PopupButtonComponent::Open(bool skip) {
    SetOpen(true);
    // The time at which State() turns to Show: 3 * 50 + 650 = 800 ms for three buttons. Without
    // skip, opening goes on from wherever a closing had got to.
    if (skip) openTime_ = Count() * SHIFT_TIME + OPEN_TIME;
}

void PopupButtonComponent::Close(bool skip) {
    SetOpen(false);
    // However long the row was open, three buttons take at most 3 * 50 + 350 = 500 ms to close.
    openTime_ = skip ? 0 : std::min(openTime_, Count() * SHIFT_TIME + CLOSE_TIME);
}

PopupButtonComponent::States PopupButtonComponent::State() const {
    if (open_) return openTime_ < Count() * SHIFT_TIME + OPEN_TIME ? States::Open : States::Show;
    return openTime_ > 0 ? States::Close : States::Hide;
}

void PopupButtonComponent::OnTouchBack(const library::TouchEvent& event) {
    if (AutoClose && event.type == library::TouchEvent::TYPE_DOWN) Close();
}

// --- The row ------------------------------------------------------------------------------------------------

void PopupButtonComponent::MakeRow(int32_t margin) {
    const auto draw = [this](Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height,
                             const SwipeComponent::Item& item) {
        DrawButton(g, {x, y, width, height}, library::At(buttons_, item.Index));
    };
    swipeBox_ =
        AddComponent(std::make_shared<SwipeComponent>(
                         Name() + "_swipe", SwipeComponent::Layout{.item = {CELL, CELL}, .margin = margin}, draw),
                     library::DisplayModes::Manual);
    swipeBox_->OnDecided = [this](SwipeComponent& /*row*/, const SwipeComponent::Item& item) {
        DecidedIndex = item.Index;
        // Close only turns the clock round; the row survives until OnDraw finds it hidden, so it
        // is not disposed of inside its own callback. Close also resets DecidedIndex, which
        // therefore stays set only if the hook returns false.
        if (OnDecided(library::At(buttons_, item.Index))) Close();
        return false;
    };
    for (const Button& button : buttons_) AddToRow(button);
}

void PopupButtonComponent::AddToRow(const Button& button) {
    const Rect bounds = GetBounds(button);
    swipeBox_->AddItem({}, bounds.Width, bounds.Height).Enable = button.Enable();
}

void PopupButtonComponent::DropRow() {
    // The member is emptied before Dispose runs, so nothing called from there finds the old row.
    if (const auto row = std::exchange(swipeBox_, nullptr)) row->Dispose();
}

void PopupButtonComponent::LiftButtons() {
    for (const auto& item : swipeBox_->Items()) {
        // Each button lags 50 ms behind the one before. At an openTime_ of 400, button 0 is
        // sinking back, button 2 is at 300 and still rising, and button 8 is at 0 and invisible.
        // In closing, the last button vanishes first.
        const int64_t time = std::min(openTime_ - SHIFT_TIME * item->Index, SETTLED), height = item->Height;
        item->Visible = time > 0;
        // The second easing spans 325 ms, but time stops at SETTLED, 100 ms into it, so the button
        // sinks only part of its height.
        item->OffsetY = static_cast<int32_t>(time < RISE ? Graph::Easing(height, int64_t{0}, RISE, time, 80)
                                                         : Graph::Easing(int64_t{0}, height, RISE, time - RISE, -80));
    }
}

void PopupButtonComponent::OnDraw(Graphics& g, float x, float y, float width, float height) {
    if (buttons_.empty()) return;
    const int64_t now = JSystem::CurrentTimeMillis();
    // A clock that was set back counts as no time.
    const int64_t elapsed = std::max<int64_t>(now - std::exchange(lastTime_, now), 0);
    openTime_ = open_ ? openTime_ + elapsed : std::max<int64_t>(openTime_ - elapsed, 0);
    if (State() == States::Hide) return DropRow();

    int32_t total = 0;
    for (const Button& button : buttons_) total += GetBounds(button).Width;
    // Buttons overlap by 3 when they do not fit with gaps of 1. Five of 60 in a width of 300 would
    // need 304, and so take 300 - 12 = 288.
    const int32_t gaps = Count() - 1, margin = width < total + gaps ? -3 : 1;
    total += margin * gaps;
    if (!swipeBox_) MakeRow(margin);
    swipeBox_->Scollable = VfGameView::GetInstance().GetGameWidth() < total;
    LiftButtons();

    const float row_width = std::min<float>(total, width), row_height = swipeBox_->ItemArea().Height;
    // Centred, but kept inside the width. With x at 0 and a width of 240, a total of 200 starts at
    // 20, while one of 300 is cut to 240 and starts at 0.
    swipeBox_->SetPosition(VfUtil::Clamp(width * 0.5F + x - total / 2, 0, width - row_width), y + height - row_height,
                           row_width, row_height);
    g.PushOrigin(0, 0, false);
    const library::ScopeExit restore([&g] { g.PopOrigin(); });
    swipeBox_->Draw(g);
    // Reached only while the row is seen, as a hidden one has returned above.
    VfGameView::AddTouch(TOUCH_BACK, library::TouchOption::Create(library::TouchOption::FLAG_THROUGH));
}

void PopupButtonComponent::DrawButton(Graphics& g, const Rect& area, Button& button) {
    // Both branches push, so the pop below has its match.
    button.Enable() ? g.PushBlendMode() : g.PushBlendMode(Graphics::BLEND_GRAYSCALE, 0);
    R::Component::PopupBtn().Draw(g, area.X, area.Y, button.Image(), -1);
    g.PopBlendMode();
    if (const ButtonModel* const model = button.Model(); model && model->Text.Text()) {
        // A copy, because the defaults filled in below must not stick to the shared model.
        TextContents label = model->Text;
        if (label.IsSizeDefault()) label.SetFontSize(14);
        if (label.IsColorDefault()) label.SetColor(Graphics::WHITE);
        if (label.IsStyleDefault()) label.SetStyle(TextContents::Styles::Shadow);
        label.Draw(g, area.X + (area.Width - 13) / 2 + TextOffset.X, area.Y + TextOffset.Y, Graphics::ANCHOR_CENTER);
    }
    OnItemRender(g, area.X, area.Y, area.Width, area.Height, button);
}

}  // namespace framework
