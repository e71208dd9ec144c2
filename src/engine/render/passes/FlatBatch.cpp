#include "engine/render/passes/FlatBatch.h"

namespace engine {

void FlatBatch::Use(std::shared_ptr<const Texture> picture, DrawState::Blend blend) {
    if (!runs_.empty() && runs_.back().picture == picture && runs_.back().blend == blend) return;
    if (!runs_.empty() && runs_.back().count == 0) runs_.pop_back();
    runs_.push_back({std::move(picture), blend, indices_.size(), 0});
}

uint32_t FlatBatch::AddVertex(Vec3 position, Vec2 uv, uint32_t color) {
    vertices_.push_back({position, uv, color});
    return static_cast<uint32_t>(vertices_.size() - 1);
}

void FlatBatch::AddTriangle(uint32_t a, uint32_t b, uint32_t c) {
    if (runs_.empty()) Use(nullptr);
    indices_.insert(indices_.end(), {a, b, c});
    runs_.back().count += 3;
}

void FlatBatch::AddQuad(const std::array<Vec3, 4>& corners, uint32_t color, const Rect& part) {
    uint32_t first = AddVertex(corners[0], {part.x, part.y}, color);
    AddVertex(corners[1], {part.x, part.y + part.height}, color);
    AddVertex(corners[2], {part.x + part.width, part.y + part.height}, color);
    AddVertex(corners[3], {part.x + part.width, part.y}, color);
    AddTriangle(first, first + 1, first + 2);
    AddTriangle(first, first + 2, first + 3);
}

void FlatBatch::AddFacing(const View& view, Vec3 center, Vec2 size, uint32_t color, const Rect& part, float degrees) {
    float sine = std::sin(degrees * kDegrees), cosine = std::cos(degrees * kDegrees);
    Vec3 x = (view.right * cosine - view.up * sine) * (size.x * 0.5f);
    Vec3 y = (view.up * cosine + view.right * sine) * (size.y * 0.5f);
    AddQuad({center - x - y, center - x + y, center + x + y, center + x - y}, color, part);
}

void FlatBatch::AddRibbon(const View& view, const Vec3* points, const float* widths, const uint32_t* colors,
                          size_t count) {
    if (count < 2) return;
    auto first = static_cast<uint32_t>(vertices_.size());
    Vec3 side{0};
    for (size_t i = 0; i < count; ++i) {
        Vec3 along = points[std::min(i + 1, count - 1)] - points[i ? i - 1 : 0];
        Vec3 sight = view.isOrthographic ? view.forward : points[i] - view.position;
        Vec3 newSide = SafeNormalize(glm::cross(along, sight));
        if (newSide != Vec3(0)) side = newSide;
        float u = static_cast<float>(i) / static_cast<float>(count - 1);
        AddVertex(points[i] - side * (widths[i] * 0.5f), {u, 0}, colors[i]);
        AddVertex(points[i] + side * (widths[i] * 0.5f), {u, 1}, colors[i]);
    }
    for (uint32_t i = 0; i + 1 < count; ++i) {
        uint32_t corner = first + i * 2;
        AddTriangle(corner, corner + 1, corner + 3);
        AddTriangle(corner, corner + 3, corner + 2);
    }
}

void FlatBatch::Clear() {
    vertices_.clear();
    indices_.clear();
    runs_.clear();
}

}  // namespace engine
