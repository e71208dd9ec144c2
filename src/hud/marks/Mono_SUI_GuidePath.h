#pragma once
#include <string>

#include "core/pool/FG_Recyclable_Mono.h"
#include "engine/frame/Routine.h"
#include "engine/nav/Navigation.h"

namespace fg {

/// A line on the ground along the way from one place to another, as it is now: the template "play/GuidePath".
class Mono_SUI_GuidePath final : public FG_Recyclable_Mono {
  public:
    static constexpr Color kWaveAlert{1, 0.2f, 0.15f, 0.55f};
    static constexpr Color kBuilding{0.3f, 1, 0.3f, 0.8f};

    /// On the graph with this name, until it goes back to its pool.
    void ShowPath(Vec3 from, Vec3 to, const Color& color, const std::string& graph);
    void SetVisible(bool isVisible);

  private:
    Routine<> Search(Vec3 from);
    void OnFound(const NavPath& path);

    Vec3 goal_{0};
    std::string graph_;
};

}  // namespace fg
