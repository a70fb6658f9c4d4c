/*
 * Turns an exam's points into a rank, stars and prize money, updates the score records and starts
 * the events that follow from them. PublishReview sets the order: the total gives the rank, the
 * rank gives half stars, the records are updated, and then come the prize, the comment and the
 * gifts. The comment has to be chosen before the gifts are tried, because the choice depends on
 * whether the gift event of the highest star has already happened. The land functions stand apart
 * from this and map a shop's value to a place, and a place to a prize.
 */
#include "game/forms/screens/reports/review.h"

#include <algorithm>

#include "game/data/character.h"
#include "game/data/event_data.h"
#include "game/save/s.h"
#include "game/shared/macro.h"
#include "game/state/app_data.h"
#include "game/state/town.h"
#include "library/types/errors.h"

namespace game {

using library::At;

namespace {

void KeepScores(Town& town, const Town::ExamResult& result, int32_t rank) {
    ++S::RankingPublishCount;
    S::LatestScore = result.totalPoints;
    S::GreatestScore = std::max(S::GreatestScore.Value(), result.totalPoints);
    S::LatestRank = rank;
    S::GreatestRank = std::max(S::GreatestRank.Value(), rank);
    town.latestSectionScore_ = result.examPoints;
    // Each section keeps its own best, so the row can mix several reviews: {30, 50} kept and {40,
    // 20} new give {40, 50}.
    std::ranges::transform(town.greatestSectionScore_, result.examPoints, town.greatestSectionScore_.begin(),
                           std::ranges::max);
}

// As long as the check on the two RANKINGEND events fails, one of those two is the comment. After
// that only the highest star reached counts: with 3 stars the third gift event is checked, and if
// it has not happened the third talk is chosen. The gift ids and the talk ids must therefore each
// stay consecutive.
int32_t ChooseComment(const AppData& app, int32_t stars) {
    if (!app.CheckAlreadyEvent(EventData::ID_RANKINGEND_NOSTAR, EventData::ID_RANKINGEND_STAR)) {
        return stars == 0 ? EventData::ID_RANKINGEND_NOSTAR : EventData::ID_RANKINGEND_STAR;
    }
    // Without the test for 0 stars the id would fall one below the first gift.
    const bool is_new_star = stars > 0 && !app.CheckAlreadyEvent(EventData::ID_GETSTART1_GIFT + stars - 1);
    return is_new_star ? EventData::ID_GETSTART1_TALK + stars - 1 : EventData::ID_RANKINGEND_NORMAL;
}

}  // namespace

// The score of a row is the highest total that still belongs to it. If the first two rows held 100
// and 200, a total of 100 would give rank 0 and 101 rank 1. The rows must ascend, and a total
// above them all stays in the last row.
int32_t GetReviewRank(int32_t total) {
    int32_t rank = 0;
    while (rank + 1 < Town::EXAM_RANK_MAX && At(Town::RANKING_RANK_PARAM, rank)[Town::RANKP_SCORE] < total) ++rank;
    return rank;
}

int32_t GetHalfStars(int32_t rank) { return At(Town::RANKING_RANK_PARAM, rank)[Town::RANKP_STAR]; }

void PublishReview(const Town::ExamResult& result) {
    AppData& app = AppData::GetInstance();
    // The division drops an odd half, so 5 half stars count as 2 stars.
    const int32_t rank = GetReviewRank(result.totalPoints), stars = GetHalfStars(rank) / 2;
    KeepScores(*app.town_, result, rank);

    const int32_t prize = At(Town::RANKING_RANK_PRIZE, rank);
    app.ExecEvent(EventData::ID_RANKING_PRIZE, Macro::YEN(prize), {prize});
    app.ExecEvent(ChooseComment(app, stars));
    // Tries the gifts of all stars up to the present number, not just the highest, so a town that
    // gains several at once is offered the lower ones too.
    for (int32_t gift = EventData::ID_GETSTART1_GIFT; gift < EventData::ID_GETSTART1_GIFT + stars; ++gift) {
        S::TalkChara = Character::ID_JUDGE;
        app.TryExecEvent(gift, {},
                         gift == EventData::ID_GETSTART5_GIFT ? AppData::Argi{S::GetBosatsu} : AppData::Argi{});
    }
    // Only the top rank reserves grade 2, and only from grade 1 while the reserve is still -1, so
    // a grade reserved earlier is not overwritten.
    if (rank == Town::EXAM_RANK_MAX - 1 && S::TownGrade == 1 && S::TownGradeReserve == -1) S::TownGradeReserve = 2;
}

// Interpolates within bands of value, where a higher value gives a smaller place. Integer division
// drops the fraction before the subtraction: 550 gives 10, and 599 gives 10 - 294 / 100 = 8. Below
// 85 there is no place.
int32_t GetLandPlace(int32_t value) {
    // One place better for each 50 above 600, and the cap of 3 stops at first place: 700 gives 2,
    // 750 and more give 1.
    if (value >= 600) return 4 - std::min((value - 600) / 50, 3);
    if (value >= 550) return 10 - 6 * (value - 550) / 100;
    if (value >= 300) return 40 - 30 * (value - 300) / 250;
    if (value >= 200) return 80 - 40 * (value - 200) / 100;
    if (value >= 85) return 100 - 20 * (value - 85) / 115;
    return UNRANKED;
}

// Expects a place from 1 to 100, as GetLandPlace gives for a ranked shop. The first band whose
// last place is not below it decides: place 5 earns 11000, place 6 earns 8000.
int32_t GetLandPrize(int32_t place) {
    struct Band {
        int32_t last_place, prize;
    };
    // Must stay in ascending order of last_place, because the binary search below relies on it.
    constexpr std::array<Band, 8> BANDS{
        {{1, 15000}, {5, 11000}, {10, 8000}, {40, 5000}, {65, 2500}, {80, 2000}, {95, 1200}, {100, 500}}};
    return std::ranges::lower_bound(BANDS, place, {}, &Band::last_place)->prize;
}

}  // namespace game
