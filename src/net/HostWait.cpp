#include "net/HostWait.h"

#include "core/LocalizedErrors.h"
#include "engine/frame/Clock.h"
#include "engine/net/NetSession.h"
#include "ui/scene/SceneStartError.h"

namespace fg {
namespace {
constexpr float kLongestWait = 30;  // real seconds
}

HostWait::HostWait(const NetSession& session) : session_(session), end_(Clock::Get().RealNow() + kLongestWait) {}

void HostWait::Check() const {
    if (session_.IsConnected() && Clock::Get().RealNow() <= end_) return;
    throw SceneStartError(LocalizedErrors::HostGone(session_));
}

}  // namespace fg
