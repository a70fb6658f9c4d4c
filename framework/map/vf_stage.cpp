/*
 * Fills a stage from a stream, replacing the cells it had.
 */
#include "framework/map/vf_stage.h"

#include "library/io/streams/stream_util.h"

namespace framework {

using library::StreamUtil;

void VfStage::Load(library::InputStream& stream) {
    chipList_.assign(StreamUtil::ReadCount(stream, 5), {});
    for (Chip& chip : chipList_) {
        chip.xi_ = StreamUtil::ReadShort(stream);
        chip.yi_ = StreamUtil::ReadShort(stream);
        // The byte counts pairs of two shorts, 4 bytes each: 3 layers give 6 numbers.
        chip.layers_.resize(2 * StreamUtil::CheckCount(stream, StreamUtil::ReadByte(stream), 4));
        for (int32_t& number : chip.layers_) number = StreamUtil::ReadShort(stream);
    }
}

}  // namespace framework
