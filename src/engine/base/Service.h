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
        return static_cast<T&>(*current_);
    }
    static bool Exists() { return current_ != nullptr; }

  protected:
    Service() {
        assert(!current_ && "this service exists already");
        current_ = this;
    }
    ~Service() { current_ = nullptr; }

  private:
    static inline Service* current_ = nullptr;  // cast only when asked for: T doesn't exist yet in our constructor
};

}  // namespace engine
