/*
 * Gathers lines and filled sides in a single renderer, Sketch, which has a node of its own. Shapes
 * reach it through Current, which empties the lists once the frame number has moved on: shapes add
 * up within a frame, and the first of a later frame replaces them. Circles, rectangles and wire
 * boxes are broken down into lines, while solid boxes add sides.
 */
#include "workshop/DebugDraw.h"

#include "engine/frame/Clock.h"
#include "engine/objects/ComponentType.h"
#include "engine/render/FlatRenderer.h"
#include "engine/render/passes/ModelBatch.h"

namespace fg {
namespace {

/// What was drawn in this frame.
class Sketch final : public FlatRenderer {
  public:
    static Sketch& Current() {
        static Ref<Sketch> current;
        if (!current) current = &Node::Make("DebugDraw").Add<Sketch>();
        current->BeginFrame();
        return *current;
    }

    void AddLine(Vec3 start, Vec3 end, const Color& color) {
        lines_.push_back({{start, end}, PackColor(color)});
        Include(start, end);
    }
    void AddSide(const std::array<Vec3, 4>& corners, const Color& color) {
        sides_.push_back({corners, PackColor(color)});
        // Two opposite corners will do, since the six sides of a box together bring in all eight
        // of its corners.
        Include(corners[0], corners[2]);
    }

    void Draw(FlatBatch& batch, const View& view) override {
        constexpr float kWidths[] = {0.06f, 0.06f};  // tiles
        // Only a new shape empties the lists, so without one they still hold those of an earlier
        // frame.
        if (frame_ != Clock::Get().Frame()) return;
        batch.Use(nullptr);
        for (const Line& line : lines_) {
            const uint32_t colors[] = {line.color, line.color};
            batch.AddRibbon(view, line.ends, kWidths, colors, 2);
        }
        for (const Side& side : sides_) batch.AddQuad(side.corners, side.color);
    }
    Bounds WorldBounds() const override { return bounds_; }

  private:
    struct Line {
        Vec3 ends[2];
        uint32_t color;
    };
    struct Side {
        std::array<Vec3, 4> corners;
        uint32_t color;
    };

    void BeginFrame() {
        if (frame_ == Clock::Get().Frame()) return;
        frame_ = Clock::Get().Frame();
        lines_.clear();
        sides_.clear();
    }
    void Include(Vec3 a, Vec3 b) {
        // The shape is already in its list here, so a count of one means the first of this frame,
        // and the bounds start afresh.
        if (lines_.size() + sides_.size() == 1) bounds_ = {a, a};
        bounds_.Include(a);
        bounds_.Include(b);
    }

    uint64_t frame_ = 0;
    std::vector<Line> lines_;
    std::vector<Side> sides_;
    Bounds bounds_;
};

}  // namespace

void DebugDraw::DrawLine(Vec3 start, Vec3 end, const Color& color) {
    Sketch::Current().AddLine(start, end, color);
}

void DebugDraw::DrawCircle(Vec3 centre, float radius, const Color& color) {
    constexpr int kPoints = 100;
    const auto point = [&](int index) {
        const float angle = 2 * kPi * static_cast<float>(index) / kPoints;
        return centre + radius * Vec3(std::sin(angle), 0, std::cos(angle));
    };
    // The last line ends at index 100, a full turn, and so closes the circle.
    for (int i = 0; i < kPoints; ++i) DrawLine(point(i), point(i + 1), color);
}

void DebugDraw::DrawRect(Vec3 point, Vec2 size, const Node& node, const Color& color) {
    // Only the width is halved, as the point is the middle of the near edge. Size (2, 5) at the
    // origin of an unturned node reaches from -1 to 1 in x and from 0 to 5 in z.
    const Vec3 half = node.Rotation() * Vec3(size.x / 2, 0, 0), along = node.Forward() * size.y;
    const Vec3 corners[] = {point + half, point + half + along, point - half + along, point - half};
    for (int i = 0; i < 4; ++i) DrawLine(corners[i], corners[(i + 1) % 4], color);
}

void DebugDraw::DrawBox(Vec3 centre, Vec3 size, const Quat& rotation, const Color& color, bool isSolid) {
    // A corner's bits say on which side of the middle it lies along x, y and z.
    const auto corner = [&](int bits) {
        const Vec3 side(bits & 1 ? 0.5f : -0.5f, bits & 2 ? 0.5f : -0.5f, bits & 4 ? 0.5f : -0.5f);
        return centre + rotation * (side * size);
    };
    struct Axes {
        int along, b, c;
    };
    // Takes each axis in turn: a solid box gets the two sides at its ends, six in all, a wire one
    // the four edges along it, twelve in all.
    for (const auto& [along, b, c] : {Axes{1, 2, 4}, Axes{2, 4, 1}, Axes{4, 1, 2}}) {
        if (isSolid) {
            for (int end : {0, along}) {
                // This order goes round the side instead of crossing it: 0, 2, 6, 4 for the first.
                Sketch::Current().AddSide({corner(end), corner(end + b), corner(end + b + c), corner(end + c)}, color);
            }
        } else {
            for (int edge : {0, b, c, b + c}) DrawLine(corner(edge), corner(edge + along), color);
        }
    }
}

}  // namespace fg
