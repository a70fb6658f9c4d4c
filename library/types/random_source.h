// A generator whose seed can be changed for a while, and whose draws can be logged and played again.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "library/types/jrandom.h"

namespace library {

class RandomSource {
public:
    RandomSource();
    ~RandomSource();

    int64_t Draw() { return table_.empty() && !log_ ? random_.NextLong() : DrawOnTape(); }

    void SetSeed(int64_t seed) { random_.SetSeed(seed); }
    // What is drawn in between depends only on the seed, and what is drawn afterwards not on how much that was.
    void PushSeed(int64_t seed);
    void PopSeed();  // one too many does nothing

    void Replay(std::vector<int64_t> table);  // draws go round in it, and are not logged; an empty one ends that
    void BeginLog();
    std::vector<int64_t> EndLog();  // the draws since then

private:
    int64_t DrawOnTape();

    JRandom random_;
    std::vector<int64_t> table_;
    std::optional<std::vector<int64_t>> log_;
    std::size_t next_ = 0;        // in the table
    std::vector<int64_t> seeds_;  // to go on with after each pop
};

}  // namespace library
