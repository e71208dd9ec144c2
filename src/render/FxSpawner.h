#pragma once
#include <string>

#include "core/Common.h"
#include "engine/base/Math.h"
#include "engine/objects/Ref.h"

namespace engine {
class Node;
}

namespace fg {

/// Short effects and sounds of the running game, for whoever strikes, falls or explodes. Nothing happens, and nothing
/// is paid for, where the player doesn't look: a cube of `viewSize` around the place has to be in view.
class FxSpawner {
  public:
    static constexpr float kViewSize = 2;

    /// A place far from every map where things perform for a picture. What they shoot and show there stands below this
    /// node, whatever the game does meanwhile. Null while nobody performs.
    static inline Ref<Node> stage;
    static inline bool isStageSilent = false;
    /// The stage if this place belongs to it, else null.
    static Node* StageAt(Vec3 position);

    static void PlaySoundAt(const std::string& name, Vec3 position, float viewSize = kViewSize);
    /// From the pool, to which the effect returns by itself (Mono_FG_AutoRecycleByTime). Null when it isn't shown, as
    /// when there is no name.
    static Node* SpawnAtPosition(const std::string& templateName, Vec3 position, float viewSize = kViewSize);
    /// Its +z looks along that of `place`, as smoke leaves a barrel.
    static Node* SpawnAtTransform(const std::string& templateName, const Mat4& place, float viewSize = kViewSize);
    /// The height of the water.
    static constexpr float kSeaLevel = -0.5f;
    /// Something falls into the sea there, whose colours aren't the same on all maps.
    static void Splash(Vec3 place);
};

}  // namespace fg
