#pragma once
#include <algorithm>
#include <compare>
#include <vector>

#include "core/Common.h"

namespace fg {

/// A queue that gives its first element first. `compare(a, b)` is below 0 when a comes before b and above 0 when it
/// comes after; by default the least is the first. Can be walked through like a vector, in no useful order.
template <class T, class Compare = std::compare_three_way>
class BinaryHeap {
  public:
    explicit BinaryHeap(Compare compare = {}) : compare_(std::move(compare)) {}

    int Count() const { return static_cast<int>(items_.size()); }
    void Add(T item);
    /// These two throw std::out_of_range when there is none.
    const T& Peek() const { return items_.at(0); }
    T Pop();
    void Clear() { items_.clear(); }

    bool Contains(const T& item) const { return std::find(begin(), end(), item) != end(); }
    /// One that is equal; false when there is none.
    bool Remove(const T& item);

    auto begin() const { return items_.begin(); }
    auto end() const { return items_.end(); }

  private:
    void SiftUp(size_t at);
    void SiftDown(size_t at);
    void RemoveAt(size_t at);

    std::vector<T> items_;  // the children of i stand at 2i + 1 and 2i + 2
    Compare compare_;
};

// ---------------------------------------------------------------------------------------------------------------------

template <class T, class Compare>
void BinaryHeap<T, Compare>::Add(T item) {
    items_.push_back(std::move(item));
    SiftUp(items_.size() - 1);
}

template <class T, class Compare>
T BinaryHeap<T, Compare>::Pop() {
    T first = std::move(items_.at(0));
    RemoveAt(0);
    return first;
}

template <class T, class Compare>
bool BinaryHeap<T, Compare>::Remove(const T& item) {
    auto found = std::find(items_.begin(), items_.end(), item);
    if (found == items_.end()) return false;
    RemoveAt(static_cast<size_t>(found - items_.begin()));
    return true;
}

template <class T, class Compare>
void BinaryHeap<T, Compare>::RemoveAt(size_t at) {
    bool isLast = at + 1 == items_.size();
    if (!isLast) items_[at] = std::move(items_.back());
    items_.pop_back();
    if (isLast) return;
    SiftDown(at);
    SiftUp(at);
}

template <class T, class Compare>
void BinaryHeap<T, Compare>::SiftUp(size_t at) {
    while (at > 0) {
        size_t parent = (at - 1) / 2;
        if (compare_(items_[parent], items_[at]) < 0) return;
        std::swap(items_[parent], items_[at]);
        at = parent;
    }
}

template <class T, class Compare>
void BinaryHeap<T, Compare>::SiftDown(size_t at) {
    for (size_t child = 2 * at + 1; child < items_.size(); child = 2 * at + 1) {
        if (child + 1 < items_.size() && compare_(items_[child], items_[child + 1]) >= 0) ++child;
        if (compare_(items_[child], items_[at]) > 0) return;
        std::swap(items_[child], items_[at]);
        at = child;
    }
}

}  // namespace fg
