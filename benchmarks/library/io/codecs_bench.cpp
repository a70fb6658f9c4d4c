// Each beside the plain thing that it replaces.
#include <benchmark/benchmark.h>

#include <array>
#include <cstring>

#include "engine/testing/test_host.h"
#include "library/io/codecs/compressor.h"
#include "library/io/config.h"
#include "library/io/codecs/crc64.h"
#include "library/io/codecs/encrypter.h"
#include "library/io/codecs/jar_deflater.h"
#include "library/io/codecs/jar_inflater.h"
#include "library/io/property.h"
#include "library/io/streams/stream_util.h"

namespace library {
namespace {

// The same bytes on each call, so runs can be compared. Byte 100 is 10000 >> 7 = 78; larger
// results keep only their low eight bits. The default size is 1 MiB.
Bytes Payload(std::size_t size = 1 << 20) {
    Bytes bytes(size);
    for (std::size_t i = 0; i < size; ++i) bytes[i] = static_cast<uint8_t>(i * i >> 7);
    return bytes;
}

void CountBytes(benchmark::State& state, const Bytes& bytes) {
    // Needs the final iteration count, so it is called after the loop.
    state.SetBytesProcessed(state.iterations() * static_cast<int64_t>(bytes.size()));
}

void CheckValue(benchmark::State& state) {
    const Bytes bytes = Payload();
    for (auto _ : state) benchmark::DoNotOptimize(CRC64::GetValue(bytes));
    CountBytes(state, bytes);
}
BENCHMARK(CheckValue);

void CheckValueByteByByte(benchmark::State& state) {
    const Bytes bytes = Payload();
    for (auto _ : state) {
        // The running value is seeded by hand here, as Update only carries it on from one call to
        // the next.
        int64_t crc = 0xFFFFFFFF;
        // The same bytes as in CheckValue, but with one call for each, which shows what a caller
        // pays for feeding single bytes.
        for (const uint8_t& byte : bytes) crc = CRC64::Update(crc, std::span(&byte, 1));
        benchmark::DoNotOptimize(crc);
    }
    CountBytes(state, bytes);
}
BENCHMARK(CheckValueByteByByte);

void Cipher(benchmark::State& state) {
    // Not const like the other payloads: the same buffer is handed over in each round, so no fresh
    // copy is part of the time.
    Bytes bytes = Payload();
    // The argument of the benchmark is the length of the key in bytes.
    const Bytes key = Payload(static_cast<std::size_t>(state.range(0)));
    for (auto _ : state) {
        Encrypter::Encode(bytes, key);
        benchmark::ClobberMemory();
    }
    CountBytes(state, bytes);
}
BENCHMARK(Cipher)->Arg(1)->Arg(13)->Arg(256);

void CopyOfTheSameSize(benchmark::State& state) {
    const Bytes bytes = Payload();
    Bytes copy(bytes.size());
    for (auto _ : state) {
        std::memcpy(copy.data(), bytes.data(), bytes.size());
        // Tells the compiler that the copy may be read, as it could otherwise drop work whose
        // result nobody uses.
        benchmark::ClobberMemory();
    }
    CountBytes(state, bytes);
}
BENCHMARK(CopyOfTheSameSize);

Bytes ThousandPictures() {
    JarDeflater packer;
    for (int i = 0; i < 1000; ++i) packer.Add("img/People/Walker" + std::to_string(i) + ".png", Payload(1000));
    return packer.ToByteArray();
}

void OpenArchive(benchmark::State& state) {
    // Packing happens once, before the loop, so only opening is timed.
    const Bytes archive = ThousandPictures();
    for (auto _ : state) benchmark::DoNotOptimize(JarInflater(archive));
}
BENCHMARK(OpenArchive)->Unit(benchmark::kMicrosecond);

void ReadFromArchive(benchmark::State& state) {
    const engine::TestHost host;
    const JarInflater jar(ThousandPictures());
    for (auto _ : state) benchmark::DoNotOptimize(jar.GetData("img/People/Walker500.gif"));
}
BENCHMARK(ReadFromArchive);

void WriteAndReadNumbers(benchmark::State& state) {
    constexpr int32_t count = 1000;
    for (auto _ : state) {
        ByteArrayOutputStream out;
        for (int32_t i = 0; i < count; ++i) StreamUtil::WriteInt(out, i);
        // The stream gives up its bytes as an rvalue and is not used again; a new one is made in
        // each round. The numbers come back in the order in which they were written.
        ByteArrayInputStream in(std::move(out).ToByteArray());
        for (int32_t i = 0; i < count; ++i) benchmark::DoNotOptimize(StreamUtil::ReadInt(in));
    }
    // One item is a number both written and read, so the rate covers the two together.
    state.SetItemsProcessed(state.iterations() * count);
}
BENCHMARK(WriteAndReadNumbers);

void CompressAndExpand(benchmark::State& state) {
    // Switched off so that printing does not count. The setting is global and outlives this
    // function, hence the line at the end that turns it on again.
    Config::PRINT = false;
    const Bytes bytes = Payload(1 << 16);
    for (auto _ : state) benchmark::DoNotOptimize(Compressor::Expand(Compressor::Compress(bytes)));
    // Counts the 64 KiB before compression, once for the whole way there and back.
    CountBytes(state, bytes);
    Config::PRINT = true;
}
BENCHMARK(CompressAndExpand);

void SaveTree(benchmark::State& state) {
    Property block;
    block.ints = std::vector<int32_t>(5000, 7);
    block.strs = std::vector<std::string>(500, "京都");
    for (auto _ : state) {
        // A fresh object in each round, so that loading starts from an empty one. Writing the
        // block is part of the time as well.
        Property read;
        read.Load(block.ToByteArray());
        benchmark::DoNotOptimize(read);
    }
}
BENCHMARK(SaveTree)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace library
