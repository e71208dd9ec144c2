#include "core/scene/GameFacade.h"
#include "data/meta/records/MetaInterfaces.h"
#include "data/meta/tables/ActorConfigTable.h"
#include "engine/frame/Clock.h"
#include "engine/graphics/Texture.h"
#include "engine/objects/ComponentType.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/UiPainter.h"
#include "input/GameCameraManager.h"
#include "world/influence/InfluenceManager.h"
#include "world/map/MapPlan.h"
#include "world/map/TerrainService.h"
#include "world/objects/Mono_OSO_Container_Core.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"

namespace fg {

/// The land around what the player looks at, turned the same way, and who is there in the colours of their sides.
class MiniMap final : public Graphic {
  public:
    void OnStart() override {
        auto& terrain = *GameFacade::Find<TerrainService>();
        land_ = std::make_shared<Texture>(PaintMapPlan(terrain.Grid(), terrain.Settings().look.mode, kPixelsPerTile));
    }

    void OnUpdate() override {
        const int view = GameFacade::Find<GameCameraManager>()->ChangeVersion();
        if (view == shownView_ && Clock::Get().Now() < nextLook_) return;
        shownView_ = view;
        nextLook_ = Clock::Get().Now() + kInterval;
        LookAround();
        GetRect().MarkDrawing();
    }

    void Draw(UiPainter& painter, Vec2 size) override {
        if (!land_ || reach_ <= 0) return;
        const float scale = size.x / (2 * reach_), turn = yaw_ * kDegrees;
        const Vec2 east = Vec2(std::cos(turn), std::sin(turn)) * scale, north = Vec2(-east.y, east.x);
        painter.affine = painter.affine * Affine{east, north, size * 0.5f - east * middle_.x - north * middle_.y};

        const Vec2 pixels(land_->Size()), tiles = pixels / static_cast<float>(kPixelsPerTile);
        painter.DrawPicture(land_, {0, 0, pixels.x, pixels.y}, {0, 0, tiles.x, tiles.y}, {1, 1, 1, 1});
        for (const Marker& marker : markers_) {
            const Vec2 corner = marker.middle - marker.size * 0.5f;
            painter.DrawShape({.radius = kRounding, .top = marker.color, .bottom = marker.color},
                              {corner.x, corner.y, marker.size.x, marker.size.y}, {1, 1, 1, 1});
        }
    }

  private:
    struct Marker {
        Vec2 middle, size;  ///< tiles
        Color color;
    };

    static constexpr int kPixelsPerTile = 4;
    static constexpr float kInterval = 0.33f;   // seconds of game time
    static constexpr float kBeyondPicture = 8;  // tiles more than the camera shows
    static constexpr float kDiagonal = 1.414f, kLargestThing = 5;
    static constexpr float kUnitSize = 1.3f, kRounding = 0.65f;

    void LookAround() {
        const auto& camera = *GameFacade::Find<GameCameraManager>();
        const Vec3 focus = camera.FocusPosition();
        middle_ = {focus.x, focus.z};
        yaw_ = camera.GetYaw();
        reach_ = std::min(camera.GetOrthographicSize() + kBeyondPicture, land_->Size().x * 0.5f / kPixelsPerTile);
        markers_.clear();
        const auto& sides = *GameFacade::Find<InfluenceManager>();
        for (const OSOHost* host : GameFacade::Find<OSOServices>()->hosts.All()) {
            const Vec3 place = host->Root().Position();
            const Vec2 middle(place.x, place.z);
            if (glm::distance(middle, middle_) >= reach_ * kDiagonal + kLargestThing) continue;
            const InfluenceData* side = sides.FindByHash(host->Container().ShiLi_Int());
            if (side) markers_.push_back({middle, SizeOf(*host), side->color});
        }
    }

    /// As it stands: a quarter turn changes its sides.
    static Vec2 SizeOf(const OSOHost& host) {
        const auto* building = ActorConfigTable::Get().TryGet<IBuildSizeMeta>(host.Container().MetaID());
        if (!building) return Vec2(kUnitSize);
        const Vec2 size(building->BuildSize());
        const bool isTurned = static_cast<int>(std::round(host.Root().Yaw() / 90)) % 2 != 0;
        return isTurned ? Vec2(size.y, size.x) : size;
    }

    std::shared_ptr<const Texture> land_;
    std::vector<Marker> markers_;
    Vec2 middle_{0};  // tiles
    float yaw_ = 0, reach_ = 0;
    double nextLook_ = 0;
    int shownView_ = -1;
};
REGISTER_COMPONENT(MiniMap);

}  // namespace fg
