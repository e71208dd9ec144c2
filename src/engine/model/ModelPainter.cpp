/*
 * Turns a model into a small shaded picture on the CPU. PaintPortrait poses the mesh into a list
 * of faces, fits a camera around them and draws the list twice: from the camera, to learn which
 * face each fine pixel shows, and from the sun, to learn what lies in shadow. Both views store a
 * face's index in the list as its id, so the list must stay as it is once drawing has begun.
 * Shrink then asks for the light at each covered fine pixel and averages it. Nothing is kept
 * between calls.
 */
#include "engine/model/ModelPainter.h"

#include "engine/model/DepthView.h"

namespace engine {
namespace {

constexpr int kFiner = 3;  // pixels a side that are drawn for each one of the picture
constexpr int kShadowPixels = 512;

// The light of a fair day as the scenes have it, linear, with the sun at the onlooker's upper left.
constexpr Vec3 kToSun{-0.78f, 1.0f, -0.16f};
constexpr float kSunYaw = 45;  // where the camera looks to while the sun stands there
constexpr Vec3 kSun{0.85f, 0.72f, 0.51f};
constexpr Vec3 kSky{0.28f, 0.39f, 0.55f};
constexpr Vec3 kGroundGlow{0.17f, 0.14f, 0.10f};
constexpr float kShadowStrength = 0.85f;
constexpr Vec3 kGrass{0.47f, 0.66f, 0.27f};

// A cubic close to the sRGB curve, without the cost of a power. It is meant for 0 to 1 and keeps
// both ends: 0 gives 0 and 1 gives 1.
Vec3 ToLinear(Vec3 color) {
    return color * (color * (color * 0.305306011f + 0.682171111f) + 0.012522878f);
}

/// What is brighter than a screen can be bends softly towards white.
float ToScreen(float light) {
    // Light up to the shoulder passes unchanged, and what is over it nears 1 but never exceeds it:
    // light 1 gives 0.72 + 0.28 * (1 - 1/e), about 0.90. The slope is 1 on both sides of the
    // shoulder, so no edge shows there. The last line encodes for sRGB.
    constexpr float kShoulder = 0.72f;
    float over = std::max(light - kShoulder, 0.0f) / (1 - kShoulder);
    light = std::min(light, kShoulder) + (1 - kShoulder) * (1 - std::exp(-over));
    return std::max(1.055f * std::pow(light, 1 / 2.4f) - 0.055f, 0.0f);
}

struct Face {
    Vec3 corners[3];
    Vec3 normal;
    Vec3 colors[3];
};

std::vector<Face> PlaceFaces(const ModelData& model, const PortraitSettings& settings) {
    const ModelPose pose = model.PoseAt(settings.clip, settings.time);
    std::vector<Mat4> places;
    for (size_t i = 0; i < model.parts.size(); ++i) places.push_back(model.MoveOf(static_cast<int>(i), pose));
    Vec3 team(settings.team.r, settings.team.g, settings.team.b);
    std::vector<Face> faces;
    for (size_t i = 0; i < model.mesh.indices.size(); i += 3) {
        Face face;
        for (size_t j = 0; j < 3; ++j) {
            const Vertex& vertex = model.mesh.vertices[model.mesh.indices[i + j]];
            // The mesh holds its corners in model space at rest, so MoveOf has to give the way
            // from rest to the pose, not the part's place itself.
            face.corners[j] = Vec3(places[vertex.part] * Vec4(vertex.position, 1));
            Vec3 color(vertex.color.r, vertex.color.g, vertex.color.b);
            face.colors[j] = glm::mix(color, color * team, vertex.team);
        }
        // The cross product shrinks with the square of the size. Longer edges keep it well away
        // from zero for tiny triangles and leave its direction as it is.
        face.normal = SafeNormalize(
            glm::cross((face.corners[1] - face.corners[0]) * 100.0f, (face.corners[2] - face.corners[0]) * 100.0f));
        faces.push_back(face);
    }
    return faces;
}

void AddGround(std::vector<Face>& faces, const ModelData& model) {
    Vec3 middle = model.bounds.Center();
    float radius = glm::length(Vec2(model.bounds.HalfSize().x, model.bounds.HalfSize().z)) * 2.0f;
    for (int i = 0; i < 24; ++i) {
        const auto edge = [&](int step) {
            float angle = static_cast<float>(step) * kPi / 12;
            return Vec3(middle.x + std::sin(angle) * radius, 0, middle.z + std::cos(angle) * radius);
        };
        // Each slice spans 15 degrees and runs counterclockwise seen from above, which fits the
        // normal that is given by hand.
        faces.push_back({{Vec3(middle.x, 0, middle.z), edge(i), edge(i + 1)}, {0, 1, 0}, {kGrass, kGrass, kGrass}});
    }
}

/// Where in the triangle the pixel lies, in shares of its three corners.
Vec3 SharesAt(const DepthView& view, const Face& face, int x, int y) {
    Vec3 a = view.Project(face.corners[0]), b = view.Project(face.corners[1]), c = view.Project(face.corners[2]);
    Vec2 p(static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f);
    float area = (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
    float u = ((c.y - a.y) * (p.x - a.x) - (c.x - a.x) * (p.y - a.y)) / area;
    float v = ((b.x - a.x) * (p.y - a.y) - (b.y - a.y) * (p.x - a.x)) / area;
    return {1 - u - v, u, v};
}

void DrawAll(DepthView& view, const std::vector<Face>& faces) {
    for (size_t i = 0; i < faces.size(); ++i) {
        const auto& corners = faces[i].corners;
        view.Draw(view.Project(corners[0]), view.Project(corners[1]), view.Project(corners[2]), static_cast<int>(i));
    }
}

/// The camera that sees all of the faces, or as much of their middle as is asked for.
DepthView FrameFaces(const std::vector<Face>& faces, const PortraitSettings& settings) {
    Quat rotation = FromEuler({settings.pitch, settings.yaw, 0});
    Vec3 right = rotation * Vec3(1, 0, 0), up = rotation * Vec3(0, 1, 0);
    // Measured along the camera's own axes, so the frame fits the model as it is seen, not its box
    // in the world.
    Vec2 low(1e9f), high(-1e9f);
    for (const Face& face : faces) {
        for (Vec3 corner : face.corners) {
            Vec2 flat(glm::dot(corner, right), glm::dot(corner, up));
            low = glm::min(low, flat), high = glm::max(high, flat);
        }
    }
    Vec3 middle = right * ((low.x + high.x) / 2) + up * ((low.y + high.y) / 2);
    Vec2 aspect(static_cast<float>(settings.pixels.x) / static_cast<float>(settings.pixels.y), 1);
    // The tighter side decides, with 5% to spare. For 300 by 150 pixels the aspect is 2, so faces
    // 4 wide and 1 high need max(0.5, 2 / 2) = 1, which becomes 1.05 high and 2.1 wide, each as a
    // half.
    float halfHeight = std::max((high.y - low.y) / 2, (high.x - low.x) / 2 / aspect.x) * 1.05f;
    if (settings.tilesHigh > 0) halfHeight = settings.tilesHigh / 2;
    return DepthView(rotation, middle, aspect * halfHeight, settings.pixels * kFiner);
}

/// Each pixel of the picture is the mean of the fine ones in it that show a face.
template <class LightAt>
Image Shrink(const DepthView& view, IVec2 pixels, const LightAt& lightAt) {
    Image image(pixels);
    for (int y = 0; y < pixels.y; ++y) {
        for (int x = 0; x < pixels.x; ++x) {
            Vec3 sum(0);
            int covered = 0;
            for (int i = 0; i < kFiner * kFiner; ++i) {
                int fineX = x * kFiner + i % kFiner, fineY = y * kFiner + i / kFiner;
                if (view.IdAt(fineX, fineY) == DepthView::kNothing) continue;
                sum += lightAt(fineX, fineY);
                ++covered;
            }
            if (!covered) continue;
            uint8_t* pixel = image.At(x, y);
            // The mean is taken of linear light and only then encoded. It leaves out the uncovered
            // pixels, so edges don't darken; alpha alone tells how much was covered, such as 5 of
            // 9 giving 141.
            for (int i = 0; i < 3; ++i)
                pixel[i] =
                    static_cast<uint8_t>(std::min(1.0f, ToScreen(sum[i] / static_cast<float>(covered))) * 255 + 0.5f);
            pixel[3] = static_cast<uint8_t>(covered * 255 / (kFiner * kFiner));
        }
    }
    return image;
}

}  // namespace

Image PaintPortrait(const ModelData& model, const PortraitSettings& settings) {
    std::vector<Face> faces = PlaceFaces(model, settings);
    // Without a corner FrameFaces would be left with its starting limits of 1e9.
    if (faces.empty()) return Image(settings.pixels);
    DepthView view = FrameFaces(faces, settings);
    // Only after the camera is set, as the disc would otherwise count as part of the model and
    // make it small in the picture.
    if (settings.hasGround) AddGround(faces, model);
    DrawAll(view, faces);

    // The sun turns with the onlooker, so models are lit from the same side of the picture at any
    // yaw.
    Vec3 toSun = FromEuler({0, settings.yaw - kSunYaw, 0}) * glm::normalize(kToSun);
    float reach = glm::length(model.bounds.HalfSize()) * 1.6f + 0.1f;
    DepthView sun(LookRotation(-toSun), model.bounds.Center(), Vec2(reach), IVec2(kShadowPixels));
    DrawAll(sun, faces);
    // One shadow pixel is 2 * reach / 512 wide, so this is one and a half of them. The point is
    // moved off its face by that much and compared with the same tolerance, or faces would cast
    // specks of shadow on themselves.
    float slack = 3 * reach / kShadowPixels;

    return Shrink(view, settings.pixels, [&](int x, int y) {
        const Face& face = faces[view.IdAt(x, y)];
        Vec3 shares = SharesAt(view, face, x, y);
        Vec3 point = face.corners[0] * shares[0] + face.corners[1] * shares[1] + face.corners[2] * shares[2];
        Vec3 color = face.colors[0] * shares[0] + face.colors[1] * shares[1] + face.colors[2] * shares[2];
        float sunlight = std::max(0.0f, glm::dot(face.normal, toSun));
        if (sunlight > 0 && !sun.Sees(sun.Project(point + face.normal * slack), slack)) sunlight *= 1 - kShadowStrength;
        // A face that looks up gets the sky, one that looks down the glow of the ground, and an
        // upright one half of each.
        Vec3 ambient = glm::mix(kGroundGlow, kSky, face.normal.y * 0.5f + 0.5f);
        return ToLinear(color) * (ambient + kSun * sunlight);
    });
}

}  // namespace engine
