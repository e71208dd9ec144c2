#pragma once
#include <string>

#include "core/Common.h"
#include "engine/objects/ComponentType.h"

namespace engine {
class Animator;
class Picture;
}  // namespace engine

namespace fg {

/// A hero who moves, for a picture of the interface: its camera and its model stand in its template, out of everybody's
/// sight. Where nothing can be drawn, the picture stays as it is.
class HeroStage final : public Component {
  public:
    void ShowIn(Picture& picture, const std::string& metaID);
    /// One blow, then the hero rests again.
    void Strike();

    void OnUpdate() override;

  private:
    Animator& Moves() const;
};

}  // namespace fg
