// A resident's profile. Up and down go through home and work, abilities, and mounts.
#include <algorithm>
#include <utility>

#include "framework/core/vf_util.h"
#include "game/data/character.h"
#include "game/data/item_data.h"
#include "game/data/job_data.h"
#include "game/data/vehicle_data.h"
#include "game/forms/parts/soft.h"
#include "game/forms/screens/people/abilities.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/app_draw.h"
#include "game/shared/g_util.h"
#include "game/state/app_data.h"
#include "game/town/buildings/building.h"
#include "library/app/canvas.h"

namespace game {

using framework::VfUtil;
using framework::Window;
using library::At;
using library::Canvas;
using library::Rect;

namespace {

// The screen is steered by three values: page_ picks the resident, scrollValue_ the view and
// select_ the command. OnUpdate changes them and OnDraw reads them, so nothing about the resident
// is kept between frames.
class CharaInfo final : public Screen {
public:
    CharaInfo(std::vector<Character*> residents, int32_t page, std::function<void(int32_t)> onTurn)
        : Screen(TYPE_CHARA_INFO), residents_(std::move(residents)), on_turn_(std::move(onTurn)) {
        page_ = page;
    }

private:
    enum : int32_t { VIEW_LIFE, VIEW_STATUS, VIEW_VEHICLES, VIEWS };  // the rows of the scroll bar
    enum : int32_t { COMMAND_JOB, COMMAND_ITEM };
    static constexpr int32_t SCENE_WIDTH = 76;

    // Looked up anew at each use, so whatever is drawn or ordered follows a turn of the page at
    // once. The list must not be empty, and page_ must lie within it.
    Character& Resident() const { return *At(residents_, page_); }

    // Used both for the look of the gift button and as the check in GiveItem, so the two cannot
    // disagree.
    static bool HasGift() {
        return std::ranges::any_of(ItemData::data(), [](const ItemData* item) {
            return item->Check(ItemData::FLAG_USE_RESIDENTS) && item->GetStock() > 0;
        });
    }

    void OnUpdate() override {
        // A step of 0 means that no page was turned, and TurnBy ignores it.
        TurnBy(Window::PageChange());
        MoveSideways();
        StepUpDown(scrollValue_, VIEWS);
        // The view of mounts draws no command buttons, so a decision there must not start one.
        if (Decided() && scrollValue_ != VIEW_VEHICLES) {
            select_ == COMMAND_JOB ? ChangeJob() : GiveItem();
        } else if (Human* const walker = Resident().human_; walker && Soft::HOSOKU.IsPush()) {
            // Reached only while the resident has a walker in the town. OnUpdateSoftLabel shows
            // the key under the same condition, so change both together.
            FollowWithCamera(*walker);
            ReturnToTown();
        }
    }

    // Beyond the outer command lies the next resident.
    void MoveSideways() {
        Canvas& canvas = GetCanvas();
        const int32_t step = canvas.CheckKeyRepeat(Canvas::KEY_LEFT)    ? -1
                             : canvas.CheckKeyRepeat(Canvas::KEY_RIGHT) ? 1
                                                                        : 0;
        if (step == 0) return;
        // Outwards is left on the job command or right on the gift command. With several
        // residents, left on the job command turns to the previous one and keeps select_, so
        // pressing on keeps turning. Inwards, or with a single resident, the step just swaps the
        // commands, 0 and 1.
        const bool is_outwards = select_ == (step < 0 ? COMMAND_JOB : COMMAND_ITEM);
        is_outwards&& Count(residents_) > 1 ? TurnBy(step) : void(select_ = 1 - select_);
    }

    void TurnBy(int32_t step) {
        if (step == 0) return;
        // The count is added before the remainder because a negative left side would give a
        // negative page: with three residents, page 0 and step -1 give (0 - 1 + 3) % 3 = 2.
        page_ = (page_ + step + Count(residents_)) % Count(residents_);
        if (on_turn_) on_turn_(page_);
    }

