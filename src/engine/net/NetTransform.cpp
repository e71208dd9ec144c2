#include "engine/net/NetTransform.h"

#include "engine/frame/Clock.h"
#include "engine/net/NetObject.h"
#include "engine/net/NetSession.h"
#include "engine/objects/ComponentType.h"

namespace engine {
namespace {

constexpr int32_t kFurthest = 1 << 30;  // steps from the origin
constexpr int32_t kTurnMask = NetTransform::kStepsATurn - 1;

/// The short way round.
int32_t AngleBetween(int32_t from, int32_t to) {
    return ((to - from + NetTransform::kStepsATurn / 2) & kTurnMask) - NetTransform::kStepsATurn / 2;
}

int32_t ToSteps(float value) {
    if (!std::isfinite(value)) return 0;
    return static_cast<int32_t>(std::lround(std::clamp(value, -1e6f, 1e6f) * NetTransform::kStepsAUnit));
}

/// The moments at which all that moves here tells its place, so that it travels together.
struct Rhythm {
    bool IsNow() {
        const double now = Clock::Get().RealNow();
        if (now == asked) return isNow;
        isNow = now >= next || now < asked;  // or a new clock
        asked = now;
        if (!isNow) return false;
        constexpr double kBytesEach = 9;
        const double gap =
            std::max(1.0 / NetTransform::kUpdatesASecond, moved * kBytesEach / NetTransform::kBytesASecond);
        next = std::clamp(next + gap, now, now + gap);
        moved = 0;
        return true;
    }

    int moved = 0;  // since the last time
    double next = 0;
    double asked = 0;
    bool isNow = false;
};
Rhythm theRhythm;

}  // namespace

REGISTER_COMPONENT(NetTransform);

void NetTransform::OnStartServer() {
    FindMover();
    place_.Set(Measure());
}

void NetTransform::OnStartClient() {
    FindMover();
}

void NetTransform::FindMover() {
    const auto* object = GetNode().GetAbove<NetObject>();
    isMovedHere_ = IsMine() || (IsServer() && object && object->OwnerId() == NetSession::kNobody);
    glideLeft_ = 0;
}

void NetTransform::OnLateUpdate() {
    if (!NetId()) return;
    if (!isMovedHere_) return Glide(Clock::Get().RealDelta());
    if (IsServer() && !Session()->HasRemoteClients()) return;
    if (theRhythm.IsNow() && place_.Set(Measure())) ++theRhythm.moved;
}

Vec3 NetTransform::EulerOf(const Node& node) {
    Vec3 euler = ToEuler(node.Rotation());
    return euler.x == 0 && euler.z == 0 ? Vec3(0, node.Yaw(), 0) : euler;
}

NetTransform::Place::Steps NetTransform::Measure() const {
    Vec3 position = GetNode().Position();
    Vec3 euler = EulerOf(GetNode());
    Place::Steps steps;
    for (int i = 0; i < 3; ++i) {
        steps[i] = ToSteps(position[i]);
        steps[i + 3] = static_cast<int32_t>(std::lround(euler[i] * kStepsATurn / 360)) & kTurnMask;
    }
    return steps;
}

/// Updates leave with a frame of the other peer and come unevenly: the way takes half as long again as they usually do,
/// so that it isn't over before the next one is here.
void NetTransform::BeginGlide() {
    constexpr float kLongestGap = 0.5f;  // after a longer one it has stood still
    const double now = Clock::Get().RealNow();
    const auto gap = static_cast<float>(now - std::exchange(lastArrival_, now));
    if (gap < kLongestGap) gap_ += (gap - gap_) * 0.25f;
    glideLeft_ = gap_ * 1.5f;
}

void NetTransform::Glide(float seconds) {
    if (place_.TakeArrival()) BeginGlide();
    if (glideLeft_ <= 0) return;
    Node& node = GetNode();
    const Place::Steps& steps = place_.Get();
    Vec3 goal = Vec3(steps[0], steps[1], steps[2]) / static_cast<float>(kStepsAUnit);
    Vec3 way = goal - node.Position();
    float part = glm::length(way) > kLongestGlide ? 1 : std::min(1.0f, seconds / glideLeft_);
    glideLeft_ -= seconds;
    node.SetPosition(part == 1 ? goal : node.Position() + way * part);

    Vec3 euler = EulerOf(node);
    for (int i = 0; i < 3; ++i) {
        float angle = static_cast<float>(steps[i + 3]) * 360 / kStepsATurn;
        float turn = static_cast<float>(WrapDegrees(angle - euler[i] + 180)) - 180;
        euler[i] = part == 1 ? angle : euler[i] + turn * part;
    }
    if (euler.x == 0 && euler.z == 0) {
        node.SetYaw(euler.y);
    } else {
        node.SetRotation(FromEuler(euler));
    }
}

// --- On the wire

void NetTransform::Place::WriteAll(WireWriter& writer) const {
    for (int32_t step : now_) writer(step);
}

void NetTransform::Place::ReadAll(WireReader& reader) {
    // The object stands there already, more exactly; from here on the differences count.
    for (int32_t& step : now_) step = std::clamp(reader.Get<int32_t>(), -kFurthest, kFurthest);
    sent_ = now_;
}

void NetTransform::Place::WriteChanges(WireWriter& writer) const {
    uint8_t changed = 0;
    for (int i = 0; i < 6; ++i) changed |= static_cast<uint8_t>((now_[i] != sent_[i]) << i);
    writer(changed);
    for (int i = 0; i < 6; ++i) {
        if (changed >> i & 1) writer(i < 3 ? now_[i] - sent_[i] : AngleBetween(sent_[i], now_[i]));
    }
}

void NetTransform::Place::ReadChanges(WireReader& reader) {
    uint8_t changed = reader.Byte();
    for (int i = 0; i < 6; ++i) {
        if (!(changed >> i & 1)) continue;
        int64_t step = int64_t{now_[i]} + reader.Get<int32_t>();
        if (i >= 3) step &= kTurnMask;
        if (std::abs(step) > kFurthest) return reader.Fail();
        now_[i] = static_cast<int32_t>(step);
    }
    sent_ = now_;
    hasArrived_ = true;
}

}  // namespace engine
