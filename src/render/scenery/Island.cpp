#include "render/scenery/Island.h"

#include <glm/gtx/spline.hpp>

#include "core/FGLog.h"
#include "engine/objects/ComponentType.h"
#include "engine/render/MeshRenderer.h"

namespace fg {
namespace {

constexpr int kStepsBetweenPoints = 8;

constexpr Color Rgb(uint32_t code) {
    return {static_cast<float>(code >> 16) / 255.0f, static_cast<float>(code >> 8 & 255) / 255.0f,
            static_cast<float>(code & 255) / 255.0f, 1};
}

/// A line that runs along the shore, so many tiles outside it.
struct CoastLine {
    float outside;
    float height;
};

constexpr CoastLine kLand[] = {{0, 0},         {0.05f, -0.09f}, {0.09f, -0.12f}, {0.2f, -0.5f},
                               {0.22f, -0.5f}, {1.1f, -0.72f},  {2.4f, -1.1f}};
/// A little lower outwards, so that what lies nearer to an island wins where two meet.
constexpr CoastLine kSea[] = {{0.3f, -0.7f},   {1.12f, -0.7f}, {1.2f, -0.702f}, {1.9f, -0.703f},
                              {3.4f, -0.704f}, {7, -0.705f},   {90, -0.8f}};

/// The colours of a kind of land, and of the sea around it; along the lines above.
struct Look {
    const char* name;
    Color grass[2];
    Color land[std::size(kLand)];
    Color sea[std::size(kSea)];
    Color road, roadEdge;
};

constexpr Look kLooks[] = {
    {"Meadow",
     {Rgb(0x93c84a), Rgb(0x8ac146)},
     {Rgb(0xa9d75c), Rgb(0x79ab3c), Rgb(0xb78652), Rgb(0x9d7046), Rgb(0xf0d9a0), Rgb(0xecd08f), Rgb(0xc9a76a)},
     {Rgb(0xffffff), Rgb(0xf4fffb), Rgb(0x9be8dc), Rgb(0x72d8da), Rgb(0x4fc0dc), Rgb(0x3fa9d6), Rgb(0x3fa9d6)},
     Rgb(0xe0bd82),
     Rgb(0xb98f58)},
    {"Autumn",
     {Rgb(0xd9b950), Rgb(0xd1af49)},
     {Rgb(0xebcf6c), Rgb(0xab8b38), Rgb(0xa9764a), Rgb(0x8f6340), Rgb(0xf0d9a0), Rgb(0xecd08f), Rgb(0xc9a76a)},
     {Rgb(0xffffff), Rgb(0xf4fffb), Rgb(0x9be8dc), Rgb(0x72d8da), Rgb(0x4fc0dc), Rgb(0x3fa9d6), Rgb(0x3fa9d6)},
     Rgb(0xe3c190),
     Rgb(0xa97c4c)},
    {"Winter",
     {Rgb(0xeaf2f7), Rgb(0xdfeaf2)},
     {Rgb(0xffffff), Rgb(0xb4c9da), Rgb(0x8f8478), Rgb(0x736a66), Rgb(0xe4ebec), Rgb(0xcfe0e2), Rgb(0x9fc3cf)},
     {Rgb(0xffffff), Rgb(0xf4fffb), Rgb(0xb9ecec), Rgb(0x86d9e4), Rgb(0x57c0df), Rgb(0x3fa9d6), Rgb(0x3fa9d6)},
     Rgb(0xd3bf9d),
     Rgb(0xa3937c)},
    {"Canyon",
     {Rgb(0xdd9f5b), Rgb(0xd49652)},
     {Rgb(0xefb976), Rgb(0xa7683c), Rgb(0x9c4f3a), Rgb(0x7c3d33), Rgb(0xe9c391), Rgb(0xdcae78), Rgb(0x9b8f62)},
     {Rgb(0xfffbe6), Rgb(0xf3f6d3), Rgb(0xa9d6a8), Rgb(0x72b99d), Rgb(0x4b9c93), Rgb(0x37828a), Rgb(0x37828a)},
     Rgb(0xf0cd98),
     Rgb(0xb0794b)},
    {"Ashes",
     {Rgb(0x77697f), Rgb(0x6e6077)},
     {Rgb(0x94849b), Rgb(0x4c4157), Rgb(0x473a48), Rgb(0x352b39), Rgb(0xa79aa2), Rgb(0x8f858f), Rgb(0x5f7f80)},
     {Rgb(0xfffbe6), Rgb(0xf3f6d3), Rgb(0xa9d6a8), Rgb(0x72b99d), Rgb(0x4b9c93), Rgb(0x37828a), Rgb(0x37828a)},
     Rgb(0xb9a6ac),
     Rgb(0x574a5d)},
};

const Look& FindLook(const std::string& name) {
    for (const Look& look : kLooks) {
        if (name == look.name) return look;
    }
    FGLog::LogError("there is no kind of island {}", name);
    return kLooks[0];
}

std::vector<Vec2> Smooth(const std::vector<Vec2>& points, bool isClosed) {
    int count = static_cast<int>(points.size());
    auto at = [&](int i) { return points[isClosed ? (i + count) % count : std::clamp(i, 0, count - 1)]; };
    std::vector<Vec2> line;
    for (int i = 0; i < (isClosed ? count : count - 1); ++i) {
        for (int step = 0; step < kStepsBetweenPoints; ++step) {
            float part = static_cast<float>(step) / kStepsBetweenPoints;
            line.push_back(glm::catmullRom(at(i - 1), at(i), at(i + 1), at(i + 2), part));
        }
    }
    if (!isClosed && count > 0) line.push_back(points.back());
    return line;
}

/// Above 0 when the outline runs clockwise, seen from above.
float Turning(const std::vector<Vec2>& outline) {
    float sum = 0;
    for (size_t i = 0; i < outline.size(); ++i) {
        Vec2 a = outline[i], b = outline[(i + 1) % outline.size()];
        sum += (b.x - a.x) * (b.y + a.y);
    }
    return sum;
}

/// To the left of the way through a point of a closed outline, which is outside for one that runs clockwise.
Vec2 Outwards(const std::vector<Vec2>& outline, size_t i) {
    Vec2 way = outline[(i + 1) % outline.size()] - outline[(i + outline.size() - 1) % outline.size()];
    return glm::normalize(Vec2(-way.y, way.x));
}

/// What of an area lies beyond the limit along an axis; `side` is 1 or -1.
std::vector<Vec2> CutAt(const std::vector<Vec2>& outline, int axis, float limit, float side) {
    std::vector<Vec2> rest;
    for (size_t i = 0; i < outline.size(); ++i) {
        Vec2 a = outline[i], b = outline[(i + 1) % outline.size()];
        float beyondA = (a[axis] - limit) * side, beyondB = (b[axis] - limit) * side;
        if (beyondA >= 0) rest.push_back(a);
        if (beyondA * beyondB < 0) rest.push_back(glm::mix(a, b, beyondA / (beyondA - beyondB)));
    }
    return rest;
}

float DistanceToLine(const std::vector<Vec2>& line, Vec2 point, bool isClosed) {
    float nearest = INFINITY;
    for (size_t i = isClosed ? 0 : 1; i < line.size(); ++i) {
        Vec2 a = line[(i + line.size() - 1) % line.size()], way = line[i] - a;
        float part = std::clamp(glm::dot(point - a, way) / std::max(glm::dot(way, way), 1e-6f), 0.0f, 1.0f);
        nearest = std::min(nearest, glm::distance(point, a + way * part));
    }
    return nearest;
}

bool IsInside(const std::vector<Vec2>& outline, Vec2 point) {
    bool isInside = false;
    for (size_t i = 0; i < outline.size(); ++i) {
        Vec2 a = outline[i], b = outline[(i + 1) % outline.size()];
        if ((a.y > point.y) == (b.y > point.y)) continue;
        if (point.x < a.x + (point.y - a.y) / (b.y - a.y) * (b.x - a.x)) isInside = !isInside;
    }
    return isInside;
}

/// Slow waves over the map, from -1 to 1, so that nothing runs quite evenly.
float Unevenness(Vec2 point) {
    return std::sin(point.x * 1.1f + point.y * 0.4f) * std::cos(point.y * 0.9f - point.x * 0.5f);
}

Color Lighter(const Color& color, float share) {
    return {color.r * (1 + share), color.g * (1 + share), color.b * (1 + share), color.a};
}

Vertex Corner(Vec2 point, float height, const Color& color) {
    return {.position = {point.x, height, point.y}, .color = color};
}

/// Flat, as models are: each triangle has corners of its own.
void AddTriangle(MeshData& mesh, Vertex a, Vertex b, Vertex c) {
    Vec3 normal = SafeNormalize(glm::cross(b.position - a.position, c.position - a.position));
    if (normal == Vec3(0)) return;
    for (Vertex* corner : {&a, &b, &c}) {
        corner->normal = normal;
        mesh.indices.push_back(static_cast<uint32_t>(mesh.vertices.size()));
        mesh.vertices.push_back(*corner);
    }
}

template <size_t count>
MeshData MakeCoast(const std::vector<Vec2>& shore, const CoastLine (&lines)[count], const Color (&colors)[count]) {
    MeshData mesh;
    auto at = [&](size_t i, size_t line) {
        i %= shore.size();
        float outside = lines[line].outside * (1 + 0.22f * Unevenness(shore[i]));
        return Corner(shore[i] + Outwards(shore, i) * outside, lines[line].height, colors[line]);
    };
    for (size_t i = 0; i < shore.size(); ++i) {
        for (size_t k = 1; k < count; ++k) {
            Vertex inner = at(i, k - 1), outer = at(i, k), nextInner = at(i + 1, k - 1), nextOuter = at(i + 1, k);
            AddTriangle(mesh, inner, outer, nextOuter);
            AddTriangle(mesh, inner, nextOuter, nextInner);
        }
    }
    return mesh;
}

}  // namespace

void Island::OnCreate() {
    if (shore_.size() < 3) {
        FGLog::LogError("{}: a shore needs three points", GetNode().Path());
        return;
    }
    shore_ = Smooth(shore_, true);
    if (Turning(shore_) < 0) std::reverse(shore_.begin(), shore_.end());
    road_ = Smooth(road_, false);
    for (size_t i = 0; i < road_.size(); ++i) {
        roadLengths_.push_back(i ? roadLengths_.back() + glm::distance(road_[i - 1], road_[i]) : 0);
    }

    const Look& look = FindLook(look_);
    MeshData land = MakeCoast(shore_, kLand, look.land);
    AddGrass(land);
    AddRoad(land, roadWidth_ + 0.24f, 0.006f, look.roadEdge);
    AddRoad(land, roadWidth_, 0.012f, look.road);
    GetNode().Add<MeshRenderer>().SetMesh(std::make_shared<Mesh>(std::move(land)));

    auto& sea = Node::Make("Sea", &GetNode()).Add<MeshRenderer>();
    sea.SetMesh(std::make_shared<Mesh>(MakeCoast(shore_, kSea, look.sea)));
    sea.SetMaterial(Material::Load("Sea"));
    sea.SetCastsShadow(false);
}

/// Tile by tile, so that players can count them.
void Island::AddGrass(MeshData& mesh) const {
    const Color(&grass)[2] = FindLook(look_).grass;
    Bounds area{Vec3(1e9f), Vec3(-1e9f)};
    for (Vec2 point : shore_) area.Include(Vec3(point, 0));
    for (float z = std::floor(area.min.y); z < area.max.y; ++z) {
        std::vector<Vec2> row = CutAt(CutAt(shore_, 1, z, 1), 1, z + 1, -1);
        for (float x = std::floor(area.min.x); x < area.max.x; ++x) {
            std::vector<Vec2> tile = CutAt(CutAt(row, 0, x, 1), 0, x + 1, -1);
            bool isOdd = static_cast<int>(std::abs(x + z)) % 2 == 1;
            Color color = Lighter(grass[isOdd], 0.04f * Unevenness(Vec2(x, z) * 0.45f));
            for (size_t i = 2; i < tile.size(); ++i) {
                AddTriangle(mesh, Corner(tile[0], 0, color), Corner(tile[i - 1], 0, color), Corner(tile[i], 0, color));
            }
        }
    }
}

void Island::AddRoad(MeshData& mesh, float width, float height, const Color& color) const {
    for (size_t i = 1; i + 1 < road_.size(); ++i) {
        auto edge = [&](size_t k, float side) {
            Vec2 way = glm::normalize(road_[std::min(k + 1, road_.size() - 1)] - road_[k - 1]);
            float half = width / 2 * (1 + 0.08f * Unevenness(road_[k] * 2.0f));
            return Corner(road_[k] + Vec2(way.y, -way.x) * side * half, height, color);
        };
        AddTriangle(mesh, edge(i, -1), edge(i + 1, -1), edge(i + 1, 1));
        AddTriangle(mesh, edge(i, -1), edge(i + 1, 1), edge(i, 1));
    }
}

float Island::DistanceToShore(Vec2 point) const {
    float distance = DistanceToLine(shore_, point, true);
    return IsInside(shore_, point) ? distance : -distance;
}

float Island::DistanceToRoad(Vec2 point) const {
    return DistanceToLine(road_, point, false);
}

Island::RoadPlace Island::OnRoad(float distance, float side) const {
    if (road_.size() < 2) return {GetNode().Position()};
    auto after = std::upper_bound(roadLengths_.begin() + 1, roadLengths_.end() - 1, distance);
    size_t i = static_cast<size_t>(after - roadLengths_.begin());
    Vec2 way = glm::normalize(road_[i] - road_[i - 1]);
    Vec2 point = road_[i - 1] + way * (distance - roadLengths_[i - 1]) + Vec2(way.y, -way.x) * side;
    return {GetNode().ToWorld({point.x, 0, point.y}), std::atan2(way.x, way.y) / kDegrees + GetNode().Yaw()};
}

MeshData Island::Ground() const {
    MeshData grass, ground;
    AddGrass(grass);
    ground.Append(grass, GetNode().WorldMatrix());
    return ground;
}

void Island::DescribeFields(Fields& fields) {
    fields.Add("look", &Island::look_);
    fields.Add("shore", &Island::shore_);
    fields.Add("road", &Island::road_);
    fields.Add("roadWidth", &Island::roadWidth_);
}
REGISTER_COMPONENT(Island);

}  // namespace fg
