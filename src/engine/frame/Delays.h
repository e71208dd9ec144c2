#pragma once
#include <memory>
#include <vector>

#include "engine/base/Service.h"
#include "engine/frame/Clock.h"
#include "engine/objects/Callback.h"

namespace engine {

/// Ends a delayed call; an empty or used up one does nothing.
class DelayHandle {
  public:
    void Cancel() {
        if (auto isActive = isActive_.lock()) *isActive = false;
    }
    bool IsWaiting() const {
        auto isActive = isActive_.lock();
        return isActive && *isActive;
    }

  private:
    friend class Delays;
    std::weak_ptr<bool> isActive_;
};

/// Calls something later, in order of time:
///
///     Delays::Get().Call(0.5f, this, &Gate::Open);
///
/// Never inside the scheduling call, and not at all when the owner is gone. What repeats keeps its rhythm at every
/// frame rate: a long frame makes up for the calls that it missed, but for no more than kMostAtOnce.
class Delays : public Service<Delays> {
  public:
    static constexpr int kEndless = -1;  ///< as `times`: until it is cancelled
    static constexpr int kMostAtOnce = 5;

    DelayHandle Call(float seconds, Callback<> callback, TimeKind time = TimeKind::Game, int times = 1);
    template <class Object, class Function>
    DelayHandle Call(float seconds, Object* owner, Function function, TimeKind time = TimeKind::Game, int times = 1) {
        return Call(seconds, Callback<>(owner, function), time, times);
    }
    /// Drops all that still wait, what is due in this frame too.
    void Clear();

    /// For the frame loop.
    void Update();

  private:
    struct Entry {
        double at;
        float gap;
        TimeKind time;
        int timesLeft;  ///< below 0 for endless
        Callback<> callback;
        std::shared_ptr<bool> isActive;
    };
    static bool IsOver(const Entry& entry);
    static void TakeDue(Entry& entry, std::vector<Entry>& due);

    std::vector<Entry> waiting_;
    int clearCount_ = 0;
};

}  // namespace engine
