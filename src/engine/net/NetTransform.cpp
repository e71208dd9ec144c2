#include "engine/net/NetTransform.h"

#include <algorithm>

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

/// On the server: when the places of all that moves are told, so that they travel together.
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
        last = now;
        return true;
    }

    int moved = 0;  // since the last time
    double last = 0;
    double next = 0;
    double asked = 0;
    bool isNow = false;
};
Rhythm theRhythm;

/// On a client: which moment of the server is shown. It lies so far back that the next places arrive in time, judging
/// by how late they were in the last seconds. The two clocks differ, but always by the same amount.
struct Playback {
    static constexpr double kLongestDelay = 0.5, kLongestStep = 0.25;  // seconds

    /// The places of `told` come.
    void Hear() {
        const double moment = told;
        if (moment == last) return;
        const double now = Clock::Get().RealNow(), waited = now - last;
        const bool isSameClock = std::abs(now - moment - behind) < kLongestDelay;
        const bool isFirstInALongTime = moment - last > kLongestDelay;  // for nothing changed
        if (!isSameClock) {
            constexpr double kUsual = 1.5 / NetTransform::kUpdatesASecond;
            behind = now - moment + kUsual;
        } else if (!isFirstInALongTime) {
            constexpr double kSpare = 0.02;       // seconds
            constexpr double kForgotten = 0.004;  // each time, of what was worse than now
            const double needed = waited + kSpare;
            behind = std::max(needed, behind + (needed - behind) * kForgotten);
        }
        if (isFirstInALongTime && now - heard > kLongestDelay) {  // and no way is left to be shown
            shown = std::min(now - behind, moment);
            asked = now;
        }
        heard = now;
        before = std::max(last, moment - kLongestStep);
        last = moment;
    }

    double Shown() {
        const Clock& clock = Clock::Get();
        if (clock.RealNow() == asked) return shown;
        asked = clock.RealNow();
        constexpr double kHaste = 2, kMostHaste = 0.25;  // to get to the right moment
        constexpr double kChase = 3;                     // the more, the later it is
        const double wrong = asked - behind - shown;
        const double pace = 1 + std::clamp(wrong * kHaste, -kMostHaste, kMostHaste);
        if (std::abs(wrong) <= kLongestDelay) {
            shown += clock.RealDelta() * pace;
        } else if (wrong < 0) {
            shown += wrong;
        } else {  // the line was silent: everybody runs on from where they stand
            shown += std::min(wrong, clock.RealDelta() * (pace + (wrong - kLongestDelay) * kChase));
        }
        return shown = std::min(shown, last);
    }

    double told = 0;    // of which the server speaks
    double last = 0;    // of which places have come
    double before = 0;  // the one before that
    double heard = 0;   // when they came, by the clock here
    double behind = 0;  // from the clock here to what should be shown
    double shown = 0;
    double asked = -1;
};
Playback thePlayback;

}  // namespace

REGISTER_COMPONENT(NetTransform);

uint64_t NetTransform::TellMoment() {
    return static_cast<uint64_t>(std::llround(theRhythm.last * 1000));
}

void NetTransform::HearMoment(uint64_t moment) {
    thePlayback.told = static_cast<double>(moment) / 1000;
}

void NetTransform::OnStartServer() {
    place_.Set(Measure());
}

void NetTransform::OnLateUpdate() {
    if (!NetId()) return;
    if (!IsServer()) return Follow();
    if (Session()->HasRemoteClients() && theRhythm.IsNow() && place_.Set(Measure())) ++theRhythm.moved;
}

Vec3 NetTransform::EulerOf(const Node& node) {
    Vec3 euler = ToEuler(node.Rotation());
    return euler.x == 0 && euler.z == 0 ? Vec3(0, node.Yaw(), 0) : euler;
}

NetTransform::Steps NetTransform::Measure() const {
    Vec3 position = GetNode().Position();
    Vec3 euler = EulerOf(GetNode());
    Steps steps;
    for (int i = 0; i < 3; ++i) {
        steps[i] = ToSteps(position[i]);
        steps[i + 3] = static_cast<int32_t>(std::lround(euler[i] * kStepsATurn / 360)) & kTurnMask;
    }
    return steps;
}

// --- On the clients

void NetTransform::Hear(const Steps& steps) {
    thePlayback.Hear();
    // While it stands, nothing is told of it.
    if (!way_.empty() && way_.back().moment < thePlayback.before)
        way_.push_back({thePlayback.before, way_.back().steps});
    way_.push_back({thePlayback.last, steps});
}

void NetTransform::Follow() {
    if (way_.size() < 2) return;
    const double moment = thePlayback.Shown();
    const auto isLater = [moment](const Stop& stop) { return stop.moment > moment; };
    const auto next = std::find_if(way_.begin() + 1, way_.end(), isLater);
    const Stop& last = *(next - 1);
    Vec3 position, angles;
    for (int i = 0; i < 3; ++i) {
        position[i] = static_cast<float>(last.steps[i]) / kStepsAUnit;
        angles[i] = static_cast<float>(last.steps[i + 3]) * 360 / kStepsATurn;
    }
    if (next != way_.end()) {
        Vec3 way, turn;
        for (int i = 0; i < 3; ++i) {
            way[i] = static_cast<float>(next->steps[i] - last.steps[i]) / kStepsAUnit;
            turn[i] = static_cast<float>(AngleBetween(last.steps[i + 3], next->steps[i + 3])) * 360 / kStepsATurn;
        }
        const auto seconds = static_cast<float>(next->moment - last.moment);
        const float part = std::max(0.0f, static_cast<float>(moment - last.moment) / seconds);
        if (glm::length(way) < kFastest * seconds) position += way * part, angles += turn * part;
    }
    Node& node = GetNode();
    node.SetPosition(position);
    if (angles.x == 0 && angles.z == 0) {
        node.SetYaw(angles.y);
    } else {
        node.SetRotation(FromEuler(angles));
    }
    way_.erase(way_.begin(), next - 1);
}

// --- On the wire

void NetTransform::Place::WriteAll(WireWriter& writer) const {
    for (int32_t step : now_) writer(step);
}

void NetTransform::Place::ReadAll(WireReader& reader) {
    // The object stands there already, more exactly; from here on the differences count.
    for (int32_t& step : now_) step = std::clamp(reader.Get<int32_t>(), -kFurthest, kFurthest);
    transform_.way_ = {{thePlayback.last, now_}};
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
    transform_.Hear(now_);
}

void NetTransform::Place::Reset() {
    now_ = sent_ = {};
    transform_.way_.clear();
}

}  // namespace engine
