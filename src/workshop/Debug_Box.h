#pragma once
#include "core/Common.h"
#include "engine/base/Math.h"
#include "engine/objects/Component.h"

namespace fg {

/// A box that is seen for some game seconds, at least for one frame, and then goes by itself.
class Debug_Box final : public Component {
  public:
    static constexpr Quat kLevel{1, 0, 0, 0};

    static void Solid(Vec3 centre, Vec3 size, const Color& color, float seconds, const Quat& rotation = kLevel);
    static void Wire(Vec3 centre, Vec3 size, const Color& color, float seconds, const Quat& rotation = kLevel);

    void OnUpdate() override;

  private:
    static void Show(Vec3 centre, Vec3 size, const Quat& rotation, const Color& color, float seconds, bool isSolid);

    Vec3 size_{1};
    Color color_;
    double endsAt_ = 0;  ///< game time
    bool isSolid_ = false;
};

}  // namespace fg
