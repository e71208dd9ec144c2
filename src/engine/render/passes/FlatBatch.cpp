/*
 * Collects triangles for flat things in one list of vertices and indices, cut into runs that share
 * a texture. Use sets the texture, the part of it and the glow; the Add methods then build quads
 * and ribbons from AddVertex and AddTriangle. Part and glow are worked into each vertex, so only
 * another texture starts a new run. Dots and plain shapes share one built-in texture and can
 * therefore share a run.
 */
#include "engine/render/passes/FlatBatch.h"

namespace engine {
namespace {

constexpr int kSide = 64;                                         // pixels of one of the shapes
const Rect kShapes[] = {{0, 0, 0.25f, 1}, {0.25f, 0, 0.25f, 1}};  // by Dot
// Without width or height, so every corner reads the same point, pixel 224 of 256 across, in the
// middle of the white square.
const Rect kPlain{0.875f, 0.5f, 0, 0};  // far from the dots, which must not shine in from beside it

/// White dots, from `solid` of their radius on fading out, and a white square.
std::shared_ptr<const Texture> MakeShapes() {
    constexpr float kSolid[] = {0.88f, 0};
    // Four cells side by side: two dots, an empty one that keeps them apart from the square, and
    // the square. Only alpha is written below.
    Image image({kSide * 4, kSide}, Color{1, 1, 1, 0});
    for (int y = 0; y < kSide; ++y) {
        for (int x = 0; x < kSide; ++x) {
            // Measured from the middle of the pixel: 0 at the centre of the cell and 1 at its
            // edges. Dots end at 0.98, just inside.
            const float radius = glm::length((Vec2(x, y) + 0.5f) / (kSide * 0.5f) - 1.0f);
            for (int dot = 0; dot < 2; ++dot) {
                const float outside = glm::smoothstep(kSolid[dot], 0.98f, radius);
                image.At(dot * kSide + x, y)[3] = static_cast<uint8_t>((1 - outside) * 255);
            }
            image.At(3 * kSide + x, y)[3] = 255;
        }
    }
    return std::make_shared<const Texture>(std::move(image), Texture::Settings{.hasMipmaps = true});
}

const std::shared_ptr<const Texture>& Shapes() {
    static const std::shared_ptr<const Texture> shapes = MakeShapes();
    return shapes;
}

uint32_t TimesAlpha(uint32_t color, bool glows) {
    const uint32_t alpha = color >> 24;
    // Colours are multiplied by alpha beforehand. With blending made for that, an alpha of 0 takes
    // nothing away from what is behind, so a glowing colour is purely added.
    uint32_t result = glows ? 0 : alpha << 24;
    // Adding 127 rounds to the nearest: 200 at alpha 128 gives 25727 / 255 = 100. The result is at
    // most 255 and can't spill into the next channel.
    for (int shift = 0; shift < 24; shift += 8) result |= ((color >> shift & 255) * alpha + 127) / 255 << shift;
    return result;
}

}  // namespace

void FlatBatch::Use(const std::shared_ptr<const Texture>& picture, bool glows) {
    picture ? Use(picture, {0, 0, 1, 1}, glows) : Use(Shapes(), kPlain, glows);
}

void FlatBatch::Use(Dot dot, bool glows) {
    Use(Shapes(), kShapes[static_cast<int>(dot)], glows);
}

void FlatBatch::Use(const std::shared_ptr<const Texture>& picture, const Rect& part, bool glows) {
    part_ = part;
    glows_ = glows;
    if (!runs_.empty() && runs_.back().picture == picture) return;
    // A run that got no triangles is dropped, so that it costs no draw.
    if (!runs_.empty() && runs_.back().count == 0) runs_.pop_back();
    runs_.push_back({picture, indices_.size(), 0});
}

uint32_t FlatBatch::AddVertex(Vec3 position, Vec2 uv, uint32_t color) {
    // From the given picture or shape to the whole texture: u 0.5 in the second dot becomes 0.25 +
    // 0.5 * 0.25 = 0.375.
    const Vec2 place = Vec2(part_.x, part_.y) + uv * Vec2(part_.width, part_.height);
    vertices_.push_back({position, place, TimesAlpha(color, glows_)});
    return static_cast<uint32_t>(vertices_.size() - 1);
}

void FlatBatch::AddTriangle(uint32_t a, uint32_t b, uint32_t c) {
    indices_.insert(indices_.end(), {a, b, c});
    // Needs a Use since the last Clear, as there must be a run to count in.
    runs_.back().count += 3;
}

// Corners go from the bottom left by the top left and top right to the bottom right; the two
// triangles share the diagonal from the first to the third.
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
    // Turns clockwise as the viewer sees it: at 90 degrees the picture's up points to the view's
    // right.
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
        // From the point before to the point after, so that bends are smoothed; the two ends use
        // their only neighbour.
        Vec3 along = points[std::min(i + 1, count - 1)] - points[i ? i - 1 : 0];
        Vec3 sight = view.isOrthographic ? view.forward : points[i] - view.position;
        Vec3 newSide = SafeNormalize(glm::cross(along, sight));
        // Where points coincide or the way runs straight along the line of sight there is no side,
        // so the last one goes on.
        if (newSide != Vec3(0)) side = newSide;
        float u = static_cast<float>(i) / static_cast<float>(count - 1);
        AddVertex(points[i] - side * (widths[i] * 0.5f), {u, 0}, colors[i]);
        AddVertex(points[i] + side * (widths[i] * 0.5f), {u, 1}, colors[i]);
    }
    for (uint32_t i = 0; i + 1 < count; ++i) {
        // Each point has two vertices, so piece i begins at i * 2: three points make six vertices
        // and four triangles.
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