    void ChangeJob() {
        // The button can be chosen even while job changes are locked, so the lock is checked here
        // again and the player is told why.
        if (!apdat_->Check(SaveData::FLAG_JOBCHANGE)) return Tell("まだ転職する事は出来ません");
        Push(screens::MakeJobChangeList(Resident()));
    }

    void GiveItem() {
        if (!HasGift()) return Refuse("アイテムを持っていません");
        Push(screens::MakeUseItemSelect(Resident()));
    }

    void OnUpdateSoftLabel(SoftButton& softL, SoftButton& /*softR*/, SoftButton& /*softM*/) override {
        if (Resident().human_) softL = Soft::HOSOKU;
    }

    void OnDraw(Graphics& g) override {
        // One resident counts as no pages at all, so the window gets 0 instead of 1.
        const WindowInfo window = DrawWindow(g, "住民ﾌﾟﾛﾌｨｰﾙ",
                                             {.height = WindowSize::WINDOW10_HEIGHT,
                                              .pages = Count(residents_) > 1 ? Count(residents_) : 0,
                                              .flags = Window::InvalidPageToKey});
        DrawScroll(g, window, VIEWS, 1, NO_CURSOR);
        DrawNameLine(g, window);
        // The mounts take up the whole inside, so this view leaves before the scene, the column
        // and the buttons.
        if (scrollValue_ == VIEW_VEHICLES) {
            DrawVehicles(g, window.Area);
            return DrawHint(g, window, "所有している乗り物です");
        }
        DrawScene(g, {window.Box.Left + 4, window.Box.Top + 4, SCENE_WIDTH, window.Box.Height() - 8});
        {
            // The block ends the small font before the buttons are drawn.
            const FontScope font(g, SMALL_FONT);
            // The column begins 10 past the scene's width and ends 8 before the box does: in a box
            // 220 wide it runs from 86 to 212.
            const Rect column = {window.Box.Left + SCENE_WIDTH + 10, window.Area.Y + 2,
                                 window.Box.Width() - SCENE_WIDTH - 18, window.Area.Height};
            scrollValue_ == VIEW_LIFE ? DrawLife(g, column) : DrawStatuses(g, column);
        }
        DrawButtons(g, window, {{"転職する", apdat_->Check(SaveData::FLAG_JOBCHANGE)}, {"アイテム贈る", HasGift()}},
                    select_);
    }

    void DrawNameLine(Graphics& g, const WindowInfo& window) const {
        DrawFace(g, Resident(), window.Box.Left + 2, window.Header.Y - 2);
        Pen(g, Ink::BODY).Left(Resident().name_, window.Box.Left + 22, window.Header.Y, 80);
        const Human* const walker = Resident().human_;
        // The savings belong to the walker, not to the character, so without one there is no sum
        // to show.
        if (!walker) return;
        const FontScope font(g, SMALL_FONT);
        Pen(g, Ink::HEADING).Right("貯銭", window.Area.Right() - 48, window.Header.Y + 1, 40);
        Pen(g, Ink::BODY).Money(walker->Money(), window.Area.Right() + 2, window.Header.Y + 1, 46);
    }

    // Null when the resident has no walker, and also when the walker has no home. Callers must
    // handle both as homeless.
    const Building* GetHome() const { return Resident().human_ ? Resident().human_->home_.get() : nullptr; }

    void DrawScene(Graphics& g, const Rect& area) const {
        const Building* const home = GetHome();
        if (!home) return DrawPerson(g, Resident(), Pose::Standing, area.Center().X, area.Center().Y + 14);
        // The 14 kept free at the foot make room for the household, which is drawn across the
        // lower edge.
        AppDraw::DrawModelInBox(g, *home->Model(), Rect(area.X, area.Y, area.Width, area.Height - 14));
        DrawHouseResidents(g, area.X + 20, area.Bottom() - 4, frame_, Resident());
    }

