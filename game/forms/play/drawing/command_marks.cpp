// Around the cursor while the player gives a command: its buttons, its price, and hints at the screen's edges.
#include <algorithm>

#include "framework/world/world_component.h"
#include "game/data/chip_model.h"
#include "game/data/item_data.h"
#include "game/data/monster_data.h"
#include "game/forms/parts/game_pad.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/play/drawing/hud.h"
#include "game/forms/play/game_form.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/app_draw.h"
#include "game/shared/draw_scopes.h"
#include "game/shared/g_util.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"
#include "game/town/map/map_chip.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/app/touch/touch_event.h"
#include "library/media/balloon.h"
#include "library/media/seb.h"
#include "library/types/graph.h"

namespace game::hud {

using library::Graphics;
using library::Point;
using library::PointF;
using library::Seb;
using library::TouchEvent;

namespace {

constexpr int32_t MIDDLE_CENTER = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

constexpr float BUTTON_PITCH = 40, BUTTON_DROP = 50, PRICE_DROP = 22;  // below the cursor
// The pressed scale is 1.1 times the normal one (0.67 × 1.1 = 0.737), so a held button swells by a
// tenth.
constexpr float BUTTON_SCALE = 0.67f, PRESSED_BUTTON_SCALE = 0.737f;
constexpr int32_t BUTTON_SHIKIGAMI = 8, BUTTON_SHIKIGAMI_BACK = 9;  // frames; the others' are their commands
constexpr int32_t MONSTER_FRONT = 2;
constexpr int32_t MOOD_CIRCLE = 1;

// Made afresh for one drawing: the constructor works out the cell, its chip and two points on the
// screen, and Draw() only reads them. Members are initialized in the order of their declaration,
// whatever the list says. PlaceMarks() reads form_, height_ and cursor_, so marks_ has to stay
// declared after them.
class CommandMarks {
public:
    // The floor height goes in as H, which ToScreen takes off Y, so the cursor's point rises with
    // its ground. Outside the map there is no chip and the height counts as 0.
    CommandMarks(GameForm& form, Graphics& g)
        : form_(form),
          g_(g),
          map_(form.apdat_->Map()),
          cell_(form.GetCursorLocation()),
          chip_(map_.GetMapChipFromLocation(cell_)),
          width_(static_cast<float>(form.view_->GetGameWidth())),
          height_(static_cast<float>(form.view_->GetGameHeight())),
          cursor_(ToScreen(form, map_.GetCellCenter(cell_) + Point(0, 0, chip_ ? chip_->GetFloorHeight() : 0))),
          marks_(PlaceMarks()) {}

    // What comes later lies over what came before, so the circle and the edge hints stay beneath
    // the buttons, and prices come last. IsPlacing() is asked before buildModel_ is followed, and
    // CanDevelop() before DrawDevelopCost() follows its area; keep these tests in front.
    void Draw() const {
        if (form_.IsPlacing() && form_.command_.buildModel_->Check(ChipModel::FLAG_GARDEN)) DrawMoodCircle();
        if (form_.IsDraggingCursor()) DrawEdgeBars();
        if (form_.ShowsGoodPlaces()) DrawGoodMarkers();
        if (form_.IsActive()) DrawButtons();
        if (Is(GameForm::STATE_BUILD) || Is(GameForm::STATE_BUILD_RANGE)) DrawBuildCost();
        if (Is(GameForm::STATE_SUMMON) && form_.summoning_.selectSummonId_ != Summoning::PICK_UP) DrawSummonCost();
        if (Is(GameForm::STATE_DEVELOP) && CanDevelop(map_, cell_)) DrawDevelopCost();
    }

private:
    bool Is(const GameForm::Setting& state) const { return form_.state_ == state; }

