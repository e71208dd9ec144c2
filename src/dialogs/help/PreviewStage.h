#pragma once
#include "core/Common.h"
#include "engine/frame/Routine.h"
#include "engine/objects/ComponentType.h"

namespace engine {
class Animator;
class Picture;
}  // namespace engine

namespace fg {

/// A small place out of everybody's sight, where things perform again and again for a picture of the interface. Stands
/// in a template with a camera at "Eye/Camera"; all that is shown goes with it. In a window that the game waits for,
/// it needs a GoesOnInPause.
class PreviewStage : public Component {
  public:
    void OnUpdate() override;
    void OnDisable() override;

  protected:
    /// What was there is gone, and the performance begins. Only its first time is heard.
    void Begin(Picture& picture, IVec2 pixels);
    /// Once, on an empty stage.
    virtual Routine<> Perform() = 0;

    /// Somebody or something as the game shows it. Places are those of the stage; x goes to the right, z away from the
    /// viewer, and so looks yaw 0.
    Node& SetUp(const std::string& metaID, Vec3 place, float yaw = 90);
    static Animator& MovesOf(Node& actor);
    /// In the world, as its models are at rest.
    static Bounds BoundsOf(const Node& actor);

  private:
    Routine<> Repeat();
    static void Clear(Node& node);

    RoutineHandle performance_;
};

}  // namespace fg
