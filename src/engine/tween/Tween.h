#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Service.h"
#include "engine/objects/Callback.h"
#include "engine/objects/Node.h"
#include "engine/tween/Ease.h"

namespace engine {

/// A change that runs over time. It starts by itself; this is its handle, to set it up in the same frame and to end it:
///
///     Tweens::Move(node, {0, 2, 0}, 0.5f).SetEase(Ease::OutBack).OnDone(this, &Door::OnOpen);
///
/// Where it starts from is read at its first update. It never stops other tweens, goes on while its target is inactive,
/// and ends silently, without its callbacks, when the target is gone or back in its pool.
class Tween {
  public:
    static constexpr int kEndless = 0;

    Tween() = default;

    Tween& SetEase(Ease ease);
    Tween& Delay(float seconds);
    Tween& InRealTime();  ///< goes on in a pause
    /// How often it runs; there and back again with `isYoyo`.
    Tween& Repeat(int times, bool isYoyo = false);
    /// The target is where the tween starts from plus this, instead of the place itself.
    Tween& Relative();

    Tween& OnUpdate(Callback<> callback);  ///< every frame, after the value was set
    Tween& OnDone(Callback<> callback);    ///< after the last value was set; never when killed
    template <class Object, class Function>
    Tween& OnDone(Object* owner, Function function) {
        return OnDone(Callback<>(owner, function));
    }

    void Kill();  ///< it stays where it is; OnDone is not called
    bool IsRunning() const;

  protected:
    friend class Tweens;
    friend class Sequence;
    explicit Tween(uint32_t id) : id_(id) {}
    uint32_t id_ = 0;
};

/// Several tweens and callbacks on one time line. The first begins at the sequence's first update; a long frame may run
/// through several. What is added belongs to the sequence from then on and keeps its own ease.
class Sequence : public Tween {
  public:
    explicit Sequence(Owner owner);

    Sequence& Append(Tween tween);  ///< begins when all before it has ended
    Sequence& Join(Tween tween);    ///< begins with the one before it, an interval included
    Sequence& Wait(float seconds);
    Sequence& Call(Callback<> callback);
    template <class Object, class Function>
    Sequence& Call(Object* owner, Function function) {
        return Call(Callback<>(owner, function));
    }
};

class Tweens : public Service<Tweens> {
  public:
    Tweens();
    ~Tweens();

    // Nodes. Places are local unless the name says otherwise.
    static Tween Move(Node& node, Vec3 to, float seconds);
    static Tween MoveAxis(Node& node, int axis, float to, float seconds);  ///< leaves the other two alone; 1 is y
    static Tween MoveInWorld(Node& node, Vec3 to, float seconds);
    /// Through the points at even speed, smoothly (Catmull-Rom), in the world.
    static Tween MoveAlong(Node& node, std::vector<Vec3> points, float seconds);
    static Tween Scale(Node& node, Vec3 to, float seconds);
    static Tween Rotate(Node& node, Vec3 toEuler, float seconds);  ///< the shortest way
    /// Adds whole or part turns about its own axis, never taking the shortest way.
    static Tween Turn(Node& node, Vec3 axis, float degrees, float seconds);

    /// Any number or vector: alpha, volume, a colour. The owner is what `Kill` finds it by.
    static Tween Value(Owner owner, std::function<float()> get, std::function<void(float)> set, float to,
                       float seconds);
    static Tween Value(Owner owner, std::function<Vec4()> get, std::function<void(Vec4)> set, Vec4 to, float seconds);

    /// All tweens of this target, without completing them.
    static void Kill(const Trackable& target);

    /// For the frame loop.
    void Update();
    size_t Count() const;

  private:
    friend class Tween;
    friend class Sequence;

    enum class Kind : uint8_t {
        LocalPosition,
        LocalAxis,
        WorldPosition,
        LocalScale,
        Rotation,
        Turn,
        Path,
        Float,
        Vector,
        Sequence
    };
    struct Extra;

    struct Record {
        Owner owner;
        Node* node = nullptr;
        uint32_t id = 0;
        Kind kind = Kind::LocalPosition;
        Ease ease = Ease::Linear;
        uint8_t axis = 0;
        bool isRelative = false;
        bool isRealTime = false;
        bool isNew = true;
        bool isStarted = false;
        bool isDead = false;
        float elapsed = 0;  ///< since its beginning; negative during its delay
        float duration = 0;
        Vec4 from{0};
        Vec4 to{0};
        std::unique_ptr<Extra> extra;  ///< what few tweens have
    };

    static Tween Start(Node& node, Kind kind, Vec4 to, float seconds);
    static Record MakeRecord(Owner owner, Kind kind, float seconds);
    static Extra& ExtraOf(Record& record);
    Tween Add(Record record);
    Record* Find(uint32_t id);
    Record TakeOut(uint32_t id);

    void Begin(Record& record) const;
    static void Apply(Record& record, float progress);
    void RunPlain(Record& record) const;
    bool RunWithExtra(Record& record, float time);
    void RunItems(Record& sequence, float time);
    void KillOf(Record& record, const Trackable& target);
    static float LengthOf(const Record& record);

    std::vector<Record> running_;   // in order of creation, so ids ascend
    std::vector<Record*> inCalls_;  // taken out of running_ while their callbacks may add tweens
    uint32_t lastId_ = 0;
};

}  // namespace engine
