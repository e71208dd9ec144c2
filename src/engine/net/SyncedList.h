/*
 * A list whose edits are turned into steps that can be repeated on other peers. Each edit goes
 * through Change of the base class as a SyncedListStep, and Apply carries such a step out on
 * entries_. The whole list is written and read only by WriteAll and ReadAll.
 */
#pragma once
#include "engine/net/SyncedSteps.h"

namespace engine {

template <class T>
struct SyncedListStep {
    enum class Kind : uint8_t { Add, Set, Remove, Clear };

    Kind kind = Kind::Add;
    uint64_t index = 0;
    T item{};
    template <class Wire>
    void Serialize(Wire& wire) {
        // The kind goes first, because in reading it decides which fields follow. A Clear is
        // nothing but its kind, and an Add leaves out the index, as it always appends.
        wire(kind);
        if (kind == Kind::Set || kind == Kind::Remove) wire(index);
        if (kind == Kind::Add || kind == Kind::Set) wire(item);
    }
};

/// A list that is the same on all peers; only what changes is sent.
template <class T, WrittenBy kWriter = WrittenBy::Server>
class SyncedList final : public SyncedSteps<T, SyncedListStep<T>> {
    using Step = SyncedListStep<T>;
    using Kind = typename Step::Kind;
    using Base = SyncedSteps<T, Step>;
    using Base::entries_, Base::Change;

  public:
    explicit SyncedList(NetComponent* component) : Base(component, kWriter) {}

    const std::vector<T>& Items() const { return entries_; }
    const T& operator[](size_t index) const { return entries_[index]; }

    void Add(T item) { Change({Kind::Add, 0, std::move(item)}); }
    /// Nothing happens beyond the end.
    void Set(size_t index, T item) { Change({Kind::Set, index, std::move(item)}); }
    void RemoveAt(size_t index) { Change({Kind::Remove, index, {}}); }
    void Clear() {
        if (!entries_.empty()) Change({Kind::Clear, 0, {}});
    }
    /// Replaces everything.
    void Assign(const std::vector<T>& items) {
        // Replacing a filled list by three items makes four steps: one Clear and three Adds.
        Clear();
        for (const T& item : items) Add(item);
    }

  private:
    bool Apply(const Step& step) override {
        // False means that nothing was changed. With three entries, index 2 is the last that Set
        // and Remove accept.
        if ((step.kind == Kind::Set || step.kind == Kind::Remove) && step.index >= entries_.size()) return false;
        switch (step.kind) {
            case Kind::Add:
                entries_.push_back(step.item);
                return true;
            case Kind::Set:
                entries_[step.index] = step.item;
                return true;
            case Kind::Remove:
                entries_.erase(entries_.begin() + static_cast<ptrdiff_t>(step.index));
                return true;
            case Kind::Clear:
                entries_.clear();
                return true;
        }
        return false;
    }

    void WriteAll(WireWriter& writer) const override { writer(entries_); }
    void ReadAll(WireReader& reader) override {
        std::vector<T> items = reader.Get<std::vector<T>>();
        // The items are read into a list of their own, so a failed read leaves the old entries as
        // they were. Empty after empty isn't reported as a change.
        if (reader.HasFailed() || (items.empty() && entries_.empty())) return;
        entries_ = std::move(items);
        this->onChanged();
    }
};

}  // namespace engine
