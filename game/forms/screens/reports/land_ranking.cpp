// Once a year the town's dearest shop is placed among those of the whole country.
#include <algorithm>
#include <array>

#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/forms/screens/reports/review.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/app_draw.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "game/town/buildings/building.h"
#include "library/app/application.h"
#include "library/media/seb.h"

namespace game {

using library::IApplication;
using library::Rect;
using library::Seb;

namespace {

class LandRanking final : public Screen {
public:
    // value_ is declared before place_ and so is set first, which GetLandPlace relies on. The shop
    // must have a model, as the pointer is followed unchecked. The building itself is not kept:
    // later changes of its land value do not reach this screen.
    explicit LandRanking(const Building& shop)
        : Screen(TYPE_LAND_RANKING), model_(*shop.Model()), value_(shop.GetLandValue()), place_(GetLandPlace(value_)) {}

private:
    static constexpr int32_t COUNT_FRAME = 40;                                      // from the opening
    static constexpr int32_t PLACE_FRAME = 40, SOUND_FRAME = 50, CHEER_FRAME = 60;  // from the end of the count

    // frame_ runs twice, first from the opening and then from the end of the count, where CountUp
    // sets it back to 0. The flag keeps frames of the first run from passing for those of the
    // second.
    bool HasReached(int32_t frame) const { return is_counted_ && frame_ >= frame; }

    void OnUpdate() override {
        if (!is_counted_) return CountUp();
        // Equality makes the sound play once, while the frame passes; >= would repeat it at each
        // update.
        if (frame_ == SOUND_FRAME) apdat_->PlaySe(place_ == UNRANKED ? R::Sound::SE_02 : R::Sound::SE_01);
        // Taps before the cheer do not close the screen, so the place has been shown by then.
        if (!HasReached(CHEER_FRAME) || !Decided()) return;
        // Last year's result is overwritten only on closing, because until then OnDraw and the
        // arrows still read it from these two fields.
        S::LandRankingRank = place_;
        S::LandRankingScore = value_;
        const int32_t prize = GetLandPrize(place_);
        apdat_->ExecEvent(EventData::ID_LAND_RANKING_RESULT, Words(LT("<0>位", place_), YEN(prize)), {place_, prize});
        Pop();
    }

    void CountUp() {
        if (frame_ < COUNT_FRAME) return;
        // Each step is a fifth of the rest, but at least 1 and at most 5, so the count slows down
        // near its end. Towards 30 it goes 5, 10, 14, 17, 19 and then on by ones from 21. The
        // minimum keeps the last step from passing the value, and also lets a value of 0 end at
        // once.
        shown_ = std::min(shown_ + std::clamp((value_ - shown_) / 5, 1, 5), value_);
        if (shown_ < value_) return;
        is_counted_ = true;
        frame_ = 0;
    }

    void OnDraw(Graphics& g) override {
        const WindowInfo window =
            DrawWindow(g, "全国地価番付",
                       {.wider = -10, .taller = -22, .header = WindowShape::NARROW, .footer = WindowShape::NARROW});
        DrawScene(g, window.Header.X, window.Box.Top + 6);
        DrawThisYear(g, window.Header.X, window.Box.Bottom - 42);

        // A stored score of -1 means that there is no earlier ranking, and dashes stand in for the
        // sum.
        const bool has_last = S::LandRankingScore != -1;
        DrawYear(Pen(g, Rgb(80, 100, 100)), "前回", has_last ? YEN(S::LandRankingScore) : LT("<0>文", "--"),
                 GetPlaceText(S::LandRankingRank), window.Header.X, window.Box.Bottom - 21);
        if (HasReached(CHEER_FRAME)) DrawPushMark(g, window);
        DecideByAnyTap();
    }

    void DrawScene(Graphics& g, int32_t x, int32_t top) const {
        // Until the cheer both moods are false, and the scene stays in its calm first frames with
        // the happy figure. Nothing gives the result away early.
        const bool is_sad = HasReached(CHEER_FRAME) && place_ == UNRANKED, is_glad = HasReached(CHEER_FRAME) && !is_sad;
        Seb &scene = R::Event::Bg(), &box = R::Event::Box2();
        const Rect size = scene.GetBRect(0), frame = box.GetBRect();
        scene.DrawAnchor(g, x, top, is_sad ? 1 : 0, anchor::CENTER);
        // When glad, the box runs through frames 1, 2 and 3, each for two frames of the
        // application. Frame 0 is the box at rest.
        box.DrawAnchor(g, x, top + 10, is_glad ? 1 + IApplication::TotalFrames() / 2 % 3 : 0, anchor::CENTER);
        AppDraw::DrawModelInBox(g, model_, Rect(x - frame.Width / 2 + 4, top + 14, frame.Width - 8, frame.Height - 8));
        DrawSprite(g, is_sad ? R::Event::MiniSad() : R::Event::MiniHappy(), x - size.Width / 2, top,
                   HasReached(CHEER_FRAME) ? frame_ - CHEER_FRAME : 0);
    }

    void DrawThisYear(Graphics& g, int32_t x, int32_t y) const {
        enum : int32_t { ARROW_UP, ARROW_DOWN };
        R::Com::Fukidashi3().DrawHorizontalLayer(g, x - 80, y - 3.5F, 160, 0, 0);
        DrawYear(Pen(g, Ink::BODY), "地価", shown_ > 0 ? YEN(shown_) : "",
                 HasReached(PLACE_FRAME) ? GetPlaceText(place_) : "", x, y);
        // The arrow up may appear in the middle of the count, as soon as the old value is passed.
        // The maximum turns a missing record of -1 into 0, so a first ranking gets the arrow for
        // any value above 0.
        if (shown_ > std::max(S::LandRankingScore.Value(), 0)) {
            R::Game::UpDown().DrawAnchor(g, x + 16, y + 6, ARROW_UP, anchor::MIDDLE);
        } else if (is_counted_ && shown_ < S::LandRankingScore) {
            R::Game::UpDown().DrawAnchor(g, x + 16, y + 6, ARROW_DOWN, anchor::MIDDLE);
        }
        // The sparks start two frames before the place is written and move on every second frame:
        // at frame 38 the effect is at 0, at 40 at 1.
        if (HasReached(PLACE_FRAME - 2))
            DrawEffect(g, R::Effect::Spark(), x + 50, y + 6, (frame_ - PLACE_FRAME + 2) / 2);
    }

    static void DrawYear(const Pen& pen, std::string_view label, const std::string& value, const std::string& place,
                         int32_t x, int32_t y) {
        pen.Left(label, x - 72, y, 36);
        pen.Right(value, x + 6, y, 40);
        pen.Center(place, x + 50, y, 50);
    }

    static std::string GetPlaceText(int32_t place) { return place == UNRANKED ? LT("圏外") : LT("<0>位", place); }

    const ChipModel& model_;
    // The order of these two matters: place_ is worked out from value_ in the constructor.
    const int32_t value_, place_;
    int32_t shown_ = 0;
    bool is_counted_ = false;
};

}  // namespace

void screens::ShowLandRanking(Building& building) {
    AppData::GetInstance().Push(std::make_shared<LandRanking>(building));
}

}  // namespace game
