#pragma once
#include "engine/net/SyncedSteps.h"

namespace engine {

template <class Key, class Value>
struct SyncedMapStep {
    enum class Kind : uint8_t { Set, Remove, Clear };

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

/// A dictionary that is the same on all peers, in the order in which its keys came; only what changes is sent. To
/// change an entry, copy it, change the copy and Set it. Made for some hundred entries: it searches one by one.
template <class Key, class Value, WrittenBy kWriter = WrittenBy::Server>
class SyncedMap final : public SyncedSteps<std::pair<Key, Value>, SyncedMapStep<Key, Value>> {
    using Step = SyncedMapStep<Key, Value>;
    using Kind = typename Step::Kind;
    using Base = SyncedSteps<std::pair<Key, Value>, Step>;
    using Base::entries_, Base::Change;

  public:
    using Entry = std::pair<Key, Value>;

    explicit SyncedMap(NetComponent* component) : Base(component, kWriter) {}

    const std::vector<Entry>& Entries() const { return entries_; }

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
    auto At(const Key& key) const {
        return std::find_if(entries_.begin(), entries_.end(), [&](const Entry& entry) { return entry.first == key; });
    }
    bool Apply(const Step& step) override {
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
        if (count > reader.Remaining() || count > this->MostEntries()) reader.Fail();
        for (uint64_t i = 0; i < count && !reader.HasFailed(); ++i) {
            Key key = reader.Get<Key>();
            Apply({Kind::Set, std::move(key), reader.Get<Value>()});
        }
        if (!before.empty() || !entries_.empty()) this->onChanged();
    }
};

}  // namespace engine
