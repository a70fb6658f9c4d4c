// Typing: a text appears letter by letter, by the clock.
#include <algorithm>

#include "engine/host.h"
#include "library/io/system/jsystem.h"
#include "library/language/language.h"
#include "library/media/text_layout.h"
#include "library/types/numbers.h"
#include "library/types/text.h"

namespace library {

namespace {

constexpr int64_t STEP = 50;  // milliseconds; the speed is in thousandths of a letter in a step

}  // namespace

void TextLayout::SetSpeed(int speed) { speed_ = Language::Japanese() ? speed : speed * 3 / 2; }

bool TextLayout::IsEnd() const { return pos_ >= length_ * LETTER; }

void TextLayout::Reset() {
    pos_ = beginTime_ = timeOffset_ = 0;
    lastAppFrame_ = -1;
}

int64_t TextLayout::FindPosition(int64_t milliseconds) const {
    return std::clamp(milliseconds * speed_ / STEP, int64_t{0}, length_ * LETTER);
}

// Of a typing that comes to its next step at that time.
int64_t TextLayout::FindBegin(int64_t time) const { return time - Div(pos_ * STEP, speed_) - STEP; }

void TextLayout::Frame() {
    const int64_t now = JSystem::CurrentTimeMillis(), frame = engine::GetHost().frame;
    if (beginTime_ == 0) beginTime_ = now - STEP;
    if (lastAppFrame_ == frame) timeOffset_ += STEP;
    lastAppFrame_ = frame;
    const int64_t time = now + timeOffset_;
    if (FindPosition(time - beginTime_) < pos_) beginTime_ = FindBegin(time);  // the clock was set back
    pos_ = FindPosition(time - beginTime_);
    for (TextBlock& block : textBlocks_) {
        if (block.blink > 0) block.blinkCnt = (block.blinkCnt + 1) % (2 * block.blink);
    }
}

// As if the typing had begun long enough ago.
void TextLayout::Flush() {
    pos_ = length_ * LETTER;
    beginTime_ = FindBegin(JSystem::CurrentTimeMillis());
}

int TextLayout::GetNextHeight() const {
    int64_t left = beginTime_ == 0 ? 0 : FindPosition(JSystem::CurrentTimeMillis() - beginTime_) / LETTER;
    float bottom = 0;
    for (const TextBlock& block : textBlocks_) {
        if (left <= 0) break;
        left -= block.length;
        if (!block.text.empty()) bottom = std::max(bottom, block.Bottom());
    }
    return ToInt(bottom);
}

int TextLayout::StringWidth() const {
    if (textBlocks_.empty()) return 0;
    int left = static_cast<int>(pos_ / LETTER);
    float right = textBlocks_[0].x;
    for (const TextBlock& block : textBlocks_) {
        if (left <= 0) break;
        const int typed = std::min(left, block.length);
        left -= typed;
        const bool is_whole = typed == block.length;
        right = block.x + (is_whole ? block.width : block.font.MeasureF(block.Start(typed), scaleRatio_));
    }
    return ToInt(right - textBlocks_[0].x);
}

}  // namespace library
