#pragma once
#include "core/Common.h"
#include "engine/objects/Component.h"

namespace engine {
class FlatRenderer;
class SortingGroup;
}  // namespace engine

namespace fg {

/// Draws its sprite, or its whole sorting group, over those that stand further north.
class Mono_AutoSortByZ final : public Component {
  public:
    void OnCreate() override;
    void OnUpdate() override;

  private:
    Part<SortingGroup> group_;
    Part<FlatRenderer> sprite_;
};

}  // namespace fg
