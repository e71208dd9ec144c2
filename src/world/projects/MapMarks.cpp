#include "world/projects/MapMarks.h"

#include "data/meta/tables/ActorConfigTable.h"
#include "engine/objects/Node.h"
#include "engine/render/Camera.h"
#include "engine/ui/Theme.h"
#include "engine/ui/text/Font.h"
#include "world/map/MapPlan.h"

namespace fg {
namespace {

struct Symbol {
    std::string_view tag;  ///< see ActorConfigTable::BuildTagOf
    const char* icon;
};

constexpr Symbol kSymbols[] = {
    {"Homebase_Defence", "castle"}, {"Homebase_TD", "bank"}, {"Goblin_Portal", "emoticon-devil"}};

constexpr Vec3 kEdge(0.1f, 0.14f, 0.19f), kRim(1);

}  // namespace

void MapMarks::Add(const std::string& metaID, Vec3 place, const Color& side) {
    constexpr float kRadius = 0.07f, kSymbol = 1.45f;  // of the picture's height, and of the radius
    constexpr float kRimWidth = 0.14f, kEdgeWidth = 0.08f;
    const auto* symbol = std::ranges::find(kSymbols, ActorConfigTable::Get().BuildTagOf(metaID), &Symbol::tag);
    if (symbol == std::end(kSymbols)) return;
    const Vec3 seen = camera_.GetNode().ToLocal(place);
    const Vec2 size(picture_.size);
    const Vec2 middle = size / 2.0f + Vec2(seen) * size.y / 2.0f / camera_.Size();
    const float radius = size.y * kRadius;
    PaintDot(picture_, middle, radius * (1 + kRimWidth + kEdgeWidth), kEdge);
    PaintDot(picture_, middle, radius * (1 + kRimWidth), kRim);
    PaintDot(picture_, middle, radius, Vec3(side.r, side.g, side.b));
    Paint(Theme::Get().FindIcon(symbol->icon), middle, radius * kSymbol);
}

void MapMarks::Paint(char32_t symbol, Vec2 middle, float size) {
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
