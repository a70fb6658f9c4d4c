/*
 * Draws the boards around the main menu: the culture box, bars for work under way, and a bottom
 * bar with the stock and the development points. Trainings, upgrades, research and renovations are
 * each turned into a Work, so that one routine can draw them all. DrawWorkBars starts from the
 * places of the menu's entries and moves the bars up where PlaceCultureBox, which also places the
 * drawn box, says they would collide. Bars and item box get their touch handling from OpenOnTouch,
 * which swaps the menu for the screen concerned.
 */
#include "game/forms/screens/system/main_menu_board.h"

#include <algorithm>
#include <optional>
#include <variant>

#include "framework/core/vf_util.h"
#include "game/data/chip_model.h"
#include "game/data/culture.h"
#include "game/data/item_data.h"
#include "game/data/monster_data.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/parts/menu_component.h"
#include "game/forms/screens/battle/shikigami.h"
#include "game/forms/screens/shared/pen.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/sub_form.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/app_draw.h"
#include "game/shared/macro.h"
#include "game/state/app_data.h"
#include "game/state/town.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"
#include "library/app/input/joystick.h"
#include "library/app/touch/touch_event.h"
#include "library/app/touch/touch_option.h"
#include "library/media/seb.h"
#include "library/media/text_layout.h"
#include "library/types/errors.h"
#include "library/types/geometry/rect.h"
#include "library/types/graph.h"
#include "library/types/scope_exit.h"

