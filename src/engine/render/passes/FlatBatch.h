#pragma once
#include <memory>
#include <vector>

#include "engine/graphics/DrawState.h"
#include "engine/graphics/Texture.h"
#include "engine/render/passes/View.h"

namespace engine {

/// Triangles in the world that are made anew for every view. What follows each other with the same picture and blend is
/// drawn at once.
class FlatBatch {
  public:
    struct Vertex {
        Vec3 position;
        Vec2 uv;
        uint32_t color;  ///< see PackColor
    };
    struct Run {
        std::shared_ptr<const Texture> picture;  ///< null for plain colour
        DrawState::Blend blend;
        size_t firstIndex;
        size_t count;
    };

    /// What is added from now on looks so.
    void Use(std::shared_ptr<const Texture> picture, DrawState::Blend blend = DrawState::Blend::Alpha);

    /// Any triangles: gives the number of the first vertex, to which AddTriangle counts.
    uint32_t AddVertex(Vec3 position, Vec2 uv, uint32_t color);
    void AddTriangle(uint32_t a, uint32_t b, uint32_t c);
    /// Corners from the bottom left on, clockwise; `part` of the picture, 0 to 1.
    void AddQuad(const std::array<Vec3, 4>& corners, uint32_t color, const Rect& part = {0, 0, 1, 1});
    /// Upright towards the view: `size` from edge to edge, turned by degrees clockwise.
    void AddFacing(const View& view, Vec3 center, Vec2 size, uint32_t color, const Rect& part = {0, 0, 1, 1},
                   float degrees = 0);
    /// A ribbon along the points, its flat side towards the view.
    void AddRibbon(const View& view, const Vec3* points, const float* widths, const uint32_t* colors, size_t count);

    void Clear();
    const std::vector<Vertex>& Vertices() const { return vertices_; }
    const std::vector<uint32_t>& Indices() const { return indices_; }
    const std::vector<Run>& Runs() const { return runs_; }

  private:
    std::vector<Vertex> vertices_;
    std::vector<uint32_t> indices_;
    std::vector<Run> runs_;
};

}  // namespace engine
