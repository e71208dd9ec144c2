#pragma once
#include <stdexcept>
#include <utility>
#include <vector>

#include "core/Common.h"

namespace fg {

/// A stack that never grows: what is pushed onto a full one drops the oldest element. Walked from the newest on.
template <class T>
class EnumerableDropOutStack {
  public:
    explicit EnumerableDropOutStack(int capacity) : items_(static_cast<size_t>(std::max(capacity, 1))) {}

    int Count() const { return count_; }
    void Push(T item) {
        top_ = (top_ + 1) % items_.size();
        items_[top_] = std::move(item);
        count_ = std::min(count_ + 1, static_cast<int>(items_.size()));
    }
    /// A default T when it is empty.
    T Pop() {
        if (count_ == 0) return T();
        T newest = std::exchange(items_[top_], T());
        top_ = (top_ + items_.size() - 1) % items_.size();
        --count_;
        return newest;
    }
    /// Throws std::out_of_range when it is empty.
    const T& Peek() const { return ElementAt(0); }
    /// 0 is the newest; throws std::out_of_range beyond the oldest.
    const T& ElementAt(int age) const {
        if (age < 0 || age >= count_) throw std::out_of_range("Index out of bounds");
        return items_[(top_ + items_.size() - static_cast<size_t>(age)) % items_.size()];
    }
    void Clear() {
        while (count_ > 0) Pop();
    }

    class Iterator {
      public:
        Iterator(const EnumerableDropOutStack& stack, int age) : stack_(&stack), age_(age) {}
        const T& operator*() const { return stack_->ElementAt(age_); }
        Iterator& operator++() {
            ++age_;
            return *this;
        }
        bool operator==(const Iterator&) const = default;

      private:
        const EnumerableDropOutStack* stack_;
        int age_;
    };
    Iterator begin() const { return {*this, 0}; }
    Iterator end() const { return {*this, count_}; }

  private:
    std::vector<T> items_;  // a ring
    size_t top_ = 0;        // where the newest stands
    int count_ = 0;
};

}  // namespace fg