namespace game {

using framework::VfUtil;
using library::At;
using library::Graph;
using library::Graphics;
using library::Joystick;
using library::Rect;
using library::ScopeExit;
using library::Seb;
using library::TextLayout;
using library::TouchEvent;
using library::TouchOption;

namespace {

using library::Alignment;

// Something that is under way.
struct Work {
    std::string text;
    int64_t done, length;
    ScreenType screen;  // that tells more
    std::variant<const ItemData*, const ChipModel*, const MonsterData*> subject;
};

// Makes a touch option whose handler waits for one type of event and does nothing unless the main
// menu is on top, so a touch that arrives once another screen lies over it is ignored. That check
// also ensures that Find has a menu to return.
TouchOption::Ptr OpenOnTouch(ScreenType type, int32_t event_type) {
    return TouchOption::Create()->OnTouchEvent([=](const TouchEvent& event) {
        if (event.type != event_type || !SubForm::IsOnTop(SubForm::TYPE_MAIN_MENU)) return;
        SubForm& menu = *SubForm::Find(SubForm::TYPE_MAIN_MENU);
        menu.Push(SubForm::Make(type));
        menu.Pop();
    });
}

// The training that is furthest along, or else the hall's own upgrade.
std::optional<Work> GetHallWork() {
    const auto training = MonsterData::Select(
        [](const MonsterData& monster) { return monster.state_ == MonsterData::STATE_OPEN && monster.update_; });
    if (!training.empty()) {
        const MonsterData* const first = *std::ranges::max_element(
            training, {}, [](const MonsterData* shikigami) { return GetTrainingPercent(*shikigami); });
        // Several trainings share one bar: it carries the name and progress of the leader, and the
        // wording changes when there is more than one.
        return Work{Macro::LT(training.size() > 1 ? "『<0>達』の育成" : "『<0>』の育成", first->name_),
                    first->updateTime_, first->GetUpdateTime(), SubForm::TYPE_SHIKIGAMI_LIST, first};
    }
    // Reached only without a training, so an upgrade of the hall is not shown while shikigami
    // train. No hall, or one that is not upgrading, gives no bar.
    const Building* const hall = AppData::GetInstance().GetTownHall();
    if (!hall || !hall->IsUpgrading()) return std::nullopt;
    return Work{"アップグレード中", hall->WorkingTime, hall->WorkingTimeMax, SubForm::TYPE_TOWN_HALL, hall->Model()};
}

// Research comes first and renovations after it, each in the order of its list. The town hall is
// left out, since GetHallWork reports it beside another entry.
std::vector<Work> GetLaboratoryWork() {
    std::vector<Work> work;
    for (const ItemData* item : ItemData::researchItems_) {
        if (item->state_ != ItemData::STATE_RESEARCH) continue;
        work.push_back({Macro::LT("『<0>』の研究", item->GetOmitName()), item->researchProgress_,
                        item->GetResearchTime(), SubForm::TYPE_LABORATORY, item});
    }
    for (const Building* building : AppData::GetInstance().Map().AllBuildings()) {
        if (building->Model()->id_ == ChipModel::ID_TOWN_HALL || !building->IsUpgrading()) continue;
        work.push_back({Macro::LT("『<0>』の改装", building->GetModelName()), building->WorkingTime,
                        building->WorkingTimeMax, SubForm::TYPE_LABORATORY, building->Model()});
    }
    return work;
}

void DrawWorkBar(Graphics& g, const Work& work, const Rect& bar) {
    R::Com::Menuprgbar().DrawHorizontalRectLayer(g, bar.X, bar.Y, bar.Width, bar.Height, 0, 0);
    const int32_t middle = bar.Center().Y;
    if (const auto* const monster = std::get_if<const MonsterData*>(&work.subject)) {
        const ScaleScope fitted(g, AppDraw::GetFitScale(**monster));
        AppDraw::DrawMonster(g, bar.X + 10, middle + 8, R::Monster::STAND_R, 0, *monster);
    } else if (const auto* const item = std::get_if<const ItemData*>(&work.subject)) {
        AppDraw::DrawIcon(g, bar.X + 2, middle - 8, **item);
    } else {
        AppDraw::DrawIcon(g, bar.X + 2, middle - 8, *std::get<const ChipModel*>(work.subject));
    }
    const FontScope font(g, SMALL_FONT);
    const Pen pen(g, Graphics::WHITE);
    const int64_t percent = Graph::Easing(int64_t{0}, int64_t{100}, work.length, work.done, 0);
    const int32_t figure = pen.Right(std::to_string(percent) + "%", bar.Right() - 6, middle - 5, 26);
    // The text gets what the percentage leaves. With a bar 120 wide and a figure 20 wide that is
    // 71: the text ends by 91 and the figure begins at 94, which keeps a gap of 3.
    pen.Left(work.text, bar.X + 20, middle - 5, bar.Width - 29 - figure);
    GameView::AddTouch(g, GameView::ID_DLGCMD, bar.X, bar.Y, bar.Width, bar.Height, GameView::VALUE_DUMMY,
                       OpenOnTouch(work.screen, TouchEvent::TYPE_UP)->Margin(0, 0, 1, 1));  // the menu lies beside it
}

void DrawItemBox(Graphics& g, int32_t x, int32_t y) {
    constexpr int32_t TOUCH_VALUE = GameView::VALUE_DUMMY | 1;
    Seb& box = R::Com::Itembox();
    const Rect size = box.GetBRect();
    const auto option = OpenOnTouch(SubForm::TYPE_STOCK, TouchEvent::TYPE_CLICK)->Margin(20, 20, 20, 10);
    GameView::AddTouch(g, GameView::ID_DLGCMD, x, y, size.Width, size.Height, TOUCH_VALUE,
                       option->Button(Joystick::ZL, 9, 0, anchor::RIGHT | Graphics::ANCHOR_MIDDLE, 60));
    // The touch area was registered at the old y, so the box sinks by one while touched and its
    // area stays put.
    if (GameView::GetInstance().CheckTouch(GameView::ID_DLGCMD, TOUCH_VALUE)) ++y;
    DrawSprite(g, box, x, y);
    DrawNumber(g, R::Com::Num18(), AppData::GetInstance().GetStock(), x + size.Width - 4, y + 3, anchor::RIGHT);
}

// Once a bonus has been paid, a line below the points shows how far it is to the next.
void DrawDevelopPoints(Graphics& g, int32_t right, int32_t bottom) {
    constexpr int32_t WIDTH = 60;
    const AppData& app = AppData::GetInstance();
    const int32_t points = app.town_->developPoints_, paid = S::TowndevelopBonus;
    // A paid value of -1 means that there has been no bonus yet; otherwise the points move up by
    // one to make room for the line.
    const int32_t left = right - WIDTH, y = bottom - (paid == -1 ? 14 : 15);
    {
        const FontScope font(g, SMALL_FONT);
        Pen(g, Graphics::WHITE).Outlined(Ink::HEADING).Right("発展度", left + 30, y, 70);
        const ScaleScope scale(g, 0.92F);
        DrawNumber(g, R::Num::Develop(), points, right, y - 1, anchor::RIGHT);
    }
    if (paid == -1) return;
    g.FillRect(left, bottom - 4, WIDTH, 1.5F, Graphics::BLACK);
    // At or below the paid mark the line stays black, which also keeps the step computed below
    // from going negative.
    if (points <= paid) return;
    // Runs from 1 to the full 60. With a bonus paid at 100 and the next due at 200, 101 points are
    // step 0 of 99 and give a width of 1, while 200 points are step 99 and give the full width.
    const int32_t filled = Graph::Easing(1, WIDTH, app.GetNextTownDevelopBonus() - paid - 1, points - paid - 1, 0);
    g.FillRect(left, bottom - 4, filled, 1.5F, Graphics::YELLOW);
}

constexpr int32_t BOTTOM_BAR_HEIGHT = 19;

// Used for drawing the box and for keeping the work bars off it, so both agree. The box ends above
// the bottom bar or the side soft labels, whichever is taller.
Rect PlaceCultureBox() {
    const GameView& view = GameView::GetInstance();
    Rect box = R::Game::CultureBox().GetBRect(0);
    box.X = view.GetGameWidth() - box.Width - (view.GetSensorHousing() == Alignment::Right ? 19 : 1);
    box.Y = view.GetGameHeight() - box.Height - std::max(view.GetSideSoftHeight(), BOTTOM_BAR_HEIGHT);
    return box;
}

}  // namespace

void DrawCultureBox(Graphics& g) {
    const Rect box = PlaceCultureBox();
    DrawSprite(g, R::Game::CultureBox(), box.X, box.Y);

    const FontScope font(g, SMALL_FONT);
    Pen(g, Rgb(255, 251, 235))
        .Center(Macro::LT("<0>の文化度", TextLayout::PlainText(S::strName.Value())), box.Center().X, box.Y + 4,
                box.Width - 20);
    int32_t index = 0;
    for (const Culture* culture : Culture::data()) {
        // Fills two columns row by row: index 3 goes to the right column of the second row, at
        // box.Y + 52. The column has to be taken here, before the next line counts the index up.
        const auto column = VfUtil::GetDivisionArea(box.X + 11, box.Right() - 10, 6, index % 2, 2);
        const int32_t y = box.Y + 32 + 20 * (index++ / 2);
        const int32_t points = At(AppData::GetInstance().town_->culturePoints_, culture->id_);
        const int32_t figure = VfUtil::GetNumFigures(points) * R::Com::NumLand1().GetBRect(0).Width;
        AppDraw::DrawIcon(g, column.Left, y - 3, culture->icon_);
        Pen(g, Rgb(37, 25, 25)).Left(culture->name_, column.Left + 19, y, column.Width() - 20 - figure);
        DrawNumber(g, R::Com::NumLand1(), points, column.Right, y, anchor::RIGHT);
    }
}

// Each lies beside its entry, or higher where they would cover the culture box.
void DrawWorkBars(Graphics& g, const MenuComponent& menu) {
    constexpr int32_t PITCH = 20, FINGER = 20, HAND = 29;
    const int32_t gap = menu.HasHand() ? HAND : FINGER;  // which lies between
    const int32_t right = std::min(GameView::GetInstance().GetGameWidth() - 4, 226);
    const auto beside = [&](const Rect& entry) {
        const int32_t left = entry.Right() + gap;
        return Rect(left, entry.Y + 3, right - left, entry.Height - 6);
    };
    const Rect culture = PlaceCultureBox();
    // Only bars that would reach the culture box sideways have to clear it; others may go down to
    // the bottom of the view.
    int32_t floor = right > culture.X ? culture.Y : GameView::GetInstance().GetGameHeight();  // they end above it
    if (const auto* const laboratory = menu.GetMenuItem(MenuComponent::ID_LABO)) {
        const std::vector<Work> jobs = GetLaboratoryWork();
        Rect bar = beside(laboratory->DisplayRect);
        // With floor at 200 and three jobs, the first bar starts no lower than 140, so that the
        // third still fits above 200.
        bar.Y = std::min(bar.Y, floor - PITCH * static_cast<int32_t>(jobs.size()));
        // The top of this stack becomes the limit for the hall's bar; without jobs the limit stays
        // as it was.
        if (!jobs.empty()) floor = bar.Y;
        for (const Work& work : jobs) {
            DrawWorkBar(g, work, bar);
            bar.Y += PITCH;
        }
    }
    if (const auto* const hall = menu.GetMenuItem(MenuComponent::ID_TOWN_HALL)) {
        Rect bar = beside(hall->DisplayRect);
        bar.Y = std::min(bar.Y, floor - PITCH);
        if (const auto work = GetHallWork()) DrawWorkBar(g, *work, bar);
    }
}

void DrawMenuBottomBar(Graphics& g) {
    constexpr int32_t LEAST_WIDTH = 240, END_PIECE = 1;
    const GameView& view = GameView::GetInstance();
    const int32_t bottom = view.GetGameHeight(), top = bottom - BOTTOM_BAR_HEIGHT;
    int32_t x = 0, width = 0;
    view.GetBottomSize(x, width);
    // Everything drawn from here to the end of the function belongs to the stretch area. The
    // ScopeExit closes it on every way out, an exception included.
    g.BeginStretchArea(x, width, LEAST_WIDTH);
    const ScopeExit end([&] { g.EndStretchArea(); });

    Seb& bar = R::Com::Btminfobar();
    bar.DrawRect(g, x, top, width, BOTTOM_BAR_HEIGHT, 0, Seb::WrapModes::Scale, Seb::WrapModes::Scale);
    bar.DrawAnchor(g, x + width, top, END_PIECE, anchor::RIGHT);
    DrawItemBox(g, x + 5, bottom - 17);
    DrawDevelopPoints(g, x + width - 8, bottom);
}

}  // namespace game
