// The yearly review of the capital, as the judge publishes it.
#pragma once

#include <cstdint>

#include "game/state/town.h"

namespace game {

int32_t GetReviewRank(int32_t total);  // a row of Town::RANKING_RANK_PARAM
int32_t GetHalfStars(int32_t rank);

// Keeps the scores, and starts the events of its prize, the judge's words and the gifts for new stars.
void PublishReview(const Town::ExamResult& result);

}  // namespace game
