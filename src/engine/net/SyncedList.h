#pragma once
#include "engine/net/NetComponent.h"
#include "engine/objects/Callback.h"

namespace engine {

/// A list that is the same on all peers; only what changes is sent.
template <class T, WrittenBy kWriter = WrittenBy::Server>
class SyncedList final : public SyncedState {
  public:
    explicit SyncedList(NetComponent* component) : SyncedState(component, kWriter) {}

    /// After every change: on the host at once, on the other peers on arrival, never on the client that made it.
    Event<> onChanged;

    const std::vector<T>& Items() const { return items_; }
    size_t Size() const { return items_.size(); }
    bool IsEmpty() const { return items_.empty(); }
    const T& operator[](size_t index) const { return items_[index]; }
    auto begin() const { return items_.begin(); }
    auto end() const { return items_.end(); }

    void Add(T item) { Change({Kind::Add, 0, std::move(item)}); }
    /// Nothing happens beyond the end.
    void Set(size_t index, T item) { Change({Kind::Set, index, std::move(item)}); }
    void RemoveAt(size_t index) { Change({Kind::Remove, index, {}}); }
    void Clear() {
        if (!items_.empty()) Change({Kind::Clear, 0, {}});
    }
    /// Replaces everything.
    void Assign(const std::vector<T>& items) {
        Clear();
        for (const T& item : items) Add(item);
    }

  private:
    enum class Kind : uint8_t { Add, Set, Remove, Clear };
    struct Step {
        Kind kind = Kind::Add;
        uint64_t index = 0;
        T item{};
        template <class Wire>
        void Serialize(Wire& wire) {
            wire(kind);
            if (kind == Kind::Set || kind == Kind::Remove) wire(index);
            if (kind == Kind::Add || kind == Kind::Set) wire(item);
        }
    };

    void Change(const Step& step) {
        if (!Apply(step)) return;
        if (MarkChanged()) steps_.push_back(step);
        if (IsToldAtOnce()) onChanged();
    }
    bool Apply(const Step& step) {
        if ((step.kind == Kind::Set || step.kind == Kind::Remove) && step.index >= items_.size()) return false;
        switch (step.kind) {
            case Kind::Add:
                items_.push_back(step.item);
                return true;
            case Kind::Set:
                items_[step.index] = step.item;
                return true;
            case Kind::Remove:
                items_.erase(items_.begin() + static_cast<ptrdiff_t>(step.index));
                return true;
            case Kind::Clear:
                items_.clear();
                return true;
        }
        return false;
    }

    void WriteAll(WireWriter& writer) const override { writer(items_); }
    void ReadAll(WireReader& reader) override {
        std::vector<T> items = reader.Get<std::vector<T>>();
        if (reader.HasFailed() || (items.empty() && items_.empty())) return;
        items_ = std::move(items);
        onChanged();
    }
    void WriteChanges(WireWriter& writer) const override { writer(steps_); }
    void ReadChanges(WireReader& reader) override {
        const uint64_t count = reader.Varint();
        if (count > MostEntries()) reader.Fail();
        for (uint64_t i = 0; i < count && !reader.HasFailed(); ++i) {
            const Step step = reader.Get<Step>();
            if (items_.size() >= MostEntries()) return reader.Fail();
            if (!reader.HasFailed()) Apply(step);
        }
        if (count > 0) onChanged();
    }
    void ForgetChanges() override { steps_.clear(); }
    void Reset() override { items_.clear(); }

    std::vector<T> items_;
    std::vector<Step> steps_;  // not sent yet
};

}  // namespace engine
