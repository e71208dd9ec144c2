/*
 * Measures how far each pixel is from the shore and blends tile covers, for shaders as a picture
 * and for other code as numbers. UpdateShore takes distances to land and to water, rounds and
 * varies the beach, and stores the result twice: as floats, which ShoreDistance reads, and as
 * bytes in the first channel. PaintCover fills one of the other channels from covered tile
 * corners. Both change the image in memory first and then send just the changed rectangle to the
 * texture. ShoreDistance knows only what UpdateShore has stored before.
 */
#include "world/terrain/GroundMap.h"

#include "world/map/Noise.h"

namespace fg {
namespace {

// In pixels: 5 tiles of 2 pixels make 10. Distances are capped here, which also limits how far
// around a change must be measured.
constexpr int kReach = static_cast<int>(GroundMap::kFarthestShore) * GroundMap::kPerTile;
constexpr float kBaysPerTile = 0.55f;  // how often the beach grows wide and narrow
constexpr float kBayDepth = 0.8f;      // tiles

/// Fills the corners between land with sand: only where a disc of this radius fits, there is water. Gives the distance
/// from that rounder land, in pixels.
float RoundOff(const std::vector<float>& toLand, IVec2 size, IVec2 pixel) {
    constexpr float kDisc = 1.42f * GroundMap::kPerTile;
    constexpr int kSearched = 5;
    auto at = [&](IVec2 place) { return toLand[static_cast<size_t>(place.y) * size.x + place.x]; };
    float own = at(pixel), best = -1;
    // A shortcut: the pixel would itself be a fitting centre below, with no way to go, and so give
    // `own` anyway.
    if (own > kDisc + 1) return own;
    for (int y = std::max(pixel.y - kSearched, 0); y <= std::min(pixel.y + kSearched, size.y - 1); ++y) {
        for (int x = std::max(pixel.x - kSearched, 0); x <= std::min(pixel.x + kSearched, size.x - 1); ++x) {
            float distance = at({x, y});
            if (distance < kDisc) continue;
            Vec2 way = Vec2(x, y) - Vec2(pixel);
            best = std::max(best, distance - glm::length(way));
        }
    }
    // If no disc fits nearby, `best` is still -1 and the pixel becomes 0, the edge of the land. A
    // disc centre 3 pixels from land and 2.5 away from here gives 0.5.
    return glm::clamp(best, 0.0f, own);
}

}  // namespace

// One pixel more than the tiles need, because pixels lie on tile corners and halfway between them,
// with both outer edges included: 10 tiles become (10 + 16) * 2 + 1 = 53 pixels.
GroundMap::GroundMap(const MapTileGrid& grid)
    : grid_(grid), size_((grid.Size() + 2 * kMargin) * kPerTile + 1), image_(size_) {
    shore_.resize(static_cast<size_t>(size_.x) * size_.y);
    picture_ = std::make_shared<Texture>(image_);
    picture_->SetName("ground map");
}

Vec4 GroundMap::Place() const {
    Vec2 scale = float(kPerTile) / Vec2(size_);
    // Half a pixel more, as texture coordinates meet a pixel at its centre: with 53 pixels, world
    // 0 is pixel 16 and lands on 16.5 / 53.
    Vec2 offset = (float(kMargin * kPerTile) + 0.5f) / Vec2(size_);
    return {scale, offset};
}

GridRect GroundMap::PixelsAround(const GridRect& tiles, int margin) const {
    IVec2 min = PixelOf(tiles.Min()), max = PixelOf(tiles.Max() + 1);
    return GridRect::Between(min, max).Grow(margin).ClipTo(size_);
}

bool GroundMap::Touches(IVec2 pixel, bool wantsLand) const {
    // An even pixel lies on a line between tiles and touches both, an odd one lies inside a single
    // tile: 16 gives tiles -1 and 0, 17 gives 0 twice.
    IVec2 low = (pixel - 1) / kPerTile - kMargin, high = pixel / kPerTile - kMargin;
    if (pixel.x == 0) low.x = high.x;
    if (pixel.y == 0) low.y = high.y;
    for (IVec2 tile : {low, IVec2(high.x, low.y), IVec2(low.x, high.y), high}) {
        const TileInfo* found = grid_.TryGetTile(tile);
        // Places outside the grid have no tile and count as water, which makes the margin sea.
        if ((found && found->IsLand()) == wantsLand) return true;
    }
    return false;
}

/// In pixels, first along the rows and then across them.
GroundMap::Field GroundMap::DistancesTo(bool land, const GridRect& pixels) const {
    // Shores beyond the wanted pixels count too, as far as the reach goes.
    GridRect around = pixels.Grow(kReach).ClipTo(size_);
    Field inRow(static_cast<size_t>(around.width) * around.height);
    for (int y = 0; y < around.height; ++y) {
        float* row = &inRow[static_cast<size_t>(y) * around.width];
        float distance = kReach;
        for (int x = 0; x < around.width; ++x) {
            distance = Touches(around.Min() + IVec2(x, y), land) ? 0 : std::min<float>(distance + 1, kReach);
            row[x] = distance;
        }
        // The first sweep knows only what lies to the left; this one brings in what is nearer on
        // the right.
        for (int x = around.width - 2; x >= 0; --x) row[x] = std::min(row[x], row[x + 1] + 1);
    }

    Field distances(static_cast<size_t>(pixels.width) * pixels.height);
    IVec2 shift = pixels.Min() - around.Min();
    for (int y = 0; y < pixels.height; ++y) {
        int first = std::max(y + shift.y - kReach, 0), last = std::min(y + shift.y + kReach, around.height - 1);
        float* out = &distances[static_cast<size_t>(y) * pixels.width];
        // Rows out of reach can't come closer than this, so it serves as the cap, squared like the
        // sums below.
        std::fill_n(out, pixels.width, float(kReach * kReach));
        for (int other = first; other <= last; ++other) {
            auto across = static_cast<float>(other - y - shift.y);
            const float* row = &inRow[static_cast<size_t>(other) * around.width + shift.x];
            // Pythagoras on the row's distance and the rows between: 3 along and 4 across give 25,
            // and 5 after the root.
            for (int x = 0; x < pixels.width; ++x) out[x] = std::min(out[x], row[x] * row[x] + across * across);
        }
        for (int x = 0; x < pixels.width; ++x) out[x] = std::sqrt(out[x]);
    }
    return distances;
}

void GroundMap::UpdateShore(const GridRect& tiles) {
    if (tiles.IsEmpty()) return;
    // A changed tile can alter distances this far around it, so more than the tiles themselves is
    // measured anew.
    GridRect pixels = PixelsAround(tiles, kReach);
    Field toLand = DistancesTo(true, pixels), toWater = DistancesTo(false, pixels);
    for (int y = 0; y < pixels.height; ++y) {
        for (int x = 0; x < pixels.width; ++x) {
            size_t from = static_cast<size_t>(y) * pixels.width + x;
            IVec2 pixel = pixels.Min() + IVec2(x, y);
            // Each pixel touches land or water, so at least one of the two is 0: water comes out
            // positive, land negative, and a pixel on the edge 0.
            float distance = (toLand[from] - toWater[from]) / kPerTile;
            if (distance > 0) {
                distance = RoundOff(toLand, {pixels.width, pixels.height}, {x, y}) / kPerTile;
                // Beaches have bays. Where the land ends they begin, so that all of it can be built on.
                float bay = SmoothNoise(Vec2(pixel) * (kBaysPerTile / kPerTile)) - 0.5f;
                // The bay grows with the distance, so the edge itself stays where it is: at 0.375
                // tiles it has half its strength, from 0.75 on all of it.
                distance += bay * kBayDepth * std::min(distance / 0.75f, 1.0f);
            }
            // Keeps the byte below in range: -5 becomes 0, the shore 128 and 5 becomes 255.
            distance = std::clamp(distance, -kFarthestShore, kFarthestShore);
            shore_[static_cast<size_t>(pixel.y) * size_.x + pixel.x] = distance;
            image_.At(pixel.x, pixel.y)[0] =
                static_cast<uint8_t>(std::lround((distance / kFarthestShore * 0.5f + 0.5f) * 255));
        }
    }
    Send(pixels);
}

float GroundMap::ShoreDistance(Vec2 point) const {
    // Stops just short of the last pixel, because the blend also reads the next column and row.
    // With 53 pixels the largest cell is 51, and its neighbour 52 still exists.
    Vec2 at = glm::clamp((point + float(kMargin)) * float(kPerTile), Vec2(0), Vec2(size_) - 1.001f);
    IVec2 cell(at);
    Vec2 inside = at - Vec2(cell);
    const float* low = &shore_[static_cast<size_t>(cell.y) * size_.x + cell.x];
    const float* high = low + size_.x;
    return glm::mix(glm::mix(low[0], low[1], inside.x), glm::mix(high[0], high[1], inside.x), inside.y);
}

void GroundMap::PaintCover(Cover cover, const GridRect& tiles, const std::vector<uint8_t>& corners) {
    int columns = tiles.width + 1;
    auto corner = [&](int x, int y) { return int(corners[static_cast<size_t>(y) * columns + x]); };
    GridRect pixels = PixelsAround(tiles, 0);
    for (int y = 0; y < pixels.height; ++y) {
        for (int x = 0; x < pixels.width; ++x) {
            IVec2 low(x / kPerTile, y / kPerTile), high((x + 1) / kPerTile, (y + 1) / kPerTile);
            // On a corner the same one counts four times, on an edge two count twice, and in the
            // middle of a tile each counts once. One covered corner of four thus gives 63 in the
            // middle, and two give 127.
            int sum = corner(low.x, low.y) + corner(high.x, low.y) + corner(low.x, high.y) + corner(high.x, high.y);
            image_.At(pixels.x + x, pixels.y + y)[cover] = static_cast<uint8_t>(sum * 255 / 4);
        }
    }
    Send(pixels);
}

void GroundMap::Send(const GridRect& pixels) {
    picture_->SetPart(pixels.Min(), image_.Crop(pixels.Min(), {pixels.width, pixels.height}));
}

}  // namespace fg
