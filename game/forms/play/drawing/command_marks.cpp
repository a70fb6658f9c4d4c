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

constexpr float BUTTON_PITCH = 40, BUTTON_DROP = 50;  // below the cursor
constexpr float BUTTON_SCALE = 0.67f, PRESSED_BUTTON_SCALE = 0.737f;
constexpr int32_t BUTTON_SHIKIGAMI = 8, BUTTON_SHIKIGAMI_BACK = 9;  // frames; the others' are their commands
constexpr int32_t MONSTER_FRONT = 2;
constexpr int32_t MOOD_CIRCLE = 1;

class CommandMarks {
public:
    CommandMarks(GameForm& form, Graphics& g)
        : form_(form),
          g_(g),
          map_(form.apdat_->Map()),
          cell_(form.GetCursorLocation()),
          chip_(map_.GetMapChipFromLocation(cell_)),
          width_(static_cast<float>(form.view_->GetGameWidth())),
          height_(static_cast<float>(form.view_->GetGameHeight())),
          cursor_(ToScreen(form, map_.GetCellCenter(cell_) + Point(0, 0, chip_ ? chip_->GetFloorHeight() : 0))) {}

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
        const auto frame = static_cast<float>(form_.display_.moodCircleFrame_++);
        if (!chip_) return;
        const ChipModel& model = *form_.command_.buildModel_;
        const library::Size size = model.GetSize(form_.command_.buildFrame_);
        Point center = chip_->GetCenter() - Point(GameMap::STEP_X * (size.Width - size.Height) / 2,
                                                  GameMap::STEP_Y * (size.Width + size.Height - 2) / 2);
        if (model.Core()->CheckSpace(form_.command_.buildFrame_)) center.H = chip_->GetFloorHeight();
        if (model.Check(ChipModel::FLAG_LARGE_BUILD)) center.Y -= GameMap::STEP_Y;

