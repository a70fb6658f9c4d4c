// Where a walker has lately been.
#pragma once

#include <array>
#include <cstdint>

namespace library {
class InputStream;
class OutputStream;
}  // namespace library

namespace game {

struct PositionRecord {
    float x_ = 0, y_ = 0;
    int32_t dir_ = 0;

    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);
};

// A ring, since every walker adds to it in every tick.
class PositionTrail {
public:
    static constexpr int32_t LENGTH = 31;

    void Add(const PositionRecord& record) {  // the oldest makes room
        newest_ = newest_ == 0 ? LENGTH - 1 : newest_ - 1;
        records_[newest_] = record;
        if (size_ < LENGTH) ++size_;
    }
    int32_t Size() const { return size_; }
    const PositionRecord& operator[](int32_t age) const;  // 0 is the newest

    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);

private:
    int32_t newest_ = 0, size_ = 0;
    std::array<PositionRecord, LENGTH> records_;
};

}  // namespace game
