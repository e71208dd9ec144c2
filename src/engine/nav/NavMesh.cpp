/*
 * Keeps the walkable ground of one graph twice: as a grid of cells for quick lookups and as Detour
 * polygons. The constructor only collects triangles and lays out the tiles. BuildFloor then turns
 * the triangles near a tile into cells and takes the agent's radius off their edges, and BuildTile
 * copies that floor, removes the cuts and makes polygons of the rest. Place puts the result into
 * both stores. NumberIslands has to follow, since IslandOf only reads the table that it fills.
 */
#include "engine/nav/NavMesh.h"

#include <DetourCommon.h>
#include <DetourNavMesh.h>
#include <DetourNavMeshBuilder.h>
#include <Recast.h>
#include <RecastAlloc.h>

#include <atomic>

// Recast and Detour are right-handed and want triangles that wind counter-clockwise; this engine is left-handed and
// winds clockwise. Taking the numbers as they are mirrors both, so nothing needs converting.

namespace engine {
namespace {

constexpr int kBorder = 3;  ///< cells around a tile that its outline needs to see
constexpr float kCellHeight = 0.2f;
constexpr int kHeadroom = 5;  ///< cells
constexpr int kMaxPolygonsPerTile = 1024;
constexpr float kOutlineError = 1.0f;      ///< cells
constexpr float kTriangleShrink = 0.001f;  ///< a share of the size

// Atomic, so that meshes made on different threads at once still get different numbers. The first
// one gets 1.
std::atomic<uint64_t> lastNumber = 0;

// Recast's objects must go back through its own free functions; the pointer's type picks the right
// one.
struct Freed {
    void operator()(rcHeightfield* field) const { rcFreeHeightField(field); }
    void operator()(rcCompactHeightfield* field) const { rcFreeCompactHeightfield(field); }
    void operator()(rcContourSet* contours) const { rcFreeContourSet(contours); }
    void operator()(rcPolyMesh* mesh) const { rcFreePolyMesh(mesh); }
};

/// Flat ground again as Recast knows it.
std::unique_ptr<rcCompactHeightfield, Freed> MakeField(const std::vector<uint8_t>& cells, int width, Vec3 min,
                                                       float cellSize) {
    std::unique_ptr<rcCompactHeightfield, Freed> field(rcAllocCompactHeightfield());
    int count = static_cast<int>(std::count_if(cells.begin(), cells.end(), [](uint8_t cell) { return cell != 0; }));
    field->width = field->height = width;
    field->spanCount = count;
    field->walkableHeight = kHeadroom;
    field->walkableClimb = 1;
    field->cs = cellSize;
    field->ch = kCellHeight;
    float size = static_cast<float>(width) * cellSize;
    Vec3 max = min + Vec3(size, kHeadroom * kCellHeight, size);
    dtVcopy(field->bmin, &min.x);
    dtVcopy(field->bmax, &max.x);
    field->cells = static_cast<rcCompactCell*>(rcAlloc(sizeof(rcCompactCell) * cells.size(), RC_ALLOC_PERM));
    // The extra element keeps the size above zero even when no cell has ground.
    field->spans = static_cast<rcCompactSpan*>(rcAlloc(sizeof(rcCompactSpan) * (count + 1), RC_ALLOC_PERM));
    field->areas = static_cast<unsigned char*>(rcAlloc(count + 1, RC_ALLOC_PERM));

    unsigned next = 0;
    // Spans lie in the order of the cells, at most one to a cell: cells 1, 0, 2 get the indexes 0,
    // 1, 1 and the counts 1, 0, 1.
    for (size_t i = 0; i < cells.size(); ++i) {
        field->cells[i].index = next;
        field->cells[i].count = cells[i] ? 1 : 0;
        next += cells[i] ? 1 : 0;
    }
    for (int z = 0; z < width; ++z) {
        for (int x = 0; x < width; ++x) {
            const rcCompactCell& cell = field->cells[z * width + x];
            if (!cell.count) continue;
            rcCompactSpan& span = field->spans[cell.index];
            span.y = 0;
            span.reg = 0;
            span.h = 255;
            // The kind of ground goes through Recast as its area id and comes out again in the
            // areas of the polygons.
            field->areas[cell.index] = cells[z * width + x];
            for (int side = 0; side < 4; ++side) {
                int nextX = x + rcGetDirOffsetX(side), nextZ = z + rcGetDirOffsetY(side);
                bool isOpen = nextX >= 0 && nextZ >= 0 && nextX < width && nextZ < width &&
                              field->cells[nextZ * width + nextX].count;
                // The connection is the neighbour's span counted within its own column, and a
                // column has one at most, so it is 0 wherever there is ground.
                rcSetCon(span, side, isOpen ? 0 : RC_NOT_CONNECTED);
            }
        }
    }
    return field;
}

/// Changes the kind of all ground there.
void Mark(std::vector<uint8_t>& cells, int width, Vec2 min, float cellSize, const NavRectangle& part, uint8_t kind) {
    float angle = part.yaw * kDegrees, cosine = std::cos(angle), sine = std::sin(angle);
    // Half the upright box around the turned rectangle: half sizes of 2 by 1 at a yaw of 90 reach
    // 1 by 2.
    Vec2 reach(std::abs(cosine) * part.halfSize.x + std::abs(sine) * part.halfSize.y,
               std::abs(sine) * part.halfSize.x + std::abs(cosine) * part.halfSize.y);
    // Clamped before the cast, so the loops stay inside the grid, and a rectangle that lies wholly
    // outside gives an empty range.
    auto clampCell = [&](float at) {
        return static_cast<int>(std::clamp(at / cellSize, 0.0f, static_cast<float>(width)));
    };
    // The last cell is exclusive, hence one cell more: with cells of 0.2, a side at 0.5 gives 3,
    // so cell 2, from 0.4 to 0.6, is still looked at.
    int firstX = clampCell(part.center.x - reach.x - min.x),
        lastX = clampCell(part.center.x + reach.x - min.x + cellSize);
    int firstZ = clampCell(part.center.y - reach.y - min.y),
        lastZ = clampCell(part.center.y + reach.y - min.y + cellSize);
    for (int z = firstZ; z < lastZ; ++z) {
        for (int x = firstX; x < lastX; ++x) {
            Vec2 way = min + Vec2(x + 0.5f, z + 0.5f) * cellSize - part.center;
            // Turns the way from the center back into the rectangle's own axes, the same ones that
            // Corners uses. A cell counts when its middle is inside or on the side.
            if (std::abs(way.x * cosine - way.y * sine) > part.halfSize.x) continue;
            if (std::abs(way.x * sine + way.y * cosine) > part.halfSize.y) continue;
            uint8_t& cell = cells[z * width + x];
            // Cells without ground stay that way, so a road can't make ground where there is none.
            if (cell) cell = kind;
        }
    }
}

}  // namespace

// Goes round the outline in order, so neighbours in the array share a side. At yaw 0 the first
// corner is the one with the lowest x and z, and the second has the highest z.
std::array<Vec2, 4> NavRectangle::Corners() const {
    float angle = yaw * kDegrees;
    Vec2 right = Vec2(std::cos(angle), -std::sin(angle)) * halfSize.x;
    Vec2 ahead = Vec2(std::sin(angle), std::cos(angle)) * halfSize.y;
    return {center - right - ahead, center - right + ahead, center + right + ahead, center + right - ahead};
}

// The members have their defaults before the swap, so the source is left without data and only one
// of the two frees it.
NavMesh::Tile::Tile(Tile&& other) noexcept {
    *this = std::move(other);
}

// Whatever this tile held goes to the other one, whose destructor frees it later.
NavMesh::Tile& NavMesh::Tile::operator=(Tile&& other) noexcept {
    std::swap(place, other.place);
    std::swap(cells, other.cells);
    std::swap(data, other.data);
    std::swap(dataSize, other.dataSize);
    return *this;
}

// Frees only what Detour hasn't taken over; Place clears the pointer once it has.
NavMesh::Tile::~Tile() {
    dtFree(data);
}

NavMesh::NavMesh(const MeshData& ground, const NavMeshSettings& settings)
    : settings_(settings),
      number_(++lastNumber),
      cellsPerUnit_(1 / settings.cellSize),
      mesh_(dtAllocNavMesh(), dtFreeNavMesh) {
    Vec2 size(0);
    if (!ground.indices.empty()) {
        Bounds bounds = ground.ComputeBounds();
        origin_ = {bounds.min.x, bounds.min.z};
        height_ = bounds.min.y;
        size = Vec2(bounds.max.x, bounds.max.z) - origin_;
    }
    float tileSize = kTileCells * settings.cellSize;
    // The small subtraction keeps rounding from adding a tile: ground 12.8 wide with tiles of 6.4
    // gives 2, even if the quotient comes out slightly above. Empty ground still gets one tile.
    tileCount_ = glm::max(IVec2(1), IVec2(glm::ceil(size / tileSize - 0.01f)));
    cellCount_ = tileCount_ * kTileCells;
    cells_.assign(static_cast<size_t>(cellCount_.x) * cellCount_.y, 0);
    floors_.resize(static_cast<size_t>(tileCount_.x) * tileCount_.y);

    // A triangle takes every cell that it touches; a little smaller, it leaves out those beside its edges.
    for (size_t i = 0; i + 2 < ground.indices.size(); i += 3) {
        Vec3 corners[3];
        for (int k = 0; k < 3; ++k) corners[k] = ground.vertices[ground.indices[i + k]].position;
        Vec3 middle = (corners[0] + corners[1] + corners[2]) / 3.0f;
        for (Vec3 corner : corners) {
            corner += (middle - corner) * kTriangleShrink;
            // Every triangle gets three vertices of its own, one after the other, because shared
            // corners shrink towards different middles. BuildFloor counts on this when it reads
            // the second and third corner right behind the first.
            triangles_.push_back(static_cast<int>(vertices_.size() / 3));
            vertices_.insert(vertices_.end(), {corner.x, corner.y, corner.z});
        }
    }

    dtNavMeshParams params{};
    params.orig[0] = origin_.x;
    params.orig[1] = height_;
    params.orig[2] = origin_.y;
    params.tileWidth = params.tileHeight = tileSize;
    params.maxTiles = tileCount_.x * tileCount_.y;
    params.maxPolys = kMaxPolygonsPerTile;
    // Detour packs tile, polygon and at least 10 bits of salt into a 32-bit id. With 10 bits for
    // 1024 polygons, 12 are left for tiles, so more than 4096 of them fail here.
    if (dtStatusFailed(mesh_->init(&params))) Log::Error("navigation: ground of {} x {} is too large", size.x, size.y);
}

NavMesh::~NavMesh() = default;

int NavMesh::FloorWidth() const {
    return kTileCells + 2 * kBorder;
}

std::pair<IVec2, IVec2> NavMesh::TilesNear(Vec2 min, Vec2 max) const {
    float tileSize = kTileCells * settings_.cellSize;
    // Each end is clamped on one side only, so a box beside the ground gives an empty range: one
    // that ends before the origin has a last tile of -1 and a first of 0.
    return {glm::max(IVec2(glm::floor((min - origin_) / tileSize)), IVec2(0)),
            glm::min(IVec2(glm::floor((max - origin_) / tileSize)), tileCount_ - 1)};
}

void NavMesh::BuildFloor(IVec2 tile) {
    // The radius in whole cells, rounded up: 0.8 with cells of 0.2 is 4, and the subtraction keeps
    // a quotient just above 4 from becoming 5.
    int radius = static_cast<int>(std::ceil(settings_.agentRadius / settings_.cellSize - 0.01f));
    // Erosion treats the rim of the field as an edge and eats `radius` cells there, even where the
    // ground goes on. So the field is that much wider on each side than the floor that is kept: 46
    // cells against 38 for a radius of 4.
    int margin = kBorder + radius, width = kTileCells + 2 * margin;
    float cell = settings_.cellSize, size = static_cast<float>(width) * cell;
    Vec2 corner = origin_ + Vec2(tile * kTileCells - margin) * cell;
    // Starts one step below the lowest ground, so that this lies inside the field. Ground more
    // than nine steps above it is out of reach.
    Vec3 min(corner.x, height_ - kCellHeight, corner.y), max = min + Vec3(size, 10 * kCellHeight, size);

    std::vector<int> near;
    for (size_t i = 0; i < triangles_.size(); i += 3) {
        const float* a = &vertices_[triangles_[i] * 3];
        const float *b = a + 3, *c = a + 6;
        if (std::max({a[0], b[0], c[0]}) < min.x || std::min({a[0], b[0], c[0]}) > max.x) continue;
        if (std::max({a[2], b[2], c[2]}) < min.z || std::min({a[2], b[2], c[2]}) > max.z) continue;
        near.insert(near.end(), {triangles_[i], triangles_[i] + 1, triangles_[i] + 2});
    }

    std::vector<uint8_t>& floor = floors_[tile.y * tileCount_.x + tile.x];
    // Emptied first, so a tile without triangles, or one whose build fails, counts as having no
    // ground.
    floor.assign(FloorWidth() * FloorWidth(), 0);
    if (near.empty()) return;

    rcContext context(false);
    int count = static_cast<int>(near.size() / 3), vertexCount = static_cast<int>(vertices_.size() / 3);
    // Recast marks only triangles that face up and are flat enough; the others keep 0, which is
    // its value for ground that can't be walked on.
    std::vector<unsigned char> areas(count, 0);
    rcMarkWalkableTriangles(&context, settings_.maxSlope, vertices_.data(), vertexCount, near.data(), count,
                            areas.data());
    std::unique_ptr<rcHeightfield, Freed> solid(rcAllocHeightfield());
    std::unique_ptr<rcCompactHeightfield, Freed> open(rcAllocCompactHeightfield());
    // Neighbouring spans more than one step apart in height aren't connected, so the erosion,
    // which comes last, keeps off them as it does off outer edges.
    bool isBuilt =
        rcCreateHeightfield(&context, *solid, width, width, &min.x, &max.x, cell, kCellHeight) &&
        rcRasterizeTriangles(&context, vertices_.data(), vertexCount, near.data(), areas.data(), count, *solid, 1) &&
        rcBuildCompactHeightfield(&context, kHeadroom, 1, *solid, *open) &&
        rcErodeWalkableArea(&context, radius, *open);
    if (!isBuilt) {
        Log::Error("navigation: no ground for tile {}, {}", tile.x, tile.y);
        return;
    }
    for (int z = 0; z < FloorWidth(); ++z) {
        for (int x = 0; x < FloorWidth(); ++x) {
            const rcCompactCell& column = open->cells[(z + radius) * width + x + radius];
            // One walkable span in the column is enough; heights are dropped here, and the floor
            // is flat from now on.
            for (unsigned i = column.index, end = i + column.count; i < end; ++i) {
                if (open->areas[i] != RC_NULL_AREA) floor[z * FloorWidth() + x] = kLand;
            }
        }
    }
    // Not the field's corner: the kept floor starts `radius` cells further in.
    const Vec2 first = origin_ + Vec2(tile * kTileCells - kBorder) * cell;
    // Roads are part of the stored floor, so BuildTile's cuts go over them and take them away too.
    for (const NavRectangle& road : settings_.roads) Mark(floor, FloorWidth(), first, cell, road, kRoad);
}

NavMesh::Tile NavMesh::BuildTile(IVec2 place, const std::vector<NavRectangle>& cuts) const {
    int width = FloorWidth();
    float cell = settings_.cellSize;
    // A copy, so the stored floor stays whole and the ground comes back when a cut is gone at the
    // next build.
    std::vector<uint8_t> floor = floors_[place.y * tileCount_.x + place.x];
    Vec2 corner = origin_ + Vec2(place * kTileCells - kBorder) * cell;
    // The erosion is already done, so a cut removes just its rectangle; any distance for the
    // agent's radius has to be in it beforehand.
    for (const NavRectangle& cut : cuts) Mark(floor, width, corner, cell, cut, 0);

    Tile tile;
    tile.place = place;
    tile.cells.resize(kTileCells * kTileCells);
    for (int z = 0; z < kTileCells; ++z) {
        std::memcpy(&tile.cells[z * kTileCells], &floor[(z + kBorder) * width + kBorder], kTileCells);
    }
    // Even without data the tile has to be placed, since that clears its cells and removes the old
    // polygons.
    if (std::ranges::count(floor, 0) == std::ssize(floor)) return tile;

    rcContext context(false);
    auto field = MakeField(floor, width, {corner.x, height_, corner.y}, cell);
    std::unique_ptr<rcContourSet, Freed> contours(rcAllocContourSet());
    std::unique_ptr<rcPolyMesh, Freed> polygons(rcAllocPolyMesh());
    // The border cells get no polygons themselves, but they show how the ground goes on, so that
    // outlines meet those of the next tile. A smallest region of 0 keeps even tiny patches.
    bool isBuilt = rcBuildLayerRegions(&context, *field, kBorder, 0) &&
                   rcBuildContours(&context, *field, kOutlineError, 0, *contours) &&
                   rcBuildPolyMesh(&context, *contours, DT_VERTS_PER_POLYGON, *polygons);
    if (!isBuilt) {
        Log::Error("navigation: tile {}, {} can't be built", place.x, place.y);
        return tile;
    }
    if (!polygons->npolys) return tile;
    // Detour's filters pass a polygon only if it has one of the wanted flags, so with 0 it would
    // never be found.
    std::fill_n(polygons->flags, polygons->npolys, static_cast<unsigned short>(1));

    dtNavMeshCreateParams params{};
    params.verts = polygons->verts;
    params.vertCount = polygons->nverts;
    params.polys = polygons->polys;
    params.polyFlags = polygons->flags;
    params.polyAreas = polygons->areas;
    params.polyCount = polygons->npolys;
    params.nvp = polygons->nvp;
    params.tileX = place.x;
    params.tileY = place.y;
    // Recast has already taken the border off these bounds, so they fit the tile's place in the
    // grid.
    dtVcopy(params.bmin, polygons->bmin);
    dtVcopy(params.bmax, polygons->bmax);
    params.walkableHeight = kHeadroom * kCellHeight;
    params.walkableRadius = settings_.agentRadius;
    params.walkableClimb = kCellHeight;
    params.cs = cell;
    params.ch = kCellHeight;
    params.buildBvTree = true;
    // On failure the data stays null, and the tile comes back with its cells but without polygons.
    if (!dtCreateNavMeshData(&params, &tile.data, &tile.dataSize)) {
        Log::Error("navigation: tile {}, {} has no room for its {} polygons", place.x, place.y, polygons->npolys);
    }
    return tile;
}

void NavMesh::Place(Tile&& tile) {
    for (int z = 0; z < kTileCells; ++z) {
        // In a grid 96 cells wide, tile (1, 2) begins at 64 * 96 + 32 = 6176.
        size_t row = static_cast<size_t>(tile.place.y * kTileCells + z) * cellCount_.x + tile.place.x * kTileCells;
        std::memcpy(&cells_[row], &tile.cells[z * kTileCells], kTileCells);
    }
    // Detour refuses a second tile at the same place, so the old one goes first. This also makes
    // the ids of its polygons invalid.
    if (dtTileRef old = mesh_->getTileRefAt(tile.place.x, tile.place.y, 0)) mesh_->removeTile(old, nullptr, nullptr);
    if (!tile.data) return;
    // Detour owns the data from here on and frees it with its tile. If it refuses, the pointer
    // stays, and the destructor frees the data.
    if (dtStatusSucceed(mesh_->addTile(tile.data, tile.dataSize, DT_TILE_FREE_DATA, 0, nullptr))) tile.data = nullptr;
}

void NavMesh::NumberIslands() {
    const dtNavMesh& mesh = *mesh_;
    islands_.resize(mesh.getMaxTiles());
    for (int t = 0; t < mesh.getMaxTiles(); ++t) {
        const dtMeshHeader* header = mesh.getTile(t)->header;
        // Rows follow Detour's tile slots, not places in the grid, because that is the index a
        // polygon id holds. Zero means not reached yet.
        islands_[t].assign(header ? header->polyCount : 0, 0);
    }
    uint32_t island = 0;
    std::vector<std::pair<unsigned, unsigned>> open;
    for (unsigned t = 0; t < islands_.size(); ++t) {
        for (unsigned p = 0; p < islands_[t].size(); ++p) {
            if (islands_[t][p]) continue;
            // Starts a flood from a polygon that no earlier one reached. Numbers begin at 1 and
            // are given anew on each call, so they can't be compared across calls.
            islands_[t][p] = ++island;
            open.emplace_back(t, p);
            while (!open.empty()) {
                const dtMeshTile& tile = *mesh.getTile(static_cast<int>(open.back().first));
                const dtPoly& poly = tile.polys[open.back().second];
                open.pop_back();
                for (unsigned i = poly.firstLink; i != DT_NULL_LINK; i = tile.links[i].next) {
                    unsigned salt, nextTile, next;
                    mesh.decodePolyId(tile.links[i].ref, salt, nextTile, next);
                    // The number is written before the polygon is queued, so the flood doesn't
                    // queue it again when it comes back over another link.
                    if (std::exchange(islands_[nextTile][next], island) != island) open.emplace_back(nextTile, next);
                }
            }
        }
    }
}

// Nothing is checked: the polygon has to be valid, and NumberIslands has to have run since the
// last Place.
uint32_t NavMesh::IslandOf(uint32_t polygon) const {
    unsigned salt, tile, index;
    mesh_->decodePolyId(polygon, salt, tile, index);
    return islands_[tile][index];
}

bool NavMesh::HasPolygon(uint32_t polygon) const {
    // Ids carry a salt that changes when a tile is removed, so one kept from before a rebuild is
    // refused.
    return mesh_->isValidPolyRef(polygon);
}

bool NavMesh::IsInside(uint32_t polygon, Vec2 point) const {
    const dtMeshTile* tile = nullptr;
    const dtPoly* poly = nullptr;
    // This variant skips the check of the id, so the caller must know that the polygon still
    // exists.
    mesh_->getTileAndPolyByRefUnsafe(polygon, &tile, &poly);
    const float* last = &tile->verts[poly->verts[poly->vertCount - 1] * 3];
    for (int i = 0; i < poly->vertCount; ++i) {
        const float* next = &tile->verts[poly->verts[i] * 3];
        // Positive means beyond this edge, and polygons are convex, so one such edge settles it.
        // For an edge from (0, 0) to (0, 1), the point (1, 0) gives -1 and is inside; a point on
        // the edge gives 0 and counts as inside too.
        float side = (next[0] - last[0]) * (point.y - last[2]) - (next[2] - last[2]) * (point.x - last[0]);
        if (side > 0) return false;
        last = next;
    }
    return true;
}

bool NavMesh::FindEdge(uint32_t from, uint32_t to, Vec2& left, Vec2& right) const {
    const dtMeshTile* tile = nullptr;
    const dtPoly* poly = nullptr;
    if (dtStatusFailed(mesh_->getTileAndPolyByRef(from, &tile, &poly))) return false;
    for (unsigned i = poly->firstLink; i != DT_NULL_LINK; i = tile->links[i].next) {
        const dtLink& link = tile->links[i];
        if (link.ref != to) continue;
        const float* a = &tile->verts[poly->verts[link.edge] * 3];
        const float* b = &tile->verts[poly->verts[(link.edge + 1) % poly->vertCount] * 3];
        left = {a[0], a[2]};
        right = {b[0], b[2]};
        // 0xff marks a link within the tile, which shares the whole edge. Across tiles only a part
        // may be shared, given in 255ths: on an edge from 0 to 5, a bmin of 51 and a bmax of 204
        // leave 1 to 4.
        if (link.side != 0xff) {
            Vec2 start = left, way = right - left;
            left = start + way * (link.bmin / 255.0f);
            right = start + way * (link.bmax / 255.0f);
        }
        return true;
    }
    return false;
}

void NavMesh::CollectEdges(std::vector<Vec2>& out, bool withInner) const {
    const dtNavMesh& mesh = *mesh_;
    for (int t = 0; t < mesh.getMaxTiles(); ++t) {
        const dtMeshTile* tile = mesh.getTile(t);
        if (!tile->header) continue;
        for (int p = 0; p < tile->header->polyCount; ++p) {
            const dtPoly& poly = tile->polys[p];
            for (int edge = 0; edge < poly.vertCount; ++edge) {
                bool isInner = false;
                for (unsigned i = poly.firstLink; i != DT_NULL_LINK; i = tile->links[i].next) {
                    isInner |= tile->links[i].edge == edge;
                }
                // One link makes the whole edge inner, even if a neighbouring tile touches only
                // part of it. With `withInner`, an edge shared by two polygons comes once from
                // each.
                if (isInner && !withInner) continue;
                const float* a = &tile->verts[poly.verts[edge] * 3];
                const float* b = &tile->verts[poly.verts[(edge + 1) % poly.vertCount] * 3];
                out.push_back({a[0], a[2]});
                out.push_back({b[0], b[2]});
            }
        }
    }
}

}  // namespace engine
