/*
 * Encodes samples into a complete Ogg Vorbis file in memory. Vorbis turns them into blocks and
 * packets, and the Ogg stream gathers the packets into pages, which Append copies to the result.
 * The three header packets must come first.
 */
#include "tests/engine/ogg_file.h"

#include <vorbis/vorbisenc.h>

#include <algorithm>

namespace engine {

namespace {

// A page only points into the stream's memory, which the next call may reuse, so its bytes are
// copied at once.
void Append(std::vector<uint8_t>& file, const ogg_page& page) {
    file.insert(file.end(), page.header, page.header + page.header_len);
    file.insert(file.end(), page.body, page.body + page.body_len);
}

}  // namespace

std::vector<uint8_t> EncodeOgg(int rate, int length, const std::function<float(int)>& sample) {
    std::vector<uint8_t> file;
    vorbis_info info;
    vorbis_comment comment;
    vorbis_dsp_state dsp;
    vorbis_block block;
    ogg_stream_state stream;
    vorbis_info_init(&info);
    vorbis_encode_init_vbr(&info, 1, rate, 0.9f);
    vorbis_comment_init(&comment);
    vorbis_analysis_init(&dsp, &info);
    vorbis_block_init(&dsp, &block);
    ogg_stream_init(&stream, 1);

    ogg_packet packets[3];
    vorbis_analysis_headerout(&dsp, &comment, &packets[0], &packets[1], &packets[2]);
    // Flushing after the headers closes their last page early, as Vorbis wants the sound to begin
    // on a new one.
    for (ogg_packet& packet : packets) ogg_stream_packetin(&stream, &packet);
    ogg_page page;
    while (ogg_stream_flush(&stream, &page) != 0) Append(file, page);

    float* buffer = vorbis_analysis_buffer(&dsp, length)[0];
    for (int i = 0; i < length; ++i) buffer[i] = sample(i);
    vorbis_analysis_wrote(&dsp, length);
    // Zero samples mark the end; without that the encoder would keep back the last blocks, waiting
    // for more.
    vorbis_analysis_wrote(&dsp, 0);
    ogg_packet packet;
    while (vorbis_analysis_blockout(&dsp, &block) == 1) {
        vorbis_analysis(&block, nullptr);
        vorbis_bitrate_addblock(&block);
        while (vorbis_bitrate_flushpacket(&dsp, &packet) != 0) ogg_stream_packetin(&stream, &packet);
    }
    while (ogg_stream_flush(&stream, &page) != 0) Append(file, page);

    // Taken down in reverse order, since the block uses dsp and dsp uses info.
    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&dsp);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
    return file;
}

}  // namespace engine