    // How far a garden pleases: one cell all around.
    void DrawMoodCircle() const {
        // The counter moves on before the test for a chip, so the opening animation runs on even
        // while the cursor is outside the map.
        const auto frame = static_cast<float>(form_.display_.moodCircleFrame_++);
        if (!chip_) return;
        const ChipModel& model = *form_.command_.buildModel_;
        const library::Size size = model.GetSize(form_.command_.buildFrame_);
        // Goes from the middle of the cursor's cell to the middle of the footprint. A size of 1×1
        // moves nothing, 2×2 moves up by STEP_Y, and 2×1 moves left by half of STEP_X and up by
        // half of STEP_Y.
        Point center = chip_->GetCenter() - Point(GameMap::STEP_X * (size.Width - size.Height) / 2,
                                                  GameMap::STEP_Y * (size.Width + size.Height - 2) / 2);
        if (model.Core()->CheckSpace(form_.command_.buildFrame_)) center.H = chip_->GetFloorHeight();
        if (model.Check(ChipModel::FLAG_LARGE_BUILD)) center.Y -= GameMap::STEP_Y;

        Seb& circle = R::Game::Circle();
        // The wanted width on the screen, with the zoom as a percentage. At zoom 100 a garden of
        // width 1 gives 4 × STEP_X, which is two cells across.
        const auto span =
            static_cast<float>(2 * GameMap::STEP_X * (size.Width + 1) * form_.world_->Camera.Zoom()) / 100;
        // At least 1, because the scale below divides by it.
        const auto own_span = static_cast<float>(std::max(circle.GetBRect(MOOD_CIRCLE).Width, 1));
        // The eased factor goes from 3 to 1, so the circle shrinks onto its place. Multiplying by
        // span / own_span turns the picture's own width into the wanted one.
        const ScaleScope scale(g_, library::Graph::Easing(3.f, 1.f, 5.f, frame, 80.f) * span / own_span);
        const PointF at = ToScreen(form_, center);
        circle.DrawAnchor(g_, at.X, at.Y, MOOD_CIRCLE, MIDDLE_CENTER);
    }

    // Where a dragged building pushes the view along.
    void DrawEdgeBars() const {
        const framework::Camera::MoveCursorResult& push = form_.moveCursor_;
        const library::RectF screen = push.Screen;
        // A bar is stretched along its edge and keeps its own thickness across it, so the two
        // lambdas pass these modes in opposite order.
        constexpr auto STRETCH = Seb::WrapModes::Magnify, KEEP = Seb::WrapModes::Clamp;
        const auto level_bar = [&](int32_t dir, float y) {
            R::Game::TouchScrBar().DrawRect(g_, 0, y, width_, -1, dir, STRETCH, KEEP);
            R::Game::TouchScrArrow().Draw(g_, width_ / 2, y, dir, -1);
        };
        const auto upright_bar = [&](int32_t dir, float x) {
            R::Game::TouchScrBar().DrawRect(g_, x, screen.Y, -1, screen.Height, dir, KEEP, STRETCH);
            R::Game::TouchScrArrow().Draw(g_, x, screen.Center().Y, dir, -1);
        };
        // The four tests are independent, so two bars can show at once in a corner. The level bars
        // keep to the top and bottom of the push area, while the upright ones stand at the sides
        // of the view.
        if (push.TouchScreenUp()) level_bar(library::Dir::UP, screen.Y);
        if (push.TouchScreenRight()) upright_bar(library::Dir::RIGHT, width_);
        if (push.TouchScreenDown()) level_bar(library::Dir::DOWN, screen.Bottom());
        if (push.TouchScreenLeft()) upright_bar(library::Dir::LEFT, 0);
    }

    // They point to the good places that lie outside the view.
    void DrawGoodMarkers() const {
        // Markers are held inside this frame. In a view of 240×400 it runs from 4 to 236 across
        // and from 21 to 379 down. std::clamp below needs its lower bound not to exceed the upper,
        // so the view must be at least 8 wide and 42 high.
        const library::RectF safe(4, 21, width_ - 8, height_ - 42);
        // Wider than the frame by 20 at each side, 15 above and 10 below. A place that is only
        // just past the frame counts as seen and gets no marker.
        const library::RectF seen(safe.X - 20, safe.Y - 15, safe.Width + 40, safe.Height + 25);
        // Changes between 0 and 1 every ten frames: 0 for frames 0 to 9, 1 for frames 10 to 19.
        const auto bob = static_cast<float>(library::IApplication::TotalFrames() / 10 % 2);
        for (const BuildHints::GoodMarker& marker : form_.hints_.buildGoodMarkers_) {
            const PointF at = ToScreen(form_, marker.position);
            if (seen.Contains(at.X, at.Y)) continue;
            R::Game::FengshuiMarker().Draw(g_, std::clamp(at.X, safe.X, safe.Right()),
                                           std::clamp(at.Y, safe.Y, safe.Bottom()) + bob, marker.value - 1, -1);
        }
    }

