#include "engine/frame/Clock.h"
#include "engine/objects/ComponentType.h"
#include "engine/objects/Node.h"
#include "render/FxSpawner.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"
#include "world/objects/containers/Mono_OSO_Container_Build.h"
#include "world/tracks/OSO_CP_Track.h"
#include "world/units/trains/TrainCave_Cp.h"

namespace fg {

bool TrainCave_Cp::LetsOut() {
    constexpr double kWarning = 3, kStaysOpen = 6;
    const double now = Clock::Get().Now();
    if (now > opensAt_ + kStaysOpen) {
        opensAt_ = now + kWarning;
        ring_();
    }
    if (now < opensAt_) return false;
    opensAt_ = now;
    return true;
}

/// A lantern swings in its mouth.
void TrainCave_Cp::Ring() {
    constexpr float kSeenFrom = 6;
    const Vec3 mouth = Root().Position() - Root().Forward() * 2.7f + Vec3(0, 1, 0);
    FxSpawner::SpawnAtPosition("effects/TrainLamp", mouth, kSeenFrom);
    FxSpawner::PlaySoundAt("Audio_Train_Bell", mouth, kSeenFrom);
}

/// Its rails lie behind it, where players see its mouth.
class Mono_OSO_TrainCave final : public Mono_OSO_Container_Build {
    void Install(OSOHost& host) override {
        Mono_OSO_Container_Build::Install(host);
        host.AddComponent<OSO_CP_Track>(&OSOServices::rails);
        if (!IsEdited()) host.AddComponent<TrainCave_Cp>();
    }
    bool IsInTheWay() const override { return true; }
};
REGISTER_COMPONENT(Mono_OSO_TrainCave);

}  // namespace fg
