/*
 * These tests put a per-key lock, concurrent dictionaries, queues and a signal under real
 * contention as well as through single-threaded rules. One helper sets several threads to work at
 * once and joins them, another asks a question from a fresh thread, which matters because the lock
 * lets its own thread in again. Totals are checked after the joins, so a lost update shows up as a
 * wrong number, and a lock that is never given back shows up as a test that hangs.
 */
#include <gtest/gtest.h>

#include <atomic>
#include <thread>

#include "foundation/threads/concurrent_signal.h"
#include "foundation/threads/f_concurrent_dict.h"
#include "foundation/threads/f_queue.h"

namespace talmo {
namespace {

// Each thread gets its index, so one body can play several parts. All threads are joined before
// the return, so the work may capture the caller's locals by reference and the caller may read the
// results without further locking.
void InParallel(int threads, const std::function<void(int)>& work) {
    std::vector<std::thread> running;
    for (int i = 0; i < threads; ++i) running.emplace_back(work, i);
    for (std::thread& thread : running) thread.join();
}
template <class F>
auto Elsewhere(F work) {
    // The result is built empty before the thread fills it, so the work must return something that
    // can be default constructed and assigned. The join puts the write before the read.
    decltype(work()) result{};
    std::thread([&] { result = work(); }).join();
    return result;
}

TEST(LockMap, BelongsToItsThreadUntilEveryLevelIsGivenBack) {
    LockMap<std::string> map;
    auto tryLock = [&](const char* key) {
        return Elsewhere([&] {
            // The token is local to the probe, so a lock won here must end with it. The LockAll
            // that follows a successful probe would otherwise wait for a key whose thread is gone.
            LockMap<std::string>::Key token;
            return map.TryLock(key, token);
        });
    };
    auto outer = map.Lock("k");
    auto inner = map.Lock("k");
    inner.Dispose();
    inner.Dispose();  // gives nothing back twice
    // Two levels were taken and one is back. Had the second Dispose of inner counted, the key
    // would be free here although outer still holds it.
    EXPECT_FALSE(tryLock("k"));
    EXPECT_TRUE(tryLock("other"));
    outer.Dispose();
    EXPECT_TRUE(tryLock("k"));

    auto all = map.LockAll();
    EXPECT_FALSE(tryLock("k"));
    all.Dispose();
    EXPECT_TRUE(tryLock("k"));
}

TEST(LockMap, LocksAllAloneAndLetsOwnersFinish) {
    LockMap<int> map;
    std::atomic<int> holders = 0, all = 0;
    InParallel(6, [&](int self) {
        for (int i = 0; i < 3000; ++i) {
            // Threads 0 and 1 lock everything, and threads 2 to 5 share the keys 0, 1 and 2. Both
            // counters change while a lock is held, so they count real owners and not threads that
            // are still waiting.
            if (self < 2) {
                auto lock = map.LockAll();
                EXPECT_EQ(++all, 1);
                EXPECT_EQ(holders, 0);
                --all;
            } else {
                auto lock = map.Lock(i % 3);
                ++holders;
                // Yielding here widens the gap between the two locks of one key, in which a thread
                // that wants everything can arrive. The second lock must still be granted, or
                // owner and waiter would block each other.
                std::this_thread::yield();
                auto again = map.Lock(i % 3);  // while others wait to lock everything
                EXPECT_EQ(all, 0);
                --holders;
            }
        }
    });
}

TEST(LockMap, LetsWhoeverHoldsAKeyTakeAnother) {
    LockMap<int> map;
    auto one = map.Lock(1);
    std::thread clearing([&] { auto all = map.LockAll(); });
    // Nobody holds key 3, so the probe can fail only once the other thread is waiting in LockAll.
    // The loop thus holds the test back until that wait has really begun.
    while (Elsewhere([&] {
        LockMap<int>::Key token;
        return map.TryLock(3, token);
    })) std::this_thread::yield();
    LockMap<int>::Key two;  // or both would wait for ever
    EXPECT_TRUE(map.TryLock(2, two));
    two.Dispose();
    // Both keys must be back before the join, since LockAll waits for the keys of this thread.
    one.Dispose();
    clearing.join();
}

using Counts = FConcurrentDict<std::string, int>;

TEST(ConcurrentDict, DecidesEachKeyInOneStep) {
    Counts counts;
    InParallel(6, [&](int self) {
        for (int i = 0; i < 5000; ++i) {
            if (self == 0 && i % 100 == 0) {
                // A key that comes and goes 50 times (5000 / 100) changes the dictionary while the
                // other threads compute on theirs.
                counts.Compute("old", [&](bool, int) { return 1; });
                counts.Remove("old");
            }
            counts.Compute(i % 2 ? "odd" : "even", [&](bool, int count) {
                counts.Set(i % 2 ? "odd" : "even", -1);  // its own key, inside its lock
                // The returned value is stored last and wins over the -1 set inside, because count
                // was read before it. A -1 that survived would spoil the totals below.
                return count + 1;
            });
        }
    });
    // Six threads hit each key in half of their 5000 rounds: 6 * 2500 = 15000.
    EXPECT_EQ(counts.Get("odd"), 15'000);
    EXPECT_EQ(counts.Get("even"), 15'000);

    InParallel(4, [&](int self) {  // clearing and computing both come to an end
        for (int i = 0; i < 2000; ++i) {
            if (self == 0) counts.Clear();
            else counts.Compute("k", [&](bool, int count) { counts.Add("k", count); return count + 1; });
        }
    });
    // Three threads add 2000 each, so 6000 is the most there can be. A Clear sets the count back
    // at an unknown moment, and the key may be missing at the end, hence the default.
    EXPECT_LE(counts.GetOrDefault("k", 0), 6000);
}

TEST(ConcurrentDict, ReadsDecidesAndWrites) {
    Counts counts;
    auto add = [](bool present, int count) { return present ? count + 1 : 0; };
    EXPECT_EQ(counts.Compute("a", add), 0);
    EXPECT_EQ(counts.Compute("a", add), 1);
    EXPECT_EQ(counts.ComputeIfPresent("a", [](int count) { return count * 10; }), std::pair(true, 10));
    EXPECT_EQ(counts.ComputeIfPresent("b", [](int) { return 1; }), std::pair(false, 0));
    // A callback that returns nothing leaves the value as it is, and the answer shrinks to whether
    // the key was there.
    EXPECT_TRUE(counts.ComputeIfPresent("a", [](int) {}));
    EXPECT_EQ(counts.ComputeIfAbsent("a", [] { ADD_FAILURE(); return 5; }), std::pair(false, 10));
    EXPECT_EQ(counts.ComputeIfAbsent("b", [] { return 5; }), std::pair(true, 5));
    EXPECT_FALSE(counts.ComputeIfAbsent("b", [] { ADD_FAILURE(); }));
    EXPECT_EQ(counts.GetOrSet("b", 7), 5);
    EXPECT_EQ(counts.GetOrSet("c", 7), 7);
    EXPECT_EQ(counts.GetOrDefault("d", 8), 8);
    EXPECT_FALSE(counts.Replace("d", 1));
    EXPECT_TRUE(counts.Replace("c", 9));
    EXPECT_TRUE(counts.Contains({"c", 9}));
    EXPECT_FALSE(counts.Contains({"c", 7}));
    // Add on a key that is already there overwrites: the 9 becomes 1 and nothing is thrown.
    counts.Add("c", 1);
    EXPECT_EQ(counts.Get("c"), 1);
    EXPECT_TRUE(counts.Remove("c"));
    EXPECT_FALSE(counts.Remove("c"));
    EXPECT_THROW(counts.Get("c"), std::out_of_range);
    EXPECT_THROW(counts.Compute("a", [](bool, int) -> int { throw std::runtime_error("no"); }), std::runtime_error);
    EXPECT_EQ(counts.Get("a"), 10);
    // The question comes from another thread because this one would get in even if its lock had
    // been left behind.
    EXPECT_EQ(Elsewhere([&] { return counts.Compute("a", add); }), 11);  // the failure gave the lock back

    FConcurrentDictionary<std::string, int> other(std::map<std::string, int>{{"a", 3}});
    // For a key that is there, this class gives the default 0 and not the stored 3, unlike
    // FConcurrentDict, which gave 10 above.
    EXPECT_EQ(other.ComputeIfAbsent("a", [] { return 5; }), std::pair(false, 0));
}

TEST(ConcurrentDict, TakesNothingAsRemoval) {
    FConcurrentDict<int, std::shared_ptr<int>> records;
    auto nothing = [](auto&&...) { return std::shared_ptr<int>(); };
    EXPECT_EQ(records.Compute(1, nothing), nullptr);
    EXPECT_FALSE(records.ContainsKey(1));
    records.Set(1, std::make_shared<int>(5));
    records.Compute(1, nothing);
    EXPECT_TRUE(records.IsEmpty());
    // The answer is true because the factory ran, although its null was not stored.
    EXPECT_TRUE(records.ComputeIfAbsent(1, nothing).first);
    EXPECT_TRUE(records.IsEmpty());

    FConcurrentDict<int, std::string> texts;
    texts.Set(1, "a");
    // A string has no null of its own, so an empty optional stands for removal.
    texts.ComputeIfPresent(1, [](const std::string&) { return std::optional<std::string>(); });
    EXPECT_TRUE(texts.IsEmpty());
}

TEST(Queues, KeepTheirOrderAndTheirLimit) {
    FQueue<int> queue;
    queue.EnqueueAll(std::vector<int>{1, 2, 3, 2});
    // Only the first match goes, leaving 1, 3, 2; removing the absent 9 changes nothing.
    queue.Remove(2);
    queue.Remove(9);
    EXPECT_TRUE(queue.Contains(2));
    EXPECT_EQ(queue.TryDequeue(), 1);
    EXPECT_EQ(queue.Clear(), (std::vector<int>{3, 2}));
    EXPECT_EQ(queue.TryDequeue(), std::nullopt);

    FLimitQueue<int> limited(100);
    for (int i = 0; i < 150; ++i) limited.Enqueue(i);
    // A limit of 100 leaves 101 entries. Of the 150 numbers 0 to 48 were dropped from the front,
    // so 49 comes out first.
    EXPECT_EQ(limited.Count(), 101);
    EXPECT_EQ(limited.TryDequeue(), 49);

    std::atomic<int> sum = 0;
    InParallel(4, [&](int) {
        for (int i = 1; i <= 1000; ++i) {
            queue.Enqueue(i);
            // Every thread enqueues before it dequeues, so there is something to take each time,
            // if not its own number. A miss would add 0 and leave the sum short.
            sum += queue.TryDequeue().value_or(0);
        }
    });
    EXPECT_EQ(sum, 4 * 500'500);
}

TEST(ConcurrentSignal, LetsListenersComeAndGo) {
    ConcurrentSignal<int> signal;
    std::atomic<int> heard = 0;
    signal.Add([&](int value) { heard += value; });
    InParallel(4, [&](int self) {
        for (int i = 0; i < 1000; ++i) {
            if (self == 0) signal.Raise(1);
            else signal.Remove(signal.Add([](int) {}));
        }
    });
    EXPECT_EQ(heard, 1000);

    std::uint64_t closed = 0;  // a view that the first listener closes
    // The id is captured by reference because the second listener is added later. It is removed
    // while the signal is being raised and must not be called any more.
    signal.Add([&](int) { signal.Remove(closed); });
    closed = signal.Add([](int) { ADD_FAILURE(); });
    signal.Raise(1);
}

}  // namespace
}  // namespace talmo
