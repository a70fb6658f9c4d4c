/*
 * Composes a poem of five lines and writes it out word by word. The constructor picks the texts,
 * marks words good or bad by the given lead and fixes their points. Write is then called once a
 * step and hands back a word in the step it is finished.
 */
#include "game/competition/poem/poem.h"

#include <algorithm>

#include "framework/core/vf_util.h"

namespace game {

using framework::VfUtil;

namespace {

constexpr std::array<int32_t, Poem::LINES> WORDS_BY_LINE = {5, 7, 5, 7, 7};
constexpr int32_t TEXTS_OF_A_LENGTH = 3, FIRST_LONG_TEXT = 10;

// From hundredths of words, give or take a fifth. The fraction is the chance of one more.
int32_t DrawWordCount(int32_t hundredths) {
    // 650 at 90 percent is 585: 5 words, and an 85 percent chance of a sixth.
    hundredths = std::max(hundredths, 0) * (80 + VfUtil::Random(41)) / 100;
    return hundredths / 100 + (VfUtil::Random(100) < hundredths % 100 ? 1 : 0);
}

}  // namespace

Poem::Poem(int32_t lead) {
    for (int32_t i = 0; i < LINES; ++i) {
        Line& line = lines_[i];
        do {
            // Short lines take texts 0 to 2 and long ones 10 to 12, so only the last two lines can
            // clash and draw again.
            line.text = (WORDS_BY_LINE[i] == 5 ? 0 : FIRST_LONG_TEXT) + VfUtil::Random(TEXTS_OF_A_LENGTH);
        } while (i > 0 && line.text == lines_[i - 1].text);
        for (int32_t place = 0; place < WORDS_BY_LINE[i]; ++place) line.words.push_back({i, place});
    }
    const Gift gift = GetGift(lead);
    const int32_t good = DrawWordCount(gift.good), bad = DrawWordCount(gift.bad);
    MarkWords(good, bad);
    for (Line& line : lines_) {
        for (Word& word : line.words) word.points = GetWordPoints(word.quality);
    }
}

Poem::Gift Poem::GetGift(int32_t lead) {
    // A lead of 20 gives 8 good and 2 bad words on average; one of -30 gives 5 and 3.5.
    return lead > 0 ? Gift{600 + lead * 10, 200} : Gift{600 + lead * 10 / 3, 200 - lead * 5};
}

// More of them towards the end, where a poem is decided.
void Poem::MarkWords(int32_t good, int32_t bad) {
    std::vector<Word*> words;
    std::vector<int32_t> weights;
    for (Line& line : lines_) {
        for (Word& word : line.words) {
            words.push_back(&word);
            weights.push_back(60 + 10 * word.line);
        }
    }
    // Good words are placed first. A chosen word drops to weight 0 and is not drawn twice, and the
    // cap stops before no weight is left.
    for (int32_t marked = 0; marked < std::min<int64_t>(good + bad, std::ssize(words)); ++marked) {
        const int32_t chosen = VfUtil::RandomChoice(weights);
        words[chosen]->quality = marked < good ? Quality::Good : Quality::Bad;
        weights[chosen] = 0;
    }
}

int32_t Poem::GetWordPoints(Quality quality) {
    if (quality == Quality::Plain) return 1 + VfUtil::Random(2);
    return quality == Quality::Good ? 5 + VfUtil::Random(3) : -3 - VfUtil::Random(3);
}

Poem::Word* Poem::Write() {
    // Ages go up before a new word starts, so it is returned at age 0.
    for (Line& line : lines_) {
        for (Word& word : line.words) word.age += word.age >= 0 ? 1 : 0;
    }
    if (IsFinish()) {
        ++afterFrame_;
        return nullptr;
    }
    Line& line = lines_[currentIndex_];
    if (line.IsWritten()) {
        if (--line.afterWait == 0) ++currentIndex_;
        return nullptr;
    }
    const int32_t place = line.progress / WORD;
    line.progress += POEM_SPEED;
    if (line.progress / WORD == place) return nullptr;
    line.words[place].age = 0;
    return &line.words[place];
}

}  // namespace game
