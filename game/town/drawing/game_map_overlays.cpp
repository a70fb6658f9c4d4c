// What is drawn above the whole town: gauges, woodcutters and the shouts of a fight.
#include <cmath>

#include "framework/world/world_component.h"
#include "game/battle/battle_info.h"
#include "game/battle/combat/life_gauge.h"
#include "game/data/chip_model.h"
#include "game/data/item_product_data.h"
#include "game/data/monster_data.h"
#include "game/people/fighter.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "game/shared/fukidashi.h"
#include "game/state/app_data.h"
#include "game/state/play_screen.h"
#include "game/town/behaviours/velmobosatsu.h"
#include "game/town/drawing/building_draw.h"
#include "library/app/application.h"
#include "library/media/seb.h"

namespace game {

namespace {

// Draws gauges, woodcutters and balloons over the finished town, straight from the current state.
// GameMap::OnDraw builds it for one frame after the map itself is drawn, and calls either the
// raid's or the peaceful set, then the summon preview if something is being posted. It owns
// nothing and changes no game state, so it must not outlive that call. Gauges of buildings start
// from one point above the building, and the helpers centre them there; a raid also keeps
// fighters' gauges clear of the town hall's.
class Overlays {
public:
    Overlays(library::Graphics& g, const GameMap& map) : g_(g), map_(map), apdat_(AppData::GetInstance()) {}

    void DrawRaid(const BattleInfo& raid) const {
        DrawStartledWoodcutters(raid);
        for (const Building* const b : map_.AllBuildings()) DrawLife(*b, raid);
        for (const Building* const statue : map_.BuildingsOf(ChipModel::ID_VELMO_BOSATSU)) DrawCharge(*statue);
        // Fetched once for two loops. Shouts have a loop of their own so that they come after the
        // gauges of all walkers, not just their own.
        const auto walkers = map_.World->GetObjects<Human>();
        for (const Human* const h : walkers) DrawLife(*h);
        for (const Human* const h : walkers) DrawShout(*h);
    }

    void DrawPeace() const {
        for (const Building* const b : map_.AllBuildings()) {
            // Shows how far a ruin is repaired, out of 100, as long as no work on it is under way.
            if (b->IsBroken() && !b->IsWorking()) DrawFlatGauge(Above(*b), WORK_WIDTH, b->repair_, 100);
        }
        ForEachDevelopment([this](const LandArea& area) { DrawWoodcutter(area); });
        // A town may have no hall; if there are several, the first one's work is shown.
        if (const BuildingView halls = map_.BuildingsOf(ChipModel::ID_TOWN_HALL); !halls.empty())
            DrawProducts(*halls[0]);
    }

    // How strong the chosen shikigami would be on the cell under the cursor.
    void DrawSummonPreview(const play_screen::Posting& posting) const {
        const MapChip* const chip = map_.GetMapChipFromLocation(posting.cell);
        // Nobody has been summoned yet, so -1 stands where DrawLife passes a fighter's life. Off
        // the map there is no chip and nothing is shown.
        if (chip) DrawLifeGauge(g_, chip->GetCenter(), chip, MonsterData::Get(posting.shikigami), -1, /*boss=*/false);
    }

private:
    static constexpr int32_t WORK_WIDTH = 42;
    static constexpr int32_t PLAIN_GAUGE = 0, ENERGY_GAUGE = 1;

    // Turns a position with height into a plain point on the screen: Y 200 at height 30 becomes
    // 170. The gauge helpers look at X and Y alone.
    static library::Point Above(const Building& b) {
        const library::Point tip(b.GetFukidashiPosition());
        return {tip.X, tip.Y - tip.H};
    }

    // Takes the middle of the gauge, not its left end: a width of 42 starts 21 pixels to the left.
    void DrawGauge(library::Point middle, int32_t width, int32_t value, int32_t max,
                   int32_t style = PLAIN_GAUGE) const {
        AppDraw::DrawBuildGauge(g_, middle.X - width / 2, middle.Y, value, max, style, width);
    }

