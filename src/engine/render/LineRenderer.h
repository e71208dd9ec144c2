#pragma once
#include "engine/render/FlatRenderer.h"

namespace engine {

/// A line through points, as broad from everywhere.
class LineRenderer : public FlatRenderer {
  public:
    std::vector<Vec3> points;
    bool isInWorld = true;  ///< else the points move with the node
    bool isClosed = false;
    float width = 0.08f;  ///< tiles
    float dash = 0;       ///< tiles; 0 for an unbroken line. The gaps are as long
    float flow = 0;       ///< tiles a second that the dashes move, from the first point to the last
    Color color;
    Color endColor;  ///< from `color` at the first point to this at the last

    void SetColor(const Color& both) { color = endColor = both; }

    void Draw(FlatBatch& batch, const View& view) override;
    Bounds WorldBounds() const override;
    static void DescribeFields(Fields& fields);

  private:
    Vec3 PointAt(size_t index) const;
    void DrawDashes(FlatBatch& batch, const View& view) const;
};

}  // namespace engine
