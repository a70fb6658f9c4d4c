/*
 * Holds the two sides of a match: an update may drop ids from it, a reset empties both places, and
 * a save carries mode, result, the derived class's course and then the sides.
 */
#include "game/town/behaviours/match.h"

#include "library/io/streams/stream_util.h"

namespace game {

void Match::Update() {
    if (IsTimeToDropAbsent()) DropAbsent(humanIds_);
}

void Match::OnResetObjects() {
    humanIds_.fill(NOBODY);
    patterns_.fill(NO_PATTERN);
    mode_ = MODE_ALONE;
}

void Match::Serialize(library::OutputStream& stream) {
    WriteInts(stream, {mode_, result_});
    SerializeCourse(stream);
    for (std::size_t side = 0; side < humanIds_.size(); ++side) {
        library::StreamUtil::WriteLong(stream, humanIds_[side]);
        WriteInts(stream, {patterns_[side]});
    }
}

void Match::Deserialize(library::InputStream& stream) {
    // Has to read in the order of Serialize, or later values land in the wrong fields.
    ReadInts(stream, {&mode_, &result_});
    DeserializeCourse(stream);
    for (std::size_t side = 0; side < humanIds_.size(); ++side) {
        humanIds_[side] = library::StreamUtil::ReadLong(stream);
        ReadInts(stream, {&patterns_[side]});
    }
}

}  // namespace game
