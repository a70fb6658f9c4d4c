// A poem of five lines, as it is written word by word. Which words turn out well is settled before the first one.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

namespace game {

class Poem {
public:
    enum class Quality : int32_t { Bad = -1, Plain, Good };

    static constexpr int32_t LINES = 5;
    static constexpr int32_t WORD = 100;       // of progress
    static constexpr int32_t POEM_SPEED = 15;  // progress in a step

    struct Word {
        int32_t line, place;
        Quality quality = Quality::Plain;
        int32_t points = 0;
        int32_t age = -1;  // steps since it was written
    };
    struct Line {
        int32_t text = 0;  // a frame of R::Competition::Poem
        std::vector<Word> words;
        int32_t progress = 0;
        int32_t afterWait = 20;  // steps until the next line

        bool IsWritten() const { return progress >= WORD * std::ssize(words); }
    };

    Poem() = default;
    explicit Poem(int32_t lead);  // how much more power its poet has than the rivals on average

    struct Gift {
        int32_t good, bad;  // words, in hundredths
    };
    static Gift GetGift(int32_t lead);

    static int32_t GetWordPoints(Quality quality);

    bool IsFinish() const { return currentIndex_ >= LINES; }
    bool IsWriting() const { return !IsFinish() && !lines_[currentIndex_].IsWritten(); }
    Word* Write();  // one step; the word that it completes, or null

    std::array<Line, LINES> lines_;
    int32_t currentIndex_ = 0;
    int32_t afterFrame_ = 0;  // steps since its end
    int32_t score_ = 0;
    int32_t scoreFrame_ = 0;

private:
    void MarkWords(int32_t good, int32_t bad);
};

}  // namespace game
