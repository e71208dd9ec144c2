#include "net/HostWait.h"

#include "core/LocalizedErrors.h"
#include "engine/net/NetSession.h"
#include "ui/scene/SceneStartError.h"

namespace fg {

void HostWait::Check() {
    if (session_.IsConnected() && !patience_.IsOver()) return;
    throw SceneStartError(LocalizedErrors::HostGone(session_));
}

}  // namespace fg
