#include "engine/tween/Tween.h"

#include "engine/frame/Clock.h"

namespace engine {

struct Tweens::Extra {
    struct Item {
        float start = 0;
        Callback<> callback;
        std::unique_ptr<Record> tween;
        bool isDone = false;
    };

    Callback<> onUpdate;
    Callback<> onDone;
    int times = 1;
    bool isYoyo = false;

    std::function<float()> getFloat;
    std::function<void(float)> setFloat;
    std::function<Vec4()> getVector;
    std::function<void(Vec4)> setVector;

    std::vector<Vec3> points;
    std::vector<float> distances;  ///< along the path up to each of its samples

    std::vector<Item> items;
    float latestStart = 0;  ///< of the item that Join goes with
    int loop = 0;
};

namespace {

constexpr int kSamplesPerSegment = 10;

Vec4 ToVec4(const Quat& rotation) {
    return {rotation.x, rotation.y, rotation.z, rotation.w};
}
Quat ToQuat(Vec4 value) {
    return {value.w, value.x, value.y, value.z};
}

/// On the curve through all points; `at` counts segments.
Vec3 PointOnCurve(const std::vector<Vec3>& points, float at) {
    int last = static_cast<int>(points.size()) - 1;
    int segment = std::clamp(static_cast<int>(at), 0, std::max(last - 1, 0));
    float t = at - static_cast<float>(segment);
    // Beyond its ends the curve goes on as it came.
    auto point = [&](int i) {
        if (i < 0) return 2.0f * points[0] - points[std::min(1, last)];
        if (i > last) return 2.0f * points[last] - points[std::max(last - 1, 0)];
        return points[i];
    };
    Vec3 a = point(segment - 1), b = point(segment), c = point(segment + 1), d = point(segment + 2);
    return 0.5f * (2.0f * b + (c - a) * t + (2.0f * a - 5.0f * b + 4.0f * c - d) * t * t +
                   (3.0f * b - a - 3.0f * c + d) * t * t * t);
}

/// Where on the curve one is after this part of its length.
float CurveAtDistance(const std::vector<float>& distances, float progress) {
    float wanted = progress * distances.back();
    auto next = std::lower_bound(distances.begin(), distances.end(), wanted);
    if (next == distances.begin()) return 0;
    if (next == distances.end()) --next;
    float before = *(next - 1);
    float part = *next > before ? (wanted - before) / (*next - before) : 0;
    return (static_cast<float>(next - distances.begin()) - 1 + part) / kSamplesPerSegment;
}

}  // namespace

Tweens::Tweens() = default;
Tweens::~Tweens() = default;

// --- Setting up

Tweens::Record Tweens::MakeRecord(Owner owner, Kind kind, float seconds) {
    Record record;
    record.owner = std::move(owner);
    record.kind = kind;
    record.duration = std::max(seconds, 0.0f);
    return record;
}

Tween Tweens::Start(Node& node, Kind kind, Vec4 to, float seconds) {
    Record record = MakeRecord(node, kind, seconds);
    record.node = &node;
    record.to = to;
    return Get().Add(std::move(record));
}

Tween Tweens::Add(Record record) {
    record.id = ++lastId_;
    running_.push_back(std::move(record));
    return Tween(lastId_);
}

Tweens::Extra& Tweens::ExtraOf(Record& record) {
    if (!record.extra) record.extra = std::make_unique<Extra>();
    return *record.extra;
}

Tween Tweens::Move(Node& node, Vec3 to, float seconds) {
    return Start(node, Kind::LocalPosition, Vec4(to, 0), seconds);
}

Tween Tweens::MoveAxis(Node& node, int axis, float to, float seconds) {
    Tween tween = Start(node, Kind::LocalAxis, Vec4(to), seconds);
    Get().Find(tween.id_)->axis = static_cast<uint8_t>(axis);
    return tween;
}

Tween Tweens::MoveInWorld(Node& node, Vec3 to, float seconds) {
    return Start(node, Kind::WorldPosition, Vec4(to, 0), seconds);
}

Tween Tweens::MoveAlong(Node& node, std::vector<Vec3> points, float seconds) {
    Tween tween = Start(node, Kind::Path, Vec4(0), seconds);
    Extra& extra = ExtraOf(*Get().Find(tween.id_));
    extra.points = std::move(points);
    return tween;
}

Tween Tweens::Scale(Node& node, Vec3 to, float seconds) {
    return Start(node, Kind::LocalScale, Vec4(to, 0), seconds);
}

Tween Tweens::Rotate(Node& node, Vec3 toEuler, float seconds) {
    return Start(node, Kind::Rotation, Vec4(toEuler, 0), seconds);
}

Tween Tweens::Turn(Node& node, Vec3 axis, float degrees, float seconds) {
    return Start(node, Kind::Turn, Vec4(SafeNormalize(axis), degrees), seconds);
}

Tween Tweens::Value(Owner owner, std::function<float()> get, std::function<void(float)> set, float to, float seconds) {
    Record record = MakeRecord(std::move(owner), Kind::Float, seconds);
    record.to = Vec4(to);
    ExtraOf(record).getFloat = std::move(get);
    ExtraOf(record).setFloat = std::move(set);
    return Get().Add(std::move(record));
}

Tween Tweens::Value(Owner owner, std::function<Vec4()> get, std::function<void(Vec4)> set, Vec4 to, float seconds) {
    Record record = MakeRecord(std::move(owner), Kind::Vector, seconds);
    record.to = to;
    ExtraOf(record).getVector = std::move(get);
    ExtraOf(record).setVector = std::move(set);
    return Get().Add(std::move(record));
}

Tween& Tween::SetEase(Ease ease) {
    if (auto* record = Tweens::Get().Find(id_)) record->ease = ease;
    return *this;
}

Tween& Tween::Delay(float seconds) {
    if (auto* record = Tweens::Get().Find(id_)) record->elapsed = -seconds;
    return *this;
}

Tween& Tween::InRealTime() {
    if (auto* record = Tweens::Get().Find(id_)) record->isRealTime = true;
    return *this;
}

Tween& Tween::Repeat(int times, bool isYoyo) {
    if (auto* record = Tweens::Get().Find(id_)) {
        Tweens::ExtraOf(*record).times = times;
        Tweens::ExtraOf(*record).isYoyo = isYoyo;
    }
    return *this;
}

Tween& Tween::Relative() {
    if (auto* record = Tweens::Get().Find(id_)) record->isRelative = true;
    return *this;
}

Tween& Tween::OnUpdate(Callback<> callback) {
    if (auto* record = Tweens::Get().Find(id_)) Tweens::ExtraOf(*record).onUpdate = std::move(callback);
    return *this;
}

Tween& Tween::OnDone(Callback<> callback) {
    if (auto* record = Tweens::Get().Find(id_)) Tweens::ExtraOf(*record).onDone = std::move(callback);
    return *this;
}

void Tween::Kill() {
    if (auto* record = Tweens::Get().Find(id_)) record->isDead = true;
}

bool Tween::IsRunning() const {
    auto* record = Tweens::Get().Find(id_);
    return record && record->owner.IsSameUse();
}

// --- Sequences

Sequence::Sequence(Owner owner) {
    auto record = Tweens::MakeRecord(std::move(owner), Tweens::Kind::Sequence, 0);
    Tweens::ExtraOf(record);
    id_ = Tweens::Get().Add(std::move(record)).id_;
}

Sequence& Sequence::Append(Tween tween) {
    if (auto* record = Tweens::Get().Find(id_)) record->extra->latestStart = record->duration;
    return Join(tween);
}

Sequence& Sequence::Join(Tween tween) {
    Tweens& tweens = Tweens::Get();
    if (!tweens.Find(id_) || !tweens.Find(tween.id_)) return *this;
    auto child = std::make_unique<Tweens::Record>(tweens.TakeOut(tween.id_));
    auto& record = *tweens.Find(id_);
    float start = record.extra->latestStart;
    record.duration = std::max(record.duration, start + Tweens::LengthOf(*child));
    // From here on the sequence counts the time, the child's delay included.
    start -= child->elapsed;
    record.extra->items.push_back({start, {}, std::move(child)});
    return *this;
}

Sequence& Sequence::Wait(float seconds) {
    if (auto* record = Tweens::Get().Find(id_)) {
        record->extra->latestStart = record->duration;
        record->duration += seconds;
    }
    return *this;
}

Sequence& Sequence::Call(Callback<> callback) {
    if (auto* record = Tweens::Get().Find(id_)) {
        record->extra->latestStart = record->duration;
        record->extra->items.push_back({record->duration, std::move(callback), nullptr});
    }
    return *this;
}

float Tweens::LengthOf(const Record& record) {
    int times = record.extra ? record.extra->times : 1;
    return -record.elapsed + record.duration * static_cast<float>(times);
}

// --- Running

void Tweens::Begin(Record& record) const {
    record.isStarted = true;
    Node* node = record.node;
    switch (record.kind) {
        case Kind::LocalPosition:
            record.from = Vec4(node->LocalPosition(), 0);
            break;
        case Kind::LocalAxis:
            record.from = Vec4(node->LocalPosition()[record.axis]);
            break;
        case Kind::WorldPosition:
            record.from = Vec4(node->Position(), 0);
            break;
        case Kind::LocalScale:
            record.from = Vec4(node->LocalScale(), 0);
            break;
        case Kind::Rotation:
            if (record.isRelative) record.to += Vec4(node->LocalEuler(), 0);
            record.from = ToVec4(node->LocalRotation());
            return;
        case Kind::Turn:
            record.from = ToVec4(node->LocalRotation());
            return;
        case Kind::Float:
            record.from = Vec4(record.extra->getFloat());
            break;
        case Kind::Vector:
            record.from = record.extra->getVector();
            break;
        case Kind::Path: {
            Extra& extra = *record.extra;
            extra.points.insert(extra.points.begin(), node->Position());
            if (record.isRelative) {
                for (size_t i = 1; i < extra.points.size(); ++i) extra.points[i] += extra.points[0];
            }
            int samples = (static_cast<int>(extra.points.size()) - 1) * kSamplesPerSegment;
            extra.distances = {0};
            for (int i = 1; i <= samples; ++i) {
                Vec3 a = PointOnCurve(extra.points, static_cast<float>(i - 1) / kSamplesPerSegment);
                Vec3 b = PointOnCurve(extra.points, static_cast<float>(i) / kSamplesPerSegment);
                extra.distances.push_back(extra.distances.back() + glm::distance(a, b));
            }
            return;
        }
        case Kind::Sequence:
            return;
    }
    if (record.isRelative) record.to += record.from;
}

void Tweens::Apply(Record& record, float progress) {
    Node* node = record.node;
    Vec4 value = progress == 1 ? record.to : record.from + (record.to - record.from) * progress;
    switch (record.kind) {
        case Kind::LocalPosition:
            node->SetLocalPosition(Vec3(value));
            break;
        case Kind::LocalAxis: {
            Vec3 position = node->LocalPosition();
            position[record.axis] = value.x;
            node->SetLocalPosition(position);
            break;
        }
        case Kind::WorldPosition:
            node->SetPosition(Vec3(value));
            break;
        case Kind::LocalScale:
            node->SetLocalScale(Vec3(value));
            break;
        case Kind::Rotation:
            if (progress == 1) {
                node->SetLocalEuler(Vec3(record.to));
            } else {
                node->SetLocalRotation(glm::slerp(ToQuat(record.from), FromEuler(Vec3(record.to)), progress));
            }
            break;
        case Kind::Turn:
            node->SetLocalRotation(ToQuat(record.from) *
                                   glm::angleAxis(record.to.w * progress * kDegrees, Vec3(record.to)));
            break;
        case Kind::Path: {
            const Extra& extra = *record.extra;
            if (extra.points.size() < 2) break;
            bool isAtEnd = progress == 1;
            node->SetPosition(isAtEnd ? extra.points.back()
                                      : PointOnCurve(extra.points, CurveAtDistance(extra.distances, progress)));
            break;
        }
        case Kind::Float:
            record.extra->setFloat(value.x);
            break;
        case Kind::Vector:
            record.extra->setVector(value);
            break;
        case Kind::Sequence:
            break;
    }
}

void Tweens::RunPlain(Record& record) const {
    if (!record.isStarted) Begin(record);
    bool isOver = record.elapsed >= record.duration;
    Apply(record, isOver ? 1 : ApplyEase(record.ease, record.elapsed / record.duration));
    record.isDead = isOver;
}

/// Sets what belongs to this time since the tween's beginning; true when it has ended.
bool Tweens::RunWithExtra(Record& record, float time) {
    if (!record.owner.IsSameUse()) return true;
    if (!record.isStarted) Guarded("tween", [&] { Begin(record); });
    Extra& extra = *record.extra;

    int loop = record.duration > 0 ? static_cast<int>(time / record.duration) : (extra.times ? extra.times : 1);
    bool isOver = extra.times != Tween::kEndless && loop >= extra.times;
    if (isOver) loop = extra.times - 1;
    float progress = isOver || record.duration <= 0 ? 1 : time / record.duration - static_cast<float>(loop);

    if (record.kind == Kind::Sequence) {
        for (; extra.loop < loop && !record.isDead; ++extra.loop) {
            RunItems(record, record.duration);
            for (Extra::Item& item : extra.items) {
                item.isDone = false;
                if (item.tween) item.tween->isDead = false;
            }
        }
        if (!record.isDead) RunItems(record, progress * record.duration);
    } else {
        bool isBackwards = extra.isYoyo && loop % 2 == 1;
        float eased = ApplyEase(record.ease, isBackwards ? 1 - progress : progress);
        Guarded("tween", [&] { Apply(record, eased); });
    }
    if (!record.isDead) Guarded("tween", [&] { extra.onUpdate(); });
    if (isOver && !record.isDead) Guarded("tween", [&] { extra.onDone(); });
    return isOver;
}

void Tweens::RunItems(Record& sequence, float time) {
    std::vector<Extra::Item>& items = sequence.extra->items;  // callbacks may append to them
    for (size_t i = 0; i < items.size() && !sequence.isDead; ++i) {
        if (items[i].isDone || time < items[i].start) continue;
        if (!items[i].tween) {
            items[i].isDone = true;
            Guarded("tween", [callback = items[i].callback] { callback(); });
        } else if (!items[i].tween->isDead) {
            ExtraOf(*items[i].tween);
            const bool isDone = RunWithExtra(*items[i].tween, time - items[i].start);
            items[i].isDone = isDone;
        }
    }
}

void Tweens::Update() {
    const Clock& clock = Clock::Get();
    bool hasDead = false;  // who dies in this update is swept in the next one
    for (size_t i = 0, count = running_.size(); i < count; ++i) {
        Record& record = running_[i];
        if (record.isDead) {
            hasDead = true;
            continue;
        }
        if (!record.owner.IsSameUse()) {
            record.isDead = true;
            continue;
        }
        if (!record.isNew) record.elapsed += record.isRealTime ? clock.RealDelta() : clock.Delta();
        record.isNew = false;
        if (record.elapsed < 0) continue;
        if (!record.extra) {
            RunPlain(record);
            continue;
        }
        Record inCall = std::move(record);
        inCalls_.push_back(&inCall);
        bool isOver = RunWithExtra(inCall, inCall.elapsed);
        // Long-running loops keep their precision; two loops, for the way there and back.
        if (!isOver && inCall.duration > 0 && inCall.extra->times == Tween::kEndless && inCall.kind != Kind::Sequence) {
            while (inCall.elapsed >= 2 * inCall.duration) inCall.elapsed -= 2 * inCall.duration;
        }
        inCalls_.pop_back();
        inCall.isDead |= isOver;
        running_[i] = std::move(inCall);
    }
    if (hasDead) std::erase_if(running_, [](const Record& record) { return record.isDead; });
}

size_t Tweens::Count() const {
    return static_cast<size_t>(
        std::count_if(running_.begin(), running_.end(), [](const Record& record) { return !record.isDead; }));
}

Tweens::Record* Tweens::Find(uint32_t id) {
    for (Record* record : inCalls_) {
        if (record->id == id) return record->isDead ? nullptr : record;
    }
    auto found = std::lower_bound(running_.begin(), running_.end(), id,
                                  [](const Record& record, uint32_t wanted) { return record.id < wanted; });
    return found != running_.end() && found->id == id && !found->isDead ? &*found : nullptr;
}

/// Leaves a dead shell behind, so that an update that is under way keeps its count.
Tweens::Record Tweens::TakeOut(uint32_t id) {
    Record& place = *Find(id);
    Record taken = std::move(place);
    place.isDead = true;
    return taken;
}

void Tweens::KillOf(Record& record, const Trackable& target) {
    if (record.owner.Get() == &target) record.isDead = true;
    if (!record.extra) return;
    for (Extra::Item& item : record.extra->items) {
        if (item.tween) KillOf(*item.tween, target);
    }
}

void Tweens::Kill(const Trackable& target) {
    if (!Exists()) return;
    for (Record& record : Get().running_) Get().KillOf(record, target);
    for (Record* record : Get().inCalls_) Get().KillOf(*record, target);
}

}  // namespace engine
