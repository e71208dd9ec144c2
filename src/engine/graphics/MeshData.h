#pragma once
#include <cstdint>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

/// Front faces wind clockwise.
struct Vertex {
    Vec3 position{0};
    Vec3 normal{0, 1, 0};
    Vec2 uv{0};
    Color color;       ///< times the material's
    float team = 0;    ///< how much of the colour is the faction's, 0 to 1
    uint8_t part = 0;  ///< which part of an animated model moves it
};

/// Geometry on the CPU: what models are read into, what terrain is built and combined in, and what works headless.
struct MeshData {
    std::vector<Vertex> vertices;
    std::vector<uint32_t> indices;

    /// Adds another mesh, moved by the matrix.
    void Append(const MeshData& other, const Mat4& place = Mat4(1));
    Bounds ComputeBounds() const;
};

}  // namespace engine
