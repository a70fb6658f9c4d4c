// Something that can be heard. It is decoded while it plays: that costs a thousandth of a core, while all
// music of the game lying ready would fill a hundred megabytes. Even its files stay on the disk until then.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

namespace engine {

class Assets;

struct SoundFrame {
    float left = 0, right = 0;  // −1 to 1
    constexpr bool operator==(const SoundFrame&) const = default;
};

// One pass through a clip.
class ClipReader {
public:
    virtual ~ClipReader() = default;
    virtual std::size_t Read(std::span<SoundFrame> frames) = 0;  // how many; 0 at the end
    virtual void Seek(int64_t frame) = 0;
};

class Clip {
public:
    virtual ~Clip() = default;
    virtual int Rate() const = 0;  // frames a second
    virtual int64_t Length() const = 0;
    virtual std::unique_ptr<ClipReader> Open() const = 0;  // never null; it may outlive the clip

    double Seconds() const { return static_cast<double>(Length()) / Rate(); }
};

// Null for bytes that are no Ogg Vorbis file with one or two channels, or are damaged anywhere.
std::shared_ptr<const Clip> OpenOggClip(std::vector<uint8_t> file);

// An asset by its name without extension. Null when it is missing or damaged, which is logged. Keeps `assets`.
std::shared_ptr<const Clip> LoadClip(Assets& assets, std::string_view name);

}  // namespace engine
