#include "tools/sound/files.h"

#include <vorbis/vorbisenc.h>

#include <fstream>
#include <stdexcept>

namespace soundkit {

void WriteOgg(const std::filesystem::path& file, const Stereo& sound, double quality) {
    std::ofstream out(file, std::ios::binary);
    if (!out) throw std::runtime_error("cannot write " + file.string());

    vorbis_info info;
    vorbis_info_init(&info);
    if (vorbis_encode_init_vbr(&info, 2, long(RATE), float(quality))) throw std::runtime_error("no such Vorbis mode");
    vorbis_comment comment;
    vorbis_comment_init(&comment);
    vorbis_dsp_state state;
    vorbis_analysis_init(&state, &info);
    vorbis_block block;
    vorbis_block_init(&state, &block);
    ogg_stream_state stream;
    ogg_stream_init(&stream, 1);

    ogg_page page;
    const auto write_page = [&] {
        out.write(reinterpret_cast<char*>(page.header), page.header_len);
        out.write(reinterpret_cast<char*>(page.body), page.body_len);
    };
    ogg_packet head[3];
    vorbis_analysis_headerout(&state, &comment, &head[0], &head[1], &head[2]);
    for (ogg_packet& packet : head) ogg_stream_packetin(&stream, &packet);
    while (ogg_stream_flush(&stream, &page)) write_page();

    constexpr size_t CHUNK = 4096;
    for (size_t start = 0; start <= sound.Frames(); start += CHUNK) {
        const size_t count = std::min(CHUNK, sound.Frames() - start);
        float** buffer = vorbis_analysis_buffer(&state, int(CHUNK));
        std::copy_n(sound.left.begin() + long(start), count, buffer[0]);
        std::copy_n(sound.right.begin() + long(start), count, buffer[1]);
        vorbis_analysis_wrote(&state, int(count));
        if (count < CHUNK && count > 0) vorbis_analysis_wrote(&state, 0);  // that was all
        while (vorbis_analysis_blockout(&state, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            ogg_packet packet;
            while (vorbis_bitrate_flushpacket(&state, &packet)) {
                ogg_stream_packetin(&stream, &packet);
                while (ogg_stream_pageout(&stream, &page)) write_page();
            }
        }
    }
    while (ogg_stream_flush(&stream, &page)) write_page();

    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&state);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
    if (!out.flush()) throw std::runtime_error("cannot write " + file.string());
}

void WriteWav(const std::filesystem::path& file, const Stereo& sound) {
    std::ofstream out(file, std::ios::binary);
    const auto number = [&](uint32_t value, int bytes) { out.write(reinterpret_cast<char*>(&value), bytes); };
    const uint32_t bytes = uint32_t(sound.Frames() * 8), rate = uint32_t(RATE);
    out << "RIFF";
    number(36 + bytes, 4);
    out << "WAVEfmt ";
    number(16, 4), number(3, 2), number(2, 2), number(rate, 4), number(rate * 8, 4), number(8, 2), number(32, 2);
    out << "data";
    number(bytes, 4);
    for (size_t i = 0; i < sound.Frames(); ++i) {
        out.write(reinterpret_cast<const char*>(&sound.left[i]), 4);
        out.write(reinterpret_cast<const char*>(&sound.right[i]), 4);
    }
}

}  // namespace soundkit
