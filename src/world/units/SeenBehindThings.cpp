#include "core/scene/GameFacade.h"
#include "data/meta/FGCommonUtil.h"
#include "engine/frame/Clock.h"
#include "engine/model/ModelView.h"
#include "engine/objects/ComponentType.h"
#include "engine/render/Camera.h"
#include "world/objects/OSOHost.h"
#include "world/objects/containers/Mono_OSO_Container_Core.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

constexpr double kPause = 0.15;  // real seconds between two looks
constexpr float kTallestBuilding = 5, kTallestPlant = 3;
constexpr float kStep = 0.7f;   // tiles, so that no corner of one is missed
constexpr float kCrown = 0.4f;  // tiles by which trees are wider than their own

}  // namespace

/// Of the figure whose model stands beside it: as long as it lives it shows through what hides it, but only where
/// something may, since all that show through are drawn once more.
class SeenBehindThings final : public Component {
  public:
    void OnStart() override {
        model_ = GetNode().Get<ModelView>();
        figure_ = GetNode().GetAbove<Mono_OSO_Container_Core>();
    }
    /// Not all of them look in the same frame.
    void OnEnable() override {
        static int count = 0;
        next_ = Clock::Get().RealNow() + kPause * (count++ % 8) / 8;
    }
    void OnUpdate() override {
        const double now = Clock::Get().RealNow();
        if (now < next_ || !model_ || !Camera::Main() || !GameFacade::Find<TerrainService>()) return;
        next_ = now + kPause;
        const uint32_t others = model_->RenderingLayers() & ~MeshRenderer::kShowsThrough;
        model_->SetRenderingLayers(others | (Lives() && MayBeHidden() ? MeshRenderer::kShowsThrough : 0));
    }

  private:
    bool Lives() const { return !figure_ || !figure_->Host() || !figure_->Host()->IsDead(); }

    /// Follows the way from its feet to the eye, as broad as it is, until nothing is so tall.
    bool MayBeHidden() const {
        const MapTileGrid& grid = GameFacade::Find<TerrainService>()->Grid();
        const Vec3 toEye = -Camera::Main()->GetView().forward;
        const float rise = toEye.y / std::max(glm::length(Vec2(toEye.x, toEye.z)), 0.01f);  // for each tile of the way
        const Vec3 way = glm::normalize(Vec3(toEye.x, 0, toEye.z)), aside(way.z, 0, -way.x);
        const Bounds box = model_->WorldBounds();
        const float breadth = (box.max.x - box.min.x) / 2 + kCrown;
        const Vec3 feet = GetNode().Position();
        for (float far = 0; feet.y + far * rise < kTallestBuilding; far += kStep) {
            for (const float side : {-breadth, 0.0f, breadth}) {
                const TileInfo* tile = grid.TryGetTile(FGCommonUtil::CellKey(feet + way * far + aside * side));
                if (tile && ReachesUpTo(feet.y + far * rise, *tile)) return true;
            }
        }
        return false;
    }

    /// Whether somebody else or a plant on the tile may be so tall.
    bool ReachesUpTo(float height, const TileInfo& tile) const {
        if (tile.buildingOccupant)
            return height < kTallestBuilding && !GetNode().IsUnder(tile.buildingOccupant->Root());
        return height < kTallestPlant && tile.top.logicType != TopLogic::kNothing;
    }

    ModelView* model_ = nullptr;
    const Mono_OSO_Container_Core* figure_ = nullptr;  ///< null where it only stands as a picture
    double next_ = 0;
};
REGISTER_COMPONENT(SeenBehindThings);

}  // namespace fg
