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
    Color color;
    Color endColor;  ///< from `color` at the first point to this at the last

    void SetColor(const Color& both) { color = endColor = both; }

    void Draw(FlatBatch& batch, const View& view) override;
    Bounds WorldBounds() const override;
    static void DescribeFields(Fields& fields);

  private:
    Vec3 PointAt(size_t index) const;
};

}  // namespace engine
