#include "core/events/FarrowgateFacade.h"
#include "core/events/Notices.h"
#include "core/scene/GameSystem.h"
#include "engine/model/ModelView.h"
#include "engine/objects/Templates.h"
#include "engine/render/Renderer.h"
#include "engine/tween/Tween.h"
#include "render/SceneLayerRoots.h"
#include "world/combat/SideLevels.h"
#include "world/influence/InfluenceManager.h"
#include "world/objects/OSOHost.h"
#include "world/objects/OSOServices.h"

namespace fg {
namespace {

const SceneLight kEvening{.toSun{-0.9f, 0.62f, -0.3f},
                          .sun{1, 0.66f, 0.40f},
                          .sunStrength = 0.95f,
                          .sky{0.62f, 0.62f, 0.92f},
                          .skyStrength = 0.55f,
                          .ground{0.78f, 0.56f, 0.52f},
                          .groundStrength = 0.30f};

/// `part` from 0, as always, to 1.
SceneLight LightAt(float part) {
    const SceneLight day;
    SceneLight light = day;
    light.toSun = glm::mix(day.toSun, kEvening.toSun, part);
    light.sun = Mix(day.sun, kEvening.sun, part);
    light.sunStrength = glm::mix(day.sunStrength, kEvening.sunStrength, part);
    light.sky = Mix(day.sky, kEvening.sky, part);
    light.ground = Mix(day.ground, kEvening.ground, part);
    light.groundStrength = glm::mix(day.groundStrength, kEvening.groundStrength, part);
    return light;
}

}  // namespace

/// The land shows that the endless game runs: the sun sinks, embers rise from the goblins' portals, and the castles fly
/// their banners.
class EndlessScenery final : public GameSystem {
  public:
    ~EndlessScenery() override {
        if (Renderer::Exists()) Renderer::Get().light = {};
    }

    void OnAllThere() override {
        if (SideLevels::AreActive()) return Show(0);
        constexpr float kSunset = 8;  // seconds
        FarrowgateFacade::NOTIFY().AddListener(Notices::kEndlessGameBegins, this, [this] { Show(kSunset); });
    }

  private:
    void Show(float seconds) {
        Tweens::Value(
            this, [this] { return part_; },
            [this](float part) {
                part_ = part;
                Renderer::Get().light = LightAt(part);
            },
            1, seconds);
        for (const InfluenceData& side : GameFacade::Find<InfluenceManager>()->All()) {
            for (const OSOHost* portal : GameFacade::Find<OSOServices>()->portals.GetPortals(side.id))
                Put("effects/Embers", *portal, side.color);
        }
        FlyBanners();
        FarrowgateFacade::NOTIFY().AddListener(Notices::kHomebasesChanged, this, &EndlessScenery::FlyBanners);
    }

    /// None is left where a castle has fallen.
    void FlyBanners() {
        for (const Ref<Node>& banner : banners_) {
            if (banner) banner->Destroy();
        }
        banners_.clear();
        for (const InfluenceData& side : GameFacade::Find<InfluenceManager>()->All()) {
            for (const OSOHost* castle : GameFacade::Find<OSOServices>()->index.GetHomebases(side.id))
                banners_.emplace_back(Put("effects/Banners", *castle, side.color));
        }
    }

    /// Null when its template is missing.
    static Node* Put(const char* what, const OSOHost& where, Color color) {
        Node* put = Instantiate(what, GameFacade::Find<SceneLayerRoots>()->fx.Get());
        if (!put) return nullptr;
        put->SetPosition(where.Root().Position());
        put->SetYaw(where.Root().Yaw());
        std::vector<ModelView*> models;
        put->Collect(models);
        for (ModelView* model : models) model->SetTeamColor(color);
        return put;
    }

    float part_ = 0;
    std::vector<Ref<Node>> banners_;
};
REGISTER_SYSTEM(EndlessScenery);

}  // namespace fg
