#pragma once
#include <glm/gtc/matrix_access.hpp>
#include <memory>

#include "engine/graphics/RenderTarget.h"
#include "engine/render/passes/View.h"

namespace engine {

/// The view of the sun on what a camera sees of the ground and of what stands on it.
class SunShadow {
  public:
    static constexpr float kLowest = -1.5f;  ///< heights between which things stand that shadows fall on
    static constexpr float kHighest = 7;
    static constexpr float kReach = 40;     ///< how far towards the sun things can be whose shadow is seen
    static constexpr float kFarthest = 90;  ///< from a perspective camera

    /// False when the camera sees nothing that could lie in the shade.
    static bool Fit(const View& camera, Vec3 toSun, int pixels, View& out);

    /// What is drawn next goes into the shadow map.
    void Begin(const View& sun, int pixels);
    const View& Sun() const { return sun_; }
    const Texture& Map() const { return map_->Depth(); }
    /// What the coarser side of a pixel of the map covers.
    float PixelInTiles() const { return 2 / std::min(Stretch(0), Stretch(1)) / sun_.size.x; }

  private:
    float Stretch(int axis) const { return glm::length(Vec3(glm::row(sun_.toPicture, axis))); }

    std::unique_ptr<RenderTarget> map_;
    View sun_;
};

}  // namespace engine