    void DrawFlatGauge(library::Point middle, int32_t width, int32_t value, int32_t max,
                       int32_t style = PLAIN_GAUGE) const {
        const ScaleScope flat(g_, 1, 0.5f);
        DrawGauge(middle, width, value, max, style);
    }

    // --- Woodcutters ------------------------------------------------------------------------------------------

    template <class Visit>
    void ForEachDevelopment(Visit visit) const {
        // Walks the whole grid of areas and visits those being developed now. Peace and raid share
        // it, so both show woodcutters at the same places.
        for (const std::vector<LandArea>& row : map_.areaMap_) {
            for (const LandArea& area : row) {
                if (area.developNow_) visit(area);
            }
        }
    }

    void DrawAt(const LandArea& area, library::Seb& set, int32_t frame) const {
        const library::PointF at = area.GetWoodCutter();
        // The remainder lets callers pass a count that keeps running, whatever the length of the
        // set.
        set.Draw(g_, at.X, at.Y, library::Mod(frame, set.Length()), -1);
    }

    void DrawWoodcutter(const LandArea& area) const {
        // A sleeper is moved by the application's frame count, so he goes on breathing while his
        // work stands still. One who is awake moves with his progress, two steps of it to a frame.
        if (area.sleep_) DrawAt(area, R::Game::WoodcutterSleep(), library::IApplication::TotalFrames() / 10);
        else DrawAt(area, R::Game::Woodcutter(), area.progress_ / 2);
        DrawFlatGauge(area.GetWoodCutter() - library::Point(0, 38), WORK_WIDTH, area.progress_, area.developTime_);
    }

    void DrawStartledWoodcutters(const BattleInfo& raid) const {
        constexpr int32_t STARTLED_TICKS = 30;
        const std::optional<int32_t> frame = play_screen::GetAlarmFrame();
        // Woodcutters are seen in a raid just for the first 30 ticks of the alarm, and before its
        // first wave has passed. Without an alarm frame there are none.
        if (!frame || *frame >= STARTLED_TICKS || raid.waveIndex_ != 0) return;
        library::Seb& set = R::Game::Woodcutter();
        // He holds the last frame of the set, not the one his progress would give.
        ForEachDevelopment([&](const LandArea& area) { DrawAt(area, set, set.Length() - 1); });
    }

    // --- The town hall's work -----------------------------------------------------------------------------------

    void DrawProducts(const Building& hall) const {
        constexpr int32_t ROW = 16, GAUGE_WIDTH = 46;
        if (hall.IsBroken() || hall.IsConstructing()) return;
        const library::Point tip(hall.GetFukidashiPosition());
        // The list grows upwards, so its foot stays 42 pixels above the tip. With three tasks the
        // rows start 90, 74 and 58 pixels above it.
        library::Point row(tip.X - 30, tip.Y - 42 - ROW * apdat_.GetProductItemNum());
        for (const AppData::ItemProductTask& task : apdat_.productItems_) {
            const ItemProductData& product = ItemProductData::Get(task.itemId_);
            AppDraw::DrawBuildGauge(g_, row.X + 9, row.Y + 5, product.GetProductTime(), product.GetProductTimeLength(),
                                    PLAIN_GAUGE, GAUGE_WIDTH);
            // Declared inside the loop so that it ends with the row; the next gauge is drawn at
            // full size again.
            const ScaleScope small(g_, 0.68f);
            const library::PointF icon = row + library::Point(0, 5);
            R::Com::IconBg().Draw(g_, icon.X - 1, icon.Y - 1, 1, -1);
            building_draw::ProductIcon(g_, icon, {-3, -5}, product);
            row.Y += ROW;
        }
    }

    // --- A raid -----------------------------------------------------------------------------------------------

    static constexpr int32_t HALL_GAUGE_WIDTH = 80, HALL_GAUGE_HEIGHT = 10;

    // An unhurt building shows no gauge, and neither does a ruin. The fighters' gauges ask this
    // too, to know whether they must make way for the hall's.
    static bool HasGauge(const Building& b) { return !b.IsBroken() && b.life_ < b.GetLifeMax(); }
    static library::Point GetHallGauge(const Building& hall) { return Above(hall) - library::Point(0, 20); }

