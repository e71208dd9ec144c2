#include "world/projects/MapPainting.h"

#include "data/meta/tables/ActorConfigTable.h"
#include "engine/ui/Theme.h"
#include "engine/ui/text/Font.h"
#include "world/map/MapPlan.h"

namespace fg {
namespace {

constexpr float kSize = 500;  // pixels along the longer side

struct Symbol {
    std::string_view tag;  ///< see ActorConfigTable::BuildTagOf
    const char* icon;
};

constexpr Symbol kSymbols[] = {
    {"Homebase_Defence", "castle"}, {"Homebase_TD", "bank"}, {"Goblin_Portal", "emoticon-devil"}};

constexpr Vec3 kEdge(0.1f, 0.14f, 0.19f), kRim(1);

}  // namespace

MapPainting::MapPainting(const MapTileGrid& grid, MapMode mode)
    : pixelsPerTile_(kSize / static_cast<float>(std::max({grid.Size().x, grid.Size().y, 1}))),
      picture_(PaintMapPlan(grid, mode, pixelsPerTile_)) {}

void MapPainting::Mark(const std::string& metaID, Vec2 place, const Color& side) {
    constexpr float kRadius = 25, kRimWidth = 3.5f, kEdgeWidth = 2, kSymbol = 36;  // pixels
    const auto* symbol = std::ranges::find(kSymbols, ActorConfigTable::Get().BuildTagOf(metaID), &Symbol::tag);
    if (symbol == std::end(kSymbols)) return;
    const Vec2 middle = place * pixelsPerTile_;
    PaintDot(picture_, middle, kRadius + kRimWidth + kEdgeWidth, kEdge);
    PaintDot(picture_, middle, kRadius + kRimWidth, kRim);
    PaintDot(picture_, middle, kRadius, Vec3(side.r, side.g, side.b));
    Paint(Theme::Get().FindIcon(symbol->icon), middle, kSymbol);
}

void MapPainting::Paint(char32_t symbol, Vec2 middle, float size) {
    Font& font = Theme::Get().FindFont("icons");
    const Font::Bitmap bitmap = font.Draw(font.Find(symbol), size, 0, 0);
    const IVec2 corner(glm::round(middle - Vec2(bitmap.width, bitmap.height) / 2.0f));
    for (int y = 0; y < bitmap.height; ++y) {
        for (int x = 0; x < bitmap.width; ++x) {
            const IVec2 at = corner + IVec2(x, y);
            if (at.x < 0 || at.y < 0 || at.x >= picture_.size.x || at.y >= picture_.size.y) continue;
            const int covered = bitmap.coverage[static_cast<size_t>(y * bitmap.width + x)];
            uint8_t* pixel = picture_.At(at.x, at.y);
            for (int i = 0; i < 3; ++i) pixel[i] = static_cast<uint8_t>(pixel[i] + (255 - pixel[i]) * covered / 255);
        }
    }
}

}  // namespace fg
