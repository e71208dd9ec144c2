#pragma once
#include "engine/net/NetComponent.h"
#include "engine/objects/Callback.h"

namespace engine {

/// A dictionary that is the same on all peers, in the order in which its keys came; only what changes is sent. To
/// change an entry, copy it, change the copy and Set it. Made for some hundred entries: it searches one by one.
template <class Key, class Value, WrittenBy kWriter = WrittenBy::Server>
class SyncedMap final : public SyncedState {
  public:
    using Entry = std::pair<Key, Value>;

    explicit SyncedMap(NetComponent* component) : SyncedState(component, kWriter) {}

    /// After every change: on the host at once, on the other peers on arrival, never on the client that made it.
    Event<> onChanged;

    const std::vector<Entry>& Entries() const { return entries_; }
    size_t Size() const { return entries_.size(); }
    bool IsEmpty() const { return entries_.empty(); }
    auto begin() const { return entries_.begin(); }
    auto end() const { return entries_.end(); }

    bool Has(const Key& key) const { return Find(key) != nullptr; }
    /// Null when there is none; valid until the next change.
    const Value* Find(const Key& key) const {
        auto entry = At(key);
        return entry == entries_.end() ? nullptr : &entry->second;
    }

    /// False, and nothing changes, when the key is there already.
    [[nodiscard]] bool Add(Key key, Value value) {
        if (Has(key)) return false;
        Set(std::move(key), std::move(value));
        return true;
    }
    /// A known key keeps its place.
    void Set(Key key, Value value) { Change({Kind::Set, std::move(key), std::move(value)}); }
    /// False when there was none.
    bool Remove(const Key& key) { return Change({Kind::Remove, key, {}}); }
    void Clear() {
        if (!entries_.empty()) Change({Kind::Clear, {}, {}});
    }

  private:
    enum class Kind : uint8_t { Set, Remove, Clear };
    struct Step {
        Kind kind = Kind::Set;
        Key key{};
        Value value{};
        template <class Wire>
        void Serialize(Wire& wire) {
            wire(kind);
            if (kind != Kind::Clear) wire(key);
            if (kind == Kind::Set) wire(value);
        }
    };

    auto At(const Key& key) const {
        return std::find_if(entries_.begin(), entries_.end(), [&](const Entry& entry) { return entry.first == key; });
    }
    bool Change(const Step& step) {
        if (!Apply(step)) return false;
        if (MarkChanged()) steps_.push_back(step);
        if (IsToldAtOnce()) onChanged();
        return true;
    }
    bool Apply(const Step& step) {
        if (step.kind == Kind::Clear) {
            entries_.clear();
            return true;
        }
        auto found = entries_.begin() + (At(step.key) - entries_.begin());
        if (step.kind == Kind::Remove) {
            if (found == entries_.end()) return false;
            entries_.erase(found);
        } else if (found == entries_.end()) {
            entries_.emplace_back(step.key, step.value);
        } else {
            found->second = step.value;
        }
        return true;
    }

    void WriteAll(WireWriter& writer) const override {
        writer.Varint(entries_.size());
        for (const Entry& entry : entries_) writer(entry.first, entry.second);
    }
    void ReadAll(WireReader& reader) override {
        std::vector<Entry> before = std::exchange(entries_, {});
        uint64_t count = reader.Varint();
        if (count > reader.Remaining() || count > MostEntries()) reader.Fail();
        for (uint64_t i = 0; i < count && !reader.HasFailed(); ++i) {
            Key key = reader.Get<Key>();
            Apply({Kind::Set, std::move(key), reader.Get<Value>()});
        }
        if (!before.empty() || !entries_.empty()) onChanged();
    }
    void WriteChanges(WireWriter& writer) const override { writer(steps_); }
    void ReadChanges(WireReader& reader) override {
        const uint64_t count = reader.Varint();
        if (count > MostEntries()) reader.Fail();
        for (uint64_t i = 0; i < count && !reader.HasFailed(); ++i) {
            const Step step = reader.Get<Step>();
            if (entries_.size() >= MostEntries()) return reader.Fail();
            if (!reader.HasFailed()) Apply(step);
        }
        if (count > 0) onChanged();
    }
    void ForgetChanges() override { steps_.clear(); }
    void Reset() override { entries_.clear(); }

    std::vector<Entry> entries_;
    std::vector<Step> steps_;  // not sent yet
};

}  // namespace engine