    // --- Buttons ----------------------------------------------------------------------------------------------

    // Building says itself why it refuses a place, so its button is always there.
    bool IsEnabled(int32_t command) const {
        // Only the OK button depends on the place. Other commands are enabled wherever the cursor
        // is, except BUILDCMD_NONE, which never is.
        if (command != GameForm::BUILDCMD_OK) return command != GameForm::BUILDCMD_NONE;
        if (Is(GameForm::STATE_DEVELOP)) return CanDevelop(map_, cell_);
        if (Is(GameForm::STATE_SUMMON)) return form_.CheckSummon(cell_);
        if (!Is(GameForm::STATE_DESTRUCT)) return true;
        // Once a start has been set, the cell only has to be on the lot, whatever stands there.
        // Before that, the chip itself must be one that can be torn down now.
        return form_.command_.buildRoadStart_ ? map_.CheckLot(cell_.Xi, cell_.Yi) : CanDestructNow(chip_);
    }

    // At the cursor, or as near to it as the buttons are whole on the screen, above the bar and beside what stands on it.
    PointF PlaceMarks() const {
        constexpr float HALF_BUTTON = 17, GAP = 3, KEYS = 70;  // these, from the lower edge
        constexpr int32_t PORTRAIT = 42;                       // on the bar, of the chosen shikigami
        const auto count = static_cast<float>(form_.GetBuildCommand().size());
        // Without buttons nothing has to be kept on the screen, so a price stays right at the
        // cursor.
        if (count == 0) return cursor_;
        const Seb& bar = Is(GameForm::STATE_SUMMON) ? R::Battle::SummonBar() : R::Com::Btmbar();
        // With a height of 400 and a bar of 30 this is 300. The buttons' middles are then at 350
        // and their lower edges at 367, which leaves the gap of 3 above the bar at 370.
        const float lowest = height_ - static_cast<float>(bar.GetBRect(0).Height) - GAP - HALF_BUTTON - BUTTON_DROP;
        // Reach is half the width of the whole row with its margin: for three buttons 40 × 2 / 2 +
        // 17 + 3 = 60.
        const float y = std::min(cursor_.Y, lowest), reach = BUTTON_PITCH * (count - 1) / 2 + HALF_BUTTON + GAP;
        int32_t left = 0, free = form_.view_->GetGameWidth();
        // Only a row that comes down among the soft keys has to give way to them. At a key scale
        // of 100 that means less than 70 between the buttons' lower edges and the foot of the
        // view; higher up the full width is free.
        if (height_ - y - BUTTON_DROP - HALF_BUTTON < KEYS * static_cast<float>(GameView::GetSideSoftScale()) / 100) {
            form_.view_->GetBottomSize(left, free);
            if (Is(GameForm::STATE_SUMMON)) left += PORTRAIT, free -= PORTRAIT;
        }
        // The left limit is applied last, so it wins when the room is too narrow for the row. With
        // left 0, free 100 and a reach of 60, the inner step gives at most 40 and the outer one
        // 60. std::clamp would not do here, as its bounds could cross.
        return {
            std::max(std::min(cursor_.X, static_cast<float>(left + free) - reach), static_cast<float>(left) + reach),
            y};
    }

    void DrawButtons() const {
        const std::span<const int32_t> commands = form_.GetBuildCommand();
        // The middle of the first button, so that the row is centred on marks_: three buttons
        // start at -40, two at -20.
        PointF at = marks_ + PointF(BUTTON_PITCH * (1 - static_cast<float>(commands.size())) / 2, BUTTON_DROP);
        for (const int32_t command : commands) {
            DrawButton(command, at);
            DrawKeyHint(command, at);
            at.X += BUTTON_PITCH;
        }
    }

