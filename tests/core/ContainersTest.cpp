#include <gtest/gtest.h>

#include <memory>
#include <random>

#include "core/containers/BinaryHeap.h"
#include "core/containers/EnumerableDropOutStack.h"
#include "core/containers/ListUtil.h"

namespace fg {
namespace {

TEST(BinaryHeap, GivesTheLeastFirstWhateverWasRemoved) {
    std::mt19937 chance(1);
    for (int round = 0; round < 50; ++round) {
        BinaryHeap<int> heap;
        std::multiset<int> expected;
        for (int i = 0; i < 60; ++i) {
            int item = static_cast<int>(chance() % 30);
            if (chance() % 4 == 0) {
                EXPECT_EQ(heap.Contains(item), expected.count(item) > 0);
                EXPECT_EQ(heap.Remove(item), expected.count(item) > 0);
                if (auto found = expected.find(item); found != expected.end()) expected.erase(found);
            } else {
                heap.Add(item);
                expected.insert(item);
            }
        }
        for (int item : expected) EXPECT_EQ(heap.Pop(), item);
        EXPECT_EQ(heap.Count(), 0);
        EXPECT_THROW(heap.Pop(), std::out_of_range);
    }
}

TEST(BinaryHeap, AnOrderWithoutTiesKeepsThoseThatCameFirstInFront) {
    struct Item {
        int cost;
        char name;
    };
    const auto compare = [](const Item& a, const Item& b) { return a.cost > b.cost ? 1 : -1; };
    BinaryHeap<Item, decltype(compare)> heap(compare);
    for (char name : {'a', 'b', 'c'}) heap.Add({5, name});
    std::string order;
    while (heap.Count() > 0) order += heap.Pop().name;
    EXPECT_EQ(order, "abc");
}

TEST(EnumerableDropOutStack, KeepsTheNewest) {
    EnumerableDropOutStack<std::string> stack(3);
    const auto all = [&stack] {
        std::string text;
        for (const std::string& item : stack) text += item;
        return text;
    };
    EXPECT_EQ(stack.Pop(), "");
    for (const char* item : {"a", "b", "c", "d"}) stack.Push(item);
    EXPECT_EQ(all(), "dcb");
    EXPECT_EQ(stack.ElementAt(2), "b");
    EXPECT_THROW(stack.ElementAt(3), std::out_of_range);
    EXPECT_EQ(stack.Pop(), "d");
    stack.Push("e");
    EXPECT_EQ(all(), "ecb");
    stack.Clear();
    EXPECT_EQ(all(), "");
    EXPECT_THROW(stack.Peek(), std::out_of_range);
    stack.Push("f");
    EXPECT_EQ(stack.Peek(), "f");
}

TEST(ListUtil, RemovesWhatIsEmpty) {
    std::vector<std::optional<int>> items = {1, {}, 0, {}, {}};
    ListUtil::RemoveNulls(items);
    EXPECT_EQ(items, (std::vector<std::optional<int>>{1, 0}));
}

}  // namespace
}  // namespace fg
