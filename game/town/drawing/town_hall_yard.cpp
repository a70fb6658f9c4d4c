// Before the town hall a worker pounds rice for each thing that it is making, and shikigami train.
#include <array>

#include "game/data/item_product_data.h"
#include "game/data/monster_data.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "game/state/app_data.h"
#include "game/town/drawing/building_draw.h"
#include "library/media/seb.h"
#include "library/types/graph.h"

namespace game::building_draw {

namespace {

// Places workers and trainees around the town hall by offsets from its centre, and mirrors both
// offsets and frames when the hall is turned. MoveTo also sets the depth for whatever is drawn
// next, so a figure's place has to be asked for just before it is drawn. Poses come from counters
// kept in the tasks and the monsters; nothing is advanced here, so drawing twice gives the same
// picture.
class Yard {
public:
    Yard(library::Graphics& g, const Building& hall) : g_(g), hall_(hall) {}

    void DrawPounding(const std::vector<AppData::ItemProductTask>& products) const {
        constexpr int32_t MAT = 0, IDLE_FRAMES = 5;
        constexpr library::Point FIRST_WORKER{-10, 5}, TO_NEXT_WORKER{-12, 6}, TO_MIDDLE_OF_TWO{-8, 4};
        if (products.empty()) return;
        // The mat is drawn once for all workers: at -10, 5 for one, and at -18, 9 for two or more,
        // between the first two places. Its depth is taken 6 pixels further back, so that it lies
        // behind them.
        DrawWorker(MoveTo(products.size() > 1 ? FIRST_WORKER + TO_MIDDLE_OF_TWO : FIRST_WORKER, -TO_NEXT_WORKER.Y),
                   MAT);
        // Counted down, so the first task gets the place furthest out and the last one the place
        // by the hall. With three tasks they are at -34, 17, then -22, 11, then -10, 5.
        auto place = static_cast<int32_t>(products.size());
        for (const AppData::ItemProductTask& product : products) {
            const library::PointF at = MoveTo(FIRST_WORKER + TO_NEXT_WORKER * --place);
            if (product.mode_ == AppData::ItemProductTask::MODE_FINISHING) DrawLastBlow(at, product);
            else DrawWorker(at, 1 + product.frame_ / 3 % IDLE_FRAMES);
        }
    }

    void DrawTraining() const {
        constexpr library::Point FIRST_PLACE{-34, -9}, TO_NEXT_PLACE{-14, 7};
        constexpr std::array<int32_t, 3> PLACES = {1, 0, 2};  // the middle one first
        std::size_t count = 0;
        for (const MonsterData* const shikigami : MonsterData::GetList(MonsterData::Types::Shikigami)) {
            if (!shikigami->update_) continue;
            // The first trainee stands at -48, -2, the next at -34, -9 and the third at -62, 5.
            // From the fourth on they share the middle place, which keeps the index within the
            // array.
            DrawTrainee(MoveTo(FIRST_PLACE + TO_NEXT_PLACE * PLACES[count < PLACES.size() ? count : 0]), *shikigami);
            ++count;
        }
    }

private:
    // A place by its offset from the middle of an unturned hall. What follows is drawn at its depth.
    library::PointF MoveTo(library::Point offset, int32_t nearer = 0) const {
        if (hall_.IsTurned()) offset.X = -offset.X;
        const library::PointF at = hall_.GetCenter() + offset;
        // The extra distance goes into the depth alone; the place that is returned, and so the
        // picture, does not move.
        g_.SetDepth(hall_.Map()->GetDepthPosition(at.X, at.Y + static_cast<float>(nearer), 0));
        return at;
    }

    int32_t Turned(int32_t frame) const { return library::Seb::GetFlipFrame(frame, hall_.IsTurned()); }

    void DrawWorker(const library::PointF& at, int32_t frame) const {
        R::Game::Mochitsuki().Draw(g_, at.X, at.Y, Turned(frame), -1);
    }

    // The product springs up over the worker's head, hangs in the air and drops away.
    void DrawLastBlow(const library::PointF& at, const AppData::ItemProductTask& product) const {
        using library::Graph;
        // Ticks of the task's own counter: the flash starts at 26, the product appears at 28, has
        // risen by 31 and begins to drop at 43.
        constexpr int32_t BLOW = 26, SPRINGS = 28, HANGS = 31, DROPS = 43;
        const int32_t t = product.frame_;
        DrawWorker(at, t < 10 ? 10 : t < 12 ? 11 : t < 14 ? 12 : t < BLOW ? 13 : 14);
        // It rises 6 pixels in 3 ticks, then falls to 23 below its start in 6. From 31 to 43 the
        // time given to the second easing is below zero, and it is relied on to hold -6 until
        // then.
        const int32_t fall = t < SPRINGS ? 0
                             : t < HANGS ? Graph::Easing(0, -6, 3, t - SPRINGS, 80)
                                         : Graph::Easing(-6, 23, 6, t - DROPS, -80);
        const library::PointF over_head = at + library::Point(0, fall - 35);
        if (t >= SPRINGS) {
            // Ends with the block, so the flash below keeps its full size.
            const ScaleScope half(g_, 0.5f);
            ProductIcon(g_, over_head - library::Point(3, 3), {-5, -5}, ItemProductData::Get(product.itemId_));
        }
        library::Seb& flash = R::Effect::MochitsukiEffect();
        const int32_t flash_frame = (t - BLOW) / 2;
        // The first test is needed: at tick 25, -1 / 2 is rounded to 0 and would start the flash
        // too early.
        if (t >= BLOW && flash_frame < flash.Length()) flash.Draw(g_, over_head.X, over_head.Y, flash_frame, -1);
    }

    void DrawTrainee(const library::PointF& at, const MonsterData& shikigami) const {
        constexpr int32_t STANDING = 1, STRIKING = 9, GAUGE_WIDTH = 26;  // sets of R::Monster, facing right
        // One round lasts 20 ticks: standing for 6, the first striking frame for 4 and the second
        // for 10.
        const int32_t beat = shikigami.updateTime_ % 20;
        AppDraw::DrawMonster(g_, at.X, at.Y, beat < 6 ? STANDING : STRIKING, Turned(beat > 9), &shikigami);
        const ScaleScope flat(g_, 1, 0.5f);
        AppDraw::DrawGauge(
            g_, at.X - GAUGE_WIDTH / 2, at.Y - 25, GAUGE_WIDTH,
            100 * static_cast<float>(shikigami.updateTime_) / static_cast<float>(shikigami.GetUpdateTime()), 0);
    }

    library::Graphics& g_;
    const Building& hall_;
};

}  // namespace

// The item goes before the model if a product has both; with neither, nothing is drawn. The offset
// is applied to a model's icon alone, which is why callers can pass it without knowing the kind.
void ProductIcon(library::Graphics& g, const library::PointF& at, const library::PointF& modelOffset,
                 const ItemProductData& product) {
    if (product.relativeItem_) AppDraw::DrawIcon(g, at.X, at.Y, *product.relativeItem_);
    else if (product.relativeModel_)
        AppDraw::DrawIcon(g, at.X + modelOffset.X, at.Y + modelOffset.Y, *product.relativeModel_);
}

void TownHallYard(library::Graphics& g, const Building& hall) {
    const Yard yard(g, hall);
    yard.DrawPounding(AppData::GetInstance().productItems_);
    yard.DrawTraining();
}

}  // namespace game::building_draw
