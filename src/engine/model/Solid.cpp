/*
 * Builds shapes as plain lists of points, three for each triangle, with no corners shared. In a
 * triangle the cross product of the first two edges points outwards: AddFace sees to that with a
 * hint, while AddQuad keeps the order it gets, so its callers have to walk their rings the right
 * way round. Outlines are brought into counter-clockwise order before Triangulate or Inset gets
 * them. Both helpers drop triangles of almost no area, which lets callers pass collapsed faces.
 */
#include "engine/model/Solid.h"

namespace engine {
namespace {

/// A flat convex face; `outside` tells roughly where the outside is.
void AddFace(Solid& solid, std::initializer_list<Vec3> corners, Vec3 outside) {
    const Vec3* points = corners.begin();
    // A fan around the first corner, which covers the face only because it is convex.
    for (size_t i = 2; i < corners.size(); ++i) {
        Vec3 a = points[0], b = points[i - 1], c = points[i];
        Vec3 normal = glm::cross(b - a, c - a);
        // The normal is as long as twice the area, so the limit for that is 1e-7. Box faces shrink
        // to nothing when the bevel takes half of a side.
        if (glm::dot(normal, normal) < 1e-14f) continue;
        if (glm::dot(normal, outside) < 0) std::swap(b, c);
        solid.insert(solid.end(), {a, b, c});
    }
}

/// A face whose corners are in clockwise order already; flat parts of no area are left out.
void AddQuad(Solid& solid, Vec3 a, Vec3 b, Vec3 c, Vec3 d) {
    // Where two neighbouring corners coincide, one triangle is left. That is how a lathe closes at
    // its axis and a tube at its ends.
    for (const auto& [p, q, r] : {std::tuple(a, b, c), std::tuple(a, c, d)}) {
        Vec3 normal = glm::cross(q - p, r - p);
        if (glm::dot(normal, normal) > 1e-14f) solid.insert(solid.end(), {p, q, r});
    }
}

float Cross(Vec2 a, Vec2 b) {
    return a.x * b.y - a.y * b.x;
}

// Positive for counter-clockwise order: the unit square gives (0 + 1 + 1 + 0) / 2 = 1, and walked
// backwards -1.
float SignedArea(const std::vector<Vec2>& outline) {
    float sum = 0;
    for (size_t i = 0; i < outline.size(); ++i) sum += Cross(outline[i], outline[(i + 1) % outline.size()]);
    return sum / 2;
}

// Wants a, b, c counter-clockwise. A point on an edge counts as inside, so an ear that another
// corner touches isn't cut.
bool IsInTriangle(Vec2 point, Vec2 a, Vec2 b, Vec2 c) {
    return Cross(b - a, point - a) >= 0 && Cross(c - b, point - b) >= 0 && Cross(a - c, point - c) >= 0;
}

/// Cuts a counter-clockwise outline into triangles of corner numbers, one ear after the other.
std::vector<int> Triangulate(const std::vector<Vec2>& outline) {
    std::vector<int> left(outline.size());
    for (size_t i = 0; i < left.size(); ++i) left[i] = static_cast<int>(i);
    std::vector<int> triangles;
    // Tries since the last ear. When a whole round finds none, as can happen with an outline that
    // crosses itself, the loop ends instead of running forever.
    size_t misses = 0;
    for (size_t i = 0; left.size() > 3 && misses <= left.size(); ++i) {
        size_t at = i % left.size();
        int before = left[(at + left.size() - 1) % left.size()], corner = left[at],
            after = left[(at + 1) % left.size()];
        Vec2 a = outline[before], b = outline[corner], c = outline[after];
        bool isEar = Cross(b - a, c - b) > 0;
        for (int other : left) {
            if (!isEar) break;
            if (other != before && other != corner && other != after) isEar = !IsInTriangle(outline[other], a, b, c);
        }
        ++misses;
        if (!isEar) continue;
        triangles.insert(triangles.end(), {before, corner, after});
        left.erase(left.begin() + static_cast<long>(at));
        misses = 0;
    }
    // Normally the last three corners, so that an outline of n points gives n - 2 triangles.
    if (left.size() >= 3) triangles.insert(triangles.end(), {left[0], left[1], left[2]});
    return triangles;
}

/// Moves every side inwards; sharp corners move further than the sides, but not without limit.
std::vector<Vec2> Inset(const std::vector<Vec2>& outline, float distance) {
    std::vector<Vec2> inner;
    for (size_t i = 0; i < outline.size(); ++i) {
        Vec2 before = outline[(i + outline.size() - 1) % outline.size()], after = outline[(i + 1) % outline.size()];
        // Neighbouring points must differ, or there is no direction to normalize.
        Vec2 in = glm::normalize(outline[i] - before), out = glm::normalize(after - outline[i]);
        Vec2 a(-in.y, in.x), b(-out.y, out.x);
        // a and b point inwards from the two sides. Dividing by 1 + dot(a, b) moves both sides by
        // exactly `distance`; at a right angle the corner then goes 1.41 times as far. The floor
        // of 0.3 keeps sharp corners to about 2.6 times.
        inner.push_back(outline[i] + (a + b) * (distance / std::max(0.3f, 1 + glm::dot(a, b))));
    }
    return inner;
}

}  // namespace

Solid MakeBox(Vec3 size, float bevel) {
    Vec3 half = size * 0.5f;
    // Half of the shortest side is the most a bevel can take before opposite faces would cross.
    bevel = std::clamp(bevel, 0.0f, std::min({half.x, half.y, half.z}));
    // Three corners of the bevelled box lie near each corner of the full one: one in each of the three faces there.
    const auto corner = [&](Vec3 signs, int face) {
        Vec3 inner = half - Vec3(bevel);
        // Only the coordinate across the face keeps its full reach. For size (1, 0.4, 1), bevel
        // 0.05 and the top face this gives (0.45, 0.4, 0.45), as adding half.y makes the box stand
        // on 0.
        inner[face] = half[face];
        return signs * inner + Vec3(0, half.y, 0);
    };
    Solid solid;
    for (int axis = 0; axis < 3; ++axis) {
        int next = (axis + 1) % 3, last = (axis + 2) % 3;
        for (float one : {-1.0f, 1.0f}) {
            Vec3 signs(0);
            signs[axis] = one;
            const auto at = [&](float a, float b) {
                Vec3 all = signs;
                all[next] = a;
                all[last] = b;
                return all;
            };
            AddFace(
                solid,
                {corner(at(-1, -1), axis), corner(at(-1, 1), axis), corner(at(1, 1), axis), corner(at(1, -1), axis)},
                signs);
            if (bevel <= 0) continue;
            // The strip between this face and its neighbour on the next axis. Going round the axes
            // this way reaches each of the twelve edges once.
            for (float other : {-1.0f, 1.0f}) {
                Vec3 low = at(other, -1), high = at(other, 1);
                AddFace(solid, {corner(low, axis), corner(high, axis), corner(high, next), corner(low, next)},
                        at(other, 0));
                for (Vec3 tip : {low, high}) {
                    // Each of the eight tips comes by once for every axis, and one triangle is
                    // enough.
                    if (axis == 0) AddFace(solid, {corner(tip, 0), corner(tip, 1), corner(tip, 2)}, tip);
                }
            }
        }
    }
    return solid;
}

Solid MakeLathe(const std::vector<Vec2>& profile, int sides) {
    if (profile.size() < 2) return {};
    std::vector<Vec2> line = profile;
    // An end away from the axis gets a flat lid. The profile must run from bottom to top for the
    // faces to look outwards.
    if (line.front().x > 0) line.insert(line.begin(), Vec2(0, line.front().y));
    if (line.back().x > 0) line.push_back(Vec2(0, line.back().y));
    sides = std::clamp(sides, 3, 64);
    const auto point = [&](size_t ring, int side) {
        // Half a step of turn puts a flat side to the front instead of a corner. The profile's x
        // reaches to the corners, so with 4 sides and 0.5 the flat sides are only 0.35 from the
        // axis. The modulo closes the ring on exactly the same points.
        float angle = (static_cast<float>(side % sides) + 0.5f) * 2 * kPi / static_cast<float>(sides);
        return Vec3(std::sin(angle) * line[ring].x, line[ring].y, std::cos(angle) * line[ring].x);
    };
    Solid solid;
    for (size_t ring = 0; ring + 1 < line.size(); ++ring) {
        for (int side = 0; side < sides; ++side) {
            AddQuad(solid, point(ring, side), point(ring, side + 1), point(ring + 1, side + 1), point(ring + 1, side));
        }
    }
    return solid;
}

Solid MakeBall(Vec3 size, int detail) {
    if (detail < 0) {
        Solid ball = MakeLathe({{0, 0}, {0.5f, 0.5f}, {0, 1}}, 4);
        for (Vec3& point : ball) point *= size;
        return ball;
    }
    const float longer = (1 + std::sqrt(5.0f)) / 2;
    std::vector<Vec3> points;
    for (float a : {-1.0f, 1.0f}) {
        for (float b : {-longer, longer}) points.insert(points.end(), {Vec3(0, a, b), Vec3(a, b, 0), Vec3(b, 0, a)});
    }
    Solid ball;
    for (size_t i = 0; i < points.size(); ++i) {
        for (size_t j = i + 1; j < points.size(); ++j) {
            for (size_t k = j + 1; k < points.size(); ++k) {
                // The points are the twelve corners of an icosahedron. Neighbours are 2 apart and
                // the next nearest 3.24, so 2.1 tells them apart, and three mutual neighbours make
                // one of its 20 faces.
                const auto isEdge = [&](size_t p, size_t q) { return glm::distance(points[p], points[q]) < 2.1f; };
                if (isEdge(i, j) && isEdge(j, k) && isEdge(i, k))
                    AddFace(ball, {points[i], points[j], points[k]}, points[i] + points[j] + points[k]);
            }
        }
    }
    for (int round = 0; round < std::clamp(detail, 0, 3); ++round) {
        Solid finer;
        for (size_t i = 0; i < ball.size(); i += 3) {
            Vec3 a = glm::normalize(ball[i]), b = glm::normalize(ball[i + 1]), c = glm::normalize(ball[i + 2]);
            Vec3 ab = glm::normalize(a + b), bc = glm::normalize(b + c), ca = glm::normalize(c + a);
            // Four triangles for one, wound the same way: 20 become 80, 320 and at most 1280.
            // Normalizing the new middles pushes them out onto the sphere.
            finer.insert(finer.end(), {a, ab, ca, ab, b, bc, ca, bc, c, ab, bc, ca});
        }
        ball = std::move(finer);
    }
    // With detail 0 the points haven't been normalized yet. The 1 added to y lifts the ball from
    // around the origin to stand on 0.
    for (Vec3& point : ball) point = (glm::normalize(point) + Vec3(0, 1, 0)) * size * 0.5f;
    return ball;
}

Solid MakeExtrusion(std::vector<Vec2> outline, float depth, float bevel) {
    if (outline.size() < 3) return {};
    if (SignedArea(outline) < 0) std::reverse(outline.begin(), outline.end());
    // `rim` is where the bevel begins: depth 0.2 and bevel 0.05 give half 0.1 and rim 0.05.
    float half = depth / 2, rim = half - std::clamp(bevel, 0.0f, half);
    std::vector<Vec2> face = bevel > 0 ? Inset(outline, bevel) : outline;
    Solid solid;
    for (float side : {-1.0f, 1.0f}) {
        std::vector<int> triangles = Triangulate(face);
        for (size_t i = 0; i < triangles.size(); i += 3) {
            Vec3 a(face[triangles[i]], side * half), b(face[triangles[i + 1]], side * half);
            AddFace(solid, {a, b, Vec3(face[triangles[i + 2]], side * half)}, Vec3(0, 0, side));
        }
    }
    // From back to front. Without a bevel the first two rings coincide, and so do the last two;
    // AddQuad drops the strips between them.
    const std::vector<std::pair<const std::vector<Vec2>*, float>> rings{
        {&face, -half}, {&outline, -rim}, {&outline, rim}, {&face, half}};
    for (size_t ring = 0; ring + 1 < rings.size(); ++ring) {
        const auto& [from, fromZ] = rings[ring];
        const auto& [to, toZ] = rings[ring + 1];
        for (size_t i = 0; i < outline.size(); ++i) {
            size_t next = (i + 1) % outline.size();
            AddQuad(solid, Vec3((*from)[i], fromZ), Vec3((*from)[next], fromZ), Vec3((*to)[next], toZ),
                    Vec3((*to)[i], toZ));
        }
    }
    return solid;
}

Solid MakeLoft(const std::vector<std::vector<Vec3>>& rings) {
    if (rings.size() < 2 || rings[0].size() < 3) return {};
    for (const auto& ring : rings) {
        if (ring.size() != rings[0].size()) return {};
    }
    std::vector<Vec2> top;
    for (Vec3 point : rings.back()) top.emplace_back(point.x, point.z);
    // Only the copy for Triangulate is reversed. The rings keep their order, so the walls below
    // swap their corners instead.
    bool isClockwise = SignedArea(top) < 0;
    if (isClockwise) std::reverse(top.begin(), top.end());

    Solid solid;
    for (size_t ring = 0; ring + 1 < rings.size(); ++ring) {
        const auto &low = rings[ring], &high = rings[ring + 1];
        for (size_t i = 0; i < low.size(); ++i) {
            size_t next = (i + 1) % low.size();
            isClockwise ? AddQuad(solid, low[next], high[next], high[i], low[i])
                        : AddQuad(solid, low[i], high[i], high[next], low[next]);
        }
    }
    std::vector<int> triangles = Triangulate(top);
    for (size_t i = 0; i < triangles.size(); i += 3) {
        auto corner = [&](size_t j) {
            Vec2 flat = top[triangles[i + j]];
            // The lid lies at the height of the last ring's first point, so that ring should be
            // level. Rings go from bottom to top, and the first one gets no lid.
            return Vec3(flat.x, rings.back()[0].y, flat.y);
        };
        AddFace(solid, {corner(0), corner(1), corner(2)}, Vec3(0, 1, 0));
    }
    return solid;
}

Solid MakeTube(const std::vector<Vec3>& path, float start, float end, int sides) {
    if (path.size() < 2) return {};
    sides = std::clamp(sides, 3, 32);
    std::vector<std::vector<Vec3>> rings;
    Vec3 across(0);
    for (size_t i = 0; i < path.size(); ++i) {
        // Taken from the point before to the point after, so a ring at a bend stands between both
        // directions. The first `across` must not run along the path, or nothing of it would be
        // left below; steep paths therefore start from z.
        Vec3 along = SafeNormalize(path[std::min(i + 1, path.size() - 1)] - path[i > 0 ? i - 1 : 0]);
        // Carrying the direction of the ring before along keeps the tube from twisting.
        if (i == 0) across = std::abs(along.y) < 0.9f ? Vec3(0, 1, 0) : Vec3(0, 0, 1);
        across = SafeNormalize(across - along * glm::dot(across, along));
        Vec3 up = glm::cross(along, across);
        // Goes by the number of the point, not by length: 0.1 to 0.02 over three points gives 0.06
        // at the second, wherever it lies.
        float radius = glm::mix(start, end, static_cast<float>(i) / static_cast<float>(path.size() - 1));
        std::vector<Vec3> ring;
        for (int side = 0; side < sides; ++side) {
            float angle = (static_cast<float>(side) + 0.5f) * 2 * kPi / static_cast<float>(sides);
            ring.push_back(path[i] + (across * std::cos(angle) + up * std::sin(angle)) * radius);
        }
        rings.push_back(std::move(ring));
    }
    Solid solid;
    for (size_t ring = 0; ring + 1 < rings.size(); ++ring) {
        for (size_t side = 0; side < rings[ring].size(); ++side) {
            size_t next = (side + 1) % rings[ring].size();
            AddQuad(solid, rings[ring][side], rings[ring][next], rings[ring + 1][next], rings[ring + 1][side]);
        }
    }
    // Closes both ends with fans. Repeating the centre as the fourth corner leaves one triangle of
    // each quad, and the two ends go round in opposite ways because they look in opposite
    // directions.
    for (size_t i = 0; i < rings[0].size(); ++i) {
        size_t next = (i + 1) % rings[0].size();
        AddQuad(solid, path.front(), rings[0][next], rings[0][i], path.front());
        AddQuad(solid, path.back(), rings.back()[i], rings.back()[next], path.back());
    }
    return solid;
}

}  // namespace engine
