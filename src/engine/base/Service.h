#pragma once
#include <cassert>

namespace engine {

/// A part of the engine of which one lives at a time: `Clock::Get()`. `Engine` owns them all; a test may make just
/// the ones that it needs.
template <class T>
class Service {
  public:
    Service(const Service&) = delete;
    Service& operator=(const Service&) = delete;

    static T& Get() {
        assert(current_ && "this service has not been created");
        return *current_;
    }
    static bool Exists() { return current_ != nullptr; }

  protected:
    Service() {
        assert(!current_ && "this service exists already");
        current_ = static_cast<T*>(this);
    }
    ~Service() { current_ = nullptr; }

  private:
    static inline T* current_ = nullptr;
};

}  // namespace engine
