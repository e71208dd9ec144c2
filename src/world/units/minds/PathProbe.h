#pragma once
#include "core/Common.h"
#include "engine/base/Math.h"
#include "engine/objects/Ref.h"

namespace engine {
struct NavPath;
}

namespace fg {

/// Finds out how long the way between two places is, some frames later. Only the answer to the last question counts.
class PathProbe final : public Trackable {
  public:
    void Ask(Vec3 from, Vec3 to, bool isFlyer);
    /// Whatever comes now is too late.
    void Forget();

    bool IsWaiting() const { return isWaiting_; }
    /// 0 when there is no answer; INFINITY when one can't get there.
    float Length() const { return length_; }
    bool HasAnswer() const { return length_ > 0; }

  private:
    void OnPath(const NavPath& path);

    uint32_t question_ = 0;
    float length_ = 0;
    bool isWaiting_ = false;
};

}  // namespace fg
