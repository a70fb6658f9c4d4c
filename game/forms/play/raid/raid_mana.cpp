// Mana: the gauge fills by itself, and each point flies to the counter before it can be spent.
#include <algorithm>

#include "framework/core/vf_util.h"
#include "game/data/event_data.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/play/raid/raid_flow.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/draw_scopes.h"
#include "game/state/app_data.h"
#include "library/media/seb.h"
#include "library/types/graph.h"

namespace game {

namespace {

// Near the counter.
library::Point ScatterLanding() {
    // A polar offset, so the landings scatter in a disc. The radius is drawn evenly, which crowds
    // them towards its middle.
    const auto radius = static_cast<float>(framework::VfUtil::Random(10));
    const auto angle = static_cast<float>(framework::VfUtil::Random(360));
    return library::Point(library::PointF(library::FastMath::Sin(angle), library::FastMath::Cos(angle)) * radius);
}

// Called when a piece lands, not when it sets out, so the maximum is tested again here: pieces
// already in flight may have filled the counter. With a maximum of 10, a counter at 9 that gains 3
// stops at 10. The event is tried when this gain lifts the counter from 1 or less to above 1.
void GainMana(GameForm& form, int32_t points) {
    const int32_t before = S::MagicPoint;
    if (before >= BattleInfo::GetMPMax() || points < 1) return;
    S::MagicPoint = std::min(before + points, BattleInfo::GetMPMax());
    form.mana_.mpHealFrame_ = 1;
    form.apdat_->PlaySe(R::Sound::SE_HEAL);
    if (before <= 1 && S::MagicPoint > 1) form.apdat_->TryExecEvent(EventData::ID_MANA_HEAL_EXPLAIN);
}

// Worked out anew for each drawn frame, so a piece still meets the counter if the view's width
// changes during its flight.
library::Point GetLanding(const GameView& view, const ManaPointPiece& piece) {
    return library::Point(view.GetGameWidth() - 14, 27) + piece.to_;
}

// Runs once, on the tick when the delay runs out. A flight of 400 pixels takes 400 / 20 + 10 = 30
// ticks. A pivot that is already set is kept; otherwise one of two points up and to the left bends
// the path.
void SetOff(const GameView& view, ManaPointPiece& piece) {
    const int32_t width = view.GetGameWidth(), height = view.GetGameHeight();
    piece.length_ = library::ToInt((GetLanding(view, piece) - piece.begin_).Length() / 20) + 10;
    if (!piece.pivot_.IsEmpty()) return;
    const bool is_high = framework::VfUtil::Random(2) == 0;
    piece.pivot_ =
        piece.begin_ - (is_high ? library::Point(width / 4, height / 2) : library::Point(width / 2, height / 4));
}

void DrawManaPiece(library::Graphics& g, const ManaPointPiece& piece, const library::PointF& end) {
    using library::Graph;
    constexpr int32_t WHOLE_WAY = 4096, FADE = 3, FRAMES = 5;
    const library::PointF begin = piece.begin_, pivot = piece.pivot_;
    const auto [x, y] = Graph::BezierF(begin.X, begin.Y, pivot.X, pivot.Y, end.X, end.Y,
                                       Graph::Easing(0, WHOLE_WAY, piece.length_, piece.frame_, 0));
    // Twice its size at the start, down to normal halfway along.
    const ScaleScope shrinking(
        g, Graph::Easing(2.0f, 1.0f, static_cast<float>(piece.length_ / 2), static_cast<float>(piece.frame_), 0.0f));
    // Fades in the last three ticks: with a length of 30, from frame 27 to 30.
    const OpacityScope fading(g, Graph::Easing(255, 32, FADE, piece.frame_ - piece.length_ + FADE, 0));
    R::Effect::LocusY().Draw(g, x, y, piece.frame_ % FRAMES, -1);
}

}  // namespace

// What exceeds a full gauge is lost.
void RaidFlow::FillGauge(int32_t gain) {
    if (S::MagicPoint >= BattleInfo::GetMPMax()) return;
    // One call launches at most one piece, however large the gain.
    if ((S::MagicPointGague += gain) >= BattleInfo::GAUGE_PER_POINT) {
        form_.AddManaPointPiece(1);
        S::MagicPointGague = 0;
    }
    if (apdat_.CheckMPMax()) S::MagicPointGague = 0;
}

// Larger sums share 20 pieces, which follow each other more closely the more there are: 20 pieces
// leave 2 ticks apart, the last with a delay of 39. Fewer than one point launches nothing.
void GameForm::AddManaPointPiece(int32_t points, const library::Point& pos) {
    constexpr int32_t MOST_PIECES = 20;
    const int32_t pieces = std::min(points, MOST_PIECES);
    const int32_t spacing = library::Graph::Easing(5, 2, MOST_PIECES, pieces, 0);  // ticks
    const int32_t width = view_->GetGameWidth(), height = view_->GetGameHeight();
    for (int32_t i = 0; i < pieces; ++i) {
        ManaPointPiece& piece = mana_.manaPointList_.emplace_back();
        // Differences of running totals, so rounding loses no point: 50 points in 20 pieces give
        // 2, 3, 2, 3 and so on, which add up to 50.
        piece.points_ = points * (i + 1) / pieces - points * i / pieces;
        // At least 1, because SetOff is called when the countdown reaches 0; a piece that began at
        // 0 would never get its length.
        piece.delay_ = 1 + i * spacing;
        piece.to_ = ScatterLanding();
        piece.begin_ = pos.IsEmpty() ? library::Point(width - 15, height / 4) : pos;
        if (pos.IsEmpty()) piece.pivot_ = {width / 2, height / 2};
    }
}

void GameForm::UpdateManaPointPiece() {
    for (std::size_t i = 0; i < mana_.manaPointList_.size();) {
        ManaPointPiece& piece = mana_.manaPointList_[i];
        if (piece.delay_ == 0) ++piece.frame_;
        else if (--piece.delay_ == 0) SetOff(*view_, piece);
        if (piece.frame_ <= piece.length_) {
            ++i;
            continue;
        }
        // Copied first, since erasing invalidates the reference. The index stays, as the next
        // piece has moved into this place.
        const int32_t points = piece.points_;
        mana_.manaPointList_.erase(mana_.manaPointList_.begin() + static_cast<std::ptrdiff_t>(i));
        GainMana(*this, points);
    }
}

void GameForm::DrawManaPieces(library::Graphics& g) const {
    if (!apdat_->IsBattleScene()) return;
    for (const ManaPointPiece& piece : mana_.manaPointList_) {
        if (piece.delay_ == 0) DrawManaPiece(g, piece, GetLanding(*view_, piece));
    }
}

}  // namespace game
