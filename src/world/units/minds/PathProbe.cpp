/*
 * Measures a way by requesting a path and boiling the answer down to one length.
 */
#include "world/units/minds/PathProbe.h"

#include "world/terrain/PathfindingSetup.h"

namespace fg {

void PathProbe::Ask(Vec3 from, Vec3 to, bool isFlyer) {
    Forget();
    isWaiting_ = true;
    // The callback keeps the number that its question had; after another Ask or Forget the numbers
    // differ, and the late answer is dropped.
    PathfindingSetup::RequestPath(from, to, isFlyer, {this, [this, question = question_](const NavPath& path) {
                                                          if (question == question_) OnPath(path);
                                                      }});
}

void PathProbe::Forget() {
    ++question_;
    length_ = 0;
    isWaiting_ = false;
}

void PathProbe::OnPath(const NavPath& path) {
    constexpr float kNear = 1.5f;  // whoever stands there reaches what is inside a wall or a house
    constexpr float kShortest = 0.001f;
    isWaiting_ = false;
    const Vec2 missing = Vec2(path.end.x, path.end.z) - Vec2(path.requestedEnd.x, path.requestedEnd.z);
    const bool isReached = path.result != NavPath::Result::Failed && glm::length(missing) <= kNear;
    // A way of length 0 would read as no answer, hence the floor.
    length_ = isReached ? std::max(path.length, kShortest) : INFINITY;
}

}  // namespace fg
