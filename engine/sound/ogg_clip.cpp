/*
 * Turns Ogg Vorbis files held in memory into clips, and clips into readers that decode them piece
 * by piece. LoadClip reads an asset, and OpenOggClip turns it away unless its pages are whole and
 * its format can be played. A clip holds no decoder: its Open makes a reader with a position of
 * its own, so one clip can sound several times at once. Short files stay in memory compressed; of
 * long ones only the name, rate and length are kept, and the file is read again at Open.
 */
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <optional>
#include <string>
#include <utility>

#include "engine/sound/clip.h"
#include "engine/system/files.h"
#include "engine/system/log.h"
#include "engine/system/swallowed_errors.h"

namespace engine {

namespace {

using Bytes = std::shared_ptr<const std::vector<uint8_t>>;

class OggReader : public ClipReader {
public:
    // The library calls ReadBytes, SeekBytes and TellBytes already while it opens, with `this` as
    // their source; position_ has its value by then. There is no close callback, since the bytes
    // belong to bytes_.
    explicit OggReader(Bytes bytes) : bytes_(std::move(bytes)) {
        const ov_callbacks from_memory = {&OggReader::ReadBytes, &OggReader::SeekBytes, nullptr, &OggReader::TellBytes};
        is_open_ = ov_open_callbacks(this, &file_, nullptr, 0, from_memory) == 0;
    }
    ~OggReader() override {
        if (is_open_) ov_clear(&file_);
    }
    // file_ keeps the address of this object as its source, so a copy would read through the other
    // one's position.
    OggReader(const OggReader&) = delete;
    OggReader& operator=(const OggReader&) = delete;

    // May give fewer frames than asked for, as the decoder hands out at most what it has ready, so
    // callers have to ask again. 0 means the end, an error, or a file that did not open.
    std::size_t Read(std::span<SoundFrame> frames) override {
        if (!is_open_ || frames.empty()) return 0;
        float** channels = nullptr;
        int section = 0;
        // Starts as a hole so that the loop runs at least once. A hole is a gap in the data, after
        // which decoding can go on.
        long count = OV_HOLE;
        while (count == OV_HOLE) count = ov_read_float(&file_, &channels, static_cast<int>(frames.size()), &section);
        if (count <= 0) return 0;
        const float* left = channels[0];
        // A mono file sounds the same on both sides. The arrays belong to the decoder and hold
        // only until its next call, hence the copy.
        const float* right = ov_info(&file_, -1)->channels > 1 ? channels[1] : left;
        for (std::size_t i = 0; i < static_cast<std::size_t>(count); ++i) frames[i] = {left[i], right[i]};
        return static_cast<std::size_t>(count);
    }

    void Seek(int64_t frame) override {
        if (is_open_) ov_pcm_seek(&file_, frame);
    }

    // Of the file: whether it can be played at all, and how.
    bool IsPlayable() {
        // With more than one stream in a row, rate and channels could change midway, while a clip
        // has just one rate.
        if (!is_open_ || ov_streams(&file_) != 1 || ov_pcm_total(&file_, -1) <= 0) return false;
        const vorbis_info* info = ov_info(&file_, -1);
        return info && info->rate >= 8000 && info->rate <= 192000 && (info->channels == 1 || info->channels == 2);
    }
    // Only after IsPlayable has said yes, as the info is not checked for null here.
    int Rate() { return static_cast<int>(ov_info(&file_, -1)->rate); }
    int64_t Length() { return ov_pcm_total(&file_, -1); }

private:
    static std::size_t ReadBytes(void* target, std::size_t size, std::size_t count, void* self) {
        auto& reader = *static_cast<OggReader*>(self);
        // position_ never exceeds the size, which SeekBytes sees to, so this difference cannot
        // wrap around. At the end it gives 0, which the library takes for the end of the file.
        const std::size_t taken = std::min(size * count, reader.bytes_->size() - reader.position_);
        std::copy_n(reader.bytes_->data() + reader.position_, taken, static_cast<uint8_t*>(target));
        reader.position_ += taken;
        return size == 0 ? 0 : taken / size;
    }
    static int SeekBytes(void* self, ogg_int64_t offset, int origin) {
        auto& reader = *static_cast<OggReader*>(self);
        const auto size = static_cast<ogg_int64_t>(reader.bytes_->size());
        if (origin == SEEK_CUR) offset += static_cast<ogg_int64_t>(reader.position_);
        if (origin == SEEK_END) offset += size;
        // The end itself is a valid place. In a file of 1000 bytes, -100 from SEEK_END leads to
        // 900; 1 from there is refused and leaves the position as it was.
        if (offset < 0 || offset > size) return -1;
        reader.position_ = static_cast<std::size_t>(offset);
        return 0;
    }
    static long TellBytes(void* self) { return static_cast<long>(static_cast<OggReader*>(self)->position_); }

