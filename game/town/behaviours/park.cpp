/*
 * Counts down the pause between meetings, clears out absent participants from time to time, and
 * saves both ids, the pause and the pending lessons.
 */
#include "game/town/behaviours/park.h"

#include "game/data/chip_model.h"
#include "library/io/streams/stream_util.h"

namespace game {

Park::Definition Park::GetDefinition() const { return Models({ChipModel::ID_PARK}); }

void Park::ResetWait() {
    constexpr int32_t TICKS_BETWEEN_MEETINGS = 200;
    wait_ = TICKS_BETWEEN_MEETINGS;
}

void Park::Update() {
    if (IsTimeToDropAbsent()) DropAbsent(humanIds_);
    // Stops at 0, which it reaches 200 updates after ResetWait.
    if (wait_ > 0) --wait_;
}

void Park::Serialize(library::OutputStream& stream) {
    for (const int64_t id : humanIds_) library::StreamUtil::WriteLong(stream, id);
    WriteInts(stream, {wait_, static_cast<int32_t>(statusUp_.size())});
    for (const Lesson& lesson : statusUp_) WriteInts(stream, {lesson.learner, lesson.status, lesson.gain});
}

void Park::Deserialize(library::InputStream& stream) {
    for (int64_t& id : humanIds_) id = library::StreamUtil::ReadLong(stream);
    ReadInts(stream, {&wait_});
    // The count was written right after wait_; each lesson takes three ints, 12 bytes, in the
    // stream.
    statusUp_.resize(library::StreamUtil::ReadCount(stream, 3 * sizeof(int32_t)));
    for (Lesson& lesson : statusUp_) ReadInts(stream, {&lesson.learner, &lesson.status, &lesson.gain});
}

}  // namespace game
