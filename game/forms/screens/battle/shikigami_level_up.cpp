// A shikigami ends its training: a last drill, and then its figures roll over to those of the next level.
#include <algorithm>
#include <array>

#include "game/data/monster_data.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "library/types/graph.h"

namespace game {

using library::At;
using library::Graph;
using library::Rect;

namespace {

// Raises a shikigami by one level and plays the result as two scenes. OnInit() changes the data at
// once and keeps the figures from before and after, so the animation only replays what is already
// done. OnUpdate() times the sounds and switches from the drill to the result, setting `frame_`
// back to zero between them. The drawing methods work out their positions from `frame_` alone, and
// the screen closes on a decision after END_FRAME.
class ShikigamiLevelUp final : public Screen {
public:
    explicit ShikigamiLevelUp(MonsterData& shikigami) : Screen(TYPE_SHIKIGAMI_LEVELUP), shikigami_(shikigami) {}

private:
    using Statuses = std::array<int32_t, MonsterData::STATUSES>;
    static constexpr int32_t DRILL_FRAMES = 80;
    // Counted from the start of the result, not of the drill, and they must stay in this order.
    // ROLL_FRAME to LANDED_FRAME is 14 frames at a pixel each, one more than the 13 pixel clip in
    // DrawStatus(), so the old figure leaves it completely.
    static constexpr int32_t POSE_FRAME = 15, JINGLE_FRAME = 27, ROLL_FRAME = 55, LANDED_FRAME = 69, END_FRAME = 71;

    static Statuses GetStatuses(const MonsterData& monster) {
        using enum MonsterData::Status;
        return {monster.GetStatus(Life), monster.GetStatus(Offense), monster.GetStatus(Defense)};
    }

    void OnInit() override {
        // The order matters: the same method reads the figures on both sides of the increment, and
        // the difference is the gain that DrawStatus() shows.
        before_ = GetStatuses(shikigami_);
        ++shikigami_.level_;
        after_ = GetStatuses(shikigami_);
        shikigami_.update_ = false;
    }

    void OnUpdate() override {
        if (is_drilling_) {
            // Sounds at frames 6, 18 and 30.
            if (frame_ <= 30 && frame_ % 12 == 6) apdat_->PlaySe(R::Sound::ARROW);
            if (frame_ < DRILL_FRAMES) return;
            is_drilling_ = false;
            // No return follows, so the result's frame 0 is handled in this same update.
            frame_ = 0;
        }
        if (frame_ == POSE_FRAME) apdat_->PlaySe(R::Sound::SE_01);
        if (frame_ == JINGLE_FRAME) apdat_->PlayJingle(R::Sound::HAPPY);
        if (frame_ == LANDED_FRAME) apdat_->PlaySe(R::Sound::KOTSUZUMI);
        if (frame_ >= END_FRAME && Decided()) Pop();
    }

    void OnDraw(Graphics& g) override {
        const WindowInfo window = DrawWindow(g, "レベルアップ", {.wider = -17, .taller = -53});
        Pen(g, Ink::BODY).Center(shikigami_.name_, window.Header.X, window.Header.Y, window.Box.Width());
        is_drilling_ ? DrawDrill(g, window.Box) : DrawResult(g, window);
        // Asked for during the drill as well, but OnUpdate() doesn't look at a decision before
        // END_FRAME.
        DecideByAnyTap();
    }

    void DrawShikigami(Graphics& g, const Rect& box, int32_t set, int32_t frame) const {
        const ScaleScope scale(g, 2);
        AppDraw::DrawMonster(g, box.X + 40, box.Bottom() - 9, set, frame, &shikigami_);
    }

