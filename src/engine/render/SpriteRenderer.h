#pragma once
#include "engine/render/FlatRenderer.h"

namespace engine {

/// A picture in the world: flat at its node's place, or always turned to the camera.
class SpriteRenderer : public FlatRenderer {
  public:
    std::shared_ptr<const Texture> picture;  ///< null for a plain rectangle
    Rect part{0, 0, 1, 1};                   ///< of the picture, from its bottom left
    Vec2 size{1};                            ///< tiles; times the node's scale
    Vec2 pivot{0.5f};                        ///< the point of the picture that lies on the node
    Color color;
    bool facesCamera = true;  ///< else the picture stands in the node's x and y

    void Draw(FlatBatch& batch, const View& view) override;
    Bounds WorldBounds() const override;
    static void DescribeFields(Fields& fields);
};

}  // namespace engine
