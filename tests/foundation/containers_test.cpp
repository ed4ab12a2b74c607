/*
 * Checks the containers against simple models that do the same work: the standard deque, and a
 * list sorted with a stable sort. The random steps start from fixed seeds, so a failure comes back
 * on the next run. The queue tests share a fixture that empties the queue into one text, which
 * makes the order easy to compare. The two sparse containers differ in what a removal does: the
 * list keeps its indexes, the set closes the gap.
 */
#include <gtest/gtest.h>

#include <deque>
#include <random>

#include "foundation/containers/deque.h"
#include "foundation/containers/priority_queue.h"
#include "foundation/containers/sparse_list.h"
#include "foundation/containers/sparse_set.h"

namespace talmo {
namespace {

TEST(Deque, BehavesLikeTheStandardOneWhileItGrows) {
    std::mt19937 random(5);
    // Small starting sizes, 0 among them, force the deque to grow early and often.
    for (int allocation : {0, 1, 2, 3, 16}) {
        Deque<int> deque(allocation);
        std::deque<int> model;
        for (int i = 0; i < 3000; ++i) {
            // Three of five choices push and two pop, so the deque gains about one item in five
            // steps and ends near 600, with both ends moving.
            switch (random() % 5) {
                case 0: deque.PushFront(i); model.push_front(i); break;
                case 1:
                case 2: deque.PushBack(i); model.push_back(i); break;
                case 3:
                    // This leaves the switch, not the loop, so the counts are still compared.
                    if (model.empty()) break;
                    ASSERT_EQ(deque.PopFront(), model.front());
                    model.pop_front();
                    break;
                case 4:
                    if (model.empty()) break;
                    ASSERT_EQ(deque.PopBack(), model.back());
                    model.pop_back();
                    break;
            }
            ASSERT_EQ(deque.Count(), int(model.size()));
            // Reading the front of an empty standard deque is undefined, so the round ends here.
            if (model.empty()) continue;
            ASSERT_EQ(deque.PeekFront(), model.front());
            ASSERT_EQ(deque.PeekBack(), model.back());
        }
    }
    Deque<std::string> empty(1);
    // Peeking into an empty deque gives a default value, while popping from it throws.
    EXPECT_EQ(empty.PeekFront(), "");
    try {
        empty.PopBack();
        ADD_FAILURE();
    } catch (const std::logic_error& error) {
        EXPECT_STREQ(error.what(), "Cannot Pop from empty Deque!");
    }
}

class Queue : public testing::Test {
protected:
    // Leaves the queue empty, so that a test can fill it again.
    std::string Drain() {
        std::string order, item;
        int priority;
        while (queue.TryDequeue(item, priority)) order += item;
        return order;
    }
    PriorityQueue<std::string, int> queue;
};

TEST_F(Queue, HandsOutByPriorityThenByAge) {
    // The smaller number goes first, and equal ones keep the order they came in: y before w, then
    // x before z.
    queue.SetItems({{"x", 2}, {"y", 1}, {"z", 2}, {"w", 1}});
    EXPECT_EQ(Drain(), "ywxz");
    // The variables start with other values to show that a failed peek resets them.
    std::string item = "old";
    int priority = 5;
    EXPECT_FALSE(queue.TryPeek(item, priority));
    EXPECT_EQ(item, "");
    EXPECT_EQ(priority, 0);

    queue.SetItems({{"a", 3}, {"b", 1}, {"c", 2}});
    std::string heap;
    // The items come in heap order, not sorted: b1 is the root, with a3 and c2 as its children.
    // Sorted, it would read b1c2a3.
    for (auto& [name, at] : queue.GetAllItems()) heap += name + std::to_string(at);
    EXPECT_EQ(heap, "b1a3c2");
}

TEST_F(Queue, RemovesWithoutLosingOrder) {
    std::mt19937 random(7);
    for (int round = 0; round < 200; ++round) {
        std::vector<std::pair<std::string, int>> items;
        // Twelve names share four priorities, about three to each, so ties are frequent and the
        // order by age is really tested.
        for (char name = 'a'; name < 'a' + 12; ++name) items.emplace_back(std::string(1, name), int(random() % 4));
        queue.SetItems(items);
        const std::string gone(1, char('a' + random() % 12));
        const int priority = int(random() % 4);
        EXPECT_TRUE(queue.Remove(gone));
        EXPECT_FALSE(queue.Contains(gone));
        EXPECT_FALSE(queue.Remove(gone));
        // This may hit several items or none; both are fine, as the model below drops the same
        // ones.
        queue.RemoveByPriority(priority);

        std::erase_if(items, [&](auto& item) { return item.first == gone || item.second == priority; });
        // The sort has to be stable, since items of equal priority must stay in the order they
        // were added.
        std::stable_sort(items.begin(), items.end(), [](auto& a, auto& b) { return a.second < b.second; });
        std::string expected;
        for (auto& item : items) expected += item.first;
        ASSERT_EQ(Drain(), expected);
    }
}

TEST(SparseList, KeepsIndexesAndReusesSlots) {
    SparseList<int> list(0);
    for (int i = 0; i < 40; ++i) EXPECT_EQ(list.Add(i * 10), i);
    list.Remove(3);
    list.Remove(5);
    // Removed slots no longer count, but the span still covers them, reset to the default: slot 5
    // held 50 and now holds 0.
    EXPECT_EQ(list.Count(), 38);
    EXPECT_EQ(list.AsSpan().size(), 40u);
    EXPECT_EQ(list.AsSpan()[5], 0);
    EXPECT_EQ(list.Get(33), 330);
    for (int index : {3, -1, 40, 1000}) {
        EXPECT_FALSE(list.IsValid(index));
        EXPECT_THROW(list.Get(index), std::out_of_range);
        // A repeated removal has to fail without freeing the slot again, or index 3 would be
        // handed out twice below.
        EXPECT_THROW(list.Remove(index), std::out_of_range);
    }
    // The slot freed last is used first: 5, then 3. With no gap left, the list grows to index 40.
    EXPECT_EQ(list.Add(1), 5);
    EXPECT_EQ(list.Add(1), 3);
    EXPECT_EQ(list.Add(1), 40);
}

TEST(SparseSet, FillsGapsWithTheLast) {
    SparseSet<char> set(0);
    for (char c : {'a', 'b', 'c'}) set.Add(c);
    // The last item, c, moves into the gap, so the order becomes c, b. Index 5 lies outside and is
    // ignored without an exception.
    set.RemoveAt(0);
    set.RemoveAt(5);
    EXPECT_EQ(std::string(set.AsSpan().begin(), set.AsSpan().end()), "cb");
}

}  // namespace
}  // namespace talmo