    void DrawButton(int32_t command, const PointF& at) const {
        // While forceTouch_ is set, an enabled button keeps its normal colours but neither looks
        // pressed nor adds a touch area.
        const bool is_enabled = IsEnabled(command), takes_touch = is_enabled && !form_.drag_.forceTouch_;
        const bool is_pressed = takes_touch && form_.view_->CheckTouch(GameView::ID_BUILDCMD, command);
        const float scale = is_pressed ? PRESSED_BUTTON_SCALE : BUTTON_SCALE;
        // BUILDCMD_NONE borrows the picture of the rotation button. As it is never enabled, it
        // shows in grey.
        const int32_t frame = command == GameForm::BUILDCMD_SHIKIGAMI ? BUTTON_SHIKIGAMI
                              : command == GameForm::BUILDCMD_NONE    ? GameForm::BUILDCMD_ROT
                                                                      : command;
        Seb& buttons = R::Game::BuildCommand();
        {
            const ScaleScope scaled(g_, scale);
            // Holds one of the two blends or none, and gives it up at the end of the block, after
            // the chosen shikigami has been drawn under it too.
            std::optional<BlendScope> tint;
            if (is_pressed) tint.emplace(g_, Graphics::BLEND_COLOR, Rgb(255, 255, 255, 128));
            else if (!is_enabled) tint.emplace(g_, Graphics::BLEND_GRAYSCALE, 0);
            buttons.DrawAnchor(g_, at.X, at.Y, frame, MIDDLE_CENTER);
            if (command == GameForm::BUILDCMD_SHIKIGAMI) DrawChosenShikigami(at);
        }
        if (!takes_touch) return;
        // The scale scope has ended here, so the box is scaled by hand to match the picture. The
        // area carries the same id and command that CheckTouch asks for above.
        const library::RectF box = buttons.GetBRect(frame) * scale;
        const auto press = [](GameForm& play, const TouchEvent& e) { play.OnTouchCommand(e); };
        GameView::AddTouch(g_, GameView::ID_BUILDCMD, at.X - box.Width / 2, at.Y - box.Height / 2, box.Width,
                           box.Height, command, OnTouch(form_, press));
    }

    // Runs inside DrawButton's scopes, so it shares the scale and the tint of its button.
    void DrawChosenShikigami(const PointF& at) const {
        Seb& buttons = R::Game::BuildCommand();
        // The button's picture is drawn as the shape of the clip; the back and the monster after
        // it show only within that shape. ClearFigureClip() must follow, or later drawing would be
        // cut as well, beginning with the number below.
        g_.SetFigureClipBegin(true);
        buttons.DrawAnchor(g_, at.X, at.Y, BUTTON_SHIKIGAMI, MIDDLE_CENTER);
        g_.SetFigureClipEnd();
        buttons.DrawAnchor(g_, at.X, at.Y, BUTTON_SHIKIGAMI_BACK, MIDDLE_CENTER);
        if (const MonsterData* const shikigami = MonsterData::FromId(form_.summoning_.selectSummonId_)) {
            // Dividing by BUTTON_SCALE cancels the button's own scale, so the monster is fitted by
            // its own factor. On a pressed button 0.737 / 0.67 leaves 1.1, and it grows along with
            // the button.
            const ScaleScope fitted(g_, AppDraw::GetFitScale(*shikigami) / BUTTON_SCALE);
            AppDraw::DrawMonster(g_, at.X, at.Y + 5, MONSTER_FRONT, 0, shikigami);
        }
        g_.ClearFigureClip();

        const std::vector<int32_t>& own = form_.summoning_.summonList_;
        // Counted from 1: the third of five summons is written as "3a5".
        const auto place = std::ranges::find(own, form_.summoning_.selectSummonId_) - own.begin() + 1;
        GUtil::DrawNumImage(g_, R::Num::Design(), std::to_string(place) + "a" + std::to_string(own.size()), at.X,
                            at.Y + 7, 0, Graphics::ANCHOR_CENTER);
    }

