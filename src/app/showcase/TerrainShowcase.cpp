/*
 * Builds a generated map from plan_ and lets the game's own camera manager look at it. Keys and
 * commands both change the plan and then call Show, which throws the old map away and makes a new
 * one. The commands are static functions, so they reach the component through current_. The
 * managers are created before the first Show, which needs the camera.
 */
#include "core/scene/GameFacade.h"
#include "engine/drive/Drive.h"
#include "engine/input/Actions.h"
#include "engine/net/Net.h"
#include "engine/objects/ComponentType.h"
#include "input/GameCameraManager.h"
#include "input/GameInputService.h"
#include "world/map/MapGenerator.h"
#include "world/terrain/TerrainService.h"

namespace fg {
namespace {

constexpr int kSizes[] = {60, 90, 120, 150};
constexpr float kFirstView = 14;  // half the picture's height, in tiles

constexpr const char* kTerrainActions = R"(
Maps
    Next
        Key N
    Mode
        Key M
    Size
        Key B
)";

}  // namespace

/// The maps that the game makes itself, to walk over: N shows the next one, M another mode, B another size. For
/// pictures, commands show any map and any place of it.
class TerrainShowcase final : public Component {
  public:
    void OnStart() override {
        current_ = this;
        Drive::Get().AddCommand("map defence|td SIZE SEED [combined]", ShowMap);
        Drive::Get().AddCommand("look X Z HALF_HEIGHT", Look);
        // Ties an action to a change of the plan, after which the map is built anew. changePlan is
        // copied into the handler, since it outlives this call.
        auto change = [this](const char* action, auto changePlan) {
            actions_.Find("Maps", action)->onStarted.Add(this, [this, changePlan](Vec2) {
                changePlan(plan_);
                Show(true);
            });
        };
        change("Next", [](MapPlan& plan) { ++plan.seed; });
        change("Mode", [](MapPlan& plan) { plan.mode = plan.mode == MapMode::TD ? MapMode::Defence : MapMode::TD; });
        change("Size", [](MapPlan& plan) {
            // Finds the first size above the present one, so 90 leads to 120 and 150 back to 60. A
            // size set by command that isn't in the list works too: 100 leads to 120.
            const int* next = std::upper_bound(std::begin(kSizes), std::end(kSizes), plan.size);
            plan.size = next == std::end(kSizes) ? kSizes[0] : *next;
        });
        GameFacade::Create<GameCameraManager>(IVec2(0), GameCameraManager::kMaxOrthographicSizeWide,
                                              GameFacade::Create<GameInputService>());
        Show(true);
    }

    void OnUpdate() override {
        GameFacade::Find<GameCameraManager>()->UpdateTransform();
        terrain_->Tick();
    }

  private:
    // A command may arrive while no such component exists; the error then tells its sender why it
    // failed.
    static TerrainShowcase& Current() {
        if (!current_) throw DriveError("enter showcase terrain first");
        return *current_;
    }

    static Routine<> ShowMap(Drive::Words words) {
        if (words.size() < 3 || (words[0] != "defence" && words[0] != "td")) throw DriveError("which map?");
        int size = std::clamp(static_cast<int>(Drive::Number(words, 1)), kSizes[0], MapTileGrid::kLargestSize);
        Current().plan_ = {.mode = words[0] == "td" ? MapMode::TD : MapMode::Defence,
                           .size = size - size % MapBlockGrid::kBlock,
                           .seed = static_cast<uint32_t>(Drive::Number(words, 2))};
        // Instanced unless the fourth word is exactly "combined"; other words there are ignored.
        Current().Show(words.size() < 4 || words[3] != "combined");
        co_await NextFrame();
    }

    static Routine<> Look(Drive::Words words) {
        LookAt({Drive::Number(words, 0), Drive::Number(words, 1)}, Drive::Number(words, 2));
        co_await NextFrame();
    }

    // The order matters. The old terrain was built on root_, so it goes before that node does. The
    // generator works on the grid of the new terrain, which must therefore exist first and is
    // shown only when the generator is done. The camera learns the map's size before it is sent to
    // the home place.
    void Show(bool isInstanced) {
        terrain_.reset();
        if (root_) root_->Destroy();
        root_ = &Node::Make("Map", &GetNode());
        TerrainSettings settings{.look = {plan_.mode, isInstanced}, .size = IVec2(plan_.size)};
        terrain_ = std::make_unique<TerrainService>(settings, *root_, Net::Get());
        MapPlaces places = MapGenerator::Generate(plan_, terrain_->Grid());
        terrain_->Show();
        GameFacade::Find<GameCameraManager>()->SetMapSize(IVec2(plan_.size));
        LookAt(places.home, kFirstView);
    }

    static void LookAt(Vec2 point, float size) {
        auto& camera = *GameFacade::Find<GameCameraManager>();
        camera.SetFocusPosition({point.x, 0, point.y});
        camera.SetOrthographicSize(size);
    }

    static inline Ref<TerrainShowcase> current_;

    ActionMaps actions_{kTerrainActions, "TerrainShowcase"};
    // The map shown at the start, before any key or command.
    MapPlan plan_{MapMode::Defence, 90, 1};
    Ref<Node> root_;
    std::unique_ptr<TerrainService> terrain_;
};
REGISTER_COMPONENT(TerrainShowcase);

}  // namespace fg
