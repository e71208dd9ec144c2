#pragma once
#include <algorithm>
#include <cstddef>
#include <memory>
#include <type_traits>

namespace engine {

/// What a query found, on the caller's stack: only more than kInline items take memory from elsewhere.
template <class T, size_t kInline = 64>
class ShortList {
    static_assert(std::is_trivially_copyable_v<T>);

  public:
    ShortList() = default;
    ShortList(const ShortList&) = delete;
    ShortList& operator=(const ShortList&) = delete;

    void Add(const T& item) {
        if (size_ == capacity_) Grow();
        items_[size_++] = item;
    }
    void Clear() { size_ = 0; }

    size_t size() const { return size_; }
    bool empty() const { return size_ == 0; }
    T* begin() { return items_; }
    T* end() { return items_ + size_; }
    const T* begin() const { return items_; }
    const T* end() const { return items_ + size_; }
    const T& operator[](size_t index) const { return items_[index]; }

  private:
    void Grow() {
        capacity_ *= 2;
        auto more = std::make_unique_for_overwrite<T[]>(capacity_);
        std::copy(begin(), end(), more.get());
        heap_ = std::move(more);
        items_ = heap_.get();
    }

    T inline_[kInline];
    std::unique_ptr<T[]> heap_;
    T* items_ = inline_;
    size_t size_ = 0;
    size_t capacity_ = kInline;
};

}  // namespace engine
