#pragma once
#include <string>
#include <vector>

#include "core/Common.h"
#include "engine/base/Math.h"
#include "engine/objects/Ref.h"

namespace engine {
class Node;
}

namespace fg {

/// Symbols over places of the map, and lines between them, until they are cleared or this is gone.
class SceneIcons {
  public:
    enum class Strength { Faint, Full };

    SceneIcons() = default;
    ~SceneIcons() { Clear(); }
    SceneIcons(const SceneIcons&) = delete;
    SceneIcons& operator=(const SceneIcons&) = delete;

    /// `text` may be symbols, such as ResourceAmountDisplay::Symbol gives.
    Node* Add(Vec3 place, const std::string& text, Strength strength = Strength::Full);
    /// It dances over the place.
    void AddArrow(Vec3 place);
    /// On a dark strip, for what has to be read.
    Node* AddSign(Vec3 place, const std::string& text);
    /// A bow of dashes that flow over the ground from one place to the other.
    void AddLine(Vec3 from, Vec3 to);
    void Clear();

  private:
    std::vector<Ref<Node>> icons_;
};

}  // namespace fg
