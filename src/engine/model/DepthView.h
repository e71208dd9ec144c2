#pragma once
#include <vector>

#include "engine/base/Math.h"

namespace engine {

/// Triangles seen from far away along one direction, on the CPU: which of them are nearest, pixel by pixel.
class DepthView {
  public:
    static constexpr int kNothing = -1;

    /// Shows `middle` in the middle and `halfSize` around it.
    DepthView(const Quat& rotation, Vec3 middle, Vec2 halfSize, IVec2 pixels);

    /// Pixels right and up, and the distance along the view.
    Vec3 Project(Vec3 point) const;

    /// Takes projected corners.
    void Draw(Vec3 a, Vec3 b, Vec3 c, int id);
    int IdAt(int x, int y) const { return ids_[Index(x, y)]; }
    float DepthAt(int x, int y) const { return depths_[Index(x, y)]; }
    /// Nothing that was drawn hides the projected point by more than `slack`.
    bool Sees(Vec3 point, float slack) const;

  private:
    size_t Index(int x, int y) const { return static_cast<size_t>(y) * pixels_.x + x; }

    Vec3 right_, up_, forward_, middle_;
    Vec2 scale_;
    IVec2 pixels_;
    std::vector<float> depths_;
    std::vector<int> ids_;
};

}  // namespace engine
