// The goods for the first win of a competition slide in, one after another.
#include <algorithm>

#include "game/data/character.h"
#include "game/data/competition_data.h"
#include "game/data/item_data.h"
#include "game/forms/screens/notices/notice.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/app_draw.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "library/types/graph.h"

namespace game {

using library::At;
using library::Graph;
using library::Rect;

namespace {

class CompetitionPrize final : public Notice {
public:
    // The prizes are collected once, from pairs of item id and count. The drawing, the chimes and
    // the handover all use this same list.
    explicit CompetitionPrize(CompetitionData& competition)
        : Notice(TYPE_COMPETITION_PRIZE, EventKind::Prize, "特別賞品"), competition_(competition) {
        for (const IntList& prize : competition.GetPrizeItems()) {
            prizes_.push_back({.item = &ItemData::Get(At(prize, 0)), .count = At(prize, 1)});
        }
        // Three rows ask for 60 - 42 = 18 pixels more than the plain box, and each further prize
        // for another 20.
        page_box_->TextExpand = PITCH * Count(prizes_) - 42;
        // Held until Animate() has let the last prize have its turn.
        Hold(true);
    }

private:
    static constexpr int32_t PITCH = 20;
    static constexpr int32_t INTERVAL = 5, SLIDE = 4, CHIME = 3;  // frames

    void Animate() override {
        // Prize i appears at frame 5 * i and chimes three frames later, so three prizes sound at
        // frames 3, 8 and 13.
        if (frame_ % INTERVAL == CHIME && frame_ / INTERVAL < Count(prizes_)) apdat_->PlaySe(R::Sound::SE_01);
        // Three prizes release the hold at frame 15. The lower bound of 1 gives an empty list a
        // frame to be released at too.
        if (frame_ == std::max(Count(prizes_) * INTERVAL, 1)) Hold(false);
    }

    void OnRead() override {
        for (const Goods& prize : prizes_) prize.item->AddStock(prize.count);
        // Below the top level a win raises the competition's level. At the top the prize script
        // runs instead, and the organizer is set as the talking character before it starts.
        if (competition_.level_ < competition_.GetLevelMax()) {
            competition_.LevelUp();
        } else {
            S::TalkChara = competition_.organizer_;
            apdat_->ExecuteScript(competition_.prizeScript_, competition_.GetName());
        }
        Pop();
    }

    void DrawPicture(Graphics& g) override {
        // A competition without members simply shows no winner.
        if (!competition_.member_.empty()) {
            DrawPerson(g, Character::Get(competition_.member_.front()), Pose::Standing, Stage().Center().X,
                       Stage().Bottom() - 8, FaceFlag::SmileEye);
        }
        const Rect area = page_box_->TextArea;
        const ClipScope clip(g, area.X, area.Y - 4, area.Width, area.Height + 8);
        const Pen pen(g, STORY_INK);
        // Rows come in list order, so the loop can stop at the first one whose start frame has not
        // been reached.
        for (int32_t i = 0; i < Count(prizes_) && frame_ >= i * INTERVAL; ++i) {
            const Goods& prize = At(prizes_, i);
            // Each row runs on its own clock, counted from its start frame, and slides in from 60
            // pixels to the left over four frames.
            const int32_t x = area.X + 4 + Graph::Easing(-60, 0, SLIDE, frame_ - i * INTERVAL, 80);
            const int32_t y = area.Y + 2 + i * PITCH;
            AppDraw::DrawIcon(g, x, y - 2, *prize.item);
            pen.Left(prize.item->name_, x + 20, y, 76);
            pen.Right(prize.item->GetNumText(prize.count), x + 138, y, 40);
            R::Com::Get().DrawAnchor(g, x + 154, y + 6, anchor::MIDDLE);
        }
    }

    CompetitionData& competition_;
    std::vector<Goods> prizes_;
};

}  // namespace

void screens::ShowCompetitionPrize(CompetitionData& competition) { Notice::Show<CompetitionPrize>(competition); }

}  // namespace game
