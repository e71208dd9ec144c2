/*
 * Builds the meshes of an island from two lists of points, its shore and its road, and answers
 * questions about places on it. OnCreate first replaces both lists with smoothed ones and makes
 * the shore run clockwise, which the mesh building relies on. Coast, grass and road go into one
 * mesh, the sea into another on a child node with its own material. Points are in the node's
 * space, with the y of a Vec2 as z; OnRoad and Ground turn their results into world space.
 */
#include "app/showcase/Island.h"

#include <glm/gtx/spline.hpp>

#include "engine/objects/ComponentType.h"
#include "engine/render/MeshRenderer.h"

namespace fg {
namespace {

constexpr int kStepsBetweenPoints = 8;

/// A line that runs along the shore, so many tiles outside it.
struct CoastLine {
    float outside;
    float height;
    Color color;
};

// 0xe0bd82 splits into 224, 189 and 130, so its red is 224 / 255 or about 0.88. The red part isn't
// masked, so the code must not use more than 24 bits.
constexpr Color Rgb(uint32_t code) {
    return {static_cast<float>(code >> 16) / 255.0f, static_cast<float>(code >> 8 & 255) / 255.0f,
            static_cast<float>(code & 255) / 255.0f, 1};
}

constexpr Color kGrass[] = {Rgb(0x93c84a), Rgb(0x8ac146)};
constexpr Color kRoad = Rgb(0xe0bd82), kRoadEdge = Rgb(0xb98f58);

// Listed from the shore outwards, because MakeCoast fills the strip between each line and the
// next. Colors blend across a strip, so the narrow one from 0.2 to 0.22 makes a sharp edge.
constexpr CoastLine kLand[] = {
    {0, 0, Rgb(0xa9d75c)},        {0.05f, -0.09f, Rgb(0x79ab3c)}, {0.09f, -0.12f, Rgb(0xb78652)},
    {0.2f, -0.5f, Rgb(0x9d7046)}, {0.22f, -0.5f, Rgb(0xf0d9a0)},  {1.1f, -0.72f, Rgb(0xecd08f)},
    {2.4f, -1.1f, Rgb(0xc9a76a)},
};
/// A little lower outwards, so that what lies nearer to an island wins where two meet.
constexpr CoastLine kSea[] = {
    {0.3f, -0.7f, Rgb(0xffffff)},   {1.12f, -0.7f, Rgb(0xf4fffb)},  {1.2f, -0.702f, Rgb(0x9be8dc)},
    {1.9f, -0.703f, Rgb(0x72d8da)}, {3.4f, -0.704f, Rgb(0x4fc0dc)}, {7, -0.705f, Rgb(0x3fa9d6)},
    {90, -0.8f, Rgb(0x3fa9d6)},
};

// The curve passes through the given points, with eight steps from each to the next: five points
// give 40 when closed and 4 * 8 + 1 = 33 when open.
std::vector<Vec2> Smooth(const std::vector<Vec2>& points, bool isClosed) {
    int count = static_cast<int>(points.size());
    // A closed line wraps round, and adding count takes care of i = -1. An open one repeats its
    // end points where the spline asks for neighbours beyond them.
    auto at = [&](int i) { return points[isClosed ? (i + count) % count : std::clamp(i, 0, count - 1)]; };
    std::vector<Vec2> line;
    for (int i = 0; i < (isClosed ? count : count - 1); ++i) {
        for (int step = 0; step < kStepsBetweenPoints; ++step) {
            float part = static_cast<float>(step) / kStepsBetweenPoints;
            line.push_back(glm::catmullRom(at(i - 1), at(i), at(i + 1), at(i + 2), part));
        }
    }
    // A stretch leaves out its own end, which is the start of the next one; the last point of an
    // open line has no next one.
    if (!isClosed && count > 0) line.push_back(points.back());
    return line;
}

/// Above 0 when the outline runs clockwise, seen from above.
float Turning(const std::vector<Vec2>& outline) {
    // Adds up to twice the signed area: the square (0,0), (0,1), (1,1), (1,0) gives 2, and the
    // same points backwards give -2.
    float sum = 0;
    for (size_t i = 0; i < outline.size(); ++i) {
        Vec2 a = outline[i], b = outline[(i + 1) % outline.size()];
        sum += (b.x - a.x) * (b.y + a.y);
    }
    return sum;
}

/// To the left of the way through a point of a closed outline, which is outside for one that runs clockwise.
Vec2 Outwards(const std::vector<Vec2>& outline, size_t i) {
    // Taken from the point before to the point after, so that a corner gets a direction between
    // those of its two edges. Adding the size before the - 1 keeps the unsigned index from
    // wrapping below 0.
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
        // Where an edge crosses the limit, the crossing becomes a new corner. From 1 to 4 with the
        // limit 2 and side 1, the share is -1 / (-1 - 2) = 1/3, which lands on 2. A corner exactly
        // on the limit gives a product of 0 and isn't added twice.
        if (beyondA * beyondB < 0) rest.push_back(glm::mix(a, b, beyondA / (beyondA - beyondB)));
    }
    return rest;
}

float DistanceToLine(const std::vector<Vec2>& line, Vec2 point, bool isClosed) {
    float nearest = INFINITY;
    // An open line starts at 1, since the piece for index 0 would join its end to its start. An
    // empty line leaves the distance infinite.
    for (size_t i = isClosed ? 0 : 1; i < line.size(); ++i) {
        Vec2 a = line[(i + line.size() - 1) % line.size()], way = line[i] - a;
        // The clamp keeps the nearest place between the two ends, and the lower bound avoids a
        // division by 0 when they coincide.
        float part = std::clamp(glm::dot(point - a, way) / std::max(glm::dot(way, way), 1e-6f), 0.0f, 1.0f);
        nearest = std::min(nearest, glm::distance(point, a + way * part));
    }
    return nearest;
}

bool IsInside(const std::vector<Vec2>& outline, Vec2 point) {
    bool isInside = false;
    for (size_t i = 0; i < outline.size(); ++i) {
        Vec2 a = outline[i], b = outline[(i + 1) % outline.size()];
        // Counts the edges that a ray towards larger x crosses; an odd number means inside. Edges
        // that don't span the point's height are skipped, which also keeps the divisor below from
        // being 0.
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
    // A triangle without area has no normal, so it is left out.
    if (normal == Vec3(0)) return;
    for (Vertex* corner : {&a, &b, &c}) {
        corner->normal = normal;
        mesh.indices.push_back(static_cast<uint32_t>(mesh.vertices.size()));
        mesh.vertices.push_back(*corner);
    }
}

template <size_t count>
MeshData MakeCoast(const std::vector<Vec2>& shore, const CoastLine (&lines)[count]) {
    MeshData mesh;
    auto at = [&](size_t i, const CoastLine& line) {
        // Wraps round so that i + 1 closes the ring at the last point.
        i %= shore.size();
        // The factor depends on the shore point alone, so the lines at a point move together and
        // keep their order. A line at 1.1 ends up between about 0.86 and 1.34.
        float outside = line.outside * (1 + 0.22f * Unevenness(shore[i]));
        return Corner(shore[i] + Outwards(shore, i) * outside, line.height, line.color);
    };
    for (size_t i = 0; i < shore.size(); ++i) {
        for (size_t k = 1; k < count; ++k) {
            Vertex inner = at(i, lines[k - 1]), outer = at(i, lines[k]);
            Vertex nextInner = at(i + 1, lines[k - 1]), nextOuter = at(i + 1, lines[k]);
            AddTriangle(mesh, inner, outer, nextOuter);
            AddTriangle(mesh, inner, nextOuter, nextInner);
        }
    }
    return mesh;
}

}  // namespace

void Island::OnCreate() {
    if (shore_.size() < 3) {
        Log::Error("{}: a shore needs three points", GetNode().Path());
        return;
    }
    shore_ = Smooth(shore_, true);
    // Outwards points away from the land only when the outline runs clockwise.
    if (Turning(shore_) < 0) std::reverse(shore_.begin(), shore_.end());
    road_ = Smooth(road_, false);
    for (size_t i = 0; i < road_.size(); ++i) {
        // Holds the length of the way up to each point, starting with 0, for OnRoad to search.
        roadLengths_.push_back(i ? roadLengths_.back() + glm::distance(road_[i - 1], road_[i]) : 0);
    }

    MeshData land = MakeCoast(shore_, kLand);
    AddGrass(land);
    // The edge is 0.24 wider, so about 0.12 of it shows on either side of the road. The small
    // heights lift both layers off the grass at 0 and off each other, so that they don't flicker.
    AddRoad(land, roadWidth_ + 0.24f, 0.006f, kRoadEdge);
    AddRoad(land, roadWidth_, 0.012f, kRoad);
    GetNode().Add<MeshRenderer>().SetMesh(std::make_shared<Mesh>(std::move(land)));

    auto& sea = Node::Make("Sea", &GetNode()).Add<MeshRenderer>();
    sea.SetMesh(std::make_shared<Mesh>(MakeCoast(shore_, kSea)));
    sea.SetMaterial(Material::Load("Sea"));
    sea.SetCastsShadow(false);
}

/// Tile by tile, so that players can count them.
void Island::AddGrass(MeshData& mesh) const {
    // Starts inside out, so that the first point sets both ends. The y of this area is the map's
    // z.
    Bounds area{Vec3(1e9f), Vec3(-1e9f)};
    for (Vec2 point : shore_) area.Include(Vec3(point, 0));
    for (float z = std::floor(area.min.y); z < area.max.y; ++z) {
        // Keeps what lies between z and z + 1. The tiles are then cut from this row instead of
        // from the whole shore.
        std::vector<Vec2> row = CutAt(CutAt(shore_, 1, z, 1), 1, z + 1, -1);
        for (float x = std::floor(area.min.x); x < area.max.x; ++x) {
            std::vector<Vec2> tile = CutAt(CutAt(row, 0, x, 1), 0, x + 1, -1);
            // The sign is dropped first, because -3 % 2 is -1 in C++ and would not count as odd.
            bool isOdd = static_cast<int>(std::abs(x + z)) % 2 == 1;
            Color color = Lighter(kGrass[isOdd], 0.04f * Unevenness(Vec2(x, z) * 0.45f));
            // Spreads a fan from the first corner; a tile that lies wholly outside the shore has
            // no corners and adds nothing.
            for (size_t i = 2; i < tile.size(); ++i) {
                AddTriangle(mesh, Corner(tile[0], 0, color), Corner(tile[i - 1], 0, color), Corner(tile[i], 0, color));
            }
        }
    }
}

void Island::AddRoad(MeshData& mesh, float width, float height, const Color& color) const {
    // Begins at the second point because edge reads the one before it, so a road of fewer than
    // three points isn't drawn.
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

// Above 0 on the island and below 0 outside it.
float Island::DistanceToShore(Vec2 point) const {
    float distance = DistanceToLine(shore_, point, true);
    return IsInside(shore_, point) ? distance : -distance;
}

float Island::DistanceToRoad(Vec2 point) const {
    return DistanceToLine(road_, point, false);
}

Island::RoadPlace Island::OnRoad(float distance, float side) const {
    if (road_.size() < 2) return {GetNode().Position()};
    // The search leaves out the first and the last length, so i is at least 1 and at most the last
    // index, and there is always a piece that ends at it. With lengths 0, 2 and 5, a distance of 3
    // gives i = 2, one tile past the second point. Distances beyond either end carry on straight
    // along the outermost piece.
    auto after = std::upper_bound(roadLengths_.begin() + 1, roadLengths_.end() - 1, distance);
    size_t i = static_cast<size_t>(after - roadLengths_.begin());
    Vec2 way = glm::normalize(road_[i] - road_[i - 1]);
    Vec2 point = road_[i - 1] + way * (distance - roadLengths_[i - 1]) + Vec2(way.y, -way.x) * side;
    // The angle counts from +z towards +x, so a way along +z gives 0.
    return {GetNode().ToWorld({point.x, 0, point.y}), std::atan2(way.x, way.y) / kDegrees};
}

// Only the grass counts as ground, without road or coast. It is built anew on each call, with the
// node's matrix at that time.
MeshData Island::Ground() const {
    MeshData grass, ground;
    AddGrass(grass);
    ground.Append(grass, GetNode().WorldMatrix());
    return ground;
}

void Island::DescribeFields(Fields& fields) {
    fields.Add("shore", &Island::shore_);
    fields.Add("road", &Island::road_);
    fields.Add("roadWidth", &Island::roadWidth_);
}
REGISTER_COMPONENT(Island);

}  // namespace fg
