/*
 * Packs the monsters onto picture sheets and registers their frames as numbered sets. Paint sorts
 * them by id and joins each, with a sheet of its own, to one of two troops by size. A troop draws
 * its members only after the last has joined; PaintSets then composes frames from the shared cells
 * through In and Upright. One call of PaintSets thus serves a whole troop, since its members share
 * one layout.
 */
#include "content/pictures/monster/monster.h"

#include <algorithm>

#include "tools/art/people/folk.h"
#include "tools/packer/family.h"
#include "tools/packer/package.h"

namespace art::content {

using pack::Frame;
using pack::Frames;

namespace {

// Seven big ids take the sheets 80 to 86, just below the first boss sheet, 87; an eighth would run
// into it.
constexpr int BIG[] = {12, 13, 26, 38, 50, 67, 69}, LESSER_BOSSES[] = {49, 66};

// The padding makes room for the stars, which are placed from the top of the trimmed figure and
// reach above it.
Picture WithStars(const Picture& beaten) {
    const Picture figure = beaten.Trimmed();
    Picture p = figure.Padded(8);
    const Picture star = Sticker(".9.\n909\n.9.");
    p.Draw(star, {-8, figure.Area().y - 2});
    p.Draw(star, {3, figure.Area().y - 4});
    return p;
}

// All monsters of one size: their pictures have one layout.
class Troop {
public:
    void Join(pack::Sheet& sheet, const Monster& monster) {
        sheets_.Join(sheet);
        monsters_.push_back(monster);
    }

    // Call it once, after the last Join: a monster that joins later gets no pictures.
    void Draw() {
        shadow_ = Add([](const Monster& m) {
            Picture p(64, 32, {32, 16});
            p.Disc(0.5, -0.5, m.shadow, m.shadow * 0.4, Night);
            return pack::Bitmap(p.Trimmed(), SHADOW_ALPHA);
        });
        // In relies on this order: two cells for each act, front before back, so Stand has cells 0
        // and 1 and Hurt 14 and 15.
        for (int act = 0; act < ACTS; ++act)
            for (Facing facing : {Facing::Right, Facing::Left})
                cells_.push_back(Add([&](const Monster& m) {
                    const Picture p = m.draw(Act(act), facing);
                    return pack::Bitmap((Act(act) == Act::Beaten ? WithStars(p) : p).Trimmed());
                }));
    }

    // So many steps ahead, and so many pixels in the air.
    Frame In(Act act, Facing facing, int ahead = 0, int hop = 0) const {
        // A step is two pixels across and one down, or the reverse from behind: ahead 3 gives {6,
        // 3} or {-6, -3}.
        const Point along{IsFront(facing) ? 2 * ahead : -2 * ahead, IsFront(facing) ? ahead : -ahead};
        // A beaten monster shows its front picture in all directions; from behind it is mirrored
        // first, to face as the back picture would.
        const bool front = IsFront(facing) || act == Act::Beaten;
        pack::Piece cell = cells_[std::size_t(2 * int(act) + !front)];
        if (front != IsFront(facing)) cell = cell.Mirrored();
        // The hop lifts the body alone, so that its shadow stays on the ground.
        Frame frame{shadow_.Moved(along), cell.Moved(along - Point{0, hop})};
        for (pack::Piece& piece : frame)
            if (IsMirrored(facing)) piece = piece.Mirrored();
        return frame;
    }

    // A shot straight up or down the screen: for Up seen from behind, for Down from the front.
    Frames Upright(Facing facing) const {
        // In gets no steps here, as those would go aslant. For Down the wind-up draws back to y -1
        // and the strike lunges to y 2; for Up the signs turn.
        const int ahead = IsFront(facing) ? 1 : -1;
        Frames frames{In(Act::WindUp, facing), In(Act::Strike, facing)};
        for (pack::Piece& piece : frames[0]) piece = piece.Moved({0, -ahead});
        for (pack::Piece& piece : frames[1]) piece = piece.Moved({0, 2 * ahead});
        return frames;
    }

private:
    // One bitmap for each monster, in the order of joining, yields a single piece for the troop.
    pack::Piece Add(const std::function<pack::Bitmap(const Monster&)>& draw) {
        std::vector<pack::Bitmap> all;
        for (const Monster& monster : monsters_) all.push_back(draw(monster));
        return sheets_.Add(all);
    }

