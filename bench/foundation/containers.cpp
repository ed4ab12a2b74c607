// Whole numbers in each container: all added, all read, and some taken away from the front.
#include <benchmark/benchmark.h>

#include <list>
#include <vector>

#include "foundation/containers/sparse_list.h"
#include "foundation/containers/sparse_set.h"

namespace talmo {
namespace {

constexpr int kCount = 1'000'000, kRemoved = 1000;

// Picks the way of adding by what the type offers: a type with Add gets the count in its
// constructor, others take push_back, with room reserved first where reserve exists.
template <class Numbers>
Numbers Filled(int count) {
    if constexpr (requires(Numbers numbers) { numbers.Add(0); }) {
        Numbers numbers(count);
        for (int i = 0; i < count; ++i) numbers.Add(i);
        return numbers;
    } else {
        // Must start empty: a vector constructed with the count would already hold that many
        // zeros, and push_back would double its length.
        Numbers numbers;
        if constexpr (requires { numbers.reserve(count); }) numbers.reserve(count);
        for (int i = 0; i < count; ++i) numbers.push_back(i);
        return numbers;
    }
}

template <class Numbers>
void Add(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(Filled<Numbers>(kCount));
}

template <class Numbers>
void Iterate(benchmark::State& state) {
    Numbers numbers = Filled<Numbers>(kCount);
    // A container with AsSpan is read through its span, the others through their own iterators.
    const auto walk = [](auto&& all) {
        for (const int& number : all) benchmark::DoNotOptimize(number);
    };
    for (auto _ : state)
        if constexpr (requires { numbers.AsSpan(); }) walk(numbers.AsSpan());
        else walk(numbers);
}

template <class Numbers>
void Remove(benchmark::State& state) {
    for (auto _ : state) {
        // The removals empty the container, so it is filled again for each iteration with the
        // clock stopped.
        state.PauseTiming();
        Numbers numbers = Filled<Numbers>(kRemoved);
        state.ResumeTiming();
        // RemoveAt(0) is preferred; a type with Add but no RemoveAt removes the value i, in the
        // order of adding. A vector shifts the rest at each erase, 999 + 998 + ... + 0 = 499,500
        // numbers in all, while a list unlinks one node.
        for (int i = 0; i < kRemoved; ++i)
            if constexpr (requires { numbers.RemoveAt(0); }) numbers.RemoveAt(0);
            else if constexpr (requires { numbers.Add(i); }) numbers.Remove(i);
            else numbers.erase(numbers.begin());
    }
}

#define MEASURE(Numbers)                                           \
    BENCHMARK(Add<Numbers>)->Unit(benchmark::kMillisecond);        \
    BENCHMARK(Iterate<Numbers>)->Unit(benchmark::kMillisecond);    \
    BENCHMARK(Remove<Numbers>)->Unit(benchmark::kMicrosecond);

MEASURE(std::vector<int>)
MEASURE(std::list<int>)
MEASURE(SparseSet<int>)
MEASURE(SparseList<int>)

}  // namespace
}  // namespace talmo
