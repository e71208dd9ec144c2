#include "world/objects/components/OSO_CP_Turning.h"

#include "data/meta/objects/Properties.h"
#include "engine/objects/Node.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"

namespace fg {

bool OSO_CP_Turning::IsNeededBy(const OSOHost& host) {
    constexpr int kInGame = 4;
    const IVec2 size = host.Container().BuildSize();
    return size.x == size.y && (host.Property(Properties::kIsCanRotate).value_or(0) & kInGame);
}

void OSO_CP_Turning::OnTurned(int before, int now) {
    const float yaw = Root().Yaw() + static_cast<float>((now - before + 4) % 4) * 90;
    Root().SetYaw(yaw >= 360 ? yaw - 360 : yaw);
}

}  // namespace fg