    void DrawLife(Graphics& g, const Rect& column) const {
        constexpr int32_t PITCH = 18, VALUE_ROOM = 56;
        const Pen label(g, Ink::HEADING), value(g, Ink::BODY);
        const Character& resident = Resident();
        // Starts one line too high because next_line moves down before it draws, which puts the
        // first label exactly at column.Y.
        int32_t y = column.Y - PITCH;
        // Gives back the y of its line, so that a value can be drawn beside the label within the
        // same call.
        const auto next_line = [&](std::string_view name) {
            label.Left(name, column.X, y += PITCH, column.Width - VALUE_ROOM - 2);
            return y;
        };
        next_line("地価");
        const Building* const home = GetHome();
        home ? GUtil::DrawNumLandValue(g, home->GetLandValue(), column.Right(), y, anchor::RIGHT)
             : void(value.Right("----", column.Right(), y, VALUE_ROOM));
        const JobData* const job = resident.GetJob();
        // Not drawn through next_line, as a job's name needs more than VALUE_ROOM: the label gets
        // 26 and the name the rest.
        label.Left("職業", column.X, y += PITCH, 26);
        value.Right(job ? job->name_ : "----", column.Right(), y, column.Width - 28);
        next_line("熟練度");
        // DrawMastery centres on x, so 22 from the edge with a width of 44 ends flush with the
        // other values.
        if (job) DrawMastery(g, resident, *job, column.Right() - 22, y, 44);
        // next_line draws the label and moves y while the arguments are worked out. Their order is
        // not fixed in C++, so do not pass y itself in the same call.
        value.Money(resident.GetWage(), column.Right(), next_line("俸祿"), VALUE_ROOM);
        value.Right(LT("<0>ﾏｽ", resident.move_), column.Right(), next_line("移動距離"), VALUE_ROOM);
    }

    void DrawStatuses(Graphics& g, const Rect& column) const {
        for (int32_t status = 0; status < Character::STATUS_END; ++status) {
            // Boxes 20 high at a pitch of 22 leave a gap of 2. The fourth, status 3, starts at
            // column.Y + 63.
            DrawStatusBox(g, Resident(), status, {column.X, column.Y - 3 + 22 * status, column.Width, 20});
        }
    }

    void DrawVehicles(Graphics& g, const Rect& inside) const {
        const FontScope font(g, SMALL_FONT);
        if (Resident().Check(Character::FLAG_VELMO)) {
            Pen(g, Ink::GREYED).Center("乗り物に乗れません", inside.Center().X, inside.Center().Y - 5, inside.Width);
            return;
        }
        int32_t index = 0;
        for (const VehicleData* vehicle : VehicleData::data()) {
            // Unknown mounts take a cell too, so a mount keeps its place when it is found. Index 3
            // lands in the right column of the second row. The increment waits for the next
            // statement because the column still needs the old index.
            const auto place = VfUtil::GetDivisionArea(inside.X, inside.Right(), 6, index % 2, 2);
            const int32_t y = inside.Y + 3 + 22 * (index++ / 2);
            const bool is_known = vehicle->state_ != VehicleData::STATE_UNFINDED;
            // A count of -1 marks a mount that is not owned, so 0 already counts as owned. An
            // undiscovered one is treated as not owned whatever its count.
            const bool is_owned = is_known && At(Resident().vehicleRideCount_, vehicle->id_) != -1;
            DrawSprite(g, R::Com::IconBg(), place.Left, y - 3, is_owned ? 1 : 0);
            if (is_owned) AppDraw::DrawIcon(g, place.Left, y - 3, vehicle->icon_);
            Pen(g, is_owned ? Ink::BODY : Ink::GREYED)
                .Left(is_known ? vehicle->name_ : "未発見", place.Left + 20, y, place.Width() - 20);
        }
    }

    // The list is the screen's own copy, but the characters in it are not: they must live as long
    // as the screen.
    const std::vector<Character*> residents_;
    const std::function<void(int32_t)> on_turn_;
};

}  // namespace

// Passes an empty callback, which TurnBy tests for before calling.
screens::ScreenPtr screens::MakeCharaInfo(Character& resident) { return MakeCharaInfo({&resident}, 0, {}); }

screens::ScreenPtr screens::MakeCharaInfo(std::vector<Character*> residents, int32_t page,
                                          std::function<void(int32_t page)> onTurn) {
    return std::make_shared<CharaInfo>(std::move(residents), page, std::move(onTurn));
}

}  // namespace game
