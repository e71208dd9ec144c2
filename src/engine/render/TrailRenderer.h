#pragma once
#include <vector>

#include "engine/frame/Clock.h"
#include "engine/render/FlatRenderer.h"

namespace engine {

/// A ribbon along the way that its node has come; it thins and fades towards its end.
class TrailRenderer : public FlatRenderer {
  public:
    float seconds = 0.4f;  ///< until a piece of it has gone, in its time (see GoesOnInPause)
    float width = 0.15f;   ///< tiles, at the node
    Color color;
    Color endColor{1, 1, 1, 0};
    bool glows = false;  ///< adds its light to what is behind it

    /// Forgets the way so far: for what is put somewhere else.
    void Clear();

    void OnEnable() override;
    void OnLateUpdate() override;
    void Draw(FlatBatch& batch, const View& view) override;
    Bounds WorldBounds() const override;
    static void DescribeFields(Fields& fields);

  private:
    struct Point {
        Vec3 position;
        double time;
    };

    std::vector<Point> points_;  // the oldest first
    TimeKind timeKind_ = TimeKind::Game;
    std::vector<Vec3> positions_;
    std::vector<float> widths_;
    std::vector<uint32_t> colors_;
};

}  // namespace engine
