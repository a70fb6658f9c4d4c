// A picture's pixels, clear at first. Fresh memory is clear and only taken when it is touched, so a large block mostly
// costs neither time nor memory where nothing is painted.
#pragma once

#include <cstdint>
#include <cstdlib>
#include <memory>
#include <new>
#include <utility>

namespace engine {

class PixelBlock {
public:
    PixelBlock() = default;
    explicit PixelBlock(std::size_t size)
        : pixels_(static_cast<uint32_t*>(std::calloc(size, sizeof(uint32_t)))), size_(size) {
        if (!pixels_ && size > 0) throw std::bad_alloc();
    }
    PixelBlock(PixelBlock&& other) noexcept : pixels_(std::move(other.pixels_)), size_(std::exchange(other.size_, 0)) {}
    PixelBlock& operator=(PixelBlock&& other) noexcept {
        pixels_ = std::move(other.pixels_);
        size_ = std::exchange(other.size_, 0);
        return *this;
    }

    bool empty() const { return size_ == 0; }
    std::size_t size() const { return size_; }
    uint32_t* data() { return pixels_.get(); }
    const uint32_t* data() const { return pixels_.get(); }
    uint32_t* begin() { return data(); }
    uint32_t* end() { return data() + size_; }
    const uint32_t* begin() const { return data(); }
    const uint32_t* end() const { return data() + size_; }
    uint32_t& operator[](std::size_t index) { return data()[index]; }
    const uint32_t& operator[](std::size_t index) const { return data()[index]; }

private:
    struct Free {
        void operator()(uint32_t* pixels) const { std::free(pixels); }
    };
    std::unique_ptr<uint32_t[], Free> pixels_;
    std::size_t size_ = 0;
};

}  // namespace engine
