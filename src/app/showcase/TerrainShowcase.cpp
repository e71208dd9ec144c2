#include "core/GameFacade.h"
#include "engine/drive/Drive.h"
#include "engine/net/Net.h"
#include "engine/objects/ComponentType.h"
#include "input/GameCameraManager.h"
#include "input/GameInputService.h"
#include "world/map/MapGenerator.h"
#include "world/map/TerrainService.h"

namespace fg {

/// Maps of the generator to walk over: `enter showcase terrain`, then `map MODE SIZE SEED [combined]`.
class TerrainShowcase final : public Component {
  public:
    void OnStart() override {
        if (Drive::Exists())
            Drive::Get().AddCommand("map defence|td SIZE SEED [combined]",
                                    [](Drive::Words words) { return ShowMap(std::move(words)); });
        if (Drive::Exists())
            Drive::Get().AddCommand("look X Z HALF_HEIGHT", [](Drive::Words words) { return Look(std::move(words)); });
        current_ = this;
        GameFacade::Create<GameCameraManager>(IVec2(0), GameCameraManager::kMaxOrthographicSizeWide,
                                              GameFacade::Create<GameInputService>());
        Show({MapMode::Defence, 90, 1}, true);
    }

    void OnUpdate() override {
        View().UpdateTransform();
        if (terrain_) terrain_->Tick();
    }

  private:
    static TerrainShowcase& Current() {
        if (!current_) throw DriveError("enter showcase terrain first");
        return *current_;
    }

    static GameCameraManager& View() { return *GameFacade::Find<GameCameraManager>(); }

    static Routine<> ShowMap(Drive::Words words) {
        MapPlan plan;
        if (words.size() < 3 || (words[0] != "defence" && words[0] != "td")) throw DriveError("which map?");
        plan.mode = words[0] == "td" ? MapMode::TD : MapMode::Defence;
        plan.size = std::clamp(static_cast<int>(Drive::Number(words, 1)), 30, MapTileGrid::kLargestSize);
        plan.seed = static_cast<uint32_t>(Drive::Number(words, 2));
        Current().Show(plan, words.size() < 4 || words[3] != "combined");
        co_await NextFrame();
    }

    static Routine<> Look(Drive::Words words) {
        Current().LookAt({Drive::Number(words, 0), Drive::Number(words, 1)}, Drive::Number(words, 2));
        co_await NextFrame();
    }

    void Show(const MapPlan& plan, bool isInstanced) {
        terrain_.reset();
        if (root_) root_->Destroy();
        root_ = &Node::Make("Map", &GetNode());
        TerrainSettings settings{.look = {plan.mode, isInstanced}, .size = IVec2(plan.size)};
        terrain_ = std::make_unique<TerrainService>(settings, *root_, Net::Get());
        MapPlaces places = MapGenerator::Generate(plan, terrain_->Grid());
        terrain_->Show();
        View().SetMapSize(IVec2(plan.size));
        LookAt(places.home, 14);
    }

    void LookAt(Vec2 point, float size) {
        View().SetFocusPosition({point.x, 0, point.y});
        View().SetOrthographicSize(size);
    }

    static inline Ref<TerrainShowcase> current_;
    Ref<Node> root_;
    std::unique_ptr<TerrainService> terrain_;
};
REGISTER_COMPONENT(TerrainShowcase);

}  // namespace fg