    void DrawLife(const Building& b, const BattleInfo& raid) const {
        const int32_t max = b.GetLifeMax();
        if (!HasGauge(b)) return;
        // The hall's gauge is wider, at full height and 20 pixels further up. For the others, one
        // that the raiders aim at gets twice the width.
        if (b.ModelId() == ChipModel::ID_TOWN_HALL) DrawGauge(GetHallGauge(b), HALL_GAUGE_WIDTH, b.life_, max);
        else DrawFlatGauge(Above(b), raid.IsTarget(b) ? 40 : 20, b.life_, max);
    }

    void DrawCharge(const Building& b) const {
        const Velmobosatsu& statue = library::Deref(b.GetExtension<Velmobosatsu>());
        if (b.IsWorking() || b.IsBroken() || statue.state_ != Velmobosatsu::STATE_CHARGE) return;
        // Set 15 pixels lower than the statue's life gauge, which DrawLife puts at the same point,
        // so that both can be read.
        DrawFlatGauge(Above(b) + library::Point(0, 15), 20, statue.energy_, 100, ENERGY_GAUGE);
    }

    // An ordinary raider has no gauge until it is hurt. None lies across the hall's, which may decide the fight.
    void DrawLife(const Human& h) const {
        // A fighter without life has no gauge, and one who is speaking has his balloon there
        // instead.
        if (!h.IsFighter() || h.fighter_->life_ < 1 || h.FukidashiObject()) return;
        if (h.type_ == Human::TYPE_MONSTER && !h.fighter_->boss_ && h.fighter_->life_ >= h.GetLifeMax()) return;
        // A copy, as it may be moved up below; the walker himself stays where he is.
        library::PointF feet = h.Position;
        const library::PointF gauge(feet.X, GetLifeGaugeTop(feet, *h.GetMonster()));
        if (const Building* const hall = apdat_.GetTownHall(); hall && HasGauge(*hall)) {
            constexpr int32_t REACH = 15;  // half of the widest, and as high as both together
            const library::Point taken = GetHallGauge(*hall);
            const auto above = static_cast<float>(taken.Y) - LIFE_GAUGE_HEIGHT;
            // With a width of 80 and a reach of 15, a gauge more than 55 pixels from the middle of
            // the hall's is clear of it and stays put.
            const bool is_beside = std::abs(gauge.X - static_cast<float>(taken.X)) > HALL_GAUGE_WIDTH / 2 + REACH;
            // Moves the feet by as much as the gauge has to rise for its foot to meet the top of
            // the hall's. If the hall's gauge is at Y 100 and this one at 105, it rises by 5 and
            // its own height. A gauge that already ends at 100 is left alone.
            if (!is_beside && gauge.Y > above && gauge.Y < static_cast<float>(taken.Y + HALL_GAUGE_HEIGHT))
                feet.Y -= gauge.Y - above;
        }
        DrawLifeGauge(g_, feet, h.fighter_->summonChip_, *h.GetMonster(), h.fighter_->life_, h.fighter_->boss_);
    }

    void DrawShout(const Human& h) const {
        // A balloon of the walker's own goes before the shout of the fight, or the two would cover
        // each other.
        if (!h.IsFighter() || !h.fighter_->battleFukidashi_ || h.FukidashiObject()) return;
        const library::Point tip(h.GetFukidashiPosition());
        Fukidashi::Show(g_, tip, *h.fighter_->battleFukidashi_, library::Balloon::Blue, Fukidashi::Styles::Normal);
    }

    library::Graphics& g_;
    const GameMap& map_;
    AppData& apdat_;
};

}  // namespace

void GameMap::OnDraw(library::Graphics& g) {
    // The town has to be drawn first, or it would cover the overlays.
    VfMap::OnDraw(g);
    const Overlays overlays(g, *this);
    // The mere presence of battle info decides between raid and peace.
    if (const BattleInfo* const raid = AppData::GetInstance().battleInfo_.get()) overlays.DrawRaid(*raid);
    else overlays.DrawPeace();
    if (const auto posting = play_screen::GetPosting()) overlays.DrawSummonPreview(*posting);
}

}  // namespace game
