#include "core/scene/GameFacade.h"
#include "data/meta/FGCommonUtil.h"
#include "engine/objects/ComponentType.h"
#include "render/FxSpawner.h"
#include "world/objects/OSOServices.h"
#include "world/projectiles/Bullet.h"
#include "world/terrain/TerrainService.h"

namespace fg {

/// Rises out of sight, marks where it will come down, and falls on it. Over water it only splashes.
class Mono_Bullet_BossTank final : public Bullet {
  public:
    static void DescribeFields(Fields& fields) {
        Bullet::DescribeFields(fields);
        fields.Add("FlyUp_OffsetY", &Mono_Bullet_BossTank::risesBy_);
        fields.Add("FlyUp_Time", &Mono_Bullet_BossTank::riseTime_);
        fields.Add("FlyDown_StartWaitTime", &Mono_Bullet_BossTank::waitTime_);
        fields.Add("FlyDown_OffsetY", &Mono_Bullet_BossTank::fallsFrom_);
        fields.Add("FlyDown_Time", &Mono_Bullet_BossTank::fallTime_);
        fields.Add("FX_PrefabEndPosMarker", &Mono_Bullet_BossTank::marker_);
    }

  private:
    enum class Leg { Up, Wait, Down };

    Vec3 Goal() const { return {Info().end.x, 0, Info().end.z}; }

    void Begin() override {
        leg_ = Leg::Up;
        GetNode().SetLocalEuler({-90, 0, 0});
        Fly(Info().start + Vec3(0, risesBy_, 0), riseTime_);
    }

    void Arrive() override {
        if (leg_ == Leg::Down) return Explode();
        leg_ = leg_ == Leg::Up ? Leg::Wait : Leg::Down;
        if (leg_ == Leg::Wait) {
            markerShown_ = FxSpawner::SpawnAtPosition(marker_, Goal());
            Fly(GetNode().Position(), waitTime_);
        } else {
            GetNode().SetPosition(Goal() + Vec3(0, fallsFrom_, 0));
            GetNode().SetLocalEuler({90, 0, 0});
            Fly(Goal(), fallTime_);
        }
    }

    void Explode() {
        FGObjectPool::Recycle(markerShown_.Get());
        const auto* objects = GameFacade::Find<OSOServices>();
        const TileInfo* tile =
            objects ? objects->terrain.Grid().TryGetTile(FGCommonUtil::CellKey(GetNode().Position())) : nullptr;
        if (tile && tile->IsLand()) {
            ShowImpact(true);
            HitAround(DamageRange(), Info().hit);
        } else {
            FxSpawner::Splash(GetNode().Position());
        }
    }

    float risesBy_ = 20, fallsFrom_ = 10;               ///< tiles
    float riseTime_ = 1, waitTime_ = 1, fallTime_ = 1;  ///< seconds
    std::string marker_;                                ///< effect on the ground until it is there
    Leg leg_ = Leg::Up;
    Ref<Node> markerShown_;
};
REGISTER_COMPONENT(Mono_Bullet_BossTank);

}  // namespace fg
