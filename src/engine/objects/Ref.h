#pragma once
#include <cstdint>
#include <type_traits>
#include <utility>

namespace engine {

class Trackable;

namespace detail {

/// Outlives its object for as long as anybody knows it.
struct LifeRecord {
    Trackable* object = nullptr;  ///< null once it is gone
    uint32_t use = 1;             ///< odd while in use, even while it lies in a pool
    uint32_t holders = 1;
};

class LifePointer {
  public:
    LifePointer() = default;
    explicit LifePointer(LifeRecord* record) : record_(record) {
        if (record_) ++record_->holders;
    }
    LifePointer(const LifePointer& other) : LifePointer(other.record_) {}
    LifePointer(LifePointer&& other) noexcept : record_(std::exchange(other.record_, nullptr)) {}
    LifePointer& operator=(LifePointer other) noexcept {
        std::swap(record_, other.record_);
        return *this;
    }
    ~LifePointer() {
        if (record_ && --record_->holders == 0) delete record_;
    }
    const LifeRecord* operator->() const { return record_; }
    explicit operator bool() const { return record_ != nullptr; }

  private:
    LifeRecord* record_ = nullptr;
};

template <class T>
Trackable* AsTrackable(T* object) {
    if constexpr (std::is_convertible_v<T*, Trackable*>) {
        return object;
    } else {
        return dynamic_cast<Trackable*>(object);
    }
}

}  // namespace detail

/// Base of everything that others keep references to and that may own callbacks. Main thread only.
class Trackable {
  public:
    Trackable() = default;
    Trackable(const Trackable&) = delete;
    Trackable& operator=(const Trackable&) = delete;
    virtual ~Trackable();

    /// For pools: with EndUse() a life is over. Every Ref to the object is empty from then on, and its callbacks,
    /// tweens, delayed calls and routines end; BeginUse() starts a new life that knows nothing of them.
    void EndUse();
    virtual void BeginUse();
    bool IsInUse() const { return !life_ || (life_->object && life_->use % 2 == 1); }

    /// For what is done once and not in every life, such as binding a button: what the object listens to in `work`, it
    /// listens to in all its lives.
    template <class Work>
    void SetUp(Work work) {
        const bool outer = std::exchange(isSettingUp_, true);
        work();
        isSettingUp_ = outer;
    }

    /// For Ref, Part and Owner.
    detail::LifeRecord* Life();

  protected:
    /// Empties all references ahead of destruction.
    void Expire();

  private:
    friend class Owner;

    detail::LifeRecord* life_ = nullptr;  ///< made for the first who asks
    bool isSettingUp_ = false;
};

/// Knows an object without owning it: empty when the object has been destroyed or has gone back to its pool, even if
/// the pool has handed it out again since. T may be an interface that Trackable objects implement.
template <class T>
class Ref {
  public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : object_(object) {
        if (!object) return;
        detail::LifeRecord* life = detail::AsTrackable(object)->Life();
        life_ = detail::LifePointer(life);
        use_ = life->use;
    }
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Ref(const Ref<U>& other) : object_(other.object_), life_(other.life_), use_(other.use_) {}

    T* Get() const { return life_ && life_->object && life_->use == use_ ? object_ : nullptr; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }
    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }

  private:
    template <class U>
    friend class Ref;

    T* object_ = nullptr;
    detail::LifePointer life_;
    uint32_t use_ = 0;
};

/// A reference between the nodes and components of one template: like Ref, but it stays through all uses of a pooled
/// object, since its parts come and go together.
template <class T>
class Part {
  public:
    Part() = default;
    Part(T* object) : object_(object) {
        if (object) life_ = detail::LifePointer(detail::AsTrackable(object)->Life());
    }
    T* Get() const { return life_ && life_->object ? object_ : nullptr; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }

  private:
    T* object_ = nullptr;
    detail::LifePointer life_;
};

/// The object to which a callback, a tween or a routine belongs.
class Owner {
  public:
    Owner() = default;
    Owner(Trackable* owner);
    Owner(Trackable& owner) : Owner(&owner) {}

    bool Exists() const { return life_ && life_->object; }
    bool IsInUse() const { return Exists() && life_->use % 2 == 1; }
    /// False also when the object has gone back to its pool since.
    bool IsSameUse() const { return Exists() && life_->use == use_; }
    /// Like IsSameUse, but what was made while the object was set up stays through all its uses.
    bool IsListening() const { return Exists() && (isForAllUses_ || life_->use == use_); }
    Trackable* Get() const { return Exists() ? life_->object : nullptr; }

  private:
    detail::LifePointer life_;
    uint32_t use_ = 0;
    bool isForAllUses_ = false;
};

}  // namespace engine