    pack::Family sheets_;
    std::vector<Monster> monsters_;
    pack::Piece shadow_;
    std::vector<pack::Piece> cells_;
};

// The sets of the big ones lie 50 further on. They have all that the others have, since big spirits work too.
void PaintSets(pack::Package& package, const Troop& t, bool big) {
    using enum Act;
    // The numbers below reach 41, so adding 50 cannot collide: 12 "DeadU" becomes 62 "BDeadU".
    const auto set = [&](int number, const std::string& name, const Frames& frames) {
        package.Set(number + (big ? 50 : 0), (big ? "B" : "") + name, frames);
    };
    for (int direction = 0; direction < 4; ++direction) {
        const Facing f = DIRECTIONS[direction];
        // Number and letter come from one index, so DIRECTIONS must run up, right, down, left.
        const auto group = [&](int first, const std::string& name, const Frames& frames) {
            set(first + direction, name + "URDL"[direction], frames);
        };
        const Frames standing{t.In(Stand, f), t.In(Breathe, f)};
        const Frames walking{t.In(StepA, f), t.In(Stand, f, 0, 1), t.In(StepB, f), t.In(Stand, f, 0, 1)};
        const Frames upright = t.Upright(f);
        group(0, "Stand", standing);
        group(4, "Walk", walking);
        group(8, "Attack", {t.In(WindUp, f, -1), t.In(Strike, f, 1)});
        group(12, "Dead", {t.In(Beaten, f)});
        group(16, "Damage", {t.In(Hurt, f, -1)});
        group(20, "Special",
              {t.In(Guard, f), t.In(WindUp, f, 0, 5), t.In(WindUp, f, 1, 9), t.In(Strike, f, 3), t.In(WindUp, f),
               t.In(Strike, f), t.In(Strike, f, 2, 3), t.In(Stand, f), upright[0], upright[1]});
        group(24, "CarryStand", standing);  // the game draws the load
        group(28, "CarryWalk", walking);
        group(38, "Guard", {t.In(Guard, f)});
    }
    const auto blow = [&](Facing f) { return Frames{t.In(WindUp, f), t.In(Strike, f)}; };
    set(32, "WorkRice", {t.In(Stand, Facing::Right), t.In(Guard, Facing::Right)});
    set(33, "WorkRiceU", {t.In(Stand, Facing::Down), t.In(Guard, Facing::Down)});
    set(34, "WorkPlow", blow(Facing::Right));
    set(35, "WorkPlowU", blow(Facing::Down));
    set(36, "AttackFront", t.Upright(Facing::Up));  // forwards is away from the player
    set(37, "AttackBack", t.Upright(Facing::Down));
}

}  // namespace

void Paint(pack::Package& package) {
    std::vector<Monster> all;
    for (const std::vector<Monster>& kind : {Goblins(), Animals(), Things()})
        all.insert(all.end(), kind.begin(), kind.end());
    // Sheet numbers are handed out in this order, so a new id shifts the sheets of the later ones
    // that draw on the same counter.
    std::ranges::sort(all, {}, &Monster::id);

    Troop small, big;
    int next = 0, next_big = 80, next_boss = 87;
    for (const Monster& m : all) {
        // Big ones are picked out first; of the rest, ids below 8 keep fixed sheets, so id 3 gets
        // 103.
        if (std::ranges::count(BIG, m.id)) big.Join(package.Image(next_big++), m);
        else
            small.Join(package.Image(m.id < 8                                  ? 100 + m.id
                                     : std::ranges::count(LESSER_BOSSES, m.id) ? next_boss++
                                                                               : next++),
                       m);
    }
    small.Draw();
    big.Draw();
    PaintSets(package, small, false);
    PaintSets(package, big, true);
}

}  // namespace art::content
