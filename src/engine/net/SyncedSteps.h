#pragma once
#include "engine/net/NetComponent.h"
#include "engine/objects/Callback.h"

namespace engine {

/// Entries that are the same on all peers; only the steps that change them are sent.
template <class Entry, class Step>
class SyncedSteps : public SyncedState {
  public:
    /// After every change: on the host at once, on the other peers on arrival, never on the client that made it.
    Event<> onChanged;

    size_t Size() const { return entries_.size(); }
    bool IsEmpty() const { return entries_.empty(); }
    auto begin() const { return entries_.begin(); }
    auto end() const { return entries_.end(); }

  protected:
    using SyncedState::SyncedState;

    /// False when the step changes nothing.
    virtual bool Apply(const Step& step) = 0;
    bool Change(const Step& step) {
        if (!Apply(step)) return false;
        if (MarkChanged()) steps_.push_back(step);
        if (IsToldAtOnce()) onChanged();
        return true;
    }

    std::vector<Entry> entries_;

  private:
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

    std::vector<Step> steps_;  // not sent yet
};

}  // namespace engine