    void DrawKeyHint(int32_t command, const PointF& at) const {
        using library::Joystick;
        const framework::KeyModes keys = form_.pad_->GetKeyMode();
        const bool changes = command == GameForm::BUILDCMD_SHIKIGAMI;
        // A real keyboard goes first, so its hint hides the joystick's for changing the shikigami.
        // Rotation has a hint for the joystick only.
        if (library::Canvas::GetInstance().IsRealKeyboard() && changes) {
            library::Balloon("[2]", library::Balloon::COLOR_BLUE).Draw(g_, at.X, at.Y - 4);
        } else if (keys == framework::KeyModes::Joystick && changes) {
            Joystick::ShowButton(g_, Joystick::ZR, at.X + 15, at.Y - 10, 100);
        } else if (keys == framework::KeyModes::Joystick && command == GameForm::BUILDCMD_ROT) {
            Joystick::ShowButton(g_, Joystick::ZL, at.X - 15, at.Y - 10, 100);
        }
    }

    // --- Prices -----------------------------------------------------------------------------------------------

    void DrawBuildCost() const {
        const ChipModel& model = *form_.command_.buildModel_;
        const ItemData* const amulet = model.GetAmuletItem();
        // Stock may be held by the model or by its amulet item; the larger of the two counts and
        // they are not added up.
        const int64_t stock = std::max<int64_t>(model.GetStockNum(), amulet ? amulet->GetStock() : 0);
        const int64_t price = form_.GetBuildPrice();
        const bool has_both = stock > 0 && price > 0;  // what is in stock costs its building all the same
        constexpr float JOINT = 12, GAP = 3;           // the stock is the shorter of the two
        const PointF at = marks_ + PointF(0, PRICE_DROP);
        if (price > 0) {
            // With both, the price ends 12 to the right of the middle and the stock begins 3
            // further on. Alone, either is centred.
            GUtil::DrawNumGoldCost(g_, price, has_both ? at.X + JOINT : at.X, at.Y,
                                   has_both ? Graphics::ANCHOR_RIGHT : Graphics::ANCHOR_CENTER);
        }
        if (stock > 0) {
            GUtil::DrawNumImage(g_, R::Com::Num18(), {.header = "c ", .value = stock},
                                has_both ? at.X + JOINT + GAP : at.X, at.Y,
                                has_both ? Graphics::ANCHOR_LEFT : Graphics::ANCHOR_CENTER);
        }
    }

    void DrawSummonCost() const {
        const int32_t cost = MonsterData::Get(form_.summoning_.selectSummonId_).summonCost_;
        {
            // This block ends the scale of the icon before that of the number begins, so the two
            // are not in force together.
            const ScaleScope scale(g_, 0.75f);
            R::Com::Mana().DrawAnchor(g_, marks_.X + 19, marks_.Y + 0.5f, 0, Graphics::ANCHOR_RIGHT);
        }
        const ScaleScope scale(g_, 0.5f);
        // Red only when the points fall short; having exactly the cost is enough.
        GUtil::DrawNumImage(g_, S::MagicPoint < cost ? R::Num::MpRed() : R::Num::Mp(), cost, marks_.X + 21,
                            marks_.Y + 2);
    }

    void DrawDevelopCost() const {
        const LandArea& area = *map_.GetArea(cell_.Xi, cell_.Yi);
        const ItemData& ticket = ItemData::LandTicket();
        const int32_t cost = form_.apdat_->GetDevelopCost(area);
        // This price hangs at the middle of the land area, not at marks_, so it does not shift
        // with the buttons.
        const PointF at = ToScreen(form_, area.GetCenter());
        AppDraw::DrawIcon(g_, at.X - 17, at.Y - 10, ticket);
        GUtil::DrawNumImage(g_, ticket.GetStock() < cost ? R::Com::Num20R() : R::Com::Num20(),
                            {.header = "a ", .value = cost}, at.X, at.Y - 7);
    }

    GameForm& form_;
    Graphics& g_;
    const GameMap& map_;
    const library::Location cell_;  // of the cursor
    const MapChip* const chip_;     // null outside the map
    const float width_, height_;
    const PointF cursor_;  // the middle of its cell, on the screen
    const PointF marks_;   // from where its buttons and prices hang
};

}  // namespace

void DrawCommandMarks(GameForm& form, Graphics& g) { CommandMarks(form, g).Draw(); }

}  // namespace game::hud
