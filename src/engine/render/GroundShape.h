#pragma once
#include "engine/render/FlatRenderer.h"

namespace engine {

/// A flat disc or rectangle that lies on the ground, seen from above: ranges, selections, places to build on.
class GroundShape : public FlatRenderer {
  public:
    enum class Shape { Disc, Rectangle };

    GroundShape() { SetDepth(Depth::Ground); }

    Shape shape = Shape::Disc;
    Vec2 size{1};  ///< from edge to edge along x and z, in tiles
    Color color{1, 1, 1, 0.35f};
    Color rimColor{0, 0, 0, 0};  ///< of the outline, which lies inside the size
    float rimWidth = 0.06f;      ///< tiles
    float softness = 0;          ///< tiles over which the outermost edge fades out

    void SetRadius(float radius) { size = Vec2(radius * 2); }
    /// On the ground below this place, also when that is on top of something.
    void PutBelow(Vec3 place);

    void Draw(FlatBatch& batch, const View& view) override;
    Bounds WorldBounds() const override;
    static void DescribeFields(Fields& fields);

  private:
    void AddRing(FlatBatch& batch, float innerInset, float outerInset, const Color& inner, const Color& outer);
    void FindOutline(float inset, std::vector<Vec2>& out) const;

    std::vector<Vec2> inside_, outside_;
};

/// For templates: Disc, Rectangle.
bool ReadValue(std::string_view text, GroundShape::Shape& out);

}  // namespace engine
