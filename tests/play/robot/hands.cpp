#include "tests/play/robot/hands.h"

#include <algorithm>
#include <tuple>
#include <utility>

#include "engine/input/input_steps.h"
#include "framework/world/world_component.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/play/game_form.h"
#include "game/save/s.h"
#include "game/shared/macro.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"

namespace robot {

using game::GameView;
using game::RunningGame;
using library::Point;

namespace {

constexpr int32_t ANSWER_FRAMES = 2;  // until the game has drawn what a step did
constexpr int32_t OPENING_FRAMES = 8;
constexpr int32_t SEARCH_KEYS = 150, MAP_TRIES = 16, GRIPS = 8;

std::string ToWords(const Point& pixel) { return std::to_string(pixel.X) + " " + std::to_string(pixel.Y); }

Point ToScreenPixel(const Point& unit) {
    const auto [x, y] = GameView::GetInstance().LocalTouchToScreen(unit.X, unit.Y);
    return {x, y};
}

// Clear of buttons and of where a drag scrolls it: its corners in pixels.
std::pair<Point, Point> GetClearView() {
    constexpr int32_t EDGE = 54, SOFT_KEYS = 85;  // units of the view
    const GameView& view = GameView::GetInstance();
    return {ToScreenPixel({EDGE, EDGE}), ToScreenPixel({view.GetGameWidth() - EDGE, view.GetGameHeight() - SOFT_KEYS})};
}

bool IsInClearView(const Point& pixel) {
    const auto [low, high] = GetClearView();
    return pixel.X >= low.X && pixel.X <= high.X && pixel.Y >= low.Y && pixel.Y <= high.Y;
}

// Neither a button nor a notice hangs over the map there.
bool IsFreeGround(const Point& pixel) {
    const GameView& view = GameView::GetInstance();
    const auto x = static_cast<float>(pixel.X), y = static_cast<float>(pixel.Y);
    return std::ranges::none_of(view.GetComponents(), [&](const auto& area) {
        return area->id != framework::WorldComponent::TID_CAMERA() && view.CheckTouchComponent(*area, x, y);
    });
}

// Changes with whatever a decision does.
auto GetSituation() {
    const bool plays = game::S::Current() != nullptr;
    return std::tuple(RunningGame::Top(), RunningGame::TopName(), plays ? game::S::BuyCount.Value() : 0);
}

// Where a finger takes hold of the cursor. A building that is to be moved is held at its foot.
library::Location GetGrip() {
    const game::GameForm& play = RunningGame::Play();
    const library::Location cursor = play.GetCursorLocation();
    const bool is_picking = play.state_ == game::GameForm::STATE_REPLACE && !play.command_.replaceFrom_;
    const game::Building* const building =
        is_picking ? RunningGame::Map().GetBuildingFromLocation(cursor.Xi, cursor.Yi) : nullptr;
    return building ? building->RightBottom() : cursor;
}

}  // namespace

// --- Steps --------------------------------------------------------------------------------------------------

void Hands::RunFrame() {
    engine::Host& host = game_.Host().host;
    if (host.quit_requested) throw std::runtime_error("The program has ended.");
    host.options.headless = !host.dialogs->IsTextEntryOpen();  // or the engine answers it, thinking nobody is there
    game_.Frames();
    if (on_frame) on_frame();
}

void Hands::Wait(int32_t frames) {
    for (int32_t i = 0; i < frames; ++i) RunFrame();
}

void Hands::WaitFor(const std::function<bool()>& condition, std::string_view what, int32_t most) {
    for (int32_t i = 0; !condition(); ++i) {
        if (i == most) Fail("waited in vain for " + std::string(what));
        RunFrame();
    }
}

void Hands::NoteWait(int64_t until) {
    const int64_t frames = until - noted_frames_;
    if (frames > 0) steps_ += "wait " + std::to_string(frames) + "\n";
}

void Hands::Step(const std::string& line) {
    engine::Host& host = game_.Host().host;
    NoteWait(host.frame);
    steps_ += line + "\n";
    for (engine::InputSteps step(line); !step.IsOver(); RunFrame())
        step.Play(host.dialogs->IsModal() ? host.dialog_input : host.input, host.screen->Height());
    noted_frames_ = host.frame;
    Wait(ANSWER_FRAMES);
}

std::string Hands::TakeSteps() {
    const int64_t now = game_.Host().host.frame;
    NoteWait(now - 1);  // the program ends with the frame of its last step
    noted_frames_ = now;
    return std::exchange(steps_, "") + "quit\n";
}

void Hands::Key(std::string_view name) { Step("key " + std::string(name)); }

void Hands::Click(const Point& pixel) { Step("tap " + ToWords(pixel)); }

void Hands::Drag(const Point& from, const Point& to) { Step("drag " + ToWords(from) + " " + ToWords(to) + " 4"); }

// --- Reading ------------------------------------------------------------------------------------------------

// A whole text counts before a part of one.
std::optional<Point> Hands::Find(std::string_view text) const {
    const std::string wanted = game::Macro::LT(text);
    const engine::DrawnText *whole = nullptr, *part = nullptr;
    for (const engine::DrawnText& drawn : game_.Texts()) {
        if (drawn.text == wanted) whole = &drawn;
        else if (drawn.text.ends_with(wanted)) part = &drawn;
    }
    const engine::DrawnText* const found = whole ? whole : part;
    if (!found) return std::nullopt;
    const float width = game_.Host().host.fonts->Measure(found->face, found->text, found->size, found->style);
    return Point(library::ToInt(found->x + width / 2), library::ToInt(found->y) + found->size / 2);
}

void Hands::Fail(const std::string& what) const {
    std::string report = what + " on " + RunningGame::TopName() + ":";
    std::string_view last;
    for (const engine::DrawnText& drawn : game_.Texts()) {
        if (drawn.text != std::exchange(last, drawn.text)) report += " " + drawn.text;
    }
    throw Stumble(report);
}

// --- Screens ------------------------------------------------------------------------------------------------

void Hands::Tap(std::string_view text) {
    WaitFor([&] { return Sees(text); }, text, OPENING_FRAMES);
    Click(*Find(text));
}

void Hands::TapButton(int32_t id, int32_t value) {
    const library::TouchComponent* const area = GameView::GetInstance().GetComponent(id, value);
    if (!area) Fail("found no button " + std::to_string(id) + "/" + std::to_string(value));
    Click(ToScreenPixel({area->x + area->width / 2, area->y + area->height / 2}));
}

void Hands::Choose(std::string_view text, std::initializer_list<std::string_view> keys) {
    Wait(OPENING_FRAMES);
    for (int32_t i = 0; !Sees(text); ++i) {
        if (i == SEARCH_KEYS) Fail("found no " + std::string(text));
        Key(std::data(keys)[static_cast<std::size_t>(i) % keys.size()]);
    }
    const auto before = GetSituation();
    Tap(text);
    if (GetSituation() == before) Decide();
}

void Hands::ChooseRow(int32_t row) {
    Wait(OPENING_FRAMES);
    for (int32_t i = 0; GameView::Get(GameView::VALUE_SELECT) != row; ++i) {
        if (i == SEARCH_KEYS) Fail("found no row " + std::to_string(row));
        Key("down");
    }
    Decide();
}

// --- The map ------------------------------------------------------------------------------------------------

Point Hands::ToPixel(const Point& place) {
    const library::PointF at(place);
    return ToScreenPixel(Point(RunningGame::App().World().GetScreenPosition(at.X, at.Y - at.H)));
}

// False: it is not well inside the view yet, which has been dragged towards it.
bool Hands::LookAt(const Point& place) {
    const framework::Camera& camera = RunningGame::App().World().Camera;
    for (library::PointF last = library::PointF::Null; !camera.IsFollowingTarget() && last != camera.Position(); Wait())
        last = camera.Position();

    const auto [low, high] = GetClearView();
    const Point goal = ToPixel(place);
    if (IsInClearView(goal)) return true;
    const Point middle = (low + high) / 2, way = middle - goal;
    const Point corner(way.X > 0 ? low.X : high.X, way.Y > 0 ? low.Y : high.Y);
    Point grip = corner;
    for (int32_t i = 1; i < GRIPS && !IsFreeGround(grip); ++i) grip = corner + (middle - corner) * i / GRIPS;
    Drag(grip, {std::clamp(grip.X + way.X / 2, low.X, high.X), std::clamp(grip.Y + way.Y / 2, low.Y, high.Y)});
    return false;
}

void Hands::PointAt(const library::Location& cell) {
    const game::GameMap& map = RunningGame::Map();
    for (int32_t i = 0; i < MAP_TRIES; ++i) {
        if (!LookAt(map.GetCellCenter(cell))) continue;
        const library::Location grip = GetGrip();
        if (grip == cell) return;  // to drag it there would be a click, which decides
        const Point from = ToPixel(map.GetCellCenter(grip)), to = ToPixel(map.GetCellCenter(cell));
        const auto [low, high] = GetClearView();
        const int32_t room = (to.Y - low.Y) * 3 / 4;
        if (IsInClearView(from) && IsFreeGround(from)) Drag(from, to);
        else if (from.Y > high.Y && from.Y - room <= high.Y)
            Drag({low.X, low.Y + room}, low);  // it lies below a button
        else Click(to);
    }
    Fail("could not bring the cursor to " + cell.ToString());
}

void Hands::TapPlace(const Point& place) {
    for (int32_t i = 0; i < MAP_TRIES && RunningGame::IsPlayOnTop(); ++i) {
        if (LookAt(place)) return Click(ToPixel(place));
    }
}

}  // namespace robot