    Bytes bytes_;
    std::size_t position_ = 0;
    OggVorbis_File file_{};
    bool is_open_ = false;
};

class OggClip : public Clip {
public:
    OggClip(Bytes bytes, int rate, int64_t length) : bytes_(std::move(bytes)), rate_(rate), length_(length) {}
    int Rate() const override { return rate_; }
    int64_t Length() const override { return length_; }
    // The reader shares the bytes and keeps them alive, even when the clip goes first.
    std::unique_ptr<ClipReader> Open() const override { return std::make_unique<OggReader>(bytes_); }

private:
    Bytes bytes_;
    int rate_;
    int64_t length_;
};

// A piece of music, whose file is read anew each time that it plays.
class MusicClip : public Clip {
public:
    // Takes only the figures from `clip`, so that its bytes can be freed. `assets` must outlive
    // this.
    MusicClip(Assets& assets, std::string file, const Clip& clip)
        : assets_(assets), file_(std::move(file)), rate_(clip.Rate()), length_(clip.Length()) {}
    int Rate() const override { return rate_; }
    int64_t Length() const override { return length_; }
    std::unique_ptr<ClipReader> Open() const override {
        std::optional<std::vector<uint8_t>> bytes;
        std::string reason = "it is missing";
        try {
            bytes = assets_.Read(file_);
        } catch (const FileError& error) { reason = error.what(); }
        // Without bytes the reader gets an empty file, which does not open, so its Read gives 0 at
        // once and the music simply ends.
        if (!bytes) SwallowedErrors::Report("No music from " + file_ + ": " + reason);
        return std::make_unique<OggReader>(
            std::make_shared<const std::vector<uint8_t>>(std::move(bytes).value_or(std::vector<uint8_t>())));
    }

private:
    Assets& assets_;
    std::string file_;
    int rate_;
    int64_t length_;
};

// Each page of an Ogg file carries its checksum; together they fill the file.
bool IsWhole(std::span<const uint8_t> file) {
    constexpr std::size_t PIECE = 1 << 16;  // at least a page
    ogg_sync_state sync;
    ogg_sync_init(&sync);
    ogg_page page{};
    std::size_t taken = 0;
    for (std::span<const uint8_t> rest = file; !rest.empty();) {
        const std::span<const uint8_t> piece = rest.first(std::min(rest.size(), PIECE));
        char* const buffer = ogg_sync_buffer(&sync, static_cast<long>(piece.size()));
        if (!buffer) break;
        std::memcpy(buffer, piece.data(), piece.size());
        ogg_sync_wrote(&sync, static_cast<long>(piece.size()));
        // A positive step is the length of a page whose checksum fits, 0 asks for more bytes, and
        // a negative one counts bytes skipped.
        long step = 0;
        while ((step = ogg_sync_pageseek(&sync, &page)) > 0) taken += static_cast<std::size_t>(step);
        if (step < 0) break;  // bytes that are no page
        rest = rest.subspan(piece.size());
    }
    // A file cut off exactly between two pages has only good checksums, but its last page lacks
    // the end mark. `page` points into the buffer of `sync`, so this comes before the clear, and
    // the test of `taken` comes before any look at the page.
    const bool whole = taken == file.size() && taken > 0 && ogg_page_eos(&page) != 0;
    ogg_sync_clear(&sync);
    return whole;
}

}  // namespace

std::shared_ptr<const Clip> OpenOggClip(std::vector<uint8_t> file) {
    // Read passes over holes without a word, so damage has to be found here.
    if (!IsWhole(file)) return nullptr;
    const Bytes bytes = std::make_shared<const std::vector<uint8_t>>(std::move(file));
    OggReader reader(bytes);
    if (!reader.IsPlayable()) return nullptr;
    return std::make_shared<OggClip>(bytes, reader.Rate(), reader.Length());
}

std::shared_ptr<const Clip> LoadClip(Assets& assets, std::string_view name) {
    constexpr std::size_t MOST_KEPT = 1 << 18;  // bytes; music is longer, and only one piece plays at a time
    const std::string path = std::string(name) + ".ogg";
    std::optional<std::vector<uint8_t>> file = assets.Read(path);
    // Asked before the next line moves the content away. `file` still counts as present
    // afterwards, so the log can tell damaged from missing.
    const bool is_music = file && file->size() > MOST_KEPT;
    const std::shared_ptr<const Clip> clip = file ? OpenOggClip(std::move(*file)) : nullptr;
    if (!clip) LogLine((file ? "A damaged sound: " : "No sound ") + std::string(name));
    // A file of 262144 bytes is still kept, one of 262145 becomes a MusicClip, and its bytes go
    // with `clip`.
    return clip && is_music ? std::make_shared<MusicClip>(assets, path, *clip) : clip;
}

}  // namespace engine
