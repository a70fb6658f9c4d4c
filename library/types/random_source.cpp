/*
 * Draws random numbers from a played table or from the generator, whose draws are kept while a log
 * is open.
 */
#include "library/types/random_source.h"

#include <utility>

namespace library {

RandomSource::RandomSource() = default;
RandomSource::~RandomSource() = default;

int64_t RandomSource::DrawOnTape() {
    if (!table_.empty()) return table_[std::exchange(next_, (next_ + 1) % table_.size())];
    // Draw comes here only with a table or a log, so without a table log_ is set.
    return log_->emplace_back(random_.NextLong());
}

void RandomSource::PushSeed(int64_t seed) {
    // Must be drawn before SetSeed, as it continues the sequence that is interrupted here.
    seeds_.push_back(random_.NextLong());
    SetSeed(seed);
}

void RandomSource::PopSeed() {
    if (seeds_.empty()) return;
    SetSeed(seeds_.back());
    seeds_.pop_back();
}

void RandomSource::Replay(std::vector<int64_t> table) {
    table_ = std::move(table);
    next_ = 0;
}

void RandomSource::BeginLog() { log_.emplace(); }

std::vector<int64_t> RandomSource::EndLog() {
    return std::exchange(log_, std::nullopt).value_or(std::vector<int64_t>());
}

}  // namespace library
