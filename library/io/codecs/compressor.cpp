#include "library/io/codecs/compressor.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <limits>
#include <numeric>
#include <string>
#include <vector>

#include "library/io/streams/byte_order.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/types/errors.h"

namespace library {

namespace {

constexpr int16_t NONE = -1;
constexpr std::size_t NODES_MAX = 511;  // of a tree with 256 leaves

struct Node {
    int32_t weight = 0;
    uint8_t value = 0;
    int16_t left = NONE;
    int16_t right = NONE;
};

using Tree = std::vector<Node>;  // the root comes last while compressing, first while expanding

// The way from the root to a leaf, first step in the lowest bit. As a tree of depth n needs a weight that
// grows like the Fibonacci numbers, no code comes near 64 steps.
struct Code {
    uint64_t bits = 0;
    int length = 0;
};

using Codes = std::array<Code, 256>;

class BitWriter {
public:
    void Write(uint64_t bits, int count) {
        for (; count > 0; bits >>= 8, count -= 8) {
            const int taken = std::min(count, 8);
            pending_ |= (bits & 0xFF) << pending_count_;
            pending_count_ += taken;
            if (pending_count_ >= 8) {
                bytes_.push_back(static_cast<uint8_t>(pending_));
                pending_ >>= 8;
                pending_count_ -= 8;
            }
        }
    }

    // Their number and the bits.
    Bytes Finish() {
        const std::size_t count = (bytes_.size() - sizeof(int32_t)) * 8 + static_cast<std::size_t>(pending_count_);
        if (count > std::numeric_limits<int32_t>::max()) throw ArgumentError("too much data to compress");
        if (pending_count_ > 0) bytes_.push_back(static_cast<uint8_t>(pending_));
        StoreBig(bytes_.data(), static_cast<uint32_t>(count));
        return std::move(bytes_);
    }

private:
    Bytes bytes_ = Bytes(sizeof(int32_t));
    uint64_t pending_ = 0;
    int pending_count_ = 0;
};

class BitReader {
public:
    explicit BitReader(std::span<const uint8_t> data) : data_(data) {}

    std::size_t Position() const { return position_; }
    bool Read() {
        const std::size_t byte = position_ / 8;
        if (byte >= data_.size()) throw FormatError("the compressed data ends too early");
        return (data_[byte] >> (position_++ % 8) & 1) != 0;
    }
    uint8_t ReadByte() {
        int byte = 0;
        for (int bit = 0; bit < 8; ++bit) byte |= Read() << bit;
        return static_cast<uint8_t>(byte);
    }

private:
    std::span<const uint8_t> data_;
    std::size_t position_ = 0;
};

// Takes the lightest node out of the list; the last one of several.
int16_t TakeLowest(const Tree& tree, std::vector<int16_t>& list) {
    auto lowest = list.begin();
    for (auto it = list.begin(); it != list.end(); ++it) {
        if (tree[static_cast<std::size_t>(*it)].weight <= tree[static_cast<std::size_t>(*lowest)].weight) lowest = it;
    }
    const int16_t node = *lowest;
    list.erase(lowest);
    return node;
}

// The order of the choices is part of the format.
Tree MakeTree(std::span<const uint8_t> data) {
    std::array<int32_t, 256> weights{};
    for (const uint8_t byte : data) ++weights[byte];
    Tree tree;
    for (std::size_t value = 0; value < weights.size(); ++value) {
        if (weights[value] > 0) tree.push_back({.weight = weights[value], .value = static_cast<uint8_t>(value)});
    }
    if (tree.size() == 1) {
        tree.push_back({.weight = 2 * tree[0].weight, .left = 0, .right = 0});
        return tree;
    }
    std::vector<int16_t> list(tree.size());
    std::iota(list.begin(), list.end(), int16_t{0});
    while (list.size() > 1) {
        const int16_t right = TakeLowest(tree, list);
        const int16_t left = TakeLowest(tree, list);
        list.push_back(static_cast<int16_t>(tree.size()));
        tree.push_back({.weight = At(tree, left).weight + At(tree, right).weight, .left = left, .right = right});
    }
    return tree;
}

void WriteTree(BitWriter& writer, const Tree& tree, int16_t index, Code code, Codes& codes) {
    const Node& node = At(tree, index);
    if (node.left == NONE) {
        writer.Write(1, 1);
        writer.Write(node.value, 8);
        codes[node.value] = code;
        return;
    }
    writer.Write(0, 1);
    WriteTree(writer, tree, node.left, {code.bits, code.length + 1}, codes);
    writer.Write(0, 1);
    // A tree of one value has its leaf twice; the left one gives the code.
    Codes unused;
    WriteTree(writer, tree, node.right, {code.bits | uint64_t{1} << code.length, code.length + 1},
              node.left == node.right ? unused : codes);
}

// Returns the place of the node.
int16_t ReadTree(BitReader& reader, Tree& tree) {
    if (tree.size() == NODES_MAX) throw FormatError("the compressed data has too many codes");
    const auto index = static_cast<int16_t>(tree.size());
    tree.emplace_back();
    if (reader.Read()) {
        tree.back().value = reader.ReadByte();
        return index;
    }
    const int16_t left = ReadTree(reader, tree);
    const int16_t right = reader.Read() ? NONE : ReadTree(reader, tree);
    At(tree, index).left = left;
    At(tree, index).right = right;
    return index;
}

// Tells the developer how many milliseconds a step took.
class StepTimer {
    using Clock = std::chrono::steady_clock;

public:
    void Print(const std::string& step) {
        if (!Config::PRINT || !Config::LOG_COMPRESS) return;
        const Clock::time_point now = Clock::now();
        Log::Info(step + "=" +
                  std::to_string(std::chrono::duration_cast<std::chrono::milliseconds>(now - begin_).count()));
        begin_ = now;
    }

private:
    Clock::time_point begin_ = Clock::now();
};

}  // namespace

Bytes Compressor::Compress(std::span<const uint8_t> data) {
    if (data.empty()) return {};
    if (data.size() > std::numeric_limits<int32_t>::max()) throw ArgumentError("too much data to compress");
    StepTimer timer;
    const Tree tree = MakeTree(data);
    timer.Print("符号化時間");
    BitWriter writer;
    Codes codes;
    WriteTree(writer, tree, static_cast<int16_t>(tree.size() - 1), {}, codes);
    for (const uint8_t byte : data) writer.Write(codes[byte].bits, codes[byte].length);
    timer.Print("圧縮時間");
    return writer.Finish();
}

Bytes Compressor::Expand(std::span<const uint8_t> data) {
    if (data.empty()) return {};
    StepTimer timer;
    BitReader reader(data);
    uint32_t count = 0;
    for (int i = 0; i < 4; ++i) count = count << 8 | reader.ReadByte();
    const uint64_t end = reader.Position() + uint64_t{count};
    if (end > data.size() * 8) throw FormatError("the compressed data ends too early");

    Tree tree;
    ReadTree(reader, tree);
    if (tree.front().left == NONE) throw FormatError("the compressed data has no codes");
    Bytes bytes;
    while (reader.Position() < end) {
        const Node* node = &tree.front();
        while (node->left != NONE) {
            const int16_t next = reader.Read() ? node->right : node->left;
            if (next == NONE) throw FormatError("the compressed data has a code without a value");
            node = &tree[static_cast<std::size_t>(next)];
        }
        bytes.push_back(node->value);
    }
    timer.Print("解凍時間");
    return bytes;
}

}  // namespace library
