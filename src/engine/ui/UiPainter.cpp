#include "engine/ui/UiPainter.h"

#include "engine/base/Words.h"
#include "engine/graphics/GpuMesh.h"
#include "engine/graphics/Shader.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/text/Font.h"
#include "engine/ui/text/GlyphAtlas.h"

namespace engine {
namespace {

void WriteColor(uint8_t (&out)[4], const Color& color, float alpha) {
    const float parts[] = {color.r, color.g, color.b, color.a * alpha};
    for (int i = 0; i < 4; ++i) out[i] = static_cast<uint8_t>(std::clamp(parts[i], 0.0f, 1.0f) * 255 + 0.5f);
}

/// Points around the first one, all of which can be seen from there.
struct Fan {
    std::array<Vec2, 7> points;
    size_t count = 0;

    void Add(Vec2 point) { points[count++] = point; }
    const Vec2* begin() const { return points.data(); }
    const Vec2* end() const { return points.data() + count; }
};

/// The shown part of a rectangle of `size`, in fractions of it; edges that nothing cuts stand `margin` further out.
Fan OutlineOf(const ImageFill& fill, Vec2 size, Vec2 margin) {
    Fan fan;
    float amount = std::clamp(fill.amount, 0.0f, 1.0f);
    if (!(amount > 0)) return fan;
    Vec2 low = -margin, high = Vec2(1) + margin;
    if (amount < 1) {
        using Way = ImageFill::Way;
        if (fill.way == Way::Right) high.x = amount;
        if (fill.way == Way::Left) low.x = 1 - amount;
        if (fill.way == Way::Up) high.y = amount;
        if (fill.way == Way::Down) low.y = 1 - amount;
    }
    if (fill.way != ImageFill::Way::Radial || amount >= 1) {
        for (Vec2 corner : {low, Vec2(high.x, low.y), high, Vec2(low.x, high.y)}) fan.Add(corner);
        return fan;
    }
    // Clockwise from the top: every corner that was passed, and the point on the edge at the very angle.
    float end = amount * 2 * kPi;
    Vec2 middle(0.5f), reach = (high - low) * 0.5f * size;
    const auto addEdge = [&](float angle) {
        Vec2 direction(std::sin(angle), std::cos(angle));
        Vec2 steps = reach / glm::max(glm::abs(direction), Vec2(1e-6f));
        fan.Add(middle + direction * std::min(steps.x, steps.y) / size);
    };
    float corner = std::atan2(reach.x, reach.y);
    fan.Add(middle);
    addEdge(0);
    for (float angle : {corner, kPi - corner, kPi + corner, 2 * kPi - corner}) {
        if (angle < end) addEdge(angle);
    }
    addEdge(end);
    return fan;
}

}  // namespace

UiDrawing::UiDrawing() = default;

UiDrawing::~UiDrawing() = default;

void UiDrawing::Clear() {
    vertices.clear();
    indices.clear();
    batches.clear();
    isSent_ = false;
}

void UiDrawing::Draw(Shader& shader) {
    if (indices.empty()) return;
    if (!mesh_) {
        using Type = GpuMesh::Attribute::Type;
        mesh_ = std::make_unique<GpuMesh>(sizeof(UiVertex),
                                          std::vector<GpuMesh::Attribute>{
                                              {0, Type::Float, 2, offsetof(UiVertex, position)},
                                              {1, Type::Float, 2, offsetof(UiVertex, texel)},
                                              {2, Type::ByteAsFraction, 4, offsetof(UiVertex, color)},
                                              {3, Type::ByteAsFraction, 4, offsetof(UiVertex, borderColor)},
                                              {4, Type::Float, 4, offsetof(UiVertex, local)},
                                              {5, Type::Float, 4, offsetof(UiVertex, radius)},
                                              {6, Type::Float, 4, offsetof(UiVertex, clipLow)},
                                              {7, Type::Float, 1, offsetof(UiVertex, clipRadius)},
                                          });
    }
    if (!isSent_) {
        mesh_->SetVertices(vertices.data(), vertices.size());
        mesh_->SetIndices(indices.data(), indices.size());
        isSent_ = true;
    }
    for (const Batch& batch : batches) {
        shader.Set("picture", batch.picture ? *batch.picture : Texture::White());
        mesh_->Draw(batch.firstIndex, batch.indexCount);
    }
}

bool ReadValue(std::string_view text, ImageFill::Way& out) {
    using enum ImageFill::Way;
    return ReadWord(
        text, out,
        {{"whole", Whole}, {"right", Right}, {"left", Left}, {"up", Up}, {"down", Down}, {"radial", Radial}});
}

bool UiPainter::IsHidden(const Rect& where) const {
    Rect seen = Intersect(affine.Around(where), clip);
    return seen.width <= 0 || seen.height <= 0;
}

UiVertex UiPainter::MakeVertex(UiVertex::Kind kind, Vec2 position, const Color& color) const {
    UiVertex vertex{};
    vertex.position = position;
    WriteColor(vertex.color, color, alpha);
    vertex.kind = static_cast<float>(kind);
    vertex.clipLow = {clip.x, clip.y};
    vertex.clipHigh = {clip.x + clip.width, clip.y + clip.height};
    vertex.clipRadius = clipRadius;
    return vertex;
}

/// Only another picture begins another batch: shapes and glyphs go with any.
void UiPainter::UsePicture(const std::shared_ptr<const Texture>& picture) {
    std::vector<UiDrawing::Batch>& batches = drawing_.batches;
    if (batches.empty() || (picture && batches.back().picture && batches.back().picture != picture))
        batches.push_back({picture, drawing_.indices.size(), 0});
    if (picture) batches.back().picture = picture;
}

void UiPainter::AddFan(size_t firstVertex) {
    size_t count = drawing_.vertices.size() - firstVertex;
    for (size_t i = 2; i < count; ++i) {
        for (size_t corner : {size_t{0}, i - 1, i})
            drawing_.indices.push_back(static_cast<uint32_t>(firstVertex + corner));
    }
    UiDrawing::Batch& batch = drawing_.batches.back();
    batch.indexCount = drawing_.indices.size() - batch.firstIndex;
}

void UiPainter::DrawShape(const Sprite::Layer& layer, const Rect& whole, const Color& tint, const ImageFill& fill) {
    Vec2 corner = Vec2(whole.x, whole.y) + layer.inset.low;
    Vec2 size = Vec2(whole.width, whole.height) - layer.inset.low - layer.inset.high;
    if (size.x <= 0 || size.y <= 0) return;
    float toPixels = glm::length(affine.y);
    if (toPixels <= 0) return;
    float margin = layer.softness + 1 / toPixels;
    UsePicture(nullptr);
    size_t first = drawing_.vertices.size();
    for (Vec2 point : OutlineOf(fill, size, margin / size)) {
        Color color = Mix(layer.bottom, layer.top, std::clamp(point.y, 0.0f, 1.0f)) * tint;
        UiVertex vertex = MakeVertex(UiVertex::kShape, affine * (corner + point * size), color);
        WriteColor(vertex.borderColor, layer.borderColor * tint, alpha);
        vertex.local = (point - 0.5f) * size * toPixels;
        vertex.half = size * 0.5f * toPixels;
        vertex.radius = std::min(layer.radius, std::min(size.x, size.y) * 0.5f) * toPixels;
        vertex.border = layer.border * toPixels;
        vertex.softness = layer.softness * toPixels;
        drawing_.vertices.push_back(vertex);
    }
    AddFan(first);
}

void UiPainter::DrawPicture(const std::shared_ptr<const Texture>& picture, const Rect& part, const Rect& where,
                            const Color& tint, const ImageFill& fill) {
    Vec2 size(where.width, where.height);
    if (size.x <= 0 || size.y <= 0) return;
    UsePicture(picture);
    size_t first = drawing_.vertices.size();
    for (Vec2 point : OutlineOf(fill, size, Vec2(0))) {
        UiVertex vertex = MakeVertex(UiVertex::kPicture, affine * (Vec2(where.x, where.y) + point * size), tint);
        vertex.texel = Vec2(part.x, part.y) + point * Vec2(part.width, part.height);
        drawing_.vertices.push_back(vertex);
    }
    AddFan(first);
}

void UiPainter::DrawMesh(const std::shared_ptr<const Texture>& picture, const std::vector<Vec2>& points,
                         const std::vector<Vec2>& texels, const std::vector<uint16_t>& triangles, const Color& tint) {
    UsePicture(picture);
    size_t first = drawing_.vertices.size();
    for (size_t i = 0; i < points.size(); ++i) {
        UiVertex vertex = MakeVertex(UiVertex::kPicture, affine * points[i], tint);
        vertex.texel = texels[i];
        drawing_.vertices.push_back(vertex);
    }
    for (uint16_t corner : triangles) drawing_.indices.push_back(static_cast<uint32_t>(first + corner));
    UiDrawing::Batch& batch = drawing_.batches.back();
    batch.indexCount = drawing_.indices.size() - batch.firstIndex;
}

void UiPainter::DrawCharacter(Font& font, char32_t character, Vec2 pen, float size, const Color& color, float outline) {
    float toPixels = glm::length(affine.y);
    if (toPixels <= 0) return;
    // Something that grows or shrinks for a moment makes do with a few sizes of its glyphs.
    constexpr float kStep = 1.25f;
    float zoom = toPixels / pixelsPerUnit_;
    float drawnZoom = std::pow(kStep, std::round(std::log(zoom) / std::log(kStep)));
    float drawnPixels = size * pixelsPerUnit_ * drawnZoom;
    if (drawnPixels < 1) return;
    bool isSharp = std::abs(zoom - drawnZoom) < 0.001f && affine.x.y == 0 && affine.x.x > 0;

    Vec2 place = affine * pen;
    if (isSharp) place.y = std::round(place.y);
    const Font::Glyph& glyph = font.Find(character);
    GlyphAtlas::Entry entry =
        atlas_.Find(font, glyph, drawnPixels, isSharp ? place.x : 0, outline * pixelsPerUnit_ * drawnZoom);
    if (entry.size.x == 0) return;
    if (isSharp) place.x = std::floor(place.x);

    Vec2 right = affine.x / (pixelsPerUnit_ * drawnZoom), up = affine.y / (pixelsPerUnit_ * drawnZoom);
    UsePicture(nullptr);
    size_t first = drawing_.vertices.size();
    for (Vec2 corner : {Vec2(0, 0), Vec2(1, 0), Vec2(1, 1), Vec2(0, 1)}) {
        Vec2 offset = Vec2(entry.offset) + corner * Vec2(entry.size);
        UiVertex vertex = MakeVertex(UiVertex::kGlyph, place + right * offset.x + up * offset.y, color);
        vertex.texel = Vec2(entry.corner) + corner * Vec2(entry.size);
        drawing_.vertices.push_back(vertex);
    }
    AddFan(first);
}

}  // namespace engine
