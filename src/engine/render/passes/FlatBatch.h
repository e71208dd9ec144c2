#pragma once
#include <memory>
#include <vector>

#include "engine/graphics/Texture.h"
#include "engine/render/passes/View.h"

namespace engine {

/// Triangles in the world that are made anew for every view. What follows each other with the same picture is drawn at
/// once; plain colour and dots share one, and what glows is drawn among the rest.
class FlatBatch {
  public:
    struct Vertex {
        Vec3 position;
        Vec2 uv;
        uint32_t color;  ///< red, green and blue times alpha; without alpha it only adds light
    };
    struct Run {
        std::shared_ptr<const Texture> picture;
        size_t firstIndex;
        size_t count;
    };

    enum class Dot { Crisp, Soft };

    /// What is added from now on looks so; no picture is plain colour. What glows adds its light to what is behind it.
    void Use(const std::shared_ptr<const Texture>& picture, bool glows = false);
    void Use(Dot dot, bool glows);

    /// Any triangles: gives the number of the first vertex, to which AddTriangle counts. Colours are as PackColor gives
    /// them.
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
    void Use(const std::shared_ptr<const Texture>& picture, const Rect& part, bool glows);

    std::vector<Vertex> vertices_;
    std::vector<uint32_t> indices_;
    std::vector<Run> runs_;
    Rect part_;  ///< of the run's picture
    bool glows_ = false;
};

}  // namespace engine
