// What became of a town: a line for each half year, and at the end what the play never got to see.
#pragma once

#include <cstdint>
#include <optional>
#include <set>
#include <string>

#include "game/state/app_data.h"

namespace robot {

class Chronicle {
public:
    static std::string GetHeading();
    static int64_t PriceOffers();  // of all that the player could spend money on at this moment
    // After each frame of a play. Answers with a line when a half year is over.
    std::optional<std::string> Watch();
    std::string ListUnreached() const;  // a line for each kind of thing

private:
    std::string CloseHalfYear();

    int32_t month_ = -1;  // counted from the first year's beginning
    game::AppData::Reports reports_{};
    int64_t visits_ = 0, prizes_ = 0, upkeep_ = 0, wisdom_ = 0, guests_ = 0;
    int32_t months_ = 0;
    int64_t last_wisdom_ = 0;
    int32_t known_ = 0, news_ = 0;                  // things that the player has met
    int32_t quiet_months_ = 0, longest_quiet_ = 0;  // in a row that brought nothing new
    std::set<int32_t> screens_;
};

}  // namespace robot