        Seb& circle = R::Game::Circle();
        const auto span =
            static_cast<float>(2 * GameMap::STEP_X * (size.Width + 1) * form_.world_->Camera.Zoom()) / 100;
        const auto own_span = static_cast<float>(std::max(circle.GetBRect(MOOD_CIRCLE).Width, 1));
        const ScaleScope scale(g_, library::Graph::Easing(3.f, 1.f, 5.f, frame, 80.f) * span / own_span);
        const PointF at = ToScreen(form_, center);
        circle.DrawAnchor(g_, at.X, at.Y, MOOD_CIRCLE, MIDDLE_CENTER);
    }

    // Where a dragged building pushes the view along.
    void DrawEdgeBars() const {
        const framework::Camera::MoveCursorResult& push = form_.moveCursor_;
        const library::RectF screen = push.Screen;
        constexpr auto STRETCH = Seb::WrapModes::Magnify, KEEP = Seb::WrapModes::Clamp;
        const auto level_bar = [&](int32_t dir, float y) {
            R::Game::TouchScrBar().DrawRect(g_, 0, y, width_, -1, dir, STRETCH, KEEP);
            R::Game::TouchScrArrow().Draw(g_, width_ / 2, y, dir, -1);
        };
        const auto upright_bar = [&](int32_t dir, float x) {
            R::Game::TouchScrBar().DrawRect(g_, x, screen.Y, -1, screen.Height, dir, KEEP, STRETCH);
            R::Game::TouchScrArrow().Draw(g_, x, screen.Center().Y, dir, -1);
        };
        if (push.TouchScreenUp()) level_bar(library::Dir::UP, screen.Y);
        if (push.TouchScreenRight()) upright_bar(library::Dir::RIGHT, width_);
        if (push.TouchScreenDown()) level_bar(library::Dir::DOWN, screen.Bottom());
        if (push.TouchScreenLeft()) upright_bar(library::Dir::LEFT, 0);
    }

    // They point to the good places that lie outside the view.
    void DrawGoodMarkers() const {
        const library::RectF safe(4, 21, width_ - 8, height_ - 42);
        const library::RectF seen(safe.X - 20, safe.Y - 15, safe.Width + 40, safe.Height + 25);
        const auto bob = static_cast<float>(library::IApplication::TotalFrames() / 10 % 2);
        for (const BuildHints::GoodMarker& marker : form_.hints_.buildGoodMarkers_) {
            const PointF at = ToScreen(form_, marker.position);
            if (seen.Contains(at.X, at.Y)) continue;
            R::Game::FengshuiMarker().Draw(g_, std::clamp(at.X, safe.X, safe.Right()),
                                           std::clamp(at.Y, safe.Y, safe.Bottom()) + bob, marker.value - 1, -1);
        }
    }

    // --- Buttons ----------------------------------------------------------------------------------------------

    bool IsEnabled(int32_t command) const {
        return command == GameForm::BUILDCMD_OK ? form_.GetCommandRefusal().empty()
                                                : command != GameForm::BUILDCMD_NONE;
    }

    float GetBarTop() const {
        const Seb& bar = Is(GameForm::STATE_SUMMON) ? R::Battle::SummonBar() : R::Com::Btmbar();
        return height_ - static_cast<float>(bar.GetBRect(0).Height);
    }

    // Of the screen's width, at that height of its lower part: what the keys and the chosen shikigami's portrait, which
    // stand on the bar's ends, leave free.
    std::pair<float, float> GetFreeSpan(float y) const {
        constexpr float KEY = 41, STACKED_KEYS = 70, PORTRAIT = 49, PORTRAIT_WIDTH = 42;  // from the lower edge
        const float rise = height_ - y, scale = static_cast<float>(GameView::GetSideSoftScale()) / 100;
        const bool is_beside_portrait = Is(GameForm::STATE_SUMMON) && rise < PORTRAIT;
        int32_t left = 0, free = 0;
        form_.view_->GetBottomSize(left, free);
        return {(is_beside_portrait || rise < KEY * scale ? static_cast<float>(left) : 0) +
                    (is_beside_portrait ? PORTRAIT_WIDTH : 0),
                rise < STACKED_KEYS * scale ? static_cast<float>(left + free) : width_};
    }

    // Below the cursor, between the two rows that may go on from there, so that the places of the next buildings stay
    // free. But always whole on the screen, and never behind the bar at the bottom or what stands on it.
    PointF PlaceButtons(std::span<const int32_t> commands) const {
        constexpr float HALF_BUTTON = 17, GAP = 3;
        const float width = BUTTON_PITCH * (static_cast<float>(commands.size()) - 1);
        const float half_cell = static_cast<float>(GameMap::STEP_Y * form_.world_->Camera.Zoom()) / 100;
        const float spread = (width / 2 + HALF_BUTTON) * GameMap::STEP_Y / GameMap::STEP_X;
        const float y = std::min(cursor_.Y + std::max(BUTTON_DROP, half_cell + spread + HALF_BUTTON + GAP),
                                 GetBarTop() - HALF_BUTTON - GAP);
        const auto [left, right] = GetFreeSpan(y + HALF_BUTTON);
        const float first = left + HALF_BUTTON + GAP, last = right - HALF_BUTTON - GAP - width;
        return {std::max(std::min(cursor_.X - width / 2, last), first), y};
    }

    void DrawButtons() const {
        const std::span<const int32_t> commands = form_.GetBuildCommand();
        PointF at = PlaceButtons(commands);
        for (const int32_t command : commands) {
            DrawButton(command, at);
            DrawKeyHint(command, at);
            at.X += BUTTON_PITCH;
        }
    }

    void DrawButton(int32_t command, const PointF& at) const {
        const bool is_enabled = IsEnabled(command), takes_touch = !form_.drag_.forceTouch_;
        const bool is_pressed = is_enabled && takes_touch && form_.view_->CheckTouch(GameView::ID_BUILDCMD, command);
        const float scale = is_pressed ? PRESSED_BUTTON_SCALE : BUTTON_SCALE;
        const int32_t frame = command == GameForm::BUILDCMD_SHIKIGAMI ? BUTTON_SHIKIGAMI
                              : command == GameForm::BUILDCMD_NONE    ? GameForm::BUILDCMD_ROT
                                                                      : command;
        Seb& buttons = R::Game::BuildCommand();
        {
            const ScaleScope scaled(g_, scale);
            std::optional<BlendScope> tint;
            if (is_pressed) tint.emplace(g_, Graphics::BLEND_COLOR, Rgb(255, 255, 255, 128));
            else if (!is_enabled) tint.emplace(g_, Graphics::BLEND_GRAYSCALE, 0);
            buttons.DrawAnchor(g_, at.X, at.Y, frame, MIDDLE_CENTER);
            if (command == GameForm::BUILDCMD_SHIKIGAMI) DrawChosenShikigami(at);
        }
        if (!takes_touch) return;
        // A grey one takes its touches too: nobody means the town behind it.
        const int32_t value = command == GameForm::BUILDCMD_NONE ? GameForm::BUILDCMD_ROT : command;
        const library::RectF box = buttons.GetBRect(frame) * scale;
        const auto press = [](GameForm& play, const TouchEvent& e) { play.OnTouchCommand(e); };
        GameView::AddTouch(g_, GameView::ID_BUILDCMD, at.X - box.Width / 2, at.Y - box.Height / 2, box.Width,
                           box.Height, value, OnTouch(form_, press));
    }

    void DrawChosenShikigami(const PointF& at) const {
        Seb& buttons = R::Game::BuildCommand();
        g_.SetFigureClipBegin(true);
        buttons.DrawAnchor(g_, at.X, at.Y, BUTTON_SHIKIGAMI, MIDDLE_CENTER);
        g_.SetFigureClipEnd();
        buttons.DrawAnchor(g_, at.X, at.Y, BUTTON_SHIKIGAMI_BACK, MIDDLE_CENTER);
        if (const MonsterData* const shikigami = MonsterData::FromId(form_.summoning_.selectSummonId_)) {
            const ScaleScope fitted(g_, AppDraw::GetFitScale(*shikigami) / BUTTON_SCALE);
            AppDraw::DrawMonster(g_, at.X, at.Y + 5, MONSTER_FRONT, 0, shikigami);
        }
        g_.ClearFigureClip();

        const std::vector<int32_t>& own = form_.summoning_.summonList_;
        const auto place = std::ranges::find(own, form_.summoning_.selectSummonId_) - own.begin() + 1;
        GUtil::DrawNumImage(g_, R::Num::Design(), std::to_string(place) + "a" + std::to_string(own.size()), at.X,
                            at.Y + 7, 0, Graphics::ANCHOR_CENTER);
    }

    void DrawKeyHint(int32_t command, const PointF& at) const {
        using library::Joystick;
        const framework::KeyModes keys = form_.pad_->GetKeyMode();
        const bool changes = command == GameForm::BUILDCMD_SHIKIGAMI;
        if (library::Canvas::GetInstance().IsRealKeyboard() && changes) {
            library::Balloon("[2]", library::Balloon::COLOR_BLUE).Draw(g_, at.X, at.Y - 4);
        } else if (keys == framework::KeyModes::Joystick && changes) {
            Joystick::ShowButton(g_, Joystick::ZR, at.X + 15, at.Y - 10, 100);
        } else if (keys == framework::KeyModes::Joystick && command == GameForm::BUILDCMD_ROT) {
            Joystick::ShowButton(g_, Joystick::ZL, at.X - 15, at.Y - 10, 100);
        }
    }

    // --- Prices -----------------------------------------------------------------------------------------------

    // Over the button that pays it. Over that for turning it would seem to be the price of a turn.
    PointF PlacePrice() const {
        constexpr float OVER_BUTTONS = 28, OVER_EDGE = 30, HALF_PRICE = 30;
        const std::span<const int32_t> commands = form_.GetBuildCommand();
        const float y = cursor_.Y + BUTTON_DROP - OVER_BUTTONS;
        if (!form_.IsActive() || commands.empty())
            return {std::clamp(cursor_.X, HALF_PRICE, width_ - HALF_PRICE), std::min(y, height_ - OVER_EDGE)};
        const PointF over_buttons = PlaceButtons(commands) - PointF(0, OVER_BUTTONS);
        if (commands.front() == GameForm::BUILDCMD_OK) return over_buttons;
        return {over_buttons.X, std::min(y, over_buttons.Y)};
    }

    void DrawBuildCost() const {
        const ChipModel& model = *form_.command_.buildModel_;
        const ItemData* const amulet = model.GetAmuletItem();
        const int64_t stock = std::max<int64_t>(model.GetStockNum(), amulet ? amulet->GetStock() : 0);
        const int64_t price = form_.GetBuildPrice();
        const PointF at = PlacePrice();
        // What is in stock costs its building all the same, and a count beside the price would say that it is free.
        if (price > 0) {
            GUtil::DrawNumGoldCost(g_, price, at.X, at.Y, Graphics::ANCHOR_CENTER);
        } else if (stock > 0) {
            GUtil::DrawNumImage(g_, R::Com::Num18(), {.header = "c ", .value = stock}, at.X, at.Y,
                                Graphics::ANCHOR_CENTER);
        }
    }

    // Beside the cursor, unless the buttons had to come up there: then over the one that pays it.
    PointF PlaceSummonCost() const {
        constexpr float HEIGHT = 12, WIDTH = 36, BUTTON_TOP = 18;
        const PointF beside(std::min(cursor_.X, width_ - WIDTH), cursor_.Y);
        const std::span<const int32_t> commands = form_.GetBuildCommand();
        if (!form_.IsActive() || commands.empty()) return beside;
        const PointF buttons = PlaceButtons(commands);
        if (buttons.Y - BUTTON_TOP >= cursor_.Y + HEIGHT) return beside;
        return buttons - PointF(WIDTH / 2 + 3, BUTTON_TOP + HEIGHT);
    }

    void DrawSummonCost() const {
        const int32_t cost = MonsterData::Get(form_.summoning_.selectSummonId_).summonCost_;
        const PointF at = PlaceSummonCost();
        {
            const ScaleScope scale(g_, 0.75f);
            R::Com::Mana().DrawAnchor(g_, at.X + 19, at.Y + 0.5f, 0, Graphics::ANCHOR_RIGHT);
        }
        const ScaleScope scale(g_, 0.5f);
        GUtil::DrawNumImage(g_, S::MagicPoint < cost ? R::Num::MpRed() : R::Num::Mp(), cost, at.X + 21, at.Y + 2);
    }

    void DrawDevelopCost() const {
        const LandArea& area = *map_.GetArea(cell_.Xi, cell_.Yi);
        const ItemData& ticket = ItemData::LandTicket();
        const int32_t cost = form_.apdat_->GetDevelopCost(area);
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
};

}  // namespace

void DrawCommandMarks(GameForm& form, Graphics& g) { CommandMarks(form, g).Draw(); }

}  // namespace game::hud
