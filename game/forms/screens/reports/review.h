// The yearly review of the capital, as the judge publishes it.
#pragma once

#include <cstdint>

#include "game/state/town.h"

namespace game {

int32_t GetReviewRank(int32_t total);  // a row of Town::RANKING_RANK_PARAM
int32_t GetHalfStars(int32_t rank);

// Keeps the scores, and starts the events of its prize, the judge's words and the gifts for new stars.
void PublishReview(const Town::ExamResult& result);

// The national ranking of shops by their land value.
inline constexpr int32_t UNRANKED = -1;
int32_t GetLandPlace(int32_t value);
int32_t GetLandPrize(int32_t place);  // the event pays it, and nothing for a shop without a place

}  // namespace game