    void DrawDrill(Graphics& g, const Rect& box) const {
        constexpr int32_t DONE_FRAME = 50;
        // The two attack frames swap every 6 frames. Frames 30 to 35 already give 5 % 2 = 1, so
        // holding 1 from frame 36 makes no jump.
        DrawShikigami(g, box, R::Monster::ATTACK_R, frame_ < 36 ? frame_ / 6 % 2 : 1);
        const int32_t x = box.Right() - 54, y = box.Y + 48;
        Pen(g, Ink::HEADING).Center("特訓中", x, y - 20, 90);
        if (frame_ < DONE_FRAME) return AppDraw::DrawGauge(g, x - 30, y, 60, Graph::Easing(0, 100, 40, frame_, 0), 0);
        const ClipScope clip(g, box.X, y, box.Width, 13);
        // The word starts 12 pixels low at frame 50 and is in place at frame 62. The clip hides
        // the part that is still below the line.
        Pen(g, Ink::BODY).Center("完了", x, y + std::max(12 - (frame_ - DONE_FRAME), 0), 90);
    }

    void DrawResult(Graphics& g, const WindowInfo& window) const {
        constexpr int32_t FACINGS = 4;
        const Rect box = window.Box;
        if (frame_ < POSE_FRAME) {
            // `frame_ / 3` runs from 0 to 4 before POSE_FRAME, so the fifth facing is the first
            // one again.
            DrawShikigami(g, box, (R::Monster::STAND_R + frame_ / 3) % FACINGS, 0);  // it spins once
        } else {
            DrawShikigami(g, box, R::Monster::WALK_R, 1);
            DrawSprite(g, R::Com::Levelup(), box.X + 40,
                       box.Bottom() - 74 + Graph::Easing(15, 0, 4, frame_ - POSE_FRAME, 80));
            const ScaleScope scale(g, 2);
            DrawEffect(g, R::Effect::ItemUseSuccess(), box.X + 40, box.Bottom() - 29, frame_ - POSE_FRAME);
        }
        for (int32_t status = 0; status < Count(before_); ++status)
            DrawStatus(g, box, status, box.Y + 16 + 20 * status);
        if (frame_ < END_FRAME) return;
        DrawSprite(g, R::Event::MiniHappy2(), box.X + 10, box.Bottom() - 2, frame_);
        DrawSprite(g, R::Event::MiniHappy3(), box.Right() - 11, box.Bottom() - 2, frame_);
        DrawHint(g, window,
                 LT("<pic=level><pic=space,2><pic=num_color,<0>><pic=space,2>になりました!!", shikigami_.level_));
        DrawPushMark(g, window);
    }

    // The gain blinks beside the old figure; then both move up, and the new one comes from below.
    void DrawStatus(Graphics& g, const Rect& box, int32_t status, int32_t y) const {
        const int32_t before = At(before_, status), gain = At(after_, status) - before, right = box.Right() - 32;
        Pen(g, Ink::HEADING).Left(At(MonsterData::STATUSNAMES, status), box.X + 84, y, 42);
        // Runs from 0 to 14, for example 5 at frame 60. Without a gain it stays 0 and the old
        // figure doesn't move.
        const int32_t lift = gain > 0 ? std::clamp(frame_ - ROLL_FRAME, 0, LANDED_FRAME - ROLL_FRAME) : 0;
        const ClipScope clip(g, box.X, y, box.Width, 13);
        DrawNumber(g, R::Com::Num17(), before, right, y + 1 - lift, anchor::RIGHT);
        if (gain < 1 || frame_ < POSE_FRAME) return;
        // Until the roll, each 14 frames hide the gain for 6 and show it for 8. Once `lift` is
        // above 0 it shows steadily and rises with the old figure, until it goes at LANDED_FRAME.
        if (frame_ < LANDED_FRAME && (lift > 0 || (frame_ - POSE_FRAME) % 14 >= 6)) {
            Pen(g, GAIN_INK).Left("+" + std::to_string(gain), right + 4, y - lift, 24);
        }
        // Starts 14 pixels below its place, outside the clip, and arrives as `lift` reaches 14.
        DrawNumber(g, R::Com::Num18(), before + gain, right, y + 1 + LANDED_FRAME - ROLL_FRAME - lift, anchor::RIGHT);
    }

    MonsterData& shikigami_;
    Statuses before_{}, after_{};
    bool is_drilling_ = true;
};

}  // namespace

void screens::ShowShikigamiLevelUp(MonsterData& shikigami) {
    AppData::GetInstance().Push(std::make_shared<ShikigamiLevelUp>(shikigami));
}

}  // namespace game
