/*
 * Times the packing and unpacking of a generated level, with zlib called directly and through
 * JsonCompress, and then the updating of one entry in FConcurrentDict. LevelJson builds its text
 * on first use and hands the same string to the four compression benchmarks, so their times can be
 * compared. The unpacking ones pack it before their loop, which keeps that work out of the timing.
 */
#include <benchmark/benchmark.h>
#include <zlib.h>

#include "engine/core/codec.h"
#include "foundation/codec/json_compress.h"
#include "foundation/threads/f_concurrent_dict.h"

namespace talmo {
namespace {

// A level of 1 MB: items with their places.
const std::string& LevelJson() {
    static const std::string json = [] {
        std::string text = "[";
        std::uint32_t state = 1;
        auto number = [&] {
            // The state wraps at 32 bits and starts from a fixed value, so the numbers repeat from
            // run to run. The whole part is the top 12 bits, 0 to 4095; the first call moves the
            // state from 1 to 1015568748 and gives 968.65.
            state = state * 1664525u + 1013904223u;
            return std::to_string(state >> 20) + "." + std::to_string(state >> 8 & 999);
        };
        while (text.size() < 1'000'000)
            text += R"({"id":"Cake_)" + std::to_string(state >> 28) + R"(","transform":[[)" + number() + ",0," + number() +
                    "],[0," + number() + ",0],[1,1,1]]},";
        // Each item ends in a comma, so the last comma becomes the closing bracket.
        text.back() = ']';
        return text;
    }();
    return json;
}

// The bare compression library at the codec's own settings, for comparison in the same run.
std::string BareDeflate(const std::string& text) {
    z_stream stream{};
    // 15 is a window of 32 KB, and the added 16 asks for a gzip header and trailer; BareInflate
    // expects the same.
    deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, 15 + 16, 8, Z_DEFAULT_STRATEGY);
    // With room for the worst case, a single call with Z_FINISH can complete the stream; total_out
    // then gives the true length.
    std::string packed(deflateBound(&stream, text.size()), '\0');
    stream.next_in = (Bytef*)text.data();
    stream.avail_in = text.size();
    stream.next_out = (Bytef*)packed.data();
    stream.avail_out = packed.size();
    deflate(&stream, Z_FINISH);
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}
// The caller gives the target its full unpacked length beforehand, as nothing here makes it grow.
void BareInflate(const std::string& packed, std::string& into) {
    z_stream stream{};
    inflateInit2(&stream, 15 + 16);
    stream.next_in = (Bytef*)packed.data();
    stream.avail_in = packed.size();
    stream.next_out = (Bytef*)into.data();
    stream.avail_out = into.size();
    inflate(&stream, Z_FINISH);
    inflateEnd(&stream);
}

void PackBare(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(BareDeflate(LevelJson()));
}
void PackLevel(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(JsonCompress::Compress(LevelJson()));
}
void UnpackBare(benchmark::State& state) {
    const std::string packed = BareDeflate(LevelJson());
    for (auto _ : state) {
        std::string text(LevelJson().size(), '\0');
        BareInflate(packed, text);
        benchmark::DoNotOptimize(text);
    }
}
void UnpackLevel(benchmark::State& state) {
    const std::string packed = JsonCompress::Compress(LevelJson());
    for (auto _ : state) benchmark::DoNotOptimize(JsonCompress::Decompress(packed));
}
BENCHMARK(PackBare)->Unit(benchmark::kMillisecond);
BENCHMARK(PackLevel)->Unit(benchmark::kMillisecond);
BENCHMARK(UnpackBare)->Unit(benchmark::kMillisecond);
BENCHMARK(UnpackLevel)->Unit(benchmark::kMillisecond);

void ComputeWithoutContention(benchmark::State& state) {
    FConcurrentDict<std::string, int> counts;
    const std::string key = "interstitial_shown_count";
    // One thread and one key, so nothing competes for the entry.
    for (auto _ : state) counts.Compute(key, [](bool, int count) { return count + 1; });
}
BENCHMARK(ComputeWithoutContention);

}  // namespace
}  // namespace talmo
